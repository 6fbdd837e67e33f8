import type { Picture } from "../renderer/paint";
import { contentOf, network } from "./network";

/** In parts of the sides of a photo. */
export type Box = [left: number, top: number, right: number, foot: number];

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

/** Surer than this it is mostly right, and surer than that it knows the place as well. */
const sure = -1,
  clear = -0.3;

/** The file holds the names of all that the network knows, and then the network. */
const file = {
  package: "@mediapipe/objectron",
  file: "objectron_solution_packed_assets.data",
};
const start = (content: Buffer) => content.indexOf("TFL3") - 4;

/** The network that tells things apart; it can also be asked for what it thinks half-way. */
export const thingNetwork = (...results: string[]) =>
  network({ ...file, start, size: 300, lowest: -1, results });
const seeThings = thingNetwork("raw_outputs/class_predictions", "raw_outputs/box_encodings");
let labels: string[] | undefined;

function readLabels(): string[] {
  const content = contentOf(file);
  return content.toString("utf8", 0, start(content)).trim().split("\n");
}

/** Where the network looks for things: around each dot of ever coarser grids, in boxes of several shapes. */
const places = [19, 10, 5, 3, 2, 1].flatMap((dots, grid) => {
  const size = 0.2 + 0.15 * grid;
  const flat = grid === 0 ? [] : [3, 1 / 3];
  const shapes = [grid === 0 ? [0.1, 1] : [size, 1], [size, 2], [size, 0.5]];
  const more = grid === 0 ? [] : [[Math.sqrt(size * Math.min(1, size + 0.15)), 1]];
  const boxes = [...shapes, ...flat.map((shape) => [size, shape]), ...more];
  return Array.from({ length: dots * dots }, (_, at) =>
    boxes.map(([side = 1, shape = 1]) => ({
      x: ((at % dots) + 0.5) / dots,
      y: (Math.floor(at / dots) + 0.5) / dots,
      wide: side * Math.sqrt(shape),
      high: side / Math.sqrt(shape),
    })),
  ).flat();
});

interface Thing {
  name: string;
  box: Box;
  isClear: boolean;
}

/** The clearest thing on a photo, if the network is sure of one. */
export function thingOn(photo: Picture): Thing | undefined {
  labels ??= readLabels();
  const { size } = seeThings;
  const [scores, boxes] = seeThings.look((pen) => pen.drawImage(photo, 0, 0, size, size));
  let [best, score] = [-1, sure];
  // The first of each row means that nothing is there.
  for (const [at, value] of scores!.entries())
    if (value > score && at % labels.length > 0 && names[labels[at % labels.length]!])
      [best, score] = [at, value];
  const name = names[labels[best % labels.length] ?? ""];
  if (!name) return undefined;
  const place = Math.floor(best / labels.length);
  const { x, y, wide, high } = places[place]!;
  const [down = 0, across = 0, tall = 0, broad = 0] = boxes!.subarray(place * 4);
  const middle = [x + (across / 10) * wide, y + (down / 10) * high] as const;
  const half = [(Math.exp(broad / 5) * wide) / 2, (Math.exp(tall / 5) * high) / 2] as const;
  return {
    name,
    isClear: score > clear,
    box: [middle[0] - half[0], middle[1] - half[1], middle[0] + half[0], middle[1] + half[1]],
  };
}
