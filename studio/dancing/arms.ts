import { divide } from "../photos/divide";
import { between, distance } from "../photos/joints";
import { canvasOf, masked, maskOf, sharesOf } from "../photos/mask";
import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import type { Arm, Dancer } from "./dancers";
import { around, type Bearing, bendOf, besideBone, plus } from "./rig";
import { createSkin } from "./skin";

/** An elbow bends over so much of the forearm to both sides: it is round, and so is what it bends. */
const ELBOW = 0.3;

/** Arms that swing are taken off so far below the shoulder. */
const SHOULDER = 0.25;

/** Takes off arms that hang free, and only their lower halves if those are lifted: upper ones stay before the body. */
export function withoutArms(dancer: Dancer) {
  const { photo, picture, arms, neck, hips, face, unit, ground, lifts } = dancer;
  if (arms.length === 0) return { body: picture, lifted: [] };
  const { width } = photo;
  const trunkLine = ({ side, joints: [shoulder] }: Arm): Dot[] => [
    plus(between(neck, shoulder, 0.75), [0, 0.9 * unit]),
    [hips[0] + side * 0.9 * unit, hips[1]],
    [hips[0] + side * 0.6 * unit, ground],
  ];
  const rest = sharesOf(picture, photo);
  const [, ...covers] = divide(photo, rest, [
    { lines: [[face, neck, hips], ...arms.map(trunkLine)], wide: unit / 6 },
    ...arms.map(({ joints: [shoulder, elbow, wrist] }) => ({
      lines: [[between(shoulder, elbow, 0.2), elbow, between(elbow, wrist, 1.8)]],
      wide: unit / 5,
    })),
  ]);
  const placeOf = (dot: number): Dot => [dot % width, Math.floor(dot / width)];
  const lifted = arms.map((arm, at) => {
    const cover = covers[at]!;
    const [shoulder, elbow, wrist] = arm.joints;
    const along = lifts ? besideBone(elbow, wrist) : besideBone(shoulder, elbow);
    const start = lifts ? -ELBOW : SHOULDER;
    const own = cover.map((share, dot) => {
      if (share === 0) return 0;
      const [part] = along(placeOf(dot));
      // Both have a little of the arm above the elbow, where they still move alike.
      rest[dot]! -= share * smooth(start + 0.1, start + 0.2, part);
      return 255 * smooth(0.3, 0.9, share) * smooth(start - 0.05, start + 0.05, part);
    });
    return { arm, picture: masked(picture, maskOf(own, width)) };
  });
  return { body: masked(picture, canvasOf(rest, photo)), lifted };
}

/** So far a raised arm goes out from the body, as a whole: no elbow bends outwards. Where the other stays, less. */
const OUT = 0.45,
  LITTLE = 0.25;

/** Where some dots of an arm are that is raised beside the body. */
export function createSwing(dancer: Dancer, arm: Arm, dots: readonly Dot[]) {
  const [shoulder, elbow] = arm.joints;
  const move = createSkin(dancer, [shoulder, ...dots]);
  const out = dancer.arms.length > 1 ? OUT : LITTLE;
  const upper = besideBone(shoulder, elbow);
  const shares = dots.map((dot) => smooth(SHOULDER - 0.1, 0.8, upper(dot)[0]));
  return (bearing: Bearing, before?: Bearing): Dot[] => {
    const [root, ...moved] = move(bearing, before) as [Dot, ...Dot[]];
    const raised = -arm.side * bearing.raised[arm.side < 0 ? 0 : 1]!;
    return moved.map((dot, at) => around(root, out * raised * shares[at]!, dot));
  };
}

/** Where the fingers of an arm end. */
export const fingersOf = ({ joints: [, elbow, wrist] }: Arm): Dot => between(elbow, wrist, 1.5);

/** A forearm that points to the viewer is at least so long. */
const SHORTEST = 0.55;

/** Where some dots of a forearm are when somebody moves. Before the body it gets shorter, so that both hands meet. */
export function createArm(dancer: Dancer, arm: Arm, dots: readonly Dot[]) {
  const [, elbow, wrist] = arm.joints;
  const start = between(elbow, wrist, -ELBOW);
  const move = createSkin(dancer, [start, elbow, [dancer.neck[0], elbow[1]]]);
  const along = besideBone(elbow, wrist);
  const places = dots.map(along);
  const [fingers] = along(fingersOf(arm));
  const length = distance(elbow, wrist);
  return (bearing: Bearing): Dot[] => {
    const [from, to, middle] = move(bearing) as [Dot, Dot, Dot];
    const bend = bendOf(arm, bearing);
    const upper = Math.atan2(to[1] - from[1], to[0] - from[0]);
    /** So far along the arm, and beside it. */
    const placeOf = (part: number, aside: number): Dot => {
      const bent = Math.max(0, Math.min(2 * ELBOW, part + ELBOW));
      const angle = (bend * bent) / (2 * ELBOW);
      // On its way round, the middle of the arm follows a part of a circle.
      const chord = angle === 0 ? bent : (bent * Math.sin(angle / 2)) / (angle / 2);
      const round = plus(
        from,
        [Math.cos(upper + angle / 2), Math.sin(upper + angle / 2)],
        chord * length,
      );
      const [across, down] = [Math.cos(upper + angle), Math.sin(upper + angle)];
      const beyond = (part + ELBOW - bent) * length;
      return plus(plus(round, [across, down], beyond), [-down, across], aside);
    };
    const [hand] = placeOf(fingers, 0);
    const reach = (middle[0] - to[0]) / (hand - to[0]);
    const less = reach > 0 && reach < 1 ? Math.max(SHORTEST, reach) : 1;
    return places.map(([part, aside]) =>
      placeOf(part > ELBOW ? ELBOW + (part - ELBOW) * less : part, aside),
    );
  };
}
