import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { peopleOn } from "../picture/subject";
import { css } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import type { Pen } from "../renderer/paint";
import { showCaption } from "./captions";
import type { Film } from "./order";
import { createStage, type Stage } from "./stage";
import type { Production, Take } from "./take";

/** Pictures in a second. */
export const RATE = 24;

type Shot = {
  take: Take;
  /** The second and the picture that it begins with. */
  begins: number;
  first: number;
  /** Made when the first of its pictures is drawn. */
  stage?: Stage;
  /** The last picture of the take before, which fades out over it. */
  before?: Canvas;
};

/** How many seconds the take before can still be seen. */
const lingering = { cut: 0, fade: 0.5, flash: 0.5, melt: 1.8 };

/** All pictures of a film. Each can be drawn by itself, so that several threads can share them. */
export function createReel(
  { width, height }: Film,
  { takes, captions, letters, mouth }: Production,
) {
  const shots: Shot[] = [];
  let begins = 0,
    count = 0;
  for (const take of takes()) {
    shots.push({ take, begins, first: count });
    begins += take.seconds;
    count = Math.round(begins * RATE);
  }

  function draw(pen: Pen, index: number) {
    const shot = shots.findLast(({ first }) => first <= index);
    if (!shot) return;
    const { take, begins, first } = shot;
    const time = (index - first) / RATE;
    shot.stage ??= createStage(take, width, height, (time) =>
      take.isMute ? 0 : mouth(begins + time),
    );
    shot.stage(pen, time);
    // What the take before leaves behind.
    const left = 0.9 * (1 - smooth(0, lingering[take.enters], time));
    if (left > 0 && take.enters === "flash") {
      pen.fillStyle = css([1, 0.98, 0.9], left);
      pen.fillRect(0, 0, width, height);
    } else if (left > 0 && take.enters !== "cut") {
      shot.before ??= pictureAt(first - 1);
      pen.globalAlpha = left;
      pen.drawImage(shot.before, 0, 0);
      pen.globalAlpha = 1;
    }
    showCaption(pen, captions, begins + time, letters);
  }

  function pictureAt(index: number): Canvas {
    const canvas = createCanvas(width, height);
    draw(canvas.getContext("2d"), index);
    return canvas;
  }

  // Of several parts with the same people the last tells most.
  const ends = new Map(
    shots.map(({ take }, index) => [companyOf(take), (shots[index + 1]?.first ?? count) - 1]),
  );
  return { count, draw, ends: [...ends.values()].sort((one, other) => one - other) };
}

/** Who is seen in a part; without anybody each is one of its own. */
function companyOf(take: Take): unknown {
  const people = peopleOn(take.brief.subject);
  return people.length > 0 && !take.layers ? people.map(({ seed }) => seed).join() : take;
}
