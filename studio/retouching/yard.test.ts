import { createCanvas } from "@napi-rs/canvas";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { meanOf } from "../renderer/paint";
import { decorIn } from "./decors";
import { furnishYard } from "./yard";

beforeAll(openTestEyes);

/** A house of this height with a window, grey as its ground is brown, under a blue sky. */
function housePhoto(high: number, ground = "#958266") {
  const canvas = createCanvas(480, 360);
  const pen = canvas.getContext("2d");
  const paint = (colour: string, x: number, y: number, wide: number, tall: number) => {
    pen.fillStyle = colour;
    pen.fillRect(x, y, wide, tall);
  };
  paint("#8fbbe2", 0, 0, 480, 260);
  paint(ground, 0, 255, 480, 105);
  paint("#4f4a45", 240 - high, 255 - high, 2 * high, 0.2 * high);
  paint("#b0aaa0", 250 - high, 255 - 0.8 * high, 2 * high - 20, 0.8 * high);
  paint("#49637d", 250, 255 - 0.5 * high, 0.25 * high, 0.3 * high);
  return canvas;
}

test.each(["新中式", "轻奢风", "工业风", "奶油风"])(
  "a house gets the walls of %s, and keeps its sky",
  (style) => {
    const photo = housePhoto(180);
    const lights = () =>
      [
        [220, 20],
        [220, 180],
      ].map(([x, y]) => meanOf(photo, x!, y!, 20, 20));
    const [sky, wall] = lights();
    furnishYard(photo, decorIn(style)!)();
    const [skyThen, wallThen] = lights();
    expect(skyThen).toEqual(sky);
    const change = wallThen!.map((part, at) => Math.abs(part - wall![at]!));
    expect(Math.max(...change)).toBeGreaterThan(0.03);
  },
);

/** A road that leads to hills. */
function roadPhoto() {
  const canvas = createCanvas(480, 360);
  const pen = canvas.getContext("2d");
  pen.fillStyle = "#8fbbe2";
  pen.fillRect(0, 0, 480, 360);
  pen.fillStyle = "#a08a78";
  for (const [from, top] of [
    [-200, 60],
    [160, 90],
  ] as const) {
    pen.beginPath();
    for (const [x, y] of [
      [from, 260],
      [from + 260, top],
      [from + 520, 260],
    ] as const)
      pen.lineTo(x, y);
    pen.fill();
  }
  pen.fillStyle = "#4a4c50";
  pen.fillRect(0, 255, 480, 105);
  return canvas;
}

test.each([
  ["before hills", roadPhoto(), "看不到房屋"],
  ["too far from a house", housePhoto(60), "站近一点"],
  ["before a lawn", housePhoto(180, "#93a03c"), "草地"],
])("who stands %s hears it before paying", (_, photo, words) => {
  expect(() => furnishYard(photo, decorIn("新中式")!)).toThrow(words);
});
