import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { bump, dots, range, rounded, smooth, vecs } from "../renderer/curves";
import { boxes, flow, spot, texture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import {
  ball,
  form,
  furry,
  type Material,
  type Part,
  type Sheet,
  sheet,
  tube,
} from "../renderer/sculpt";
import {
  about,
  add,
  between,
  grow,
  here,
  less,
  loop,
  moved,
  type Place,
  placed,
  setAt,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { vecAt } from "../things/holding";
import { type Breed, breeds, type Kind } from "./breeds";
import { ears } from "./ears";
import { paintMuzzle, spotted } from "./muzzle";
import type { AnimalPose } from "./pose";

/** `shaggy` tells how long the fur is on a part, compared to the whole animal's. */
type FurPart = Part & { shaggy?: number };

/** Half of the head: its width, height and depth. */
const HEAD: Vec = [0.98, 0.84, 0.82];

const fur = (colour: Colour): Material => ({ colour, fuzz: 0.9, soft: 0.35 });

/** What an animal's fur is like; `dyed` is its colour if it isn't a usual one. */
export function coatOf(kind: Kind, seed: number, dyed?: Colour): Colour {
  const breed: Breed = breeds[kind];
  return dyed ?? hex(createRandom(seed).pick(breed.coat));
}

/** Which one, and how it is seen; `detail` is the size on the picture of half its head, in pixels. */
type Seen = [kind: Kind, seed: number, pose: AnimalPose, detail: number, dyed?: Colour];

/** Its head alone, around its middle. */
export const shapeHead = (...seen: Seen): Part[] =>
  hairy(headOf(...seen), breeds[seen[0]], seen[1]);

function headOf(...[kind, seed, pose, detail, dyed]: Seen): FurPart[] {
  const breed: Breed = breeds[kind];
  const random = createRandom(seed);
  random.next();
  const coat = coatOf(kind, seed, dyed),
    limbs = breed.dark ? hex(breed.dark) : coat;
  const size = Math.min(1024, 2 ** Math.ceil(Math.log2(detail * 3)));
  const face = texture(size, [-1.2, -1.2], [2.4, 2.4], (pen) =>
    paintMuzzle(pen, breed, coat, random, pose),
  );
  return [
    { shaggy: 1, sheet: skull(breed), material: { ...fur(coat), texture: face } },
    ...ears(breed, fur(limbs), fur(mix(hex("#e8a8a0"), hex(breed.light), 0.3)), random),
    ...nose(breed),
    ...mane(breed),
  ];
}

/** Hair doesn't grow into the face, which comes first. */
const hairy = (parts: readonly FurPart[], { fur: long, grows }: Breed, seed: number): Part[] =>
  parts.flatMap((part, index): Part[] => {
    if (!part.shaggy) return [part];
    const calm = index ? 2 : 0.5;
    if (grows === "curls") return [part, ...grownOn(part, calm, curl)];
    // There are none on legs and below.
    if (grows === "spines") return [part, ...(part.shaggy < 1 ? [] : grownOn(part, 0.2, spine))];
    return [{ ...part, sheet: furry(part.sheet, long * part.shaggy, seed + index, calm) }];
  });

type Grow = (root: Vec, out: Vec) => Sheet;
const curl: Grow = (root) => ball(root, [0.2, 0.17, 0.2], 0, 8);
const spine: Grow = (root, out) =>
  tube([root, add(root, grow(out, 0.36))], (at) => 0.07 * (1.05 - at), { rows: 4, sides: 6 });

/** All over a part, but where it faces forward by more than `calm`. */
function grownOn({ sheet: whole, material, place }: FurPart, calm: number, shape: Grow): Part[] {
  const { points, normals } = whole;
  const { texture: _, ...hair } = material;
  const roots: Vec[] = [];
  return range(points.length / 3).flatMap((index) => {
    const [root, out] = [points, normals].map((all) => vecAt(all, index)) as [Vec, Vec];
    const isNear = (other: Vec) => Math.hypot(...less(root, other)) < 0.21;
    if (out[2] > calm || roots.some(isNear)) return [];
    roots.push(root);
    return [form(shape(root, out), hair, place)];
  });
}

/** All of it. */
export function shapeAnimal(...seen: Seen): Part[] {
  const [kind, seed, pose, , dyed] = seen;
  const breed: Breed = breeds[kind];
  const coat = coatOf(kind, seed, dyed),
    light = hex(breed.light),
    limbs = breed.dark ? hex(breed.dark) : coat;
  const head = headOf(...seen);
  const { gait, wave, other = 0, lies = false, bow = 0 } = pose;
  const { long = 1 } = breed;
  const isSitting = gait === undefined && !lies;
  const carried = headPlace(kind, pose),
    behind = moved(0, 0, -LENGTH * (long - 1));
  const standing = moved(0, sunk(breed)),
    bowed = within(standing, about([0, 1.5, -2], turned(0, -0.45 * bow)));
  const own = fur(coat),
    legs = fur(limbs),
    paws = fur(breed.dark ? limbs : light);
  const trunk: FurPart = {
    shaggy: 1,
    sheet: ball([0, 1.85, -0.15], [0.84, isSitting ? 1.08 : LENGTH * long, 0.78], 0, 60),
    material: { ...own, texture: bib(coat, breed) },
    ...(!isSitting && { place: within(lies ? onFloor : bowed, within(behind, lying)) }),
  };
  const body = [-1, 1].flatMap((side) => {
    if (isSitting) return sittingLegs(side, side === 1 ? wave : other, legs, paws);
    if (gait === undefined) return lyingLegs(side, legs, paws);
    const step = gait + side * 0.06,
      hip = 1.5 + sunk(breed);
    return [
      ...runningLeg([side * 0.42, hip + 0.75 * bow, -0.45], step, legs, paws, 1.3 * bow),
      ...runningLeg([side * 0.42, hip, -0.45 - 1.65 * long], step + 0.5, legs, paws),
    ];
  });
  const parts: FurPart[] = [
    ...placed(head, within(carried, turned(...pose.head))),
    trunk,
    ...(gait === undefined ? [] : [{ shaggy: 0.6, sheet: neck, material: own, place: carried }]),
    ...body,
    ...(lies
      ? placed(tail(breed, own, curled), behind)
      : placed(
          tail(breed, own, wagged(breed, pose.wag)),
          isSitting ? here : within(standing, within(behind, raised)),
        )),
  ];
  return hairy(parts, breed, seed);
}

function skull(breed: Breed) {
  const surface = (u: number, v: number): Vec => {
    const around = (u * 2 - 1) * Math.PI,
      down = v * Math.PI;
    const cheek = 1 + 0.1 * bump(Math.cos(down) + 0.35, 0.4) * Math.abs(Math.sin(around));
    const x = HEAD[0] * Math.sin(down) * Math.sin(around) * cheek,
      y = -HEAD[1] * Math.cos(down),
      depth = Math.cos(around) * Math.sin(down);
    return [x, y, HEAD[2] * depth + relief(breed, x, y) * smooth(0, 0.3, depth)];
  };
  return sheet(84, 110, surface, ([x, y]) => [(x + 1.2) / 2.4, (y + 1.2) / 2.4]);
}

/** How far muzzle and eyes stand out from the round head. */
function relief({ snout, wide, eye }: Breed, x: number, y: number): number {
  const low = y - eye.y - 0.4;
  return (
    snout * bump(x, wide) * bump(low, 0.24) +
    0.06 * bump(Math.abs(x) - 0.13, 0.13) * bump(low, 0.12) -
    0.05 * bump(Math.abs(x) - eye.x, eye.size) * bump(y - eye.y, eye.size)
  );
}

function nose(breed: Breed): Part[] {
  const y = breed.eye.y + 0.3;
  const depth = HEAD[2] * Math.sqrt(1 - (y / HEAD[1]) ** 2) + relief(breed, 0, y);
  const skin = { colour: hex(breed.nose), gloss: 0.7 };
  // The longer a muzzle, the larger the nose at its end.
  const size = 0.075 + 0.16 * breed.snout;
  if (!breed.disc)
    return [form(ball([0, y, depth + 0.01], [size, size * 0.68, size * 0.68], 0, 14), skin)];
  const hole = { colour: scale(skin.colour, 0.25) };
  return [
    form(ball([0, y + 0.04, depth], [0.27, 0.2, 0.13], 0.2), { ...skin, gloss: 0.3 }),
    ...[-0.1, 0.1].map((x) => form(ball([x, y + 0.04, depth + 0.12], [0.04, 0.07, 0.03]), hole)),
  ];
}

/** The legs of one side; the one in front may be lifted, 0 to 1. */
function sittingLegs(side: number, lift: number, coat: Material, paws: Material): FurPart[] {
  const shoulder: Vec = [side * 0.36, 1.45, 0.12],
    foot: Vec =
      lift > 0 ? [side * (0.75 + 0.2 * lift), 1.5 - 0.75 * lift, 0.85] : [side * 0.3, 2.72, 0.42];
  const [x, y] = between(shoulder, foot, 0.5);
  const middle: Vec = [x + side * 0.12 * lift, y + 0.2 * lift, 0.5];
  const thick = (at: number) => 0.25 * smooth(-0.3, 0.35, at) - 0.03 * at;
  const front = tube([shoulder, middle, foot], thick, { rows: 30, sides: 26 });
  const back = ball([side * 0.66, 2.42, 0.05], [0.36, 0.42, 0.5], 0, 34);
  return [
    { shaggy: 0.5, sheet: front, material: coat },
    { shaggy: 0.7, sheet: back, material: coat },
    form(ball(foot, [0.24, 0.2, 0.27], 0, 24), paws),
    form(ball([side * 0.64, 2.78, 0.46], [0.24, 0.16, 0.32], 0, 20), paws),
  ];
}

/** Half of a trunk that stands on four legs. */
const LENGTH = 1.4;

/** How much lower it is than others because of its short legs. */
const sunk = ({ legs = 1 }: Breed) => 0.8 * (1 - legs);

/** Where an animal carries its head. */
export function headPlace(kind: Kind, { gait, lies, bow = 0 }: AnimalPose): Place {
  if (lies) return onPaws;
  return gait === undefined ? here : moved(0, sunk(breeds[kind]) + 0.9 * bow, 0.2 * bow);
}

/** Between the head and the back of one that runs. */
const neck = tube(vecs`0 0.2 -0.2, 0 0.85 -0.5, 0 1.4 -1.1`, 0.62, { rows: 24, sides: 30 });

/** Turns the sitting trunk onto its belly, behind the head. */
const lying = setAt([0, 1.3, 0.55], 0, -1.5);
/** How far trunk and head sink of an animal that lies down. */
const onFloor = moved(0, 0.72, 0);
export const onPaws = moved(0, 1.65, 0.45);

/** A haunch, and a leg with its paw below the chin. */
const lyingLegs = (side: number, coat: Material, paws: Material): FurPart[] => [
  { shaggy: 0.7, sheet: ball([side * 0.66, 2.4, -1.9], [0.36, 0.46, 0.62], 0, 34), material: coat },
  { shaggy: 0.3, sheet: ball([side * 0.38, 2.56, 0.2], [0.28, 0.3, 0.85], 0, 30), material: coat },
  form(ball([side * 0.36, 2.72, 0.95], [0.24, 0.18, 0.5], 0, 24), paws),
];
/** Where the tail is then. */
const raised = setAt([0.05, -1.25, -1.9], 1.5, 0.2);

/** A leg that swings once a step; it is lifted on its way forward. */
function runningLeg(hip: Vec, step: number, coat: Material, paws: Material, ahead = 0): FurPart[] {
  const [x, high, z] = hip;
  const swing = Math.sin(step * Math.PI * 2),
    lift = Math.max(0, Math.cos(step * Math.PI * 2));
  const foot: Vec = [x, 2.75 - 0.45 * lift, z + 0.75 * swing + ahead];
  const knee: Vec = [x, (high + 2.8) / 2 - 0.2 * lift, z + 0.3 * swing + 0.15 * lift];
  const thick = (at: number) => 0.3 - 0.1 * at;
  return [
    { shaggy: 0.5, sheet: tube([hip, knee, foot], thick, { rows: 26, sides: 22 }), material: coat },
    form(ball(foot, [0.21, 0.15, 0.27], 0, 20), paws),
  ];
}

function mane({ mane: colour }: Breed): FurPart[] {
  if (!colour) return [];
  const around = loop((turn) => [Math.sin(turn) * 0.95, 0.08 - Math.cos(turn) * 0.9, -0.18]);
  const ring = tube(around, 0.36, { rows: 190, sides: 48 });
  return [{ shaggy: 1.7, sheet: ring, material: fur(hex(colour)) }];
}

/** A tail beside whoever sits, and around whoever lies there. */
const upright = vecs`0.5 2.6 -0.5, 1.15 2.65 -0.3, 1.4 2.15 -0.15, 1.3 1.55 -0.1, 1.5 1.2 -0.05`,
  /** As high as its head. */
  bushy = vecs`0.4 2.6 -0.6, 1.25 2.55 -0.7, 1.5 1.7 -0.65, 1.25 0.8 -0.6, 1.4 0.05 -0.5, 2 -0.1 -0.4, 2.2 0.4 -0.35`,
  curled = vecs`0.1 2.2 -2.4, 0.75 2.45 -2.75, 1.2 2.55 -2.1, 1.25 2.58 -1.2, 1.1 2.6 -0.5`;

/** Its root stays where it is. */
const wagged = ({ tail }: Breed, wag = 0) =>
  (tail > 0.5 ? bushy : upright).map(
    ([x, y, z], index): Vec => [x + 0.16 * index * wag, y + 0.05 * index * wag, z],
  );

function tail({ tail: thick }: Breed, material: Material, path: readonly Vec[]): FurPart[] {
  if (thick === 0) return [];
  const width = (at: number) => thick * (0.7 + 0.5 * Math.sin(at * 3)) * rounded(at, 0.3);
  return [{ shaggy: 1, sheet: tube(path, width, { rows: 46, sides: 26 }), material }];
}

/** The light chest, and the bands or spots across the back. */
const bib = (coat: Colour, { light, bands, spots }: Breed) =>
  texture(bands || spots ? 256 : 96, [0, 0], [1, 1], (pen) => {
    const colour = hex(light);
    if (bands || spots) boxes(pen, coat)`0 0 1 1`;
    if (spots) spotted(pen, hex(spots), [0, 0, 1], 110, 0.022);
    if (bands) {
      pen.strokeStyle = css(hex(bands), 0.9);
      pen.lineWidth = 0.03;
      for (const y of [0.22, 0.34, 0.46, 0.58, 0.7])
        for (const side of [-1, 1])
          pen.stroke(
            flow(
              dots`${0.5 + side * 0.5} ${y}, ${0.5 + side * 0.3} ${y + 0.03}, ${0.5 + side * 0.17} ${y - 0.02}`,
            ),
          );
    }
    spot(pen, 0.5, 0.36, 0.17, 0.36, colour, 1);
    spot(pen, 0.5, 0.34, 0.13, 0.3, colour, 1);
  });
