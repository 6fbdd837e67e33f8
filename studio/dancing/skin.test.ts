import type { Dot } from "../renderer/paint";
import { movements } from "./movements";
import { type Chain, type Joints, long, takeOver, way } from "./rig";
import { createSkin } from "./skin";

/** Stands with hanging arms. */
// biome-ignore format: one limb a line
const joints: Joints = {
  face: [500, 100],
  size: 50,
  neck: [500, 250],
  waist: [500, 500],
  arms: [
    [[410, 250], [390, 400], [380, 530]],
    [[590, 250], [610, 400], [620, 530]],
  ],
  hidden: [false, false],
  legs: [
    [[455, 500], [450, 700], [445, 900]],
    [[545, 500], [550, 700], [555, 900]],
  ],
  unit: 90,
};

const none = [false, false];
const lengths = ([one, two, three]: readonly Dot[]) =>
  [long(way(one!, two!)), long(way(two!, three!))] as const;

test.each(Object.entries(movements))(
  "%s moves both arms, and all limbs keep their length",
  (_, { beats, pose }) => {
    const poses = Array.from({ length: beats * 4 }, (_, at) => pose(at / 4));
    const follow = (limb: Chain, held: { arms: boolean[]; legs: boolean[] }) => {
      const move = createSkin(joints, { ...held, isLimb: true }, limb);
      return poses.map((pose) => {
        const bearing = takeOver(joints, pose, [true, true]);
        const moved = move(bearing, bearing);
        lengths(moved).forEach((far, bone) => {
          expect(far / lengths(limb)[bone]!).toBeCloseTo(1, 1);
        });
        return moved[2]!;
      });
    };
    for (const side of [0, 1]) {
      const own = none.map((_, at) => at === side);
      const hands = follow(joints.arms[side]!, { arms: own, legs: none }).map(([, y]) => y);
      expect(Math.max(...hands) - Math.min(...hands)).toBeGreaterThan(joints.unit / 2);
      const feet = follow(joints.legs[side]!, { arms: none, legs: own }).map(([, y]) => y);
      expect(Math.max(...feet)).toBeLessThan(joints.legs[side]![2][1] + joints.unit / 2);
    }
  },
);
