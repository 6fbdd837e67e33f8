import { spawnSync } from "node:child_process";
import shippedFfmpeg from "@ffmpeg-installer/ffmpeg";
import shippedFfprobe from "@ffprobe-installer/ffprobe";

/** Whether a program of this name is on the machine, and says that it can do something. */
const can = (program: string, question: string, answer: string) =>
  spawnSync(program, ["-hide_banner", question], { encoding: "utf8" }).stdout?.includes(answer);

/**
 * They read what users upload, so the machine's own go first: those are kept up to date. Some systems leave
 * out what films are written with.
 */
const hasOwn = can("ffmpeg", "-encoders", "libx264") && can("ffprobe", "-formats", "mp4");

export const ffmpeg = hasOwn ? "ffmpeg" : shippedFfmpeg.path;
export const ffprobe = hasOwn ? "ffprobe" : shippedFfprobe.path;
