import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { family, type Typeface } from "../renderer/fonts";
import { fall } from "../renderer/paint";

/** Draws itself at any size. */
export type Scene = (width: number, height: number) => Canvas;

/** Left, top, width and height on a page that is 300 wide, whatever its size in pixels. */
type Box = readonly [number, number, number, number];

export type Page = { pen: SKRSContext2D; tall: number /** Pixels for one unit. */; size: number };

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
    // Whoever goes on with the page counts in pixels.
    pen.resetTransform();
    return canvas;
  };

function lay({ pen, size }: Page, what: Scene, [x, y, width, height]: Box) {
  pen.drawImage(what(Math.round(width * size), Math.round(height * size)), x, y, width, height);
}

export const cover = (page: Page, what: Scene) => lay(page, what, [0, 0, 300, page.tall]);

type Card = { round?: number; rim?: number };

/** A picture as a card that lies on the page: a print with a white rim, or a screen. */
export function card(page: Page, what: Scene, box: Box, looks: Card = {}) {
  const { round = 10, rim = 3 } = looks;
  const [x, y, width, height] = box;
  const { pen } = page;
  pen.save();
  pen.translate(x, y);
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
