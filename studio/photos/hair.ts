import type { Canvas } from "@napi-rs/canvas";
import type { Colour } from "../renderer/colour";
import { range, smooth } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";
import { onFace, onPhoto, placeOf } from "../talking/place";
import { faceIn } from "./marks";
import { maskOf, putBehind, sharesOf } from "./mask";
import { edged } from "./matte";
import type { Near } from "./near";
import { partsOf as piecesOf } from "./parts";
import { inside, outside, ratherInside, ratherOutside, sortDots } from "./sorting";

/** Hair is told apart on a small copy, this wide or high. */
const SMALL = 420;

/**
 * How much of each dot is somebody's hair, however far it hangs; `figure` is them alone. What a look at their clothes
 * takes for hair is `likely`.
 */
export function hairOn(near: Near, figure: Canvas, likely?: Canvas): Float32Array {
  // Ground as dark as hair would be taken for it.
  const small = copyOf(figure, SMALL);
  putBehind(small, "#0f0");
  const known = likely && sharesOf(likely, small);
  const guess = guessHair(near, figure, small);
  const isLikely = usualIn(pixelsOf(small).data, guess);
  const found = sortDots(small, guess).map((share, dot) =>
    (share && isLikely(dot)) || (guess[dot] !== outside && (known?.[dot] ?? 0) > 0.4) ? 255 : 0,
  );
  // Hands and collars of the same colour lie apart from it, and those near a jaw are small.
  const { names, sizes } = piecesOf(Uint8Array.from(found), small.width);
  const least = 0.03 * Math.max(...sizes);
  const own = new Set(names.filter((name, dot) => guess[dot] === inside && sizes[name]! > least));
  const whole = maskOf(
    Array.from(found, (share, dot) => (own.has(names[dot]!) ? share : 0)),
    small.width,
  );
  // Between strands the old clothes were seen.
  return edged(near.canvas, sharesOf(whole, near.canvas)).map((share) => smooth(0.3, 0.8, share));
}

/** What is hair by its place. */
function guessHair({ canvas, face, marks }: Near, figure: Canvas, small: Canvas): Uint8Array {
  const { width } = small;
  const part = width / canvas.width;
  const place = placeOf(face);
  const [left, right] = marks.sides.map((side) => onFace(place, side)[0]) as [number, number];
  const isFace = faceIn(marks, small, part);
  const shares = sharesOf(figure, small);
  // Hair that is seen beside a mouth hangs farther down, be it as dark as what is worn there.
  const [isLongLeft, isLongRight] = [left - 0.35, right + 0.35].map((aside) => {
    const [x, y] = onPhoto(place, [aside, 0]);
    return shares[Math.round(y * part) * width + Math.round(x * part)]! > 0.5;
  });
  return Uint8Array.from(shares, (share, dot) => {
    const [x, y] = onFace(place, [(dot % width) / part, Math.floor(dot / width) / part]);
    if (share < 0.5) return outside;
    const isBeside = x < left - 0.1 || x > right + 0.1;
    // Above its brows all is hair as well.
    if ((isBeside && y < 0.2) || y < -2.3) return inside;
    const isLong = x < 0 ? isLongLeft : isLongRight;
    if (isFace[dot] || (y > 0.8 && (Math.abs(x) < 0.3 || !isLong))) return outside;
    return y < 0.6 || (isBeside && isLong && y < 1.8) ? ratherInside : ratherOutside;
  });
}

/** Tells which dots have a colour that is usual where the guess is sure, be it in the light or in the shade. */
function usualIn(dots: Uint32Array, guess: Uint8Array): (dot: number) => boolean {
  const codeOf = (colour: readonly number[]) =>
    colour.reduce((code, part) => 18 * code + 1 + Math.round(part / 16), 0);
  const counts = new Map<number, [count: number, colour: Colour]>();
  const sure = [...guess.keys()].filter((dot) => guess[dot] === inside);
  for (const dot of sure) {
    const colour = partsOf(dots[dot]!);
    const code = codeOf(colour);
    counts.set(code, [(counts.get(code)?.[0] ?? 0) + 1, colour]);
  }
  const usual = new Set<number>();
  for (const [count, colour] of counts.values())
    if (count > 0.015 * sure.length)
      for (const shade of [1.3, 1.15, 1, 0.8, 0.6, 0.4, 0.2])
        for (const near of range(27)) {
          const by = [near % 3, Math.floor(near / 3) % 3, Math.floor(near / 9)];
          usual.add(codeOf(colour.map((part, at) => part * shade + 16 * (by[at]! - 1))));
        }
  return (dot) => usual.has(codeOf(partsOf(dots[dot]!)));
}
