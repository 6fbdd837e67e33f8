import { createCanvas } from "@napi-rs/canvas";
import { blank, type Dot, type Frame } from "../renderer/paint";
import { createBlinks } from "../talking/bearing";
import { beatAt } from "./faces";
import { createGestures } from "./gestures";
import { createBearings, filmDance, whirlAt } from "./groove";
import type { Size } from "./living";
import type { Movement } from "./movements";
import { createPuppet } from "./puppet";
import { groundOf } from "./scene";
import { signOf } from "./signs";
import { cutsOf, type Sitter } from "./sitters";
import type { Show } from "./stage";
import { beside, fly } from "./tricks/pieces";

/** What a dance is about rises behind whoever dances it. */
const stickers = { count: 6, to: "up", wide: 0.15, pace: 0.07, isAside: true } as const;

/** So many beats later comes what is loose. */
const LATE = 0.16;

/** Someone dances where the photo shows them: on a film of it, what is behind them appears as they move. */
export function danceInPlace(
  sitter: Sitter,
  movement: Movement,
  { title = "", seed, ...size }: Size & { title?: string; seed: number },
): Show {
  const { width, height, seconds } = size;
  const { photo, picture, face, arms } = sitter;
  const frame = frameFor(sitter, size);
  const { left, top } = frame;
  const zoom = width / (frame.right - left);
  const place = ([x, y]: Dot): Dot => [(x - left) * zoom, (y - top) * zoom];
  const ground = blank(width, height);
  const empty = groundOf(photo, picture, 0.02);
  ground.drawImage(empty, ...place([0, 0]), photo.width * zoom, photo.height * zoom);
  const blinks = createBlinks(7, seconds);
  const sign = signOf(title);
  // Who can lift both arms needs no other hands.
  const hands = arms.length < 2 ? createGestures(title, sitter, place) : undefined;
  const puppet = createPuppet(hands ? { ...sitter, arms: [] } : sitter);
  const bearingAt = createBearings(movement, seed);
  // Whom a side of the photo cuts off has an edge there.
  const cuts = cutsOf(sitter);
  const whirls = movement.whirls && !cuts.left && !cuts.right;
  const seen = createCanvas(width, height);
  const pen = seen.getContext("2d");
  return (film, time) => {
    const beat = beatAt(time);
    pen.drawImage(ground.canvas, 0, 0);
    if (sign) fly(pen, beat, { signs: sign, ...stickers });
    const before = bearingAt(Math.max(0, beat - LATE));
    const round = whirls ? whirlAt(beat) : 1;
    const whirling = ([x, y]: Dot) => place([face[0] + (x - face[0]) * round, y]);
    puppet(seen, { bearing: bearingAt(beat), before, shut: blinks(time) }, whirling);
    if (hands) hands(pen, beat);
    else if (sign) beside(pen, sign, 0.9, beat);
    filmDance(film, seen, beat, movement, place(face));
  };
}

/** So much is left out of a side at which a photo cuts someone off: what ends there sways into the film. */
const HIDDEN = 0.06;

/** How much of a photo is shown: whoever is on it, with room to move, from as near as the photo is sharp. */
function frameFor(sitter: Sitter, { width, height }: Size): Frame {
  const { photo, reach, face, size } = sitter;
  const shape = width / height;
  const cuts = cutsOf(sitter);
  // Faces stay in the film, however near they are to that side.
  const hiddenBeside = (room: number) =>
    Math.max(0, Math.min(HIDDEN * photo.width, room - 2.2 * size));
  const first = cuts.left ? hiddenBeside(face[0]) : 0,
    last = photo.width - (cuts.right ? hiddenBeside(photo.width - face[0]) : 0),
    // From so near, they lean beyond the lower edge too.
    highest = cuts.top ? HIDDEN * photo.height : 0,
    lowest = photo.height - highest;
  const wide = Math.min(
    last - first,
    (lowest - highest) * shape,
    Math.max(1.5 * (reach.right - reach.left), 1.2 * (reach.foot - reach.top) * shape, 0.6 * width),
  );
  const high = wide / shape;
  const middle = ((reach.left + reach.right) / 2 + face[0]) / 2;
  const left = Math.max(first, Math.min(last - wide, middle - wide / 2));
  // All of someone, or else their head.
  const tall = Math.min(reach.foot - reach.top, 0.88 * high);
  const top = Math.max(highest, Math.min(lowest - high, reach.top + (tall - high) / 2));
  return { left, right: left + wide, top, foot: top + high };
}
