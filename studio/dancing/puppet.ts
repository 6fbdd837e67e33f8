import type { Canvas } from "@napi-rs/canvas";
import type { Pose } from "../figures/body";
import type { Dot } from "../renderer/paint";
import { type Pixels, pixelsOf } from "../renderer/pixels";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { createLayer, drawLayer, layerOf } from "./layers";
import { takeOver } from "./rig";
import type { Sitter } from "./sitters";
import { createSkin } from "./skin";

/** Draws someone from a photo in a pose, with their eyes so far shut. `place` tells where a dot of the photo goes. */
type Puppet = (target: Canvas, pose: Pose, shut: number, place: (dot: Dot) => Dot) => void;

/** A photographed body that moves as one piece, so that nothing of it can tear. */
export function createPuppet(sitter: Sitter): Puppet {
  const still = layerOf(sitter.picture);
  const now = { ...still, data: still.data.slice() };
  const blink = lidsOf(sitter.photo, still, now);
  const draw = createLayer(now, (dots) => createSkin(sitter, dots));
  return (target, pose, shut, place) => {
    blink(shut);
    drawLayer(target, (seen) => draw(seen, place, takeOver(pose)));
  };
}

/** Shuts the eyes: from a still picture to the one that is shown. */
function lidsOf(photo: Canvas, still: Pixels, now: Pixels): (shut: number) => void {
  const features = featuresOn(photo, pixelsOf(photo));
  const lids = features?.eyes.map((eye) => createLid(still, features.place, eye)) ?? [];
  return (shut) => {
    if (lids.length === 0) return;
    now.data.set(still.data);
    if (shut > 0) for (const close of lids) close(now, shut);
  };
}
