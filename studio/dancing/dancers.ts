import type { Canvas } from "@napi-rs/canvas";
import { type Build, builds, createBody, type Pose } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, createActor, type Person } from "../figures/person";
import { GRIP, inHands, type Sides } from "../picture/inHands";
import type { Mood } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import type { Dot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import type { Material } from "../renderer/sculpt";
import {
  about,
  add,
  less,
  type Place,
  placed,
  put,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { shapeThing } from "../things/things";
import type { Danced } from "./movements";
import type { Props } from "./signs";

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
  /** Whether they have what their dance is about, so that it needn't stand beside them. */
  hasProps?: boolean;
  /** Where its eyes are on the picture. */
  eyes(pose: Pose, camera: Camera, place: Place): Dot;
  draw(pose: Danced, view: View, look: Look, place: Place): Canvas;
}

/** From the middle of the head down to the soles, in halves of a painted head. */
export const SOLES = builds.woman.soleY;

/** Heads are shown larger than on other pictures: whose they are has to be seen at once. */
const HEAD = 1.3;
/** Where a head has its eyes. */
const EYES = 0.055;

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

/** Someone painted who can dance. */
export function createDancer(usual: Person, props?: Props): Dancer {
  const person = { ...usual, head: HEAD };
  const build = buildOf(person);
  const actor = createActor(person, 130, false);
  // Children are as tall on a film as all others.
  const size = turned(0, 0, 0, SOLES / build.soleY);
  const stand = (pose: Pose, place: Place) => within(place, within(turned(pose.facing ?? 0), size));
  const faceWith = createFaces();
  const hold = props && holding(props, person, build, actor.skin);

  return {
    hasProps: Boolean(props),
    extent: painted,
    eyes(pose, camera, place) {
      const { head } = createBody(build, pose);
      return onPicture(camera, put(within(stand(pose, place), head), [0, EYES, 0]));
    },
    draw(pose, { width, height, camera, mood }, look, place) {
      const stood = stand(pose, place);
      const held = pose.holds ? joined(build, pose, pose.holds, stood) : pose;
      const { parts, hands } = actor.pose(held, faceWith(look));
      const all = placed([...parts, ...(hold?.(hands) ?? [])], stood);
      return render(width, height, camera, mood.light, all);
    },
  };
}

/** Reaches for the hand of whoever is beside them, whatever else they do. */
function joined(
  build: Build,
  pose: Pose,
  { side, at }: NonNullable<Danced["holds"]>,
  stood: Place,
) {
  const out = side ? 1 : -1;
  const hands: [Vec, Vec] = [...pose.hands];
  for (let time = 0; time < 4; time++) {
    const [, , wrist] = createBody(build, { ...pose, hands }).arms[side];
    // The way is as long on the stage as it is for whoever stands there, but for their size.
    const [x, y, z] = less(at, put(stood, wrist));
    const size = build.arm * (SOLES / build.soleY);
    hands[side] = add(hands[side], [(out * (x - 0.12 * out)) / size, y / size, z / size]);
  }
  return { ...pose, hands };
}

/** What a dance is about, wherever the hands are. */
function holding({ thing, isPair }: Props, person: Person, build: Build, skin: Material) {
  // Beside heads that are so large, things are as well; only umbrellas would leave the picture.
  const [at, size] = thing === "umbrella" ? [0, 0.55] : [GRIP, 1.6];
  const made = placed(
    shapeThing(thing, { ...person.colours, random: createRandom(1) }),
    about([0, at, 0], turned(0, 0, 0, size)),
  );
  const held = inHands(thing, made, {}, build, skin);
  // Fingers around something so large would lie beside it: the hand is behind it.
  const inHand = (hands: Sides) => held?.at(hands).slice(0, made.length) ?? [];
  return ([left, right]: Sides) => [
    ...inHand([left, right]),
    ...(isPair ? inHand([right, left]) : []),
  ];
}

/** All who are painted have their heads and their feet at the same heights. */
export const painted: Extent = { top: -2.2, wide: 0, isPainted: true };
