import { createCanvas } from "@napi-rs/canvas";
import type { Picture } from "../renderer/paint";
import { contentOf, network } from "./network";
import { findFace } from "./sight";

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

/** The file holds the names of all that the network knows, and then the network. */
const file = {
  package: "@mediapipe/objectron",
  file: "objectron_solution_packed_assets.data",
};
const start = (content: Buffer) => content.indexOf("TFL3") - 4;
const seeThings = network({
  ...file,
  start,
  size: 300,
  lowest: -1,
  results: ["raw_outputs/class_predictions"],
});
let labels: string[] | undefined;

function readLabels(): string[] {
  const content = contentOf(file);
  return content.toString("utf8", 0, start(content)).trim().split("\n");
}

export function recognise(photo: Picture): Sight {
  if (findFace(photo)) return { subject: "人" };
  labels ??= readLabels();
  const { size } = seeThings;
  const [scores] = seeThings.look((pen) => pen.drawImage(photo, 0, 0, size, size));
  let best = sure,
    label = "";
  // The first of each row means that nothing is there.
  for (const [at, score] of scores!.entries()) {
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
