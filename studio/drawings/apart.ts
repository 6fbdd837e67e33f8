import type { Canvas } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import type { Shown } from "../picture/subject";
import { blank } from "../renderer/paint";
import { grown } from "./ink";
import { figureOf, type Plate } from "./lines";
import { boxOf } from "./strokes";

/** Things in a row that take less of the height of a sheet would be lost on it. */
const FLAT = 0.3;

/** Each kind of thing by itself, with all that there are of it. */
function kindsOf({ thing, tint, tints, others = [], ...shown }: Shown): Shown[] {
  const { isLaden, each, isMixed } = shown;
  if (isLaden || each || isMixed) return [];
  return [...new Set([thing, ...others])].map((name) => ({
    ...shown,
    thing: name,
    tint: name === thing ? tint : tints?.get(name),
    others: [thing, ...others].filter((one) => one === name).slice(1),
  }));
}

/** How much of a sheet a figure would take of its height, as large as its width lets it be. */
const heightOn = ({ width, height }: Canvas, { wide, high }: ReturnType<typeof boxOf>) =>
  (high * width) / (wide * height);

/** The things of a long row one below the other, to the left and the right in turn, and so much larger. */
export function partedRow(brief: Brief, row: Canvas): Pick<Plate, "figure" | "lines"> {
  const { subject } = brief;
  const kinds = subject.kind === "thing" ? kindsOf(subject) : [];
  if (kinds.length < 2 || heightOn(row, boxOf(row)) > FLAT) return {};
  const { width, height } = row;
  const [figures, lines] = [blank(width, height), blank(width, height)];
  const high = height / kinds.length;
  kinds.forEach((kind, index) => {
    const own = { ...brief, flat: 1, subject: { kind: "thing", ...kind } } as const;
    const drawn = figureOf(own, width, Math.round(high), true);
    if (!drawn.figure || !drawn.lines) return;
    const box = boxOf(drawn.figure);
    const size = Math.min((0.62 * width) / box.wide, (0.92 * high) / box.high);
    const x = width * (index % 2 ? 0.6 : 0.4) - (box.wide * size) / 2;
    const y = high * (index + 0.5) - (box.high * size) / 2;
    const place = [x, y, box.wide * size, box.high * size] as const;
    const from = [box.left, box.top, box.wide, box.high] as const;
    figures.drawImage(drawn.figure, ...from, ...place);
    lines.drawImage(drawn.lines, ...from, ...place);
  });
  // On their small sheets they were drawn with a finer pen.
  return { figure: figures.canvas, lines: grown(lines.canvas, 0.0012 * height) };
}
