import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import type { Sitter } from "../photos/sitter";
import { type Brief, readBrief, type Subject, type Wish } from "../picture/brief";
import { finish } from "../picture/finish";
import { type Mood, moodOf } from "../picture/mood";
import { paintFigure, paintScene } from "../picture/picture";
import { namesSubject, studioWords } from "../picture/promptWords";
import { find } from "../picture/words";
import { scale } from "../renderer/colour";
import { fillWith } from "../renderer/paint";

/** They stay small, for the mouth is to speak. */
const smiles = [
  [/坚定|冷静|严肃|冷漠|沉稳|霸气/, 0.2],
  [/笑|开心|活泼|可爱|热情/, 0.65],
] as const;

/** Someone who can be made to speak: whoever is on the photo, if there is one. A view from a photo is behind them. */
export function drawCharacter({
  text,
  seed,
  width,
  height,
  sitter,
}: Wish & { sitter?: Sitter }): Canvas {
  const found = characterBrief(text, seed);
  const isFigure = sitter && (sitter.face !== undefined || isCutOut(sitter));
  const isSeen = isFigure && (sitter.face || !namesSubject(text));
  const brief = isSeen ? { ...found, sitter } : found;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const { back, front } = paintScene(brief, width, height);
  pen.drawImage(back, 0, 0, width, height);
  if (sitter && !isFigure) blurBehind(pen, sitter.picture);
  const figure = paintFigure({ brief, mood: plainLight(brief), width, height });
  for (const layer of [figure, front]) if (layer) pen.drawImage(layer, 0, 0, width, height);
  finish(pen, width, height, moodOf(brief));
  return canvas;
}

/** Whoever the words are about, alone, from near and facing the viewer. */
function characterBrief(text: string, seed: number): Brief {
  const anyone = seed % 2 === 0 ? "女" : "男";
  const words = studioWords(text, anyone);
  const found = readBrief(words, seed);
  const isAlive = found.subject.kind === "person" || found.subject.kind === "animal";
  const brief = isAlive ? found : readBrief(`${anyone} ${words}`, seed);
  const { subject } = brief;
  if (subject.kind === "animal") {
    const pet = { ...subject, friend: undefined, beside: undefined, shot: "close" } as const;
    // Without a side it turns to neither.
    return { ...brief, side: 0, headroom: 0.12, subject: pet };
  }
  return { ...brief, subject: facing(subject, find(text, smiles) ?? 0.45) };
}

const facing = (subject: Subject, smile: number): Subject =>
  subject.kind === "person"
    ? {
        kind: "person",
        person: subject.person,
        shot: "close",
        pose: "front",
        expression: { smile },
      }
    : subject;

/** The face is seen well, whatever the hour is behind it. */
function plainLight({ side }: Brief): Mood {
  const { light, ...mood } = moodOf({ mood: "studio", side });
  return { ...mood, light: { ...light, rimColour: scale(light.rimColour, 0.15) } };
}

/** Whether there is a figure without its ground, and not the photo as it was. */
const isCutOut = ({ left, right, picture }: Sitter) => right - left < picture.width * 0.98;

function blurBehind(pen: SKRSContext2D, photo: Canvas) {
  const { width, height } = pen.canvas;
  pen.save();
  pen.filter = `blur(${width * 0.02}px)`;
  fillWith(pen, photo, [width, height], { zoom: 1.1 });
  pen.restore();
}
