/*
 * Sets out the layers of a landscape, each exported function painting one depth of it: far peaks,
 * the main mountains, the other bank, and the corner in front. All take the same scroll and plan,
 * and a shore that is the height of the waterline, with y growing downwards. As later paint covers
 * earlier paint, they have to be called from far to near. The plan's plants are shared out by
 * position: the first two belong to the near corner, the third to the other bank.
 */
import { range } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { paintBamboo } from "./bamboo";
import { paintBoat } from "./boats";
import { paintBridge, paintHouses, paintPavilion, paintTemple } from "./buildings";
import { paintCreature } from "./creatures";
import { paintFalls } from "./falls";
import { paintLotus } from "./lotus";
import { paintMist } from "./mist";
import { paintMassif, paintPeak } from "./mountains";
import { paintPeonies } from "./peonies";
import { paintPine } from "./pine";
import type { Building, Plan, Plant } from "./plan";
import type { Scroll } from "./scroll";
import { paintTree } from "./trees";

/** How steep mountains are, and how slim; those of limestone stand like pillars. */
const shapeOf = ({ has }: Plan) =>
  has("karst") ? { steep: 1.9, slim: 0.6 } : { steep: 1.25, slim: 1 };

/** Pale mountains on the other side of the water. */
export function paintFar(scroll: Scroll, plan: Plan, shore: number) {
  const { random, wide, high } = scroll;
  const { steep, slim } = shapeOf(plan);
  // The middles run from 0.08 to 0.92 of the width. Their steps of 0.21 are larger than the random
  // shift can close, so the peaks keep their order, and the ink deepens from 0.14 to 0.26 from
  // left to right.
  for (const index of range(5)) {
    const tall = high * random.between(0.2, 0.34);
    const x = wide * (0.08 + index * 0.21 + random.between(-0.06, 0.06));
    const top: Dot = [x, shore - tall * random.between(0.8, 1.1)];
    const far = { ink: 0.14 + 0.03 * index, mist: tall * 0.7, rock: 0.15, foot: shore + 0.02 };
    paintPeak(scroll, { top, reach: tall * 0.8 * slim, tall, steep: steep * 0.9, ...far });
  }
  paintMist(scroll, shore - 0.2, shore, 0.8);
}

export function paintMountains(scroll: Scroll, plan: Plan, shore: number) {
  const { random, wide } = scroll;
  const { steep, slim } = shapeOf(plan);
  const foot = shore + 0.02;
  // The height is a part of the shore, which keeps the summit on the sheet: with falls and a shore
  // at 0.6 it is 0.552 tall, and its top lies at 0.048.
  const tall = shore * (plan.has("falls") ? 0.92 : random.between(0.68, 0.84));
  const top: Dot = [wide * random.between(0.6, 0.74), shore - tall];
  const reach = Math.min(tall * 0.62, wide * 0.34) * slim;
  const main = { top, reach, tall, steep, ink: 0.72, mist: tall * 0.85, foot };
  if (plan.has("falls")) {
    const lip: Dot = [top[0] - reach * 0.2, top[1] + tall * 0.2];
    const broad = 0.24 * tall;
    // The falls are handed over as a function, so paintMassif settles when they are painted among
    // its own strokes.
    const paint = () => paintFalls(scroll, lip, shore, broad);
    paintMassif(
      scroll,
      { ...main, reach: reach * 1.5, ink: 0.95 },
      { on: lip[0], reach: broad, paint },
    );
  } else paintMassif(scroll, main);
  // At most 0.66 of the main mountain, so the one at the right edge stays lower than it.
  const low = tall * random.between(0.42, 0.66);
  const side = {
    top: [wide * random.between(0.92, 1), shore - low] as const,
    reach: low * 0.55 * slim,
  };
  paintMassif(scroll, { ...side, tall: low, steep, ink: 0.85, mist: low * 0.75, foot });
  paintMist(scroll, shore - 0.13, shore + 0.015);
}

/** The other bank with its trees and houses, and the boats before it. */
export function paintShore(scroll: Scroll, plan: Plan, shore: number) {
  const { wide, high, random } = scroll;
  const [first, ...others] = plan.buildings;
  // The first two plants are left to paintNear. Without a third the bank gets leafy trees, and a
  // second, smaller one is added below.
  const grove = plan.plants[2] ?? "leafy";
  const bank = wide - random.between(0.15, 0.2);
  const land = { steep: 2, ink: 0.9, mist: 0.1, foot: shore + 0.03 };
  paintPeak(scroll, { ...land, top: [bank + 0.07, shore - 0.03], reach: 0.22, tall: 0.05 });
  paintPlant(scroll, grove, [bank + 0.1, shore - 0.015], random.between(0.12, 0.16), -1);
  if (plan.plants.length < 3)
    paintPlant(scroll, grove, [bank - 0.08, shore + 0.008], random.between(0.09, 0.12), -1);
  // Buildings that words name are drawn larger than one that was filled in by the plan.
  if (first)
    paintBuilding(scroll, first, [bank + 0.01, shore - 0.008], plan.isSettled ? 0.058 : 0.038);
  if (plan.has("bridge")) {
    // A small islet carries the far end of the bridge, which is then painted between it and the
    // bank.
    paintPeak(scroll, { ...land, top: [bank - 0.34, shore + 0.012], reach: 0.06, tall: 0.03 });
    paintBridge(scroll, [bank - 0.215, shore + 0.03], 0.075);
  }
  for (const [index, name] of others.entries()) {
    const [x, y] = [wide * (0.52 - 0.14 * index), shore - 0.07 + 0.04 * index];
    const hill = { reach: 0.07, tall: 0.05, steep: 2, ink: 0.7, mist: 0.05, isJoined: true };
    paintPeak(scroll, { ...hill, top: [x, y - 0.004], foot: shore });
    paintBuilding(scroll, name, [x, y], 0.028);
  }
  for (const [index, name] of plan.boats.entries()) {
    // The first boat is the nearest and largest, and later ones move up towards the shore. With a
    // shore at 0.6 and a high of 1 they lie at 0.78, 0.716 and 0.652, with sizes of 0.048, 0.038
    // and 0.029.
    const y = shore + (high - shore) * (0.45 - 0.16 * index);
    const x = wide * (random.between(0.66, 0.78) - 0.16 * index);
    paintBoat(scroll, [x, y], 0.048 * (1 - 0.2 * index), name, index === 0 ? plan.crew : undefined);
  }
}

/**
 * A new kind of building needs its own line here, since a name that matches none paints nothing.
 */
function paintBuilding(scroll: Scroll, name: Building, at: Dot, size: number) {
  if (name === "pavilion") paintPavilion(scroll, at, size);
  if (name === "houses") paintHouses(scroll, at, size * 0.8);
  if (name === "temple") paintTemple(scroll, at, size, 2);
  if (name === "pagoda") paintTemple(scroll, at, size * 0.85, 5);
}

/**
 * What the first three tests leave over goes to paintTree, whose own type of names excludes those
 * three.
 */
function paintPlant(scroll: Scroll, name: Plant, at: Dot, tall: number, side: number) {
  if (name === "pine") paintPine(scroll, at, tall, side);
  else if (name === "bamboo") paintBamboo(scroll, at, tall);
  else if (name === "peonies") paintPeonies(scroll, at, tall, side);
  else paintTree(scroll, at, tall, name, side);
}

/** Rocks in the corner that one looks from, and what grows and stands there. */
export function paintNear(scroll: Scroll, plan: Plan, shore: number) {
  const { wide, high, random } = scroll;
  const [first, second] = plan.plants;
  const x = plan.isClose ? 0.22 * wide : 0.12;
  const rock = { steep: 1.5, ink: 1, mist: 0.3 };
  const size = plan.isClose
    ? 0.8 * Math.min(1, 1.25 * wide, 1.12 * high)
    : 0.56 * Math.min(1, wide, 1.12 * high);
  // On a narrow scroll it would hide a bridge, or what stands beside the other bank.
  const { buildings, boats } = plan;
  const isLow = wide < 1.2 && (plan.has("bridge") || buildings.length > 1 || boats.length > 1);
  // A low plant has to fit between the shore and the lower edge: with a high of 1.25 and a shore
  // at 0.8 it gets at most 0.37 before the random factor.
  const tall = (isLow ? Math.min(size, high - shore - 0.08) : size) * random.between(0.88, 1.04);
  paintMassif(scroll, { ...rock, top: [x, high - 0.15], reach: 0.17, tall: 0.2 });
  if (first) paintPlant(scroll, first, [x + 0.01, high - 0.06], tall, 1);
  // This second rock comes after the plant and covers its foot, so the plant seems to grow from
  // between the two.
  paintMassif(scroll, { ...rock, top: [x - 0.03, high - 0.085], reach: 0.16, tall: 0.16 });
  if (plan.lotus > 0) {
    const leaf = plan.isClose ? 0.34 * Math.max(1, high) : 0.2;
    paintLotus(scroll, wide * 0.62, leaf, plan.lotus);
  }
  // Cranes stand on the ground only in a close view; otherwise paintAir shows them flying, so they
  // aren't painted twice.
  for (const index of range(plan.isClose ? plan.cranes : 0)) {
    const at: Dot = [
      wide * (0.46 + (0.5 * (index + 0.5)) / plan.cranes),
      high - 0.1 - 0.04 * (index % 2),
    ];
    paintCreature("crane", scroll, at, 0.24 - 0.03 * index, index % 2 === 0 ? 1 : -1);
  }
  if (plan.has("peaches")) paintCreature("peaches", scroll, [wide * 0.66, high - 0.11], 0.19);
  // The right corner exists only for a second plant. What is to be painted in any case belongs
  // above this line.
  if (!second) return;
  paintPeak(scroll, { ...rock, top: [wide - 0.04, high - 0.06], reach: 0.16, tall: 0.1 });
  paintPlant(scroll, second, [wide - 0.08, high - 0.015], (high - shore) * 0.75, -1);
  paintPeak(scroll, { ...rock, top: [wide - 0.1, high - 0.03], reach: 0.1, tall: 0.1 });
}
