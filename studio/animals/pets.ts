import { cloth, plain, sewn, woven } from "../clothes/fabric";
import { type HeadwearName, headwear } from "../clothes/headwear";
import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { dots, vecs } from "../renderer/curves";
import { boxes, flow } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { ball, form, type Material, mantle, type Part, sheet, tube } from "../renderer/sculpt";
import {
  add,
  loop,
  moved,
  orbit,
  type Place,
  placed,
  setAt,
  stretched,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { built } from "../things/built";
import { gold, type Make, type Making, pipe, white } from "../things/making";
import { great, isLarge, isSmall, isVehicle, shapeThing, type ThingName } from "../things/things";
import { headPlace, shapeAnimal } from "./animals";
import { breeds, type Kind } from "./breeds";
import type { AnimalPose } from "./pose";
import { isSprite, type SpriteName, shapeSprite } from "./sprites";
import type { Tricks } from "./tricks";

export type Creature = Kind | SpriteName;

/** An animal, what it wears, and who and what is beside it. */
export interface Pet {
  animal: Creature;
  /** One at its side, or one at each. */
  friends?: readonly Creature[];
  /** Its colour and those of its friends, where words tell them. */
  coats?: readonly (Colour | undefined)[];
  hat?: HeadwearName;
  outfit?: OutfitName;
  /** Up to three. */
  beside?: readonly ThingName[];
  /** The colours that words give to them. */
  tints?: ReadonlyMap<ThingName | undefined, Colour | undefined> | undefined;
  /** It is on its way somewhere, instead of sitting there. */
  runs?: boolean;
  /** What it is doing, instead of sitting there. */
  does?: Tricks | undefined;
  swims?: boolean;
  lies?: boolean;
  sleeps?: boolean;
  /** It looks at the first thing, which is before it. */
  watches?: boolean;
  /** Where it has the first thing. */
  holds?: keyof typeof grips;
}

/** Lies around the body from the neck down to `low`, 0 to 1, a little off the fur. */
const wrap = (low: number, out: number, flare = 0) =>
  mantle(20, 54, (around, v) => {
    const down = 0.56 + (0.5 + 1.5 * low) * v;
    const wide = (1 + out + flare * v) * Math.sin(down);
    return add([0, 1.85, -0.15], orbit(around, 0.84 * wide, -1.08 * Math.cos(down), 0.86 * wide));
  });

const collar = (thick: number, material: Material, low = 0) => {
  const middle: Vec = [0, 0.98, -0.12];
  const line = loop((turn) => add(middle, orbit(turn, -0.62, -low * Math.cos(turn), -0.66)));
  return pipe(material, line, thick, { rows: 44, sides: 12 });
};

/** Two loops and a knot. */
const bow = (size: number, material: Material, [x, y, z]: Vec = [0, 1.08, 0.62]) => [
  ...[-1, 1].map((side) =>
    form(ball([x + side * size * 0.9, y, z], [size, size * 0.62, size * 0.3], 0.2), material),
  ),
  form(ball([x, y, z + size * 0.15], [size * 0.3, size * 0.34, size * 0.3]), {
    ...material,
    colour: scale(material.colour, 0.7),
  }),
];

/** Of the cloth that lies around an animal; its front is in the middle. */
const SIZE = [1, 0.5] as const;

/** What an animal wears below its head. */
const outfits = {
  bow: ({ accent }) => [collar(0.1, cloth(accent)), ...bow(0.2, cloth(accent))],
  collar: ({ accent }) => [
    collar(0.13, { colour: accent, gloss: 0.3 }),
    form(ball([0, 1.2, 0.68], [0.13, 0.15, 0.05]), gold),
  ],
  bell: ({ accent }) => [
    collar(0.11, { colour: tone(0.55, 0.2, 27), gloss: 0.3 }),
    form(ball([0, 1.16, 0.66], [0.14, 0.15, 0.14]), gold),
    ...bow(0.1, cloth(accent), [0, 1.02, 0.68]),
  ],
  scarf({ main, accent, random }) {
    const wool = sewn(woven("stripes", accent, main, 0.12), SIZE, random);
    const end = tube(vecs`0.34 1.05 0.6, 0.42 1.5 0.74, 0.4 2.05 0.78`, 0.19, { flat: 0.35 });
    return [collar(0.17, wool, 0.06), form(end, wool)];
  },
  /** A dark suit with a white shirt. */
  suit({ accent, random }) {
    const dark = tone(0.28, 0.04, 260);
    const coat = sewn(plain(dark), SIZE, random, (pen) => {
      pen.fillStyle = css(white);
      pen.fill(flow(dots`0.42 -0.02, 0.5 0.3, 0.58 -0.02`));
      pen.fillStyle = css(scale(dark, 3));
      for (const y of [0.36, 0.43]) pen.fillRect(0.497, y, 0.008, 0.014);
    });
    return [form(wrap(0.62, 0.09), coat), collar(0.08, cloth(white)), ...bow(0.17, cloth(accent))];
  },
  /** Red brocade with golden frogs, for the New Year. */
  brocade({ random }) {
    const yellow = tone(0.83, 0.13, 85);
    const fabric = woven("medallions", tone(0.5, 0.19, 27), yellow, 0.075);
    const silk = sewn(fabric, SIZE, random, (pen) => {
      boxes(pen, yellow)`0.497 0 0.006 0.5`;
      for (const y of [0.1, 0.2, 0.3, 0.4]) pen.fillRect(0.47, y, 0.06, 0.012);
    });
    return [form(wrap(0.62, 0.1), silk), collar(0.11, cloth(yellow))];
  },
  jumper({ main, accent, random }) {
    const wool = sewn(woven("checks", main, mix(accent, main, 0.3), 0.08), SIZE, random);
    return [form(wrap(0.55, 0.1), wool), collar(0.14, cloth(accent))];
  },
  raincoat({ random }) {
    const yellow = tone(0.86, 0.16, 92);
    const coat = sewn(plain(yellow), SIZE, random, (pen) => {
      boxes(pen, scale(yellow, 0.6))`0.496 0 0.008 0.5`;
      for (const y of [0.12, 0.26, 0.4]) pen.fillRect(0.485, y, 0.03, 0.02);
    });
    return [form(wrap(0.7, 0.12, 0.12), { ...coat, gloss: 0.5 }), collar(0.13, cloth(yellow))];
  },
  /** For emperors and heroes. */
  cape({ accent }) {
    const velvet = mix(accent, tone(0.45, 0.19, 25), 0.75);
    const fall = sheet(24, 40, (u, v) => {
      const around = 0.62 + u * (Math.PI * 2 - 1.24);
      const wide = 0.62 + 0.8 * v ** 0.6 + 0.06 * Math.sin(around * 9) * v;
      return add([0, 0.96, -0.15], orbit(around, wide * 1.05, 1.86 * v, 0.6 + 0.55 * v));
    });
    return [
      { ...form(fall, cloth(velvet)), open: true },
      collar(0.16, { colour: white, fuzz: 0.9, soft: 0.4 }),
      form(ball([0, 1.1, 0.68], [0.11, 0.11, 0.08]), gold),
    ];
  },
  /** Sunglasses. */
  shades: built(
    ["pane", "box", -0.38, 0.06, 0.88, 0.3, 0.2, 0.05, 0.3],
    ["pane", "box", 0.38, 0.06, 0.88, 0.3, 0.2, 0.05, 0.3],
    ["pane", "box", 0, 0, 0.93, 0.12, 0.035, 0.03],
  ),
} satisfies Record<string, Make>;

export type OutfitName = keyof typeof outfits;

/** Stands on the same floor, smaller, beside the middle. */
const standing = (x: number, z: number, size: number, foot: number) =>
  setAt([x, FOOT - foot * size, z], x * -0.12, 0, 0, size);

const grips = {
  mouth: setAt([0, 1.2, 1.1], 0, 0, 0, 0.32),
  paws: setAt([0, 2.4, 1.05], 0, 0, 0, 0.42),
  /** Up there one sees it also from the front. */
  back: setAt([0, -0.75, -0.35], 0, 0, 0, 0.42),
};

/** Animals sit this far below the middle of their heads. */
export const FOOT = 2.9;

/** What an animal sits in. */
const vessels = /^(?:tub|carton|basket)$/;

/** What an animal wears on a head that is held so, and below it. */
export function wornBy(
  { hat, outfit }: { hat?: HeadwearName | undefined; outfit?: OutfitName | undefined },
  making: Making,
  head: Place,
): Part[] {
  const makeHat: Make | undefined = hat && headwear[hat];
  const makeOutfit: Make | undefined = outfit && outfits[outfit];
  // Their heads are broader than ours.
  const onTop = within(head, within(moved(0, -0.1, 0.02), stretched(1.02, 0.84, 0.88)));
  return [
    ...(makeHat ? placed(makeHat(making), onTop) : []),
    ...(makeOutfit ? placed(makeOutfit(making), outfit === "shades" ? head : moved(0, 0)) : []),
  ];
}

/** All of the group; `detail` is the size on the picture of half a head, in pixels. */
export function shapePet(pet: Pet, making: Making, seed: number, pose: AnimalPose, detail: number) {
  const { animal, friends = [], outfit, coats = [], beside = [], tints } = pet;
  // Without them it would be taken for a dog.
  const { hat = animal === "deer" ? "antlers" : undefined } = pet;
  const shape = (name: Creature, own: number, pose: AnimalPose, colour?: Colour) =>
    isSprite(name)
      ? shapeSprite(name, making, pose, FOOT, detail)
      : shapeAnimal(name, own, pose, detail, colour);
  // Small beings have their faces lower.
  const carried = isSprite(animal) ? moved(0, 0.82) : headPlace(animal, pose);
  const head = within(carried, turned(...pose.head));
  const alone = [...shape(animal, seed, pose, coats[0]), ...wornBy({ hat, outfit }, making, head)];
  const side = sideOf(pose);
  const isRunning = pose.gait !== undefined;
  const calm = { ...pose, wave: 0, head: [isRunning ? 0 : -pose.head[0], 0, 0] as const };
  return [
    ...alone,
    ...friends.flatMap((friend, index) => {
      const size = Math.min(1.15, Math.max(0.5, (0.8 * sizeOf(friend)) / sizeOf(animal)));
      const aside = (index === 0 ? side : -side) * HALF * (1 + size);
      const parts = shape(friend, seed + 1 + index, calm, coats[index + 1]);
      return placed(parts, placeOfFriend(pose, index + 1, aside, size));
    }),
    ...beside.flatMap((name, index) => {
      const tint = tints?.get(name);
      const own = { tints, ...(tint && { main: tint, tint }), random: createRandom(seed + 2) };
      const place = placeOfThing(pet, index, pose, head);
      return placed(shapeThing(name, { ...making, ...own }), place);
    }),
  ];
}

/** How far an animal reaches to each side; tails may be behind others. */
const HALF = 1.35;

/** Who and what is with an animal stands where it doesn't look. */
const sideOf = ({ head: [yaw] }: AnimalPose) => (yaw < 0 ? 1 : -1);

/** How large an animal is beside others. */
export const sizeOf = (name: Creature) => (isSprite(name) ? 0.6 : breeds[name].size);

/** Those who run follow each other; from the front one sees each beside the one before. */
function placeOfFriend({ gait, turn }: AnimalPose, next: number, aside: number, size: number) {
  if (gait !== undefined)
    return standing(turn ? 0 : next * Math.abs(aside), -3.3 * next, size, FOOT);
  // Smaller ones are before larger ones.
  return standing(aside, size < 1 ? 0.6 : -0.4, size, FOOT);
}

/** Where something is that an animal has with it. */
function placeOfThing(
  { animal, friends = [], beside = [], holds, watches }: Pet,
  index: number,
  pose: AnimalPose,
  head: Place,
): Place {
  const name = beside[index]!;
  if (vessels.test(name)) return moved(0, FOOT);
  // Under an umbrella there is room for their ears.
  if (name === "umbrella") return setAt([1.2, 2.2, 0.9], 0.1, 0, -0.2, 1.7);
  const isRunning = pose.gait !== undefined,
    isFirst = index === 0;
  if (holds === "back" && isFirst) return within(head, grips.back);
  if (holds && isFirst)
    return holds === "mouth" || isRunning ? within(head, grips.mouth) : grips.paws;
  const side = sideOf(pose),
    isBeast = name.startsWith("beast");
  // It shows its face, whichever way they run.
  const facing = turned(-(pose.turn ?? 0));
  // Beside them there is room for a whole car.
  if (isVehicle(name) || great.test(name))
    return within(standing(side * 4.8, -2.5, 2 / sizeOf(animal), 0), facing);
  if (isLarge(name) && !isBeast) return within(standing(side * 1.6, -1.5, 1.25, 0), facing);
  const isFlying = /[🦋🐝🪰🦟🥏]/u.test(name),
    isBroad = pose.lies || isBeast || vessels.test(beside[0]!);
  // What they run after is before them, and so is what stands with several.
  const isBefore = (friends.length > 0 && !isFlying) || (isFirst && (isRunning || watches));
  const places = dots`-1.25 0.95, 1.45 0.7, -2.2 -0.2, 0 2.1, 1.4 2.1, -1.4 2.1`;
  const [x, z] = places[isBefore ? index + 3 : index]!;
  const aside = isBroad ? 1.6 : isFlying ? 1.35 : 1,
    size = isBeast && !isSmall(name) ? 0.75 : 0.5;
  return within(standing(side * x * aside, z, size, isFlying ? 4.5 : 0), facing);
}
