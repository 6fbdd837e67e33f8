import { direction, distance } from "../photos/joints";
import { marksOn } from "../photos/marks";
import { findMuzzles } from "../photos/muzzles";
import { findPet, type PetFace } from "../photos/pets";
import { type Face, findFaces, sizeOf } from "../photos/sight";
import { dots, middleOf, steps } from "../renderer/curves";
import type { Dot, Picture } from "../renderer/paint";
import { luma, type Pixels, partsOf } from "../renderer/pixels";
import { calm, type Edges, edgesOf } from "./edges";
import { eyesOn } from "./eyeEdges";
import { faceOn } from "./faces";
import { type Lips, lipsOn, seamOn } from "./lipEdges";
import { type Place, placeOf, seenAt } from "./place";

/** All that moves on a face. */
export interface Features {
  place: Place;
  /** None are seen well enough on a face that looks aside. */
  lips: Lips | undefined;
  eyes: readonly Edges[];
  /** How large the head is, compared to that of a person with the same face. */
  head: number;
  hasTeeth: boolean;
  /** Turned far to a side. */
  isAside?: boolean;
  /** Who else is seen, and stays still. */
  others?: readonly Face[];
}

/** The clearest face on a photo, one that looks this way if there is such a one. People come before animals. */
export function featuresOn(photo: Picture, pixels: Pixels): Features | undefined {
  const faces = findFaces(photo).sort((one, other) => sizeOf(other) - sizeOf(one));
  const people = faces.flatMap((found): Features[] => {
    const face = faceOn(photo, found);
    const person = face && ofPerson(photo, pixels, face);
    return person ? [{ ...person, others: faces.filter((other) => other !== found) }] : [];
  });
  const person = people.find(({ lips }) => lips) ?? people[0];
  if (person) return person;
  const muzzles = findMuzzles(photo).sort((one, other) => wideOf(other) - wideOf(one));
  if (muzzles[0]) return ofAnimal(muzzles[0], painted, pixels);
  const pet = findPet(photo);
  return pet && ofAnimal(pet, real, pixels);
}

const wideOf = ({ eyes }: PetFace) => distance(...eyes);

/** A smaller face shows no lips. */
const SMALLEST = 16;

/** How near to the nose one side of a turned face is, beside the other: the nearest that speaks, and that blinks. */
const SPEAKS = 0.3,
  BLINKS = 0.45;

function ofPerson(photo: Picture, pixels: Pixels, face: Face): Features | undefined {
  if (sizeOf(face) < SMALLEST) return undefined;
  const marks = marksOn(photo, face);
  const [left, right] = marks.sides.map((side) => distance(side, marks.nose));
  const near = Math.min(left!, right!) / Math.max(left!, right!);
  if (marks.sure < 0) return undefined;
  const isAside = near < BLINKS;
  const place = placeOf(face);
  const lips = () =>
    isAside ? turnedLips(edgesOf(marks.mouth, place)) : lipsOn(pixels, place, marks);
  return {
    place,
    lips: near < SPEAKS ? undefined : lips(),
    // Brows and lids lie too close there for an eye to shut cleanly.
    eyes: isAside ? [] : eyesOn(pixels, place, marks.eyes),
    head: 1,
    hasTeeth: true,
    isAside,
  };
}

/** The lower lip alone goes down on a turned face; what is seen of its teeth stays above. */
function turnedLips({ left, right, lower }: Edges): Lips {
  const line = calm(lower, 5);
  return { left, right, upper: line, lower: line, isOpen: false };
}

/** The edges of the shut mouth, and the size of what moves with it and of the head; the eyes are 1 apart. */
type Build = typeof painted;

const smile = dots`-0.18 -0.05, -0.1 -0.03, 0 -0.06, 0.1 -0.03, 0.18 -0.05`;
const painted = { upper: smile, lower: smile, size: 0.62, head: 1.5, isDrawn: true };

/** Arches hang down on both sides of the nose. */
const real: Build = {
  upper: dots`-0.26 0.03, -0.17 0.04, -0.08 0.02, 0 -0.01, 0.08 0.02, 0.17 0.04, 0.26 0.03`,
  lower: dots`-0.26 0.03, -0.17 0.045, 0 0.03, 0.17 0.045, 0.26 0.03`,
  size: 0.8,
  head: 1.3,
  isDrawn: false,
};

/** Whether the mouth of an animal stands wide open: much above its lower line is pink, and brighter than the fur. */
function showsTongue(pixels: Pixels, place: Place): boolean {
  const look = (a: number, b: number) => seenAt(pixels, place, a, b);
  const fur = middleOf([look(-0.7, -0.5), look(0, -0.9), look(0.7, -0.5)].map(luma));
  const isPink = (dot: number) => {
    const [red, green, blue] = partsOf(dot);
    return luma(dot) > 1.2 * fur && red > 1.1 * green && red < 1.8 * green && blue > 0.97 * green;
  };
  const around = steps(-0.5, 0.5, 0.05).flatMap((a) => steps(-0.5, 0, 0.05).map((b) => look(a, b)));
  return around.filter(isPink).length > 0.12 * around.length;
}

function ofAnimal({ eyes: [one, other], mouth }: PetFace, build: Build, pixels: Pixels): Features {
  const { upper, lower, size, head, isDrawn } = build;
  const apart = distance(one, other),
    [cos, sin] = direction(one, other);
  const place = { x: mouth[0], y: mouth[1], unit: size * apart, cos, sin };
  const at = ([x, y]: Dot): Dot => [
    mouth[0] + (x * cos - y * sin) * apart,
    mouth[1] + (x * sin + y * cos) * apart,
  ];
  const edges = edgesOf([upper.map(at), lower.map(at)], place);
  // On fur the darkest line may be that of the nose.
  const line = isDrawn ? seamOn(pixels, place, edges) : calm(edges.upper, 5);
  const lips = {
    ...edges,
    upper: line,
    lower: isDrawn ? line : calm(edges.lower, 5),
    isOpen: !isDrawn && showsTongue(pixels, place),
  };
  return { place, lips, eyes: [], head, hasTeeth: false };
}
