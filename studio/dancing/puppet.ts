import type { Canvas } from "@napi-rs/canvas";
import { blank, type Dot } from "../renderer/paint";
import { type Pixels, pixelsOf } from "../renderer/pixels";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { takeApart } from "./apart";
import type { Danced } from "./movements";
import { drawNet, type Net } from "./net";
import { type Bearing, type Joints, takeOver } from "./rig";
import type { Sitter } from "./sitters";
import { createSkin, type Held } from "./skin";

/** Someone from a photo whose limbs can be moved. */
interface Puppet {
  /** Where a place of the head or the trunk is in a pose. */
  find(pose: Danced, dot: Dot): Dot;
  /** Draws them with their eyes so far shut, their neck at this place, and so large. */
  draw(target: Canvas, pose: Danced, shut: number, neck: Dot, size: number): void;
}

/** The side of the squares in which a figure is bent. */
const SIDE = 14;

const trunk: Held = { arms: [false, false], legs: [true, true], isLimb: false };

/** A photographed body that moves by itself. Free arms lie over it. */
export function createPuppet(sitter: Sitter): Puppet {
  const { picture, alone, joints } = sitter;
  const { body, legs, arms, bends } = takeApart(picture, joints);
  const still = clear(pixelsOf(body));
  const now = { ...still, data: still.data.slice() };
  const blink = lidsOf(alone, still, now);
  const layerOf = (picture: Pixels, held: Held) => createLayer(picture, joints, held);
  const moving = ({ limb, held }: (typeof arms)[number]) => layerOf(clear(pixelsOf(limb)), held);
  const layers = [...legs.map(moving), layerOf(now, trunk), ...arms.map(moving)];
  return {
    find(pose, dot) {
      const bearing = takeOver(joints, pose, bends);
      return createSkin(joints, trunk, [dot])(bearing, bearing)[0]!;
    },
    draw(target, pose, shut, neck, size) {
      blink(shut);
      const bearing = takeOver(joints, pose, bends);
      const late = pose.late ? takeOver(joints, pose.late, bends) : bearing;
      const { width, height } = target;
      const seen = { width, height, data: new Uint32Array(width * height) };
      for (const { picture, net, place } of layers) {
        const places = place(bearing, late);
        for (let at = 0; at < places.length; at += 2) {
          places[at] = neck[0] + size * (places[at]! - joints.neck[0]);
          places[at + 1] = neck[1] + size * (places[at + 1]! - joints.neck[1]);
        }
        drawNet(seen, picture, net, places);
      }
      target.getContext("2d").drawImage(canvasOf(seen), 0, 0);
    },
  };
}

/** Shuts the eyes: from a still picture to the one that is shown. */
function lidsOf(alone: Canvas, still: Pixels, now: Pixels): (shut: number) => void {
  const features = featuresOn(alone, pixelsOf(alone));
  const lids = features?.eyes.map((eye) => createLid(still, features.place, eye)) ?? [];
  return (shut) => {
    now.data.set(still.data);
    if (shut > 0) for (const close of lids) close(now, shut);
  };
}

/** A picture that goes with some parts of a body. */
function createLayer(picture: Pixels, joints: Joints, held: Held) {
  const net = netOver(picture);
  const { columns } = net;
  const corners = [
    ...new Set(net.squares.flatMap((at) => [at, at + 1, at + columns, at + columns + 1])),
  ];
  const dots = corners.map(
    (node): Dot => [(node % columns) * SIDE, Math.floor(node / columns) * SIDE],
  );
  const move = createSkin(joints, held, dots);
  const count = columns * (Math.ceil(picture.height / SIDE) + 1);
  function place(bearing: Bearing, late: Bearing): Float32Array {
    const places = new Float32Array(count * 2);
    for (const [at, [x, y]] of move(bearing, late).entries()) {
      places[2 * corners[at]!] = x;
      places[2 * corners[at]! + 1] = y;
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
