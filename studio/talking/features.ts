import { marksOn } from "../photos/marks";
import { findMuzzles, type Muzzle } from "../photos/muzzles";
import { findPet, type PetFace } from "../photos/pets";
import { type Face, findFaces } from "../photos/sight";
import type { Dot, Picture } from "../renderer/paint";
import { dotAt, type Pixels } from "../renderer/pixels";
import { dots } from "../renderer/sculpt";
import { edgesOf } from "./edges";
import { type Eye, eyesOn } from "./eyeEdges";
import { faceOn, sizeOf } from "./faces";
import { type Lips, lipsOn } from "./lipEdges";
import { type Place, placeOf } from "./place";

/** All that moves on a face. */
export interface Features {
  place: Place;
  lips: Lips;
  eyes: readonly Eye[];
  /** How large the head is, compared to that of a person with the same face. */
  head: number;
  hasTeeth: boolean;
}

/** The face on a photo, if there is but one that is clear and looks this way. People come before animals. */
export function featuresOn(photo: Picture, pixels: Pixels): Features | undefined {
  const [first, ...others] = findFaces(photo);
  // Someone far behind doesn't matter.
  if (first && others.some((other) => sizeOf(other) > 0.4 * sizeOf(first))) return undefined;
  const face = first && faceOn(photo);
  const person = face && ofPerson(photo, pixels, face);
  if (person) return person;
  const [muzzle, another] = findMuzzles(photo);
  if (muzzle) {
    const features = ofAnimal(muzzle, painted);
    return another ? undefined : { ...features, eyes: roundEyes(muzzle, features.place, pixels) };
  }
  const pet = findPet(photo);
  return pet && ofAnimal(pet, real);
}

/** A smaller face shows no lips. */
const SMALLEST = 16;

function ofPerson(photo: Picture, pixels: Pixels, face: Face): Features | undefined {
  if (sizeOf(face) < SMALLEST) return undefined;
  const marks = marksOn(photo, face);
  const [left, right] = marks.sides.map(([x, y]) =>
    Math.hypot(x - marks.nose[0], y - marks.nose[1]),
  );
  const isAside = Math.min(left!, right!) < 0.3 * Math.max(left!, right!);
  if (marks.sure < 0 || isAside) return undefined;
  const place = placeOf(face);
  return {
    place,
    lips: lipsOn(pixels, place, marks.mouth),
    eyes: eyesOn(pixels, place, marks.eyes),
    head: 1,
    hasTeeth: true,
  };
}

interface Build {
  /** The edges of the shut mouth; the eyes are 1 apart. */
  upper: readonly Dot[];
  lower: readonly Dot[];
  /** What moves with the mouth, compared to how far the eyes are apart. */
  size: number;
  head: number;
}

const smile = dots`-0.22 -0.02, -0.1 0.03, 0 0, 0.1 0.03, 0.22 -0.02`;
const painted: Build = { upper: smile, lower: smile, size: 0.62, head: 1.5 };

/** Arches hang down on both sides of the nose. */
const real: Build = {
  upper: dots`-0.32 0.03, -0.2 0.05, -0.08 0.035, 0 0.01, 0.08 0.035, 0.2 0.05, 0.32 0.03`,
  lower: dots`-0.32 0.03, -0.2 0.055, 0 0.05, 0.2 0.055, 0.32 0.03`,
  size: 0.8,
  head: 1.3,
};

function ofAnimal({ eyes: [one, other], mouth }: PetFace, build: Build): Features {
  const { upper, lower, size, head } = build;
  const apart = Math.hypot(other[0] - one[0], other[1] - one[1]);
  const cos = (other[0] - one[0]) / apart,
    sin = (other[1] - one[1]) / apart;
  const place = { x: mouth[0], y: mouth[1], unit: size * apart, cos, sin };
  const at = ([x, y]: Dot): Dot => [
    mouth[0] + (x * cos - y * sin) * apart,
    mouth[1] + (x * sin + y * cos) * apart,
  ];
  const lips = { ...edgesOf([upper.map(at), lower.map(at)], place), isOpen: false };
  return { place, lips, eyes: [], head, hasTeeth: false };
}

/** Painted eyes are round, so their lids are known. */
function roundEyes({ eyes, sizes, hasRings }: Muzzle, place: Place, pixels: Pixels): Eye[] {
  const [one, other] = eyes;
  const apart = Math.hypot(other[0] - one[0], other[1] - one[1]);
  return eyes.map(([x, y], index) => {
    const size = hasRings ? 0.24 * apart : 1.12 * sizes[index]!;
    const half = (side: 1 | -1) =>
      Array.from({ length: 13 }, (_, step): Dot => {
        const turn = (step / 12) * Math.PI;
        return [x - size * Math.cos(turn), y + side * size * Math.sin(turn)];
      });
    return { ...edgesOf([half(-1), half(1)], place), skin: dotAt(pixels, x, y + 1.06 * size) };
  });
}
