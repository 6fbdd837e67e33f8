import type { KeyValueStore } from "@/platform/storage";
import { asideKey } from "./accountKeys";

/** Moves a text that makes no sense to another key. Gives what to tell the user. */
export async function setAside(key: string, text: string, name: string, store: KeyValueStore) {
  try {
    await store.write(asideKey(key), text);
    await store.remove(key);
    return `原${name}无法读取，已另存并重新开始`;
  } catch {
    // On a full phone the text stays where it is until something takes its place.
    return `原${name}无法读取，已重新开始`;
  }
}

/** Reads a stored text. One that makes no sense is set aside, so that it locks nobody out. */
export async function readOrSetAside<T>(
  key: string,
  text: string,
  read: (text: string) => T,
  name: string,
  store: KeyValueStore,
): Promise<{ record?: T; notice: string }> {
  try {
    return { record: read(text), notice: "" };
  } catch {
    return { notice: await setAside(key, text, name, store) };
  }
}

const unsaid = new Set<string>();

/** For records that are read where no page could tell the user what became of them. */
export const sayLater = (notice: string) => void unsaid.add(notice);

/** Gives what is still to be said, once; empty when there is nothing. */
export function takeUnsaid(): string {
  const notices = [...unsaid].join("；");
  unsaid.clear();
  return notices;
}
