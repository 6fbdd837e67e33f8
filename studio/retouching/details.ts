import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { wholeGarmentOn } from "../fashion/cutting";
import { readPosterWords } from "../pages/posterWords";
import { cutFigure } from "../photos/figure";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { copyOf, fillWith, meanOf, type Picture, ramp, spot } from "../renderer/paint";
import { readWish } from "../words/readWish";
import { cutLater } from "./cutOut";

/** Shops show details on pages of this width. */
const WIDTH = 1080,
  MARGIN = 64;

interface Facts {
  title: string;
  /** What the seller says of it, and nothing else: nobody here knows more. */
  points: string[];
  tint?: number;
}

function factsIn(text: string): Facts {
  const { words } = readWish(text);
  const quoted = /[“"「『]([^”"」』]+)/.exec(text)?.[1];
  const called = /这是([^，,。]{2,14})/.exec(text)?.[1];
  const told =
    /(?:突出|主打|卖点(?:是|：|:)?|特点(?:是|：|:)?)([^，,。；;]+)/.exec(text)?.[1] ?? "";
  const { title, line, offer, notes } = readPosterWords(text.replace(/这是[^，,。]*/, ""), 1);
  const named = called ?? title;
  // Where the title says something else, a point says what it is.
  const name = quoted && named ? [named] : [];
  const points = [...told.split(/[和、与及]/), ...name, line, offer, ...notes]
    .map((point) => point.trim())
    .filter((point) => point !== "" && point !== quoted && point.length < 16);
  const tint = words.map(({ draws }) => draws.tint).find((one) => typeof one === "number");
  return {
    title: quoted ?? named,
    points: [...new Set(points)].slice(0, 3),
    ...(typeof tint === "number" && { tint }),
  };
}

/** A main picture and the details of a product below it, all from one photo and the seller's own words. */
export function showDetails(photo: Picture, text: string): () => Canvas {
  const picture = copyOf(photo, 1600);
  const shown = wholeGarmentOn(picture) ?? picture;
  const cut = cutLater(shown, cutFigure, "照片里没有找到清晰的商品，请换一张商品突出的照片");
  const facts = factsIn(text);
  return () => {
    const figure = cut();
    const { left, right, top, foot } = figure;
    const [wide, high] = [right - left, foot - top];
    const main =
      facts.tint === undefined
        ? groundOf(figure.picture, left, top, wide, high)
        : tone(0.72, 0.12, facts.tint);
    const canvas = createCanvas(WIDTH, facts.points.length > 0 ? 3080 : 2840);
    const pen = canvas.getContext("2d");
    pen.imageSmoothingQuality = "high";
    pen.fillStyle = css(mix(main, white, 0.9));
    pen.fillRect(0, 0, WIDTH, canvas.height);

    // The product, as large as it goes.
    pen.fillStyle = ramp(
      pen,
      [0, 0],
      [0, 1180],
      [0, css(mix(main, white, 0.25))],
      [1, css(mix(main, white, 0.8))],
    );
    pen.fillRect(0, 0, WIDTH, 1180);
    // What the photo cuts off would have straight edges, so it keeps its ground.
    const isWhole = left > 2 && top > 2 && right < picture.width - 2;
    const size = Math.min(860 / wide, 760 / high);
    const [x, y] = [(WIDTH - wide * size) / 2, 1080 - high * size];
    if (isWhole) {
      spot(pen, WIDTH / 2, 1080, wide * size * 0.55, 44, [0, 0, 0], 0.45);
      pen.drawImage(figure.picture, left, top, wide, high, x, y, wide * size, high * size);
    } else framed(pen, 110, 280, 860, 800, () => fillWith(pen, picture, [860, 800]));
    const dark = css(mix(main, [0, 0, 0], 0.82));
    write(pen, facts.title, WIDTH / 2, 190, 104, dark, "900");

    let at = 1180;
    if (facts.points.length > 0) {
      const room = (WIDTH - 2 * MARGIN) / facts.points.length;
      for (const [index, point] of facts.points.entries()) {
        const middle = MARGIN + room * (index + 0.5);
        pen.fillStyle = css(mix(main, white, 0.72));
        pen.beginPath();
        pen.roundRect(middle - room / 2 + 12, at + 50, room - 24, 140, 28);
        pen.fill();
        write(
          pen,
          point,
          middle,
          at + 138,
          Math.min(48, (room - 60) / [...point].length),
          dark,
          "700",
        );
      }
      at += 240;
    }

    write(pen, "细节实拍", WIDTH / 2, at + 110, 56, dark, "700");
    const near = Math.min(wide, high) * 0.5;
    for (const [index, [across, down]] of [
      [0.5, 0.34],
      [0.5, 0.7],
    ].entries()) {
      const place = MARGIN + index * ((WIDTH - 2 * MARGIN + 24) / 2);
      const side = (WIDTH - 2 * MARGIN - 24) / 2;
      const [fromX, fromY] = [left + wide * across! - near / 2, top + high * down! - near / 2];
      framed(pen, place, at + 160, side, side, () =>
        pen.drawImage(picture, fromX, fromY, near, near, 0, 0, side, side),
      );
    }
    at += 160 + (WIDTH - 2 * MARGIN - 24) / 2;

    write(pen, "实物展示", WIDTH / 2, at + 120, 56, dark, "700");
    const [across, down] = [WIDTH - 2 * MARGIN, canvas.height - at - 170 - MARGIN];
    framed(pen, MARGIN, at + 170, across, down, () => fillWith(pen, picture, [across, down]));
    return canvas;
  };
}

/** A light shade of what a product mostly has. */
function groundOf(picture: Canvas, left: number, top: number, wide: number, high: number): Colour {
  return mix(
    meanOf(picture, left + wide * 0.3, top + high * 0.3, wide * 0.4, high * 0.4),
    white,
    0.35,
  );
}

function write(
  pen: SKRSContext2D,
  text: string,
  x: number,
  y: number,
  size: number,
  colour: string,
  weight: string,
) {
  pen.fillStyle = colour;
  pen.textAlign = "center";
  pen.font = `${weight} ${size}px ${family("sans", text)}`;
  pen.fillText(text, x, y, WIDTH - 2 * MARGIN);
}

/** Draws within a place with round corners. */
export function framed(
  pen: SKRSContext2D,
  x: number,
  y: number,
  wide: number,
  high: number,
  draw: () => void,
) {
  pen.save();
  pen.translate(x, y);
  pen.beginPath();
  pen.roundRect(0, 0, wide, high, 32);
  pen.clip();
  draw();
  pen.restore();
}
