import type { Canvas } from "@napi-rs/canvas";
import { buildOf, type Person } from "../figures/person";
import { masked } from "../photos/mask";
import { readBrief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint, paintFigure } from "../picture/picture";
import { facesOf } from "../picture/staging";
import type { Dot } from "../renderer/paint";
import { dancerOf, headOnly, reachOf, type Someone, UNIT } from "./dancers";
import { petOn } from "./pets";
import { plus } from "./rig";

/** Films show a part of a photo. Painted ones are so much larger, with room for the arms of people. */
const LARGER = 1.5,
  WIDER = 2;

/** Examples show what is made of photos: someone painted, on a painted photo, who can do just the same. */
export function paintedAs(text: string, seed: number, film: { width: number; height: number }) {
  const brief = readBrief(text, seed);
  const { subject } = brief;
  const wider = subject.kind === "person" ? WIDER : LARGER;
  const size = { width: Math.round(wider * film.width), height: Math.round(LARGER * film.height) };
  const photo = paint(brief, size.width, size.height);
  const frame = { brief, mood: moodOf(brief), ...size };
  const figure = paintFigure(frame);
  if (!figure || (subject.kind !== "person" && subject.kind !== "animal"))
    throw new Error(`nobody can dance as ${text}`);
  const picture = masked(photo, figure);
  const [[x, y] = [0.5, 0.2]] = facesOf(frame, subject);
  const face: Dot = [x * size.width, y * size.height];
  const someone =
    subject.kind === "person"
      ? standing(subject.person, photo, face, reachOf(picture).foot)
      : (petOn(photo) ?? headOnly(photo, face, 0.06 * size.height));
  return dancerOf(someone, picture);
}

/** All of a painted person is known without a look. */
function standing(person: Person, photo: Canvas, face: Dot, foot: number): Someone {
  const size = (foot - face[1]) / buildOf(person).soleY / UNIT;
  const head = headOnly(photo, face, size);
  const shoulders = [-1.7, 1.7].map((aside) => plus(head.neck, [aside, 0], size));
  return { ...head, shoulders, stands: true };
}
