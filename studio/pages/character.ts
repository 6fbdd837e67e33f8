import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import { lookOf } from "../figures/origins";
import { isMale, type Person } from "../figures/person";
import type { Sitter } from "../photos/sitter";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { finish } from "../picture/finish";
import { type Mood, moodOf } from "../picture/mood";
import { paintFigure, paintScene } from "../picture/picture";
import { beardIn } from "../picture/wardrobe";
import { scale } from "../renderer/colour";
import { blank, fillWith } from "../renderer/paint";
import { readWish } from "../words/readWish";
import { drawn, namesSubject } from "../words/seen";

/** Someone who can be made to speak: whoever is on the photo, if there is one. A view from a photo is behind them. */
export function drawCharacter(page: Wish & { sitter?: Sitter }): Canvas {
  const { text, seed, width, height, sitter } = page;
  const found = characterBrief(text, seed);
  const isFigure = sitter && (sitter.face !== undefined || isCutOut(sitter));
  const isSeen = isFigure && (sitter.face || !namesSubject(text));
  const brief = isSeen ? { ...found, sitter } : found;
  const pen = blank(width, height);
  const { back, front } = paintScene(brief, width, height);
  pen.drawImage(back, 0, 0, width, height);
  if (sitter && !isFigure) blurBehind(pen, sitter.picture);
  const figure = paintFigure({ brief, mood: plainLight(brief), width, height });
  for (const layer of [figure, front]) if (layer) pen.drawImage(layer, 0, 0, width, height);
  finish(pen, width, height, moodOf(brief));
  return pen.canvas;
}

/** Whoever the words are about, alone, from near and facing the viewer. */
function characterBrief(text: string, seed: number): Brief {
  const anyone = seed % 2 === 0 ? "女" : "男";
  const found = readBrief(text, seed, anyone);
  const isAlive = found.subject.kind === "person" || found.subject.kind === "animal";
  const brief = isAlive ? found : readBrief(`${anyone} ${text}`, seed);
  const { subject } = brief;
  if (subject.kind === "animal") {
    const pet = { ...subject, friends: undefined, beside: undefined, shot: "close" } as const;
    // Without a side it turns to neither.
    return { ...brief, side: 0, headroom: 0.12, subject: pet };
  }
  if (subject.kind !== "person") return brief;
  // A small smile, for the mouth is to speak.
  const expression = { smile: 0.1 + 0.55 * (drawn(readWish(text).words, "smile") ?? 0.6) };
  const person = asTold(subject.person, text);
  return {
    ...brief,
    subject: { kind: "person", person, shot: "close", pose: "front", expression },
  };
}

/** Whom such a picture shows, if not an animal. */
export function whoIs(text: string, seed: number): Person | undefined {
  const { subject } = characterBrief(text, seed);
  return subject.kind === "person" ? subject.person : undefined;
}

/** Someone as old as a form says, and with the beard that a text gives them. */
function asTold(someone: Person, text: string): Person {
  const usual = /年龄段：成熟/.test(text) ? 56 : /中年/.test(text) ? 48 : undefined;
  const years = usual ?? someone.years;
  const beard = beardIn(text);
  const person = { ...lookOf(text), ...someone, ...(years && { years }) };
  return beard && isMale(someone.age) ? { ...person, beard } : person;
}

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
