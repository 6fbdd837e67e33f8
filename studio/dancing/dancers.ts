import type { Canvas } from "@napi-rs/canvas";
import { builds, createBody, type Pose } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, createActor, type Person } from "../figures/person";
import type { Mood } from "../picture/mood";
import { type Camera, type Light, onPicture } from "../renderer/camera";
import { scale } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import type { Dot, Pen } from "../renderer/paint";
import { render } from "../renderer/render";
import { type Place, placed, put, turned, type Vec, within } from "../renderer/space";
import type { Danced } from "./movements";
import { way } from "./rig";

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

/** How much room someone takes, from where painted figures have the middle of their head. */
export interface Extent {
  top: number;
  wide: number;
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
const EYES = 0.055,
  CHIN = 0.95;

/** So few faces that each can be painted once. */
function createFaces() {
  const faces = new Map<string, Expression>();
  return ({ open, shut }: Look) => {
    const lips = Math.round(open * 3) / 3;
    const key = `${lips} ${shut}`;
    const face = faces.get(key) ?? { ...calm, smile: 0.7, open: lips, blink: shut };
    faces.set(key, face);
    return face;
  };
}

/**
 * Draws a head from a photo on a body: its chin is there, so large is one unit, so far it leans to the right, and its
 * eyes are so far shut.
 */
type Wear = (pen: Pen, chin: Dot, zoom: number, lean: number, shut: number) => void;

/** So small a head isn't seen behind the one that is worn instead. */
const HIDDEN = 0.02;

/** Someone painted who can dance, with their own head or one from a photo, which is so tall above its collar. */
export function createDancer(usual: Person, tall = 0, wear?: Wear): Dancer {
  const person = { ...usual, head: wear ? HIDDEN : HEAD };
  const build = buildOf(person);
  const actor = createActor(person, 130, false);
  // Children are as tall on a film as all others.
  const size = turned(0, 0, 0, SOLES / build.soleY);
  // A flat head can't turn its back to anyone.
  const facing = (angle = 0) => (wear ? 0.6 * Math.sin(angle) : angle);
  const stand = (pose: Pose, place: Place) =>
    within(place, within(turned(facing(pose.facing)), size));
  const faceWith = createFaces();

  return {
    // Shown as sharp as the photo is, with room to jump.
    extent: wear ? { top: CHIN - tall - 0.6, wide: 0 } : painted,
    eyes(pose, camera, place) {
      const { head } = createBody(build, pose);
      return onPicture(camera, put(within(stand(pose, place), head), [0, EYES, 0]));
    },
    draw(pose, { width, height, camera, mood }, look, place) {
      const stood = stand(pose, place);
      const held = wear ? { ...pose, hands: besideHead(pose.hands) } : pose;
      const { parts } = actor.pose(held, wear ? calm : faceWith(look));
      const light = wear ? asOnPhotos(mood.light) : mood.light;
      const canvas = render(width, height, camera, light, placed(parts, stood));
      const head = within(stood, createBody(build, pose).head);
      const [crown, chin] = [0, CHIN].map((y) => onPicture(camera, put(head, [0, y, 0])));
      const [x, y] = way(crown!, chin!);
      wear?.(canvas.getContext("2d"), chin!, camera.zoom, Math.atan2(-x, y), look.shut);
      return canvas;
    },
  };
}

/** From the front, with less at the edges: so hands throw no shadows over the chest that look like stains. */
const asOnPhotos = ({ key: [x, y, z], rimColour, ...light }: Light): Light => ({
  ...light,
  key: [0.3 * x, 0.3 * y, Math.max(z, 1)],
  rimColour: scale(rimColour, 0.35),
});

/** A large head would hide hands that are held above it. */
const besideHead = ([left, right]: Pose["hands"]): Pose["hands"] => {
  const clear = ([x, y, z]: Vec): Vec => [Math.max(x, x + (0.5 - x) * smooth(-0.2, -0.6, y)), y, z];
  return [clear(left), clear(right)];
};

/** All who are painted have their heads and their feet at the same heights. */
export const painted: Extent = { top: -2.2, wide: 0, isPainted: true };
