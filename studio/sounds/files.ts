import { execFile } from "node:child_process";
import { readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { promisify } from "node:util";
import { ffmpeg } from "../ffmpeg";
import { Impossible } from "../refusal";
import { inFolder } from "../scratch";
import type { Sound } from "./sound";

export type Format = "wav" | "mp3" | "m4a";

const codecs: Record<Exclude<Format, "wav">, string> = {
  mp3: "-c:a libmp3lame -b:a 160k",
  m4a: "-c:a aac -b:a 160k -movflags +faststart",
};

/** Only these are read: others could name further files to be read with them. */
const readable = "mov,mp3,wav,aac,ogg,flac,matroska,amr,mpegts,avi,asf,caf,aiff";

/** Makes a file of a sound that comes in pieces, each with as many channels as the first. */
export async function saveSound(
  pieces: Iterable<readonly Sound[]>,
  rate: number,
  format: Format = "wav",
): Promise<Buffer> {
  const file = wav(pieces, rate);
  return format === "wav" ? file : convert(file, codecs[format], format);
}

function wav(pieces: Iterable<readonly Sound[]>, rate: number): Buffer {
  const parts: Buffer[] = [];
  let count = 1;
  for (const channels of pieces) {
    count = channels.length;
    const part = Buffer.alloc(channels[0]!.length * count * 2);
    for (const [side, sound] of channels.entries())
      for (let at = 0; at < sound.length; at++)
        part.writeInt16LE(
          Math.round(Math.max(-1, Math.min(1, sound[at]!)) * 32767),
          (at * count + side) * 2,
        );
    parts.push(part);
  }
  const size = parts.reduce((sum, { length }) => sum + length, 0);
  const word = (name: string) => Buffer.from(name).readUInt32LE();
  const form = [word("RIFF"), 36 + size, word("WAVE"), word("fmt "), 16, 1 | (count << 16)];
  const pace = [rate, rate * count * 2, (count * 2) | (16 << 16), word("data"), size];
  return Buffer.concat([new Uint8Array(Uint32Array.of(...form, ...pace).buffer), ...parts]);
}

/** The sound of any file that has some, also of a film. */
export async function readSound(
  file: Uint8Array,
  rate: number,
  channels: 1 | 2 = 1,
): Promise<Sound[]> {
  const raw = await convert(
    file,
    `-vn -ac ${channels} -ar ${rate} -c:a pcm_f32le -f f32le`,
    "raw",
  ).catch(() => Buffer.alloc(0));
  const count = Math.floor(raw.length / 4 / channels);
  if (count === 0) throw new Impossible("无法读取这个文件里的声音，请换一个文件");
  const values = new Float32Array(new Uint8Array(raw).buffer, 0, count * channels);
  if (channels === 1) return [values];
  const sides = [new Float32Array(count), new Float32Array(count)];
  for (const [side, sound] of sides.entries())
    for (let at = 0; at < count; at++) sound[at] = values[at * 2 + side]!;
  return sides;
}

const run = promisify(execFile);

const convert = (file: Uint8Array, options: string, type: string): Promise<Buffer> =>
  inFolder(async (folder) => {
    const from = join(folder, "from"),
      to = join(folder, `to.${type}`);
    await writeFile(from, file);
    // A damaged file may have thousands of faults to tell of.
    const input = ["-loglevel", "fatal", "-format_whitelist", readable, "-i", from];
    await run(ffmpeg, [...input, ...options.split(" "), to]);
    return readFile(to);
  });
