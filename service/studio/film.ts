import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pipeline } from "node:stream/promises";
import ffmpeg from "@ffmpeg-installer/ffmpeg";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Brief } from "./brief";
import { calm, type Expression } from "./face";
import { lens, spill } from "./finish";
import { moodOf, moving, paintLayers } from "./picture";
import { type DanceName, dances, poses } from "./poses";
import { compose, murmur, RATE as SAMPLES, type Sound, wav } from "./sound";

/** What happens in a film. */
export type Action = {
  seconds: number;
  /** Dances to the music. */
  dance?: DanceName;
  /** Says this; the film is as long as the speech. */
  speech?: string;
};

type Film = Action & { brief: Brief; width: number; height: number };

const RATE = 24;
/** Figures are drawn anew for every second picture, as animated films do. */
const HOLD = 2;
const BEATS = 120;
/** Figures that move are drawn a little smaller than they are shown. */
const FIGURE = 0.75;

/** An mp4 with sound. */
export async function shoot(film: Film): Promise<Uint8Array> {
  const { sound, mouth } = soundtrack(film);
  const seconds = film.speech === undefined ? film.seconds : sound.length / SAMPLES;
  const folder = await mkdtemp(join(tmpdir(), "film-"));
  try {
    const music = join(folder, "sound.wav"),
      file = join(folder, "film.mp4");
    await writeFile(music, wav(sound));
    await encode(film, seconds, mouth, music, file);
    return await readFile(file);
  } finally {
    await rm(folder, { recursive: true });
  }
}

function soundtrack({ brief, seconds, speech }: Film): {
  sound: Sound;
  mouth: (time: number) => number;
} {
  if (speech !== undefined) return murmur(speech, 210, 4.2);
  const old =
    brief.subject.kind === "person" &&
    /hanfu|fairy|qipao|armour/.test(brief.subject.person.costume);
  return { sound: compose({ seed: brief.seed, seconds, beats: BEATS, old }), mouth: () => 0 };
}

async function encode(
  film: Film,
  seconds: number,
  mouth: (time: number) => number,
  music: string,
  file: string,
) {
  const size = `${film.width}x${film.height}`;
  const input = `-y -loglevel error -f rawvideo -pix_fmt rgba -s ${size} -r ${RATE} -i -`;
  const output =
    "-c:v libx264 -preset veryfast -crf 23 -pix_fmt yuv420p -c:a aac -b:a 96k -shortest -movflags +faststart";
  const options = [...input.split(" "), "-i", music, ...output.split(" "), file];
  const encoder = spawn(ffmpeg.path, options, { stdio: ["pipe", "ignore", "pipe"] });
  const errors: Buffer[] = [];
  encoder.stderr.on("data", (part: Buffer) => errors.push(part));
  const closed = once(encoder, "close");
  const pictures = shots(film, Math.round(seconds * RATE), mouth);
  // When the encoder gives up, its own words tell more than the broken pipe.
  const [piped, [code]] = await Promise.all([
    pipeline(pictures, encoder.stdin).catch((error: Error) => error),
    closed,
  ]);
  if (code !== 0) throw new Error(Buffer.concat(errors).toString() || String(piped));
}

/** The camera draws nearer and aside; near layers move more than far ones. */
function* shots(
  { brief, width, height, dance }: Film,
  count: number,
  mouth: (time: number) => number,
): Generator<Buffer> {
  const { back, subject, front } = paintLayers(brief, width, height);
  spill(back.getContext("2d"), back.width, back.height, moodOf(brief));
  const act = moving(brief, Math.round(width * FIGURE), Math.round(height * FIGURE));
  const draw = act && acting(act, brief, dance);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  let figure = subject;
  for (let index = 0; index < count; index++) {
    const time = index / RATE,
      way = index / count;
    const put = (layer: Canvas | undefined, near: number) => {
      if (!layer) return;
      const size = 1.05 + 0.08 * near * way,
        aside = (way - 0.5) * 0.04 * near * brief.side;
      pen.drawImage(
        layer,
        (width * (1 - size)) / 2 + aside * width,
        (height * (1 - size)) / 2,
        width * size,
        height * size,
      );
    };
    if (draw && index % HOLD === 0) figure = draw(time, mouth(time));
    pen.globalCompositeOperation = "source-over";
    put(back, 0.2);
    put(figure, 0.6);
    put(front, 1.2);
    pen.globalCompositeOperation = "multiply";
    pen.drawImage(lens(width, height), 0, 0);
    yield canvas.data();
  }
}

/** What a person does at a time. Dances come round after some beats, so each picture of them is drawn once. */
function acting(
  act: NonNullable<ReturnType<typeof moving>>,
  { subject, side }: Brief,
  dance: DanceName | undefined,
) {
  const drawn = new Map<string, Canvas>();
  const faces = new Map<string, Expression>();
  const { expression: own, pose } =
    subject.kind === "person" ? subject : { expression: {}, pose: "rest" as const };
  return (time: number, open: number): Canvas => {
    const beat = dance ? Math.round((((time * BEATS) / 60) % dances[dance].beats) * 12) / 12 : 0;
    const breath = Math.round(Math.sin(time * 1.7) * 2) / 2;
    const blink = time % 2.6 > 2.45 ? 1 : 0,
      lips = Math.round(open * 3) / 3;
    const face = `${blink} ${lips}`,
      key = `${dance ? beat : breath} ${face}`;
    const seen = drawn.get(key);
    if (seen) return seen;
    const expression = faces.get(face) ?? { ...calm, ...own, blink, open: lips };
    faces.set(face, expression);
    const { canvas } = act(
      dance ? dances[dance].pose(beat) : poses[pose](side * -0.55 * (1 - 0.1 * breath)),
      expression,
    );
    drawn.set(key, canvas);
    return canvas;
  };
}
