import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { type Pixels, pixelsOf } from "../renderer/pixels";
import { featuresOn } from "../talking/features";
import { createLid } from "../talking/lids";
import { createArm, createSwing, withoutArms } from "./arms";
import type { Dancer } from "./dancers";
import { createLayer, drawLayer, layerOf } from "./layers";
import type { Bearing } from "./rig";
import { createSkin } from "./skin";

/** Someone from a photo at a moment: how they hold themselves, how they did just before, and their eyes so far shut. */
interface Moment {
  bearing: Bearing;
  before?: Bearing;
  shut: number;
}

/** Draws them. `place` tells where a dot of the photo goes. */
type Puppet = (target: Canvas, moment: Moment, place: (dot: Dot) => Dot) => void;

/** A photographed body that moves as one piece, so that nothing of it can tear; arms that hang free are lifted. */
export function createPuppet(dancer: Dancer): Puppet {
  const { body, lifted } = withoutArms(dancer);
  const still = layerOf(body);
  const now = { ...still, data: still.data.slice() };
  const blink = lidsOf(dancer.photo, still, now);
  const draw = createLayer(now, (dots) => createSkin(dancer, dots));
  const bind = dancer.lifts ? createArm : createSwing;
  const arms = lifted.map(({ arm, picture }) =>
    createLayer(layerOf(picture), (dots) => bind(dancer, arm, dots)),
  );
  return (target, { bearing, before, shut }, place) => {
    blink(shut);
    drawLayer(target, (seen) => {
      for (const layer of [draw, ...arms]) layer(seen, place, bearing, before);
    });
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
