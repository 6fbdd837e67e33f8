/*
 * Grows a tree by recursion and then dresses it. Each call of fork paints one branch, adds places
 * for foliage to a list that the whole tree shares, and calls itself for thinner branches. Only
 * when the wood is finished does paintTree go through that list, so leaves and blossoms lie over
 * the branches. The name of the tree settles its bend, its colours, and whether its foliage hangs
 * in strands or is dabbed on.
 */
import { type Colour, css, hex, mix } from "../../renderer/colour";
import { dots, range } from "../../renderer/curves";
import { type Dot, oval } from "../../renderer/paint";
import type { Plant } from "./plan";
import { beside, brush, type Scroll, wayThrough } from "./scroll";

type TreeName = Exclude<Plant, "pine" | "bamboo" | "peonies">;

/**
 * A leafy tree has no entry, and dab then mixes its colours from the ink and the green of the
 * scroll.
 */
const leaves: Partial<Record<TreeName, readonly Colour[]>> = {
  autumn: [hex("#a83a1e"), hex("#c8632a"), hex("#7c2a1a")],
  cherry: [hex("#e39aa4"), hex("#d27484"), hex("#f3c8cc")],
  plum: [hex("#b3202c"), hex("#cf3f46"), hex("#8f1822")],
};

/** A tree with forked branches; its leaves are dots of the brush, those of a willow hang down. */
export function paintTree(scroll: Scroll, at: Dot, tall: number, name: TreeName, side = 1) {
  const tips: Dot[] = [];
  const isBent = name === "plum";
  fork(
    scroll,
    {
      at,
      long: tall * 0.36,
      turn: -Math.PI / 2 + side * (isBent ? 0.5 : 0.2),
      broad: tall * 0.06,
      level: 0,
      deepest: tall > 0.3 ? 6 : 4,
      isBent,
    },
    tips,
  );
  if (name === "willows") for (const tip of tips) hang(scroll, tip, tall);
  else for (const tip of tips) dab(scroll, tip, tall, name);
}

interface Branch {
  /** How often it forks. */
  deepest: number;
  at: Dot;
  long: number;
  /**
   * An angle in radians: 0 points right, and -Math.PI / 2 straight up.
   */
  turn: number;
  broad: number;
  level: number;
  isBent: boolean;
}

/**
 * The recursion ends only where level equals deepest, so deepest has to be a whole number that
 * isn't below the first level.
 */
function fork(scroll: Scroll, branch: Branch, tips: Dot[]) {
  const { random, paper } = scroll;
  const {
    at: [x, y],
    long,
    turn,
    broad,
    level,
    deepest,
    isBent,
  } = branch;
  const bend = random.between(-0.35, 0.35) * (isBent ? 1.8 : 1);
  const middle: Dot = [
    x + Math.cos(turn + bend) * long * 0.5,
    y + Math.sin(turn + bend) * long * 0.5,
  ];
  const end: Dot = [x + Math.cos(turn) * long, y + Math.sin(turn) * long];
  const stroke: Dot[] = [[x, y], middle, end];
  // A branch thins to 0.65 of its breadth, and the next starts at 0.62 of it, so the joint hardly
  // shows.
  brush(scroll, stroke, broad, { press: (part) => 1 - 0.35 * part });
  // Where the brush was dry the paper shows.
  const way = wayThrough(stroke);
  // Thin twigs get no streaks. With tall 0.5 the breadths are 0.03, 0.019, 0.012 and 0.007, so
  // streaks stop after the third level.
  for (const aside of broad > 0.008 ? [-0.22, -0.05, 0.16] : []) {
    const from = random.between(0, 0.5);
    const streak = range(4).map((step) => beside(way, from + step * 0.14, aside * broad));
    brush(scroll, streak, broad * 0.1, { colour: paper, dark: 0.35 });
  }
  // The middle of the trunk is left out, so no leaves grow on it.
  if (level > 0) tips.push(middle);
  if (level === deepest) {
    tips.push(end);
    return;
  }
  // The trunk forks in three, later branches in two. The nearly straight one at -0.1 starts from
  // the end and carries the trunk on; the others may also leave from the middle.
  for (const way of level === 0 ? [-0.75, -0.1, 0.6] : [-0.45, 0.5])
    fork(
      scroll,
      {
        ...branch,
        at: way === -0.1 || random.chance(0.6) ? end : middle,
        long: long * random.between(0.6, 0.82),
        turn: turn + way * random.between(0.7, 1.4),
        broad: broad * 0.62,
        level: level + 1,
      },
      tips,
    );
}

function dab(scroll: Scroll, [x, y]: Dot, tall: number, name: TreeName) {
  const { pen, random, ink, pigments } = scroll;
  const [green] = pigments;
  const isLeafy = name === "leafy" || name === "autumn";
  const reach = tall * (isLeafy ? 0.085 : 0.05);
  // The fixed part keeps dots visible on small trees: tall 0.1 gives 0.0025, tall 0.5 gives
  // 0.0061.
  const size = 0.0016 + 0.009 * tall;
  // Half of the picks for a plum are 0, which leaves many of its twigs bare.
  for (const _ of range(isLeafy ? 16 : name === "plum" ? random.pick([0, 0, 1, 2]) : 5)) {
    const turn = random.between(0, 7);
    const away = reach * Math.sqrt(random.next());
    const place: Dot = [x + Math.cos(turn) * away, y + Math.sin(turn) * away * 0.7];
    const colour = random.pick(leaves[name] ?? [ink, mix(ink, green, 0.5), green]);
    if (!isLeafy) blossom(scroll, place, size * random.between(0.9, 1.3), colour);
    else {
      pen.fillStyle = css(colour, random.between(0.45, 0.9));
      oval(pen, ...place, size * random.between(0.7, 1.4), size * 0.6, random.between(-0.5, 0.5));
    }
  }
}

function blossom({ pen, random, ink }: Scroll, [x, y]: Dot, size: number, colour: Colour) {
  const turned = random.next();
  pen.fillStyle = css(colour, random.between(0.6, 0.95));
  for (const petal of range(5)) {
    const turn = turned + (petal / 5) * Math.PI * 2;
    oval(
      pen,
      x + Math.cos(turn) * size,
      y + Math.sin(turn) * size * 0.85,
      size * 0.72,
      size * 0.62,
    );
  }
  pen.fillStyle = css(ink, 0.7);
  oval(pen, x, y, size * 0.22, size * 0.22);
}

const willow = hex("#5d7a4a");

function hang(scroll: Scroll, [x, y]: Dot, tall: number) {
  const { random, ink } = scroll;
  for (const _ of range(2)) {
    const long = tall * random.between(0.25, 0.55);
    const sway = random.between(-0.04, 0.07) * tall;
    // Most of the sway happens in the first fifth of the strand, which then falls almost straight.
    const stroke = dots`${x} ${y}, ${x + sway * 0.7} ${y + long * 0.2}, ${x + sway} ${y + long}`;
    const colour = mix(willow, ink, random.between(0.1, 0.6));
    brush(scroll, stroke, 0.0016, { dark: 0.7, colour });
    const way = wayThrough(stroke);
    for (const index of range(14)) {
      // Leaves run from 0.2 to 0.94 of the strand and change sides at each step. Their size is
      // fixed, whatever the height of the tree.
      const [at, low] = way(0.2 + index * 0.057);
      const to = index % 2 === 0 ? 1 : -1;
      brush(
        scroll,
        dots`${at} ${low}, ${at + to * 0.003} ${low + 0.005}, ${at + to * 0.004} ${low + 0.011}`,
        0.0024,
        { dark: 0.7, colour },
      );
    }
  }
}
