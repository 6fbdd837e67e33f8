import type { Canvas } from "@napi-rs/canvas";
import { createAir } from "../picture/air/air";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paintFigure, paintScene } from "../picture/picture";
import { type Frame, facesOf, layOut } from "../picture/staging";
import { simplify } from "../picture/styles";
import type { Subject } from "../picture/subject";
import { namesOf } from "../places/land";
import { settingOf } from "../places/settings";
import { trees } from "../places/trees";
import { range, smooth } from "../renderer/curves";
import { bytesOf, onPaper, outlined } from "../renderer/outline";
import { blank, copyOf, filled, oval, redraw } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { look } from "../renderer/raster";
import { onScreen } from "../renderer/sight";
import { changesOn, closed, coverOf, drawnWhere, grown, inked, keep, remove, rimOf } from "./ink";
import { eyesOn, rowOfSigns, signsOf } from "./signs";
import { boxOf } from "./strokes";

/** A drawing as one draws it by hand: its lines, and the plain colours between them. */
export interface Plate {
  /** What is seen behind the subject, and the lines there. */
  back: Canvas;
  backLines: Canvas;
  /** The subject, clear all around it. */
  figure?: Canvas;
  lines?: Canvas;
  /** What falls or flies before all of it, in its own colours. */
  air?: Canvas;
}

/** So much nearer than what is behind it something has an edge, in parts of the height of a picture. */
const STEP = 0.012;
/** So far two colours are apart where a line parts them. */
const APART = 0.25;
/** How broad lines are. */
const PEN = 0.004;
/** What is shorter is no line but a speck, in parts of the width. */
const SPECK = 0.02;
/** Lines that cover less of a sheet tell nothing of a place. */
const FAINT = 0.045;
/** What covers more is no crown, but a forest all around. */
const FOREST = 0.6;
/** How small the things are that a pen leaves out behind its subject, in parts of the picture. */
const LOSS = 0.012;
const crowns = new Set<string>(namesOf(trees)).add("tree");

/** The lines and colours of a picture that is laid out by words; `isAlone` without a table or a stone below things. */
export function plateOf(brief: Brief, width: number, height: number, isAlone: boolean): Plate {
  // Washes show the forms of things by light and shade, but leave faces clear.
  const shadeless = brief.subject.kind === "person" ? 0.6 : 0.4;
  const flat = { ...brief, flat: brief.isInked ? shadeless : (brief.flat ?? 1) };
  const frame = { brief: flat, mood: moodOf(flat), width, height };
  const back = filled(paintScene(flat, width, height).back, width, height);
  if (!brief.isInked) simplify(back, Math.round(Math.min(width, height) * LOSS));
  const backLines = brief.isInked
    ? outlined(back, "#000", createRandom(brief.seed))
    : linesBehind(frame, back);
  const air = airOf(frame);
  const isPainted = brief.isInked && brief.weather !== "rain";
  if (!isPainted) backLines.getContext("2d").drawImage(air, 0, 0);
  return { back, backLines, ...figureOf(flat, width, height, isAlone), ...(isPainted && { air }) };
}

/** The subject of a picture by itself, in plain colours, with its lines. */
export function figureOf(
  brief: Brief,
  width: number,
  height: number,
  isAlone: boolean,
): Pick<Plate, "figure" | "lines"> {
  const frame = { brief, mood: moodOf(brief), width, height };
  const painted = paintFigure(frame);
  if (!painted) return {};
  const figure = solid(painted);
  const front = frontOf(frame);
  if (isAlone && front && brief.subject.kind === "thing")
    keep(
      figure,
      drawnWhere(width, height, (dot) => front.partAt(dot)?.of !== undefined),
    );
  if (brief.isInked) return { figure, lines: outlined(figure, "#000", createRandom(brief.seed)) };
  // No sign has a face of its own, or a branch below it.
  const isSpecial = brief.isMascot || (brief.subject.kind === "thing" && brief.subject.isPerched);
  const signs = !isSpecial && (isAlone || front?.isBare) ? signsOf(brief.subject) : [];
  if (signs.length > 0) return signsAs(figure, signs, brief.subject, isAlone);
  const lines = blank(width, height);
  const speck = brief.subject.kind === "animal" ? 2.5 * SPECK : SPECK / 2;
  lines.drawImage(inked(changesOn(onPaper(figure), 44), PEN, speck), 0, 0);
  // Between the tufts of a fur there are many short edges.
  if (front) lines.drawImage(inked(edgesOf(front, width, height), PEN, 3 * SPECK), 0, 0);
  if (isAlone) keep(lines.canvas, grown(figure, PEN * height));
  return { figure, lines: withFaces(frame, figure, lines.canvas) };
}

/** What has a sign in flat colours is drawn after that, where it stands: each of its parts has an edge there. */
function signsAs(painted: Canvas, signs: readonly string[], subject: Subject, isAlone: boolean) {
  const tint = subject.kind === "thing" ? subject.tint : undefined;
  const box = boxOf(painted);
  const figure = rowOfSigns(signs, painted, box, tint);
  // Whatever is alone is made larger, and its lines with it.
  const part = isAlone ? Math.max(box.wide / painted.width, box.high / painted.height) : 1;
  const edges = changesOn(onPaper(figure), 14);
  // A white sheep has an edge on white paper, too.
  edges.getContext("2d").drawImage(rimOf(figure), 0, 0);
  const lines = inked(edges, PEN * part, SPECK / 2);
  lines.getContext("2d").drawImage(eyesOn(figure), 0, 0);
  return { figure, lines };
}

/** The lines of a place. Where hardly anything stands out, as in a forest, more of it is drawn. */
function linesBehind(frame: Frame, back: Canvas): Canvas {
  const bold = changesOn(back, 40);
  const isFaint = coverOf(inked(bold, PEN, 6 * SPECK)) < FAINT;
  const lines = isFaint ? changesOn(back, 20) : bold;
  return inked(withCrowns(frame, lines), 0.003, (isFaint ? 4 : 6) * SPECK);
}

/** What falls or flies there. */
function airOf({ brief, mood, width, height }: Frame): Canvas {
  const pen = blank(width, height);
  if (!brief.weather || brief.weather === "steam") return pen.canvas;
  const air = createAir(brief, mood, width, height, brief.weather);
  // A drop is a stroke by itself; with a line around it, or near, it would be a stick.
  const isRain = brief.weather === "rain";
  // On white paper one sees snow by its shade.
  if (brief.isInked)
    Object.assign(pen, { shadowColor: "rgba(70,95,130,0.6)", shadowBlur: height / 250 });
  for (const isNear of isRain ? [false] : [false, true]) air(pen, 1, isNear);
  if (brief.isInked && !isRain) return pen.canvas;
  const data = bytesOf(pen.canvas);
  const shape = drawnWhere(width, height, (dot) => data[dot * 4 + 3]! > 40);
  return isRain ? shape : grown(rimOf(shape), (PEN * height) / 4);
}

/** The same of a picture that is there already, as a photo. */
export function plateFrom(picture: Canvas, isInked: boolean, random: Random): Plate {
  const back = copyOf(picture);
  const short = Math.min(back.width, back.height);
  if (isInked) {
    simplify(back, Math.round(short * 0.003));
    return { back, backLines: outlined(back, "#000", random) };
  }
  simplify(back, Math.round(short * 0.008));
  return { back, backLines: inked(changesOn(back, 46), 0.003, 3 * SPECK) };
}

/** The shapes of all faces on a picture, where no broad pen or brush may go. */
export function facesOn(frame: Frame): Canvas {
  const { width, height, brief } = frame;
  const { subject } = brief;
  const pen = blank(width, height);
  if (subject.kind !== "person" && subject.kind !== "animal") return pen.canvas;
  const reach = 0.85 * (layOut(frame, subject)?.camera.zoom ?? 0);
  for (const [x, y] of facesOf(frame, subject))
    oval(pen, x * width, y * height, 0.82 * reach, reach);
  return pen.canvas;
}

/** Faces are drawn with a finer pen: their eyes would run together. */
function withFaces(frame: Frame, figure: Canvas, lines: Canvas): Canvas {
  if (frame.brief.subject.kind !== "person") return lines;
  const fine = inked(changesOn(onPaper(figure), 34), 0.0016, SPECK / 4);
  const faces = facesOn(frame);
  keep(fine, faces);
  const pen = lines.getContext("2d");
  remove(pen, faces);
  pen.drawImage(fine, 0, 0);
  return lines;
}

/** Trees have a line around them, and none for each leaf. */
function withCrowns({ brief, mood, width, height }: Frame, lines: Canvas): Canvas {
  const { subject, setting, seed, paints, ground } = brief;
  if (setting === "room" || subject.kind === "room") return lines;
  const sketch = blank(width, height);
  sketch.lineCap = sketch.lineJoin = "round";
  sketch.scale(height, height);
  const pen = lines.getContext("2d");
  const watch = (name: string, draw: () => void) => {
    const before = bytesOf(sketch.canvas);
    draw();
    const after = bytesOf(sketch.canvas);
    const isChanged = (dot: number) =>
      [0, 1, 2].some((part) => Math.abs(after[dot * 4 + part]! - before[dot * 4 + part]!) > 12);
    const crown = closed(drawnWhere(width, height, isChanged), 0.006 * height);
    if (coverOf(crown) > FOREST) return;
    if (crowns.has(name)) remove(pen, crown);
    pen.drawImage(rimOf(crown), 0, 0);
  };
  const isOpen = subject.kind === "view";
  const scene = { pen: sketch, wide: width / height, mood, random: createRandom(seed) };
  settingOf(brief, isOpen).back({ ...scene, paints, ground, isOpen, watch });
  return lines;
}

/** Somebody without the shade at their feet. */
const solid = (figure: Canvas): Canvas =>
  redraw(figure, (data) => {
    for (let at = 3; at < data.length; at += 4) data[at] = 255 * smooth(130, 250, data[at]!);
  });

/** What stands nearest at each dot, and how near. */
function frontOf(frame: Frame) {
  const { width, height, brief } = frame;
  const { subject } = brief;
  const layout =
    subject.kind === "view" || subject.kind === "room" ? undefined : layOut(frame, subject);
  if (!layout) return undefined;
  const { camera, parts } = layout;
  const scene = onScreen(camera, parts);
  const { depth, triangle } = look(width, height, scene, parts);
  const partAt = (dot: number) =>
    triangle[dot]! < 0 ? undefined : parts[scene.partOf[triangle[dot]! >> 1]!];
  // There is nothing below it, as a table would be.
  const isBare = parts.every(({ of }) => of !== undefined);
  return { depth, partAt, isBare, step: (STEP * height) / camera.zoom };
}

/** Where a picture can be parted without cutting anyone in two: across, in pixels. */
export function seamOf(brief: Brief, width: number, height: number): number | undefined {
  const high = 100,
    wide = Math.round((width * high) / height);
  const front = frontOf({ brief, mood: moodOf(brief), width: wide, height: high });
  if (!front) return Math.round(width / 2);
  const isFree = (x: number) =>
    range(high).every((y) => front.partAt(y * wide + x)?.of === undefined);
  const isWide = (x: number) => [-1, 0, 1].every((aside) => isFree(x + aside));
  const columns = range(wide).filter((x) => Math.abs(x / wide - 0.5) < 0.2 && isWide(x));
  const far = (x: number) => Math.abs(x - wide / 2);
  const [seam] = columns.sort((one, other) => far(one) - far(other));
  return seam === undefined ? undefined : Math.round((seam * width) / wide);
}

/** Where a form ends before another one, whatever their colours are. */
function edgesOf(
  { depth, partAt, step }: NonNullable<ReturnType<typeof frontOf>>,
  width: number,
  height: number,
): Canvas {
  const isEdge = (dot: number, next: number, before: number) => {
    const [one, other] = [partAt(dot), partAt(next)];
    if (!one || !other) return one !== other;
    const slope = partAt(before) ? depth[dot]! - depth[before]! : 0;
    if (Math.abs(depth[next]! - depth[dot]!) > step + 2 * Math.abs(slope)) return true;
    if (one === other) return false;
    const its = other.material.colour;
    const colour = one.material.colour;
    return colour.reduce((sum, light, part) => sum + Math.abs(light - its[part]!), 0) > APART;
  };
  return drawnWhere(
    width,
    height,
    (dot) => isEdge(dot, dot + 1, dot - 1) || isEdge(dot, dot + width, dot - width),
  );
}
