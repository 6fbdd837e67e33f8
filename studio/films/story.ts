import type { Caption } from "./captions";

/** What a film shows and what is said in it, in words, and when. */
export interface Story {
  seen: readonly Caption[];
  said: readonly Caption[];
}

/** No system takes longer options. */
const longest = 100_000;

/** Has the encoder note in the file what its film is about, so that whoever takes it apart knows it again. */
export function noteOf(story: Story): string[] {
  const note = Buffer.from(JSON.stringify(story)).toString("base64url");
  return note.length > longest ? [] : ["-metadata", `comment=${note}`];
}

/** Reads the note again. Films from elsewhere have none, or another one. */
export function readStory(note: string): Story | undefined {
  try {
    const { seen, said } = Object(JSON.parse(Buffer.from(note, "base64url").toString()));
    return [seen, said].every(isTold) ? { seen, said } : undefined;
  } catch {
    return undefined;
  }
}

const isTold = (captions: unknown) =>
  Array.isArray(captions) &&
  captions.every(
    (caption) =>
      typeof caption?.text === "string" &&
      Number.isFinite(caption.begins) &&
      Number.isFinite(caption.ends),
  );
