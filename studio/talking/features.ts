import { direction, distance } from "../photos/joints";
import { type Marks, marksOn } from "../photos/marks";
import { findMuzzles } from "../photos/muzzles";
import { findPet, type PetFace } from "../photos/pets";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { dots } from "../renderer/curves";
import type { Dot, Picture } from "../renderer/paint";
import type { Pixels } from "../renderer/pixels";
import { calm, type Edges, edgesOf, joined } from "./edges";
import { eyesOn } from "./eyeEdges";
import { faceOn } from "./faces";
import { type Lips, lipsOn, seamOn } from "./lipEdges";
import { type Place, placeOf } from "./place";
import { snoutOn } from "./snouts";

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
  /** Towards which side of the photo it looks. */
  side?: -1 | 1;
  /** Who else is seen, and stays still. */
  others?: readonly Face[];
  /** The faces of all people there, as the network knows them. */
  surfaces?: readonly Marks["surface"][];
}

/** The clearest face on a photo, one that looks this way if there is such a one. People come before animals. */
export function featuresOn(photo: Picture, pixels: Pixels): Features | undefined {
  const faces = findAllFaces(photo);
  const people = faces.flatMap((found): Features[] => {
    const face = faceOn(photo, found);
    const person = face && ofPerson(photo, pixels, face);
    return person ? [{ ...person, others: faces.filter((other) => other !== found) }] : [];
  });
  const person = people.find(({ lips }) => lips) ?? people[0];
  const surfaces = people.flatMap(({ surfaces = [] }) => surfaces);
  if (person) return { ...person, surfaces };
  const muzzles = findMuzzles(photo).sort((one, other) => wideOf(other) - wideOf(one));
  if (muzzles[0]) return ofPainted(muzzles[0], pixels);
  const pet = findPet(photo);
  return pet && { ...snoutOn(photo, pet), eyes: [], head: 1.3, hasTeeth: false };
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
    side: left! < right! ? -1 : 1,
    surfaces: [marks.surface],
  };
}

/** The lower lip alone goes down on a turned face; what is seen of its teeth stays above. */
function turnedLips({ left, right, lower }: Edges): Lips {
  const line = calm(lower, 5);
  return { left, right, upper: line, lower: line, isOpen: false };
}

/** The line of a painted mouth; the eyes are 1 apart. */
const smile = dots`-0.18 -0.05, -0.1 -0.03, 0 -0.06, 0.1 -0.03, 0.18 -0.05`;

function ofPainted({ eyes: [one, other], mouth }: PetFace, pixels: Pixels): Features {
  const apart = distance(one, other),
    [cos, sin] = direction(one, other);
  const place = { x: mouth[0], y: mouth[1], unit: 0.62 * apart, cos, sin };
  const line = smile.map(([x, y]): Dot => [x / 0.62, y / 0.62]);
  const edges = joined(line, line);
  const seam = seamOn(pixels, place, edges);
  const lips = { ...edges, upper: seam, lower: seam, isOpen: false };
  return { place, lips, eyes: [], head: 1.5, hasTeeth: false };
}
