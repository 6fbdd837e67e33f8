import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { isTurned } from "../photos/canSit";
import { distance } from "../photos/joints";
import { type Marks, marksOn } from "../photos/marks";
import { type Face, sizeOf } from "../photos/sight";
import { styles } from "../picture/styles";
import { Impossible } from "../refusal";
import { css, tone } from "../renderer/colour";
import { copyOf, type Dot, flow, meanOf, type Picture } from "../renderer/paint";
import { write as writeLine } from "../renderer/shapes";
import type { Tint } from "../words/meanings";
import { dye } from "./colours";
import { framed } from "./details";
import { facesOn, placeOn } from "./faces";
import { demandHair } from "./hair";
import { tune } from "./light";

const WIDTH = 1080,
  HEIGHT = 1720,
  MARGIN = 56,
  SIDE = 306;

const ink = "#3b302b",
  pale = "#8d7f76";

interface Look {
  shape: string;
  advice: string;
  isWarm: boolean;
  isLight: boolean;
  /** The three parts of a face's height, in hundredths. */
  thirds: number[];
}

const advices: Record<string, string> = {
  长脸: "适合有刘海、两侧蓬松的发型",
  圆脸: "适合头顶蓬松、露出额头的发型",
  方脸: "适合微卷、修饰下颌的发型",
  鹅蛋脸: "长发短发都合适，中分也很自然",
};

/** Reads a face by its measures, and its skin by its cheeks. */
function lookOf(photo: Canvas, face: Face, { heights, sides, jaws }: Marks): Look {
  const [top, brow, nose, chin] = heights as [Dot, Dot, Dot, Dot];
  const long = distance(top, chin) / distance(...sides),
    square = distance(...jaws) / distance(...sides);
  const shape = long > 1.42 ? "长脸" : square > 0.86 ? "方脸" : long < 1.08 ? "圆脸" : "鹅蛋脸";
  // The marks begin below the hair, so the upper part is a fifth of them where all three are alike.
  const parts = [distance(top, brow) / 0.2, distance(brow, nose) / 0.4, distance(nose, chin) / 0.4];
  const all = parts.reduce((sum, part) => sum + part, 0);
  const size = sizeOf(face) * 0.25;
  const [x, y] = placeOn(face, 0.45, 0.55);
  const [red, green, blue] = meanOf(photo, x - size / 2, y - size / 2, size, size);
  return {
    shape,
    advice: advices[shape]!,
    isWarm: (red - blue) / (red + green + blue) > 0.27,
    isLight: red + green + blue > 1.15,
    thirds: parts.map((part) => Math.round((100 * part) / all)),
  };
}

/** Hues that go with warm and with cool skin: to wear, and to leave. */
const palettes = {
  warm: { name: ["暖秋型", "暖春型"], wear: [55, 75, 95, 130, 30, 190], leave: [265, 300, 340] },
  cool: { name: ["冷冬型", "冷夏型"], wear: [255, 285, 330, 220, 10, 165], leave: [60, 85, 110] },
} as const;

const hairs: readonly (readonly [name: string, tint: Tint])[] = [
  ["栗棕色", 70],
  ["黑茶色", "black"],
  ["酒红色", 15],
];
const lipsticks: readonly (readonly [name: string, colour: string])[] = [
  ["豆沙色", "#b5626a"],
  ["正红色", "#c01f2e"],
  ["珊瑚橘", "#e0694c"],
];

/** A card about someone's looks, with hair and lips tried on their own photo; or their portrait as in the cinema. */
export function makeOver(original: Picture, text: string): () => Canvas {
  const photo = copyOf(original, 1600);
  const [face] = facesOn(photo);
  const marks = marksOn(photo, face!);
  if (/海报|电影/.test(text)) return () => cinema(photo, text);
  if (isTurned(photo, face!))
    throw new Impossible("形象分析需要正对镜头的照片，这张照片里的脸转向一边，请换一张正面照片");
  const hair = demandHair(photo);
  return () => drawCard(photo, face!, marks, hair);
}

function drawCard(photo: Canvas, face: Face, marks: Marks, hair: Float32Array): Canvas {
  const look = lookOf(photo, face, marks);
  const canvas = createCanvas(WIDTH, HEIGHT);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.fillStyle = "#f8f3ec";
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  write(pen, "个人形象分析", MARGIN, 116, 64, ink, 800);

  const [wide, high] = [470, 590];
  place(pen, photo, face, marks, MARGIN, 160, wide, high, true);
  const palette = palettes[look.isWarm ? "warm" : "cool"];
  const facts = [
    ["脸型", look.shape],
    ["三庭比例", look.thirds.join(" : ")],
    ["肤色", `${look.isWarm ? "暖" : "冷"}调，${look.isLight ? "偏白" : "自然"}`],
    ["色彩季型", palette.name[look.isLight ? 1 : 0]!],
    ["饰品", look.isWarm ? "金色、琥珀、木质" : "银色、珍珠、水晶"],
  ];
  for (const [index, [name, fact]] of facts.entries()) {
    write(pen, name!, 580, 200 + index * 104, 28, pale, 500);
    write(pen, fact!, 580, 246 + index * 104, 40, ink, 700);
  }
  write(pen, look.advice, 580, 730, 27, pale, 500);

  drawRow(pen, "发色试戴", 826, SIDE, hairs, (tint, x, y) => {
    const tried = copyOf(photo);
    const soft = hair.map((share) => share * 0.8);
    dye(tried, soft, tint);
    place(pen, tried, face, marks, x, y, SIDE, SIDE);
  });
  drawRow(pen, "唇色试妆", 1262, 150, lipsticks, (colour, x, y) => {
    const tried = copyOf(photo);
    paintLips(tried, marks, colour);
    const [middle, line] = placeOn(face, 0, 0.85);
    const [wide, high] = [2.3 * sizeOf(face), 2.3 * sizeOf(face) * (150 / SIDE)];
    framed(pen, x, y, SIDE, 150, () =>
      pen.drawImage(tried, middle - wide / 2, line - high / 2, wide, high, 0, 0, SIDE, 150),
    );
  });

  drawPalette(pen, look);
  return canvas;
}

/** What someone may wear, and what they had better leave. */
function drawPalette(pen: SKRSContext2D, { isWarm, isLight }: Look) {
  const { wear, leave } = palettes[isWarm ? "warm" : "cool"];
  write(pen, "适合的颜色", MARGIN, 1542, 38, ink, 700);
  write(pen, "少穿的颜色", 752, 1542, 38, ink, 700);
  const swatch = (x: number, index: number, hue: number) => {
    pen.fillStyle = css(tone(isLight ? 0.74 : 0.58, 0.12, hue));
    pen.beginPath();
    pen.roundRect(x + index * 94, 1566, 82, 82, 18);
    pen.fill();
  };
  for (const [index, hue] of wear.entries()) swatch(MARGIN, index, hue);
  for (const [index, hue] of leave.entries()) swatch(752, index, hue);
}

/** Pictures of one height side by side, each with its name. */
function drawRow<Try>(
  pen: SKRSContext2D,
  title: string,
  top: number,
  high: number,
  tries: readonly (readonly [name: string, what: Try])[],
  show: (what: Try, x: number, y: number) => void,
) {
  write(pen, title, MARGIN, top, 38, ink, 700);
  for (const [index, [name, what]] of tries.entries()) {
    const x = MARGIN + index * (SIDE + 25);
    show(what, x, top + 24);
    write(pen, name, x, top + high + 60, 28, pale, 500);
  }
}

/** A face in a frame, with the lines that divide it if they are wanted. */
function place(
  pen: SKRSContext2D,
  photo: Canvas,
  face: Face,
  { heights }: Marks,
  x: number,
  y: number,
  wide: number,
  high: number,
  isMeasured = false,
) {
  const [middle, centre] = placeOn(face, 0, 0.25);
  const tall = Math.min(sizeOf(face) * 5.2, photo.height, (photo.width * high) / wide);
  const across = (tall * wide) / high;
  const within = (start: number, size: number, all: number) =>
    Math.min(all - size, Math.max(0, start));
  const left = within(middle - across / 2, across, photo.width),
    top = within(centre - tall / 2, tall, photo.height);
  framed(pen, x, y, wide, high, () => {
    pen.drawImage(photo, left, top, across, tall, 0, 0, wide, high);
    if (!isMeasured) return;
    pen.strokeStyle = "rgba(255,255,255,0.85)";
    pen.lineWidth = 2;
    pen.setLineDash([10, 8]);
    for (const [, at] of heights) {
      const line = ((at - top) / tall) * high;
      pen.beginPath();
      pen.moveTo(wide * 0.08, line);
      pen.lineTo(wide * 0.92, line);
      pen.stroke();
    }
    pen.setLineDash([]);
  });
}

/** Lipstick, which leaves teeth and the shine of lips as they are. */
export function paintLips(photo: Canvas, { lips, mouth }: Marks, colour: string) {
  const layer = createCanvas(photo.width, photo.height);
  const brush = layer.getContext("2d");
  const [upper, lower] = mouth;
  brush.filter = `blur(${Math.hypot(lips[0]![0] - lips[10]![0], lips[0]![1] - lips[10]![1]) / 40}px)`;
  brush.fillStyle = colour;
  brush.fill(flow(lips, true));
  brush.globalCompositeOperation = "destination-out";
  brush.fill(flow([...upper, ...lower.toReversed()], true));
  const pen = photo.getContext("2d");
  pen.save();
  pen.globalCompositeOperation = "color";
  pen.globalAlpha = 0.85;
  pen.drawImage(layer, 0, 0);
  pen.globalCompositeOperation = "multiply";
  pen.globalAlpha = 0.3;
  pen.drawImage(layer, 0, 0);
  pen.restore();
}

/** In the light and the shape of a film, with a title if one is given. */
function cinema(photo: Canvas, text: string): Canvas {
  tune(photo, { warm: 1.05, colour: 1.12, light: 0.86 });
  styles.film(photo);
  tune(photo, { light: 0.9, colour: 1.15 });
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const bar = height * 0.07;
  pen.fillStyle = "#050505";
  pen.fillRect(0, 0, width, bar);
  pen.fillRect(0, height - bar, width, bar);
  const title = /[“"「『《]([^”"」』》]+)/.exec(text)?.[1];
  if (!title) return photo;
  const size = Math.min(width * 0.12, (width * 0.85) / [...title].length);
  const type = { size, face: "serif", weight: 800, align: "center", halo: "#0009" } as const;
  writeLine({ pen }, title, width / 2, height - bar * 1.9 - 0.36 * size, type);
  return photo;
}

/** Its signs stand on the line at y. */
const write = (
  pen: SKRSContext2D,
  text: string,
  x: number,
  y: number,
  size: number,
  colour: string,
  weight: number,
) => writeLine({ pen }, text, x, y - 0.36 * size, { size, colour, weight });
