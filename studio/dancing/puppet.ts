import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { type Pixels, pixelsOf } from "../renderer/pixels";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { takeApart } from "./apart";
import { createLayer, drawLayers, layerOf } from "./layers";
import type { Danced } from "./movements";
import { plus, takeOver, way } from "./rig";
import type { Sitter } from "./sitters";
import { createSkin, type Held } from "./skin";

/** Someone from a photo who can be moved. */
export interface Puppet {
  /** Where a place of the head or the trunk is in a pose. */
  find(pose: Danced, dot: Dot): Dot;
  /** Draws them with their eyes so far shut, their neck at this place, and so large. */
  draw(target: Canvas, pose: Danced, shut: number, neck: Dot, size: number): void;
}

const trunk: Held = { arms: [false, false], legs: [true, true], isLimb: false };

/** A photographed body that moves by itself. Free arms lie over it. */
export function createPuppet(sitter: Sitter): Puppet {
  const { picture, alone, joints } = sitter;
  const { body, legs, arms, bends } = takeApart(picture, joints);
  const still = layerOf(body);
  const now = { ...still, data: still.data.slice() };
  const blink = lidsOf(alone, still, now);
  const heldBy = (picture: Pixels, held: Held) =>
    createLayer(picture, (dots) => createSkin(joints, held, dots));
  const moving = ({ limb, held }: (typeof arms)[number]) => heldBy(layerOf(limb), held);
  const layers = [...legs.map(moving), heldBy(now, trunk), ...arms.map(moving)];
  return {
    find(pose, dot) {
      const bearing = takeOver(joints, pose, bends);
      return createSkin(joints, trunk, [dot])(bearing, bearing)[0]!;
    },
    draw(target, pose, shut, neck, size) {
      blink(shut);
      const bearing = takeOver(joints, pose, bends);
      const late = pose.late ? takeOver(joints, pose.late, bends) : bearing;
      const place = (dot: Dot) => plus(neck, way(joints.neck, dot), size);
      drawLayers(target, (seen) => {
        for (const draw of layers) draw(seen, place, bearing, late);
      });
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
