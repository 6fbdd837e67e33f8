import type { SKRSContext2D } from "@napi-rs/canvas";
import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { type Dot, disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import type { Head } from "./head";

export type EyeColours = {
  skin: Colour;
  hair: Colour;
  iris: Colour;
  /** 0 bare to 1 for the stage: lashes, liner, blush, shadow on the lids. */
  strength: number;
};

const blood = hex("#d8505a");
const ink = hex("#1c0f12");

/** Finds points of an eye by their way from its middle. */
type Shape = {
  size: number;
  /** Wide open eyes of children to narrow ones. */
  round: number;
  place(x: number, y: number): Dot;
  /** The same on the upper lid, which sinks when the eye shuts. */
  lid(x: number, y: number): Dot;
  upper: readonly Dot[];
};

function shapeOf({ marks, features }: Head, blink: number): Shape {
  const { eyeX, eyeY, eyeSize: size } = marks;
  const round = features.young * 0.5 - features.strong * 0.9;
  const place = (x: number, y: number): Dot => [
    eyeX + x * size,
    eyeY + (y - 0.13 * features.tilt * x) * size,
  ];
  const lid = (x: number, y: number) => place(x, y * (1 - blink) + 0.03 * blink);
  const upper = [
    place(-0.15, 0.036),
    lid(-0.105, -0.028),
    lid(-0.03, -0.074 - 0.018 * round),
    lid(0.065, -0.07 - 0.02 * round),
    lid(0.13, -0.034),
    place(0.168, -0.004),
  ];
  return { size, round, place, lid, upper };
}

/** The eye on the right of the picture; for the other one the pen is mirrored, and `side` is −1. */
export function eye(
  pen: SKRSContext2D,
  head: Head,
  colours: EyeColours,
  blink: number,
  gaze: Dot,
  side: number,
) {
  const shape = shapeOf(head, blink);
  if (blink < 0.85) eyeball(pen, shape, head, colours.iris, gaze, side);
  liner(pen, shape, colours, blink >= 0.85);
  lashes(pen, shape, colours);
  folds(pen, shape, colours.skin);
}

function eyeball(
  pen: SKRSContext2D,
  { size, round, place, upper }: Shape,
  { features }: Head,
  colour: Colour,
  gaze: Dot,
  side: number,
) {
  const lower = [
    place(0.11, 0.04 + 0.008 * round),
    place(0.02, 0.058 + 0.012 * round),
    place(-0.08, 0.052),
  ];
  const opening = flow([...upper, ...lower], true);
  const white = [
    [0, "#b9a6ac"],
    [0.4, "#f7efee"],
    [1, "#fdf8f6"],
  ] as const;
  pen.save();
  pen.fillStyle = ramp(pen, place(0, -0.08), place(0, 0.05), ...white);
  pen.fill(opening);
  pen.clip(opening);
  spot(pen, ...place(-0.15, 0.03), 0.05 * size, 0.04 * size, hex("#d98080"), 0.8);
  const [x, y] = place(0.004 + gaze[0] * 0.05, -0.016 + gaze[1] * 0.03);
  const radius = (0.098 + 0.01 * features.young - 0.006 * features.strong) * size;
  iris(pen, x, y, radius, colour, side);
  pen.strokeStyle = css(hex("#3a1a22"), 0.35);
  pen.lineWidth = 0.05 * size;
  pen.stroke(flow(upper));
  pen.restore();
}

/** The dark edge of the upper lid; all that is seen of a shut eye. */
function liner(
  pen: SKRSContext2D,
  { size, place, lid, upper }: Shape,
  { hair, strength }: EyeColours,
  isShut: boolean,
) {
  const heavy = 0.35 + 0.55 * strength;
  const colour = css(mix(ink, hair, 0.25), 0.92);
  if (isShut) {
    pen.strokeStyle = colour;
    pen.lineWidth = (0.022 + 0.012 * heavy) * size;
    pen.stroke(flow([place(-0.14, 0.012), place(0.02, 0.052), place(0.17, -0.004)]));
  }
  const outer = [
    place(0.168 + 0.042 * heavy, -0.024 - 0.016 * strength),
    lid(0.14, -0.046 - 0.01 * heavy),
    lid(0.065, -0.074 - 0.022 * heavy),
    lid(-0.03, -0.077 - 0.015 * heavy),
    lid(-0.11, -0.032 - 0.005 * heavy),
  ];
  pen.fillStyle = colour;
  pen.fill(flow([...upper, ...outer], true));
}

function lashes(pen: SKRSContext2D, { size, lid }: Shape, { hair, strength }: EyeColours) {
  pen.strokeStyle = css(mix(ink, hair, 0.25), 0.75);
  pen.lineWidth = 0.0042 * size;
  const count = Math.round(16 * strength);
  for (let lash = 0; lash < count; lash++) {
    const part = lash / (count - 1);
    const x = -0.05 + 0.215 * part,
      y = -0.09 + 0.07 * Math.max(0, part - 0.35) ** 1.3;
    const long = (0.018 + 0.026 * part) * (lash % 2 ? 1 : 0.75);
    pen.stroke(
      flow([
        lid(x, y + 0.01),
        lid(x + long * 0.35, y - long * 0.55),
        lid(x + long * (0.5 + 0.7 * part), y - long),
      ]),
    );
  }
}

/** The creases above and below, and the light on what swells under the eye. */
function folds(pen: SKRSContext2D, { size, round, place, lid }: Shape, skin: Colour) {
  const crease = mix(scale(skin, 0.25), scale(blood, 0.35), 0.4);
  pen.strokeStyle = css(crease, 0.6);
  pen.lineWidth = 0.0095 * size;
  pen.stroke(
    flow([
      lid(-0.125, -0.03),
      lid(-0.06, -0.098 - 0.012 * round),
      lid(0.04, -0.114 - 0.02 * round),
      lid(0.125, -0.082),
      lid(0.17, -0.05),
    ]),
  );
  pen.strokeStyle = css(crease, 0.42);
  pen.lineWidth = 0.008 * size;
  pen.stroke(
    flow([place(0.165, 0.004), place(0.11, 0.046), place(0.02, 0.066), place(-0.06, 0.06)]),
  );
  spot(pen, ...place(0.02, 0.098), 0.13 * size, 0.022 * size, mix(skin, [1, 1, 1], 0.5), 0.5);
}

export function iris(
  pen: SKRSContext2D,
  x: number,
  y: number,
  radius: number,
  colour: Colour,
  side: number,
  pupil = 0.42,
) {
  pen.save();
  pen.translate(x, y);
  pen.scale(radius, radius);
  const ring = pen.createRadialGradient(0, 0.15, 0.1, 0, 0, 1);
  ring.addColorStop(0, css(scale(colour, 1.2)));
  ring.addColorStop(0.6, css(colour));
  ring.addColorStop(0.86, css(scale(colour, 0.3)));
  ring.addColorStop(1, css(scale(colour, 0.12), 0.85));
  pen.fillStyle = ring;
  disc(pen, 0, 0, 1);
  spot(pen, 0, 0.5, 0.62, 0.42, scale(colour, 4.5), 0.75);
  pen.fillStyle = css(scale(ink, 0.5));
  disc(pen, 0, 0, pupil);
  pen.fillStyle = fall(pen, -1, 0.35, css(ink, 0.85), css(ink, 0));
  disc(pen, 0, 0, 1);
  pen.fillStyle = "#fff";
  oval(pen, -0.3 * side, -0.34, 0.24, 0.29, 0.3 * side);
  pen.fillStyle = "rgba(255,255,255,0.6)";
  disc(pen, 0.38 * side, 0.4, 0.11);
  pen.restore();
}
