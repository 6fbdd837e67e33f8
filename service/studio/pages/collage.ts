import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { type Brief, readBrief } from "../picture/brief";
import { paint, paintLayers } from "../picture/picture";
import { family, type Typeface } from "../renderer/fonts";
import { disc, fall } from "../renderer/paint";

/** Draws itself at any size. */
export type Scene = (width: number, height: number) => Canvas;

/** Left, top, width and height on a page that is 300 wide, whatever its size in pixels. */
export type Box = readonly [number, number, number, number];

export type Page = { pen: SKRSContext2D; tall: number /** Pixels for one unit. */; size: number };

type Change = (brief: Brief) => Brief;

export const scene =
  (text: string, seed: number, change: Change = (brief) => brief): Scene =>
  (width, height) =>
    paint(change(readBrief(text, seed)), width, height);

/** Only the figure of a scene, cut out. */
export const figure =
  (text: string, seed: number, change: Change = (brief) => brief): Scene =>
  (width, height) =>
    paintLayers(change(readBrief(text, seed)), width, height).subject ??
    createCanvas(width, height);

/** The same scene after a change to its pixels. */
export const changed =
  (from: Scene, change: (picture: Canvas) => Canvas): Scene =>
  (width, height) =>
    change(from(width, height));

/** Pictures and type laid upon each other. */
export const collage =
  (draw: (page: Page) => void): Scene =>
  (width, height) => {
    const canvas = createCanvas(width, height);
    const pen = canvas.getContext("2d");
    const size = width / 300;
    pen.scale(size, size);
    pen.imageSmoothingQuality = "high";
    pen.lineCap = "round";
    pen.lineJoin = "round";
    draw({ pen, size, tall: height / size });
    return canvas;
  };

export function lay({ pen, size }: Page, what: Scene, [x, y, width, height]: Box) {
  pen.drawImage(what(Math.round(width * size), Math.round(height * size)), x, y, width, height);
}

export const cover = (page: Page, what: Scene) => lay(page, what, [0, 0, 300, page.tall]);

type Card = { turn?: number; round?: number; rim?: number };

/** A picture as a card that lies on the page: a print with a white rim, or a screen. */
export function card(page: Page, what: Scene, box: Box, looks: Card = {}) {
  const { turn = 0, round = 10, rim = 3 } = looks;
  const [x, y, width, height] = box;
  const { pen } = page;
  pen.save();
  pen.translate(x + width / 2, y + height / 2);
  pen.rotate(turn);
  pen.translate(-width / 2, -height / 2);
  shadow(page, 16, 6);
  pen.fillStyle = "#fff";
  pen.beginPath();
  pen.roundRect(-rim, -rim, width + rim * 2, height + rim * 2, round + rim);
  pen.fill();
  pen.shadowColor = "transparent";
  pen.beginPath();
  pen.roundRect(0, 0, width, height, round);
  pen.clip();
  lay(page, what, [0, 0, width, height]);
  pen.restore();
}

/** Shadows don't follow the scale of the pen. */
export function shadow({ pen, size }: Page, blur: number, down: number, alpha = 0.45) {
  pen.shadowColor = `rgba(6,8,20,${alpha})`;
  pen.shadowBlur = blur * size;
  pen.shadowOffsetY = down * size;
}

export function within({ pen }: Page, shape: () => void, draw: () => void) {
  pen.save();
  pen.beginPath();
  shape();
  pen.clip();
  draw();
  pen.restore();
}

/** A picture and what it was before, side by side, with the handle that moves between them. */
export function compare(page: Page, what: Scene, before: (picture: Canvas) => Canvas, lean = 0) {
  const { pen, tall, size } = page;
  const top = 150 + lean,
    bottom = 150 - lean;
  const picture = what(Math.round(300 * size), Math.round(tall * size));
  pen.drawImage(picture, 0, 0, 300, tall);
  within(
    page,
    () => {
      pen.moveTo(0, 0);
      pen.lineTo(top, 0);
      pen.lineTo(bottom, tall);
      pen.lineTo(0, tall);
    },
    () => pen.drawImage(before(picture), 0, 0, 300, tall),
  );
  pen.save();
  shadow(page, 10, 0);
  pen.strokeStyle = "#fff";
  pen.lineWidth = 3.5;
  pen.beginPath();
  pen.moveTo(top, -5);
  pen.lineTo(bottom, tall + 5);
  pen.stroke();
  const y = tall * 0.72,
    x = top + ((bottom - top) * y) / tall;
  pen.fillStyle = "#fff";
  disc(pen, x, y, 18);
  pen.shadowColor = "transparent";
  pen.strokeStyle = "#2862ff";
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(x + side * 5, y - 5.5);
    pen.lineTo(x + side * 10, y);
    pen.lineTo(x + side * 5, y + 5.5);
    pen.stroke();
  }
  pen.restore();
}

export function play(page: Page, x: number, y: number, radius: number) {
  const { pen } = page;
  pen.save();
  shadow(page, 12, 3, 0.35);
  pen.fillStyle = "rgba(255,255,255,0.92)";
  disc(pen, x, y, radius);
  pen.shadowColor = "transparent";
  pen.fillStyle = "#2862ff";
  pen.strokeStyle = "#2862ff";
  pen.lineWidth = radius * 0.14;
  pen.beginPath();
  pen.moveTo(x - radius * 0.26, y - radius * 0.4);
  pen.lineTo(x + radius * 0.44, y);
  pen.lineTo(x - radius * 0.26, y + radius * 0.4);
  pen.closePath();
  pen.fill();
  pen.stroke();
  pen.restore();
}

type Type = {
  size: number;
  face?: Typeface;
  weight?: number;
  colour?: string;
  align?: "left" | "center";
};

export function write(page: Page, text: string, x: number, y: number, type: Type) {
  const { size, face = "sans", weight = 700, colour = "#fff", align = "left" } = type;
  const { pen } = page;
  pen.fillStyle = colour;
  pen.textAlign = align;
  pen.textBaseline = "middle";
  pen.font = `${weight} ${size}px ${family(face, text)}`;
  pen.fillText(text, x, y);
}

/** What is said in a film, at its foot. */
export function subtitle(page: Page, text: string) {
  const { pen, tall } = page;
  pen.fillStyle = fall(pen, tall - 110, tall, "rgba(5,6,14,0)", "rgba(5,6,14,0.78)");
  pen.fillRect(0, tall - 110, 300, 110);
  pen.save();
  shadow(page, 5, 1, 0.8);
  write(page, text, 150, tall - 36, { size: 21, align: "center" });
  pen.restore();
}

/** A pale label with round ends; its width follows the text. */
export function tag(page: Page, text: string, x: number, y: number, colour = "#2862ff") {
  const { pen } = page;
  pen.font = `800 20px ${family("sans", text)}`;
  const width = pen.measureText(text).width + 28;
  pen.save();
  shadow(page, 10, 3, 0.35);
  pen.fillStyle = colour;
  pen.beginPath();
  pen.roundRect(x, y, width, 36, 18);
  pen.fill();
  pen.restore();
  write(page, text, x + 14, y + 19, { size: 20, weight: 800 });
}

/** The loudness of a voice, as bars around a line. */
export function voice({ pen }: Page, [x, y, width, height]: Box, colour = "#fff") {
  const bars = Math.round(width / 9);
  pen.fillStyle = colour;
  for (let bar = 0; bar < bars; bar++) {
    const way = bar / (bars - 1);
    const loud = Math.abs(Math.sin(bar * 1.7) * 0.6 + Math.sin(bar * 0.63) * 0.5);
    const long = height * (0.14 + 0.86 * loud * Math.sin(way * Math.PI) ** 0.6);
    pen.beginPath();
    pen.roundRect(x + way * (width - 5), y + (height - long) / 2, 5, long, 2.5);
    pen.fill();
  }
}

/** Two quavers, joined. */
export function note({ pen }: Page, x: number, y: number, size: number, turn: number) {
  pen.save();
  pen.translate(x, y);
  pen.rotate(turn);
  pen.scale(size, size);
  pen.fillStyle = "#fff";
  pen.beginPath();
  pen.ellipse(-0.55, 0.7, 0.34, 0.25, -0.35, 0, 7);
  pen.ellipse(0.6, 0.45, 0.34, 0.25, -0.35, 0, 7);
  pen.fill();
  pen.beginPath();
  pen.moveTo(-0.36, 0.65);
  pen.lineTo(-0.36, -0.75);
  pen.lineTo(0.9, -1.02);
  pen.lineTo(0.9, 0.4);
  pen.lineTo(0.74, 0.4);
  pen.lineTo(0.74, -0.52);
  pen.lineTo(-0.2, -0.32);
  pen.lineTo(-0.2, 0.65);
  pen.fill();
  pen.restore();
}

/** Corners of a viewfinder. */
export function corners({ pen }: Page, [x, y, width, height]: Box, long: number) {
  pen.strokeStyle = "#fff";
  pen.lineWidth = 4;
  for (const [cornerX, cornerY, right, down] of [
    [x, y, 1, 1],
    [x + width, y, -1, 1],
    [x, y + height, 1, -1],
    [x + width, y + height, -1, -1],
  ] as const) {
    pen.beginPath();
    pen.moveTo(cornerX + right * long, cornerY);
    pen.lineTo(cornerX, cornerY);
    pen.lineTo(cornerX, cornerY + down * long);
    pen.stroke();
  }
}

export function sparkle({ pen }: Page, x: number, y: number, size: number) {
  pen.fillStyle = "#fff";
  pen.beginPath();
  pen.moveTo(x, y - size);
  for (const [toX, toY] of [
    [1, 0],
    [0, 1],
    [-1, 0],
    [0, -1],
  ] as const)
    pen.quadraticCurveTo(x, y, x + toX * size, y + toY * size);
  pen.fill();
}
