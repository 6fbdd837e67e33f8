import { calm } from "../../figures/face";
import { arrange, poseOf, turnOf } from "../../picture/arrangement";
import type { Brief } from "../../picture/brief";
import { createCompany } from "../../picture/company";
import { moodOf } from "../../picture/mood";
import { paintScene } from "../../picture/picture";
import { onHead } from "../../picture/reaching";
import { decorOf } from "../../places/rooms";
import { css, scale } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import { blank } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { render } from "../../renderer/render";
import { form, type Part, sheet } from "../../renderer/sculpt";
import { add, grow, less, moved, put, turned, type Vec, within } from "../../renderer/space";
import { pointsOf } from "../../things/holding";
import { painted } from "../../things/making";
import { busyPose, type Progress } from "../acting";
import { openBench } from "./bench";

/** How far down one looks: on hands and faces, or straight on what is written. */
const ASLANT = -0.72,
  DOWN = -1.42;
/** How far hair reaches from the middle of a head. */
const HEAD = 1.5;

/** What hands do, seen from above: from across the table, or as whoever writes sees the paper. */
export function fromAbove(brief: Brief, progress: Progress, width: number, height: number) {
  const { subject: figure } = brief;
  const { work, seconds } = progress;
  if (figure.kind !== "person") return undefined;
  // People on pictures use what is at its right, which is their left hand.
  const isRead = work.words !== undefined;
  const bench = openBench(brief, figure, { ...work, isMirrored: isRead }, seconds);
  if (!bench) return undefined;
  const arrangement = arrange(brief, figure);
  const [first, other] = arrangement.members;
  const isAcross = other?.way === -1;
  const facing = isAcross && !isRead ? 0 : (first.pose.facing ?? 0);
  const turn = isRead ? turned(Math.PI - facing, DOWN) : turned(-facing, ASLANT);
  const tilt = within(turn, moved(...grow(bench.middle, -1)));
  const isNear = isRead || isAcross;
  const zoom = width * (isNear ? 0.64 / bench.wide : 0.4 / Math.max(2.5, bench.wide));
  const camera = { zoom, x: width / 2, y: height * (isNear ? 0.5 : 0.66), distance: 16 };
  const act = createCompany(brief, figure, { ...arrangement, tilt }, zoom);
  const head = put(tilt, onHead(first, [0, 0, 0]));
  const table = isRead ? [layTop(brief, bench.middle[1] + 0.06)] : [];
  const { light } = moodOf(brief);
  const pose = poseOf(figure, turnOf(brief));
  const draw = (time: number) => {
    const { still = [], ...moment } = bench.at(progress.at(time));
    const lying = isRead ? still.filter(({ of }) => of) : still;
    const { parts } = act(busyPose(figure.pose, pose, time), calm, {
      ...moment,
      still: [...lying.map((part) => ({ ...part, open: true })), ...table],
    });
    const seen = isRead ? parts.filter((part) => isAway(part, head)) : parts;
    const picture = render(width, height, camera, light, seen);
    if (!isRead) return picture;
    const pen = blank(width, height);
    pen.setTransform(-1, 0, 0, 1, width, 0);
    pen.drawImage(picture, 0, 0);
    return pen.canvas;
  };
  return { back: groundOf(brief, width, height), draw };
}

/** Whether something is no part of the head that is there. */
function isAway(part: Part, head: Vec): boolean {
  if (part.around || /\D/.test(part.of ?? "")) return true;
  const points = pointsOf([part]);
  return Math.hypot(...less(grow(points.reduce(add), 1 / points.length), head)) > HEAD;
}

function groundOf(brief: Brief, width: number, height: number) {
  const { back } = paintScene({ ...brief, subject: { kind: "view" } }, width, height);
  const pen = blank(width, height);
  pen.filter = `blur(${width / 12}px) brightness(0.8)`;
  pen.drawImage(
    back,
    0,
    height * 0.86,
    width,
    height * 0.14,
    -width / 4,
    -height / 4,
    width * 1.5,
    height * 1.5,
  );
  return pen.canvas;
}

/** The top of a table, of which one sees nothing else. */
function layTop({ colours, seed }: Brief, level: number): Part {
  const { wood } = decorOf(colours, createRandom(seed));
  const grain = painted(256, wood, (pen) => {
    for (const line of range(26)) {
      pen.fillStyle = css(scale(wood, line % 3 ? 0.9 : 0.78), 0.6);
      pen.fillRect(0, line / 26 + 0.01 * Math.sin(line * 5), 1, 0.006);
    }
  });
  const top = sheet(12, 12, (u, v) => [(u - 0.5) * 26, level, (v - 0.5) * 26]);
  const wooden = form(top, { colour: wood, texture: grain, gloss: 0.2 });
  return { ...wooden, open: true, around: true };
}
