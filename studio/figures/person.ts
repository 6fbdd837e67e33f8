import { type CostumeName, sew } from "../clothes/costumes";
import { type HeadwearName, headwear } from "../clothes/headwear";
import type { Colours } from "../clothes/tailor";
import { type Colour, hex, mix } from "../renderer/colour";
import { createRandom, type Random } from "../renderer/random";
import {
  about,
  form,
  type Material,
  type Part,
  type Place,
  placed,
  type Texture,
  turned,
  type Vec,
  within,
} from "../renderer/sculpt";
import type { Make } from "../things/making";
import { type Build, builds, createBody, type Pose } from "./body";
import { type Expression, paintFace } from "./face";
import { growHair, type HairStyle } from "./hair";
import { createHead, earrings, ears, type Features, glasses } from "./head";

export type Age = "woman" | "man" | "girl" | "boy" | "grandmother" | "grandfather";

export type Person = {
  age: Age;
  hair: HairStyle;
  costume: CostumeName;
  headwear?: HeadwearName;
  /** The colour of the hair, if it isn't its own. */
  dye?: Colour;
  /** Otherwise some wear them. */
  glasses?: true;
  /** How full it is: 1 is short, 2 is long. */
  beard?: number;
  /** Where that is known of someone grown. */
  years?: number;
  /** The size of the head, 1 where it says more than the rest. */
  head?: number;
  /** Has trained for years. */
  strong: boolean;
  /** Where someone is neither slim nor full, there is none. */
  shape?: "slim" | "full";
  /** What else is unusual about their body. */
  build?: Partial<Build>;
  /** If it isn't one that most people have. */
  skin?: Colour;
  colours: Omit<Colours, "skin">;
  seed: number;
};

export function buildOf({ build, ...person }: BodyOf): Build {
  return { ...usualBuildOf(person), ...build };
}

type BodyOf = Pick<Person, "age" | "strong" | "shape" | "build">;

function usualBuildOf({ age, strong, shape }: BodyOf): Build {
  if (age === "girl" || age === "boy") return builds.child;
  const build = age === "man" || age === "grandfather" ? builds.man : builds.woman;
  if (strong) return { ...build, ...muscles };
  const size = shape === "full" ? 1.22 : shape === "slim" ? 0.9 : 1;
  const { broad, waist, arms } = build;
  return { ...build, broad: broad * size, waist: waist * size ** 1.5, arms: arms * size };
}

const muscles = { shoulderX: 1.36, neck: 1.6, broad: 1.34, waist: 1.16, arms: 1.85 };

const skins = ["#f8dccd", "#f3cdb6", "#efc3a6", "#e6b492", "#d9a07c"] as const;
const hairs = ["#17110f", "#1d1416", "#33201a", "#4a2a1a", "#6b3d22", "#4a1c1c"] as const;

const grey = hex("#a8a39e");

function featuresOf(age: Age, random: Random): Features {
  const about = (middle: number, by: number) => middle + random.between(-by, by);
  const some = () => random.between(-1, 1);
  const eyes = { eyes: some(), apart: some(), tilt: some() };
  const own = { ...eyes, nose: some(), lips: some(), brows: some(), long: some() };
  if (age === "girl" || age === "boy")
    return { ...own, jaw: about(0.35, 0.2), young: about(0.95, 0.1), strong: 0 };
  if (age === "man" || age === "grandfather")
    return { ...own, jaw: about(0.3, 0.35), young: 0, strong: about(0.75, 0.25) };
  return { ...own, jaw: about(0.25, 0.4), young: about(0.16, 0.16), strong: about(0.08, 0.12) };
}

/** All that stays the same, however someone stands and looks. */
function characterOf(person: Person) {
  const { age, seed, costume, headwear: hat, hair: style, colours } = person;
  const random = createRandom(seed);
  const isOld = age === "grandmother" || age === "grandfather",
    isMale = age === "man" || age === "grandfather" || age === "boy",
    isWoman = age === "woman" || age === "grandmother";
  const head = createHead(featuresOf(age, random));
  const usual = mix(hex(random.pick(skins)), hex("#c98a62"), isMale ? 0.3 : 0);
  const skin = person.skin ?? usual;
  const { years = 30 } = person;
  const young = hex(random.pick(hairs));
  const grown = isOld ? grey : mix(young, grey, Math.min(0.6, Math.max(0, (years - 42) / 25)));
  const hair = person.dye ?? grown;
  const makeUp = {
    skin,
    hair,
    iris: hex("#4a2a1c"),
    lips: hex(random.pick(["#c83c4c", "#d0505a", "#b83444"])),
    strength: isWoman && !isOld ? random.between(0.65, 1) : 0.08,
    lines: isOld ? 0.9 : Math.min(0.75, Math.max(0, (years - 36) / 25)),
    beard: person.beard ?? (age === "grandfather" ? 0.8 : 0),
    ...(costume === "hanfu" && age === "woman" && random.chance(0.6) && { flower: hex("#c8202c") }),
  };
  const flesh: Material = { colour: skin, soft: 0.9, gloss: 0.14 };
  const onHead = [...ears(head, flesh), ...growHair(style, hair, hex("#e0a840"), seed)];
  if (isWoman && random.chance(0.7)) onHead.push(...earrings(head, random.chance(0.5)));
  const suitsGlasses = !isOld && !/hanfu|fairy|armour|festival|gown/.test(costume);
  const likesGlasses = suitsGlasses && random.chance(0.15);
  if (person.glasses || likesGlasses) onHead.push(...glasses(head));
  const makeHat: Make | undefined = hat && headwear[hat];
  if (makeHat) onHead.push(...makeHat({ ...colours, random: createRandom(seed) }));
  return { head, makeUp, flesh, onHead };
}

/**
 * A person ready to stand and move. `detail` is the size on the picture of half a head, in pixels; a close
 * picture shows no more than the shoulders.
 */
export function createActor(person: Person, detail: number, isClose: boolean) {
  const { seed, costume, colours } = person;
  const { head, makeUp, flesh, onHead } = characterOf(person);
  const size = Math.min(1024, Math.ceil(detail * 2.8));
  let shown: { expression: Expression; face: Texture } | undefined;
  const faceWith = (expression: Expression) => {
    if (shown?.expression !== expression)
      shown = { expression, face: paintFace(head, makeUp, expression, size) };
    return shown.face;
  };
  const cloths = new Map<string, Texture>();
  const paint = (name: string, draw: (random: Random) => Texture): Texture => {
    const cloth = cloths.get(name) ?? draw(createRandom(seed + name.length));
    cloths.set(name, cloth);
    return cloth;
  };

  return {
    skin: flesh,
    /** Also tells where the head and the hand at the right of the picture are. */
    pose(pose: Pose, expression: Expression): { parts: Part[]; head: Place; hand: Vec } {
      const body = createBody(buildOf(person), pose);
      const face = { ...flesh, gloss: 0.04, texture: faceWith(expression) };
      const clothes = sew(costume, {
        body,
        colours: { ...colours, skin: flesh.colour },
        // The same numbers each time, so that folds stay where they are.
        random: createRandom(seed + 1),
        detail: Math.min(720, Math.ceil(detail * 4)),
        shows: isClose ? "bust" : "whole",
        paint,
      });
      const size = about([0, 0.95, 0], turned(0, 0, 0, person.head ?? 1));
      const place = within(body.head, size);
      const parts = [...placed([form(head.sheet, face), ...onHead], place), ...clothes];
      return { parts, head: place, hand: body.arms[1][2] };
    },
  };
}
