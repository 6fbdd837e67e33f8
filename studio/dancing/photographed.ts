import { createCanvas } from "@napi-rs/canvas";
import { light } from "../photos/sitter";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import type { Dot, Picture } from "../renderer/paint";
import { type Place, put } from "../renderer/sculpt";
import type { Member } from "./cast";
import { type Extent, SOLES } from "./dancers";
import { createPuppet } from "./puppet";
import { plus, way } from "./rig";
import { sitterOn } from "./sitters";

/** Where painted figures have their neck. */
const NECK = 0.9;

/** Where someone goes on beyond an edge, so much beside it isn't shown: others stand there as well. */
const EDGE = 0.08;

/** Whoever is on a photo dances with their own body, in the light of a scene. */
export function fromPhoto(photo: Picture, brief: Brief): Member {
  const sitter = sitterOn(photo);
  const { joints, top, foot, ends, picture: own } = sitter;
  const { neck, unit, face, size: tall } = joints;
  const puppet = createPuppet({ ...sitter, picture: light(own, moodOf(brief)) });
  const below = (y: number) => NECK + (y - neck[1]) / unit;
  const stands = ends === "ground";
  const sink = stands ? SOLES - below(foot) : 0,
    aside = stands ? (neck[0] - sitter.middle) / unit : 0;
  const eyes = plus(face, [0, -0.5 * tall]);

  /** Where the neck is on the picture, and how large the photo is there. */
  function stand(camera: Camera, place: Place) {
    const at = onPicture(camera, put(place, [aside, NECK + sink, 0])),
      under = onPicture(camera, put(place, [aside, NECK + sink + 1, 0]));
    return { at, size: (under[1] - at[1]) / unit };
  }

  const extent: Extent = {
    top: below(top) + sink,
    chin: below(face[1] + 1.25 * tall) + sink,
    face: (face[0] - neck[0]) / unit,
    foot: below(foot) + sink,
    wide: sitter.wide / unit,
    ends,
    isHeadCut: sitter.cuts.top,
    ...(sitter.cuts.left && { left: (EDGE * own.width - neck[0]) / unit }),
    ...(sitter.cuts.right && { right: ((1 - EDGE) * own.width - neck[0]) / unit }),
  };

  return () => ({
    extent,
    eyes(pose, camera, place): Dot {
      const { at, size } = stand(camera, place);
      return plus(at, way(neck, puppet.find(pose, eyes)), size);
    },
    draw(pose, { width, height, camera }, look, place) {
      const canvas = createCanvas(width, height);
      const { at, size } = stand(camera, place);
      puppet.draw(canvas, pose, look, at, size);
      return canvas;
    },
  });
}
