import { execFile } from "node:child_process";
import { promisify } from "node:util";
import * as v from "valibot";
import { ffmpeg, readStory, type Story } from "../../../studio/studio";
import { cutsIn } from "../../films/cuts";
import { ask } from "../../library/measure";
import { refuse } from "../../refusal";
import { shortestScene } from "./filmScenes";

/** What can be found out about a film by its file alone. */
export interface FilmFacts {
  /** In seconds, like all times here. */
  length: number;
  hasSound: boolean;
  /** When it goes over to another picture. */
  cuts: number[];
  /** When nobody speaks for a moment. */
  pauses: number[];
  /** What it is about, where the studio made it. */
  story?: Story;
}

const run = promisify(execFile);
/** Only these are read: others could name further files to be read with them. */
const readable = ["-v", "error", "-format_whitelist", "mov,matroska,avi,mpegts"];

const probed = v.object({
  format: v.object({
    duration: v.optional(v.pipe(v.string(), v.transform(Number))),
    tags: v.optional(v.object({ comment: v.optional(v.string()) })),
  }),
  streams: v.array(v.object({ codec_type: v.optional(v.string()) })),
});

/** What the file says of itself. */
async function readHead(path: string) {
  const shown = "format=duration:format_tags=comment:stream=codec_type";
  const found = v.safeParse(
    probed,
    JSON.parse(await ask(path, "-of", "json", "-show_entries", shown)),
  );
  if (!found.success) refuse(400, "视频无法读取，请更换视频后重新解析。");
  const { format, streams } = found.output;
  return {
    length: format.duration,
    hasSound: streams.some(({ codec_type }) => codec_type === "audio"),
    story: readStory(format.tags?.comment ?? ""),
  };
}

/** Whether the studio has noted in the file what is seen and what is said. */
export async function notedIn(path: string) {
  const { seen = [], said = [] } = (await readHead(path)).story ?? {};
  return { isSeen: seen.length > 0, isHeard: said.length > 0 };
}

/** Recorders that write as they go leave the length out of the file, so it comes with it. */
export async function readFilmFacts(path: string, knownLength: number): Promise<FilmFacts> {
  const { length = knownLength, hasSound, story } = await readHead(path);
  // Too short for a second scene.
  if (length < 2 * shortestScene) return { length, hasSound, cuts: [], pauses: [], story };
  const cuts = await cutsIn(path, length);
  const pauses = story
    ? story.said.map(({ ends }) => ends)
    : hasSound
      ? await silencesIn(path)
      : [];
  return { length, hasSound, cuts, pauses, story };
}

/** Writes the film anew as every phone can play it, and from any second. */
export async function writePhoneCopy(path: string, copy: string) {
  const pictures = "-c:v libx264 -preset veryfast -crf 23 -pix_fmt yuv420p".split(" ");
  // The encoder takes even sides only.
  const size = "scale='2*trunc(min(720,iw)/2)':-2";
  const sound = "-c:a aac -b:a 128k -movflags +faststart".split(" ");
  await run(ffmpeg, [...readable, "-y", "-i", path, "-vf", size, ...pictures, ...sound, copy]);
}

async function silencesIn(path: string): Promise<number[]> {
  const heard = "silencedetect=n=-32dB:d=0.35,ametadata=print:key=lavfi.silence_end:file=-";
  const options = [...readable, "-i", path, "-vn", "-af", heard, "-f", "null", "-"];
  const { stdout } = await run(ffmpeg, options);
  return [...stdout.matchAll(/silence_end=([\d.]+)/g)].map(([, time]) => Number(time));
}

/** One picture of a film, as a jpeg. */
export async function pictureAt(path: string, second: number): Promise<Buffer> {
  const picture = "-frames:v 1 -vf scale=512:-2 -c:v mjpeg -f image2pipe -".split(" ");
  const options = [...readable, "-ss", second.toFixed(2), "-i", path, ...picture];
  const { stdout } = await run(ffmpeg, options, {
    encoding: "buffer",
    maxBuffer: 16 * 1024 ** 2,
  });
  return stdout;
}
