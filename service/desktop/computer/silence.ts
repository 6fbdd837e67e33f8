import { execFile } from "node:child_process";
import { promisify } from "node:util";
import { ffmpeg } from "../../../studio/studio";

/** In decibels below the loudest that a file can hold: even a whisper is louder. */
const threshold = -50;

/** Only these are read: others could name further files to be read with them. */
const readable = "mov,matroska,mp3,wav,aac,ogg,flac";

/** Whether there is nothing to be heard in a sound, however long it is. */
export async function isSilent(path: string): Promise<boolean> {
  const input = ["-hide_banner", "-nostats", "-format_whitelist", readable, "-i", path];
  const options = ["-vn", "-af", "volumedetect", "-f", "null", "-"];
  const { stderr } = await promisify(execFile)(ffmpeg, [...input, ...options]);
  const [, loudest] = /max_volume: (-?[\d.]+) dB/.exec(stderr) ?? [];
  return loudest !== undefined && Number(loudest) < threshold;
}
