import type { Canvas } from "@napi-rs/canvas";
import { createBody } from "../figures/body";
import { buildOf, type Person } from "../figures/person";
import { poses } from "../figures/poses";
import { masked } from "../photos/mask";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint, paintFigure } from "../picture/picture";
import { facesOf } from "../picture/staging";
import type { Dot } from "../renderer/paint";
import type { Vec } from "../renderer/space";
import { dancerOf, headOnly, reachOf, type Someone, UNIT } from "./dancers";
import { petOn } from "./pets";
import { plus } from "./rig";

/** Films show a part of a photo. Painted ones are so much larger, with room for the arms of people. */
const LARGER = 1.5,
  WIDER = 2;

/** Examples show what is made of photos: someone painted, on a painted photo, who can do just the same. */
export function paintedAs({ text, seed, ...film }: Wish, dances: boolean) {
  const read = readBrief(text, seed);
  const brief = dances ? withFreeArms(read) : read;
  const { subject } = brief;
  const wider = subject.kind === "person" ? WIDER : LARGER;
  const size = { width: Math.round(wider * film.width), height: Math.round(LARGER * film.height) };
  const photo = paint(brief, size.width, size.height);
  const frame = { brief, mood: moodOf(brief), ...size };
  const figure = paintFigure(frame);
  if (!figure || (subject.kind !== "person" && subject.kind !== "animal"))
    throw new Error(`nobody can dance as ${text}`);
  const picture = masked(photo, figure);
  const [[x, y] = [0.5, 0.2]] = facesOf(frame, subject);
  const face: Dot = [x * size.width, y * size.height];
  const someone =
    subject.kind === "person"
      ? standing(subject.person, photo, face, reachOf(picture).foot)
      : (petOn(photo) ?? headOnly(photo, face, 0.06 * size.height));
  return dancerOf(dances ? someone : { ...someone, arms: [], legs: [] }, picture);
}

/** Whoever dances has both hands free, as on the photos that are asked for. */
function withFreeArms(brief: Brief): Brief {
  const { subject } = brief;
  return subject.kind === "person" ? { ...brief, subject: { ...subject, pose: "free" } } : brief;
}

/** All of a painted person is known without a look. */
function standing(person: Person, photo: Canvas, face: Dot, foot: number): Someone {
  const build = buildOf(person);
  const unit = (foot - face[1]) / build.soleY;
  const body = createBody(build, poses.free());
  const onPhoto = ([x, y]: Vec) => plus(face, [x, y], unit);
  return {
    ...headOnly(photo, face, unit / UNIT),
    shoulders: body.arms.map(([shoulder]) => onPhoto(shoulder)),
    arms: body.arms.map(([shoulder, elbow, wrist], at) => ({
      side: at === 0 ? -1 : 1,
      joints: [onPhoto(shoulder), onPhoto(elbow), onPhoto(wrist)],
    })),
    legs: body.legs.map(([, knee, ankle]) => ({ knee: onPhoto(knee), ankle: onPhoto(ankle) })),
    stands: true,
  };
}
