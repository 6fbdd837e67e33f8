import { open } from "node:fs/promises";

export interface Picture {
  mime: string;
  /** As displayed. */
  width: number;
  height: number;
}

type Read = (start: number, length: number) => Promise<Buffer>;

/** Reads type and size from the first bytes of a picture; anything else gives nothing. */
export async function readPicture(path: string): Promise<Picture | undefined> {
  const file = await open(path);
  try {
    const read: Read = async (start, length) => {
      const bytes = Buffer.alloc(length);
      await file.read(bytes, 0, length, start);
      return bytes;
    };
    const head = await read(0, 32);
    const picture =
      readPng(head) ?? readGif(head) ?? readWebp(head) ?? (await readJpeg(head, read));
    return picture && picture.width > 0 && picture.height > 0 ? picture : undefined;
  } finally {
    await file.close();
  }
}

const textAt = (bytes: Buffer, start: number, length: number) =>
  bytes.toString("latin1", start, start + length);

function readPng(head: Buffer): Picture | undefined {
  if (textAt(head, 0, 8) !== "\x89PNG\r\n\x1a\n") return;
  return { mime: "image/png", width: head.readUInt32BE(16), height: head.readUInt32BE(20) };
}

function readGif(head: Buffer): Picture | undefined {
  if (!/^GIF8[79]a$/.test(textAt(head, 0, 6))) return;
  return { mime: "image/gif", width: head.readUInt16LE(6), height: head.readUInt16LE(8) };
}

function readWebp(head: Buffer): Picture | undefined {
  if (textAt(head, 0, 4) !== "RIFF" || textAt(head, 8, 4) !== "WEBP") return;
  const mime = "image/webp";
  switch (textAt(head, 12, 4)) {
    case "VP8X":
      return { mime, width: head.readUIntLE(24, 3) + 1, height: head.readUIntLE(27, 3) + 1 };
    case "VP8L": {
      const sizes = head.readUInt32LE(21);
      return { mime, width: (sizes & 0x3fff) + 1, height: ((sizes >>> 14) & 0x3fff) + 1 };
    }
    case "VP8 ":
      return {
        mime,
        width: head.readUInt16LE(26) & 0x3fff,
        height: head.readUInt16LE(28) & 0x3fff,
      };
  }
}

/** Goes from segment to segment: before its size, a photo may carry megabytes of other things. */
async function readJpeg(head: Buffer, read: Read): Promise<Picture | undefined> {
  if (head.readUInt16BE(0) !== 0xffd8) return;
  let isTurned = false;
  let place = 2;
  while (true) {
    const segment = await read(place, 32);
    // A segment may have more than the one 0xff before its kind.
    const at = segment.findIndex((byte) => byte !== 0xff);
    if (at < 1 || at > 16) return;
    const kind = segment.readUInt8(at);
    const length = segment.readUInt16BE(at + 1);
    if (isFrame(kind)) {
      const [height, width] = [segment.readUInt16BE(at + 4), segment.readUInt16BE(at + 6)];
      const size = isTurned ? { width: height, height: width } : { width, height };
      return { mime: "image/jpeg", ...size };
    }
    if (kind === 0xe1) isTurned ||= isOnItsSide(await read(place + at + 3, length));
    place += at + 1 + length;
  }
}

const isFrame = (kind: number) =>
  kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind);

/** Cameras store a photo as the sensor saw it, and note how it was held. */
function isOnItsSide(notes: Buffer): boolean {
  if (textAt(notes, 0, 6) !== "Exif\0\0" || notes.length < 16) return false;
  const fields = notes.subarray(6);
  const isLittle = textAt(fields, 0, 2) === "II";
  const short = (at: number) => (isLittle ? fields.readUInt16LE(at) : fields.readUInt16BE(at));
  const list = isLittle ? fields.readUInt32LE(4) : fields.readUInt32BE(4);
  if (list + 2 > fields.length) return false;
  const end = Math.min(list + 2 + 12 * short(list), fields.length - 11);
  for (let at = list + 2; at < end; at += 12) {
    if (short(at) === 0x0112) return short(at + 8) >= 5 && short(at + 8) <= 8;
  }
  return false;
}
