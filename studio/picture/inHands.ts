import type { Build, Pose, Sides } from "../figures/body";
import { grasp } from "../figures/limbs";
import { hex } from "../renderer/colour";
import { vecs } from "../renderer/curves";
import { form, type Material, type Part, tube } from "../renderer/sculpt";
import {
  about,
  add,
  between,
  cross,
  grow,
  less,
  moved,
  type Place,
  placed,
  put,
  setAt,
  stretched,
  turned,
  unit,
  type Vec,
  within,
} from "../renderer/space";
import { type Grip, holdOf, pointsOf, reachOf } from "../things/holding";
import { white } from "../things/making";
import type { ThingName } from "../things/things";

/** Hands hold a thing at this height, in its own measure. */
const GRIP = -0.62;

interface Held {
  grip: Grip;
  at(hands: Sides): Part[];
}

/** A thing that someone has, wherever their hands are; not what stands on a table. */
export function inHands(
  name: ThingName,
  made: Part[],
  own: Partial<Pose>,
  build: Build,
  skin: Material,
): Held | undefined {
  const { grip: usual, size: full } = holdOf(name);
  // Children have small brooms.
  const size = usual === "long" ? (full * build.soleY) / 10 : full;
  // What stands on the ground is lifted by who fights with it.
  const isRaised = usual === "long" && (own.hands?.[1][1] ?? 0) < 0;
  const grip = usual === "top" ? usual : (own.grip ?? (isRaised ? "rod" : usual));
  if (name === "umbrella" || /[🪁🎈]/u.test(name)) return { grip: "fist", at: aloft(name, made) };
  const way = usual === "drag" ? usual : grip;
  const use = /back|long/.test(way) && (usual === "back" || !own.grip) ? undefined : uses[way];
  if (use) return { grip: way, at: (hands) => use(made, hands, { ...build, size, skin }) };
  if (/flute|[🎷🎺🪈]/u.test(name))
    return { grip, at: () => placed(made, atLips(name, made, size, own)) };
  const hold = holding[grip];
  if (!hold) return undefined;
  const [anchor, offset, up, turn] = hold;
  const low = own.hips?.move ?? [0, 0, 0];
  // Hands are as large around a leash as around a pen.
  const [wide, deep] = girth(made).map((half) =>
    /rod|long/.test(grip) ? 0.2 : (half * size) / HAND,
  ) as [number, number];
  const fingers = isGrasped(grip) ? grasp(wide, deep, skin) : [];
  // Whoever has two wheels walks beside them; of all else the near end is at their hands.
  const before: Vec = /[🚲🛵🛴🏍]/u.test(name)
    ? [1.1, 0, 1.4]
    : [0, 0, 2 - size * reachOf(made).left];
  // Whoever sits there has their feet before them.
  const far: Vec = [0, 0, grip === "ground" && own.on === "seat" ? 1.8 : 0];
  return {
    grip,
    at(hands) {
      const place = moved(
        ...add(anchors[anchor](hands, build, low), grip === "push" ? before : add(offset, far)),
      );
      // What stands on the ground is held further up.
      const hand = grip === "long" ? moved(...add(hands[1], [offset[0], 0, offset[2]])) : place;
      return [
        ...placed(made, within(place, within(turned(...turn, size), moved(0, up)))),
        ...placed(fingers, within(hand, turned(...turn, HAND))),
      ];
    },
  };
}

/** Whether fingers close around it. */
export const isGrasped = (grip = "") => /fist|hang|lips|ear|rod|long/.test(grip);

/** How large fingers are. */
const HAND = 0.42;

/** Where those are of a hand before the body, from the wrist. */
const FINGERS: Vec = [0, 0.06, 0.38];

/** A thing with whoever uses it, wherever their hands are. */
type Use = (
  thing: readonly Part[],
  hands: Sides,
  user: Build & { size: number; skin: Material },
) => Part[];

/** Its foot there, and its top in the direction of a point. */
function leaning(foot: Vec, toward: Vec, size: number): Place {
  const down = unit(less(foot, toward));
  const aside = unit(cross(down, [0, 0, 1]));
  const ahead = cross(aside, down);
  const [[ax, ay, az], [bx, by, bz], [cx, cy, cz]] = [aside, down, ahead];
  return within([ax, bx, cx, ay, by, cy, az, bz, cz, ...foot], turned(0, 0, 0, size));
}

/** What no single point of a hand holds. */
const uses: Partial<Record<Grip, Use>> = {
  /** Both hands are on it, and its foot is on the ground. */
  long(thing, hands, { soleY, skin }) {
    const [high, low] = [add(hands[0], FINGERS), add(hands[1], FINGERS)];
    const foot = between(high, low, (soleY - high[1]) / Math.max(0.5, low[1] - high[1]));
    const up = less(high, foot);
    const size = (Math.hypot(...up) + 0.5) / -reachOf(thing).top;
    const fingers = grasp(0.2, 0.2, skin);
    return [
      ...placed(thing, leaning(foot, high, size)),
      ...[high, low].flatMap((hand) => placed(fingers, leaning(hand, add(hand, up), HAND))),
    ];
  },

  /** On the one at the left: what is long goes from a hand over it, all else lies there. */
  shoulder(thing, [hand], { shoulderX, shoulderY, soleY, size }) {
    const { left, top } = reachOf(thing);
    const shoulder: Vec = [-0.8 * shoulderX, shoulderY - 0.35, 0];
    if (hand[1] < shoulderY + 0.4)
      return placed(thing, setAt(add(shoulder, [left * size, 0, 0.2]), 0, 0, 0, size));
    const long = 0.7 * soleY;
    const end = add(hand, FINGERS);
    const foot = add(end, grow(unit(less(shoulder, end)), 0.85 * long));
    return placed(thing, leaning(foot, end, long / -top));
  },

  /** From closed fingers, by its handle. */
  hang(thing, [, hand], { size, skin }) {
    const fingers = add(hand, FINGERS);
    const foot = add(fingers, [0, -0.12 - reachOf(thing).top * size, 0]);
    return [
      ...placed(thing, setAt(foot, 0.1, 0, 0, size)),
      ...placed(grasp(0.2, 0.2, skin), setAt(fingers, 0, 0, Math.PI / 2, HAND)),
    ];
  },

  /** A ball lies on a hand that is raised, and is below one that isn't. */
  palm(thing, [, hand], { shoulderY, size }) {
    const low = 0.3 - reachOf(thing).top * size;
    const foot: Vec = hand[1] < shoulderY ? [0.1, -0.35, 0.1] : [0, low, 0.4];
    return placed(thing, setAt(add(hand, foot), 0, 0, 0, size));
  },

  /** An instrument behind someone, its neck above a shoulder, on a strap across their chest. */
  back(thing, _, { shoulderY, waistY, broad, size }) {
    const tall = waistY - shoulderY;
    const strap = vecs`-0.85 -0.05 -0.3, -0.8 0 0.3, -0.3 0.5 0.84, 0.35 1 0.76, 0.95 1.35 0.2`.map(
      ([x, y, z]): Vec => [x * broad, shoulderY + y * tall, z * (0.3 + 0.7 * broad)],
    );
    const high = shoulderY + tall * 1.55;
    return [
      ...placed(thing, setAt([0, high, -1], 0, 0, 0, Math.max(1.4, size) * (tall / 1.75))),
      form(tube(strap, 0.13, { flat: 0.3 }), { colour: hex("#3a2418"), gloss: 0.3 }),
    ];
  },

  /** On the ground beside them, its handle drawn out as far as the hand at the left. */
  drag(thing, [one, other], { soleY }) {
    const [x, y, z] = one[0] < other[0] ? one : other;
    const [size, grip] = [0.15 * soleY, y + 0.45];
    const top = soleY + 0.9 * size * reachOf(thing).top;
    const bar = vecs`${x - 0.4} ${top} ${z}, ${x - 0.4} ${grip} ${z}, ${x + 0.4} ${grip} ${z}, ${x + 0.4} ${top} ${z}`;
    return [
      ...placed(thing, setAt([x, soleY, z], 0.2, 0, 0, size)),
      form(tube(bar, 0.07, { rows: 40 }), { colour: hex("#8a9098"), gloss: 0.6 }),
    ];
  },

  /** On ropes at both ends of a pole that lies on a shoulder. */
  yoke(thing, _, { shoulderX, shoulderY, soleY }) {
    const size = 0.09 * soleY;
    const [x, y, low, far] = [-0.75 * shoulderX, shoulderY - 0.3, soleY - 1.2, 0.36 * soleY];
    const bamboo = { colour: hex("#a9803f"), gloss: 0.3 };
    const { left, right, top } = reachOf(thing);
    const ends = [-far, far].flatMap((z) => [
      ...placed(thing, setAt([x, low, z], Math.PI / 2, 0, 0, size)),
      ...[left, right].map((side) => {
        const rope = vecs`${x} ${y + 0.3} ${z}, ${x} ${low + 0.8 * top * size} ${z + 0.95 * side * size}`;
        return form(tube(rope, 0.035), bamboo);
      }),
    ]);
    const pole = vecs`${x} ${y + 0.35} ${-far - 0.3}, ${x} ${y} 0, ${x} ${y + 0.35} ${far + 0.3}`;
    return [...ends, form(tube(pole, 0.1), bamboo)];
  },

  /** Around whoever jumps over it. */
  rope(thing, [[left], [right, y, z]], { soleY }) {
    const size = stretched((right - left) / 2, soleY - y + 0.6, 1);
    return placed(thing, within(moved((left + right) / 2, y, z), size));
  },
};

/** What a thing in use is close to. */
const anchors = {
  right: ([, hand]) => hand,
  middle: ([left, right]) => between(left, right, 0.5),
  below: ([, [x, , z]], { soleY }) => [x, soleY, z],
  floor: (_, { soleY }) => [0, soleY, 0],
  shoulder: (_, { shoulderY }, low) => add(low, [0, shoulderY, 0]),
  waist: (_, { waistY }, low) => add(low, [0, waistY, 0]),
} satisfies Record<string, (hands: Sides, build: Build, low: Vec) => Vec>;

/** How far from there its foot is, and how much further up for its size; then how it is turned. */
type Holding = readonly [anchor: keyof typeof anchors, offset: Vec, up: number, turn: Vec];

// biome-ignore format: one way of holding a line
const holding: Partial<Record<Grip, Holding>> = {
  fist: ["right", [-0.12, 0.03, 0.42], -GRIP, [0.1, 0, -0.06]],
  lips: ["right", [-0.12, 0.03, 0.35], -GRIP, [0.1, 0, -1.1]],
  ear: ["right", [-0.12, 0.03, 0.3], -GRIP, [1.3, 0, 0.2]],
  top: ["right", [-0.12, 0.03, 0.42], 1.9, [0.1, 0, 2.3]],
  both: ["middle", [0, 0.1, 0.6], 0.3, [0, 0, 0]],
  open: ["middle", [0, 0.25, 0.7], 0, [0, 0.9, 0]],
  tip: ["right", [0, 0.45, 0.2], 2.1, [1.57, 0, -0.5]],
  lap: ["waist", [0.65, 1.2, 1.5], 0, [0, 0, 0.05]],
  mouth: ["right", [-0.1, 0, 0.35], 1.4, [0, 0, 0]],
  blade: ["right", [0, 0.2, 0.2], 0, [0, 0.1, 0.5]],
  rod: ["right", [-0.12, 0.03, 0.42], 0, [0, 0, 0.95]],
  oar: ["middle", [-2.98, 2.36, 0.4], 0, [0, 0, 0.9]],
  long: ["below", [-0.1, -0.1, 0.35], 0, [0, 0, 0.03]],
  foot: ["floor", [0.35, -1.5, 3.5], 0, [0, 0, 0]],
  ground: ["floor", [0, 0, 2.3], 0, [0, 0, 0]],
  push: ["floor", [0, 0, 0], 0, [-Math.PI / 2, 0, 0]],
  strap: ["waist", [0.1, 0.2, 1.15], 1.45, [0.1, 0, 0.1]],
  back: ["shoulder", [0, 0, -1.1], 2.6, [Math.PI, 0, 0]],
  neck: ["shoulder", [0, -0.5, 0.66], 1.9, [0, 0.3, 0]],
  chin: ["shoulder", [1.25, 0, 1.3], 1.1, [0, 0, 0.25]],
};

/** An instrument that is blown, from the lips down to the right. */
function atLips(name: ThingName, made: readonly Part[], size: number, own: Partial<Pose>): Place {
  // The bell of a trumpet is where others have their mouthpiece. It comes towards the viewer.
  const turn =
    name === "toy 🎺"
      ? turned(0.6, 0, Math.PI, size)
      : turned(-0.4, 0, name === "flute" ? 0.8 : 0, size);
  const mouthpiece = pointsOf(made, turn).reduce((one, other) =>
    other[0] + other[1] < one[0] + one[1] ? other : one,
  );
  const { head = [0, 0, 0], hips } = own;
  const lips = put(about([0, 0.85, -0.15], turned(...head)), [0.03, 0.68, 1]);
  return within(moved(...less(add(lips, hips?.move ?? [0, 0, 0]), mouthpiece)), turn);
}

/** Whoever holds an umbrella stands below it; kites and balloons fly. */
function aloft(name: ThingName, made: Part[]) {
  const isFlying = name !== "umbrella";
  const isKite = name.endsWith("🪁");
  const line = isKite ? [form(tube([[0, 0, 0], KITE], 0.025), { colour: white })] : [];
  const over = isKite
    ? moved(...KITE)
    : isFlying
      ? moved(0.7, -0.4, -0.4)
      : setAt([0.6, 0, 0.42], 0.1, 0, 0, 2.1);
  // Its shadow would lie on their face.
  const parts = placed(made, over).map((part) => ({
    ...part,
    around: !isFlying,
  }));
  // A balloon is beside their head, whichever hand has it.
  return ([, [x, y, z]]: Sides) =>
    placed([...parts, ...line], moved(isFlying && !isKite && x < 0 ? x - 1.4 : x, y, z));
}
/** How far a kite is from the hand that holds its line. */
const KITE: Vec = [1.6, -2.6, -1];

/** Half the width and half the depth of a thing where it is held. */
function girth(thing: readonly Part[]): readonly [number, number] {
  const { left, right, front } = reachOf(thing, (y) => Math.abs(y - GRIP) <= 0.4);
  // A cup has its handle on one side.
  return [Math.max(0.1, Math.min(right, -left)), Math.max(0.1, front)];
}
