import type { Canvas } from "@napi-rs/canvas";
import { range, smooth } from "../renderer/curves";
import { blank, type Dot, type Pen } from "../renderer/paint";
import { lay } from "./lay";
import type { Movement } from "./movements";
import { atMost, type Bearing, takeOver } from "./rig";

/** How deep somebody dips on each beat of a bar: so two differ who do the same steps. */
export const rhythms = [
  [0.3, 0.15, 0.3, 0.15],
  [0.15, 0.36, 0.15, 0.36],
  [0.36, 0.1, 0.22, 0.3],
  [0.24, 0.24, 0.1, 0.4],
] as const;

/** The last four of twelve beats are the chorus. */
const chorusAt = (beat: number) => smooth(7.6, 8.4, beat % 12) * smooth(12, 11.4, beat % 12);

/** So far steps go aside, and so high feet are lifted, in the measure of painted figures. */
const STRIDE = 2.2,
  LIFT = 0.35;

/** So far hips go to and fro; the chest leans back from there and turns, and shoulders go up by turns. */
const SWAY = 0.4,
  BACK = 0.1,
  SHRUG = 0.07;

/** How far to the right both feet are, from 0 to 1: one goes, the other follows, and so they come back. */
const stepsAt = (beat: number) => {
  const goneAt = (start: number) => smooth(start + 0.25, start + 1, beat % 4);
  return [goneAt(1) - goneAt(2), goneAt(0) - goneAt(3)];
};

/** How someone holds themselves at each beat: the steps, and what a body does along with its music. */
export function createBearings(movement: Movement, way: number) {
  const { bounce = 1 } = movement;
  const rhythm = rhythms[way % rhythms.length]!;
  // What flows is danced at half the pace.
  const pace = bounce === 0 ? 0.5 : 1;
  return (beat: number): Bearing => {
    const bearing = takeOver(movement.pose(beat % movement.beats));
    const chorus = chorusAt(beat);
    const strong = 0.4 + 0.6 * bounce + 0.3 * chorus;
    // From −1 on the left to 1: they rest on one side on each beat, and go over between.
    const weight = -Math.tanh(2 * Math.cos(pace * beat * Math.PI)),
      swing = strong * weight,
      // Knees give on the beat. In the chorus there is a small hop between.
      dip = strong * rhythm[Math.round(beat) % rhythm.length]! * Math.cos(beat * Math.PI) ** 2,
      hop = 0.16 * bounce * chorus * Math.sin(beat * Math.PI) ** 2;
    const high = LIFT * strong + 0.5 * Math.max(...bearing.feet.map(([, up]) => up));
    const feet = stepsAt(pace * beat).map(
      (gone): Dot => [STRIDE * (gone - 0.5), 4 * high * gone * (1 - gone)],
    );
    const travel = (feet[0]![0] + feet[1]![0]) / 2;
    const [aside, down] = bearing.shift;
    return {
      ...bearing,
      feet,
      shift: [0.3 * aside + SWAY * weight + travel, down + dip - hop],
      chest: atMost(0.28, bearing.chest - BACK * weight),
      head: bearing.head + BACK * weight,
      look: [bearing.look[0], atMost(0.4, bearing.look[1] + 0.4 * dip)],
      turn: atMost(0.4, bearing.turn + BACK * swing),
      shoulders: bearing.shoulders.map((far, side) =>
        atMost(0.2, far + (side ? -SHRUG : SHRUG) * swing),
      ),
      // Arms take turns, so that one is down before the other goes up; in the chorus they go together.
      raised: bearing.raised.map((far, side) => {
        const turns = chorus + (1 - chorus) * (side ? 1 : -1);
        return far * smooth(0, 0.9, turns * weight);
      }),
    };
  };
}

/** A picture of someone who whirls takes so long, in beats, and shows them in so many places at once. */
const SHUTTER = 0.14,
  BLUR = 8;

/** How deep a body is, compared to how wide. */
const DEEP = 0.45;

/** Draws someone who whirls round the line at `x` on the last of four beats, too fast for more than a blur. */
export function whirl(pen: Pen, figure: Canvas, x: number, beat: number) {
  const part = beat % 4;
  if (part < 3) return pen.drawImage(figure, 0, 0);
  const blur = blank(figure.width, figure.height);
  for (const step of range(BLUR)) {
    const angle = 2 * Math.PI * smooth(3, 3.9, part + SHUTTER * (step / BLUR - 0.5));
    const size = Math.hypot(Math.cos(angle), DEEP * Math.sin(angle));
    const isMirrored = Math.cos(angle) < 0;
    lay(blur, figure, [x, 0], { size, tall: 1, isMirrored, alpha: 1 / BLUR, as: "lighter" });
  }
  pen.drawImage(blur.canvas, 0, 0);
}

/** The camera turns about a place so far down, so that it leaves the feet in the picture. */
const LOW = 0.65;

/** The camera is near to the face on two of six beats. */
export const isNearAt = (beat: number, way: number) => (beat + 2 * (way % 3)) % 6 >= 4;

/** Where a face is on a film, how high hair goes, and how near the camera is. */
interface View {
  face: Dot;
  crown: number;
  near: number;
}

/** Films a dance: the camera pushes on and swings, and jerks nearer on each beat. */
export function filmDance(
  pen: Pen,
  seen: Canvas,
  beat: number,
  { bounce = 1 }: Movement,
  { face, crown, near }: View,
) {
  const { width, height } = seen;
  const strong = 0.4 + 0.6 * bounce;
  const jerk = strong * (1 - (beat % 1)) ** 3;
  const isNear = near > 1;
  const size = near * (1.03 + 0.05 * jerk + 0.02 * (beat % 6));
  const low = isNear ? face[1] : height * LOW;
  // From near a face comes towards the middle.
  const aside = isNear ? (face[0] * size - width / 2) / (size - 1) : width / 2;
  const x = Math.max(0.1 * width, Math.min(0.9 * width, aside));
  // Heads stay in the film, and nothing is seen beyond its edge.
  const y = Math.max(0.2 * height, Math.min(low, (crown * size - 0.03 * height) / (size - 1)));
  lay(pen, seen, [x, y], { size, turn: 0.012 * strong * Math.sin((beat * Math.PI) / 2) });
}
