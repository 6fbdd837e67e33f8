/*
 * Paints the face of an animal with a pen, in a measure where the head is about 1 to each side of
 * the origin and y grows downward. The breed chooses one painter from a table of markings; bands,
 * spots, fine hairs, eyes and mouth are then laid over it. Later strokes cover earlier ones, so
 * the order of calls decides what stays visible. The ringed spots and the eye are also offered to
 * other modules.
 */
import { iris } from "../figures/eye";
import { type Colour, css, hex, scale } from "../renderer/colour";
import { dots } from "../renderer/curves";
import { apart, flow, oval, type Pen, spot, stroke } from "../renderer/paint";
import type { Random } from "../renderer/random";
import type { Vec } from "../renderer/space";
import type { Breed } from "./breeds";
import type { AnimalPose } from "./pose";

type Draw = (pen: Pen, breed: Breed, coat: Colour) => void;

/** Where the mouth is. */
const lowOf = ({ eye }: Breed) => eye.y + 0.42;

/** What tells one coat from another, around eyes and nose. */
const markings: Record<Breed["markings"], Draw> = {
  none: (pen, breed) => spot(pen, 0, lowOf(breed) + 0.05, 0.42, 0.32, hex(breed.light), 1),
  stripes(pen, breed, coat) {
    markings.none(pen, breed, coat);
    stripes(pen, scale(coat, 0.4), 0.6);
  },
  // The outline goes down the right side and up the left: a narrow blaze, 0.1 to each side between
  // the eyes, that widens to about 0.6 at the cheeks.
  mask(pen, { light }) {
    pen.fillStyle = css(hex(light));
    const edge = dots`0 -0.5, 0.1 -0.1, 0.62 0.25, 0.6 0.8, 0 1, -0.6 0.8, -0.62 0.25, -0.1 -0.1`;
    pen.fill(flow(edge, true));
  },
  heart(pen, { light, eye }) {
    pen.fillStyle = css(hex(light));
    for (const side of [-1, 1]) oval(pen, side * 0.27, eye.y, 0.34, 0.36);
    oval(pen, 0, eye.y + 0.42, 0.52, 0.36);
  },
  points(pen, breed) {
    const low = lowOf(breed);
    spot(pen, 0, low - 0.1, 0.62, 0.6, hex("#4a342c"), 0.95);
    spot(pen, 0, low, 0.4, 0.4, hex("#3a2822"), 0.8);
  },
  /** Dark around the eyes, light between them and below. */
  veil(pen, breed, coat) {
    for (const side of [-1, 1])
      spot(pen, side * 0.62, breed.eye.y - 0.1, 0.5, 0.62, hex(breed.dark ?? breed.light), 0.9);
    // Comes after the dark patches, so that the light blaze covers their inner edges.
    markings.mask(pen, breed, coat);
  },
  beard(pen, breed) {
    pen.fillStyle = css(hex(breed.light));
    oval(pen, 0, lowOf(breed) + 0.08, 0.5, 0.38);
    for (const side of [-1, 1])
      oval(pen, side * breed.eye.x, breed.eye.y - 0.26, 0.22, 0.08, side * 0.3);
  },
  rings(pen, { eye }) {
    for (const side of [-1, 1]) {
      apart(pen, [side * (eye.x + 0.02), eye.y + 0.03, 1, side * 0.6], () => {
        spot(pen, 0, 0, 0.3, 0.38, hex("#1e1a1b"), 1);
        pen.fillStyle = "#241f20";
        oval(pen, 0, 0, 0.2, 0.26);
      });
    }
  },
};

/** All that is painted on the head, in its own measure. */
export function paintMuzzle(
  pen: Pen,
  breed: Breed,
  coat: Colour,
  random: Random,
  { blink, open = 0 }: AnimalPose,
) {
  markings[breed.markings](pen, breed, coat);
  if (breed.bands) stripes(pen, hex(breed.bands), 0.9);
  if (breed.spots) spotted(pen, hex(breed.spots), [-1.1, -1.1, 2.2], 60, 0.05);
  // The hairs go over all the fur colours but under the eyes and the mouth, which stay clear of
  // them.
  hairs(pen, coat, random);
  for (const side of [-1, 1]) {
    // `eye` may leave the pen scaled, so each one is drawn in a frame of its own.
    apart(pen, [side * breed.eye.x, breed.eye.y], () => {
      eye(pen, breed.eye.size, breed.iris, side, 1 - blink);
    });
  }
  mouth(pen, breed, open);
}

/** Rings that are open at one side, all over a square but in the middle of its lower half, where the light fur is. */
export function spotted(
  pen: Pen,
  colour: Colour,
  [left, top, side]: Vec,
  count: number,
  size: number,
) {
  pen.strokeStyle = css(colour, 0.9);
  pen.lineWidth = size * 0.6;
  // Nothing here is random, so the same arguments give the same pattern. Each ring covers 4.6
  // radians and starts one radian further than the last, which turns the gaps in different
  // directions.
  for (let spot = 0; spot < count; spot++) {
    // Rows go down evenly while the steps of 0.618 scatter the rings across: 0, 0.618, 0.236,
    // 0.854 and so on, without visible columns.
    const [across, down] = [(spot * 0.618) % 1, (spot + 0.5) / count];
    // Leaves out an ellipse around the middle at 0.6 of the height. On the head, with a square of
    // 2.2 from −1.1, its centre is at 0, 0.22 and it reaches about 0.59 to each side.
    if (Math.hypot(across - 0.5, (down - 0.6) * 0.8) < 0.27) continue;
    pen.beginPath();
    pen.arc(left + side * across, top + side * down, size, spot, spot + 4.6);
    pen.stroke();
  }
}

/** Across the brow, and on the cheeks. */
function stripes(pen: Pen, colour: Colour, alpha: number) {
  pen.strokeStyle = css(colour, alpha);
  pen.lineWidth = 0.06;
  for (const x of [-0.18, 0, 0.18])
    pen.stroke(flow(dots`${x} -0.68, ${x * 0.85} -0.48, ${x * 0.6} -0.33`));
  for (const side of [-1, 1])
    for (const y of [0.05, 0.22, 0.4])
      pen.stroke(flow(dots`${side} ${y}, ${side * 0.82} ${y + 0.05}, ${side * 0.68} ${y + 0.03}`));
}

function hairs(pen: Pen, coat: Colour, random: Random) {
  pen.lineWidth = 0.008;
  for (let hair = 0; hair < 500; hair++) {
    const x = random.between(-1, 1),
      y = random.between(-0.9, 0.9);
    pen.strokeStyle = random.chance(0.5) ? "rgba(255,255,255,0.14)" : css(scale(coat, 0.4), 0.14);
    // Each hair points down and away from the middle: one at x 0.5 ends at 0.53.
    pen.stroke(flow(dots`${x} ${y}, ${x * 1.06} ${y + 0.05}`));
  }
}

/** A round eye around the origin; `open` is 0 for a shut one. */
export function eye(pen: Pen, size: number, colour: string, side: number, open: number) {
  // An open eye is squashed by its height, down to 0.15; below that a single curved line stands
  // for the closed lid. The scale isn't undone here, so callers have to wrap the call in `apart`.
  if (open > 0.15) {
    pen.scale(1, open);
    pen.fillStyle = "#150e0f";
    oval(pen, 0, 0, size * 1.07, size * 1.06);
    iris(pen, 0, 0.005, size, hex(colour), side, 0.62);
    return;
  }
  stroke(pen, "#2a1a1a", 0.035)`${-size} 0, 0 ${size * 0.35}, ${size} 0`;
}

/** The lip below the nose and, where it is open, mouth and tongue. */
function mouth(pen: Pen, breed: Breed, open: number) {
  const low = lowOf(breed);
  if (open > 0.1) {
    // Fully open, the mouth reaches from `low` − 0.02 to `low` + 0.26. The tongue ends at `low` +
    // 0.283, so it hangs slightly over the edge. The lip is drawn last and stays on top of both.
    const wide = 0.7 + 0.3 * open;
    pen.fillStyle = "#5a1620";
    oval(pen, 0, low + 0.12 * open, 0.13 * wide, 0.14 * open);
    pen.fillStyle = "#e87a86";
    oval(pen, 0, low + 0.22 * open, 0.085 * wide, 0.063 * open);
  }
  pen.strokeStyle = css(scale(hex(breed.nose), 0.3), 0.85);
  pen.lineWidth = 0.018;
  pen.stroke(flow(dots`0 ${breed.eye.y + 0.34}, 0 ${low + 0.02}`));
  for (const side of [-1, 1])
    pen.stroke(
      flow(dots`0 ${low + 0.02}, ${side * 0.07} ${low + 0.07}, ${side * 0.16} ${low + 0.03}`),
    );
}
