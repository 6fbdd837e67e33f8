import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import { shadeBelow } from "../films/goods/counter";
import { alphaOf, frameOf } from "../photos/mask";
import { type Brief, withShot } from "../picture/brief";
import { finish } from "../picture/finish";
import { type Mood, moodOf } from "../picture/mood";
import { paint, paintFigure } from "../picture/picture";
import { blank, boxes, cropped, fall, fillWith, type Picture } from "../renderer/paint";
import { crossOut, type Ground, grounds, hangSign, warn } from "./posterGrounds";
import type { PosterWords } from "./posterWords";

/** The picture above the foot, which the title stands on. */
export interface Sheet {
  pen: SKRSContext2D;
  width: number;
  height: number;
  mood: Mood;
  brief: Brief;
  words: PosterWords;
  /** What it is painted on where it shows no place. */
  ground?: Ground | undefined;
  /** Who or what stands on that, cut out. */
  shown?: Picture | undefined;
  /** Hangs there where nothing else is to be seen. */
  sign?: string | undefined;
  /** Nobody is to do or to bring what is shown. */
  isBanned: boolean;
  /** Somebody has died. */
  isSilent: boolean;
}

/** Who or what a poster shows, by itself. */
export function cutOut(brief: Brief): Canvas | undefined {
  // Several things stand side by side where there is room for that.
  const [width, height] = [1200, 800];
  const mood = { ...moodOf({ mood: "day", side: brief.side }), shade: 0 };
  const own = { ...withShot(brief, "half"), isBare: true, aside: 0, headroom: 0.02 };
  const figure = paintFigure({ brief: own, mood, width, height });
  return figure && cropped(figure, frameOf(alphaOf(figure.getContext("2d")), width, 50));
}

/** A ground of its own, with what stands on it below the title. */
export function paintGround(sheet: Sheet, ground: Ground, top: number): Canvas {
  const { pen, width, height, mood, shown, sign, isBanned, brief } = sheet;
  grounds[ground](sheet, top);
  const layer = blank(width, height);
  if (shown) {
    // Who is seen in part stands behind the lower edge.
    const isPart = brief.subject.kind === "person";
    const free = (height - top) * (isPart ? 0.97 : 0.8);
    const size = Math.min((width * 0.88) / shown.width, free / shown.height);
    const [wide, high] = [shown.width * size, shown.height * size];
    const down = isPart ? height - high : (top + height - high) / 2;
    const place = [(width - wide) / 2, down, wide, high] as const;
    if (!isPart) shadeBelow(layer, shown, place);
    layer.drawImage(shown, ...place);
  } else if (ground === "stripes") warn(layer, top);
  else if (sign) hangSign(layer, sign, top);
  pen.drawImage(layer.canvas, 0, 0);
  if (isBanned) crossOut(pen, top);
  finish(pen, width, height, mood);
  return layer.canvas;
}

/** A photo or a painted place below the title, and out of focus behind that; a view fills all. */
export function layPlace(sheet: Sheet, below: number, photo?: Picture) {
  const { pen, width, height, brief, isSilent } = sheet;
  const top = photo || brief.subject.kind !== "view" ? below : 0;
  const free = height - top;
  const place = photo ?? paint(brief, width, free);
  const colours = isSilent ? "saturate(0.12)" : "saturate(1)";
  pen.filter = `blur(${height * 0.03}px) ${colours}`;
  fillWith(pen, place, [width, height], { zoom: 1.2, above: 0 });
  const layer = blank(width, free);
  fillWith(layer, place, [width, free], { above: 0 });
  layer.globalCompositeOperation = "destination-in";
  boxes(layer, fall(layer, 0, height * 0.06, "rgba(0,0,0,0)", "#000"))`0 0 ${width} ${height}`;
  pen.filter = colours;
  pen.drawImage(layer.canvas, 0, top);
  pen.filter = "none";
}

/** How much of a square is covered. */
export function coverOf(layer: Canvas, x: number, y: number, side: number): number {
  const pen = blank(8, 8);
  pen.drawImage(layer, x, y, side, side, 0, 0, 8, 8);
  return alphaOf(pen).reduce((sum, value) => sum + value, 0);
}
