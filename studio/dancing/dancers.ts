import type { Canvas } from "@napi-rs/canvas";
import { type Build, builds, createBody, type Pose } from "../figures/body";
import { calm, type Expression } from "../figures/face";
import { buildOf, createActor, type Person } from "../figures/person";
import { GRIP, inHands, type Sides } from "../picture/inHands";
import type { Mood } from "../picture/mood";
import { type Camera, type Light, onPicture } from "../renderer/camera";
import { type Colour, css, scale } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { blank, copyOf, type Dot, fall, meanOf, type Pen } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { ball, form, type Material } from "../renderer/sculpt";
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
import { way } from "./rig";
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

/** A head from a photo, which is so tall above its collar. */
interface Worn {
  tall: number;
  wear: Wear;
}

/** Someone painted who can dance, with their own head or one from a photo. */
export function createDancer(usual: Person, props?: Props, worn?: Worn): Dancer {
  const { tall = 0, wear } = worn ?? {};
  const person = { ...usual, head: wear ? HIDDEN : HEAD };
  const build = buildOf(person);
  const actor = createActor(person, 130, false);
  // Children are as tall on a film as all others.
  const size = turned(0, 0, 0, SOLES / build.soleY);
  const stand = (pose: Pose, place: Place) => within(place, within(turned(pose.facing ?? 0), size));
  const faceWith = createFaces();
  const hold = props && holding(props, person, build, actor.skin);

  return {
    hasProps: Boolean(props),
    // Shown as sharp as the photo is, with room to jump.
    extent: wear ? { top: CHIN - tall - 0.6, wide: 0 } : painted,
    eyes(pose, camera, place) {
      const { head } = createBody(build, pose);
      return onPicture(camera, put(within(stand(pose, place), head), [0, EYES, 0]));
    },
    draw(pose, { width, height, camera, mood }, look, place) {
      const stood = stand(pose, place);
      const free = wear ? { ...pose, hands: besideHead(pose.hands) } : pose;
      const held = pose.holds ? joined(build, free, pose.holds, stood) : free;
      const { parts, hands } = actor.pose(held, wear ? calm : faceWith(look));
      const light = wear ? asOnPhotos(mood.light) : mood.light;
      const things = placed(hold?.(hands) ?? [], stood);
      const all = [...placed(parts, stood), ...(wear ? [] : things)];
      const canvas = render(width, height, camera, light, all);
      const head = within(stood, createBody(build, pose).head);
      const [crown, chin] = [0, CHIN].map((y) => onPicture(camera, put(head, [0, y, 0])));
      const [x, y] = way(crown!, chin!);
      if (!wear) return canvas;
      const pen = canvas.getContext("2d");
      const drawHead = (on: Pen) => wear(on, chin!, camera.zoom, Math.atan2(-x, y), look.shut);
      turnHead(pen, drawHead, chin!, tall * camera.zoom, pose.facing);
      // What they have is in front of their face.
      if (things.length > 0) pen.drawImage(render(width, height, camera, light, things), 0, 0);
      return canvas;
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

/** A flat head gets narrow as it turns; from behind it shows the colour of the hair above its forehead. */
function turnHead(pen: Pen, draw: (pen: Pen) => void, [x, y]: Dot, tall: number, facing = 0) {
  const ahead = Math.cos(facing);
  pen.save();
  pen.translate(x, 0);
  pen.scale(0.55 + 0.45 * Math.abs(ahead), 1);
  pen.translate(-x, 0);
  if (ahead < 0) pen.drawImage(behind(pen.canvas, draw, [x, y], tall), 0, 0);
  else draw(pen);
  pen.restore();
}

function behind({ width, height }: Canvas, draw: (pen: Pen) => void, [x, chin]: Dot, tall: number) {
  const pen = blank(width, height);
  draw(pen);
  const top = chin - tall;
  const hair = [x - 0.1 * tall, top + 0.06 * tall, 0.2 * tall, 0.1 * tall] as const;
  const colour = meanOf(pen.canvas, ...hair);
  const strands = copyOf(pen.canvas);
  pen.globalCompositeOperation = "source-atop";
  pen.fillStyle = fall(pen, top, chin, css(colour), css(scale(colour, 0.6)));
  pen.fillRect(0, 0, width, height);
  pen.globalAlpha = 0.5;
  pen.drawImage(strands, ...hair, x - tall, top, 2 * tall, tall);
  pen.clearRect(0, chin, width, height);
  return pen.canvas;
}

/** The colour that skin needs to look like this on a painted body, in the light of a scene. */
export function skinIn({ light }: Mood, wanted: Colour): Colour {
  const camera: Camera = { zoom: 14, x: 16, y: 16, distance: 40 };
  const arm = form(ball([0, 0, 0], [1, 1, 1]), { colour: wanted, soft: 0.9 });
  const seen = meanOf(render(32, 32, camera, asOnPhotos(light), [arm]), 10, 8, 12, 12);
  const more = wanted.map((part, at) => part * Math.max(0.6, Math.min(1.8, part / seen[at]!)));
  const [red = 0, green = 0, blue = 0] = more.map((part) => Math.min(1, part));
  return [red, green, blue];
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
