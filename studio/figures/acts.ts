import { vecs } from "../renderer/curves";
import { type Pose, same, sides, standing } from "./body";

/** How far the hips sink of someone who sits down. */
const SEAT = 2.6;

interface Act extends Omit<Partial<Pose>, "hips" | "hands"> {
  /** How far the hips sink, and how far they go forward. */
  sink?: readonly [down: number, ahead?: number];
  /** How far they lean forward. */
  lean?: number;
  /** How far they are turned to the side that suits the picture, or only look there. */
  aside?: number;
  look?: number;
}

/** How someone holds themselves who does that, what they need for it, and where what they use is. */
const act =
  (hands: Pose["hands"], { sink = [0], lean = 0, aside, look = 0.5, ...more }: Act = {}) =>
  (turn: number): Pose => {
    const [yaw, pitch, roll] = more.head ?? [0, 0.03, 0];
    const facing = more.facing ?? (aside && (turn < 0 ? aside : -aside));
    const way = facing ? 0 : turn;
    return {
      ...standing,
      chest: [-way * 0.08, 0, way * 0.04],
      ...more,
      hands,
      hips: { move: [0, sink[0], sink[1] ?? 0], turn: [-way * 0.2, -lean, 0] },
      head: [yaw + way * look, pitch, roll + way * 0.14],
      ...(facing && { facing }),
    };
  };

const [down] = standing.hands;
/** At the right of the picture, or at its left. */
const right = (text: TemplateStringsArray): Pose["hands"] => [down, vecs(text)[0] ?? down];
const left = (text: TemplateStringsArray): Pose["hands"] => [vecs(text)[0] ?? down, down];
const both = (text: TemplateStringsArray): Pose["hands"] => same(vecs(text)[0] ?? down);

const group = { isShared: true } as const;
const met = { isMet: true, ...group } as const;
const chair = {
  sink: [SEAT, -0.6],
  feet: sides`0.5 0 1.5, 0.5 0 1.7`,
  on: "seat",
  ...group,
} as const;
/** On the ground with crossed legs. */
const crossed = { sink: [4.4, -0.4], feet: same([-0.5, 0, 1.5]), ...group } as const;
/** At a table, seen half from the side. */
const table = {
  ...chair,
  feet: same([0.45, 0, 1.6]),
  at: "table",
  aside: 0.75,
  head: [0, -0.16, 0],
} as const;
const board = { at: "counter", chest: [0, -0.05, 0], head: [0, -0.16, 0], ...group } as const;
/** On their knees, seen half from the side. */
const low = {
  sink: [4.1, -1.7],
  lean: 0.25,
  feet: same([0.5, 0, -2]),
  aside: 0.6,
  head: [0, -0.2, 0],
  ...group,
} as const;
const inside = { sink: [3.2, -0.4], feet: same([0.4, 0, 1.8]), aside: 1.1, ...group } as const;

export const acts = {
  rest: act([down, down]),
  show: act(sides`0.26 0.72 0.3, -0.06 0.22 0.6`),
  hug: act(sides`-0.22 0.5 0.52, -0.3 0.62 0.56`),
  clasp: act(both`-0.2 0.6 0.44`),
  crossed: act(sides`-0.3 0.47 0.3, -0.3 0.42 0.38`),
  think: act(sides`-0.22 0.52 0.35, -0.17 0.02 0.43`),
  wave: act(right`0.32 -0.42 0.28`),
  hip: act([[0.28, 0.58, 0.12], down], {
    chest: [0, 0, -0.09],
    feet: sides`0.3 0 0.25, 0.75 0 -0.05`,
  }),
  /** Seen from the side, with both hands on a round belly. */
  expect: act(sides`-0.1 0.62 0.42, -0.16 0.8 0.44`, { aside: 0.95, head: [0, -0.06, 0.04] }),
  glance: act([down, down], { facing: 1.1, head: [-0.95, 0.04, -0.1] }),
  away: act([down, down], { facing: 2.9, head: [0.25, 0.1, 0], ...group }),
  aside: act([down, down], { look: 1.75 }),
  upward: act([down, down], { look: 0.9, head: [0, 0.34, 0] }),
  lowered: act([down, down], { look: 0.8, head: [0, -0.22, 0] }),
  sit: act(both`-0.02 0.66 0.5`, chair),
  type: act(both`-0.1 0.42 0.6`, { ...table, grip: "table" }),
  write: act(sides`-0.12 0.45 0.56, -0.16 0.4 0.6`, {
    ...table,
    head: [0, -0.26, 0.06],
    grip: "fist",
    brings: "toy 📄",
  }),
  read: act(both`-0.12 0.42 0.46`, { ...chair, head: [0, -0.2, 0], grip: "open" }),
  nod: act(both`-0.02 0.66 0.5`, { ...chair, head: [0.1, -0.3, 0.3] }),
  doze: act(both`-0.2 0.2 0.62`, { ...table, chest: [0, -0.5, 0], head: [0.3, -0.5, 0.35] }),
  dine: act(sides`-0.1 0.42 0.6, -0.2 0 0.44`, {
    ...table,
    head: [0, -0.06, 0],
    grip: "table",
    tool: "toy 🥢",
  }),
  meet: act(sides`-0.1 0.42 0.6, 0.1 0.22 0.62`, {
    ...table,
    head: [0, 0.03, 0.05],
    grip: "table",
  }),
  cook: act(both`-0.08 0.55 0.55`, { ...board, grip: "table", tool: "toy 🥄" }),
  pour: act(sides`-0.05 0.55 0.55, -0.02 0.12 0.6`, { ...board, grip: "table" }),
  craft: act(both`-0.08 0.55 0.55`, board),
  paint: act(sides`-0.05 0.5 0.5, 0.4 0.1 0.5`, {
    head: [0.35, 0, 0],
    grip: "fist",
    brings: "easel",
  }),
  water: act(right`0.12 0.3 0.6`, { facing: -0.9, head: [0.1, -0.2, 0], brings: "toy 🪴" }),
  feed: act(sides`0 0.6 0.5, -0.05 0.6 0.75`, { ...low, grip: "ground", tool: "trough" }),
  tie: act(both`0 0.9 0.5`, {
    ...low,
    aside: 0.45,
    lean: 0.5,
    head: [0, 0, 0],
    isShared: false,
    tends: { at: [1.9, 0, 1.4], hands: sides`-0.55 6.1 0.8, 0.1 6.1 0.9` },
  }),
  pick: act(right`0.3 -0.75 0.35`, { head: [0.2, 0.25, 0], brings: "fruitTree" }),
  wash: act(both`-0.05 0.55 0.6`, { ...low, brings: "toy 🪣" }),
  plant: act(both`-0.2 0.6 0.8`, { ...low, grip: "ground" }),
  bathe: act(both`-0.12 0.45 0.72`, { ...low, aside: 1.1, isShared: false, grip: "ground" }),
  repair: act(sides`-0.05 0.55 0.6, 0 0.4 0.7`, { ...low, tool: "toy 🔧" }),
  handle: act(both`-0.08 0.55 0.55`, { ...board, grip: "table" }),
  mend: act(sides`-0.1 0.55 0.55, -0.02 0.35 0.58`, { ...board, grip: "table", tool: "toy 🔨" }),
  chop: act(both`-0.12 -0.2 0.5`, {
    head: [0, -0.15, 0],
    feet: same([0.8, 0, 0]),
    grip: "fist",
    tool: "stump",
  }),
  squat: act(both`-0.2 0.3 0.8`, { ...low, grip: "both" }),
  sweep: act(sides`-0.45 0.85 0.4, 0.3 0.62 0.45`, {
    head: [0, -0.1, 0],
    feet: sides`0.6 0 -0.4, 0.6 0 0.6`,
    grip: "long",
  }),
  /** Behind a table, from which only a face looks out. */
  hide: act(both`0.05 -0.32 0.55`, {
    sink: [3.7, -0.5],
    feet: same([0.5, 0, 0.6]),
    at: "table",
    head: [0.2, 0.03, 0.1],
  }),
  /** On a ladder before them. */
  climb: act(sides`-0.05 0.2 0.6, -0.05 0.35 0.62`, {
    sink: [-3, 0],
    feet: sides`0.3 2.8 0.5, 0.3 4.2 0.8`,
    aside: 0.8,
    on: "ladder",
    ...group,
  }),
  /** On a stool, to reach higher. */
  stool: act([down, down], {
    sink: [-2.6, 0],
    feet: same([0.35, 2.6, 0]),
    on: "ladder",
    ...group,
  }),
  /** Behind somebody who rides or swings. */
  shove: act(both`-0.06 0.4 0.68`, { lean: 0.12, feet: sides`0.3 0.1 -0.9, 0.3 0 0.6` }),
  push: act(both`-0.04 0.5 0.62`, {
    lean: 0.1,
    aside: 0.9,
    feet: sides`0.3 0.2 -1.2, 0.3 0 0.9`,
    grip: "push",
  }),
  bite: act(right`-0.16 0.24 0.5`, { head: [0, -0.04, 0], grip: "fist", ...group }),
  toast: act(right`0.3 0.06 0.46`, { grip: "fist", ...group }),
  carry: act(both`-0.06 0.42 0.5`, { grip: "both" }),
  dangle: act(right`0.28 0.3 0.52`, { grip: "hang" }),
  wear: act(both`0.05 0.4 0.35`, { aside: -1, head: [0.5, 0.03, 0], grip: "back", ...group }),
  /** With an instrument across their back, a hand on its strap. */
  sling: act(sides`-0.08 0.32 0.32, 0.14 0.94 0.12`, { facing: 0.3, grip: "back" }),
  lift: act(both`0.12 -0.84 0.16`, { grip: "both" }),
  guard: act(sides`0.2 0.7 0.35, 0.5 0.5 0.3`, { feet: sides`0.9 0 0, 0.9 0 0.6`, grip: "blade" }),
  call: act(right`0.16 -0.1 0.14`, { head: [0, 0, 0.08], grip: "fist" }),
  selfie: act(right`0.42 -0.2 0.62`, { head: [0.3, 0.06, 0.12], grip: "fist" }),
  shoot: act(both`-0.14 -0.02 0.42`, { grip: "both" }),
  // Music
  play: act(both`-0.1 0.42 0.66`, {
    ...chair,
    feet: same([0.4, 0, 1.6]),
    chest: [0, -0.08, 0],
    aside: 1.3,
    isShared: false,
    grip: "keys",
  }),
  pluck: act(both`0.08 0.42 0.62`, { ...table, grip: "table" }),
  strum: act(sides`0.16 0.28 0.5, -0.2 0.56 0.42`, { head: [0, -0.1, 0], grip: "strap" }),
  drum: act(sides`0 0.3 0.5, 0 0.1 0.5`, { grip: "strap" }),
  fiddle: act(sides`0.1 0.04 0.6, -0.24 0.12 0.5`, { head: [-0.2, -0.05, -0.25], grip: "chin" }),
  blow: act(sides`-0.2 0.06 0.45, -0.02 0.08 0.45`, { grip: "mouth" }),
  sing: act(sides`0.5 0.45 0.4, -0.17 0.06 0.46`, {
    head: [0, 0.08, 0.06],
    grip: "fist",
    ...group,
  }),
  // To somebody who sits before them; alone, to themselves.
  comb: act(right`0.16 -0.1 0.14`, {
    head: [0, -0.1, 0.08],
    grip: "fist",
    tends: { at: [0.35, 0, 1.9], hands: sides`-0.75 -0.75 0.1, 0.92 0 0.3` },
  }),
  rub: act(both`-0.1 0.3 0.5`, {
    head: [0, -0.12, 0],
    tends: { at: [0.35, 0, 1.9], hands: sides`-0.78 1.35 0.1, 0.78 1.35 0.1` },
  }),
  treat: act(right`0 0.4 0.6`, {
    head: [0.3, -0.1, 0],
    grip: "fist",
    tends: { at: [2.6, 0, 0.5], hands: sides`-2.9 0.6 1.2, -0.8 2 1` },
  }),
  /** A hand on somebody's head or shoulder. */
  pat: act(right`0 0.4 0.6`, {
    head: [0.3, -0.12, 0.04],
    tends: { at: [2.7, 0, 0.3], hands: sides`-2.9 2.4 0.4, -0.25 -1.15 0.75`, isUp: true },
  }),
  spoon: act(right`0 0.2 0.6`, {
    head: [0.3, -0.1, 0],
    grip: "fist",
    tends: { at: [2.6, 0, 0.3], hands: sides`-2.9 0.6 1.2, -0.5 1.7 1.3` },
  }),
  shave: act(right`0 0 0.6`, {
    head: [0.3, -0.1, 0],
    grip: "fist",
    tends: { at: [2.4, 0, 0.4], hands: sides`-2.9 0.6 1.2, -0.85 0.75 0.95` },
  }),
  lips: act(right`-0.08 -0.2 0.4`, { head: [0, -0.02, 0], grip: "lips" }),
  // Others stand on their right.
  knock: act(right`0.1 -0.1 0.7`, { facing: -0.8, head: [0.2, 0.03, 0], brings: "toy 🚪" }),
  hang: act(both`0.1 -0.35 0.6`, { facing: -0.8, head: [0.2, 0.1, 0] }),
  chalk: act(right`0.45 -0.45 0.45`, { facing: -2.5, head: [-0.35, 0.05, 0], grip: "fist" }),
  open: act(both`0.85 -0.12 0.25`, { head: [0, 0.12, 0], ...group }),
  cover: act(right`-0.21 -0.07 0.42`, { head: [0, -0.06, 0.04] }),
  dab: act(both`-0.14 -0.34 0.34`),
  soak: act(both`-0.02 0.66 0.5`, { ...chair, brings: "toy 🪣" }),
  // With others; two who do so face each other.
  chat: act(sides`0.05 0.62 0.4, 0 0.56 0.36`, {
    facing: 0.7,
    head: [0.1, 0.03, 0.06],
    ...met,
  }),
  give: act(sides`0.1 0.8 0.2, -0.05 0.5 0.56`, {
    facing: 0.8,
    head: [0.1, 0.03, 0.05],
    grip: "fist",
    isMet: true,
  }),
  /** Their near hands meet in the middle. */
  shake: act([down, down], { facing: 1, head: [0.1, 0.03, 0.05], ...met }),
  /** Two have something large between them. */
  haul: act(both`-0.02 0.62 0.62`, {
    lean: 0.08,
    feet: sides`0.4 0 -0.5, 0.4 0 0.6`,
    facing: 1.35,
    ...met,
  }),
  /** Each half of them pulls at one end of a rope. */
  tug: act(sides`0 0.5 0.7, -0.1 0.5 0.62`, {
    sink: [1.1],
    lean: -0.3,
    feet: sides`0.4 0 0.4, 0.5 0 2`,
    facing: 1.2,
    isShared: true,
  }),
  /** At a basin with the feet of somebody who sits. */
  footbath: act(both`0 0.9 0.5`, {
    ...low,
    aside: 0.45,
    lean: 0.4,
    head: [0, 0, 0],
    isShared: false,
    brings: "toy 🪣",
    tends: { at: [1.9, 0, 1.4], hands: sides`-0.55 6.1 0.8, 0.1 6.1 0.9` },
  }),
  kneel: act(both`-0.12 0.2 0.6`, {
    sink: [2.5],
    feet: sides`0.5 0.1 -2.4, 0.5 0 1.5`,
    facing: 1.1,
    grip: "fist",
  }),
  embrace: act(sides`0 0.22 0.62, -0.2 0.42 0.62`, {
    facing: 1.3,
    head: [0.1, -0.08, 0.22],
    ...met,
  }),
  kiss: act(sides`0.05 0.1 0.5, -0.1 0.35 0.6`, {
    facing: 1.25,
    head: [0, 0.04, 0.18],
    ...met,
  }),
  join: act(both`0.17 0.9 0.1`, group),
  speak: act(sides`0.16 0.6 0.45, 0.12 0.26 0.55`),
  // Gestures
  point: act(right`0.85 -0.3 0.3`, { head: [0.45, 0.05, 0] }),
  raise: act(right`0.2 -0.88 0.2`, group),
  heart: act(both`-0.16 -0.9 0.1`),
  clap: act(both`-0.24 0.3 0.5`, group),
  /** With the right hand, as it is done. */
  salute: act(left`0.04 -0.52 0.2`, group),
  despair: act(both`0.04 -0.42 0.16`, { head: [0, -0.2, 0.06] }),
  pray: act(both`-0.25 0.24 0.34`, { head: [0, -0.1, 0], ...group }),
  meditate: act(both`0.26 0.72 0.46`, crossed),
  /** On the ground too, the legs before them. */
  lounge: act(sides`0.3 0.8 -0.1, 0.1 0.6 0.5`, {
    sink: [4.5, -0.9],
    feet: sides`0.25 0.1 2.9, 0.4 0.9 2.4`,
    aside: 0.85,
    ...group,
  }),
  picnic: act(sides`0.26 0.72 0.46, 0.1 0.42 0.55`, { ...crossed, on: "rug" }),
  // Rest
  lie: act(sides`0.1 0.6 0.3, 0.2 -0.36 0.1`, {
    head: [0, 0.04, -0.3],
    feet: sides`0.35 0 0.2, 0.35 0 0`,
    on: "ground",
    ...group,
  }),
  sleep: act(both`-0.16 0.3 0.3`, { feet: same([0.3, 0, 0]), on: "bed" }),
  rock: act(both`0.5 0.08 0.1`, {
    sink: [SEAT, -0.6],
    feet: sides`0.4 1 2.3, 0.4 0.7 2.2`,
    aside: 0.4,
    chest: [0, 0.12, 0],
    head: [0, 0.1, 0],
    on: "swing",
    ...group,
  }),
  fish: act(sides`-0.05 0.55 0.5, -0.02 0.45 0.56`, {
    ...chair,
    head: [0.4, -0.05, 0],
    grip: "rod",
  }),
  // Sport
  /** With a child on their back, above their head or on their shoulders. */
  bear: act(both`0.04 0.6 0.2`, { lean: 0.1 }),
  hoist: act(both`0.1 -0.84 0.1`),
  shoulder: act(both`-0.12 0.12 0.42`),
  walk: act(sides`0.16 0.85 0.42, 0.18 0.88 -0.3`, {
    sink: [0.08],
    chest: [-0.2, 0, -0.05],
    feet: sides`0.22 0.5 -1.5, 0.24 0 1.1`,
    look: 0.3,
    ...group,
  }),
  lead: act(sides`0.16 0.85 0.42, 0.2 0.5 0.45`, {
    feet: sides`0.22 0.5 -1.5, 0.24 0 1.1`,
    look: 0.3,
    grip: "fist",
    ...group,
  }),
  leap: act(sides`0.72 -0.55 0.25, 0.78 -0.3 0.25`, {
    sink: [-0.5],
    chest: [0.08, -0.06, 0.06],
    feet: sides`0.5 0.75 0.5, 0.9 1.7 -0.9`,
    ...group,
  }),
  dance: act(sides`0.62 0.05 0.35, 0.34 -0.82 0.2`, {
    sink: [0.15],
    chest: [0.12, 0, 0.11],
    head: [-0.1, 0, -0.1],
    feet: sides`0.95 0 0.2, 0.7 0.35 0.4`,
    ...group,
  }),
  run: act(sides`0.12 0.4 0.5, 0.12 0.5 -0.42`, {
    sink: [0.3],
    lean: 0.12,
    chest: [0.2, -0.1, 0],
    head: [0.3, 0.06, 0],
    feet: sides`0.25 1.9 -2.3, 0.25 0.5 1.7`,
    aside: 1.05,
    ...group,
  }),
  stretch: act(both`0.98 0.06 0`, { sink: [1], feet: sides`2.6 0 0, 2.2 0 0`, ...group }),
  lunge: act(sides`0.72 0.12 0.45, 0.4 -0.5 0.2`, {
    sink: [1.1],
    chest: [0.1, 0, 0.08],
    feet: sides`2.5 0 -0.3, 1.5 0 0.5`,
    facing: 0.6,
    ...met,
  }),
  kick: act(sides`0.6 0.45 0.4, 0.6 0.5 -0.45`, {
    lean: 0.1,
    chest: [0.25, 0.12, 0],
    feet: sides`0.3 0 0, 0.35 1.7 2.6`,
    facing: -0.95,
    grip: "foot",
  }),
  /** High up before the basket. */
  dunk: act(both`0.1 -0.84 0.3`, {
    sink: [-1.6],
    chest: [0, 0.05, 0],
    head: [0, 0.2, 0],
    feet: sides`0.5 1.2 -0.5, 0.6 2.4 0.7`,
    grip: "both",
    brings: "hoop",
  }),
  skip: act(both`0.42 0.55 0.25`, { sink: [-0.9], feet: same([0.4, 1, -0.2]), grip: "rope" }),
  swing: act(sides`0.5 0.3 0.4, 0.42 -0.4 0.45`, {
    chest: [-0.2, 0, 0],
    head: [0, 0.12, 0],
    feet: sides`0.9 0 0.3, 0.9 0 -0.3`,
    grip: "fist",
  }),
  ballet: act(sides`0.85 -0.05 0.2, 0.3 -0.86 0.2`, {
    chest: [0.1, 0.05, -0.06],
    head: [0.2, 0.08, -0.08],
    feet: sides`0.1 0.1 0, 2 0.7 0`,
    ...group,
  }),
  swim: act(sides`0.5 0.35 0.5, 0.35 -0.78 0.4`, {
    sink: [1.6],
    head: [0, 0.06, 0.1],
    on: "water",
    ...group,
  }),
  ski: act(both`0.25 0.45 0.55`, {
    sink: [1.5, -0.5],
    lean: 0.25,
    chest: [0, -0.1, 0],
    head: [0, 0.3, 0],
    feet: same([0.6, 0, 0.3]),
    aside: 0.75,
    on: "skis",
    ...group,
  }),
  skate: act(sides`0.8 0.1 0.2, 0.75 0.25 -0.1`, {
    sink: [0.5],
    lean: 0.2,
    head: [0.2, 0.15, 0],
    feet: sides`0.4 0 0.3, 0.9 1.6 -2.2`,
    aside: 0.8,
    ...group,
  }),
  surf: act(sides`0.85 0.15 0.2, 0.8 0 0.3`, {
    sink: [1.3],
    chest: [0.2, 0, 0.05],
    head: [0.3, 0.02, 0],
    feet: same([1.7, 0, 0]),
    on: "wave",
  }),
  board: act(sides`0.75 0.3 0.2, 0.7 0.15 0.3`, {
    sink: [0.9],
    chest: [0.2, 0, 0],
    head: [0.3, 0.02, 0],
    feet: same([1.4, 0, 0]),
    on: "board",
  }),
  // On the way
  ride: act(both`-0.08 0.42 0.72`, {
    sink: [1.5],
    chest: [0, -0.08, 0],
    feet: same([1.25, 1, 0.5]),
    aside: 1.05,
    on: "mount",
    ...group,
  }),
  /** On two wheels. */
  pedal: act(both`0.12 0.46 0.72`, {
    sink: [0.1, -0.2],
    lean: 0.08,
    feet: sides`0.4 0.8 -0.2, 0.4 2.7 -0.2`,
    aside: 1.05,
    on: "mount",
    ...group,
  }),
  roll: act(both`0 0.6 0.45`, { ...chair, aside: 1.05, isShared: false, on: "mount" }),
  drive: act(both`-0.02 0.36 0.66`, { ...inside, on: "deck" }),
  row: act(sides`0.1 0.5 0.5, 0 0.32 0.55`, {
    ...inside,
    head: [-0.5, 0.02, 0],
    on: "boat",
    grip: "oar",
  }),
};
