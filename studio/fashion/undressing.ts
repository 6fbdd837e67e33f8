import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { type Body, between, distance } from "../photos/joints";
import { alphaOf } from "../photos/mask";
import { settle } from "../photos/settle";
import { type Face, sizeOf } from "../photos/sight";
import { tonesOf } from "../photos/tones";
import type { Colour } from "../renderer/colour";
import { middleOf } from "../renderer/curves";
import { copyOf, type Dot, meanOf } from "../renderer/paint";
import { placeOn } from "../retouching/faces";

/** A joint that is seen less surely lies behind something. */
export const hidden = 0.5;

/** The longer side of the copy on which dots are told apart. */
const fine = 640;

/** What covers someone on a photo, on a small copy: each is a value from 0 to 1 for a dot. */
export interface Covers {
  width: number;
  height: number;
  someone: Float32Array;
  clothes: Float32Array;
  hair: Float32Array;
  /** The dots of what hands hold. */
  held: ReadonlySet<number>;
  /** How bright the face is, 1 by day. */
  light: number;
  /** The colour of the skin below the face. */
  skin: Colour;
  /** Which arms have no sleeves or are hidden, on the left of the photo and on the right. */
  bareArms: readonly boolean[];
}

/** Tells the clothes and the hair of someone from their skin: each dot is what its colours are most like. */
export function coversOn(photo: Canvas, someone: Canvas, body: Body, face: Face): Covers {
  const look = lookAt(photo, someone);
  const { small, own, dotAt } = look;
  const { width, height } = small;
  const colours = coloursOf(look, body, face);
  const guess = guessOn(look, face, colours);
  const held = new Set(heldOn(look, body, colours));
  for (const dot of held) guess.clothes[dot] = 0;
  const clothes = settle(small, guess.clothes);
  const isWorn = (place: Dot) => clothes[dotAt(place)] ?? 1;
  /** Neither what is held nor what is beside a turned head. */
  const isBare = (place: Dot) =>
    own[dotAt(place)]! > 200 && isWorn(place) < 0.2 && !held.has(dotAt(place));
  const arms = armsOf(body);
  const hands = arms.flatMap(({ places }) => places.slice(-3));
  const bright = middleOf(colours.cheeks.map(([light]) => light)) / 165;
  return {
    width,
    height,
    someone: new Float32Array(own).map((share) => share / 255),
    clothes,
    hair: settle(small, guess.hair),
    held,
    light: Math.max(0.7, Math.min(1.1, bright)),
    skin: skinBelow(photo, face, hands, isBare),
    bareArms: arms.map(({ places, isSeen }) => !isSeen || middleOf(places.map(isWorn)) < 0.4),
  };
}

/** A small copy of a photo, with the tones of its dots, and how much of each belongs to someone. */
function lookAt(photo: Canvas, someone: Canvas) {
  const small = copyOf(photo, fine);
  const { width, height } = small;
  const size = width / photo.width;
  const own = alphaOf(copyOf(someone, fine).getContext("2d"));
  const tones = tonesOf(small, 3);
  const toneOf = (dot: number): Tone => [tones[dot * 3]!, tones[dot * 3 + 1]!, tones[dot * 3 + 2]!];
  /** Of a place on the photo itself; −1 outside of it. */
  const dotAt = ([x, y]: Dot) => {
    const [column, row] = [Math.round(x * size), Math.round(y * size)];
    return column >= 0 && row >= 0 && column < width && row < height ? row * width + column : -1;
  };
  /** The tones of those places that show someone. */
  const gather = (places: readonly Dot[]) =>
    places
      .map(dotAt)
      .filter((dot) => (own[dot] ?? 0) > 200)
      .map(toneOf);
  return { small, size, own, tones, toneOf, dotAt, gather };
}

type Look = ReturnType<typeof lookAt>;

/** Tones that the skin, the hair and the clothes have where nothing else can be. */
function coloursOf({ gather }: Look, body: Body, face: Face) {
  const onFace = (dots: readonly Dot[]) =>
    gather(dots.map(([aside, below]) => placeOn(face, aside, below)));
  const cheeks = onFace(faceDots);
  // Bare arms are often in the shade; what has the tint of the face there is skin as well.
  const arms = gather(armsOf(body).flatMap(({ places }) => places));
  const skin = [...cheeks, ...arms.filter((tone) => apartFrom(tone, cheeks, 0.1) < 9)];
  const differs = (tone: Tone) => apartFrom(tone, skin, 0.2) > 11;
  return {
    cheeks,
    skin,
    locks: onFace(hairDots).filter(differs),
    cloth: gather(trunkDots(body)).filter(differs),
  };
}

/** A colour so far from others is like none of them. */
const strange = 24;

/** How likely each dot is cloth or hair, by its colour and by how far it is from the face. */
function guessOn(
  { small: { width }, size, own, toneOf }: Look,
  face: Face,
  { skin, locks, cloth }: ReturnType<typeof coloursOf>,
) {
  const clothes = new Float32Array(own.length),
    hair = new Float32Array(own.length);
  const likelier = (one: number, other: number) => 1 / (1 + Math.exp((one - other) / 5));
  for (const [dot, share] of own.entries()) {
    if (share < 100) continue;
    const place = [(dot % width) / size, Math.floor(dot / width) / size] as const;
    const [aside, below] = seenFrom(face, place);
    if (Math.hypot(aside / 1.05, (below - 0.45) / 1.25) < 1) continue;
    const tone = toneOf(dot);
    const asSkin = apartFrom(tone, skin, 0.2);
    const likeHair = apartFrom(tone, locks, 0.5);
    const isFar = aside > 3.4 || below > 7;
    const asHair = isFar || likeHair > 22 ? 99 : likeHair + 2 * Math.max(0, below - 2);
    // What is like nothing else is worn, unless it is held.
    const asCloth = below < 1.35 ? 99 : Math.min(strange, apartFrom(tone, cloth, 0.5));
    clothes[dot] = likelier(asCloth, Math.min(asSkin, asHair));
    hair[dot] = likelier(asHair, Math.min(asSkin, asCloth));
  }
  return { clothes, hair };
}

/** What hands hold: something small that begins there, and is like neither skin nor anything worn. */
function heldOn(
  { small, size, own, gather, dotAt, toneOf }: Look,
  body: Body,
  { skin }: ReturnType<typeof coloursOf>,
): number[] {
  const { metre } = body;
  const hands = fingersOf(body);
  const isFar = (place: Dot) => hands.every((hand) => distance(hand, place) > 0.15 * metre);
  const known = [...skin, ...gather([...trunkDots(body), ...legDots(body)].filter(isFar))];
  const isOther = (dot: number) => own[dot]! > 100 && apartFrom(toneOf(dot), known, 0.25) > strange;
  const largest = 0.04 * (metre * size) ** 2;
  return hands.flatMap(([x, y]) => {
    const near = grid(reach, reach).map(([across, down]) =>
      dotAt([x + across * metre, y + down * metre]),
    );
    const found = flood(small, near, isOther);
    const held = [...found.keys()].filter((dot) => found[dot]);
    return held.length < largest ? held : [];
  });
}

/** Around a hand, in metres. */
const reach = [-0.08, -0.06, -0.04, -0.02, 0, 0.02, 0.04, 0.06, 0.08];

/** The hands that are seen, near the ends of their fingers. */
export const fingersOf = ({ elbows, wrists }: Pick<Body, "elbows" | "wrists">): Dot[] =>
  ([0, 1] as const)
    .filter((side) => wrists[side][2] > hidden)
    .map((side) => between(elbows[side], wrists[side], 1.4));

/** How far a place is aside of a face and below its eyes, by the way from eyes to mouth. */
export function seenFrom({ eyes, mouth }: Face, [x, y]: Dot): Dot {
  const [across, down] = [mouth[0] - eyes[0], mouth[1] - eyes[1]];
  const long = across ** 2 + down ** 2;
  return [
    Math.abs((x - eyes[0]) * down - (y - eyes[1]) * across) / long,
    ((x - eyes[0]) * across + (y - eyes[1]) * down) / long,
  ];
}

type Tone = readonly [number, number, number];

/** How far a colour is from the nearest of some others; `weight` is what its light counts. */
function apartFrom([light, red, blue]: Tone, tones: readonly Tone[], weight: number): number {
  let least = 99;
  for (const [l, r, b] of tones)
    least = Math.min(
      least,
      weight * Math.abs(light - l) + 1.5 * Math.abs(red - r) + 1.5 * Math.abs(blue - b),
    );
  return least;
}

const grid = (columns: readonly number[], rows: readonly number[]) =>
  rows.flatMap((row) => columns.map((column): Dot => [column, row]));

/** Places on a face that show skin, in its own measure, and where its hair begins. */
const faceDots = [
  ...grid([-0.62, -0.42, 0.42, 0.62], [0.4, 0.6, 0.8]),
  ...grid([-0.3, 0, 0.3], [-0.45]),
  ...grid([0], [0.3, 0.5, 1.4]),
];
const hairDots = Array.from({ length: 30 }, (_, at): Dot => {
  const turn = Math.PI * (0.1 + 0.8 * ((at % 15) / 14));
  const far = at < 15 ? 1.5 : 1.75;
  return [far * 1.05 * Math.cos(turn), 0.45 - far * 1.15 * Math.sin(turn)];
});

/** Along the arms, the one on the left of the photo first. */
function armsOf({ shoulders, elbows, wrists }: Body) {
  const sides = shoulders[0][0] < shoulders[1][0] ? ([0, 1] as const) : ([1, 0] as const);
  return sides.map((side) => ({
    isSeen: elbows[side][2] > hidden,
    places: [0.3, 0.5, 0.7, 0.9].flatMap((part) => [
      between(shoulders[side], elbows[side], part),
      between(elbows[side], wrists[side], part),
    ]),
  }));
}

/** What is bare of neck, hands and face has the light of the arms. */
function skinBelow(
  photo: Canvas,
  face: Face,
  hands: readonly Dot[],
  isBare: (place: Dot) => boolean,
): Colour {
  const size = 0.06 * sizeOf(face);
  const around = [-0.45, 0.45].map((aside) => placeOn(face, aside, 0.6));
  const below = [-0.2, 0.2].map((aside) => placeOn(face, aside, 2.15));
  const places = [placeOn(face, 0, 0.6), ...[...around, ...below, ...hands].filter(isBare)];
  const strengthOf = (tone: Colour) =>
    (Math.max(...tone) - Math.min(...tone)) / (tone[0] + tone[1] + tone[2] + 0.003);
  const tones = places
    .map(([x, y]) => meanOf(photo, x - size, y - size, 2 * size, 2 * size))
    .sort((one, other) => strengthOf(other) - strengthOf(one));
  // What is greyer is mostly glass, a lock or the ground.
  return tones[Math.floor(tones.length / 3)]!;
}

/** All over the legs, down to the knees. */
const legDots = ({ hips, knees }: Body): Dot[] =>
  grid([-0.3, -0.1, 0.1, 0.3, 0.5, 0.7, 0.9, 1.1, 1.3], [0, 0.1, 0.2, 0.3, 0.45, 0.6, 0.8]).map(
    ([across, down]) =>
      between(between(hips[0], knees[0], down), between(hips[1], knees[1], down), across),
  );

/** All over the trunk, but for its edges. */
function trunkDots({ shoulders, hips, neck, waist, metre }: Body): Dot[] {
  const top = Math.min(0.4, (0.14 * metre) / distance(neck, waist));
  return grid([0.15, 0.3, 0.42, 0.5, 0.58, 0.7, 0.85], [0, 0.15, 0.3, 0.45, 0.6, 0.75, 0.9, 1]).map(
    ([across, down]) => {
      const part = top + (1 - top) * down;
      return between(
        between(shoulders[0], hips[0], part),
        between(shoulders[1], hips[1], part),
        across,
      );
    },
  );
}
