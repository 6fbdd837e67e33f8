import type { Canvas } from "@napi-rs/canvas";
import { frontOf } from "../photos/layers";
import { sharesOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { dyed as clothOf } from "../picture/schemes";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import { middleOf, smooth } from "../renderer/curves";
import { copyOf, redraw } from "../renderer/paint";
import { luma, partsOf, pixelsOf } from "../renderer/pixels";
import type { Tint } from "../words/meanings";

/** The hue by which words name it. It is a dark orange, and on light hair it would turn pink if it shone. */
export const brown = 70;

const lumaOf = (colours: ArrayLike<number>, at = 0) =>
  0.3 * colours[at]! + 0.59 * colours[at + 1]! + 0.11 * colours[at + 2]!;

/** Yellow, pink and beige are light colours: darker ones are olive, red and mud. */
export const isLight = (tint: Tint) => typeof tint === "number" && lumaOf(wanted(tint)) > 140;

/** Whether a part of a photo is light all in all. */
export function isLightOn(photo: Canvas, part: Float32Array, least = 110): boolean {
  const { data } = pixelsOf(photo);
  return middleOf([...data].filter((_, dot) => part[dot]! > 0.7).map(luma)) > least;
}

/** How light a colour is, or that of cloth as words name it more exactly. */
export type Shade = "pale" | "deep" | Colour;

/** Red walls are deep, as papers want them. */
export function wallOf(tint: Tint = "white", shade?: Shade): string {
  if (typeof shade === "object") return css(shade);
  if (typeof tint !== "number") {
    const light = {
      white: 1,
      black: 0.12,
      grey: { pale: 0.88, deep: 0.45, plain: 0.75 }[shade ?? "plain"],
    };
    return css(tone(light[tint], 0, 0));
  }
  if (shade) return css(shade === "pale" ? tone(0.88, 0.06, tint) : tone(0.42, 0.11, tint));
  if (isLight(tint)) return css(mix(clothOf(tint), white, 0.3));
  return css(tint < 40 ? tone(0.54, 0.21, tint) : tone(0.66, 0.14, tint));
}

/** Gives a part of a photo another colour; its light and shade stay. */
export function dye(photo: Canvas, part: Float32Array, tint: Tint, tone?: Shade) {
  redraw(photo, (data) => {
    // At its edges something else shines through, which stays.
    const own = frontOf(photo, part);
    const lights = new Float32Array(part.length).map((_, dot) => lumaOf(own, 3 * dot) / 255);
    const seen = lights.filter((_, dot) => dot % 37 === 0 && part[dot]! > 0.7);
    const usual = seen.reduce((sum, light) => sum + light, 0) / Math.max(1, seen.length);
    const dyed = wanted(tint, tone);
    const target = lumaOf(dyed) / 255;
    // The grain of dark cloth would be seen as dirt on light cloth.
    const reach = Math.ceil(Math.max(photo.width, photo.height) / 200);
    const mean = (values: Float32Array) => meansOf(values, photo.width, photo.height, reach);
    const [sums, parts] = [mean(lights.map((light, dot) => light * part[dot]!)), mean(part)];
    const calm = smooth(2, 5, target / Math.max(0.04, usual));
    // Dark cloth takes a deep colour and light cloth a bright one. White, black and brown are what they are.
    const isBright = typeof tint === "number" && tint !== brown;
    const pull = isLight(tint) ? 0.08 : 0.4;
    const deep = isBright ? Math.min(1.1, (Math.max(0.04, usual) / target) ** pull) : 1;
    const much = (deep * Math.max(0.12, target)) / Math.max(0.001, target);
    // What is light all over has no gloss, and on what was nearly black the grain is as strong as the folds.
    const pale = smooth(0.45, 0.75, usual);
    const gloss = (tint === brown ? 0.2 : tone === "deep" ? 0.4 : 0.8) * (1 - pale);
    const room = tint === brown ? 0.4 : 0.3 * pale + 0.01;
    const depth = Math.min(1, (Math.max(0.04, usual) / target) ** 0.35);
    for (let dot = 0; dot < part.length; dot++) {
      const share = part[dot]!;
      if (share < 0.02) continue;
      // Folds stay as deep as they were, on darker and on lighter cloth; what shines there is white.
      const light = lights[dot]! + calm * (sums[dot]! / parts[dot]! - lights[dot]!);
      const dim = 0.08;
      const fold = ((light + dim) / (usual + dim)) ** depth;
      // Strands that shine keep apart from each other.
      const shade = fold < 1 ? fold : 1 + room * (1 - Math.exp((1 - fold) / room));
      const shine = light > usual ? gloss * ((light - usual) / (1 - usual)) : 0;
      for (let at = 0; at < 3; at++) {
        const value = Math.min(255, dyed[at]! * shade * much);
        data[dot * 4 + at]! += (value + (255 - value) * shine - own[3 * dot + at]!) * share;
      }
    }
  });
}

/**
 * The dots of a part that have its colour, without stalks and labels; nothing if it has several. Of a red cup the white
 * inside stays as it is.
 */
export function plainOn(photo: Canvas, part: Float32Array): Float32Array | undefined {
  // At its edges something else shines through.
  const colours = frontOf(photo, part);
  const lightAt = (dot: number) => lumaOf(colours, 3 * dot);
  const toneAt = (dot: number): [hue: number, strength: number] => {
    const [red, green, blue] = [colours[dot * 3]!, colours[dot * 3 + 1]!, colours[dot * 3 + 2]!];
    const most = Math.max(red, green, blue);
    const hue = Math.atan2(Math.sqrt(3) * (green - blue), 2 * red - green - blue);
    // What is nearly black has no colour.
    return [hue, (most - Math.min(red, green, blue)) / Math.max(100, most)];
  };
  const tones: ReturnType<typeof toneAt>[] = [];
  for (let dot = 0; dot < part.length; dot += 11) if (part[dot]! >= 0.8) tones.push(toneAt(dot));
  const hue = middleOf(tones.map(([own]) => own)),
    strength = middleOf(tones.map(([, own]) => own));
  // White and grey things have no hue.
  const isHueless = strength < 0.15;
  const colouring = (strong: number) =>
    isHueless ? 1 : smooth(0.25 * strength, 0.45 * strength, strong);
  const coloured = tones.filter(([, strong]) => colouring(strong) > 0.5);
  const alike = coloured.filter(
    ([other, strong]) =>
      Math.abs(strong - strength) < 0.3 && (isHueless || Math.cos(other - hue) > 0.94),
  );
  if (alike.length < 0.65 * coloured.length) return undefined;
  const awayOf = (other: number) => Math.acos(Math.cos(other - hue));
  const bright = middleOf(
    [...part.keys()].flatMap((dot) => (part[dot]! > 0.8 ? lightAt(dot) : [])),
  );
  const isPale = 1 - smooth(0.3, 0.5, strength);
  /** In the folds of pale cloth the light of a room may make it grey; white and black are those of its pattern. */
  const shadeAt = (dot: number) => {
    const light = lightAt(dot) / bright;
    return isPale * smooth(0.45, 0.6, light) * (1 - smooth(1.08, 1.25, light));
  };
  const own = part.map((share, dot) => {
    if (share === 0) return 1;
    const [other, strong] = toneAt(dot);
    const isOther = isHueless ? strong > 0.6 : strong > 0.3 && awayOf(other) > 0.55;
    return isOther ? 0 : Math.max(colouring(strong), shadeAt(dot));
  });
  const near = meansOf(own, photo.width, photo.height, 1);
  return part.map((share, dot) => share * near[dot]!);
}

/** The longer side at which prints are looked for: what is finer is woven, and what is wider the shade of a fold. */
const rough = 600,
  woven = 2,
  wide = 30;
/** The most that creases change the light of cloth, and its colour. */
const creased = 0.27,
  tinged = 0.055;

/** Whether the cloth below a cover has a print: in creases its light changes, but hardly its colour. */
export function isPrinted(photo: Canvas, cover: Canvas): boolean {
  const small = copyOf(photo, rough);
  const cloth = sharesOf(cover, small).map((share) => Number(share > 0.8));
  const data = pixelsOf(small).data;
  const means = (values: Float32Array, reach: number) =>
    meansOf(meansOf(values, small.width, small.height, reach), small.width, small.height, reach);
  const [close, far] = [means(cloth, woven), means(cloth, wide)];
  const inner = [...cloth.keys()].filter((dot) => cloth[dot]! > 0 && far[dot]! > 0.7);
  const [red, green, blue] = [0, 1, 2].map((part) => {
    const own = cloth.map((share, dot) => share * Math.log(20 + partsOf(data[dot]!)[part]!));
    const [fine, soft] = [means(own, woven), means(own, wide)];
    return inner.map((dot) => fine[dot]! / close[dot]! - soft[dot]! / far[dot]!);
  }) as [number[], number[], number[]];
  const lights = red.map((value, at) => (value + green[at]! + blue[at]!) / 3);
  const strengthOf = (...all: number[][]) =>
    Math.sqrt(
      all.flat().reduce((sum, value) => sum + value ** 2, 0) / Math.max(1, all.flat().length),
    );
  const tones = [red, green, blue].map((one) => one.map((value, at) => value - lights[at]!));
  return strengthOf(lights) > creased || strengthOf(...tones) > tinged;
}

/** How light and how strong the colours are that words call so. */
const strengths: Record<"pale" | "deep", readonly [light: number, strength: number]> = {
  pale: [0.82, 0.09],
  deep: [0.32, 0.1],
};

const named = {
  white: tone(0.93, 0.01, 80),
  black: tone(0.26, 0.01, 260),
  grey: tone(0.6, 0.01, 260),
};

/** The colour of cloth for which a word stands. */
export function dyeOf(tint: Tint, shade?: Shade): Colour {
  if (typeof shade === "object") return shade;
  if (typeof tint === "string") return named[tint];
  if (tint === brown) return shade === "deep" ? tone(0.3, 0.035, 55) : tone(0.4, 0.05, 55);
  return shade ? tone(...strengths[shade], tint) : clothOf(tint);
}

/** The colour that a word stands for, as bytes. */
const wanted = (tint: Tint, shade?: Shade) =>
  css(dyeOf(tint, shade)).match(/\d+/g)!.slice(0, 3).map(Number);
