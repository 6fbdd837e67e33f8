import { createCanvas } from "@napi-rs/canvas";
import { light } from "../photos/sitter";
import type { Brief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { type Camera, onPicture } from "../renderer/camera";
import { white } from "../renderer/colour";
import { type Dot, meanOf, type Picture } from "../renderer/paint";
import { render } from "../renderer/render";
import {
  box,
  form,
  moved,
  type Part,
  type Place,
  placed,
  put,
  turned,
  within,
} from "../renderer/sculpt";
import { drawBones } from "./bones";
import type { Member } from "./cast";
import { CHIN, type Dancer, type Extent, EYES, type Guise, SOLES, worn } from "./dancers";
import { dyed } from "./dyes";
import { createPuppet } from "./puppet";
import { go, long, plus, way } from "./rig";
import { type Sitter, sitterOn } from "./sitters";

/** Where painted figures have their neck. */
const NECK = 0.9;

/** Where someone goes on beyond an edge, so much beside it isn't shown: others stand there as well. */
const EDGE = 0.08;

/** Whoever is on a photo dances with their own body, in the light of a scene. */
export function fromPhoto(photo: Picture, brief: Brief): Member {
  const sitter = sitterOn(photo);
  const own = createDancer(sitter, {}, brief);
  return (changed) => (changed ? createDancer(sitter, changed, brief) : own);
}

function createDancer(sitter: Sitter, guise: Guise, brief: Brief): Dancer {
  const { joints, top, foot, ends, picture: own } = sitter;
  const { neck, unit, face, size: tall } = joints;
  const mood = moodOf(brief);
  const picture = light(dyed(own, joints, guise), mood);
  const puppet = createPuppet({ ...sitter, picture }, guise.build);
  const below = (y: number) => NECK + (y - neck[1]) / unit;
  const stands = ends === "ground";
  const sink = stands ? SOLES - below(foot) : 0,
    aside = stands ? (neck[0] - sitter.middle) / unit : 0;
  const eyes = plus(face, [0, -0.5 * tall]),
    chin = plus(face, [0, 1.25 * tall]);
  const crown = plus(face, [-0.2, -1.9], tall);
  const hair = meanOf(own, ...crown, 0.4 * tall, 0.3 * tall);
  const onHead = worn(guise, hair, brief.seed);

  /** Where the neck is on the picture, and how large the photo is there. */
  function stand(camera: Camera, place: Place) {
    const at = onPicture(camera, put(place, [aside, NECK + sink, 0])),
      under = onPicture(camera, put(place, [aside, NECK + sink + 1, 0]));
    const size = (under[1] - at[1]) / unit;
    return { at, size, onFilm: (dot: Dot) => plus(at, way(neck, dot), size) };
  }

  const extent: Extent = {
    top: below(top) + sink,
    chin: below(chin[1]) + sink,
    face: (face[0] - neck[0]) / unit,
    foot: below(foot) + sink - joints.room,
    wide: sitter.wide / unit,
    ends,
    isHeadCut: sitter.cuts.top,
    ...(sitter.cuts.left && { left: (EDGE * own.width - neck[0]) / unit }),
    ...(sitter.cuts.right && { right: ((1 - EDGE) * own.width - neck[0]) / unit }),
  };

  return {
    extent,
    eyes: (pose, camera, place) => stand(camera, place).onFilm(go(puppet.moves(pose).head, eyes)),
    draw(pose, { width, height, camera }, look, place) {
      const canvas = createCanvas(width, height);
      const pen = canvas.getContext("2d");
      const { at, size, onFilm } = stand(camera, place);
      const moves = puppet.moves(pose);
      const wear = (hidden: readonly Part[]) => {
        if (onHead.length === 0) return;
        const onFace = (dot: Dot) => onFilm(go(moves.head, dot));
        const head = headAt(onFace(eyes), onFace(chin), camera);
        const parts = placed([...hidden, ...onHead], head);
        pen.drawImage(render(width, height, camera, mood.light, parts), 0, 0);
      };
      wear([]);
      puppet.draw(canvas, moves, look, at, size);
      wear([wall]);
      if (guise.isBare) {
        const limbs = [...joints.arms, ...joints.legs].map((limb, index) => {
          const ways = [...moves.arms, ...moves.legs][index]!;
          return limb.map((joint, at) => onFilm(go(ways[Math.min(at, 1)]!, joint)));
        });
        const [under, hips] = [go(moves.chest, neck), go(moves.hips, joints.waist)].map(onFilm);
        drawBones(pen, { neck: under!, hips: hips!, limbs }, unit * size);
      }
      return canvas;
    },
  };
}

/** Hides all that is behind the face. */
const wall: Part = { ...form(box([0, 3, -2], [9, 9, 1.9]), { colour: white }), unseen: true };

/** Where a head of painted figures has its eyes and its chin at these places of a picture. */
function headAt(eyes: Dot, chin: Dot, { zoom, x, y }: Camera): Place {
  const line = way(eyes, chin);
  const size = long(line) / (CHIN - EYES) / zoom;
  const head = turned(0, 0, Math.atan2(-line[0], line[1]), size);
  // Real heads are flatter than painted ones.
  const [across, down] = put(head, [0, EYES - 0.12, 0]);
  return within(moved((eyes[0] - x) / zoom - across, (eyes[1] - y) / zoom - down), head);
}
