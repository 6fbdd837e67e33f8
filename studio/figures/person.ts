import { coatOf, shapeHead } from "../animals/animals";
import type { Kind } from "../animals/breeds";
import { type CostumeName, sew } from "../clothes/costumes";
import type { Colours } from "../clothes/fitting";
import { type HeadwearName, headwear, lyingHats } from "../clothes/headwear";
import { type Colour, hex, mix } from "../renderer/colour";
import type { Dot, Pen } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { form, type Material, type Part, type Texture } from "../renderer/sculpt";
import { about, placed, setAt, turned, within } from "../renderer/space";
import type { Make } from "../things/making";
import { type Build, builds, createBody, type Pose } from "./body";
import { type Expression, paintFace } from "./face";
import { growBeard, growHair, type HairStyle, hairEdgeOf } from "./hair";
import { createHead, earrings, ears, type Features, glasses, mask } from "./head";
import { pressed } from "./skull";
import { agedBy, greyAt, grownBy, yearsOf } from "./years";

export type Age = "woman" | "man" | "girl" | "boy" | "grandmother" | "grandfather";

export const isOld = (age: Age) => age === "grandmother" || age === "grandfather";
export const isChild = (age: Age) => age === "girl" || age === "boy";
export const isMale = (age: Age) => age === "man" || age === "boy" || age === "grandfather";

/**
 * Draws a head from a photo on a body: its chin is there, so large is one unit, so far it leans to the right, and so
 * it looks.
 */
export type Wear = (
  pen: Pen,
  chin: Dot,
  zoom: number,
  lean: number,
  look: Pick<Expression, "open" | "blink">,
) => void;

/** How someone is who isn't as most people are; of round ones only the face is. */
export type Shape = "slim" | "full" | "expecting" | "tall" | "short" | "round";

export type Person = {
  age: Age;
  hair: HairStyle;
  costume: CostumeName;
  headwear?: HeadwearName;
  /** Its colour, if that isn't one of the clothes. */
  hat?: Colour;
  shoes?: Colour;
  /** The head of an animal that does as people do. */
  species?: Kind;
  /** The colours of the hair and the eyes, if they aren't their own. */
  dye?: Colour;
  iris?: Colour;
  glasses?: true | "dark" | "mask";
  /** Too young to stand, and wrapped in a cloth. */
  isBaby?: boolean;
  /** How full it is: 1 is short, 2 is long. */
  beard?: number;
  /** Where that is known. */
  years?: number;
  /** How they look on a picture, whatever others feel. */
  feels?: Partial<Expression> | undefined;
  /** The size of the head, 1 where it says more than the rest. */
  head?: number;
  /** How far a drawing changes their face, up to 1: large eyes and small features. */
  cartoon?: number;
  /** The head of someone from a photo, in place of a painted one. */
  worn?: Wear;
  /** Has trained for years. */
  strong: boolean;
  isBarefoot?: boolean;
  shapes?: readonly Shape[];
  /** What else is unusual about their body. */
  build?: Partial<Build>;
  /** If it isn't one that most people have. */
  skin?: Colour;
  colours: Omit<Colours, "skin">;
  seed: number;
};

export function buildOf(person: BodyOf): Build {
  const { age, strong, shapes = [], build: own } = person;
  const years = yearsOf(person);
  const grown = isMale(age) ? builds.man : builds.woman;
  const usual = isChild(age) ? growing(grown, years) : grown;
  const build = shapes.reduce(stretched, usual);
  if (strong) return { ...build, ...muscles, ...own };
  const size = shapes.includes("full") ? 1.2 : shapes.includes("slim") ? 0.86 : 1;
  const old = agedBy(years);
  const { neck, broad, waist, arms, hips, legs } = build;
  // With the years people grow rounder in the middle, but for slim ones.
  const round = size < 1 ? 0 : 0.25 * Math.min(1, old * 2);
  const belly = shapes.includes("expecting") ? 1 : isMale(age) ? round * size : 0;
  return {
    ...build,
    arms: arms * size,
    legs: legs * size,
    hips: hips * size * (1 + 0.4 * round),
    neck: neck * size * (1 + 0.16 * old),
    broad: broad * size * (1 + 0.05 * old),
    // Slim men have no narrow waist.
    waist: waist * size ** (size < 1 && isMale(age) ? 1 : 2.2) * (1 + round / size ** 3),
    ...(belly > 0 && { belly }),
    ...(old > 0.3 && { stoop: (old - 0.3) / 0.7 }),
    ...own,
  };
}

/** Tall people have longer legs and arms. */
function stretched(build: Build, shape: Shape): Build {
  const part = shape === "tall" ? 1.13 : shape === "short" ? 0.84 : 1;
  const { hipY, soleY, arm } = build;
  return { ...build, soleY: hipY + (soleY - hipY) * part, arm: arm * part ** 0.5 };
}

type BodyOf = Pick<Person, "age" | "strong" | "shapes" | "years" | "build">;

/** A child of eight years, or on the way from there to who they will be; smaller ones are as broad, but shorter. */
function growing(grown: Build, years: number): Build {
  const tall = Math.min(0.8, grownBy(years));
  const grow = (name: keyof typeof builds.child) => {
    const part = /Y$|^arm$/.test(name) ? tall : Math.max(0, tall);
    return builds.child[name] * (1 - part) + grown[name] * part;
  };
  return Object.fromEntries(names.map((name) => [name, grow(name)])) as Build;
}
const names = Object.keys(builds.child) as (keyof typeof builds.child)[];

const muscles = { shoulderX: 1.36, neck: 1.6, broad: 1.34, waist: 1.16, arms: 1.85 };

const skins = ["#f8d6c4", "#f6cfba", "#f3c8b0", "#efc0a6", "#e8b697"] as const;
const hairs = ["#231a18", "#2a1d1c", "#35231d", "#432c22", "#533524"] as const;

const grey = hex("#9d9893");
/** The cloth of doctors' masks. */
const surgical: Colour = [0.55, 0.74, 0.86];

function featuresOf(person: Person, random: Random): Features {
  const { age, shapes = [] } = person;
  const years = yearsOf(person);
  const [old, grown] = [agedBy(years), grownBy(years)];
  const about = (middle: number, by: number) => middle + random.between(-by, by);
  const some = () => random.between(-1, 1);
  const eyes = { eyes: some(), apart: some(), tilt: some() - 0.7 * old };
  const rest = { nose: some() + 0.6 * old, lips: some() - old, brows: some(), long: some() };
  const isFull = shapes.some((shape) => shape === "full" || shape === "round");
  const round = isFull ? 0.7 : shapes.includes("slim") ? -0.35 : 0;
  // Faces are fullest in the middle of life.
  const full = round + 0.3 * Math.sin(Math.PI * old) + 0.25 * some();
  const face = { ...eyes, ...rest, old, full };
  if (isChild(age)) {
    const [jaw, young] = [about(0.35, 0.2), about(Math.max(0.1, 1.4 - 0.07 * years), 0.08)];
    return { ...face, jaw, young, strong: isMale(age) ? 0.4 * grown : 0 };
  }
  if (isMale(age))
    return { ...face, jaw: about(0.5 + 0.3 * old, 0.3), young: 0, strong: about(0.75, 0.25) };
  const [jaw, young] = [about(0.25 + 0.3 * old, 0.4), about(0.16 * (1 - old), 0.16)];
  return { ...face, jaw, young, strong: about(0.08, 0.12) };
}

/** The eyes of a child are large already. */
function drawnAs(face: Features, cartoon = 0): Features {
  const part = cartoon * (1 - 0.75 * Math.min(1, face.young));
  return {
    ...face,
    young: face.young + 0.7 * part,
    eyes: face.eyes + 2 * part,
    strong: face.strong * (1 - 0.6 * part),
    nose: face.nose - 1.2 * part,
  };
}

/** All that stays the same, however someone stands and looks. */
function characterOf(person: Person) {
  const { age, seed, costume, headwear: hat, hair: style, colours } = person;
  const random = createRandom(seed);
  const isWoman = !isMale(age) && !isChild(age);
  const head = createHead(drawnAs(featuresOf(person, random), person.cartoon));
  const years = yearsOf(person);
  const old = agedBy(years);
  const sun = isMale(age) ? 0.2 + 0.1 * old : 0;
  const usual = mix(hex(random.pick(skins)), hex("#cf9874"), sun);
  const skin = person.skin ?? (person.species ? coatOf(person.species, seed) : usual);
  const hair = person.dye ?? mix(hex(random.pick(hairs)), grey, greyAt(years));
  const makeUp = {
    skin,
    hair,
    iris: person.iris ?? hex("#3d2015"),
    lips: hex(random.pick(["#c83c4c", "#d0505a", "#b83444"])),
    strength: isWoman && !isOld(age) ? random.between(0.3, 0.65) * (1 - old) : 0.05,
    hairEdge: hairEdgeOf(style),
    lines: old,
    // Stubble.
    beard: person.beard ?? (isMale(age) && !isChild(age) ? 0.2 + 0.6 * old : 0),
  };
  const flesh: Material = { colour: skin, soft: 0.9, gloss: 0.14 };
  const makeHat: Make | undefined = hat && headwear[hat];
  const dyes = person.hat ? { main: person.hat, accent: person.hat } : colours;
  const hatParts = makeHat ? makeHat({ ...colours, ...dyes, random: createRandom(seed) }) : [];
  if (person.species)
    return { head, makeUp, flesh: { ...flesh, fuzz: 0.8 }, onHead: placed(hatParts, onFur) };
  const isLow = hat && !lyingHats.has(hat);
  const grown = growHair(style, hair, hex("#e0a840"), seed);
  const onHead = [...ears(head, flesh), ...(isLow ? grown.map(pressed) : grown)];
  if (isWoman && random.chance(0.7)) onHead.push(...earrings(head, random.chance(0.5)));
  if (person.glasses === "mask")
    onHead.push(mask(head, costume === "hanfu" ? colours.main : surgical));
  else if (person.glasses) onHead.push(...glasses(head, person.glasses === "dark"));
  if (person.beard && person.beard >= 1) onHead.push(...growBeard(hair, person.beard, seed));
  onHead.push(...(isLow ? placed(hatParts, drawnDown) : hatParts));
  return { head, makeUp, flesh, onHead };
}

/** So small a head isn't seen behind the one that is worn instead. */
const HIDDEN = 0.02;

/** Down to the forehead, and around the hair. */
const drawnDown = setAt([0, 0.24, 0], 0, 0, 0, 1.13);

/** Between the ears of an animal. */
const onFur = setAt([0.04, -0.24, 0.08], 0, 0.05, 0.08, 0.7);

/**
 * A person ready to stand and move. `detail` is the size on the picture of half a head, in pixels; a close
 * picture shows no more than the shoulders.
 */
export function createActor(person: Person, detail: number, isClose: boolean) {
  const { seed, costume, colours } = person;
  const { head, makeUp, flesh, onHead } = characterOf(person);
  const size = Math.min(1024, Math.ceil(detail * 2.8));
  let shown: { expression: Expression; face: Texture } | undefined;
  const faceOf = (expression: Expression): Part[] => {
    const { blink, open } = expression;
    if (person.species)
      return shapeHead(person.species, seed, { head: [0, 0, 0], wave: 0, blink, open }, detail);
    if (shown?.expression !== expression)
      shown = { expression, face: paintFace(head, makeUp, expression, size) };
    return [form(head.sheet, { ...flesh, gloss: 0.04, texture: shown.face })];
  };
  const cloths = new Map<string, Texture>();
  const paint = (name: string, draw: (random: Random) => Texture): Texture => {
    const cloth = cloths.get(name) ?? draw(createRandom(seed + name.length));
    cloths.set(name, cloth);
    return cloth;
  };

  return {
    skin: flesh,
    /** Also tells where the head, the hands and the ankles are, the left of the picture first. */
    pose(pose: Pose, expression: Expression) {
      const body = createBody(buildOf(person), pose);
      const clothes = sew(costume, {
        body,
        colours: { ...colours, skin: flesh.colour },
        // The same numbers each time, so that folds stay where they are.
        random: createRandom(seed + 1),
        detail: Math.min(1440, Math.ceil(detail * 8)),
        shows: isClose ? "bust" : "whole",
        isBarefoot: person.isBarefoot,
        shoes: person.shoes,
        paint,
      });
      const size = person.worn ? HIDDEN : (person.head ?? 1.1 - 0.1 * grownBy(yearsOf(person)));
      const place = within(body.head, about([0, 0.95, 0], turned(0, 0, 0, size)));
      const parts = [...placed([...faceOf(expression), ...onHead], place), ...clothes];
      const [hands, feet] = [body.arms, body.legs].map(
        ([left, right]) => [left[2], right[2]] as const,
      );
      return { parts, head: place, hands: hands!, feet: feet! };
    },
  };
}
