import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { light } from "../photos/sitter";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import type { Dot } from "../renderer/paint";
import { type Place, put } from "../renderer/space";
import type { Member } from "./cast";
import { SOLES } from "./dancers";
import type { Puppet } from "./puppet";
import { type Joints, plus, way } from "./rig";

/** Where painted figures have their neck. */
const NECK = 0.9;

/** Someone who was cut out of a photo, and how far they reach there. */
export interface Standing {
  picture: Canvas;
  joints: Pick<Joints, "face" | "size" | "neck" | "unit">;
  top: number;
  foot: number;
  middle: number;
  wide: number;
}

/** Whoever is wholly seen on a photo dances with their own body, in the light of a scene. */
export function withOwnBody<Sitter extends Standing>(
  sitter: Sitter,
  brief: Brief,
  createPuppet: (sitter: Sitter) => Puppet,
): Member {
  const { joints, top, foot, picture } = sitter;
  const { neck, unit, face, size: tall } = joints;
  const puppet = createPuppet({ ...sitter, picture: light(picture, moodOf(brief)) });
  const below = (y: number) => NECK + (y - neck[1]) / unit;
  const sink = SOLES - below(foot),
    aside = (neck[0] - sitter.middle) / unit;
  const eyes = plus(face, [0, -0.5 * tall]);

  /** Where the neck is on the picture, and how large the photo is there. */
  function stand(camera: Camera, place: Place) {
    const at = onPicture(camera, put(place, [aside, NECK + sink, 0])),
      under = onPicture(camera, put(place, [aside, NECK + sink + 1, 0]));
    return { at, size: (under[1] - at[1]) / unit };
  }

  const extent = { top: below(top) + sink, wide: sitter.wide / unit };

  return () => ({
    extent,
    eyes(pose, camera, place): Dot {
      const { at, size } = stand(camera, place);
      return plus(at, way(neck, puppet.find(pose, eyes)), size);
    },
    draw(pose, { width, height, camera }, { shut }, place) {
      const canvas = createCanvas(width, height);
      const { at, size } = stand(camera, place);
      puppet.draw(canvas, pose, shut, at, size);
      return canvas;
    },
  });
}
