import { dots, range } from "../../renderer/curves";
import {
  apart,
  cornered,
  disc,
  flow,
  mirroredLine,
  oval,
  type Pen,
  straight,
} from "../../renderer/paint";

/** Fills itself around the middle of a pen, one unit to each side. */
export type Shape = (pen: Pen) => void;

const TURN = Math.PI * 2;

const all =
  (...shapes: readonly Shape[]): Shape =>
  (pen) => {
    for (const shape of shapes) shape(pen);
  };

const at =
  (x: number, y: number, size: number, shape: Shape, turn = 0): Shape =>
  (pen) =>
    apart(pen, [x, y, size, turn], () => shape(pen));

/** The same shape so many times around the middle, each looking outwards. */
const around = (count: number, shape: Shape): Shape =>
  all(...range(count).map((index) => at(0, 0, 1, shape, (index / count) * TURN)));

const bothSides = (shape: Shape): Shape =>
  all(shape, (pen) => {
    pen.save();
    pen.scale(-1, 1);
    shape(pen);
    pen.restore();
  });

export const spot: Shape = (pen) => disc(pen, 0, 0, 1);

/** A drop whose point lies `near` the middle. */
const petal =
  (broad: number, near: number): Shape =>
  (pen) => {
    const half = (near + 1) / 2;
    const left = dots`0 ${-near}, ${-broad * 0.8} ${-half}, ${-broad} ${-half - 0.16}, ${-broad * 0.5} -0.96, 0 -1`;
    pen.fill(cornered(mirroredLine(left)));
  };

/** A moon, its back to the left. */
export const crescent: Shape = (pen) =>
  pen.fill(
    cornered(dots`0.4 -1, -0.3 -0.55, -0.3 0.55, 0.4 1`, dots`0.4 1, 0.1 0.5, 0.1 -0.5, 0.4 -1`),
  );

/** Its points are to the left and the right. */
export const leaf: Shape = (pen) =>
  pen.fill(cornered(dots`-1 0, -0.3 -0.3, 0.4 -0.26, 1 0`, dots`1 0, 0.4 0.26, -0.3 0.3, -1 0`));

/** Stands on its broad end and points up. */
export const tooth: Shape = (pen) => straight(pen, "#000")`-0.26 1, 0 -1, 0.26 1`;

const plum = all(around(5, petal(0.34, 0.34)), at(0, 0, 0.16, spot));
const daisy = all(around(8, petal(0.2, 0.42)), at(0, 0, 0.24, spot));
const coin = all(
  around(4, (pen) =>
    pen.fill(cornered(dots`-0.58 -0.7, 0 -0.96, 0.58 -0.7`, dots`0.58 -0.7, 0 -0.44, -0.58 -0.7`)),
  ),
  (pen) => straight(pen, "#000")`0 -0.3, 0.3 0, 0 0.3, -0.3 0`,
);

/** What a knife takes out where there is much paper; each has paper between its parts. */
export const flowers: readonly Shape[] = [plum, daisy, coin];

/** A small piece of red paper, and what is cut out of it. */
export interface Ornament {
  paper: Shape;
  cuts: Shape;
}

const blossom: Ornament = {
  paper: all(around(5, at(0, -0.54, 0.44, spot)), at(0, 0, 0.5, spot)),
  cuts: at(0, 0, 0.84, plum),
};
const money: Ornament = { paper: spot, cuts: at(0, 0, 0.84, coin) };
const butterfly: Ornament = {
  paper: all(
    bothSides(
      all(
        (pen) => pen.fill(flow(dots`0 0.1, -0.3 -0.7, -0.95 -0.8, -0.9 -0.1, -0.4 0.15`, true)),
        (pen) => pen.fill(flow(dots`0 -0.1, -0.6 0.05, -0.75 0.55, -0.4 0.85, -0.1 0.5`, true)),
      ),
    ),
    (pen) => oval(pen, 0, 0.05, 0.11, 0.6),
  ),
  cuts: bothSides(
    all(
      at(-0.58, -0.42, 0.32, leaf, 0.7),
      at(-0.4, 0.42, 0.17, spot),
      at(-0.78, -0.12, 0.08, spot),
    ),
  ),
};
/** What goes together on one sheet. */
export const ornaments: readonly (readonly [Ornament, Ornament])[] = [
  [blossom, butterfly],
  [blossom, money],
  [butterfly, money],
];
