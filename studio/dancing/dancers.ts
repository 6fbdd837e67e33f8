import type { Canvas } from "@napi-rs/canvas";
import { type HeadwearName, headwear } from "../clothes/headwear";
import { builds, createBody, type Pose } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { growHair } from "../figures/hair";
import { buildOf, createActor, type Person } from "../figures/person";
import type { Mood } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import { type Colour, hex } from "../renderer/colour";
import type { Dot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import {
  form,
  type Part,
  type Place,
  placed,
  put,
  tube,
  turned,
  type Vec,
  within,
} from "../renderer/sculpt";
import { drawBones } from "./bones";

/** What the camera sees, and in which light. */
export interface View {
  width: number;
  height: number;
  camera: Camera;
  mood: Mood;
}

/** How someone is dressed and built, where that isn't as usual. */
export interface Guise extends Partial<Pick<Person, "costume" | "colours" | "build" | "hair">> {
  hat?: HeadwearName;
  /** Its bones shine through. */
  isBare?: true;
  /** Ears of fur stand on the head. */
  ears?: Colour;
  /** The colour of the skin and of the face, where that isn't their own. */
  skin?: Colour;
}

/** The face at a moment: the mouth so far open and the eyes so far shut, 0 to 1. */
export interface Look {
  open: number;
  shut: number;
}

/** What a photo shows of someone, from where painted figures have the middle of their head. */
export interface Extent {
  top: number;
  chin: number;
  /** How far the face is aside. */
  face: number;
  foot: number;
  wide: number;
  /** Stands on the ground, goes on below the picture, or is seen with all that is around. */
  ends: "ground" | "below" | "around";
  /** The edges of the photo, where someone goes on beyond them. */
  left?: number;
  right?: number;
  isHeadCut?: boolean;
  isPainted?: true;
}

export interface Dancer {
  extent: Extent;
  /** Where its eyes are on the picture. */
  eyes(pose: Pose, camera: Camera, place: Place): Dot;
  draw(pose: Pose, view: View, look: Look, place: Place): Canvas;
}

/** From the middle of the head down to the soles, in halves of a painted head. */
export const SOLES = builds.woman.soleY;

/** Heads are shown larger than on other pictures: whose they are has to be seen at once. */
const HEAD = 1.3;
/** Where a head has its eyes and its chin. */
export const EYES = 0.055,
  CHIN = 0.95;

/** Someone painted who can dance. */
export function createDancer(usual: Person, guise: Guise = {}): Dancer {
  const { hat, ears, isBare, ...own } = guise;
  const person = { ...usual, ...own, head: HEAD, ...(hat && { headwear: hat }) };
  const build = buildOf(person);
  const actor = createActor(person, 130, false);
  const onHead = ears ? furOf(ears) : [];
  // Children are as tall on a film as all others.
  const size = turned(0, 0, 0, SOLES / build.soleY);
  const stand = (pose: Pose, place: Place) => within(place, within(turned(pose.facing ?? 0), size));
  const faces = new Map<string, Expression>();
  const faceWith = (open: number, blink: number) => {
    const lips = Math.round(open * 3) / 3;
    const key = `${lips} ${blink}`;
    const face = faces.get(key) ?? { ...calm, smile: 0.7, open: lips, blink };
    faces.set(key, face);
    return face;
  };

  return {
    extent: painted,
    eyes(pose, camera, place) {
      const { head } = createBody(build, pose);
      return onPicture(camera, put(within(stand(pose, place), head), [0, EYES, 0]));
    },
    draw(pose, { width, height, camera, mood }, { open, shut }, place) {
      const stood = stand(pose, place);
      const { parts, head } = actor.pose(pose, faceWith(open, shut));
      const all = [...parts, ...placed(onHead, head)];
      const canvas = render(width, height, camera, mood.light, placed(all, stood));
      if (isBare) {
        const body = createBody(build, pose);
        const joint = (point: Vec) => onPicture(camera, put(stood, point));
        const limbs = [...body.arms, ...body.legs].map((limb) => limb.slice(0, 3).map(joint));
        const [neck, hips] = [build.shoulderY - 0.3, build.hipY - 0.2].map((y) =>
          joint(body.trunk([0, y, 0.3])),
        );
        drawBones(canvas.getContext("2d"), { neck: neck!, hips: hips!, limbs }, camera.zoom);
      }
      return canvas;
    },
  };
}

/** All who are painted have their heads and their feet at the same heights. */
export const painted: Extent = {
  top: -2.2,
  chin: 1,
  face: 0,
  foot: SOLES,
  wide: 0,
  ends: "ground",
  isPainted: true,
};

const furOf = (fur: Colour) => [ear(-1, fur), ear(1, fur)];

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

/** What someone from a photo has on their head, who has hair of this colour. */
export function worn({ hair, hat, ears, colours = plain }: Guise, colour: Colour, seed: number) {
  const locks = hair ? growHair(hair, colour, colours.accent, seed) : [];
  const making = { ...colours, random: createRandom(seed) };
  return [...locks, ...(ears ? furOf(ears) : []), ...(hat ? headwear[hat](making) : [])];
}

const grey = hex("#7d7f86");
const plain = { main: grey, second: grey, accent: grey };
