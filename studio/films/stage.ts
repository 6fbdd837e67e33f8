import type { Canvas } from "@napi-rs/canvas";
import { createAir } from "../picture/air/air";
import { lens, spill } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { type Layers, paintLayers, paintScene, steamFrom } from "../picture/picture";
import { facesOf } from "../picture/staging";
import { type Dot, type Pen, sweep } from "../renderer/paint";
import { type Manner, perform } from "./acting";
import { createAfloat, createSurf } from "./scenery";
import type { Take } from "./take";

/** Figures are drawn anew twelve times a second, as in animated films. */
const STEPS = 12;
/** Figures that move are drawn a little smaller than they are shown. */
const FIGURE = 0.66;

export type Stage = (pen: Pen, time: number) => void;

/** `mouth` tells how far mouths stand open at a second of the take. */
export function createStage(
  take: Take,
  width: number,
  height: number,
  mouth: (time: number) => number,
): Stage {
  const { brief, act, weather, layers } = take;
  const mood = moodOf(brief);
  const living = take.living?.(width, height, mouth);
  const size = [Math.round(width * FIGURE), Math.round(height * FIGURE)] as const;
  const given: Layers | undefined = living ? { back: living(0) } : layers?.(width, height);
  const play = given?.subject ? undefined : perform(brief, act, ...size, mannerOf(take));
  const afloat = given ? undefined : createAfloat(brief, width, height);
  const { back, subject, front }: Layers =
    given ??
    (play || afloat
      ? paintScene(brief, width, height, afloat !== undefined)
      : paintLayers(brief, width, height));
  if (!given) spill(back.getContext("2d"), back.width, back.height, mood);
  const shown = { ...take, focus: take.focus ?? (given ? USUAL : focusOf(take, width, height)) };
  const air = createAir(brief, mood, width, height, weather, steamFrom(brief, width, height));
  const surf = given ? undefined : createSurf(brief, width, height);
  const darken = lens(width, height);
  let drawn: { step: number; figure: Canvas } | undefined;

  function figureAt(time: number): Canvas | undefined {
    if (!play) return subject;
    const step = Math.floor(time * STEPS + 0.01);
    if (drawn?.step !== step) {
      const figure = play(step / STEPS, mouth(step / STEPS));
      if (take.crosses) fadeSides(figure);
      drawn = { step, figure };
    }
    return drawn.figure;
  }

  return (pen, time) => {
    pen.globalCompositeOperation = "source-over";
    const depth = play || subject ? 0.2 : 0.7;
    lay(pen, living ? living(time) : back, shown, time, depth);
    lay(pen, afloat?.(time - take.seconds / 2), shown, time, depth);
    lay(pen, surf?.(time), shown, time, depth);
    air(pen, time, false);
    // Who can't be drawn anew sways a little.
    const lean = given?.subject ? 0.007 * Math.sin(time * 1.3) : 0;
    const { across, up } = take.crosses
      ? onTheWay(shown, time, width, height)
      : { across: 0, up: 0 };
    pen.setTransform(1, 0, lean, 1, across - lean * height, up);
    lay(pen, figureAt(time), shown, time, 0.6);
    pen.resetTransform();
    lay(pen, front, shown, time, 1);
    air(pen, time, true);
    pen.globalCompositeOperation = "multiply";
    pen.drawImage(darken, 0, 0);
    pen.globalCompositeOperation = "source-over";
  };
}

function mannerOf(take: Take): Manner {
  const { posing, comesIn, isLeaving, work, seconds, way: [from, to] = [0, 1] } = take;
  const progress = work && {
    work,
    seconds: seconds / (to - from),
    at: (time: number) => wayAt(take, time),
  };
  return { posing, comesIn, isLeaving, progress };
}

/** How much of their way is behind those who are on it, 0 to 1. */
const wayAt = ({ seconds, way: [from, to] = [0, 1] }: Take, time: number) =>
  from + ((to - from) * time) / seconds;

/**
 * Goes a little ahead of a camera that follows, and else through the whole picture; from the middle of wide pictures
 * too. A horse goes up and down.
 */
function onTheWay(take: Shown, time: number, width: number, height: number) {
  const { brief, focus, passes } = take;
  const { subject, side } = brief;
  const middle = width > height * 1.25 ? 0.5 - focus[0] : 0;
  const mount = subject.kind === "thing" ? subject.thing : "near" in subject ? subject.near : "";
  const leap = mount?.startsWith("beast") ? Math.abs(Math.sin(time * 5)) : 0;
  return {
    across: (middle + side * (wayAt(take, time) - 0.5) * (passes ? 0.45 : 1)) * width,
    up: -0.025 * leap * height,
  };
}

/** Its shadow would end where its own canvas does. */
function fadeSides(figure: Canvas) {
  const { width, height } = figure;
  const pen = figure.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  const seen = Array.from({ length: 14 }, () => "#000");
  pen.fillStyle = sweep(pen, 0, width, "#0000", ...seen, "#0000");
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "source-over";
}

/** `focus` is what stays where it is when the camera comes nearer, in parts of the picture. */
type Shown = Take & { focus: Dot };
const USUAL: Dot = [0.5, 0.36];

/** A face stays where it is, that of who speaks before others, and one that is low comes up. */
function focusOf({ brief }: Take, width: number, height: number): Dot {
  const { subject, sitter } = brief;
  if (sitter || subject.kind === "view" || subject.kind === "room") return USUAL;
  const all = facesOf({ brief, mood: moodOf(brief), width, height }, subject);
  const speaker = subject.kind === "person" ? subject.speaker : undefined;
  const faces = speaker === undefined ? all : all.slice(speaker, speaker + 1);
  const across = faces.reduce((sum, [x]) => sum + x / faces.length, 0),
    down = Math.min(...faces.map(([, y]) => y));
  return [across, down > 0.5 ? Math.min(1, down * 1.25) : down];
}

/** A layer as the camera sees it: near ones, of depth 1, move more than far ones. */
function lay(pen: Pen, layer: Canvas | undefined, take: Shown, time: number, depth: number) {
  if (!layer) return;
  const {
    brief,
    seconds,
    near: [from, to],
    focus,
    passes = false,
    drift = [0, 0],
  } = take;
  const { width, height } = pen.canvas;
  const [across, down] = drift;
  const way = time / seconds,
    glides = passes && depth < 0.5;
  const part = 0.3 + 0.7 * depth;
  const reach = Math.max(Math.abs(across), Math.abs(down)) * part;
  const size = 1.04 + (from + (to - from) * way - 1) * part + (glides ? 0.45 : 0) + reach * 1.5;
  const aside = glides
    ? (0.5 - wayAt(take, time)) * brief.side * 0.44
    : (0.5 - way) * (brief.side * 0.03 * depth + across * part);
  const wide = width * size,
    high = height * size;
  // Whoever passes on the ground has to keep it below them.
  const isAfloat = brief.subject.kind === "thing" && brief.subject.isAfloat;
  const still = glides && !isAfloat ? 0.84 : focus[1];
  const top = (height - high) * still + (0.5 - way) * down * part * height;
  const middle = passes ? 0.5 : focus[0];
  const left = (width - wide) * middle + aside * width;
  pen.drawImage(layer, Math.min(0, Math.max(width - wide, left)), top, wide, high);
}
