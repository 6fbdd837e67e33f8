import { readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { createCanvas } from "@napi-rs/canvas";
import type { Picture } from "../renderer/paint";
import { type Grid, readNetwork } from "./network";
import { findFace, gridOf } from "./sight";

/** What a photo shows, in words that the studio paints by; nothing where it isn't sure. */
interface Sight {
  subject?: string;
  colour?: string;
}

/** What its network tells apart, in Chinese. */
const names: Record<string, string | undefined> = {
  Bicycle: "自行车",
  Boot: "靴子",
  "High heels": "高跟鞋",
  Footwear: "鞋",
  Laptop: "电脑",
  "Computer monitor": "电脑",
  Cat: "猫",
  Dog: "狗",
  Mug: "杯子",
  "Coffee cup": "咖啡",
  Bottle: "瓶",
  Book: "书",
  Camera: "相机",
  Car: "汽车",
  Person: "人",
};

/** Surer than this it is mostly right. */
const sure = -1;

interface Eyes {
  labels: string[];
  size: number;
  run(picture: Grid): Grid[];
}
let eyes: Eyes | undefined;

/** The file holds the names of all that the network knows, and then the network. */
function openEyes(): Eyes {
  const folder = dirname(require.resolve("@mediapipe/objectron/package.json"));
  const file = readFileSync(join(folder, "objectron_solution_packed_assets.data"));
  const start = file.indexOf("TFL3") - 4;
  const { high: size, run } = readNetwork(file.subarray(start));
  return { labels: file.toString("utf8", 0, start).trim().split("\n"), size, run };
}

export function recognise(photo: Picture): Sight {
  if (findFace(photo)) return { subject: "人" };
  eyes ??= openEyes();
  const { labels, size, run } = eyes;
  const canvas = createCanvas(size, size);
  canvas.getContext("2d").drawImage(photo, 0, 0, size, size);
  const [, scores] = run(gridOf(canvas, -1));
  let best = sure,
    label = "";
  // The first of each row means that nothing is there.
  for (const [at, score] of scores!.data.entries()) {
    const name = labels[at % labels.length]!;
    if (score <= best || at % labels.length === 0 || !names[name]) continue;
    best = score;
    label = name;
  }
  const subject = names[label];
  const colour = colourOf(photo);
  return { ...(subject && { subject }), ...(colour && { colour }) };
}

const colours: [name: string, hue: number][] = [
  ["红色", 0],
  ["橙色", 30],
  ["黄色", 52],
  ["绿色", 120],
  ["蓝色", 215],
  ["紫色", 275],
  ["粉色", 330],
  ["红色", 360],
];

/** The colour in the middle of a photo, if it has a clear one. */
function colourOf(photo: Picture): string | undefined {
  const pen = createCanvas(1, 1).getContext("2d");
  const { width, height } = photo;
  pen.drawImage(photo, width * 0.38, height * 0.38, width * 0.24, height * 0.3, 0, 0, 1, 1);
  const [red = 0, green = 0, blue = 0] = pen.getImageData(0, 0, 1, 1).data;
  const most = Math.max(red, green, blue),
    span = most - Math.min(red, green, blue);
  if (span < 45) return most > 205 ? "白色" : most < 60 ? "黑色" : undefined;
  const sector =
    most === red
      ? (green - blue) / span
      : most === green
        ? 2 + (blue - red) / span
        : 4 + (red - green) / span;
  const hue = (sector * 60 + 360) % 360;
  return colours.reduce((nearest, next) =>
    Math.abs(next[1] - hue) < Math.abs(nearest[1] - hue) ? next : nearest,
  )[0];
}
