import { createCanvas } from "@napi-rs/canvas";
import { range } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { createArm } from "./arms";
import type { Arm, Dancer } from "./dancers";
import { createBearings, rhythms } from "./groove";
import { movements } from "./movements";
import { long, way } from "./rig";
import { createSkin } from "./skin";

const photo = createCanvas(800, 1000);

/** Stands on the photo with hanging arms. */
const standing: Dancer = {
  photo,
  picture: photo,
  reach: { left: 250, right: 550, top: 60, foot: 960 },
  face: [400, 130],
  size: 42,
  neck: [400, 245],
  hips: [400, 500],
  shoulders: [
    [330, 245],
    [470, 245],
  ],
  ground: 960,
  unit: 80,
  stands: true,
  arms: [],
  legs: [],
  isCutAside: false,
};

/** The same from near: the photo ends above the hips. */
const near: Dancer = {
  ...standing,
  reach: { left: 0, right: 800, top: 60, foot: 1000 },
  face: [330, 330],
  size: 105,
  neck: [330, 610],
  hips: [330, 1260],
  shoulders: [
    [155, 610],
    [505, 610],
  ],
  ground: 2300,
  unit: 196,
};

/** From so near that the photo cuts off their hair. */
const close: Dancer = { ...near, reach: { ...near.reach, top: 0 }, face: [400, 330] };

/** So far the places are apart at which it is seen how a photo is drawn out. */
const SIDE = 28;
const cases = Object.entries(movements).flatMap(([name, movement]) => [
  { name, who: "someone who stands", dancer: standing, movement },
  { name, who: "someone seen from near", dancer: near, movement },
  { name, who: "someone whose hair is cut off", dancer: close, movement },
]);

test.each(cases)("$name moves $who as a whole", ({ dancer, movement }) => {
  const { beats } = movement;
  const { left, right, top, foot } = dancer.reach;
  const columns = Math.floor((right - left) / SIDE),
    rows = Math.floor((foot - top) / SIDE);
  const dots = range(columns * rows).map(
    (at): Dot => [left + SIDE * (at % columns), top + SIDE * Math.floor(at / columns)],
  );
  const move = createSkin(dancer, [...dots, dancer.face, [dancer.hips[0], foot]]);
  // The chorus is danced the most strongly.
  const moments = rhythms.flatMap((_, seed) => {
    const bearingAt = createBearings(movement, seed);
    return range(2 * beats).map((at) => move(bearingAt(8 + at / 2), bearingAt(7.84 + at / 2)));
  });
  for (const moved of moments) {
    const stretches = dots.flatMap((_, at) => {
      const beside = (at + 1) % columns > 0 ? [at + 1] : [];
      const below = at + columns < dots.length ? [at + columns] : [];
      return [...beside, ...below].map((next) => long(way(moved[at]!, moved[next]!)) / SIDE);
    });
    expect(Math.max(...stretches)).toBeLessThan(1.5);
    expect(Math.min(...stretches)).toBeGreaterThan(0.55);
  }
  const faces = moments.map((moved) => moved.at(-2)!);
  const far = Math.max(...faces.map((face) => long(way(faces[0]!, face))));
  expect(far).toBeGreaterThan(0.25 * dancer.size);
  // No photo ends below its upper edge.
  if (top === 0)
    for (const moved of moments) expect(moved[columns >> 1]![1]).toBeLessThan(0.06 * foot);
  // Feet stay on the ground unless they jump, and no photo ends above its edge.
  const feet = moments.map((moved) => moved.at(-1)![1]);
  if (dancer !== standing) expect(Math.min(...feet)).toBeGreaterThan(foot - 1);
  else expect(Math.max(...feet)).toBeLessThan(foot + 1);
});

test("a hand that hangs free comes before the body, and hardly leaves it; its forearm stays at the elbow", () => {
  const arm: Arm = {
    side: 1,
    joints: [
      [470, 245],
      [500, 380],
      [510, 500],
    ],
  };
  const [, elbow, wrist] = arm.joints;
  const dancer = { ...standing, arms: [arm] };
  const move = createArm(dancer, arm, [elbow, wrist]);
  const rootOf = createSkin(dancer, [elbow]);
  const bearingAt = createBearings(movements.yangge, 1);
  const asides = range(16).map((at) => {
    const bearing = bearingAt(at / 2);
    const [root, hand] = move(bearing);
    // An elbow is round: it lies a little inside of where the arm would fold sharply.
    expect(long(way(root!, rootOf(bearing)[0]!))).toBeLessThan(0.2 * long(way(elbow, wrist)));
    return hand![0] - root![0];
  });
  expect(Math.min(...asides)).toBeLessThan(-50);
  expect(Math.max(...asides)).toBeLessThan(100);
});

test("who stands with their legs apart steps with one foot after the other", () => {
  const legs = [355, 445].map((x) => ({ knee: [x, 720] as const, ankle: [x, 930] as const }));
  const feet = legs.map(({ ankle }) => ankle);
  const move = createSkin({ ...standing, legs }, feet);
  const bearingAt = createBearings(movements.march, 0);
  const lifts = range(32).map((at) =>
    move(bearingAt(at / 4)).map(([, y], side) => feet[side]![1] - y),
  );
  for (const side of [0, 1])
    expect(lifts.some((lift) => lift[side]! > 10 && lift[1 - side]! < 5)).toBe(true);
});
