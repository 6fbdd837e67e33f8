import type { Canvas } from "@napi-rs/canvas";
import { grown } from "../photos/flood";
import { meansOf } from "../photos/means";
import { smooth } from "../renderer/curves";
import { redraw } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";

/**
 * So far from an edge lenses mix the colours on its sides, in parts of a photo's longer side, and jpegs at least so
 * many dots.
 */
const spread = 0.011,
  least = 7;

/**
 * Gives something another colour up to its very edge, and takes away what of the old one shines into the ground beside
 * it: both would stay around it as a line.
 */
export function dyeToEdge(photo: Canvas, part: Float32Array, dye: (cover: Float32Array) => void) {
  const { width, height } = photo;
  const reach = Math.max(least, Math.round(spread * Math.max(width, height)));
  const near = meansOf(part, width, height, reach);
  const close = meansOf(part, width, height, Math.ceil(reach / 3));
  const { data } = pixelsOf(photo);
  const sideOf = (isSure: (dot: number) => boolean, most: number) =>
    nearestSide(
      data,
      width,
      Int32Array.from(part, (_, dot) => (isSure(dot) ? dot + 1 : 0)),
      reach,
      most,
    );
  const front = sideOf((dot) => close[dot]! > 0.97, 2 * reach);
  const back = sideOf((dot) => near[dot]! < 0.01, 3 * reach);
  const mixtures = new Map<number, { stain: number; colour: Tone }>();
  const found = part.map((share, dot) => {
    if (near[dot]! < 0.01 || close[dot]! > 0.97) return share;
    const [cloth, ground] = [front(dot), back(dot)];
    if (!cloth || !ground) return share;
    const { cover, stain } = mixtureOf(toneOf(data[dot]!), cloth.tone, ground);
    const colour = cloth.tone.map((tone, at) => tone - ground.tone[at]!) as Tone;
    mixtures.set(dot, { stain, colour });
    return Math.max(share, cover);
  });
  // Each dot was looked at by itself, and hems are even.
  const around = meansOf(found, width, height, Math.ceil(reach / 4));
  const cover = part.map((share, dot) =>
    mixtures.has(dot) ? Math.max(share, smooth(0.3, 0.7, around[dot]!)) : share,
  );
  dye(cover);
  clean(photo, cover, mixtures);
}

/** How much of a dot is cloth, and how far it has its colour, as far as that can be told from the ground beside it. */
function mixtureOf(own: Tone, cloth: Tone, { tone, varies }: Side) {
  const [light, blue, red] = cloth.map((value, at) => value - tone[at]!) as Tone;
  const [ownLight, ownBlue, ownRed] = own.map((value, at) => value - tone[at]!) as Tone;
  const far = Math.hypot(blue, red) + 0.1;
  const isColoured = smooth(15, 45, far);
  // A necklace has a colour that no mixture of skin and cloth has.
  const isMixed =
    isColoured * (1 - smooth(0.4, 0.8, Math.abs(ownBlue * red - ownRed * blue) / far ** 2));
  const byColour = Math.min(1, (ownBlue * blue + ownRed * red) / far ** 2);
  // What is neither grey nor even, such as skin, may come near to the colour of cloth by itself.
  const isPlain = Math.max(
    1 - smooth(0.3, 0.8, Math.hypot(tone[1], tone[2]) / far),
    1 - smooth(0.08, 0.2, Math.hypot(varies[1], varies[2]) / far),
  );
  const contrast = Math.abs(light) + 0.1;
  const byLight = (ownLight * Math.sign(light)) / contrast;
  // What is darker than both sides is a clip or a button.
  const isLit =
    smooth(30, 60, contrast) *
    (1 - smooth(0.08, 0.2, varies[0] / contrast)) *
    (1 - smooth(1.2, 1.6, byLight));
  return {
    cover: Math.max(
      isMixed * isPlain * smooth(0.2, 0.7, byColour),
      (1 - isColoured) * isLit * smooth(0.2, 0.7, byLight),
    ),
    stain: isMixed * byColour,
  };
}

/** Takes away the old colour that shines beyond a cover; the light stays. */
function clean(
  photo: Canvas,
  cover: Float32Array,
  mixtures: ReadonlyMap<number, { stain: number; colour: Tone }>,
) {
  redraw(photo, (data) => {
    for (const [dot, { stain, colour }] of mixtures) {
      const rest = Math.max(0, stain - cover[dot]!);
      const [blue, red] = [rest * colour[1], rest * colour[2]];
      data[4 * dot]! -= red;
      data[4 * dot + 1]! += (0.3 * red + 0.11 * blue) / 0.59;
      data[4 * dot + 2]! -= blue;
    }
  });
}

/** How light something is, and how far from grey towards blue and towards red. */
type Tone = [light: number, blue: number, red: number];

/** What is seen on one side of an edge, and how much that varies. */
interface Side {
  tone: Tone;
  varies: Tone;
}

function toneOf(dot: number): Tone {
  const [red, green, blue] = partsOf(dot);
  const light = 0.3 * red + 0.59 * green + 0.11 * blue;
  return [light, blue - light, red - light];
}

/** Tells of a dot what is surely on one side, where that is nearest. What is sure has its place, counted from 1. */
function nearestSide(
  data: Uint32Array,
  width: number,
  sure: Int32Array,
  reach: number,
  most: number,
) {
  const nearest = grown(sure, width, () => true, most);
  const known = new Map<number, Side>();
  const steps = [-2, -1, 0, 1, 2].map((step) => Math.round((step * reach) / 4));
  const around = (from: number): Side => {
    const tones = steps
      .flatMap((down) => steps.map((across) => from + down * width + across))
      .filter((dot) => sure[dot])
      .map((dot) => toneOf(data[dot]!));
    const mean = (value: (tone: Tone) => number) =>
      tones.reduce((sum, tone) => sum + value(tone), 0) / tones.length;
    const tone = [0, 1, 2].map((at) => mean((one) => one[at]!)) as Tone;
    const varies = tone.map((usual, at) =>
      Math.sqrt(mean((one) => (one[at]! - usual) ** 2)),
    ) as Tone;
    return { tone, varies };
  };
  return (dot: number) => {
    const from = nearest[dot]! - 1;
    if (from >= 0 && !known.has(from)) known.set(from, around(from));
    return known.get(from);
  };
}
