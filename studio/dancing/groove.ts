import type { Canvas } from "@napi-rs/canvas";
import { range, smooth } from "../renderer/curves";
import { blank, type Dot, type Pen } from "../renderer/paint";
import { lay } from "./lay";
import type { Movement } from "./movements";
import { atMost, type Bearing, takeOver } from "./rig";

/** What two who do the same steps do differently. */
interface Style {
  /** How deep they dip on each beat of a bar. */
  rhythm: readonly number[];
  /** How far their chest turns and leans, and their shoulders go up by turns. */
  turn: number;
  lean: number;
  shrug: number;
}

export const styles: readonly Style[] = [
  { rhythm: [0.3, 0.15, 0.3, 0.15], turn: 0.15, lean: 0, shrug: 0.07 },
  { rhythm: [0.1, 0.36, 0.1, 0.36], turn: 0, lean: 0.05, shrug: 0 },
  { rhythm: [0.36, 0, 0.22, 0.3], turn: 0.22, lean: 0, shrug: 0 },
  { rhythm: [0.24, 0.24, 0, 0.4], turn: 0, lean: 0.04, shrug: 0.1 },
  { rhythm: [0.2, 0.2, 0.2, 0.2], turn: 0.2, lean: 0.04, shrug: 0 },
  { rhythm: [0.4, 0.1, 0, 0.1], turn: 0.1, lean: 0.06, shrug: 0.05 },
];

/** The last four of twelve beats are the chorus. */
const chorusAt = (beat: number) => smooth(7.6, 8.4, beat % 12) * smooth(12, 11.4, beat % 12);

/** So high feet are lifted, in the measure of painted figures. */
const STEP = 0.3;

/** So far hips go to and fro, and the chest leans back from there, whatever the steps: arms can't tell of a dance here. */
const SWAY = 0.75,
  BACK = 0.13;

/** So far a dance goes to both sides of where it began, two steps at a time. */
const TRAVEL = 0.7;

/** Which foot somebody stands on, from −1 on the left to 1 on the right: they rest on each beat, and go between. */
const weightAt = (beat: number) => Math.tanh(2 * Math.cos(beat * Math.PI));

/** How someone holds themselves at each beat: the steps, and what a body does along with its music. */
export function createBearings(movement: Movement, way: number) {
  const { bounce = 1 } = movement;
  const { rhythm, turn, lean, shrug } = styles[way % styles.length]!;
  // What flows is danced at half the pace.
  const pace = bounce === 0 ? 0.5 : 1;
  return (beat: number): Bearing => {
    const bearing = takeOver(movement.pose(beat % movement.beats));
    const chorus = chorusAt(beat);
    const strong = 0.4 + 0.6 * bounce + 0.3 * chorus;
    const weight = weightAt(pace * beat),
      swing = strong * weight,
      dip = strong * rhythm[Math.floor(beat) % rhythm.length]! * Math.sin(beat * Math.PI) ** 2,
      // In the chorus each dip ends in a small hop.
      hop = 0.16 * bounce * chorus * Math.cos(beat * Math.PI) ** 2;
    const [aside, down] = bearing.shift;
    const travel = TRAVEL * Math.sin((pace * beat * Math.PI) / 4);
    // Whatever the arms do, the feet keep the beat by turns: the one that is free goes on.
    const step = STEP * strong * Math.sin(pace * beat * Math.PI) ** 2;
    const feet = bearing.feet.map(
      ([across, up], side): Dot => [
        across + travel,
        Math.floor(pace * beat) % 2 === side ? Math.max(up, step) : up,
      ],
    );
    return {
      ...bearing,
      feet,
      shift: [aside + SWAY * weight + travel, down + dip - hop],
      chest: atMost(0.28, bearing.chest + lean * swing - BACK * weight),
      turn: atMost(0.45, bearing.turn + turn * swing),
      shoulders: bearing.shoulders.map((far, side) =>
        atMost(0.24, far + (side ? -shrug : shrug) * swing),
      ),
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

/** Where a face is on a film, how high hair goes, and whether the camera is near. */
interface View {
  face: Dot;
  crown: number;
  isNear: boolean;
}

/** Films a dance: with the beat the camera swings and comes nearer, and the light flares up. */
export function filmDance(
  pen: Pen,
  seen: Canvas,
  beat: number,
  { bounce = 1 }: Movement,
  { face, crown, isNear }: View,
) {
  const { width, height } = seen;
  const strong = 0.4 + 0.6 * bounce;
  const flash = strong * (1 - (beat % 1)) ** 3,
    chorus = chorusAt(beat);
  const size = (isNear ? 1.35 : 1.04) + 0.03 * (flash + chorus);
  const low = isNear ? face[1] : height * LOW;
  // From near a face comes towards the middle.
  const aside = isNear ? (face[0] * size - width / 2) / (size - 1) : width / 2;
  const x = Math.max(0.1 * width, Math.min(0.9 * width, aside));
  // Heads stay in the film, and nothing is seen beyond its edge.
  const y = Math.max(0.2 * height, Math.min(low, (crown * size - 0.03 * height) / (size - 1)));
  const turn = 0.012 * strong * Math.sin((beat * Math.PI) / 2);
  lay(pen, seen, [x, y], { size, turn });
  pen.globalCompositeOperation = "soft-light";
  pen.fillStyle = `rgba(255,244,225,${(0.12 + 0.16 * chorus) * flash})`;
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "source-over";
}
