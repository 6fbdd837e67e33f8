import type { Canvas } from "@napi-rs/canvas";
import type { Build, Pose } from "../figures/body";
import { alphaOf, maskOf } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { blank, copyOf, type Dot, disc } from "../renderer/paint";
import { type Pixels, pixelsOf } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { createMouth } from "../talking/mouth";
import type { Look } from "./dancers";
import { bonesOf, freeArms } from "./limbs";
import { drawNet, type Net } from "./net";
import { go, type Joints, type Moves, plus, takeOver, toBone, type Way, way } from "./rig";
import type { Sitter } from "./sitters";

/** Someone from a photo whose limbs can be moved. */
export interface Puppet {
  moves(pose: Pose): Moves;
  /** Draws them so large, and their neck at this place. */
  draw(target: Canvas, moves: Moves, look: Look, neck: Dot, size: number): void;
}

/** The side of the squares in which a figure is bent. */
const SIDE = 14;

/** A photographed body that moves by itself. Free arms lie over it. */
export function createPuppet(
  { picture, alone, joints, cuts, ends }: Sitter,
  build: Partial<Build> = {},
): Puppet {
  const arms = freeArms(picture, joints);
  const isFree = joints.arms.map((_, side) => arms[side] !== undefined);
  const { body, limbs } = split(picture, arms, joints);
  const still = clear(pixelsOf(body));
  const now = { ...still, data: still.data.slice() };
  const animate = faceOf(alone, still, now);
  const stands = ends === "ground" && joints.legs.length === 0,
    hops = stands || (ends === "below" && joints.arms.length > 0);
  const edges = {
    ...cuts,
    foot: ends !== "ground",
    ground: stands,
    room: ends === "around" ? 0.4 : 1,
  };
  const layers = [
    createLayer(now, joints, edges, (part) => !isFree[armOf(part)]),
    ...limbs.map(({ limb, side }) =>
      createLayer(clear(pixelsOf(limb)), joints, edges, (part) => armOf(part) === side),
    ),
  ];
  const draw: Puppet["draw"] = (target, moves, look, neck, size) => {
    animate(look);
    const [x, y] = [neck[0], neck[1] + (hops ? moves.hop * size : 0)];
    const { width, height } = target;
    const seen = { width, height, data: new Uint32Array(width * height) };
    for (const { picture, net, place } of layers) {
      const places = place(moves);
      for (let at = 0; at < places.length; at += 2) {
        places[at] = x + size * (places[at]! - joints.neck[0]);
        places[at + 1] = y + size * (places[at + 1]! - joints.neck[1]);
      }
      drawNet(seen, picture, net, places);
    }
    target.getContext("2d").drawImage(canvasOf(seen), 0, 0);
  };
  return { moves: (pose) => takeOver(joints, pose, isFree, build), draw };
}

/** Moves mouth and eyelids: from a still picture to the one that is shown. */
function faceOf(alone: Canvas, still: Pixels, now: Pixels): (look: Look) => void {
  const features = featuresOn(alone, pixelsOf(alone));
  if (!features) return () => {};
  const { place, lips, eyes, hasTeeth } = features;
  const speak = createMouth(still, place, lips, { hasTeeth });
  const lids = eyes.map((eye) => createLid(still, place, eye));
  return ({ open, shut }) => {
    now.data.set(still.data);
    if (open > 0) speak(now, place, { open, wide: 0 });
    if (shut > 0) for (const close of lids) close(now, shut);
  };
}

/** The body without its free arms, and each of them. Around the shoulders both show the same. */
function split(picture: Canvas, arms: readonly (Canvas | undefined)[], joints: Joints) {
  const cut = (operation: "destination-in" | "destination-out", mask: Canvas) => {
    const canvas = copyOf(picture);
    const pen = canvas.getContext("2d");
    pen.globalCompositeOperation = operation;
    pen.drawImage(mask, 0, 0);
    return canvas;
  };
  const pen = blank(picture.width, picture.height);
  const limbs = arms.flatMap((arm, side) => {
    if (!arm) return [];
    const shoulder = [...joints.arms[side]![0], 0.42 * joints.unit] as const;
    pen.drawImage(arm, 0, 0);
    pen.globalCompositeOperation = "destination-out";
    disc(pen, ...shoulder);
    pen.globalCompositeOperation = "source-over";
    disc(arm.getContext("2d"), ...shoulder);
    return [{ limb: cut("destination-in", arm), side }];
  });
  const body = cut("destination-out", pen.canvas);
  if (limbs.length > 0) dropCrumbs(body);
  return { body, limbs };
}

/** Takes away what hangs on nothing: traces of an arm that moved. */
function dropCrumbs(body: Canvas) {
  const small = copyOf(body, 420);
  const seen = alphaOf(small.getContext("2d")).map((cover) => (cover > 6 ? 255 : 0));
  const whole = largeParts(seen, small.width, 0.2, 0);
  const crumbs = maskOf(
    seen.map((cover, dot) => cover - whole[dot]!),
    small.width,
  );
  const pen = body.getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  for (let time = 0; time < 3; time++) pen.drawImage(crumbs, 0, 0, body.width, body.height);
  pen.globalCompositeOperation = "source-over";
}

/** The parts are the head, the chest, the hips, two of each arm and three of each leg. */
const ARMS = 3;
const armOf = (part: number) =>
  part >= ARMS && part < ARMS + 4 ? Math.floor((part - ARMS) / 2) : -1;

/** The edges of a picture that stay where they are, because someone ended or stands there. */
interface Edges extends Record<"left" | "right" | "top" | "foot" | "ground", boolean> {
  /** A face that fills its photo has little of it. */
  room: number;
}

/** A picture that goes with some parts of a body. */
function createLayer(
  picture: Pixels,
  joints: Joints,
  edges: Edges,
  belongs: (part: number) => boolean,
) {
  const { width, height } = picture;
  const { face, size, unit, waist } = joints;
  const net = netOver(picture);
  const { columns } = net;
  const count = columns * (Math.ceil(height / SIDE) + 1);
  const bones = bonesOf(joints);
  const shares = Array.from({ length: bones.length + 1 }, () => new Float32Array(count));
  // How round the face is, and how far each place can move.
  const dome = new Float32Array(count),
    freeX = new Float32Array(count),
    freeY = new Float32Array(count);
  for (let node = 0; node < count; node++) {
    const at: Dot = [(node % columns) * SIDE, Math.floor(node / columns) * SIDE];
    const a = (at[0] - face[0]) / size,
      b = (at[1] - face[1]) / size;
    const isHead = belongs(0) ? smooth(2, 1.15, Math.hypot(a / 1.5, b / (b < 0 ? 2 : 1.35))) : 0;
    const near = bones.map(({ from, to, thick }, bone) =>
      belongs(bone + 1) ? 1 / (0.03 + (toBone(at, from, to) / (thick * unit)) ** 4) : 0,
    );
    const sum = near.reduce((one, other) => one + other, 0);
    shares[0]![node] = isHead;
    near.forEach((share, bone) => {
      shares[bone + 1]![node] = ((1 - isHead) * share) / sum;
    });
    dome[node] = Math.max(0, 1 - (a / 1.15) ** 2 - (b / 1.6) ** 2) * 0.25 * size;
    /** Edges at which someone ended stay where they are; the face keeps its shape. */
    const free = (isHeld: boolean, far: number, toFace: number) =>
      isHeld ? smooth(0, Math.max(1, Math.min(2.5 * unit, toFace - 1.2 * size)), far) : 1;
    const above = free(edges.ground, waist[1] - at[1], waist[1] - face[1]) * edges.room;
    freeX[node] =
      free(edges.left, at[0], face[0]) * free(edges.right, width - at[0], width - face[0]) * above;
    freeY[node] =
      free(edges.foot, height - at[1], height - face[1]) * free(edges.top, at[1], face[1]) * above;
  }

  function place({ head, look, chest, hips, arms, legs }: Moves): Float32Array {
    const ways: (Way | undefined)[] = [head, chest, hips];
    arms.forEach((arm, side) => {
      ways[ARMS + 2 * side] = arm[0];
      ways[ARMS + 2 * side + 1] = arm[1];
    });
    legs.forEach((leg, side) => {
      for (const [part, way] of leg.entries()) ways[ARMS + 4 + 3 * side + part] = way;
    });
    const places = new Float32Array(count * 2);
    for (let node = 0; node < count; node++) {
      const from: Dot = [(node % columns) * SIDE, Math.floor(node / columns) * SIDE];
      let shift: Dot = [dome[node]! * look[0], dome[node]! * look[1]];
      for (const [part, moved] of ways.entries()) {
        const share = shares[part]?.[node] ?? 0;
        if (moved && share > 0.002) shift = plus(shift, way(from, go(moved, from)), share);
      }
      places[2 * node] = from[0] + shift[0] * freeX[node]!;
      places[2 * node + 1] = from[1] + shift[1] * freeY[node]!;
    }
    return places;
  }
  return { picture, net, place };
}

/** The squares of a picture in which anything is seen. */
function netOver({ width, data }: Pixels): Net {
  const columns = Math.ceil(width / SIDE) + 1;
  const isSeen = new Set<number>();
  for (let dot = 0; dot < data.length; dot++) {
    if (data[dot]! >>> 24 === 0) continue;
    const [x, y] = [dot % width, Math.floor(dot / width)];
    isSeen.add(Math.floor(y / SIDE) * columns + Math.floor(x / SIDE));
  }
  return { columns, side: SIDE, squares: [...isSeen] };
}

/** With the cover in each colour, so that what isn't seen doesn't shine into its neighbours. */
const clear = ({ width, height, data }: Pixels): Pixels => ({
  width,
  height,
  data: data.map((dot) => shade(dot, (dot >>> 24) / 255)),
});

function shade(dot: number, by: number): number {
  if (by === 1) return dot;
  const part = (shift: number) => Math.min(255, ((dot >>> shift) & 255) * by) << shift;
  return (dot & 0xff000000) | part(16) | part(8) | part(0);
}

function canvasOf({ width, height, data }: Pixels): Canvas {
  const pen = blank(width, height);
  const image = pen.createImageData(width, height);
  const dots = new Uint32Array(image.data.buffer);
  data.forEach((dot, at) => {
    if (dot !== 0) dots[at] = shade(dot, 255 / (dot >>> 24 || 1));
  });
  pen.putImageData(image, 0, 0);
  return pen.canvas;
}
