import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { dots, type Written } from "../renderer/curves";
import {
  apart,
  type Dot,
  disc,
  fall,
  flow,
  halo,
  line,
  oval,
  type Pen,
  spot,
} from "../renderer/paint";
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

type Eye = ReturnType<typeof shapeEye>;

/** Finds points of an eye by their way from its middle. */
export function shapeEye({ marks, features }: Head, colours: EyeColours, blink: number) {
  const { eyeX, eyeY, eyeSize: size } = marks;
  const { young, strong, tilt } = features;
  // Wide open eyes of children to narrow ones.
  const round = young - strong * 0.5;
  const place = (x: number, y: number): Dot => [
    eyeX + x * size,
    eyeY + (y - (0.06 + 0.17 * tilt) * x) * size,
  ];
  /** The same on the upper lid, which sinks when the eye shuts. */
  const lid = (x: number, y: number) => place(x, y * (1 - blink) + 0.03 * blink);
  /** Lines through such points, written like a path. */
  const placed: Written<Dot[]> = (...path) => dots(...path).map(([x, y]) => place(x, y));
  const onLid: Written<Dot[]> = (...path) => dots(...path).map(([x, y]) => lid(x, y));
  // The lid always lies on the iris: an eye that shows all of it stares.
  const arch = onLid`-0.1 ${-0.036 - 0.014 * round}, -0.02 ${-0.073 - 0.018 * round}, 0.07 ${-0.066 - 0.018 * round}, 0.13 ${-0.03 - 0.01 * round}`;
  const upper = [place(-0.142, 0.026), ...arch, place(0.16, 0)];
  const radius = (0.094 + 0.01 * young - 0.004 * strong) * size;
  return { ...colours, blink, size, round, place, placed, onLid, arch, upper, radius };
}

/** The eye on the right of the picture; for the other one the pen is mirrored, and `side` is −1. */
export function eye(pen: Pen, own: Eye, gaze: Dot, side: number) {
  const isShut = own.blink >= 0.85;
  if (!isShut) eyeball(pen, own, gaze, side);
  liner(pen, own, isShut);
  folds(pen, own);
}

function eyeball(pen: Pen, eye: Eye, gaze: Dot, side: number) {
  const { size, round, place, placed, upper, radius } = eye;
  const lower = placed`0.115 ${0.042 + 0.012 * round}, 0.02 ${0.064 + 0.014 * round}, -0.085 ${0.052 + 0.01 * round}`;
  const opening = flow([...upper, ...lower], true);
  const [, top] = place(0, -0.08),
    [, foot] = place(0, 0.05);
  pen.save();
  pen.fillStyle = fall(pen, top, foot, "#d6c8c6", "#f3ebe8", "#fdf9f7");
  pen.fill(opening);
  pen.clip(opening);
  spot(pen, ...place(-0.15, 0.03), 0.05 * size, 0.04 * size, hex("#d98080"), 0.6);
  iris(pen, ...place(0.004 + gaze[0] * 0.05, -0.012 + gaze[1] * 0.03), radius, eye.iris, side);
  line(pen, upper, 0.05 * size, css(ink, 0.3));
  pen.restore();
}

/** The dark edge of the upper lid, broadest where the lashes are longest; all that is seen of a shut eye. */
function liner(pen: Pen, { size, placed, arch, upper, hair, strength }: Eye, isShut: boolean) {
  const heavy = 0.017 + 0.01 * strength,
    paint = css(mix(ink, hair, 0.25), 0.92);
  const shut = placed`-0.14 0.01, -0.05 0.045, 0.06 0.045, 0.17 -0.004`;
  if (isShut) return line(pen, shut, 1.2 * heavy * size, paint);
  const outer = [
    ...placed`${0.164 + 0.05 * strength} ${-0.006 - 0.03 * strength}`,
    ...arch.map(([x, y], at): Dot => [x, y - heavy * (0.6 + 0.15 * at) * size]).reverse(),
  ];
  pen.fillStyle = paint;
  pen.fill(flow([...upper, ...outer], true));
}

/** The crease above, and the light on what swells under the eye. */
function folds(pen: Pen, { size, round, place, onLid, skin }: Eye) {
  const crease = mix(scale(skin, 0.25), scale(blood, 0.35), 0.4);
  const above = onLid`-0.11 -0.052, -0.04 ${-0.1 - 0.02 * round}, 0.05 ${-0.104 - 0.022 * round}, 0.13 ${-0.07 - 0.012 * round}, 0.17 -0.04`;
  line(pen, above, 0.008 * size, css(crease, 0.4));
  const light = mix(skin, scale(skin, 1.6), 0.5);
  spot(pen, ...place(0.02, 0.098), 0.13 * size, 0.022 * size, light, 0.5);
}

export function iris(
  pen: Pen,
  x: number,
  y: number,
  radius: number,
  colour: Colour,
  side: number,
  pupil = 0.4,
) {
  apart(pen, [x, y, radius], () => {
    const dark = css(scale(colour, 0.12), 0.85);
    const light = [0, css(scale(colour, 1.2))] as const,
      rim = [0.86, css(scale(colour, 0.3))] as const;
    disc(pen, 0, 0, 1, halo(pen, [0, 0], 0.1, 1, light, [0.6, css(colour)], rim, [1, dark]));
    spot(pen, 0, 0.45, 0.66, 0.46, scale(colour, 3.6), 0.85);
    disc(pen, 0, 0, pupil, css(scale(ink, 0.5)));
    disc(pen, 0, 0, 1, fall(pen, -1, 0.2, css(ink, 0.55), css(ink, 0)));
    pen.fillStyle = "#fff";
    oval(pen, -0.3 * side, -0.34, 0.24, 0.29, 0.3 * side);
    disc(pen, 0.38 * side, 0.4, 0.11, "rgba(255,255,255,0.6)");
  });
}
