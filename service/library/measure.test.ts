import { execFileSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createCanvas } from "@napi-rs/canvas";
import { ffmpeg } from "../../studio/studio";
import { measure } from "./measure";

/** A photo from a camera that was held upright: stored lying down, with a note of how to show it. */
async function photo(): Promise<Uint8Array> {
  const lying = await createCanvas(60, 40).encode("jpeg");
  const note = "ffe100224578696600004d4d002a00000008000101120003000000010006000000000000";
  return Buffer.concat([lying.subarray(0, 2), Buffer.from(note, "hex"), lying.subarray(2)]);
}

const film = "-f lavfi -i testsrc=size=64x48:rate=10:duration=1.5 -pix_fmt yuv420p";
const tone = "-f lavfi -i sine=duration=1.5";

/** Makes a film or sound with these options. */
function record(options: string, name: string): Uint8Array {
  const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
  const file = join(folder, name);
  execFileSync(ffmpeg, ["-v", "error", ...options.split(" "), file]);
  const content = readFileSync(file);
  rmSync(folder, { recursive: true });
  return content;
}

test.each([
  ["竖拍.jpg", photo, "image/jpeg", 40, 60, 0],
  ["其实是png.jpg", () => createCanvas(60, 40).encode("png"), "image/png", 60, 40, 0],
  ["图.webp", () => createCanvas(60, 40).encode("webp"), "image/webp", 60, 40, 0],
  ["片.mp4", () => record(film, "a.mp4"), "video/mp4", 64, 48, 1500],
  ["片.mov", () => record(film, "a.mov"), "video/quicktime", 64, 48, 1500],
  ["网页录制.webm", () => record(`${film} -live 1`, "a.webm"), "video/webm", 64, 48, 1500],
  ["声.m4a", () => record(tone, "a.m4a"), "audio/mp4", 0, 0, 1500],
  ["其实是声音.mp4", () => record(tone, "a.m4a"), "audio/mp4", 0, 0, 1500],
  ["歌.mp3", () => record(tone, "a.mp3"), "audio/mpeg", 0, 0, 1541],
  ["坏.mp3", () => Buffer.from("不是声音".repeat(999)), "application/octet-stream", 0, 0, 0],
])("%s is measured by what it holds", async (name, make, mime, width, height, durationMs) => {
  const folder = mkdtempSync(join(tmpdir(), "tarvo-"));
  const path = join(folder, "content");
  writeFileSync(path, await make());
  expect(await measure({ path, sha256: name }, name)).toEqual({ mime, width, height, durationMs });
  rmSync(folder, { recursive: true });
});
