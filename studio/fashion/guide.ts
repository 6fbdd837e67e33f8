import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { dots } from "../renderer/curves";
import { family } from "../renderer/fonts";
import { type Dot, disc } from "../renderer/paint";
import { drawGarments } from "./flat";
import { sewGarment } from "./garment";
import { drawModel } from "./model";
import type { Garment } from "./sewing/cloth";

export interface Guide {
  shows: "model" | "cloth";
  width: number;
  height: number;
}

const size = { width: 480, height: 640 };

const shirt: Garment = {
  kind: "top",
  neck: "collar",
  sleeve: 1,
  length: 70,
  front: "buttons",
  colour: "#cfe0f3",
  second: "#7fa6d6",
  weave: "stripes",
  size: 2.4,
};
const skirt: Garment = { kind: "skirt", length: 46, hem: 31, colour: "#c9a27c", detail: "pleats" };

const woman = () => drawModel({ text: "年轻女子，长发，白色T恤，影棚", seed: 12, ...size });

const laid = (garment: Garment) => () => drawGarments({ garments: [garment], ...size });

interface Example {
  words: string;
  draw(): Canvas;
  /** The part of the picture that is shown, in its own parts. */
  view?: readonly [left: number, top: number, width: number, height: number];
  blur?: number;
}

/** Two right examples, and three of what goes wrong. */
const examples: Record<Guide["shows"], readonly [Example[], Example[]]> = {
  model: [
    [
      { words: "全身正面", draw: woman },
      { words: "上半身清晰", draw: woman, view: [0.14, 0.02, 0.72, 0.56] },
    ],
    [
      { words: "只有脸部", draw: woman, view: [0.37, 0.08, 0.26, 0.2] },
      { words: "画面模糊", draw: woman, blur: 9 },
      { words: "身体被裁切", draw: woman, view: [0.2, 0.22, 0.34, 0.42] },
    ],
  ],
  cloth: [
    [
      { words: "平铺拍摄", draw: laid(shirt) },
      { words: "单件完整", draw: laid(skirt) },
    ],
    [
      {
        words: "服装不完整",
        draw: laid(shirt),
        view: [0.3, 0.3, 0.6, 0.45],
      },
      { words: "多件混放", draw: piled },
      { words: "穿在身上", draw: woman, view: [0.2, 0.15, 0.6, 0.47] },
    ],
  ],
};

function piled(): Canvas {
  const canvas = laid(skirt)();
  const pen = canvas.getContext("2d");
  const { picture } = sewGarment(shirt);
  for (const turn of [0.5, -0.4]) {
    pen.save();
    pen.translate(240 + turn * 120, 300);
    pen.rotate(turn);
    pen.drawImage(picture, -200, -170, 400, (400 * picture.height) / picture.width);
    pen.restore();
  }
  return canvas;
}

/** A board of right and wrong pictures, in the look of the app. */
export function drawGuide({ shows, width, height }: Guide): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.fillStyle = "#1c1e1e";
  pen.fillRect(0, 0, width, height);
  const margin = 36,
    gap = 24;
  let top = 30;
  for (const [index, row] of examples[shows].entries()) {
    const isRight = index === 0;
    const tall = height / 2 - 140;
    // As pictures are held on a phone.
    const wide = tall * 0.8;
    const free = (width - 2 * margin - row.length * wide) / (row.length - 1 || 1);
    const apart = isRight ? gap * 3 : free;
    const first = isRight ? (width - row.length * wide - (row.length - 1) * apart) / 2 : margin;
    write(pen, isRight ? "正确示例" : "错误示例", [margin, top + 34], 34, "#ffffff");
    row.forEach((example, place) => {
      const left = first + place * (wide + apart);
      show(pen, example, [left, top + 56], [wide, tall]);
      mark(pen, [left + wide - 30, top + 56 + tall - 30], isRight);
      write(pen, example.words, [left + wide / 2, top + tall + 92], 26, "#c3c8c7", true);
    });
    top += height / 2 - 6;
  }
  return canvas;
}

function write(
  pen: SKRSContext2D,
  words: string,
  [x, y]: Dot,
  size: number,
  colour: string,
  isCentred = false,
) {
  pen.fillStyle = colour;
  pen.textAlign = isCentred ? "center" : "left";
  pen.font = `600 ${size}px ${family("sans", words)}`;
  pen.fillText(words, x, y);
}

function show(pen: SKRSContext2D, example: Example, [x, y]: Dot, [wide, tall]: Dot) {
  const picture = example.draw();
  const [left, top, width, height] = example.view ?? [0, 0, 1, 1];
  const from = [width * picture.width, height * picture.height] as const;
  const zoom = Math.max(wide / from[0], tall / from[1]);
  pen.save();
  pen.beginPath();
  pen.roundRect(x, y, wide, tall, 18);
  pen.clip();
  if (example.blur) pen.filter = `blur(${example.blur}px)`;
  pen.drawImage(
    picture,
    left * picture.width + (from[0] - wide / zoom) / 2,
    top * picture.height + (from[1] - tall / zoom) / 2,
    wide / zoom,
    tall / zoom,
    x,
    y,
    wide,
    tall,
  );
  pen.restore();
}

function mark(pen: SKRSContext2D, [x, y]: Dot, isRight: boolean) {
  pen.fillStyle = isRight ? "#27b36a" : "#e0554d";
  disc(pen, x, y, 20);
  pen.strokeStyle = "#ffffff";
  pen.lineWidth = 4.5;
  pen.lineCap = "round";
  const lines = isRight ? [dots`-8 0, -2 7, 9 -6`] : [dots`-7 -7, 7 7`, dots`7 -7, -7 7`];
  for (const line of lines) {
    pen.beginPath();
    for (const [left, down] of line) pen.lineTo(x + left, y + down);
    pen.stroke();
  }
}
