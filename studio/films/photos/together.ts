import type { Canvas } from "@napi-rs/canvas";
import { createCompany } from "../../dancing/company";
import { dancerOf, personOn, type Someone } from "../../dancing/dancers";
import { hasPerson } from "../../photos/hasPerson";
import { alphaOf, frameOf } from "../../photos/mask";
import { cutFree, type Subject } from "../../photos/references";
import { type Brief, readBrief, type Wish } from "../../picture/brief";
import { spill } from "../../picture/finish";
import { moodOf } from "../../picture/mood";
import { type Layers, paintFigure, paintScene } from "../../picture/picture";
import { Impossible } from "../../refusal";
import { blank, copyOf, cropped, filled, type Picture, spot } from "../../renderer/paint";
import type { Take } from "../take";
import { photoLayers } from "./photoLayers";

/** A picture that a film shows: a photo, or what was painted, in the words it was painted from. */
export type Shown = Picture | Wish;
export const isPhoto = (picture: Shown): picture is Picture => !("text" in picture);

type Part = Subject & {
  /** How tall it is beside the others. */
  tall: number;
};

/** What stands on a picture, or nothing if it only shows a place. */
function partOf(picture: Shown, height: number): Part | undefined {
  if (isPhoto(picture)) {
    const free = cutFree(picture);
    return free && { ...free, tall: 0.8 };
  }
  // It comes without its shadow and the table that it stands on.
  const brief: Brief = { ...readBrief(picture.text, picture.seed), isBare: true };
  const width = Math.round(height * 0.75);
  const mood = { ...moodOf(brief), shade: 0 };
  const figure = paintFigure({ brief, mood, width, height });
  const free = figure && trimmed(figure);
  return free && { ...free, tall: tallness(brief) };
}

function tallness({ subject }: Brief): number {
  if (subject.kind !== "person") return 0.5;
  return /girl|boy/.test(subject.person.age) ? 0.6 : 0.82;
}

/** A painted figure without the room around it. */
function trimmed(canvas: Canvas): Subject | undefined {
  const frame = frameOf(alphaOf(canvas.getContext("2d")), canvas.width, 50);
  if (frame.foot === 0) return undefined;
  return { picture: cropped(canvas, frame), isWhole: frame.foot < canvas.height - 3 };
}

/**
 * What all the pictures show, in one place: that of the last picture that shows nothing else, or else the
 * one that the words tell of. `rest` are those that nothing could be taken from.
 */
export function putTogether({ width, height }: Wish, pictures: readonly Shown[], words: Brief) {
  const parts = pictures.map((picture) => partOf(picture, height));
  const whole = pictures.filter((_, index) => !parts[index]);
  const place = whole.pop();
  const scene: Brief = { ...words, subject: { kind: "view" } };
  const layers: Layers = {
    back: place ? placeOf(place, width, height) : paintScene(scene, width, height).back,
    subject: group(
      parts.filter((part) => part !== undefined),
      width,
      height,
    ),
  };
  return { layers, rest: whole };
}

const placeOf = (picture: Shown, width: number, height: number): Canvas =>
  isPhoto(picture)
    ? photoLayers(picture, width, height).back
    : paintScene(readBrief(picture.text, picture.seed), width, height).back;

/** So near the camera comes at most, and so much stays free at each side that nobody is cut off then. */
export const NEAREST = 1.12;
const EDGE = 0.08;

/** Whoever is only seen from near has so much more room than others. */
const BUST = 1.7;

/** Side by side, the tall ones behind. */
function group(parts: readonly Part[], width: number, height: number): Canvas {
  const pen = blank(width, height);
  const shareOf = ({ isWhole }: Part) => (isWhole ? 1 : BUST);
  const shares = parts.reduce((sum, part) => sum + shareOf(part), 0);
  let left = EDGE * width;
  const places = parts.map((part) => {
    const { picture, tall } = part;
    const room = (shareOf(part) / shares) * width * (1 - 2 * EDGE);
    const size = Math.min((height * tall) / picture.height, room / picture.width);
    const x = left + room / 2;
    left += room;
    return { ...part, wide: picture.width * size, high: picture.height * size, x };
  });
  for (const { picture, isWhole, tall, wide, high, x } of places.sort(
    (one, other) => other.tall - one.tall,
  )) {
    const foot = isWhole ? height * (0.94 - 0.06 * tall) : height + 1;
    if (isWhole) spot(pen, x, foot, wide * 0.6, height * 0.025, [0, 0, 0], 0.55);
    pen.drawImage(picture, x - wide / 2, foot - high, wide, high);
  }
  return pen.canvas;
}

/** Somebody who stands or sits there alone; groups stay as their photo shows them. */
function aloneOn(photo: Picture): Someone | undefined {
  try {
    // The moon over a landscape can be taken for a face.
    return hasPerson(photo) ? personOn(photo) : undefined;
  } catch (error) {
    if (error instanceof Impossible) return undefined;
    throw error;
  }
}

/** The people of several photos live in one place: that of a photo without anybody, or the one that is told of. */
export function peopleTogether(pictures: readonly Shown[], words: Brief): Take["living"] {
  if (!pictures.every(isPhoto)) return undefined;
  const people = pictures.map(aloneOn);
  const found = people.filter((one) => one !== undefined);
  const [place, ...more] = pictures.filter((_, at) => !people[at]);
  // Goods and pets stand among them as they are.
  if (found.length < 2 || more.length > 0 || (place && cutFree(place))) return undefined;
  return (width, height) => {
    const mood = moodOf(words);
    const back = place
      ? copyOf(photoLayers(place, width, height).back)
      : filled(
          paintScene({ ...words, subject: { kind: "view" } }, width, height).back,
          width,
          height,
        );
    if (!place) spill(back.getContext("2d"), width, height, mood);
    return createCompany(
      { back, mood },
      found.map((one) => dancerOf(one)),
    );
  };
}
