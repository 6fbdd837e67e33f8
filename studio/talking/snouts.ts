import type { Canvas } from "@napi-rs/canvas";
import { direction, distance } from "../photos/joints";
import { partsOf as joinedParts } from "../photos/parts";
import type { PetFace } from "../photos/pets";
import { settle } from "../photos/settle";
import { dots, middleOf, range, smooth, steps } from "../renderer/curves";
import { blank, type Dot, type Picture } from "../renderer/paint";
import { luma, type Pixels, partsOf, pixelsOf } from "../renderer/pixels";
import { COLUMNS, calm, type Edges, joined } from "./edges";
import type { Lips } from "./lipEdges";
import { onFace, onPhoto, type Place } from "./place";

/** The edges of a mouth, measured from between the eyes, which are 1 apart. */
interface Mouth {
  upper: readonly Dot[];
  lower: readonly Dot[];
  isOpen: boolean;
}

/** A face is looked at upright: so many dots are between its eyes, and so far it is seen aside and down. */
const APART = 40,
  WIDTH = 2.4 * APART,
  HEIGHT = 2.6 * APART;

/** The mouth of a cat or a dog on a photo. */
export function snoutOn(photo: Picture, { eyes, mouth }: PetFace): { place: Place; lips: Lips } {
  const [one, other] = eyes;
  const [cos, sin] = direction(one, other),
    apart = distance(one, other);
  const face = { x: (one[0] + other[0]) / 2, y: (one[1] + other[1]) / 2, unit: apart, cos, sin };
  const usual = onFace(face, mouth);
  const upright = uprightOn(photo, face);
  const { upper, lower, isOpen } = openOn(upright, usual) ?? shutOn(upright, usual);
  const middle = upper[upper.length >> 1]!;
  const [x, y] = onPhoto(face, middle);
  const place = { ...face, x, y, unit: 0.8 * apart };
  const fromMouth = ([a, b]: Dot): Dot => [(a - middle[0]) / 0.8, (b - middle[1]) / 0.8];
  const edges = joined(upper.map(fromMouth), lower.map(fromMouth));
  return { place, lips: { ...edges, ...(isOpen ? jawOf(edges) : evenly(edges)), isOpen } };
}

const evenly = ({ upper, lower }: Edges) => ({ upper: calm(upper, 5), lower: calm(lower, 5) });

/** A tongue is round, but the jaw below it hangs from both corners of the mouth. */
function jawOf({ upper, lower }: Edges) {
  const lip = upper.map((_, column) =>
    Math.min(...upper.subarray(Math.max(0, column - 12), column + 13)),
  );
  const line = calm(lip, 12);
  const jaw = lower.map((edge, column) => {
    const away = Math.min(column, COLUMNS - column) / COLUMNS;
    return line[column]! + Math.max(0, edge - line[column]!) * smooth(0, 0.12, away);
  });
  return { upper: line, lower: calm(jaw, 5) };
}

function uprightOn(photo: Picture, { x, y, unit, cos, sin }: Place): Canvas {
  const size = APART / unit;
  const pen = blank(WIDTH, HEIGHT);
  pen.translate(WIDTH / 2, 0);
  pen.transform(size * cos, -size * sin, size * sin, size * cos, 0, 0);
  pen.drawImage(photo, -x, -y);
  return pen.canvas;
}

/** How much each dot seems to be of a tongue: it is pink, and fur is yellow, brown, grey or too dark. */
function pinkOn({ width, data }: Pixels): Float32Array {
  const lights = Array.from(data, luma);
  const bright = lights.toSorted((one, other) => other - one)[Math.floor(0.05 * data.length)]!;
  const colours = Array.from(data, partsOf);
  const pink = colours.map(
    ([red, green, blue]) =>
      (red + blue - 2 * green - 0.02 * bright) / (red + green + blue + 0.2 * bright),
  );
  const isSeen = (at: number) => lights[at]! > 0.24 * bright;
  // Grass is green, and no fur is.
  const isFur = (at: number) => isSeen(at) && colours[at]![0] >= colours[at]![1];
  const usual = middleOf(pink.filter((_, at) => isFur(at)));
  // Collars, cushions and painted fur are redder than any tongue, and their edges on fur as pink as one.
  const isRed = (at: number) => {
    const [red, green, blue] = colours[at] ?? [0, 0, 0];
    return isSeen(at) && Math.min(green, blue) < 0.4 * red;
  };
  const around = [0, -3, 3, -3 * width, 3 * width];
  return Float32Array.from(pink, (value, at) =>
    isSeen(at) && !around.some((away) => isRed(at + away))
      ? 0.08 + 0.87 * smooth(0, 0.07, value - usual)
      : 0.1,
  );
}

/** Which dots show a tongue near to where the mouth usually is; none where it is shut. */
function tongueOn(face: Canvas, usual: Dot): readonly boolean[] | undefined {
  const { width } = face;
  // Where a tongue shines it is pale, but it goes on.
  const cover = settle(face, pinkOn(pixelsOf(face))).map((share) => (share > 0.5 ? 1 : 0));
  const { names, sizes } = joinedParts(Uint8Array.from(cover), width);
  const [x, y] = [usual[0] * APART + width / 2, usual[1] * APART];
  const near = names.filter(
    (_, dot) => Math.hypot((dot % width) - x, Math.floor(dot / width) - y) < 0.6 * APART,
  );
  const tongue = near.reduce((one, other) => (sizes[other]! > sizes[one]! ? other : one), 0);
  const own = Array.from(names.keys()).filter((dot) => names[dot] === tongue);
  const low = own.filter((dot) => dot > y * width).length;
  const middle = own.reduce((sum, dot) => sum + (dot % width), 0) / own.length;
  // A nose is pink as well, but small and higher up. A throat that shines so lies aside.
  const isTongue =
    tongue > 0 &&
    Math.max(low, own.length / 4) > 0.055 * APART ** 2 &&
    Math.abs(middle - x) < 0.45 * APART;
  return isTongue ? Array.from(names, (name) => name === tongue) : undefined;
}

function openOn(face: Canvas, usual: Dot): Mouth | undefined {
  const { width, height } = face;
  const tongue = tongueOn(face, usual);
  if (!tongue) return undefined;
  const columns = range(width).flatMap((column) => {
    const rows = range(height).filter((row) => tongue[row * width + column]);
    return rows.length > 0 ? [{ column, top: rows[0]!, foot: rows.at(-1)! + 1 }] : [];
  });
  const line = (edge: "top" | "foot") =>
    columns.map((one): Dot => [(one.column - width / 2) / APART, one[edge] / APART]);
  return { upper: line("top"), lower: line("foot"), isOpen: true };
}

/** Arches hang down on both sides of the nose. */
const arches = {
  upper: dots`-0.26 0.03, -0.17 0.04, -0.08 0.02, 0 -0.01, 0.08 0.02, 0.17 0.04, 0.26 0.03`,
  lower: dots`-0.26 0.03, -0.17 0.045, 0 0.03, 0.17 0.045, 0.26 0.03`,
};

/** Lips meet in a line that is darker than what is above and below it. */
function shutOn(face: Canvas, [x, y]: Dot): Mouth {
  const { width, data } = pixelsOf(face);
  const lightAt = (a: number, b: number) =>
    luma(data[Math.round(b * APART) * width + Math.round(a * APART + width / 2)] ?? 0);
  const darkness = ([a, b]: Dot) => {
    const around = [-0.075, 0.075].map((away) => lightAt(a, b + away));
    return Math.min(40, Math.max(0, Math.min(...around) - lightAt(a, b)));
  };
  const moved = (line: readonly Dot[], [byX, byY]: Dot) =>
    line.map(([a, b]): Dot => [a + byX, b + byY]);
  const places = steps(-0.15, 0.16, 0.025).flatMap((down) =>
    steps(-0.1, 0.11, 0.05).map((aside) => {
      const place: Dot = [x + aside, y + down];
      const line = moved(arches.upper, place);
      const dark = line.reduce((sum, dot) => sum + darkness(dot), 0) / line.length;
      return { place, dark: dark - 600 * (down ** 2 + aside ** 2) };
    }),
  );
  const { place } = places.reduce((one, other) => (other.dark > one.dark ? other : one));
  return {
    upper: moved(arches.upper, place),
    lower: moved(arches.lower, place),
    isOpen: false,
  };
}
