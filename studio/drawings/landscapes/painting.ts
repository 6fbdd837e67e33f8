/*
 * Turns a wish, read as a landscape or as studies, into a finished canvas. A scroll is made first,
 * with its paper filled, a pen scaled to the sheet and one source of chance; painters then use it
 * one after another, and the running out of the edges and the seal come last. They share that
 * source, so a draw that is added or moved changes what is painted after it, even for the same
 * seed.
 */
import type { Canvas } from "@napi-rs/canvas";
import { type Colour, hex, tone } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import { blank, boxes, copyOf, type Dot, meanOf } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { landscapeIn } from "./landscapeIn";
import { paintClouds, paintWater, veil } from "./mist";
import { paintFar, paintMountains, paintNear, paintShore } from "./places";
import { type Landscape, planOf } from "./plan";
import type { Scroll } from "./scroll";
import { stampSeal } from "./seal";
import { paintAir, paintSky } from "./sky";
import { paintStudies, studiesIn } from "./studies";

interface Sheet {
  seed: number;
  width: number;
  height: number;
  paper: string;
  ink: string;
  /** It is painted in greens and ochre, as in watercolours. */
  isColoured?: boolean;
  /** Where there is more paper beside the painting, which runs out there. */
  margins: Record<"top" | "foot" | "left" | "right", number>;
}

/** What a wish asks for, if painters in ink have a way of their own for that. */
export const inkworkIn = (text: string) => landscapeIn(text) ?? studiesIn(text);
export type Inkwork = NonNullable<ReturnType<typeof inkworkIn>>;

export function paintInkwork(work: Inkwork, sheet: Sheet): Canvas {
  if ("parts" in work) return paintLandscape(work, sheet);
  const scroll = scrollOf(sheet);
  paintStudies(scroll, work);
  runOut(scroll, sheet.margins);
  stampSeal(scroll, [scroll.wide - 0.06, scroll.high - 0.07]);
  scroll.pen.resetTransform();
  return scroll.pen.canvas;
}

/** A landscape in ink, from the sky to the rocks that one looks from. */
function paintLandscape(landscape: Landscape, sheet: Sheet): Canvas {
  const scroll = scrollOf(sheet, landscape.tint);
  const { pen, random, wide, high } = scroll;
  const plan = planOf(landscape);
  const shore = high * (plan.isClose ? 0.8 : 0.7);
  paintSky(scroll, plan);
  paintFar(scroll, plan, shore);
  if (!plan.isClose) paintMountains(scroll, plan, shore);
  if (plan.has("clouds")) paintClouds(scroll, shore - 0.02);
  else if (!landscape.isBehind) paintWater(scroll, shore + 0.02);
  if (!plan.isClose) paintShore(scroll, plan, shore);
  paintNear(scroll, plan, shore);
  paintAir(scroll, plan);
  const isMirrored = !landscape.isBehind && random.chance(0.5);
  // Turned before the edges run out, as margins belong to the sides of the sheet, and before the
  // seal, which would otherwise stand in mirror writing.
  if (isMirrored) mirror(scroll);
  runOut(scroll, sheet.margins);
  // It stands where the painting is empty.
  const [x, y]: Dot =
    plan.plants.length > 1 || plan.has("lotus") ? [0.05, 0.07] : [wide - 0.05, high - 0.065];
  // On a mirrored painting the empty corner has changed sides: where the scroll is 1.2 wide, 0.05
  // becomes 1.15.
  if (!landscape.isBehind) stampSeal(scroll, [isMirrored ? wide - x : x, y]);
  pen.resetTransform();
  return pen.canvas;
}

/** The green of old landscapes in colour. */
const JADE = 170;

function scrollOf({ seed, width, height, isColoured, ...sheet }: Sheet, hue?: number): Scroll {
  // In this unit a sheet has an area of 1 whatever its shape, so sizes suit tall and broad ones
  // alike: 1600 by 900 dots give a unit of 1200, 1.33 wide and 0.75 high.
  const unit = Math.sqrt(width * height);
  const isBright = isColoured || hue !== undefined;
  const paper = colourOf(sheet.paper);
  const pen = blank(width, height);
  boxes(pen, sheet.paper)`0 0 ${width} ${height}`;
  pen.scale(unit, unit);
  pen.lineCap = "round";
  pen.lineJoin = "round";
  return {
    pen,
    random: createRandom(seed),
    unit,
    wide: width / unit,
    high: height / unit,
    paper,
    ink: colourOf(sheet.ink),
    pigments: [tone(0.6, isBright ? 0.085 : 0.02, hue ?? JADE), isBright ? hex("#d9b475") : paper],
  };
}

/** A colour as a pen lays it on paper. */
function colourOf(paint: string): Colour {
  // Painting one dot and reading it back lets the canvas itself parse the colour, in whatever
  // notation it knows.
  const pen = blank(1, 1);
  boxes(pen, paint)`0 0 1 1`;
  return meanOf(pen.canvas, 0, 0, 1, 1);
}

function mirror({ pen, wide, high }: Scroll) {
  const before = copyOf(pen.canvas);
  pen.save();
  pen.translate(wide, 0);
  pen.scale(-1, 1);
  pen.drawImage(before, 0, 0, wide, high);
  pen.restore();
}

function runOut(scroll: Scroll, { top, foot, left, right }: Sheet["margins"]) {
  const { wide, high, paper } = scroll;
  if (top + foot + left + right === 0) return;
  // A side without a margin counts as 1 away, far beyond the 0.12 where fading begins, so it stays
  // as painted.
  const away = (margin: number, far: number) => (margin > 0 ? far : 1);
  veil(scroll, paper, (x, y) => {
    const edges = [away(top, y), away(foot, high - y), away(left, x), away(right, wide - x)];
    // Bare paper up to 0.01 from the edge, and the untouched painting from 0.12 on.
    return smooth(0.12, 0.01, Math.min(...edges));
  });
}
