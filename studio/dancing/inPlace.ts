import { createCanvas } from "@napi-rs/canvas";
import { between, distance } from "../photos/joints";
import { smooth } from "../renderer/curves";
import { blank, type Dot, type Frame, spot } from "../renderer/paint";
import { createBlinks } from "../talking/bearing";
import { createArm, fingersOf } from "./arms";
import type { Show } from "./dance";
import { cutsOf, type Dancer } from "./dancers";
import { beatAt } from "./faces";
import { createBearings, filmDance, isNearAt, whirl } from "./groove";
import { backdropOf } from "./ground";
import type { Size } from "./living";
import type { Movement } from "./movements";
import { createPuppet } from "./puppet";
import { isOfHands, signOf } from "./signs";
import { createSkin } from "./skin";
import { fly, stamp } from "./tricks/pieces";

/** What a dance is about rises behind whoever dances it. */
const stickers = { count: 8, to: "up", wide: 0.15, pace: 0.07, isAside: true } as const;

/** So many beats later comes what is loose. */
const LATE = 0.16;

/** Someone dances where the photo shows them: on a film of it, what is behind them appears as they move. */
export function danceInPlace(
  dancer: Dancer,
  movement: Movement,
  { title = "", way, ...size }: Size & { title?: string; way: number },
): Show {
  const { width, height, seconds } = size;
  const { photo, face, reach, unit } = dancer;
  const frame = frameFor(dancer, size);
  const { left, top, right, foot } = frame;
  const zoom = width / (right - left);
  const place = ([x, y]: Dot): Dot => [(x - left) * zoom, (y - top) * zoom];
  const ground = blank(width, height);
  const empty = backdropOf(dancer);
  // Where a film shows more than the photo, the ground is drawn out.
  const start = place([Math.min(0, left), Math.min(0, top)]),
    end = place([Math.max(photo.width, right), Math.max(photo.height, foot)]);
  ground.drawImage(empty, ...start, end[0] - start[0], end[1] - start[1]);
  const [, sole] = place([0, reach.foot - 0.3 * unit]);
  const feet = dancer.legs.length > 0 ? dancer.legs.map(({ ankle }) => ankle) : [dancer.hips];
  const feetAt = createSkin(dancer, dancer.stands ? feet.map(([x]) => [x, reach.foot]) : []);
  const blinks = createBlinks(7, seconds);
  const sign = signOf(title);
  const lifts = isOfHands(title);
  const puppet = createPuppet({ ...dancer, lifts });
  const hands = lifts ? dancer.arms.map((arm) => createArm(dancer, arm, [fingersOf(arm)])) : [];
  const axis = createSkin(dancer, [dancer.neck]);
  const bearingAt = createBearings(movement, way);
  // Whom a side of the photo cuts off has an edge there.
  const cuts = cutsOf(dancer);
  const whirls = movement.whirls && !cuts.left && !cuts.right;
  const [, crown] = place([0, Math.max(0.4 * reach.top, reach.top - HOP * unit)]);
  // From near, who stands is seen down to below the waist, and a large head has no nearer view.
  const nearest = Math.max(
    1,
    Math.min(dancer.stands ? 1.65 : 1.3, (HEAD * width) / (dancer.size * zoom)),
  );
  const seen = createCanvas(width, height);
  const pen = seen.getContext("2d");
  const figure = blank(width, height);
  return (film, time) => {
    const beat = beatAt(time);
    pen.drawImage(ground.canvas, 0, 0);
    if (sign) fly(pen, beat, { signs: sign, ...stickers });
    const bearing = bearingAt(beat),
      before = bearingAt(Math.max(0, beat - LATE));
    for (const foot of feetAt(bearing))
      spot(pen, place(foot)[0], sole, unit * zoom, 0.3 * unit * zoom, [0, 0, 0], 0.4);
    figure.clearRect(0, 0, width, height);
    puppet(figure.canvas, { bearing, before, shut: blinks(time) }, place);
    const [one, other] = hands.map((hand) => place(hand(bearing)[0]!));
    // Hands that meet hold it.
    if (sign && one && other) {
      const near = smooth(1.6, 0.5, distance(one, other) / unit / zoom);
      const [x, y] = between(one, other);
      stamp(figure, sign, [x, y - 0.5 * unit * zoom], 2 * near * unit * zoom);
    }
    if (whirls) whirl(pen, figure.canvas, place(axis(bearing)[0]!)[0], beat);
    else pen.drawImage(figure.canvas, 0, 0);
    const view = { face: place(face), crown, near: isNearAt(beat, way) ? nearest : 1 };
    filmDance(film, seen, beat, movement, view);
  };
}

/** From the eyes to the mouth of a head that sways and stays in the film, compared to how wide that is. */
const HEAD = 0.145;

/** So far heads go up, in the measure of painted figures. */
const HOP = 0.7;

/** So much of a photo a film shows beyond its edges, for whoever needs the room. */
const BEYOND = 0.12;

/** So much is left out of a side at which a photo cuts someone off: what ends there sways into the film. */
const HIDDEN = 0.06;

/** How much of a photo is shown: whoever is on it, with room to move, from as near as the photo is sharp. */
function frameFor(dancer: Dancer, { width, height }: Size): Frame {
  const { photo, reach, face, size, stands } = dancer;
  const shape = width / height;
  const cuts = cutsOf(dancer);
  // Faces stay in the film, however near they are to that side.
  const hiddenBeside = (room: number) =>
    Math.max(0, Math.min(HIDDEN * photo.width, room - 2.2 * size));
  const beyond = BEYOND * photo.height;
  // Who is cut off on one side would stand too near to it.
  const beside = cuts.left || cuts.right ? 0.4 * beyond : beyond;
  const first = cuts.left ? hiddenBeside(face[0]) : -beside,
    last = cuts.right ? photo.width - hiddenBeside(photo.width - face[0]) : photo.width + beside,
    // From so near, they lean beyond the lower edge too.
    highest = cuts.top ? HIDDEN * photo.height : -beyond,
    lowest = stands ? photo.height + beyond : photo.height - Math.max(0, highest);
  const wide = Math.min(
    last - first,
    (lowest - highest) * shape,
    Math.max(
      1.5 * (reach.right - reach.left),
      1.25 * (reach.foot - reach.top) * shape,
      0.6 * width,
    ),
  );
  const high = wide / shape;
  const middle = ((reach.left + reach.right) / 2 + face[0]) / 2;
  const left = Math.max(first, Math.min(last - wide, middle - wide / 2));
  // All of someone, or else their head.
  const tall = Math.min(reach.foot - reach.top, 0.88 * high);
  const top = Math.max(highest, Math.min(lowest - high, reach.top + (tall - high) / 2));
  return { left, right: left + wide, top, foot: top + high };
}
