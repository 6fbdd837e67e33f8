import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pipeline } from "node:stream/promises";
import ffmpeg from "@ffmpeg-installer/ffmpeg";
import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import { lens, spill } from "../picture/finish";
import { moodOf, paintLayers } from "../picture/picture";
import { css } from "../renderer/colour";
import { spot } from "../renderer/paint";
import { smooth } from "../renderer/sculpt";
import { BEATS, perform } from "./acting";
import { createAir } from "./air";
import { createCaptions } from "./captions";
import { createScatter } from "./scatter";
import { compose, murmur, RATE as SAMPLES, type Sound, wav } from "./sound";
import { type Action, type Take, takesOf } from "./takes";

type Film = Action & { brief: Brief; width: number; height: number };

const RATE = 24;
/** Figures are drawn anew for every second picture, as animated films do. */
const HOLD = 2;
/** Figures that move are drawn a little smaller than they are shown. */
const FIGURE = 0.66;

/** An mp4 with sound. */
export async function shoot(film: Film): Promise<Uint8Array> {
  const { sound, mouth } = soundtrack(film);
  const seconds = film.speech === undefined ? film.seconds : sound.length / SAMPLES;
  const folder = await mkdtemp(join(tmpdir(), "film-"));
  try {
    const music = join(folder, "sound.wav"),
      file = join(folder, "film.mp4");
    await writeFile(music, wav(sound));
    await encode(film, pictures(film, seconds, mouth), music, file);
    return await readFile(file);
  } finally {
    await rm(folder, { recursive: true });
  }
}

/** How far a mouth stands open at a second. */
type Mouth = (time: number) => number;

function soundtrack({ brief, seconds, speech, sings = false }: Film): {
  sound: Sound;
  mouth: Mouth;
} {
  if (speech !== undefined) return murmur(speech, 210, 4.2);
  const old =
    brief.subject.kind === "person" &&
    /hanfu|fairy|qipao|armour/.test(brief.subject.person.costume);
  const beat = (time: number) => (time * BEATS) / 60;
  return {
    sound: compose({ seed: brief.seed, seconds, beats: BEATS, old, sung: sings }),
    mouth: (time) => (sings ? Math.abs(Math.sin(beat(time) * Math.PI * 0.5)) ** 0.6 : 0),
  };
}

async function encode(
  { width, height }: Film,
  frames: Generator<Buffer>,
  music: string,
  file: string,
) {
  const size = `${width}x${height}`;
  const input = `-y -loglevel error -f rawvideo -pix_fmt rgba -s ${size} -r ${RATE} -i -`;
  const output =
    "-c:v libx264 -preset veryfast -crf 23 -pix_fmt yuv420p -c:a aac -b:a 96k -shortest -movflags +faststart";
  const options = [...input.split(" "), "-i", music, ...output.split(" "), file];
  const encoder = spawn(ffmpeg.path, options, { stdio: ["pipe", "ignore", "pipe"] });
  const errors: Buffer[] = [];
  encoder.stderr.on("data", (part: Buffer) => errors.push(part));
  const closed = once(encoder, "close");
  // When the encoder gives up, its own words tell more than the broken pipe.
  const [piped, [code]] = await Promise.all([
    pipeline(frames, encoder.stdin).catch((error: Error) => error),
    closed,
  ]);
  if (code !== 0) throw new Error(Buffer.concat(errors).toString() || String(piped));
}

function* pictures(film: Film, seconds: number, mouth: Mouth): Generator<Buffer> {
  const { width, height, lines = [] } = film;
  const canvas = createCanvas(width, height),
    last = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const caption = createCaptions(lines, seconds);
  let begun = 0;
  for (const take of takesOf(film.brief, seconds, film)) {
    const show = stage(take, width, height);
    const count = Math.round(take.seconds * RATE);
    for (let index = 0; index < count; index++) {
      const time = index / RATE;
      show(pen, time, mouth(begun + time));
      enter(pen, take, last, time);
      caption(pen, begun + time);
      yield canvas.data();
    }
    last.getContext("2d").drawImage(canvas, 0, 0);
    begun += take.seconds;
  }
}

/** When a figure that goes with the wind begins to, and how long it takes, in parts of the take. */
const PARTS = 0.38,
  PARTING = 0.5;

/** Draws a take at any of its seconds. */
function stage(take: Take, width: number, height: number) {
  const { brief, act, seconds, scatters = false } = take;
  const mood = moodOf(brief);
  const { back, subject, front } = paintLayers(brief, width, height);
  spill(back.getContext("2d"), back.width, back.height, mood);
  const draw = perform(brief, act, Math.round(width * FIGURE), Math.round(height * FIGURE));
  const air = createAir(brief, mood, width, height);
  let figure = subject,
    drawn = -1,
    scatter: ReturnType<typeof createScatter> | undefined;

  const figureAt = (time: number, open: number) => {
    const turn = Math.floor((time * RATE) / HOLD + 0.01);
    if (draw && turn !== drawn) figure = draw((turn * HOLD) / RATE, open);
    drawn = turn;
    const gone = (time / seconds - PARTS) / PARTING;
    if (!figure || !scatters || gone < 0) return figure;
    scatter ??= createScatter(figure, brief.side, brief.seed);
    return scatter(figure, gone);
  };

  return (pen: SKRSContext2D, time: number, open: number) => {
    pen.globalCompositeOperation = "source-over";
    lay(pen, back, take, time, 0.2);
    air(pen, time, false);
    lay(pen, figureAt(time, open), take, time, 0.6);
    lay(pen, front, take, time, 1);
    air(pen, time, true);
    pen.globalCompositeOperation = "multiply";
    pen.drawImage(lens(width, height), 0, 0);
    pen.globalCompositeOperation = "source-over";
  };
}

/** A layer as the camera sees it: near ones, of depth 1, move more than far ones. */
function lay(
  pen: SKRSContext2D,
  layer: Canvas | undefined,
  { brief, seconds, near: [from, to], passes = false }: Take,
  time: number,
  depth: number,
) {
  if (!layer) return;
  const { width, height } = pen.canvas;
  const way = time / seconds,
    glides = passes && depth < 0.5;
  const size = 1.04 + (from + (to - from) * way - 1) * (0.3 + 0.7 * depth) + (glides ? 0.3 : 0);
  const aside = (0.5 - way) * brief.side * (glides ? 0.28 : 0.03 * depth);
  const wide = width * size,
    high = height * size;
  pen.drawImage(layer, (width - wide) / 2 + aside * width, (height - high) * 0.36, wide, high);
}

/** What the take before leaves behind for half a second. */
function enter(pen: SKRSContext2D, { enters }: Take, last: Canvas, time: number) {
  const { width, height } = last;
  const left = 0.9 * (1 - smooth(0, 0.5, time));
  if (enters === "cut" || left === 0) return;
  if (enters === "fade") {
    pen.globalAlpha = left;
    pen.drawImage(last, 0, 0);
    pen.globalAlpha = 1;
    return;
  }
  spot(
    pen,
    width / 2,
    height * 0.45,
    width * (0.6 + 2 * left),
    height * (0.4 + left),
    [1, 1, 0.94],
    left,
  );
  pen.fillStyle = css([1, 0.98, 0.9], left ** 3);
  pen.fillRect(0, 0, width, height);
}
