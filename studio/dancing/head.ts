import type { Canvas } from "@napi-rs/canvas";
import { between, direction, distance } from "../photos/joints";
import { type Marks, marksOn } from "../photos/marks";
import { findMuzzles } from "../photos/muzzles";
import { findPet, type PetFace } from "../photos/pets";
import { centreOf, type Dot } from "../renderer/paint";
import { onFace, onPhoto, type Place } from "../talking/place";

/** A head on a film, in its dots. */
export interface Head {
  eyes: readonly [Dot, Dot];
  /** From between the eyes to the mouth. */
  unit: number;
  /** How far it leans to the right, in radians. */
  lean: number;
  /** A place on it: so far aside of the mouth, and so far below; the eyes are at -1. */
  at(aside: number, below: number): Dot;
  /** What is known of people only. */
  marks?: Marks;
  /** How far below such a mouth an animal has its chin. */
  chin?: number;
}

/** The head of which a face was found. */
export function headOn(canvas: Canvas, place: Place, isPerson: boolean): Head {
  const pet = isPerson ? undefined : (findMuzzles(canvas)[0] ?? findPet(canvas));
  const own = pet ? likePeople(pet) : place;
  const at = (aside: number, below: number) => onPhoto(own, [aside, below]);
  const head = { unit: own.unit, at, lean: Math.atan2(own.sin, own.cos) };
  if (!isPerson) {
    const eyes = pet?.eyes ?? ([at(-0.45, -1), at(0.45, -1)] as const);
    const mouth = pet ? onFace(own, pet.mouth)[1] : 0;
    return { ...head, eyes, chin: Math.min(0.5, mouth + 0.3) };
  }
  const marks = marksOn(canvas, { eyes: at(0, -1), mouth: at(0, 0) });
  if (marks.sure < 0) return { ...head, eyes: [at(-0.45, -1), at(0.45, -1)] };
  return { ...head, marks, eyes: [centreOf(marks.eyes[0].flat()), centreOf(marks.eyes[1].flat())] };
}

/** The measure of a person's face whose head is as large, with the eyes at the same place. */
function likePeople({ eyes: [one, other] }: PetFace): Place {
  const unit = 0.92 * distance(one, other);
  const [cos, sin] = direction(one, other);
  const [x, y] = between(one, other);
  return { x: x - unit * sin, y: y + unit * cos, unit, cos, sin };
}

/** How far a place is aside of a mouth, and how far below it. */
export function placeOn({ at, unit, lean }: Head, dot: Dot): Dot {
  const [x, y] = at(0, 0);
  return onFace({ x, y, unit, cos: Math.cos(lean), sin: Math.sin(lean) }, dot);
}

/** How far the sides of a face are from its middle: one is nearer if it looks aside. */
export function sidesOf(head: Head): Dot {
  if (!head.marks) return [-1, 1];
  const [left, right] = head.marks.sides.map((side) => placeOn(head, side)[0]);
  return [Math.min(-0.3, left!), Math.max(0.3, right!)];
}

/** Where a head stands on its neck, how far its chin is below the mouth (less on pets), and the neck aside of it. */
export function chinOf(head: Head): readonly [Dot, below: number, aside: number] {
  const { marks, at, unit } = head;
  const found = marks?.heights[3];
  const below = found
    ? Math.min(0.9, distance(found, at(0, 0)) / unit)
    : marks
      ? 0.72
      : (head.chin ?? 0.5);
  // The neck of a turned head is farther back than its jaw.
  const aside = marks ? 1.5 * placeOn(head, between(...marks.jaws))[0] : 0;
  // The jaw rises towards the ear.
  return [at(aside, below - 0.4 * Math.abs(aside)), below, aside];
}
