/*
 * Draws a boat in units of its own, with its middle at 0 and its ends about 1 away on each side,
 * then marks on the water below it. What stands in the boat is painted before the hull or raft,
 * which then overlaps its lower edge. Pieces share the pen and one pair of inks, ink first and
 * paper second.
 */
import { css } from "../../renderer/colour";
import { dots, range } from "../../renderer/curves";
import {
  apart,
  curved,
  type Dot,
  flow,
  line,
  type Pen,
  straight,
  stroke,
} from "../../renderer/paint";
import type { Boat, Plan } from "./plan";
import { type Inks, inksOf, type Scroll, wash } from "./scroll";

/** A small boat with someone in it: old, under a straw hat, with a rod if they fish. */
export function paintBoat(
  scroll: Scroll,
  [x, y]: Dot,
  size: number,
  kind: Boat,
  crew: Plan["crew"],
) {
  const { pen } = scroll;
  const inks = inksOf(scroll);
  apart(pen, [x, y, size], () => {
    if (kind === "covered") cover(pen, inks);
    if (kind === "sailing") sail(pen, inks);
    // Without a crew the boat stays empty; a crew other than "fisher" gets a pole instead of a
    // rod.
    if (crew) boatman(pen, inks, crew === "fisher");
    if (kind === "raft") raft(pen, inks);
    else
      curved(
        pen,
        inks[0],
      )`-1.05 -0.16, -0.6 0, 0 0.03, 0.6 0, 1.1 -0.2, 0.7 0.13, 0 0.17, -0.7 0.12`;
    // Its image in the water.
    for (const index of range(4)) {
      // Each line is lower and shorter: the first runs from -0.9 to 0.8, the fourth from -0.48 to
      // 0.14.
      const low = 0.24 + index * 0.08;
      stroke(
        pen,
        css(scroll.ink, 0.28),
        0.016,
      )`${index * 0.14 - 0.9} ${low}, ${0.8 - index * 0.22} ${low}`;
    }
  });
}

/** Canes side by side, their ends turned up. */
function raft(pen: Pen, [ink, paper]: Inks) {
  const canes = dots`-1.3 -0.12, -1 0.01, 0.9 0.01, 1.25 -0.16, 1.2 0.02, 0.9 0.1, -1 0.1, -1.28 0`;
  pen.fillStyle = ink;
  pen.fill(flow(canes, true));
  // Two lines of paper split the one dark shape into canes; their raised ends follow its outline.
  for (const low of [0.035, 0.065])
    stroke(pen, paper, 0.01)`-1.2 ${low - 0.06}, -0.9 ${low}, 0.9 ${low}, 1.18 ${low - 0.09}`;
}

/** A roof of mats over its middle. */
function cover(pen: Pen, inks: Inks) {
  wash(pen, flow(dots`-0.62 0.02, -0.52 -0.27, -0.2 -0.38, 0.12 -0.27, 0.22 0.02`), inks, 0.6);
  for (const index of range(5)) {
    const x = index * 0.15 - 0.5;
    // The ribs lean together towards the crest: feet from -0.5 to 0.1, tops only from about -0.39
    // to 0.02.
    line(pen, dots`${x} 0, ${x + 0.02} -0.24, ${x * 0.67 - 0.05} -0.36`, 0.02);
  }
}

function sail(pen: Pen, inks: Inks) {
  const cloth = dots`-0.12 -0.2, -0.16 -1.5, 0.1 -1.72, 0.5 -1.5, 0.62 -0.9, 0.58 -0.3`;
  wash(pen, flow(cloth, true), inks, 0.22);
  for (const index of range(6)) {
    // The right end starts 0.1 higher but climbs more slowly, so the lowest batten slants and the
    // sixth is level at -1.46.
    const [left, right] = [-0.36 - index * 0.22, -0.46 - index * 0.2];
    line(pen, dots`-0.14 ${left}, ${0.58 - index * 0.02} ${right}`, 0.02);
  }
  line(pen, dots`0 0, -0.02 -1.85`, 0.02);
}

function boatman(pen: Pen, inks: Inks, isFishing: boolean) {
  const robe = dots`0.42 0.02, 0.44 -0.2, 0.52 -0.34, 0.62 -0.32, 0.7 -0.16, 0.76 0.02`;
  wash(pen, flow(robe, true), inks, 0.5);
  straight(pen, inks[0])`0.38 -0.35, 0.53 -0.48, 0.57 -0.56, 0.62 -0.47, 0.78 -0.34`;
  // The pole reaches 0.28, below the hull, which is painted later and covers the part that crosses
  // it.
  if (!isFishing) return line(pen, dots`0.5 -0.3, 1 0.28`, 0.02);
  line(pen, dots`0.66 -0.14, 1.2 -0.51, 1.75 -0.66`, 0.014);
  // Must start where the rod ends, at 1.75 -0.66.
  line(pen, dots`1.75 -0.66, 1.76 0.12`, 0.006);
}
