import { vecs } from "../renderer/curves";
import type { Vec } from "../renderer/space";
import { type Care, type Pose, same, sides, standing } from "./body";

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

const [down] = standing.hands;

/**
 * How someone holds themselves who does that, what they need for it, and where what they use is. Their hands are
 * written first, then their feet where these don't just stand there, and always the left one of two.
 */
const act =
  (
    [left = down, right = down, ...steps]: readonly Vec[],
    { sink = [0], lean = 0, aside, look = 0.5, feet = standing.feet, ...more }: Act = {},
  ) =>
  (turn: number): Pose => {
    const [yaw, pitch, roll] = more.head ?? [0, 0.03, 0];
    const facing = more.facing ?? (aside && (turn < 0 ? aside : -aside));
    const way = facing ? 0 : turn;
    return {
      ...standing,
      chest: [-way * 0.08, 0, way * 0.04],
      ...more,
      hands: [left, right],
      feet: [steps[0] ?? feet[0], steps[1] ?? feet[1]],
      hips: { move: [0, sink[0], sink[1] ?? 0], turn: [-way * 0.2, -lean, 0] },
      head: [yaw + way * look, pitch, roll + way * 0.14],
      ...(facing && { facing }),
    };
  };

/** Acts that have a posture in common. */
const from =
  (posture: Act) =>
  (limbs: readonly Vec[], more: Act = {}) =>
    act(limbs, { ...posture, ...more });

/** One hand, at the right of the picture. */
const right = (text: TemplateStringsArray) => [down, ...vecs(text)];
/** Both sides alike. */
const both = (text: TemplateStringsArray) => vecs(text).flatMap((one) => [one, one]);

const group = { isShared: true } as const;
const together = from(group);
/** Two who do so face each other. */
const paired = from({ isMet: true, ...group });

const striding = from({ look: 0.3, feet: sides`0.22 0.5 -1.5, 0.24 0 1.1`, ...group });
const riding = from({ aside: 1.05, on: "mount", ...group });
const balancing = from({ sink: [1.1], feet: same([1.5, 0, 0]), head: [0.3, 0.02, 0] });

const chair: Act = { sink: [SEAT, -0.6], feet: sides`0.5 0 1.5, 0.5 0 1.7`, on: "seat", ...group };
const seated = from(chair);
/** Seen half from the side. */
const atTable = from({
  ...chair,
  feet: same([0.45, 0, 1.6]),
  at: "table",
  aside: 0.75,
  head: [0, -0.16, 0],
});
const inside = from({ sink: [3.2, -0.4], feet: same([0.4, 0, 1.8]), aside: 1.1, ...group });
const atCounter = from({ at: "counter", chest: [0, -0.05, 0], head: [0, -0.16, 0], ...group });
/** On the ground with crossed legs. */
const crossLegged = from({ sink: [4.4, -0.4], feet: same([-0.5, 0, 1.5]), ...group });
/** Seen half from the side. */
const kneeling = from({
  sink: [4.1, -1.7],
  lean: 0.25,
  feet: same([0.5, 0, -2]),
  aside: 0.6,
  head: [0, -0.2, 0],
  ...group,
});

/** Behind somebody who sits before them, both seen half from the side. */
const behind = (hands: Care["hands"]): Act => ({
  facing: -0.8,
  head: [0, -0.2, 0],
  tends: { at: [-2, 0, 1.8], turn: -0.7, hands },
});
/** Across from somebody who sits there, or stands where they may. */
const facingThem = (hands: Care["hands"], more: Partial<Care> = {}): Act => ({
  facing: -0.85,
  lean: 0.1,
  head: [0, -0.15, 0],
  tends: { at: [-3.2, 0, 0.3], turn: 0.7, hands, ...more },
});
const onKnee: Act = { sink: [2.7], feet: sides`0.5 0.1 -2.4, 0.4 0 1.6` };
/** On one knee, at the feet of somebody or at their own. */
const atFeet = from({
  ...onKnee,
  facing: -1,
  lean: 0.75,
  head: [0, -0.1, 0],
  tends: { of: "feet", at: [-4.4, 0, -0.6], turn: 0.6, hands: sides`0.2 -0.3 0.6, -0.2 -0.3 0.8` },
});

export const acts = {
  rest: act([down, down]),
  show: act(vecs`0.26 0.72 0.3, -0.06 0.22 0.6`),
  /** Their eyes are on what is in their hand. */
  study: together(vecs`-0.16 0.42 0.56, -0.1 0.24 0.6`, {
    look: 0,
    head: [0, -0.24, 0],
    grip: "fist",
  }),
  hug: act(vecs`-0.22 0.5 0.52, -0.3 0.62 0.56`),
  clasp: act(both`-0.2 0.6 0.44`),
  /** Their hands behind their back. */
  stroll: together(both`-0.2 0.68 -0.36`, { aside: 0.8 }),
  crossed: act(vecs`-0.3 0.47 0.3, -0.3 0.42 0.38`),
  think: act(vecs`-0.22 0.52 0.35, -0.17 0.02 0.43`),
  wave: together(right`0.32 -0.42 0.28`),
  hip: act(vecs`0.28 0.58 0.12, 0.14 0.94 0.12, 0.3 0 0.25, 0.75 0 0`, { chest: [0, 0, -0.09] }),
  /** Seen from the side, with both hands on a round belly. */
  expect: act(vecs`-0.1 0.62 0.42, -0.16 0.8 0.44`, { aside: 0.95, head: [0, -0.06, 0.04] }),
  glance: act([down, down], { facing: 1.1, head: [-0.95, 0.04, -0.1] }),
  away: together([down, down], { facing: 2.9, head: [0.25, 0.1, 0] }),
  aside: act([down, down], { look: 1.75 }),
  upward: act([down, down], { look: 0.9, head: [0, 0.34, 0] }),
  lowered: act([down, down], { look: 0.8, head: [0, -0.22, 0] }),
  sit: seated(both`-0.02 0.66 0.5`),
  type: atTable(both`-0.1 0.42 0.6`, { grip: "table" }),
  write: atTable(vecs`-0.12 0.45 0.56, -0.16 0.4 0.6`, { grip: "fist", brings: "toy 📄" }),
  read: seated(both`-0.12 0.42 0.46`, { head: [0, -0.2, 0], grip: "open" }),
  nod: seated(both`-0.02 0.66 0.5`, { head: [0.1, -0.3, 0.3] }),
  /** The head on both arms, the face to the viewer. */
  doze: atTable(both`-0.24 -0.2 0.5`, { lean: 0.5, chest: [0, -0.5, 0], head: [0, 0.1, 0] }),
  dine: atTable(vecs`-0.1 0.42 0.6, -0.2 0 0.44`, { grip: "table", tool: "toy 🥢" }),
  meet: atTable(vecs`-0.1 0.42 0.6, 0.1 0.22 0.62`, { head: [0, 0.03, 0.05], grip: "table" }),
  cook: atCounter(both`-0.08 0.55 0.55`, { grip: "table", tool: "toy 🥄" }),
  pour: atCounter(vecs`-0.05 0.55 0.55, -0.02 0.12 0.6`, { grip: "table" }),
  craft: atCounter(both`-0.08 0.55 0.55`, { grip: "table" }),
  /** On their feet, however many they are. */
  rinse: atCounter(both`-0.12 0.52 0.66`, { lean: 0.1, grip: "table" }),
  /** Needlework. */
  stitch: seated(both`-0.06 0.42 0.44`, { head: [0, -0.2, 0], grip: "both" }),
  paint: act(right`0.6 0.42 0.2`, { head: [0.5, -0.12, 0], grip: "fist", brings: "easel" }),
  water: together(right`0.05 0.45 0.4`, {
    facing: -1.1,
    head: [0.1, -0.2, 0],
    grip: "tip",
    tool: "shower",
    brings: "toy 🪴",
  }),
  feed: seated(vecs`0 0.6 0.5, -0.05 0.45 0.85`, {
    head: [0, -0.2, 0],
    grip: "ground",
    tool: "trough",
    aside: 0.95,
    isShared: false,
  }),
  tie: atFeet(both`-0.1 0.8 0.6`),
  pick: together(right`0.3 -0.75 0.35`, {
    facing: 0.6,
    head: [-0.1, 0.25, 0],
    brings: "fruitTree",
  }),
  /** Out of a bush before them. */
  gather: together(vecs`-0.05 0.66 0.66, -0.1 0.55 0.7`, { lean: 0.16, brings: "teaBush" }),
  wash: kneeling(both`-0.05 0.55 0.6`, { brings: "toy 🪣" }),
  plant: kneeling(both`-0.2 0.6 0.8`, { grip: "ground" }),
  bathe: kneeling(both`-0.12 0.45 0.72`, { aside: 1.1, isShared: false, grip: "ground" }),
  repair: kneeling(vecs`-0.05 0.55 0.6, 0 0.4 0.7`, { tool: "toy 🔧" }),
  /** Bent over the candles of a cake. */
  puff: atCounter(both`0 0.62 0.4`, { lean: 0.2, chest: [0, -0.2, 0], grip: "table" }),
  mend: atCounter(vecs`-0.1 0.55 0.55, -0.02 0.35 0.58`, { grip: "table", tool: "toy 🔨" }),
  chop: act(both`-0.2 -0.66 0.4, 0.8 0 0`, {
    facing: 0.7,
    head: [0, -0.15, 0],
    grip: "fist",
    tool: "stump",
  }),
  squat: kneeling(both`-0.2 0.3 0.8`, { grip: "both" }),
  /** Both hands on a long handle. */
  sweep: together(vecs`-0.48 0.25 0.45, 0.05 0.7 0.45`, {
    head: [0.2, -0.16, 0],
    grip: "long",
    grips: [true, true],
  }),
  /** Behind a table, from which only a face looks out. */
  hide: act(both`0.05 -0.32 0.55, 0.5 0 0.6`, { sink: [3.7, -0.5], at: "table" }),
  /** On a ladder before them. */
  climb: together(vecs`-0.05 0.2 0.6, -0.05 0.35 0.62, 0.3 2.8 0.5, 0.3 4.2 0.8`, {
    sink: [-3, 0],
    aside: 0.8,
    on: "ladder",
  }),
  /** On a stool, to reach higher. */
  stool: together(both`0.14 0.94 0.12, 0.35 2.6 0`, { sink: [-2.6, 0], on: "ladder" }),
  /** Behind somebody who rides or swings. */
  shove: act(vecs`-0.06 0.4 0.68, -0.06 0.4 0.68, 0.3 0.1 -0.9, 0.3 0 0.6`, { lean: 0.12 }),
  push: striding(both`-0.04 0.7 0.6`, { aside: 0.9, grip: "push", isShared: false }),
  bite: together(right`-0.24 0.06 0.5`, { head: [0, -0.04, 0], grip: "fist" }),
  toast: together(right`0 0.04 0.56`, { grip: "fist" }),
  carry: act(both`-0.06 0.42 0.5`, { grip: "both" }),
  dangle: act(right`0.28 0.3 0.52`, { grip: "hang" }),
  /** A ball between their hand and the ground. */
  bounce: act(right`0.24 0.6 0.52`, { head: [0.2, -0.16, 0], grip: "palm" }),
  /** On wheels, at the left: all others are on their right. */
  drag: act(vecs`0.32 0.86 0.05, 0.14 0.94 0.12`, { grip: "drag", grips: [true, false] }),
  wear: together(both`-0.12 0.28 0.24`, { aside: -1, head: [0.5, 0.03, 0], grip: "back" }),
  /** With a hoe or a parcel on the shoulder that one sees. */
  heave: striding(vecs`-0.02 0.22 0.5, 0.18 0.88 -0.3`, { facing: 0.8, grip: "shoulder" }),
  /** With an instrument across their back, a hand on its strap. */
  sling: act(vecs`-0.08 0.32 0.32, 0.14 0.94 0.12`, { facing: 0.3, grip: "back" }),
  /** On the way, with a pole on one shoulder. */
  yoke: striding(vecs`0 0.04 0.5, 0.18 0.88 -0.3`, { aside: 0.95, grip: "yoke" }),
  lift: act(both`0.12 -0.84 0.16`, { grip: "both" }),
  guard: act(vecs`0.2 0.7 0.35, 0.5 0.5 0.3, 0.9 0 0, 0.9 0 0.6`, { grip: "blade" }),
  call: act(right`0.03 -0.18 0.12`, { head: [0, 0, 0.08], grip: "ear" }),
  selfie: act(right`0.42 -0.2 0.62`, { head: [0.3, 0.06, 0.12], grip: "fist" }),
  shoot: act(both`-0.14 -0.02 0.42`, { grip: "both" }),
  // Music
  play: seated(both`-0.1 0.42 0.66, 0.4 0 1.6`, { aside: 1.3, isShared: false, grip: "keys" }),
  pluck: atTable(both`0.08 0.42 0.62`, { grip: "table" }),
  strum: act(vecs`0.16 0.28 0.5, -0.2 0.56 0.42`, { head: [0, -0.1, 0], grip: "strap" }),
  drum: act(vecs`0 0.3 0.5, 0 0.1 0.5`, { grip: "strap" }),
  fiddle: act(vecs`0.1 0.04 0.6, -0.24 0.12 0.5`, { head: [-0.2, -0.05, -0.25], grip: "chin" }),
  blow: act(vecs`-0.2 0.06 0.45, -0.02 0.08 0.45`, { grip: "mouth" }),
  /** Through a ring in their hand. */
  bubble: together(right`-0.25 0.1 0.62`, { facing: 0.7, grip: "mouth", tool: "wand" }),
  sing: together(vecs`0.5 0.45 0.4, -0.17 0.06 0.46`, { head: [0, 0.08, 0.06], grip: "fist" }),
  /** Its drum on a thigh, a hand at its neck and one at its bow. */
  bow: seated(vecs`0.2 0.6 0.55, 0 0.15 0.5`, { grip: "lap", isShared: false }),
  // To somebody else; alone, to themselves.
  comb: act(right`0.2 -0.1 0.1`, { ...behind(sides`-0.7 -0.9 -0.3, 1.2 0.1 -0.7`), grip: "fist" }),
  rub: act(both`-0.1 0.3 0.5`, behind(same([0.8, 1.3, 0]))),
  treat: act(right`0 0.4 0.6`, { ...facingThem(sides`0.9 1.6 0.6, -0.1 2 1.7`), grip: "fist" }),
  /** A hand on somebody's head or shoulder. */
  pat: act(right`0 0.4 0.6`, facingThem(sides`0.9 1.6 0.6, -0.3 -1 0.9`, { does: "rest" })),
  /** On the belly of a woman who expects a child. */
  feel: act([down, down], facingThem(sides`0.9 1.6 0.6, 0.1 3.5 1.5`, { does: "rest" })),
  spoon: act(right`0 0.2 0.6`, { ...facingThem(sides`0.9 1.6 0.6, -0.1 1 1.8`), grip: "fist" }),
  shave: act(right`0 0 0.6`, { ...facingThem(sides`0.9 1.6 0.6, 0 1.1 1.8`), grip: "fist" }),
  /** An animal on a table. */
  groom: act(vecs`0.35 0.4 0.5, -0.6 0.2 0.6`, { at: "table", head: [0, -0.2, 0], grip: "fist" }),
  /** Their arms around each other's backs. */
  link: together([down, down]),
  /** Back to back. */
  backs: paired(vecs`-0.3 0.47 0.3, -0.3 0.42 0.38`, { facing: -0.95, head: [0.5, 0, 0] }),
  /** On a stick. */
  lean: act(right`0.16 0.75 0.45`, { lean: 0.08 }),
  /** Bent over whoever writes. */
  guide: act([down, down], {
    facing: -0.7,
    lean: 0.3,
    head: [0, -0.2, 0],
    tends: {
      at: [-1.9, 0, 1.2],
      turn: -0.75,
      hands: sides`-0.8 1.3 0, 1.3 2.6 1.4`,
      does: "write",
    },
  }),
  /** At the table of a guest. */
  serve: act(
    [down, down],
    facingThem(sides`-0.6 2.6 2.4, -0.2 2.2 2.6`, { at: [-4.2, 0, 0], does: "meet" }),
  ),
  /** From where all of them are seen. */
  aim: act(both`-0.14 -0.02 0.42`, {
    facing: -1.2,
    grip: "both",
    tends: { at: [-6, 0, 0], turn: 0.4, does: "rest" },
  }),
  /** Their hands meet on a table. */
  palm: atTable(vecs`0 0.42 0.6, -0.1 0.42 0.6`, {
    sink: [SEAT, 0.3],
    lean: 0.3,
    grip: "fist",
    isMet: true,
  }),
  lips: act(right`-0.08 -0.2 0.4`, { head: [0, -0.02, 0], grip: "lips" }),
  // Others stand on their right.
  knock: act(right`0.1 -0.1 0.7`, { facing: -0.8, head: [0.2, 0.03, 0], brings: "toy 🚪" }),
  hang: act(both`0.02 0.02 0.92`, { facing: -0.8, head: [0.2, 0.1, 0] }),
  chalk: act(right`0.5 -0.05 0.45`, { facing: -2.5, head: [-0.35, 0.05, 0], grip: "fist" }),
  open: together(both`0.85 -0.12 0.25`, { head: [0, 0.12, 0] }),
  cover: act(right`-0.21 -0.07 0.42`, { head: [0, -0.06, 0.04] }),
  dab: act(both`-0.14 -0.34 0.34`),
  soak: seated(both`-0.02 0.66 0.5`, { brings: "toy 🪣" }),
  // With others; two who do so face each other.
  chat: paired(vecs`0.05 0.62 0.4, 0 0.56 0.36`, { facing: 0.7, head: [0.1, 0.03, 0.06] }),
  give: act(vecs`0.1 0.8 0.2, -0.05 0.5 0.56`, { facing: 0.8, grip: "fist", isMet: true }),
  /** Their near hands meet in the middle. */
  shake: paired([down, down], { facing: 1, head: [0.1, 0.03, 0.05] }),
  /** One behind the other. */
  queue: together([down, down], { facing: 1.15, head: [-0.4, 0.03, 0] }),
  /** Two have something large between them. */
  haul: paired(vecs`-0.02 0.62 0.62, -0.02 0.62 0.62, 0.4 0 -0.5, 0.4 0 0.6`, { facing: 1.35 }),
  /** Each half of them pulls at one end of a rope. */
  tug: act(vecs`0 0.5 0.7, -0.1 0.5 0.62, 0.4 0 0.4, 0.5 0 2`, {
    sink: [1.1],
    lean: -0.3,
    facing: 1.2,
    isShared: true,
  }),
  /** At a basin with the feet of somebody who sits. */
  footbath: atFeet(both`0 0.9 0.5`, { brings: "toy 🪣" }),
  kneel: act(both`-0.12 0.2 0.6`, { ...onKnee, facing: 1.1, grip: "fist" }),
  embrace: paired(vecs`0 0.22 0.62, -0.2 0.42 0.62`, { facing: 1.3, head: [0.1, -0.08, 0.22] }),
  kiss: paired(vecs`0.05 0.1 0.5, -0.1 0.35 0.6`, { facing: 1.25, head: [0, 0.04, 0.18] }),
  join: together(both`0.17 0.9 0.1`),
  speak: act(vecs`0.16 0.6 0.45, 0.12 0.26 0.55`),
  // Gestures
  point: act(right`0.85 -0.3 0.3`, { head: [0.45, 0.05, 0] }),
  raise: together(right`0.4 -0.86 0.2`),
  heart: together(both`-0.16 -0.9 0.1`),
  clap: together(both`-0.24 0.3 0.5`),
  /** With the right hand, as it is done. */
  thumb: together(right`0.1 0.3 0.62`, { grips: [false, "thumb"] }),
  victory: together(right`0.12 -0.1 0.5`, { head: [0, 0.03, 0.12], grips: [false, "two"] }),
  /** A finger before the mouth. */
  hush: act(right`-0.3 -0.2 0.38`, { look: 0.2, grips: [false, "one"] }),
  /** Both hands over the ears. */
  muffle: act(both`0.1 -0.3 0.14`, { head: [0, -0.05, 0.06] }),
  salute: together([...vecs`0.04 -0.52 0.2`, down]),
  despair: act(both`0.04 -0.42 0.16`, { head: [0, -0.2, 0.06] }),
  pray: together(both`-0.25 0.24 0.34`, { head: [0, -0.1, 0] }),
  meditate: crossLegged(both`0.26 0.72 0.46`),
  /** On the ground too, the legs before them. */
  lounge: together(vecs`0.3 0.8 -0.1, 0.1 0.6 0.5, 0.25 0.1 2.9, 0.4 0.9 2.4`, {
    sink: [4.5, -0.9],
    aside: 0.85,
  }),
  picnic: crossLegged(vecs`0.26 0.72 0.46, 0.1 0.42 0.55`, { on: "rug" }),
  // Rest
  lie: together(vecs`0.1 0.6 0.3, 0.2 -0.36 0.1, 0.35 0 0.2, 0.35 0 0`, {
    head: [0, 0.04, -0.3],
    on: "ground",
  }),
  sleep: act(both`-0.16 0.3 0.3, 0.3 0 0`, { on: "bed" }),
  rock: together(vecs`0.5 0.08 0.1, 0.5 0.08 0.1, 0.4 1 2.3, 0.4 0.7 2.2`, {
    sink: [SEAT, -0.6],
    aside: 0.4,
    chest: [0, 0.12, 0],
    head: [0, 0.1, 0],
    on: "swing",
  }),
  fish: seated(vecs`-0.05 0.55 0.5, -0.02 0.45 0.56`, { head: [0.4, -0.05, 0], grip: "rod" }),
  // Sport
  /** With a child on their back, above their head or on their shoulders. */
  bear: act(both`0.04 0.6 0.2`, { lean: 0.1 }),
  hoist: act(both`0.1 -0.84 0.1`),
  shoulder: act(both`-0.12 0.12 0.42`),
  walk: striding(vecs`0.16 0.85 0.42, 0.18 0.88 -0.3`, { chest: [-0.2, 0, -0.05] }),
  lead: striding(vecs`0.16 0.85 0.42, 0.2 0.5 0.45`, { grip: "fist" }),
  leap: together(vecs`0.72 -0.55 0.25, 0.78 -0.3 0.25, 0.5 0.75 0.5, 0.9 1.7 -0.9`, {
    sink: [-0.5],
    chest: [0.08, -0.06, 0.06],
  }),
  /** Into a puddle with one foot. */
  splash: together(vecs`0.7 -0.4 0.25, 0.76 -0.2 0.25, 0.4 0 0.3, 0.6 1.3 0.5`, {
    chest: [0.08, 0, 0.08],
    head: [0, -0.08, 0],
    on: "puddle",
  }),
  dance: together(vecs`0.62 0.05 0.35, 0.34 -0.82 0.2, 0.95 0 0.2, 0.7 0.35 0.4`, {
    sink: [0.15],
    chest: [0.12, 0, 0.11],
    head: [-0.1, 0, -0.1],
  }),
  run: together(vecs`0.12 0.4 0.5, 0.12 0.5 -0.42, 0.25 1.9 -2.3, 0.25 0.5 1.7`, {
    sink: [0.3],
    lean: 0.12,
    chest: [0.2, -0.1, 0],
    head: [0.3, 0.06, 0],
    aside: 1.05,
  }),
  stretch: together(vecs`0.98 0.06 0, 0.98 0.06 0, 2.6 0 0, 2.2 0 0`, { sink: [1] }),
  lunge: paired(vecs`0.72 0.12 0.45, 0.4 -0.5 0.2, 2.5 0 -0.3, 1.5 0 0.5`, {
    sink: [1.1],
    chest: [0.1, 0, 0.08],
    facing: 0.6,
  }),
  kick: act(vecs`0.6 0.45 0.4, 0.6 0.5 -0.45, 0.3 0 0, 0.35 1.7 2.6`, {
    lean: 0.1,
    chest: [0.25, 0.12, 0],
    facing: -0.95,
    grip: "foot",
  }),
  /** High up before the basket. */
  dunk: act(vecs`0.4 0.2 0.5, 0.36 -0.86 0.25, 0.5 1.2 -0.5, 0.6 2 0.7`, {
    sink: [-1.4],
    chest: [0, 0.05, 0.06],
    head: [0.2, 0.2, 0],
    grip: "palm",
    brings: "hoop",
  }),
  skip: together(both`0.42 0.55 0.25, 0.4 1 -0.2`, { sink: [-0.9], grip: "rope" }),
  swing: together(vecs`0.5 0.3 0.4, 0.42 -0.4 0.45, 0.9 0 0.3, 0.9 0 -0.3`, {
    chest: [-0.2, 0, 0],
    head: [0, 0.12, 0],
    grip: "fist",
  }),
  ballet: together(vecs`0.85 -0.05 0.2, 0.3 -0.86 0.2, 0.1 0.1 0, 2 0.7 0`, {
    chest: [0.1, 0.05, -0.06],
    head: [0.2, 0.08, -0.08],
  }),
  swim: together(vecs`0.5 0.35 0.5, 0.35 -0.78 0.4`, { sink: [1.6], on: "water" }),
  ski: together(both`0.25 0.45 0.55, 0.6 0 0.3`, {
    sink: [1.5, -0.5],
    lean: 0.25,
    chest: [0, -0.1, 0],
    head: [0, 0.3, 0],
    aside: 0.75,
    on: "skis",
  }),
  skate: together(vecs`0.8 0.1 0.2, 0.75 0.25 -0.1, 0.4 0 0.3, 0.9 1.6 -2.2`, {
    sink: [0.5],
    lean: 0.2,
    head: [0.2, 0.15, 0],
    aside: 0.8,
  }),
  surf: balancing(vecs`0.85 0.15 0.2, 0.8 0 0.3`, { on: "wave" }),
  board: balancing(vecs`0.75 0.3 0.2, 0.7 0.15 0.3`, { on: "board" }),
  // On the way
  ride: riding(both`-0.08 0.42 0.72, 1.25 1 0.5`, { sink: [1.5] }),
  /** On two wheels. */
  pedal: riding(vecs`0.12 0.46 0.72, 0.12 0.46 0.72, 0.4 0.8 -0.2, 0.4 2.7 -0.2`, { sink: [0.1] }),
  roll: seated(both`0 0.6 0.45`, { aside: 1.05, isShared: false, on: "mount" }),
  drive: inside(both`-0.02 0.36 0.66`, { on: "deck" }),
  /** With a pole, standing in the boat. */
  punt: together(vecs`-0.1 0.3 0.7, 0.1 0.5 0.65`, { aside: 1.1, on: "boat", tool: "pole" }),
  row: inside(vecs`0.1 0.5 0.5, 0 0.32 0.55`, { head: [-0.5, 0.02, 0], on: "boat", grip: "oar" }),
};
