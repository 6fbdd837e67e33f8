import { middleOf } from "../renderer/curves";
import { copyOf, type Dot, type Picture } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { distance } from "./joints";
import { partsWhere } from "./parts";

/** The face of an animal as they are painted: round dark eyes with a light in them, and a small mouth. */
interface Muzzle {
  eyes: readonly [Dot, Dot];
  /** The middle of the line of the mouth. */
  mouth: Dot;
}

interface Spot {
  x: number;
  y: number;
  wide: number;
  high: number;
}

/** The height at which a picture is looked at. */
const ROWS = 360;

/** The faces of painted animals on a picture. */
export function findMuzzles(picture: Picture): Muzzle[] {
  const small = copyOf(picture, ROWS);
  const { width, data } = pixelsOf(small);
  const size = width / picture.width;
  const light = new Float32Array(data.length).map((_, dot) => luma(data[dot]!));
  // Bright eyes are dark only in their middle.
  const eyes = [85, 62, 45].flatMap((dark) =>
    darkSpots(light, width, dark).filter((spot) => isEye(light, width, spot)),
  );
  const found: Muzzle[] = [];
  for (const one of eyes) {
    for (const other of eyes) {
      if (!isPair(one, other) || eyes.some((eye) => isBelow(eye, one, other))) continue;
      const muzzle = muzzleBelow(light, width, one, other);
      const isKnown = found.some(
        ({ mouth }) => muzzle && distance(mouth, muzzle.mouth) < 2 * one.wide,
      );
      if (muzzle && !isKnown) found.push(muzzle);
    }
  }
  const onPicture = ([x, y]: Dot): Dot => [x / size, y / size];
  return found.map(({ eyes: [one, other], mouth }) => ({
    eyes: [onPicture(one), onPicture(other)],
    mouth: onPicture(mouth),
  }));
}

/** Two eyes of about the same size, side by side. */
function isPair(one: Spot, other: Spot): boolean {
  const apart = other.x - one.x;
  const like = Math.min(one.high, other.high) / Math.max(one.high, other.high);
  const isAside = apart > 1.3 * one.wide && apart < 6 * one.wide;
  return isAside && like > 0.6 && Math.abs(other.y - one.y) < 0.3 * apart;
}

/** Round ears have eyes below them, where eyes have a nose. */
const isBelow = ({ x, y }: Spot, one: Spot, other: Spot) =>
  x > one.x &&
  x < other.x &&
  y > Math.max(one.y + one.high, other.y + other.high) &&
  y < one.y + other.x - one.x;

/** Connected dark dots, as far as they may be eyes by their size. */
function darkSpots(light: Float32Array, width: number, dark: number): Spot[] {
  const { names, sizes } = partsWhere(light, width, (one) => one <= dark);
  const frames = sizes.map(() => ({ left: width, right: 0, top: light.length, foot: 0 }));
  for (const [dot, name] of names.entries()) {
    const frame = frames[name]!,
      x = dot % width,
      y = (dot - x) / width;
    frame.left = Math.min(frame.left, x);
    frame.right = Math.max(frame.right, x);
    frame.top = Math.min(frame.top, y);
    frame.foot = y;
  }
  return frames.flatMap(({ left, right, top, foot }, name) => {
    const wide = right - left + 1,
      high = foot - top + 1;
    const isRound = sizes[name]! > 0.4 * wide * high && wide < 1.7 * high && high < 1.9 * wide;
    const isEye = isRound && high > 0.025 * ROWS && high < 0.22 * ROWS;
    return isEye ? [{ x: (left + right) / 2, y: (top + foot) / 2, wide, high }] : [];
  });
}

/** Painted eyes shine: a small white spot lies in their upper half. */
function isEye(light: Float32Array, width: number, { x, y, wide, high }: Spot): boolean {
  let shining = 0;
  for (let row = Math.round(y - high * 0.5); row < y; row++)
    for (let column = Math.round(x - wide * 0.5); column < x + wide * 0.5; column++)
      if (
        Math.hypot((column - x) / wide, (row - y) / high) < 0.4 &&
        light[row * width + column]! > 170
      )
        shining++;
  return shining > 1 && shining < 0.25 * wide * high;
}

/** Nose and mouth are darker than the fur around them. */
function muzzleBelow(
  light: Float32Array,
  width: number,
  one: Spot,
  other: Spot,
): Muzzle | undefined {
  const apart = Math.hypot(other.x - one.x, other.y - one.y);
  const cos = (other.x - one.x) / apart,
    sin = (other.y - one.y) / apart;
  const x = (one.x + other.x) / 2,
    y = (one.y + other.y) / 2;
  const at = (a: number, b: number): Dot => [x + a * cos - b * sin, y + a * sin + b * cos];
  const lightAt = (a: number, b: number) => {
    const [column, row] = at(a, b);
    return light[Math.round(row) * width + Math.round(column)] ?? 0;
  };
  const reach = 0.13 * apart;
  const marks: Dot[] = [];
  for (let b = 0.22 * apart; b < 0.85 * apart; b++) {
    for (let a = -0.42 * apart; a < 0.42 * apart; a++) {
      const around = (lightAt(a - reach, b) + lightAt(a + reach, b)) / 2;
      if (lightAt(a, b) < around - 22) marks.push([a, b]);
    }
  }
  if (marks.length < 0.006 * apart * apart) return undefined;
  const middle = middleOf(marks.map(([a]) => a));
  const near = marks.filter(([a]) => Math.abs(a - middle) < 0.16 * apart).map(([, b]) => b);
  // The lines of the mouth are the lowest of them.
  const low = near.sort((first, second) => first - second)[Math.floor(near.length * 0.93)]!;
  return {
    eyes: [
      [one.x, one.y],
      [other.x, other.y],
    ],
    mouth: at(middle, low - 0.02 * apart),
  };
}
