import type { Canvas } from "@napi-rs/canvas";
import { isMale, type Person } from "../figures/person";
import type { Mood } from "../picture/mood";
import type { Light } from "../renderer/camera";
import { type Colour, scale } from "../renderer/colour";
import { blank, copyOf, type Dot } from "../renderer/paint";
import { lightOf } from "../renderer/pixels";
import { render } from "../renderer/render";
import type { Part } from "../renderer/sculpt";
import { faded } from "./cloth";
import { cutOf } from "./jacket";
import { masked, putBehind } from "./mask";

/** Someone on a photo who can wear other clothes. */
export interface Model {
  /** Their head with its neck and all of its hair. */
  head: Canvas;
  /** Covers what of it is seen before clothes: the face and the hair. */
  front: Canvas;
  hair: Canvas;
  /** Their hair as it would go on behind shoulders that are lower. */
  fall: Canvas;
  skin: Colour;
  chin: Dot;
  /** From the eyes to the mouth. */
  unit: number;
  lean: number;
  /** How wide the jaw is, in such units. */
  jaw: number;
  /** How far the neck is beside the chin of a head that is turned, in such units. */
  aside: number;
  /** How many dots of the photo one unit has. */
  fine: number;
}

/** Where a sculpted head has its eyes, its mouth and its chin, in halves of its height. */
const eyeY = 0.055,
  mouthY = 0.655;
export const chinY = 0.95;

export interface Dressing {
  mood: Mood;
  /** The part of the height that stays free above the head. */
  headroom: number;
  person: Person;
  /** Papers show faces from nearer, and in a good light. */
  isForPapers?: boolean;
}

/** How much more light a face needs, or less. */
export const lightFor = (skin: Colour, most: number) =>
  Math.min(most, (0.42 / lightOf(skin)) ** 0.45);

/** The head of someone, upright at their place on the picture. */
export function standOf(
  model: Model,
  width: number,
  height: number,
  { headroom, person, isForPapers = false }: Omit<Dressing, "mood">,
) {
  const size = (isForPapers ? 0.146 : 0.132) * Math.min(height, width * 1.45);
  const zoom = size / (mouthY - eyeY);
  const eyes: Dot = [width / 2, height * (0.38 + headroom)];
  const chin: Dot = [eyes[0], eyes[1] + (chinY - eyeY) * zoom];
  // Scenes are bright themselves: a face in the light of a flash would lose its colours. Photos stay as they are.
  const least = cutOf(person) ? 0.95 : 0;
  const dim = Math.max(least, lightFor(model.skin, isForPapers ? 1.25 : 1));
  const upright = (picture: Canvas) => {
    const layer = blank(width, height);
    layer.filter = `brightness(${dim})`;
    layer.translate(...chin);
    layer.scale(size / model.unit, size / model.unit);
    layer.rotate(-model.lean);
    layer.drawImage(picture, -model.chin[0], -model.chin[1]);
    return layer.canvas;
  };
  return {
    size,
    fine: model.fine,
    zoom,
    eyes,
    chin,
    skin: scale(model.skin, dim ** 2.2),
    head: upright(model.head),
    hair: upright(model.hair),
    fall: upright(model.fall),
    front: upright(masked(model.head, model.front)),
    /** The middle of the neck, below which clothes hang. */
    neck: chin[0] + model.aside * size,
    /** Half of how wide the neck is. */
    half: (isMale(person.age) ? 0.52 : 0.48) * model.jaw,
  };
}
export type Stand = ReturnType<typeof standOf>;

/** Draws sculpted parts that belong to such a head. */
export const sculpted = (
  { width, height }: Canvas,
  { zoom, eyes: [x, y] }: Pick<Stand, "zoom" | "eyes">,
  mood: Mood,
  parts: readonly Part[],
) =>
  render(width, height, { zoom, x, y: y - eyeY * zoom, distance: 16 }, calmed(mood.light), parts);

/** Lamps without colours: the light of the scene falls on the face and on the clothes alike. */
const calmed = ({ key, rim, ...colours }: Light): Light => ({
  key,
  rim,
  keyColour: faded(colours.keyColour, 0.8),
  sky: faded(colours.sky, 0.8),
  ground: faded(colours.ground, 0.8),
  rimColour: scale(faded(colours.rimColour, 0.8), 0.25),
});

/** Makes clothes only as sharp as the photo is. */
export function soften(canvas: Canvas, { size, fine }: Pick<Stand, "size" | "fine">) {
  const reach = Math.min(2, 0.6 * Math.max(0, size / fine - 1));
  const sharp = copyOf(canvas);
  const pen = canvas.getContext("2d");
  pen.resetTransform();
  pen.clearRect(0, 0, canvas.width, canvas.height);
  pen.filter = `blur(${reach}px)`;
  pen.drawImage(sharp, 0, 0);
  pen.filter = "none";
  // Nothing fades where the picture ends.
  putBehind(canvas, sharp);
}
