import type { Canvas } from "@napi-rs/canvas";
import { type Brief, fromAfar, withShot } from "../picture/brief";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import { blank, boxes, copyOf, type Dot, disc, type Pen } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { coloured, inked } from "./brush";
import { blended, grown, lay, raise, remove } from "./ink";
import { type Plate, plateFrom, plateOf } from "./lines";
import { boxOf, centred, chalky, hatch, inTwo, isCutOff, print, round, rub } from "./strokes";

/** What a drawing is made with: its paper, the ink of its lines, and the colours that words name for the whole. */
interface Supplies extends Pick<Hand, "isBrushed"> {
  paper: string;
  ink: string;
  letters: string;
  inks: readonly Colour[];
}

interface Sheet extends Plate, Supplies {
  /** Words give its subject a colour. */
  isDyed: boolean;
  backdrop?: Canvas | undefined;
  random: Random;
}

function paperFor({ back: { width, height }, paper }: Sheet): Pen {
  const pen = blank(width, height);
  boxes(pen, paper)`0 0 ${width} ${height}`;
  return pen;
}

export type HandName =
  | "brush"
  | "silk"
  | "water"
  | "book"
  | "outline"
  | "chalk"
  | "papercut"
  | "pencil"
  | "woodcut"
  | "sticker"
  | "mark";

interface Hand {
  /** What it usually draws on, and with. */
  paper: string;
  ink: string;
  /** It draws things without what those stand on; if `isFree`, also without any place behind them. */
  isAlone?: true;
  isFree?: true;
  /** It writes with a brush. */
  isBrushed?: true;
  /** What it writes in, if not in the ink of its lines. */
  letters?: string;
  draw(sheet: Sheet, pen: Pen): void;
}

/** Words may name the colour of the paper and those of the inks. Chalk is never dark. */
export function suppliesFor(
  hand: HandName,
  { inks, ground }: Pick<Brief, "inks" | "ground">,
): Supplies {
  const { paper, ink, letters = ink, isBrushed } = hands[hand];
  const [first] = inks;
  const isChalk = hand === "chalk";
  const named = first && css(isChalk ? mix(first, white, 0.6) : first);
  return {
    inks,
    isBrushed,
    letters: named ?? letters,
    paper: typeof ground === "number" && !isChalk ? css(tone(0.9, 0.055, ground)) : paper,
    ink: named ?? ink,
  };
}

const hands: Record<HandName, Hand> = {
  /** Ink on rice paper. */
  brush: { paper: "#f6f3ea", ink: "#1d1a18", ...inked },
  /** The same on old silk. */
  silk: { paper: "#ead9b2", ink: "#2a1c12", ...inked },
  /** Watercolours, with a thin line around what stands in front. */
  water: { paper: "#fbf8ef", ink: "#3c4658", letters: "#b3261e", ...coloured },
  /** The same in the warm lines of a book for children. */
  book: { paper: "#fffaf0", ink: "#74452f", ...coloured },

  /** Black lines on white paper, to be coloured in. */
  outline: {
    paper: "#ffffff",
    ink: "#141414",
    draw(sheet, pen) {
      lay(pen, sheet.backLines, sheet.ink);
      if (sheet.figure) lay(pen, sheet.figure, sheet.paper);
      if (sheet.lines) lay(pen, sheet.lines, sheet.ink);
    },
  },

  /** Chalk on a blackboard. */
  chalk: {
    paper: "#27433a",
    ink: "#fffdf2",
    isAlone: true,
    isBrushed: true,
    draw(sheet, pen) {
      const { back, backLines, figure, lines, random, ink } = sheet;
      const chalk = blank(back.width, back.height);
      lay(chalk, backLines, "#e8efe4", 0.75);
      if (figure && lines) {
        remove(chalk, figure);
        const strokes = hatch(chalky(figure), 0.011, 0.006);
        blended(chalk, "source-over", 0.9, () => chalk.drawImage(strokes, 0, 0));
        lay(chalk, lines, ink);
      }
      rub(chalk, random, 0.5);
      pen.drawImage(chalk.canvas, 0, 0);
    },
  },

  /** Cut from red paper. */
  papercut: {
    paper: "#faf4e6",
    ink: "#c4161c",
    isAlone: true,
    isBrushed: true,
    draw(sheet, pen) {
      const { back, backLines, figure, lines, ink } = sheet;
      const { width, height } = back;
      const cut = blank(width, height);
      lay(cut, grown(backLines, 0.002 * height), ink);
      if (figure && lines) {
        remove(cut, grown(figure, 0.008 * height));
        lay(cut, figure, ink);
        remove(cut, lines);
      }
      raise(pen, 0.006 * height);
      pen.drawImage(cut.canvas, 0, 0);
    },
  },

  /** Crayons of many colours on white paper. */
  pencil: {
    paper: "#fdfcf8",
    ink: "#4a3f3a",
    draw(sheet, pen) {
      const { back, backLines, figure, lines, random } = sheet;
      const { width, height } = back;
      const colours = blank(width, height);
      blended(colours, "source-over", 0.7, () => colours.drawImage(back, 0, 0));
      lay(colours, backLines, "#6b625c", 0.6);
      if (figure) lay(colours, figure, sheet.paper);
      if (figure) colours.drawImage(figure, 0, 0);
      const strokes = blank(width, height);
      strokes.filter = "saturate(1.5)";
      strokes.globalAlpha = 0.6;
      strokes.drawImage(colours.canvas, 0, 0);
      strokes.globalAlpha = 1;
      strokes.drawImage(hatch(colours.canvas, 0.006, 0.0035), 0, 0);
      strokes.filter = "none";
      if (lines) lay(strokes, lines, sheet.ink, 0.85);
      rub(strokes, random, 0.3);
      pen.drawImage(strokes.canvas, 0, 0);
    },
  },

  /** Cut from wood and printed in one or two inks. */
  woodcut: {
    paper: "#f5eddb",
    ink: "#1c1a1a",
    draw(sheet, pen) {
      const { back, backLines, figure, lines, ink, inks } = sheet;
      const second = inks[1] ? css(inks[1]) : ink;
      print(pen, back, second);
      lay(pen, backLines, second);
      if (figure && lines) {
        lay(pen, grown(figure, 0.004 * back.height), sheet.paper);
        print(pen, figure, ink);
        lay(pen, lines, ink);
      }
    },
  },

  /** To be cut out: a white rim around it. */
  sticker: {
    paper: "#f6d9a8",
    ink: "#3a2a2a",
    isAlone: true,
    isFree: true,
    draw(sheet, pen) {
      const { back, figure, lines } = sheet;
      const { width, height } = back;
      const shape = figure ?? round(back);
      raise(pen, 0.012 * height);
      lay(pen, grown(shape, 0.02 * Math.min(width, height)), "#fff");
      pen.shadowColor = "transparent";
      pen.drawImage(shape, 0, 0);
      if (lines) lay(pen, lines, sheet.ink);
    },
  },

  /** A mark that can be printed anywhere: two inks on white. */
  mark: {
    paper: "#ffffff",
    ink: "#2a2326",
    isAlone: true,
    isFree: true,
    draw(sheet, pen) {
      const { back, backLines, figure = back, lines = backLines, ink, inks } = sheet;
      const { width, height } = back;
      const [first, second = first && mix(first, white, 0.55)] = inks;
      const drawn = blank(width, height);
      drawn.drawImage(first && second ? inTwo(figure, first, second) : figure, 0, 0);
      lay(drawn, lines, ink);
      const reach = 0.46 * Math.min(width, height);
      disc(pen, width / 2, height / 2, reach, ink);
      disc(pen, width / 2, height / 2, reach * 0.95, sheet.paper);
      const box = boxOf(drawn.canvas);
      const size = (1.7 * reach) / Math.hypot(box.wide, box.high);
      const within = sheet.figure ? centred(drawn.canvas, box, size) : round(drawn.canvas);
      pen.drawImage(within, 0, 0);
    },
  },
};

/** A pen is finer than the dots of a small picture, which is drawn larger first. */
const FINE = 1600;

interface Given {
  /** Words name a place; without one there is only paper around the subject. */
  isPlaced: boolean;
  /** Something is read in its middle. */
  isParted: boolean;
  /** What is behind its subject, painted already. */
  backdrop?: Canvas | undefined;
}

/** A drawing by one of these hands, of what words tell. */
export function drawByHand(
  hand: HandName,
  brief: Brief,
  width: number,
  height: number,
  { isPlaced, isParted, backdrop }: Given,
): Canvas {
  const size = Math.min(3, Math.max(1, FINE / height));
  const { isAlone = false, isFree = !isPlaced || backdrop !== undefined } = hands[hand];
  const draw = (one: Brief) =>
    plateOf(one, Math.round(width * size), Math.round(height * size), isFree || isAlone);
  const near = draw(backdrop ? withShot(brief, "full") : brief);
  // Nothing ends in the middle of a sheet.
  const plate = isFree && near.figure && isCutOff(near.figure) ? draw(fromAfar(brief)) : near;
  const sheet = { ...sheetOf(hand, plate, brief), backdrop };
  const drawn = drawnBy(hand, isFree ? withoutBack(sheet, !isParted) : sheet);
  return copyOf(drawn, Math.max(width, height));
}

/** What a finished picture shows, drawn again by one of these hands. */
export const redraw = (hand: HandName, picture: Canvas, told: Told): Canvas =>
  drawnBy(hand, sheetOf(hand, plateFrom(picture, isWet(hand), createRandom(told.seed)), told));

function drawnBy(hand: HandName, sheet: Sheet): Canvas {
  const pen = paperFor(sheet);
  hands[hand].draw(sheet, pen);
  return pen.canvas;
}

/** Whether it paints with much water, rather than with a pen. */
export const isWet = (hand?: HandName) => /^(?:brush|silk|water|book)$/.test(hand ?? "");

/** Whether it covers its whole sheet with colours. */
export const isPainted = (hand?: HandName) => /^(?:water|book)$/.test(hand ?? "");

type Told = Pick<Brief, "seed" | "inks" | "ground"> & Partial<Pick<Brief, "subject">>;

const sheetOf = (hand: HandName, plate: Plate, told: Told): Sheet => ({
  ...plate,
  ...suppliesFor(hand, told),
  isDyed: told.subject?.kind === "thing" && told.subject.tint !== undefined,
  random: createRandom(told.seed),
});

/** The subject alone on its paper, as large as it can be if it `isMoved`; beside what grows there, if anything. */
function withoutBack(sheet: Sheet, isMoved: boolean): Sheet {
  const { figure, lines } = sheet;
  if (!figure || !lines) return sheet;
  const { width, height } = figure;
  const bare = { ...sheet, back: paperFor(sheet).canvas, backLines: blank(width, height).canvas };
  if (!isMoved) return bare;
  const box = boxOf(figure);
  const [wide, high, place]: readonly [number, number, Dot] = sheet.backdrop
    ? [0.56, 0.52, [0.86, 0.88]]
    : [0.84, 0.8, [0.5, 0.5]];
  const size = Math.min((wide * width) / box.wide, (high * height) / box.high);
  const moved = (drawing: Canvas) => centred(drawing, box, size, place);
  return { ...bare, figure: moved(figure), lines: moved(lines) };
}
