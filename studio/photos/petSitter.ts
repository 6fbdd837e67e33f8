import type { Canvas } from "@napi-rs/canvas";
import { type OutfitName, type Pet, wornBy } from "../animals/pets";
import type { Mood } from "../picture/mood";
import { Impossible } from "../refusal";
import { white } from "../renderer/colour";
import { copyOf, type Dot, type Picture } from "../renderer/paint";
import { render } from "../renderer/render";
import { ball, form, type Part } from "../renderer/sculpt";
import { moved, type Place, placed, turned } from "../renderer/space";
import type { Making } from "../things/making";
import { between, distance } from "./joints";
import { findMuzzles } from "./muzzles";
import { findPet, type PetFace } from "./pets";
import { findFace } from "./sight";
import { LARGEST, placeOf, type Sitter, sitterOf } from "./sitter";

/** Clothes that lie around a painted body would hang beside a real one, which wears these around its neck. */
const instead: Partial<Record<OutfitName, OutfitName>> = {
  jumper: "scarf",
  suit: "bow",
  brocade: "bell",
  raincoat: "scarf",
  cape: "bell",
};

/** The face of a pet that can wear something; fails in words for the user if there is none. */
export function petOn(photo: Picture): PetFace {
  const pet = faceOn(photo);
  if (!pet) throw new Impossible("照片里没有看到宠物的正脸，请换一张猫或狗的正面照片");
  const [, top] = between(...pet.eyes);
  if (top < 1.2 * distance(...pet.eyes)) throw cropped();
  return pet;
}

/** The face of a cat or a dog; of painted ones the eyes are known exactly. */
function faceOn(photo: Picture): PetFace | undefined {
  const [real, painted] = [findPet(photo), findMuzzles(photo)];
  // Badges on somebody's clothes look like painted animals.
  if (!real) return findFace(photo) ? undefined : painted[0];
  const middle = between(...real.eyes);
  const isSame = ({ eyes }: PetFace) =>
    distance(between(...eyes), middle) < 0.5 * distance(...real.eyes);
  return painted.find(isSame) ?? real;
}

const cropped = () => new Impossible("照片里的宠物不完整，请换一张能看到整个头和耳朵的照片");

export function petSitter(photo: Picture): Sitter {
  const pet = petOn(copyOf(photo, LARGEST));
  const sitter = sitterOf(photo);
  const eyes = between(...pet.eyes);
  if (!isCutOut(sitter, eyes)) throw cropped();
  return { ...sitter, pet, face: { eyes, mouth: pet.mouth } };
}

/** Whether the head is on what was cut out of the photo. */
function isCutOut({ picture }: Sitter, [x, y]: Dot): boolean {
  const { data } = picture.getContext("2d").getImageData(Math.round(x), Math.round(y), 1, 1);
  return data[3]! > 128;
}

/** Painted animals have their eyes so far apart and so far above their mouths, in halves of a head. */
const apart = 0.8,
  high = 0.4;

/** Puts the hat and the collar of a painted animal on one from a photo. */
export function adorn(figure: Canvas, sitter: Sitter, pet: Worn, making: Making, mood: Mood) {
  if (!sitter.pet) return figure;
  const pen = copyOf(figure).getContext("2d");
  const place = placeOf(sitter, figure.width, figure.height, {});
  pen.drawImage(wornOn(figure, sitter.pet, place, pet, making, mood), 0, 0);
  return pen.canvas;
}

type Worn = Pick<Pet, "hat" | "outfit">;

/** What a pet wears, as it lies over a picture on which its photo has such a place. */
export function wornOn(
  { width, height }: Canvas,
  { eyes: [left, right], mouth }: PetFace,
  { size, x, y }: ReturnType<typeof placeOf>,
  pet: Worn,
  making: Making,
  { light }: Mood,
): Canvas {
  const middle = between(left, right);
  const zoom = (distance(left, right) * size) / apart;
  const lean = Math.atan2(right[1] - left[1], right[0] - left[0]);
  const camera = { zoom, x: x + middle[0] * size, y: y + middle[1] * size, distance: 16 };
  // Real ones have longer faces, and their necks are lower.
  const neck = moved(0, Math.max(0, (distance(middle, mouth) * size) / zoom - high));
  const { hat } = pet;
  const outfit = pet.outfit && (instead[pet.outfit] ?? pet.outfit);
  const isOnHead = outfit === "shades";
  const head = turned(0, 0, lean);
  const worn = [
    ...wornBy({ hat, outfit: isOnHead ? outfit : undefined }, making, head),
    ...placed(wornBy({ outfit: isOnHead ? undefined : outfit }, making, head), neck),
  ];
  return render(width, height, camera, light, [...hidden(neck), ...worn]);
}

/** The head and the neck of the animal, which hide what is behind them. */
const hidden = (neck: Place): Part[] =>
  [
    form(ball([0, 0, 0], [0.98, 0.86, 0.84]), { colour: white }),
    form(ball([0, 1.05, -0.12], [0.82, 0.6, 0.5]), { colour: white }, neck),
  ].map((part) => ({ ...part, unseen: true }));
