import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { Impossible } from "../refusal";
import { hex } from "../renderer/colour";
import { copyOf, type Picture } from "../renderer/paint";
import { cutFigure } from "./figure";
import { grow } from "./growth";
import { findBody } from "./joints";
import { alphaOf } from "./mask";
import { model } from "./muscles";
import { openEyes } from "./openCv";
import { LARGEST } from "./sitter";

export interface Training {
  isWoman: boolean;
  /** From 0, as on the photo, to 1. */
  strength: number;
}

/** Whoever is on a photo; fails in words for the user where nobody is. */
function trainee(canvas: Canvas) {
  const body = findBody(canvas);
  if (!body) throw new Impossible("照片中没有找到清晰的人物，请换一张能看清身体的照片");
  return body;
}

export const canTrain = (photo: Picture): boolean => Boolean(trainee(copyOf(photo, LARGEST)));

/** The same photo, with a body that has trained. */
export function train(photo: Picture, { isWoman, strength }: Training): Canvas {
  const canvas = copyOf(photo, LARGEST);
  const body = trainee(canvas);
  const figure = outline(canvas, body.metre * 0.012);
  model(canvas, body, { isWoman, depth: 0.1 + 1.15 * strength, figure });
  return grow(canvas, body, strength * (isWoman ? 0.7 : 1), figure);
}

/** How much of each dot belongs to the figure or lies close to it, from 0 to 255. */
function outline(photo: Canvas, edge: number): Uint8Array {
  const { width, height } = photo;
  const figure = cutFigure(photo);
  if (!figure) return new Uint8Array(width * height).fill(255);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.filter = `blur(${edge}px)`;
  // Each layer makes the soft edge fuller.
  for (let layer = 0; layer < 4; layer++) pen.drawImage(figure.picture, 0, 0);
  return alphaOf(pen);
}

/** Someone painted, whose body was then trained as much, from the chin to the hips. */
export async function drawAthlete({
  width,
  height,
  ...training
}: Training & { width: number; height: number }): Promise<Canvas> {
  await openEyes();
  const brief = readBrief(training.isWoman ? "女生 运动背心 棚拍" : "小伙 运动背心 棚拍", 7);
  const { subject } = brief;
  if (subject.kind !== "person") throw new Error("The studio found nobody to paint");
  const main = training.isWoman ? hex("#e9e6ee") : hex("#eecbb6");
  const colours = { main, second: hex("#20242c"), accent: main };
  const person = { ...subject.person, colours };
  const whole = { ...brief, subject: { ...subject, person, shot: "half", pose: "hip" } as const };
  const trained = train(paint(whole, width * 1.7, height * 1.7), training);
  const canvas = createCanvas(width, height);
  canvas.getContext("2d").drawImage(trained, -0.37 * width, -0.5 * height);
  return canvas;
}
