import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pipeline } from "node:stream/promises";
import ffmpeg from "@ffmpeg-installer/ffmpeg";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { produce } from "./production";
import { createReel, type Film, RATE } from "./reel";

/** One of several parts of a film, without sound. Joined in their order, they are the whole film. */
export async function shoot(
  film: Film,
  part: number,
  parts: number,
  tell: (done: number) => void,
): Promise<Uint8Array> {
  const { width, height } = film;
  const { count, draw } = createReel(film, await produce(film));
  const first = Math.round((count * part) / parts),
    end = Math.round((count * (part + 1)) / parts);
  const pen = createCanvas(width, height).getContext("2d");
  function* pictures() {
    for (let index = first; index < end; index++) {
      draw(pen, index);
      if (index % RATE === 0) tell((index - first) / (end - first));
      yield pen.canvas.data();
    }
  }
  const input = `-f rawvideo -pix_fmt rgba -s ${width}x${height} -r ${RATE} -i -`;
  const codec = "-c:v libx264 -threads 2 -preset veryfast -crf 23 -pix_fmt yuv420p";
  // Each part tells when it begins, so that the joined ones play on. Nothing may begin before zero.
  const begins = 1 + first / RATE;
  const options = `${input} ${codec} -output_ts_offset ${begins} -f mpegts -`;
  return encode(options.split(" "), pictures());
}

/** One picture of a film. */
export async function shootFrame(film: Film, second: number): Promise<Canvas> {
  const canvas = createCanvas(film.width, film.height);
  const { draw } = createReel(film, await produce(film));
  draw(canvas.getContext("2d"), Math.round(second * RATE));
  return canvas;
}

/** Makes an mp4 with sound of the parts of a film. */
export async function cut(film: Film, parts: Uint8Array[]): Promise<Uint8Array> {
  const folder = await mkdtemp(join(tmpdir(), "film-"));
  try {
    const music = join(folder, "sound.wav"),
      file = join(folder, "film.mp4");
    const { record } = await produce(film);
    await writeFile(music, await record());
    const codec = "-c:v copy -c:a aac -b:a 96k -shortest -movflags +faststart".split(" ");
    await encode(["-f", "mpegts", "-i", "-", "-i", music, ...codec, file], parts);
    return await readFile(file);
  } finally {
    await rm(folder, { recursive: true });
  }
}

/** Gives what the encoder writes to its output. */
export async function encode(
  options: string[],
  input: Iterable<Uint8Array> | AsyncIterable<Uint8Array>,
): Promise<Buffer> {
  const encoder = spawn(ffmpeg.path, ["-y", "-loglevel", "error", ...options]);
  const output: Buffer[] = [],
    errors: Buffer[] = [];
  encoder.stdout.on("data", (part: Buffer) => output.push(part));
  encoder.stderr.on("data", (part: Buffer) => errors.push(part));
  // When the encoder gives up, its own words tell more than the broken pipe.
  const [piped, [code]] = await Promise.all([
    pipeline(input, encoder.stdin).catch((error: Error) => error),
    once(encoder, "close"),
  ]);
  if (code !== 0) throw new Error(Buffer.concat(errors).toString() || String(piped));
  return Buffer.concat(output);
}
