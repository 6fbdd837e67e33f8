import type { Canvas } from "@napi-rs/canvas";
import { findBody } from "../photos/joints";
import { maskOf, sharesOf, without } from "../photos/mask";
import { meansOf } from "../photos/means";
import { largeParts, partsWhere } from "../photos/parts";
import { settle } from "../photos/settle";
import type { Face } from "../photos/sight";
import { someoneOn } from "../photos/someone";
import { strangeIn } from "../photos/strange";
import { joined } from "../photos/wholeBody";
import { smooth } from "../renderer/curves";
import { copyOf, type Picture } from "../renderer/paint";

/** The longer side of the copy on which people are told from what is beside them. */
const rough = 600;

/** Takes dogs, benches and bicycles away from the people who were cut out with them. */
export function peopleAlone(
  photo: Picture,
  subject: Canvas,
  bodies: Canvas,
  faces: readonly Face[],
): Canvas {
  const things = thingsBeside(photo, subject, bodies, faces);
  if (!things.includes(1)) return subject;
  const small = copyOf(photo, rough);
  const { width, height } = small;
  const seen = sharesOf(subject, small),
    own = sharesOf(bodies, small);
  const around = (reach: number) => meansOf(things, width, height, reach);
  const [close, near] = [around(3), around(Math.round(rough / 40))] as const;
  // Beside a thing nobody's outline is sure: there colours tell whose a dot is.
  const guess = own.map((share, dot) => {
    if (close[dot]! > 0 && share < 0.3) return 0;
    const isSure = share >= (near[dot]! > 0 ? 0.85 : 0.3) && seen[dot]! >= 0.5;
    return isSure ? share : 0.5;
  });
  const kept = settle(small, guess).map((share, dot) =>
    near[dot]! > 0 ? smooth(0.3, 0.7, share) : 1,
  );
  const isLeft = new Uint8Array(kept.map((share, dot) => (share * seen[dot]! > 0.1 ? 255 : 0)));
  const large = largeParts(isLeft, width, 0.03, 0);
  const gone = kept.map((share, dot) => (isLeft[dot] === large[dot] ? 255 * (1 - share) : 255));
  return without(subject, maskOf(gone, width));
}

/**
 * Marks with 1 what was seen in front and is nobody's body. What is small or has their colours is theirs: hats, hems,
 * and all that they hold close.
 */
export function thingsBeside(
  photo: Picture,
  subject: Canvas,
  bodies: Canvas,
  faces: readonly Face[],
): Float32Array {
  const small = copyOf(photo, rough);
  const seen = sharesOf(subject, small),
    own = sharesOf(bodies, small);
  const { names, sizes } = partsWhere(
    seen,
    small.width,
    (share, dot) => share > 0.5 && own[dot]! < 0.3,
  );
  const strange = strangeIn(small, names, sizes, (dot) => seen[dot]! > 0.7 && own[dot]! > 0.7);
  const least = 0.035 * own.filter((share) => share > 0.5).length;
  // Not everybody's body is found whole, but what has a face or a shoulder is no thing.
  const scale = small.width / photo.width;
  const places = faces.flatMap((face) => {
    const { shoulders = [] } = findBody(photo, face, true) ?? {};
    return [
      face.eyes,
      ...shoulders.filter(([x, , seen]) => seen > 0.95 && x > 0 && x < photo.width),
    ];
  });
  const people = new Set(
    places.map(([x, y]) => names[Math.floor(y * scale) * small.width + Math.floor(x * scale)]),
  );
  const isThing = sizes.map(
    (size, name) => name > 0 && !people.has(name) && size * strange[name]! > least,
  );
  return new Float32Array(names.map((name) => (isThing[name] ? 1 : 0)));
}

/** Covers the bodies of all whose faces are given, as far as they are found. */
export function bodiesOf(photo: Picture, faces: readonly Face[]): Canvas | undefined {
  const [first, ...others] = faces.flatMap((face) => someoneOn(photo, face, true) ?? []);
  return first && others.reduce(joined, first);
}
