import type { Canvas } from "@napi-rs/canvas";
import { type Brief, withShot } from "../../picture/brief";
import { moodOf } from "../../picture/mood";
import { range } from "../../renderer/curves";
import { apart, blank, boxes, type Pen } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { write } from "../../renderer/shapes";
import { readWish } from "../../words/readWish";
import { seenIn } from "../../words/seen";
import { changesOn, grown, lay, raise } from "../ink";
import { facesOn, figureOf } from "../lines";
import { foliage, signFor } from "../sprigs";
import { cutPaper, type Subject } from "./papercut";

/** So large a subject is drawn before it is cut. */
const [WIDE, HIGH] = [1200, 1600];

/** Two signs stand side by side, four in a square; the sign of double joy is two of one. */
function signsAsSubject(word: string): Subject {
  const signs = [...word.replace("囍", "喜喜")];
  const isDouble = word === "囍";
  const columns = signs.length === 4 ? 2 : signs.length;
  const rows = signs.length / columns;
  const size = WIDE / columns;
  const pen = blank(WIDE, size * rows * (isDouble ? 1.8 : 1));
  if (isDouble) pen.scale(1, 1.8);
  signs.forEach((sign, index) => {
    const [x, y] = [(index % columns) + 0.5, Math.floor(index / columns) + 0.5];
    // They overlap a little, as one piece of paper does.
    const aside = isDouble ? (0.5 - (index % 2)) * 0.06 : 0;
    const type = { size: size * 1.02, weight: 900, align: "center", colour: "#c00" } as const;
    write({ pen }, sign, (x + aside) * size, y * size, type);
  });
  return {
    figure: pen.canvas,
    lines: blank(pen.canvas.width, pen.canvas.height).canvas,
    hasTeeth: false,
    isWritten: true,
  };
}

/** A plant that words name, as one blossom between its leaves. */
function blossomAsSubject(text: string): Subject | undefined {
  const plant = seenIn(readWish(text)).find(({ kind, text }) => kind === "plant" && signFor(text));
  const sign = plant && signFor(plant.text);
  if (!sign) return undefined;
  const pen = blank(WIDE, WIDE);
  const around = (draw: (pen: Pen) => void) => {
    for (const index of range(5))
      apart(pen, [WIDE / 2, WIDE / 2, WIDE / 2, ((index + 0.5) / 5) * 2 * Math.PI], () =>
        draw(pen),
      );
  };
  around((own) => apart(own, [0, -0.66, 0.32], () => foliage(own)));
  apart(pen, [WIDE / 2, WIDE / 2, WIDE * 0.36], () => sign(pen));
  return { figure: pen.canvas, lines: grown(changesOn(pen.canvas, 30), 4), hasTeeth: false };
}

const written: Partial<Record<string, string>> = { luck: "福", doubleJoy: "囍" };

/** What stands in the middle of a window flower; nothing where words leave that open. */
export function subjectIn(text: string, told: Brief): Subject | undefined {
  const { subject } = told;
  if (subject.kind === "thing" && !subject.others?.length) {
    const word = written[subject.thing];
    if (word) return signsAsSubject(word);
  }
  if (subject.kind === "view" || subject.kind === "room") return blossomAsSubject(text);
  // Nobody is cut off at the knees.
  const brief = { ...(subject.kind === "person" ? withShot(told, "full") : told), flat: 1 };
  const { figure, lines } = figureOf(brief, WIDE, HIGH, true);
  // An animal has patterns all over.
  const isPerson = subject.kind === "person";
  const calm = isPerson && facesOn({ brief, mood: moodOf(brief), width: WIDE, height: HIGH });
  return figure && lines && { figure, lines, hasTeeth: true, ...(calm && { calm }) };
}

/** Places need all of a sheet, and have no border. */
export const isWindowFlower = (text: string): boolean =>
  !seenIn(readWish(text)).some(({ kind }) => kind === "place" || kind === "weather");

interface Sheet {
  width: number;
  height: number;
  ink: string;
  paper: string;
  words?: string | undefined;
}

/** A window flower on the paper that it lies on. */
export function drawWindowFlower(text: string, brief: Brief, sheet: Sheet): Canvas {
  const { width, height, ink, paper, words = "" } = sheet;
  const found = subjectIn(text, brief);
  const isRead = words !== "" && !found;
  const subject = isRead ? signsAsSubject(words) : found;
  const cut = cutPaper(subject, createRandom(brief.seed), isRead ? "" : words);
  const red = blank(cut.width, cut.height);
  lay(red, cut, ink);
  const pen = blank(width, height);
  boxes(pen, paper)`0 0 ${width} ${height}`;
  raise(pen, 0.006 * height);
  const side = 0.96 * Math.min(width, height);
  pen.drawImage(red.canvas, (width - side) / 2, (height - side) / 2, side, side);
  return pen.canvas;
}
