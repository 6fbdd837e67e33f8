import type { Canvas } from "@napi-rs/canvas";
import { builds, createBody, type Pose } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, createActor, type Person } from "../figures/person";
import type { Mood } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import type { Dot } from "../renderer/paint";
import { render } from "../renderer/render";
import { type Place, placed, put, turned, within } from "../renderer/sculpt";
import type { Danced } from "./movements";

/** What the camera sees, and in which light. */
export interface View {
  width: number;
  height: number;
  camera: Camera;
  mood: Mood;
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
  draw(pose: Danced, view: View, look: Look, place: Place): Canvas;
}

/** From the middle of the head down to the soles, in halves of a painted head. */
export const SOLES = builds.woman.soleY;

/** Heads are shown larger than on other pictures: whose they are has to be seen at once. */
const HEAD = 1.3;
/** Where a head has its eyes and its chin. */
export const EYES = 0.055,
  CHIN = 0.95;

/** Someone painted who can dance. */
export function createDancer(usual: Person): Dancer {
  const person = { ...usual, head: HEAD };
  const build = buildOf(person);
  const actor = createActor(person, 130, false);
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
      const { parts } = actor.pose(pose, faceWith(open, shut));
      return render(width, height, camera, mood.light, placed(parts, stood));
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
