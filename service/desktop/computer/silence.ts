import { execFile } from "node:child_process";
import { promisify } from "node:util";
import { ffmpeg } from "../../../studio/studio";

/** In decibels below the loudest that a file can hold: even a whisper is louder. */
const threshold = -50;

/** Whether there is nothing to be heard in a sound, however long it is. */
export async function isSilent(path: string): Promise<boolean> {
  const options = ["-hide_banner", "-nostats", "-i", path, "-vn", "-af", "volumedetect"];
  const { stderr } = await promisify(execFile)(ffmpeg, [...options, "-f", "null", "-"]);
  const [, loudest] = /max_volume: (-?[\d.]+) dB/.exec(stderr) ?? [];
  return loudest !== undefined && Number(loudest) < threshold;
}
