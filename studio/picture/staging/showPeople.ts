import type { Canvas } from "@napi-rs/canvas";
import { onPaws } from "../../animals/animals";
import { tallHats } from "../../clothes/headwear";
import type { Pose } from "../../figures/body";
import { calm, type Expression } from "../../figures/face";
import { buildOf, type Person } from "../../figures/person";
import { settingOf } from "../../places/settings";
import { type Camera, onPicture } from "../../renderer/camera";
import { render } from "../../renderer/render";
import { here, put, type Vec, within } from "../../renderer/space";
import { type Arrangement, arrange, marksOf, poseOf, turnOf } from "../arrangement";
import { createCompany, type Moment } from "../company";
import { type Figure, isClose } from "../subject";
import { cameraAround, type Frame, ground } from "./frame";

/** The part of the height that a hat needs, or a head that is drawn larger. */
export const roomFor = ({ headwear, head = 1 }: Person) =>
  0.2 * Math.max(0, head - 1) +
  (headwear === undefined ? 0 : tallHats.has(headwear) ? 0.09 : 0.045);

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
  return [pose, { ...expression, smile }];
}

/** Half a head's height, and where its middle is, in parts of the picture's height. */
const portraits = {
  face: { head: 0.275, top: 0.44 },
  close: { head: 0.2, top: 0.38 },
  half: { head: 0.118, top: 0.27 },
};
/** Of the height, for those who are seen whole. */
const statures = { full: 0.86, far: 0.4 };

/** An elbow may be further out than a hand, and the tip of a shoe than its heel. */
const around = (points: readonly Vec[], bare = 0.4) =>
  points.flatMap(([x, y, z]): Vec[] => [
    [x - bare, y, z],
    [x + bare, y + 0.3, z],
  ]);

/** Nobody's shoes are cut off: who is seen to below their knees is seen whole. */
const KNEE = 2.6;

interface Shooting {
  faces: readonly Vec[];
  camera: Camera;
  /** Whether they stand on the ground that one sees. */
  isWhole: boolean;
}

function cameraFor(frame: Frame, figure: Figure, arrangement: Arrangement): Shooting {
  const { brief, height, width } = frame;
  const { person, shot, holds } = figure;
  const { heads, bodies, feet, faces } = marksOf(arrangement, figure);
  const { headroom = holds === "umbrella" ? 0.02 : roomFor(person) } = brief;
  const whole = (stature: number) => {
    const points = around([...heads, ...bodies, ...feet]);
    const camera = cameraAround(frame, points, { most: stature - headroom, distance: 40 });
    return { faces, camera, isWhole: true };
  };
  if (shot === "full" || shot === "far") return whole(statures[shot]);
  const { head, top: middle } = portraits[shot];
  const hip = Math.max(...heads.map(([, y]) => y)) + 4.5;
  const seen = isClose(shot)
    ? around(heads)
    : around([...heads, ...bodies.filter(([, y]) => y < hip)], 0.9);
  const nearest = head * Math.min(height, width * 1.45);
  const camera = cameraAround(frame, seen, { most: 4, nearest });
  const { zoom } = camera;
  // Who fills less of the height is nearer to its middle.
  const lower = 0.3 * (1 - zoom / (head * height));
  const onFace = height * (middle + headroom + lower) - zoom * Math.min(...faces.map(([, y]) => y));
  const y = Math.max(onFace, height * 0.03 - zoom * Math.min(...seen.map(([, top]) => top)));
  const knees = Math.min(...feet.map(([, sole]) => sole)) - KNEE;
  const { boards, members } = arrangement;
  // Whoever stands behind a table is seen above it.
  const isShown = !isClose(shot) && (boards.length === 0 || members[0].pose.on === "seat");
  if (isShown && (height - y) / zoom > knees) return whole(statures.full);
  return { faces, camera: { ...camera, y }, isWhole: false };
}

/** Where a painted head ends. */
const CHIN = 0.95;

export type Act = (pose: Pose, expression: Expression, moment?: Moment) => Canvas;

/** Everyone at their place, and the camera that sees them. */
export function shoot(frame: Frame, figure: Figure): Shooting & { arrangement: Arrangement } {
  const arrangement = arrange(frame.brief, figure);
  return { ...cameraFor(frame, figure, arrangement), arrangement };
}

/** The same with all that they have. */
export function assemble(frame: Frame, figure: Figure) {
  const { arrangement, ...shooting } = shoot(frame, figure);
  const { zoom } = shooting.camera;
  const { pet, tilt } = arrangement;
  const muzzle = pet &&
    figure.pet && {
      at: put(within(within(tilt, pet), figure.dozes ? onPaws : here), [0, 0, 0.9]),
      size: Math.hypot(pet[0], pet[1], pet[2]),
      of: figure.pet,
    };
  return { ...shooting, muzzle, act: createCompany(frame.brief, figure, arrangement, zoom) };
}

/** Puts a person before the camera; what it returns draws them in any pose. */
export function direct(frame: Frame, figure: Figure): Act {
  const { brief, mood, width, height } = frame;
  const { wet = 0 } = settingOf(brief);
  const { camera, isWhole, act } = assemble(frame, figure);
  return (pose, expression, moment) => {
    const { parts, heads } = act(pose, expression, moment);
    const canvas = render(width, height, camera, mood.light, parts);
    for (const { wear, place } of heads) {
      const [crown, chin] = [0, CHIN].map((y) => onPicture(camera, put(place, [0, y, 0])));
      const lean = Math.atan2(crown![0] - chin![0], chin![1] - crown![1]);
      wear(canvas.getContext("2d"), chin!, camera.zoom, lean, expression);
    }
    if (isWhole) {
      const x = camera.x + (moment?.aside?.(0) ?? 0) * camera.zoom;
      const sole = buildOf(figure.person).soleY;
      ground(canvas, x, camera.y + sole * camera.zoom, camera.zoom, wet, mood);
    }
    return canvas;
  };
}
