import type { KeyValueStore } from "@/platform/storage";
import { createSerial } from "../flow/serial";
import { demand, parseJson, type Reader } from "../records";
import { accountTexts } from "./accountStorage";
import { readOrSetAside } from "./setAside";

interface RecordWords {
  /** What the user knows the record as. */
  name: string;
  /** The device has not kept what it was given. */
  unsaved: string;
}

export interface StoredRecord<T> {
  /** Fails in the words of the record's reader when the stored text makes no sense. */
  read(): Promise<T | undefined>;
  /**
   * Moves a text that makes no sense out of the way instead, and tells so in the notice, which is
   * empty otherwise.
   */
  readOrSetAside(): Promise<{ record?: T; notice: string }>;
  write(record: T): Promise<void>;
  /**
   * Stores what the edit makes of the record, or removes it when that is nothing. No other step
   * comes in between.
   */
  change<Next extends T | undefined>(edit: (stored: T | undefined) => Next): Promise<Next>;
  /** Whatever is stored, if anything. */
  remove(): Promise<void>;
}

const serial = createSerial();

/** One record under one key. It counts as stored, or as removed, once it reads back so. */
export function storedRecord<T>(
  key: string,
  readValue: Reader<T>,
  { name, unsaved }: RecordWords,
  store: KeyValueStore = accountTexts,
): StoredRecord<T> {
  /** An empty text stands for none. */
  const readText = async () => (await store.read(key)) || undefined;

  async function readStored() {
    const text = await readText();
    return text === undefined ? undefined : readValue(parseJson(text));
  }

  async function write(record: T) {
    // What could not be read again would be lost at the next start.
    const copy = readValue(parseJson(JSON.stringify(record)));
    await storeText(key, JSON.stringify(copy), unsaved, store);
  }

  async function remove() {
    await store.remove(key);
    demand((await store.read(key)) === null, `原${name}清理尚未确认，请稍后重试`);
  }

  return {
    read: () => serial(key, readStored),
    readOrSetAside: () =>
      serial(key, async () => {
        const text = await readText();
        if (text === undefined) return { notice: "" };
        return readOrSetAside(key, text, (stored) => readValue(parseJson(stored)), name, store);
      }),
    write: (record) => serial(key, () => write(record)),
    change: (edit) =>
      serial(key, async () => {
        const stored = await readStored();
        const next = edit(stored);
        if (next === stored) return next;
        if (next === undefined) await remove();
        else await write(next);
        return next;
      }),
    remove: () => serial(key, remove),
  };
}

/**
 * Gives what writes, or removes, a record that other windows of the browser know too: what they have stored
 * since is never overwritten. The id tells whose it is; what has none is free to be replaced.
 */
export function createOwnWriter<T>(
  { change }: StoredRecord<T>,
  idOf: (record?: T) => string | undefined,
) {
  /** What was to be written last: a write that failed may have happened all the same. */
  let tried: string | undefined;
  return (shown: T | undefined, next: T | undefined) =>
    change((stored) => {
      const id = idOf(stored);
      const isOwn = id === undefined || id === tried || id === idOf(shown);
      demand(isOwn, "另一窗口有更新的记录，请离开此工具后重新进入核对");
      tried = idOf(next);
      return next;
    });
}

/** Writes a text, or takes it away with null, and reads back; what the device finally holds decides. */
export async function storeText(
  key: string,
  text: string | null,
  unsaved: string,
  store = accountTexts,
) {
  let failure: unknown = new Error(unsaved);
  await (text === null ? store.remove(key) : store.write(key, text)).catch((error: unknown) => {
    failure = error;
  });
  if ((await store.read(key)) !== text) throw failure;
}
