import type { Canvas } from "@napi-rs/canvas";
import { tallHats } from "../../clothes/headwear";
import type { Pose } from "../../figures/body";
import { calm, type Expression } from "../../figures/face";
import type { Person } from "../../figures/person";
import { settingOf } from "../../places/settings";
import { type Camera, onPicture } from "../../renderer/camera";
import { render } from "../../renderer/render";
import { put, type Vec } from "../../renderer/space";
import { type Arrangement, arrange, marksOf, poseOf, turnOf } from "../arrangement";
import { createCompany, type Moment } from "../company";
import { type Figure, isClose } from "../subject";
import { type Frame, ground, middleOf } from "./frame";

/** The part of the height that a hat needs. */
export const roomFor = ({ headwear }: Person) =>
  headwear === undefined ? 0 : tallHats.has(headwear) ? 0.09 : 0.045;

/** Eyes meet the viewer's unless the head is turned too far. */
function gazeOf({ hips, chest, head }: Pose): number {
  const turn = hips.turn[0] + chest[0] + head[0];
  const isWatching = Math.abs(turn) < 0.6 && Math.abs(head[1]) < 0.2;
  return isWatching ? Math.max(-0.9, Math.min(0.9, -turn * 2)) : 0;
}

/** How someone stands and looks in a picture. */
export function bearingOf({ brief }: Frame, figure: Figure): [Pose, Expression] {
  const { expression: told, person } = figure;
  const pose = poseOf(figure, turnOf(brief));
  const expression = { ...calm, gaze: [gazeOf(pose), 0] as const, ...told, ...person.feels };
  // Between the lines of a drawing an open mouth would be a dark hole.
  const smile = brief.flat ? Math.min(0.7, expression.smile) : expression.smile;
  return [pose, { ...expression, smile, isInked: brief.isInked }];
}

/** Half a head's height, and where its middle is, in parts of the picture's height. */
const portraits = {
  face: { head: 0.275, top: 0.44 },
  close: { head: 0.2, top: 0.38 },
  half: { head: 0.118, top: 0.27 },
};
/** The height of someone who is seen whole. */
const statures = { full: 0.86, far: 0.4 };
const FLOOR = 0.94;

const rangeOf = (values: readonly number[]) => [Math.min(...values), Math.max(...values)] as const;

/** All that has to be seen, how far away, and how wide and high it is. */
function extentOf(figure: Figure, { heads, bodies, feet }: ReturnType<typeof marksOf>) {
  const { shot } = figure;
  const isWhole = shot === "full" || shot === "far";
  const hip = Math.max(...heads.map(([, y]) => y)) + 4.5;
  const seen = isClose(shot)
    ? heads
    : isWhole
      ? [...heads, ...bodies, ...feet]
      : [...heads, ...bodies.filter(([, y]) => y < hip)];
  const distance = isWhole ? 40 : 16;
  // An elbow may be further out than a hand.
  const bare = isWhole ? 0.4 : 0.9;
  const [left, right] = rangeOf(seen.map(([x, , z]) => (x * distance) / (distance - z)));
  const [top, bottom] = rangeOf(seen.map(([, y]) => y));
  return { distance, left: left - bare, right: right + bare, top, bottom };
}

/** All that is there is seen, and those who are seen whole stand on the ground. */
export function cameraFor(
  frame: Frame,
  figure: Figure,
  arrangement: Arrangement,
): { faces: readonly Vec[]; camera: Camera } {
  const { brief, width, height } = frame;
  const { person, shot, holds } = figure;
  const marks = marksOf(arrangement, figure);
  const { faces } = marks;
  const { distance, left, right, top, bottom } = extentOf(figure, marks);
  const { headroom = holds === "umbrella" ? 0.02 : roomFor(person), rim = 0 } = brief;
  const most = (width * ((isClose(shot) ? 1.1 : 0.92) - 2 * rim)) / (right - left);
  function cameraAt(zoom: number, y: number) {
    // Nobody is cut off who stands aside in a wide picture.
    const paper = width * rim * 1.3;
    const half = Math.min(width / 2 - paper, (zoom * (right - left)) / 2) + paper;
    const middle = Math.min(width - half, Math.max(half, width * middleOf(frame)));
    return { faces, camera: { zoom, x: middle - (zoom * (left + right)) / 2, y, distance } };
  }
  if (shot === "full" || shot === "far") {
    const tall = Math.min(height * (statures[shot] - headroom), width * 1.5);
    const zoom = Math.min(shot === "far" ? most * 0.65 : most, tall / (bottom - top));
    return cameraAt(zoom, height * FLOOR - bottom * zoom);
  }
  const { head, top: middle } = portraits[shot];
  const usual = head * Math.min(height, width * 1.45);
  const zoom = Math.min(most, usual);
  const [face] = rangeOf(faces.map(([, y]) => y));
  // Many are smaller, and nearer to the middle.
  const lower = 0.25 * (1 - zoom / usual);
  const onFace = height * (middle + headroom + lower) - face * zoom;
  return cameraAt(zoom, isClose(shot) ? onFace : Math.max(onFace, height * 0.03 - top * zoom));
}

/** Where a painted head ends. */
const CHIN = 0.95;

export type Act = (pose: Pose, expression: Expression, moment?: Moment) => Canvas;

/** Everyone with all that they have, and the camera that sees them. */
export function assemble(frame: Frame, figure: Figure) {
  const arrangement = arrange(frame.brief, figure);
  const { camera, faces } = cameraFor(frame, figure, arrangement);
  return { camera, faces, act: createCompany(frame.brief, figure, arrangement, camera.zoom) };
}

/** Puts a person before the camera; what it returns draws them in any pose. */
export function direct(frame: Frame, figure: Figure): Act {
  const { brief, mood, width, height } = frame;
  const { wet = 0 } = settingOf(brief);
  const { camera, act } = assemble(frame, figure);
  return (pose, expression, moment) => {
    const { parts, heads } = act(pose, expression, moment);
    const canvas = render(width, height, camera, mood.light, parts);
    for (const { wear, place } of heads) {
      const [crown, chin] = [0, CHIN].map((y) => onPicture(camera, put(place, [0, y, 0])));
      const lean = Math.atan2(crown![0] - chin![0], chin![1] - crown![1]);
      wear(canvas.getContext("2d"), chin!, camera.zoom, lean, expression);
    }
    if (!isClose(figure.shot) && figure.shot !== "half")
      ground(
        canvas,
        camera.x + (moment?.aside?.(0) ?? 0) * camera.zoom,
        height * FLOOR,
        camera.zoom,
        wet,
        mood,
      );
    return canvas;
  };
}
