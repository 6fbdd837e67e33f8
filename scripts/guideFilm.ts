import { spawn } from "node:child_process";
import { once } from "node:events";
import { join } from "node:path";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { ffmpeg } from "../studio/studio";

export type Pen = ReturnType<Canvas["getContext"]>;

export const screen = { width: 540, height: 960 };
const rate = 24;

/** A silent film, painted picture by picture. */
export async function shoot(
  name: string,
  seconds: number,
  show: (pen: Pen, second: number) => void,
) {
  const { width, height } = screen;
  const input = `-f rawvideo -pix_fmt rgba -s ${width}x${height} -r ${rate} -i pipe:0`;
  const output = "-c:v libx264 -crf 24 -preset slow -pix_fmt yuv420p -movflags +faststart";
  const file = join(__dirname, "../assets/orlim-apk/guides", `${name}.mp4`);
  const camera = spawn(ffmpeg, [...`-v error -y ${input} ${output}`.split(" "), file], {
    stdio: ["pipe", "inherit", "inherit"],
  });
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  for (let count = 0; count < seconds * rate; count++) {
    show(pen, count / rate);
    const { data } = pen.getImageData(0, 0, width, height);
    if (!camera.stdin.write(data)) await once(camera.stdin, "drain");
  }
  camera.stdin.end();
  await once(camera, "close");
}

/** From 0 to 1 between two moments, slowly at both ends. */
export function between(second: number, from: number, to: number): number {
  const share = Math.min(1, Math.max(0, (second - from) / (to - from)));
  return share * share * (3 - 2 * share);
}
