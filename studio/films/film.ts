import { spawn } from "node:child_process";
import { once } from "node:events";
import { readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { pipeline } from "node:stream/promises";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { ffmpeg } from "../ffmpeg";
import { range } from "../renderer/curves";
import { inFolder } from "../scratch";
import type { Film } from "./order";
import { produce } from "./production";
import { createReel, RATE } from "./reel";
import { noteOf, type Story } from "./story";

/** All pictures of a film, each to be had by itself. */
export interface Pictures {
  width: number;
  height: number;
  count: number;
  /** The last picture of each of its parts. */
  ends?: readonly number[];
  /** The bytes of its dots, until the next one is asked for. */
  at(index: number): Uint8Array;
}

/** One of them, to be kept. */
export function pictureAt({ width, height, at }: Pictures, index: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const dots = pen.createImageData(width, height);
  dots.data.set(at(index));
  pen.putImageData(dots, 0, 0);
  return canvas;
}

export async function picturesOf(film: Film): Promise<Pictures> {
  const { width, height } = film;
  const { count, draw, ends } = createReel(film, await produce(film));
  const pen = createCanvas(width, height).getContext("2d");
  const at = (index: number) => {
    draw(pen, index);
    return pen.canvas.data();
  };
  return { width, height, count, ends, at };
}

/** So many pictures that tell the most: how a film begins, and what its parts have come to. */
export function tellingOf({ count, ends = [count - 1] }: Pictures, most: number): number[] {
  const all = [Math.floor(count * 0.06), ...ends];
  while (all.length < most) {
    const gaps = all.slice(1).map((end, index) => end - all[index]!);
    const longest = gaps.indexOf(Math.max(...gaps));
    all.splice(longest + 1, 0, Math.floor(all[longest]! + gaps[longest]! / 2));
  }
  return range(most).map((turn) => all[Math.round((turn * (all.length - 1)) / (most - 1))]!);
}

export const codec = "-c:v libx264 -threads 2 -preset veryfast -crf 22 -pix_fmt yuv420p";

/** Pictures that come as dots, so many in a second. */
export const dotsIn = (width: number, height: number, rate: number) =>
  `-f rawvideo -pix_fmt rgba -s ${width}x${height} -r ${rate} -i -`;

/** One of several parts of a film, without sound. Joined in their order, they are the whole film. */
export async function shoot(
  { width, height, count, at }: Pictures,
  part: number,
  parts: number,
  tell: (done: number) => void,
): Promise<Uint8Array> {
  const first = Math.round((count * part) / parts),
    end = Math.round((count * (part + 1)) / parts);
  function* pictures() {
    for (let index = first; index < end; index++) {
      if (index % RATE === 0) tell((index - first) / (end - first));
      yield at(index);
    }
  }
  // Each part tells when it begins, so that the joined ones play on. Nothing may begin before zero.
  const begins = 1 + first / RATE;
  const options = `${dotsIn(width, height, RATE)} ${codec} -output_ts_offset ${begins} -f mpegts -`;
  return encode(options.split(" "), pictures());
}

export const shootFrame = async (film: Film, second: number): Promise<Canvas> =>
  pictureAt(await picturesOf(film), Math.round(second * RATE));

export interface Recording {
  sound: Uint8Array;
  story?: Story;
}

export async function soundOf(film: Film): Promise<Recording> {
  const { record, seen, said = [] } = await produce(film);
  return { sound: await record(), story: { seen, said } };
}

/** How many pictures a part has: the first packet of each says so, and that it belongs to a picture. */
function picturesIn(part: Uint8Array): number {
  let count = 0;
  for (let packet = 0; packet < part.length; packet += 188)
    if ((part[packet + 1]! & 0x5f) === 0x41 && part[packet + 2] === 0) count++;
  return count;
}

/** Makes an mp4 of the parts of a film and its sound, the bytes of a file. It is as long as its pictures. */
export const cut = (parts: Uint8Array[], { sound, story }: Recording): Promise<Uint8Array> =>
  inFolder(async (folder) => {
    const heard = join(folder, "sound"),
      file = join(folder, "film.mp4");
    await writeFile(heard, sound);
    const seconds = parts.reduce((sum, part) => sum + picturesIn(part), 0) / RATE;
    const sealed = `-c:v copy -af apad -c:a aac -b:a 96k -t ${seconds} -movflags +faststart`;
    const note = story ? noteOf(story) : [];
    await encode(
      ["-f", "mpegts", "-i", "-", "-i", heard, ...sealed.split(" "), ...note, file],
      parts,
    );
    return readFile(file);
  });

/** Gives what the encoder writes to its output; it works in the folder `cwd`. */
export async function encode(
  options: string[],
  input: Iterable<Uint8Array> | AsyncIterable<Uint8Array> = [],
  cwd?: string,
): Promise<Buffer> {
  const encoder = spawn(ffmpeg, ["-y", "-loglevel", "error", ...options], { cwd });
  const output: Buffer[] = [],
    errors: Buffer[] = [];
  encoder.stdout.on("data", (part: Buffer) => output.push(part));
  encoder.stderr.on("data", (part: Buffer) => errors.push(part));
  const [failure, [code]] = await Promise.all([
    pipeline(input, encoder.stdin).then(
      () => undefined,
      (error: Error) => error,
    ),
    once(encoder, "close"),
  ]);
  // When the encoder gives up, its own words tell more than the broken pipe.
  if (code !== 0) throw new Error(Buffer.concat(errors).toString() || String(failure));
  // Where the input fails, it takes what came until then for the whole film.
  if (failure) throw failure;
  return Buffer.concat(output);
}
