import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { type CostumeName, sew } from "../clothes/costumes";
import { type HeadwearName, headwear } from "../clothes/headwear";
import { type Build, builds, createBody, type Pose } from "../figures/body";
import { growHair, type HairStyle } from "../figures/hair";
import type { Mood } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import { type Colour, css, white } from "../renderer/colour";
import { copyOf, type Dot } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { render } from "../renderer/render";
import {
  ball,
  form,
  moved,
  type Part,
  type Place,
  placed,
  put,
  type Texture,
  tube,
  turned,
  type Vec,
  within,
} from "../renderer/sculpt";
import { drawBones } from "./bones";
import type { Head } from "./heads";

/** What the camera sees, and in which light. */
export interface View {
  width: number;
  height: number;
  camera: Camera;
  mood: Mood;
}

/** How someone is dressed and built. */
export interface Guise {
  costume: CostumeName;
  colours: { main: Colour; second: Colour; accent: Colour };
  build?: Partial<Build>;
  hair?: HairStyle;
  hat?: HeadwearName;
  /** Its bones shine through. */
  isBare?: true;
  /** Ears of fur stand on the head. */
  ears?: Colour;
  /** The colour of the skin and of the face, where that isn't their own. */
  skin?: Colour;
  seed: number;
}

/** The face at a moment: the mouth so far open and the eyes so far shut, 0 to 1. */
interface Look {
  open: number;
  shut: number;
}

/** What a photo shows of someone, from where painted figures have the middle of their head. */
export interface Extent {
  top: number;
  chin: number;
  foot: number;
  wide: number;
  /** Stands on the ground, goes on below the picture, or is seen with all that is around. */
  ends: "ground" | "below" | "around";
  /** The edges of the photo, where someone goes on beyond them. */
  left?: number;
  right?: number;
}

export interface Dancer {
  extent?: Extent;
  /** Where its eyes are on the picture. */
  eyes(pose: Pose, camera: Camera, place: Place): Dot;
  draw(pose: Pose, view: View, look: Look, place: Place): Canvas;
}

/** From the middle of the head down to the soles, and up to the top of it, in halves of a painted head. */
export const SOLES = builds.woman.soleY,
  TOP = 2.2;

/** Heads are shown larger than on painted people: whose they are has to be seen at once. */
const GROWN = 1.4;
/** Where a head has its eyes and its chin, and how much higher what it wears reaches. */
export const EYES = 0.055,
  CHIN = 0.95;

/** Where such a head stands on its neck. */
const grown = within(moved(0, CHIN), within(turned(0, 0, 0, GROWN), moved(0, -CHIN)));

/** Hides what is behind the head. */
const skull: Part = {
  ...form(ball([0, 0.02, -0.1], [0.74, 0.9, 0.8]), { colour: white }),
  unseen: true,
};

/** Someone's own head, on a body that can dance. */
export function createDancer(head: Head, guise: Guise): Dancer {
  const { costume, colours, seed } = guise;
  const build: Build = { ...builds.woman, bust: 0.15, ...guise.build };
  const cloths = new Map<string, Texture>();
  const paint = (name: string, draw: (random: Random) => Texture): Texture => {
    const cloth = cloths.get(name) ?? draw(createRandom(seed + name.length));
    cloths.set(name, cloth);
    return cloth;
  };
  const onHead = worn(guise, head.hair);
  const stand = (pose: Pose, place: Place) => {
    const body = createBody(build, pose);
    const stood = within(place, turned(pose.facing ?? 0));
    return { body, stood, neck: within(within(stood, body.head), grown) };
  };

  return {
    eyes: (pose, camera, place) => onPicture(camera, put(stand(pose, place).neck, [0, EYES, 0])),
    draw(pose, { width, height, camera, mood }, { open, shut }, place) {
      const { body, stood, neck } = stand(pose, place);
      const clothes = sew(costume, {
        body,
        colours: { ...colours, skin: guise.skin ?? head.skin },
        // The same numbers each time, so that folds stay where they are.
        random: createRandom(seed + 1),
        detail: 400,
        shows: "whole",
        paint,
      });
      const parts = [...placed(clothes, stood), ...placed([skull], neck)];
      const canvas = createCanvas(width, height);
      const pen = canvas.getContext("2d");
      const at = (y: number) => onPicture(camera, put(neck, [0, y, 0]));
      // It turns a little with the body; from behind, only hair is seen.
      const side = Math.cos(pose.facing ?? 0);
      const own = side < 0 ? head.back() : head.look(open, shut);
      const face = guise.skin ? tinted(own, guise.skin) : own;
      const line = [at(EYES), at(CHIN)] as const;
      // New hair is made for round heads: behind narrow ones there is more of it.
      if (guise.hair) layHead(pen, head, head.back(), line, 1.2);
      layHead(pen, head, face, line, Math.max(0.8, Math.abs(side)));
      pen.drawImage(render(width, height, camera, mood.light, parts), 0, 0);
      if (onHead.length > 0) {
        const hidden = parts.map((part) => ({ ...part, unseen: true }));
        const over = [...hidden, ...placed(onHead, neck)];
        pen.drawImage(render(width, height, camera, mood.light, over), 0, 0);
      }
      if (guise.isBare) {
        const joint = (point: Vec) => onPicture(camera, put(stood, point));
        const limbs = [...body.arms, ...body.legs].map((limb) => limb.slice(0, 3).map(joint));
        const [neck, hips] = [build.shoulderY - 0.3, build.hipY - 0.2].map((y) =>
          joint(body.trunk([0, y, 0.3])),
        );
        drawBones(pen, { neck: neck!, hips: hips!, limbs }, camera.zoom);
      }
      return canvas;
    },
  };
}

/** A face in another colour, with its own light and shade. */
function tinted(face: Canvas, colour: Colour): Canvas {
  const canvas = copyOf(face);
  const pen = canvas.getContext("2d");
  for (const [way, alpha] of [
    ["color", 0.85],
    ["soft-light", 0.5],
  ] as const) {
    pen.globalCompositeOperation = way;
    pen.fillStyle = css(colour, alpha);
    pen.fillRect(0, 0, canvas.width, canvas.height);
  }
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(face, 0, 0);
  return canvas;
}

const ear = (side: 1 | -1, fur: Colour): Part =>
  form(
    tube(
      [
        [side * 0.52, -0.72, 0],
        [side * 0.66, -1.15, 0],
        [side * 0.62, -1.55, 0.02],
      ],
      (at) => 0.26 * (1 - at) + 0.02,
      { rows: 10, sides: 12 },
    ),
    { colour: fur, fuzz: 0.6, soft: 0.4 },
  );

/** What someone has on their head, who has hair of this colour. */
export function worn(
  { hair, hat, ears, colours, seed }: Pick<Guise, "hair" | "hat" | "ears" | "colours" | "seed">,
  colour: Colour,
): Part[] {
  const locks = hair ? growHair(hair, colour, colours.accent, seed) : [];
  const making = { ...colours, random: createRandom(seed) };
  const onTop = ears ? [ear(-1, ears), ear(1, ears)] : [];
  return [...locks, ...onTop, ...(hat ? headwear[hat](making) : [])];
}

/** The picture of a head, from its eyes to its chin where the body has them. */
function layHead(
  pen: SKRSContext2D,
  head: Head,
  face: Canvas,
  [eyes, chin]: readonly [Dot, Dot],
  broad: number,
) {
  const size = Math.hypot(chin[0] - eyes[0], chin[1] - eyes[1]) / head.chin;
  pen.save();
  pen.imageSmoothingQuality = "high";
  pen.translate(...eyes);
  pen.rotate(Math.atan2(eyes[0] - chin[0], chin[1] - eyes[1]));
  pen.scale(size * broad, size);
  pen.drawImage(face, -head.eyes[0], -head.eyes[1]);
  pen.restore();
}
