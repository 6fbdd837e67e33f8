import type { Canvas } from "@napi-rs/canvas";
import { type Covers, coversOn } from "../fashion/undressing";
import { isMale, type Person } from "../figures/person";
import { type Body, between, findBody, type Joint } from "../photos/joints";
import { lookAtFace } from "../photos/manOrWoman";
import { findAllFaces } from "../photos/sight";
import { someoneOn } from "../photos/someone";
import { type Brief, readBrief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { type Colour, lightOfByte, mix, scale, white } from "../renderer/colour";
import { middleOf, range } from "../renderer/curves";
import { copyOf, type Dot, meanOf, type Picture } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";
import type { Member } from "./cast";
import { createDancer, skinIn } from "./dancers";
import { cheekOf, headOn, sceneOn } from "./heads";
import type { Scene } from "./scene";
import type { Props } from "./signs";

/**
 * Who shows no legs to dance with gets a painted body under their own head. Whoever was painted already is known
 * down to their clothes.
 */
export async function withOwnHead(
  picture: Picture,
  brief: Brief,
  { props, known }: { props?: Props | undefined; known?: Person | undefined } = {},
): Promise<Member> {
  const scene = sceneOn(picture);
  const { skin, build, top, wear } = headOn(scene);
  const { headwear: _, ...body } = known ?? bodyFor(scene, picture, brief, skin);
  const own = scene.head.marks ? skinIn(moodOf(brief), cheekOf(scene, 1)) : skin;
  const person = { ...body, build: { ...body.build, ...build }, skin: own };
  return () =>
    createDancer(person, props, {
      tall: top,
      wear: (pen, under, zoom, lean, shut) =>
        wear(pen, under, zoom, lean, { open: 0, blink: shut }),
    });
}

/** Who is to dance under the head of a photo: as old as they look, in clothes like their own. */
function bodyFor(scene: Scene, picture: Picture, brief: Brief, skin: Colour): Person {
  const { photo, head } = scene;
  const face = { eyes: head.at(0, -1), mouth: head.at(0, 0) };
  const seen = head.marks && lookAtFace(photo, face);
  const isGrown = seen && seen.years > 13;
  const who = seen?.isMan === false ? (isGrown ? "女生" : "小女孩") : isGrown ? "小伙" : "小男孩";
  const { subject } = readBrief(`${who} 卫衣 全身`, brief.seed);
  if (subject.kind !== "person") throw new Error(`${who} has no body`);
  const { person } = subject;
  const worn = head.marks && clothesOn(copyOf(picture, 1100), skin, isMale(person.age));
  if (worn) return { ...person, ...worn, colours: { ...person.colours, ...worn.colours } };
  const cloth = clothOf(scene);
  return isAlike(cloth, skin)
    ? person
    : { ...person, colours: { ...person.colours, ...inColours(cloth, person.colours.second) } };
}

interface Clothes extends Pick<Person, "costume"> {
  colours: Pick<Person["colours"], "main" | "second" | "accent">;
}

/** Clothes like those that someone wears on a photo; nothing if too little of them is seen. */
function clothesOn(photo: Canvas, skin: Colour, isMan: boolean): Clothes | undefined {
  const [face] = findAllFaces(photo),
    body = face && findBody(photo, face),
    cover = body && someoneOn(photo, face, true);
  if (!cover || body.neck[1] + 0.2 * body.metre > photo.height) return undefined;
  const covers = coversOn(photo, cover, body, face);
  const { hem } = covers;
  const { colourAt, colourBetween } = clothOn(photo, body, covers);
  const main = colourBetween(body.neck[1], hem);
  // A white dress in the evening has nearly the tint of skin.
  if (!main || farness(main, skin) < 0.1) return undefined;
  const below = colourBetween(hem + 0.05 * body.metre, hem + 0.4 * body.metre);
  // Bare arms in the sun look like cloth, but for their tint.
  const isWorn = (place: Dot) => {
    const colour = colourAt(place);
    return colour !== undefined && farness(colour, main) < farness(colour, skin);
  };
  const costume = costumeFor(sleevesOn(body, isWorn), isMan);
  return { costume, colours: inColours(main, below ?? scale(main, 0.3)) };
}

/** The colours of the cloth on a photo: at a place, and of the trunk between two heights. */
function clothOn(photo: Canvas, { shoulders }: Body, { width, height, clothes }: Covers) {
  const size = width / photo.width;
  const { data } = pixelsOf(copyOf(photo, Math.max(width, height)));
  const isCloth = (dot: number) => (clothes[dot] ?? 0) > 0.7;
  // What hangs beside the middle may be hair, or an arm.
  const middle = between(...shoulders)[0],
    reach = 0.45 * Math.abs(shoulders[0][0] - shoulders[1][0]);
  const isInner = (dot: number) => Math.abs((dot % width) / size - middle) < reach;
  return {
    colourAt([x, y]: Dot): Colour | undefined {
      const dot = Math.round(y * size) * width + Math.round(x * size);
      return isCloth(dot) ? lightOf(partsOf(data[dot]!)) : undefined;
    },
    colourBetween(top: number, foot: number): Colour | undefined {
      const [first, end] = [top, foot].map((y) => Math.round(Math.min(height, y * size)) * width);
      const seen = range(Math.max(0, end! - first!))
        .map((at) => first! + at)
        .filter((dot) => isCloth(dot) && isInner(dot))
        .map((dot) => partsOf(data[dot]!));
      if (seen.length < 0.004 * width * height) return undefined;
      const part = (at: 0 | 1 | 2) => middleOf(seen.map((parts) => parts[at]));
      return lightOf([part(0), part(1), part(2)]);
    },
  };
}

const lightOf = ([red, green, blue]: Colour): Colour => [
  lightOfByte[Math.round(red)]!,
  lightOfByte[Math.round(green)]!,
  lightOfByte[Math.round(blue)]!,
];

/** How far down an arm clothes go: 0 not at all, 1 to the elbow, 2 to the wrist. The arm that shows more counts. */
function sleevesOn({ shoulders, elbows, wrists }: Body, isWorn: (dot: Dot) => boolean): number {
  const isCovered = (from: Joint, to: Joint) =>
    to[2] > 0.5 && [0.35, 0.5, 0.65].filter((at) => isWorn(between(from, to, at))).length > 1;
  const sides = [0, 1] as const;
  if (sides.some((side) => isCovered(elbows[side], wrists[side]))) return 2;
  const isHidden = sides.every((side) => elbows[side][2] < 0.5);
  return isHidden || sides.some((side) => isCovered(shoulders[side], elbows[side])) ? 1 : 0;
}

function costumeFor(sleeves: number, isMan: boolean): Person["costume"] {
  if (sleeves === 2) return "hoodie";
  return sleeves === 1 || isMan ? "tee" : "sport";
}

/** Prints and trims hardly stand out; folds have to be seen on black cloth as well. */
function inColours(cloth: Colour, below: Colour): Clothes["colours"] {
  const main = mix(cloth, white, 0.03);
  return { main, second: besideSkin(below), accent: mix(main, white, 0.25) };
}

/** The colour below a face, or at the lower edge of the photo. */
function clothOf({ photo, height, head: { at, unit } }: Scene): Colour {
  const [x, y] = at(0, 3.4);
  return meanOf(photo, x - unit / 2, Math.min(y, height - unit / 2), unit, unit / 2);
}

const tintOf = (colour: Colour) =>
  scale(colour, 1 / (colour.reduce((sum, part) => sum + part, 0) || 1));

/** How far the tints of two colours are apart, however light they are. */
function farness(colour: Colour, other: Colour): number {
  const [one, next] = [tintOf(colour), tintOf(other)];
  return one.reduce((sum, part, at) => sum + Math.abs(part - next[at]!), 0);
}

/** Whether what is below a face is bare skin, or would look like it. */
const isAlike = (cloth: Colour, skin: Colour) => farness(cloth, skin) < 0.2;

/** Trousers in light, warm colours would be taken for bare legs. */
const besideSkin = (colour: Colour): Colour =>
  colour[0] > 0.35 && colour[0] > colour[1] && colour[1] > colour[2] ? scale(colour, 0.15) : colour;
