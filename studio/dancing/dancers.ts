import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { type CostumeName, sew } from "../clothes/costumes";
import { type HeadwearName, headwear } from "../clothes/headwear";
import { type Body, type Build, builds, createBody, type Pose } from "../figures/body";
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

export interface Dancer {
  /** Where its eyes are on the picture. */
  eyes(pose: Pose, camera: Camera, place: Place): Dot;
  draw(pose: Pose, view: View, look: Look, place: Place): Canvas;
}

/** From the middle of the head down to the soles, and up to the top of it, in halves of a painted head. */
export const SOLES = builds.woman.soleY,
  TOP = 2.2;

/** Heads are shown larger than on painted people: whose they are has to be seen at once. */
const GROWN = 1.4;
const eyeY = 0.055,
  chinY = 0.95;

/** Where such a head stands on its neck. */
const grown = within(moved(0, chinY), within(turned(0, 0, 0, GROWN), moved(0, -chinY)));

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
  const onHead = worn(guise, head);
  const stand = (pose: Pose, place: Place) => {
    const body = createBody(build, pose);
    const stood = within(place, turned(pose.facing ?? 0));
    return { body, stood, neck: within(within(stood, body.head), grown) };
  };

  return {
    eyes: (pose, camera, place) => onPicture(camera, put(stand(pose, place).neck, [0, eyeY, 0])),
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
      const line = [at(eyeY), at(chinY)] as const;
      // New hair is made for round heads: behind narrow ones there is more of it.
      if (guise.hair) layHead(pen, head, head.back(), line, 1.2);
      layHead(pen, head, face, line, Math.max(0.8, Math.abs(side)));
      pen.drawImage(render(width, height, camera, mood.light, parts), 0, 0);
      if (head.locks && side > 0) layHead(pen, head, head.locks, line, Math.max(0.8, side));
      if (onHead.length > 0) {
        const hidden = parts.map((part) => ({ ...part, unseen: true }));
        const over = [...hidden, ...placed(onHead, neck)];
        pen.drawImage(render(width, height, camera, mood.light, over), 0, 0);
      }
      if (guise.isBare) drawBones(pen, body, camera, stood);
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

function worn({ hair, hat, ears, colours, seed }: Guise, head: Head): Part[] {
  const locks = hair ? growHair(hair, head.hair, colours.accent, seed) : [];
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

/** Bones that shine through dark clothes. */
function drawBones(
  pen: SKRSContext2D,
  { arms, legs, trunk, build }: Body,
  camera: Camera,
  place: Place,
) {
  const at = (point: Vec) => onPicture(camera, put(place, point));
  const { zoom } = camera;
  const bone = (from: Vec, to: Vec, thick: number) => {
    pen.lineWidth = thick * zoom;
    pen.beginPath();
    pen.moveTo(...at(from));
    pen.lineTo(...at(to));
    pen.stroke();
  };
  pen.save();
  pen.lineCap = "round";
  pen.strokeStyle = "#f4fbff";
  pen.shadowColor = "#7fdcff";
  pen.shadowBlur = zoom * 0.35;
  for (const [root, joint, end] of [...arms, ...legs]) {
    bone(root, joint, 0.16);
    bone(joint, end, 0.13);
  }
  const { shoulderY, waistY, hipY } = build;
  bone(trunk([0, shoulderY - 0.3, 0.3]), trunk([0, hipY - 0.3, 0.3]), 0.14);
  bone(trunk([-0.6, hipY - 0.1, 0.3]), trunk([0.6, hipY - 0.1, 0.3]), 0.3);
  for (let rib = 0; rib < 5; rib++) {
    const y = shoulderY + 0.1 + (rib * (waistY - shoulderY - 0.3)) / 4,
      half = 0.68 - 0.06 * Math.abs(rib - 1.5);
    bone(trunk([-half, y + 0.1, 0.35]), trunk([0, y - 0.08, 0.5]), 0.08);
    bone(trunk([half, y + 0.1, 0.35]), trunk([0, y - 0.08, 0.5]), 0.08);
  }
  pen.restore();
}
