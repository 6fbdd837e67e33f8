import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import { applyLook, type Look, looks } from "../drawings/looks";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { dots, range } from "../renderer/curves";
import { blank, boxes, type Dot } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { facet, write } from "../renderer/shapes";
import { halves, lengthOf } from "./collage";

/** Four corners in parts of the page, clockwise from the top left; a page has four panels. */
type Panel = readonly Dot[];

const pages = [
  dots`0 0, 0.5 0, 0.5 0.5, 0 0.5, 0.5 0, 1 0, 1 0.5, 0.5 0.5, 0 0.5, 0.5 0.5, 0.5 1, 0 1, 0.5 0.5, 1 0.5, 1 1, 0.5 1`,
  dots`0 0, 1 0, 1 0.36, 0 0.36, 0 0.36, 0.56 0.36, 0.46 0.68, 0 0.68, 0.56 0.36, 1 0.36, 1 0.68, 0.46 0.68, 0 0.68, 1 0.68, 1 1, 0 1`,
  dots`0 0, 0.54 0, 0.46 0.58, 0 0.58, 0.54 0, 1 0, 1 0.27, 0.505 0.31, 0.505 0.31, 1 0.27, 1 0.58, 0.46 0.58, 0 0.58, 1 0.58, 1 1, 0 1`,
  dots`0 0, 1 0, 1 0.3, 0 0.38, 0 0.38, 0.5 0.34, 0.5 1, 0 1, 0.5 0.34, 1 0.3, 1 0.66, 0.5 0.66, 0.5 0.66, 1 0.66, 1 1, 0.5 1`,
];

/**
 * A story of four pictures. The text names whom it is about and then what each picture shows, parted by
 * "；"; one that begins with "@" is about someone else. Each picture has a line of its own.
 */
export function drawComic(
  { text, seed, width, height, title: lines = "" }: Wish & { title?: string },
  look: Look = looks.anime,
): Canvas {
  const pen = blank(width, height);
  boxes(pen, "#fbfaf6")`0 0 ${width} ${height}`;
  const random = createRandom(seed);
  const [cast = "", ...moments] = text.split("；");
  const spoken = lines.split("\n");
  const corners = random.pick(pages);
  for (const index of range(4)) {
    const panel = corners.slice(index * 4, index * 4 + 4);
    const line = spoken[index] ?? "";
    const brief = momentOf(cast, moments[index % Math.max(1, moments.length)] ?? "", seed);
    const box = boxOf(panel, width, height);
    pen.save();
    trace(pen, panel, width, height);
    pen.clip();
    pen.drawImage(
      paintMoment(brief, box, seed + index, look),
      ...([box.x, box.y, box.width, box.height] as const),
    );
    if (/！$/.test(line)) speedLines(pen, box, random);
    pen.restore();
    trace(pen, panel, width, height);
    pen.strokeStyle = "#17141a";
    pen.lineWidth = width * 0.006;
    pen.stroke();
    if (line !== "") say(pen, line, box, index % 2 === 0, width * 0.036);
  }
  return pen.canvas;
}

/** Whoever it is about looks alike in each picture. */
function momentOf(cast: string, moment: string, seed: number): Brief {
  if (moment.startsWith("@")) return readBrief(moment.slice(1), seed);
  const { subject } = readBrief(cast, seed);
  const brief = readBrief(`${moment} ${cast}`, seed);
  if (subject.kind !== "person" || brief.subject.kind !== "person") return brief;
  return { ...brief, subject: { ...brief.subject, person: subject.person } };
}

type Box = Record<"x" | "y" | "width" | "height", number>;

function boxOf(panel: Panel, width: number, height: number): Box {
  const across = panel.map(([x]) => x * width),
    down = panel.map(([, y]) => y * height);
  const x = Math.floor(Math.min(...across)),
    y = Math.floor(Math.min(...down));
  return {
    x,
    y,
    width: Math.ceil(Math.max(...across)) - x,
    height: Math.ceil(Math.max(...down)) - y,
  };
}

/** The outline of a panel, a little smaller than its place. */
function trace(pen: SKRSContext2D, panel: Panel, width: number, height: number) {
  const gap = width * 0.011;
  const corners = panel.map(([x, y], index): Dot => {
    const isLeft = index === 0 || index === 3,
      isTop = index < 2;
    return [
      x * width + (isLeft ? gap : -gap) * (x === 0 || x === 1 ? 1.8 : 1),
      y * height + (isTop ? gap : -gap) * (y === 0 || y === 1 ? 1.8 : 1),
    ];
  });
  pen.beginPath();
  for (const corner of corners) pen.lineTo(...corner);
  pen.closePath();
}

/** Drawn larger than it is shown, so that its lines are fine. */
function paintMoment(brief: Brief, { width, height }: Box, seed: number, look: Look): Canvas {
  const size = Math.max(1, 460 / width);
  const headroom = width > height * 1.25 ? 0.02 : 0.13;
  const moment = { ...brief, headroom, flat: look.flat, lines: look.lines };
  const canvas = paint(moment, Math.round(width * size), Math.round(height * size));
  applyLook(canvas, { ...look, lines: undefined }, seed, { title: "" });
  return canvas;
}

/** Lines that run towards what happens. */
function speedLines(pen: SKRSContext2D, { x, y, width, height }: Box, random: Random) {
  const middleX = x + width * (width > height * 1.25 ? 0.66 : 0.5),
    middleY = y + height * 0.5,
    far = Math.hypot(width, height);
  for (let line = 0; line < 70; line++) {
    const angle = random.between(0, Math.PI * 2),
      near = far * random.between(0.36, 0.5),
      wide = random.between(0.004, 0.014);
    pen.fillStyle = line % 3 ? "rgba(255,255,255,0.85)" : "rgba(23,20,26,0.75)";
    const to = (way: number, reach: number): Dot => [
      middleX + Math.cos(way) * reach,
      middleY + Math.sin(way) * reach,
    ];
    facet(pen, [to(angle, near), to(angle - wide, far), to(angle + wide, far)]);
  }
}

/** A speech bubble in an upper corner; what stands in brackets is told, not said. */
function say(pen: SKRSContext2D, line: string, box: Box, isLeft: boolean, size: number) {
  const told = /^（(.*)）$/.exec(line)?.[1];
  const text = told ?? line;
  const parted = (row: string) => (lengthOf(row) > 8 ? halves(row) : [row]);
  const rows = parted(text).flatMap(parted);
  const half = (Math.max(...rows.map(lengthOf)) / 2 + 0.7) * size,
    tall = (rows.length * size * 1.2) / 2 + size * 0.5;
  const edge = size * 0.9,
    isWide = box.width > box.height * 1.25;
  const x = isLeft || isWide ? box.x + edge + half : box.x + box.width - edge - half,
    y = box.y + edge + tall;
  pen.fillStyle = told ? "#ffe9a8" : "#fff";
  pen.strokeStyle = "#17141a";
  pen.lineWidth = size * 0.1;
  pen.beginPath();
  if (told) pen.rect(x - half, y - tall, half * 2, tall * 2);
  else {
    const way = isLeft || isWide ? 1 : -1,
      tail = way > 0 ? 0.62 : Math.PI - 0.62 - 0.3;
    pen.ellipse(x, y, half * 1.12, tall * 1.18, 0, tail + 0.3, tail + Math.PI * 2);
    pen.lineTo(x + way * half * 1.1, y + tall * 1.75);
  }
  pen.closePath();
  pen.fill();
  pen.stroke();
  const type = { size, weight: 700, align: "center", colour: "#17141a" } as const;
  rows.forEach((row, index) => {
    write({ pen }, row, x, y + (index - (rows.length - 1) / 2) * size * 1.2, type);
  });
}
