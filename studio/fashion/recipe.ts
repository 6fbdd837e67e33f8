import type { Wish } from "../picture/brief";
import { copyOf, type Picture } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { drawModel } from "./model";

const start = 0xff,
  comment = 0xfe,
  scan = 0xda;
const largest = 2048;

/** Notes in a jpeg how it was painted, so that whoever is on it can be painted in other clothes. */
export function withRecipe(jpeg: Uint8Array, { text, seed, width, height }: Wish): Uint8Array {
  const note = Buffer.from(JSON.stringify({ text, seed, width, height }));
  // A segment holds no more.
  if (note.length > 65_000) return jpeg;
  const head = Buffer.from([start, comment, 0, 0]);
  head.writeUInt16BE(note.length + 2, 2);
  return Buffer.concat([jpeg.subarray(0, 2), head, note, jpeg.subarray(2)]);
}

/** Reads the note again. Anyone can write one, so the picture has to be what it says. */
export function recipeOf(content: Uint8Array, photo: Picture): Wish | undefined {
  const wish = noteIn(Buffer.from(content));
  if (!wish || wish.width !== photo.width || wish.height !== photo.height) return undefined;
  const [own, painted] = [photo, drawModel(wish)].map((picture) => pixelsOf(copyOf(picture, 96)));
  const apart = own!.data.reduce(
    (sum, dot, at) => sum + Math.abs(luma(dot) - luma(painted!.data[at]!)),
    0,
  );
  return apart / own!.data.length < 6 ? wish : undefined;
}

/** The note alone. */
export function noteIn(content: Buffer): Wish | undefined {
  let at = 2;
  while (at + 4 < content.length && content[at] === start && content[at + 1] !== scan) {
    const size = content.readUInt16BE(at + 2);
    if (content[at + 1] === comment)
      return readWish(content.toString("utf8", at + 4, at + 2 + size));
    at += 2 + size;
  }
  return undefined;
}

function readWish(note: string): Wish | undefined {
  try {
    const { text, seed, width, height } = Object(JSON.parse(note));
    const isSound =
      typeof text === "string" &&
      [seed, width, height].every((value) => Number.isSafeInteger(value) && value >= 0) &&
      Math.max(width, height) <= largest;
    return isSound ? { text, seed, width, height } : undefined;
  } catch {
    return undefined;
  }
}
