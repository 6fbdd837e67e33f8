import { execFile } from "node:child_process";
import { readdir } from "node:fs/promises";
import { join } from "node:path";
import { promisify } from "node:util";
import { loadImage } from "@napi-rs/canvas";
import { ffmpeg } from "../ffmpeg";

const run = promisify(execFile);

/** The longer side of what is worked on: phones hardly show more. Films are cut in whole pairs of dots. */
export const LONGEST = 1280;
const side = (own: string) => `trunc(min(1,${LONGEST}/max(iw,ih))*${own}/2)*2`;
const fitting = `scale='${side("iw")}':'${side("ih")}'`;

export type Frames = Awaited<ReturnType<typeof openFrames>>;

/** The pictures of an mp4 film from its beginning, `rate` of them in a second. They lie in an empty folder. */
export async function openFrames(film: string, rate: number, seconds: number, folder: string) {
  const input = ["-v", "error", "-format_whitelist", "mov", "-t", String(seconds), "-i", film];
  const output = ["-vf", `fps=${rate},${fitting}`, "-q:v", "2", join(folder, "%d.jpg")];
  await run(ffmpeg, [...input, ...output]);
  const { length: count } = await readdir(folder);
  return { count, at: (index: number) => loadImage(join(folder, `${index + 1}.jpg`)) };
}
