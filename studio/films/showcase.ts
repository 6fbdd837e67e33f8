import { type Canvas, createCanvas, loadImage, type SKRSContext2D } from "@napi-rs/canvas";
import { openPhoto } from "../photos/openPhoto";
import { cutFigure } from "../photos/sight";
import { readBrief, type Wish } from "../picture/brief";
import { paintScene } from "../picture/picture";
import { copyOf, fillWith, type Picture, spot } from "../renderer/paint";

/** Something that is for sale, in the place that the text tells of. */
export interface Showcase {
  product: Uint8Array;
  /** Who shows it. */
  person?: Uint8Array;
  /** In which half of the picture the person stands. */
  side?: "left" | "right";
}

/** Larger than any film shows it. */
const longest = 1600;

/** The whole product, sharp, before a place that is out of focus. Below it is room for words. */
export async function drawShowcase(wish: Wish & Showcase): Promise<Canvas> {
  const { text, seed, width, height, person, side = "left" } = wish;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  const product = copyOf(await openPhoto(wish.product), longest);
  const scene = { ...readBrief(text, seed), subject: { kind: "view" } as const };
  const ground = paintScene(scene, width, height).back;
  const blur = height * 0.006;
  pen.filter = `blur(${blur}px)`;
  pen.drawImage(ground, -3 * blur, -3 * blur, width + 6 * blur, height + 6 * blur);
  pen.filter = "none";
  const seller = person && cutFigure(copyOf(await loadImage(person), longest));
  const isLeft = side === "left";
  if (seller) standBehind(pen, cropped(seller), isLeft ? 0.4 : 0.6);
  // Beside someone it stands below their face.
  const place = seller ? { wide: 0.44, high: 0.27, middle: isLeft ? 0.74 : 0.26 } : alone;
  showWhole(pen, product, place);
  return canvas;
}

type Figure = NonNullable<ReturnType<typeof cutFigure>>;

function cropped({ picture, left, right, top, foot }: Figure): Canvas {
  const part = createCanvas(Math.ceil(right - left), Math.ceil(foot - top));
  part.getContext("2d").drawImage(picture, -left, -top);
  return part;
}

/** As near as in a talk: the foot of the picture cuts them off. */
function standBehind(pen: SKRSContext2D, person: Canvas, middle: number) {
  const { width, height } = pen.canvas;
  const size = Math.min((height * 0.84) / person.height, (width * 1.05) / person.width);
  const wide = person.width * size,
    high = person.height * size;
  pen.drawImage(person, width * middle - wide / 2, height - high, wide, high);
}

/** How large a product may be, and where its middle stands, in parts of the picture. */
interface Place {
  wide: number;
  high: number;
  middle: number;
}
const alone: Place = { wide: 0.8, high: 0.6, middle: 0.5 };

const floor = 0.79;

function showWhole(pen: SKRSContext2D, photo: Canvas, place: Place) {
  const { width, height } = pen.canvas;
  const figure = cutFigure(photo);
  const isWhole =
    figure &&
    figure.left > photo.width * 0.01 &&
    figure.right < photo.width * 0.99 &&
    figure.top > photo.height * 0.01 &&
    figure.foot < photo.height * 0.99;
  const shown: Picture = isWhole ? cropped(figure) : photo;
  const size = Math.min((width * place.wide) / shown.width, (height * place.high) / shown.height);
  const wide = shown.width * size,
    high = shown.height * size;
  const left = Math.min(
    width * 0.96 - wide,
    Math.max(width * 0.04, width * place.middle - wide / 2),
  );
  const top = height * floor - high;
  if (isWhole) {
    spot(pen, left + wide / 2, top + high, wide * 0.6, height * 0.022, [0, 0, 0], 0.6);
    pen.drawImage(shown, left, top, wide, high);
  } else layCard(pen, shown, [left, top, wide, high]);
}

/** What can't be taken out of its photo is shown with it. */
function layCard(
  pen: SKRSContext2D,
  photo: Picture,
  [left, top, wide, high]: [number, number, number, number],
) {
  const edge = pen.canvas.width * 0.03;
  pen.save();
  pen.shadowColor = "rgba(0,0,0,0.45)";
  pen.shadowBlur = edge * 1.5;
  pen.shadowOffsetY = edge / 2;
  pen.beginPath();
  pen.roundRect(left, top, wide, high, edge);
  pen.fill();
  pen.shadowColor = "transparent";
  pen.clip();
  pen.translate(left, top);
  fillWith(pen, photo, [wide, high]);
  pen.restore();
}
