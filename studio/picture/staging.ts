import type { Canvas } from "@napi-rs/canvas";
import type { AnimalPose } from "../animals/pose";
import { type Camera, onPicture } from "../renderer/camera";
import type { Dot } from "../renderer/paint";
import type { Part } from "../renderer/sculpt";
import type { Vec } from "../renderer/space";
import { type Frame, middleOf } from "./staging/frame";
import { animalCamera, placeAnimal, restOf, showAnimal } from "./staging/showAnimal";
import { showGarment } from "./staging/showGarment";
import { type Act, assemble, bearingOf, direct, shoot } from "./staging/showPeople";
import { placeThings, showThing } from "./staging/showThings";
import type { Subject } from "./subject";

export type { Frame } from "./staging/frame";
export { facing, restOf, running } from "./staging/showAnimal";
export { roomFor } from "./staging/showPeople";

type Standing = Exclude<Subject, { kind: "view" | "room" }>;

/** Puts the subject of a picture before the camera. */
export function stand(frame: Frame, subject: Standing): Canvas {
  switch (subject.kind) {
    case "person":
      return direct(frame, subject)(...bearingOf(frame, subject));
    case "animal":
      return showAnimal(frame, subject)(restOf(frame.brief));
    case "garment":
      return showGarment(frame, subject.costume);
    case "thing":
      return showThing(frame, subject, 0);
  }
}

/** The middle of a face, how large it is beside those of people, and whose it is. */
interface Face {
  at: Vec;
  size: number;
  of: string;
}

/** What stands before a camera, everything under its name, with all faces that are to be seen. */
export interface Layout {
  camera: Camera;
  parts: Part[];
  faces: readonly Face[];
}

/** The subject of a picture as it will stand there, before anything is painted. */
export function layOut(frame: Frame, subject: Standing): Layout | undefined {
  switch (subject.kind) {
    case "person": {
      const { camera, faces, act, muzzle } = assemble(frame, subject);
      const people = faces.map((at, index) => ({ at, size: 1, of: `${index}` }));
      const { parts } = act(...bearingOf(frame, subject));
      return { camera, faces: muzzle ? [...people, muzzle] : people, parts };
    }
    case "animal":
      return { ...placeAnimal(frame, subject), faces: [] };
    case "thing":
      return { ...placeThings(frame, subject, 0), faces: [] };
    case "garment":
      return undefined;
  }
}

/** The middles of the faces, or of what else one looks at; 0 to 1 across and down. */
export function facesOf(frame: Frame, subject: Standing): Dot[] {
  const { width, height } = frame;
  switch (subject.kind) {
    case "person": {
      const { camera, faces } = shoot(frame, subject);
      return faces.map((face) => {
        const [x, y] = onPicture(camera, face);
        return [x / width, y / height];
      });
    }
    case "animal": {
      const { x, y } = animalCamera(frame, subject);
      return [[x / width, y / height]];
    }
    case "garment":
      return [[middleOf(frame), 0.2]];
    case "thing": {
      const { x, y, zoom } = placeThings(frame, subject, 0).camera;
      return [[x / width, (y - zoom * 1.4) / height]];
    }
  }
}

/** Draws the subject of a picture again, as it is at another moment of a film. */
type Moving =
  | { kind: "person"; draw: Act }
  | { kind: "animal"; draw(pose: AnimalPose): Canvas }
  | { kind: "thing"; draw(turn: number): Canvas };

/** Rooms, views and people from photos keep still. */
export function moving(frame: Frame): Moving | undefined {
  const { subject, sitter } = frame.brief;
  if (sitter) return undefined;
  switch (subject.kind) {
    case "person":
      return { kind: "person", draw: direct(frame, subject) };
    case "animal":
      return { kind: "animal", draw: showAnimal(frame, subject) };
    case "thing":
      return { kind: "thing", draw: (turn) => showThing(frame, subject, turn) };
    default:
      return undefined;
  }
}
