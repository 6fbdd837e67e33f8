import type { Canvas } from "@napi-rs/canvas";
import { Impossible } from "../refusal";
import { type Colour, css, scale, white } from "../renderer/colour";
import { dots } from "../renderer/curves";
import {
  apart,
  blank,
  copyOf,
  cropped,
  disc,
  type Frame,
  flow,
  halo,
  line,
  meanOf,
  type Pen,
} from "../renderer/paint";
import { alphaOf, frameOf, putBehind } from "./mask";
import type { Model, Stand } from "./stand";

const gold: Colour = [0.5, 0.3, 0.08];

/** Says no to hair that hangs before a neck: what is behind it isn't on the photo. */
export function demandNeck({ hair, chin: [x, y], unit, jaw }: Model) {
  const half = 0.48 * jaw * unit;
  const neck = { left: x - half, right: x + half, top: y + 0.1 * unit, foot: y + 0.7 * unit };
  const cover = alphaOf(cropped(hair, neck).getContext("2d"));
  if (cover.filter((share) => share > 60).length > 0.12 * cover.length)
    throw new Impossible("照片里的头发挡住了脖子，请换一张头发放在肩后或扎起来的正面照片");
}

/** Someone with a knot of their own hair on their head, as it is worn with silk; long hair falls below it. */
export function withKnot(stand: Stand): Stand {
  const { hair, chin, size } = stand;
  const { width, height } = stand.head;
  const { left, right, top } = frameOf(
    alphaOf(hair.getContext("2d")).subarray(0, width * Math.round(chin[1] - 2.2 * size)),
    width,
    128,
  );
  if (right <= left) return stand;
  const knot = blank(width, height);
  knot.translate((left + right + 2 * chin[0]) / 4, top + 0.05 * size);
  knot.scale(size, size);
  layKnot(knot, hair, { left, right, top }, size);
  const head = copyOf(stand.head);
  putBehind(head, knot.canvas);
  return { ...stand, head };
}

/** A knot of someone's own hair with a pin through it. */
function layKnot(pen: Pen, hair: Canvas, { left, right, top }: Omit<Frame, "foot">, size: number) {
  const tone = meanOf(hair, left, top, right - left, 0.9 * size);
  pen.filter = `blur(${0.012 * size}px)`;
  pen.fillStyle = css(scale(tone, 0.6));
  pen.fill(
    flow(dots`-0.5 0.2, -0.56 -0.1, -0.4 -0.4, -0.05 -0.52, 0.34 -0.44, 0.55 -0.14, 0.5 0.2`, true),
  );
  pen.filter = "none";
  pen.globalCompositeOperation = "source-atop";
  // Strands that lie across a crown go around the knot.
  for (const turn of [0.5, -0.35])
    apart(pen, [0, 0.3 * turn, 1, turn], () =>
      pen.drawImage(hair, left, top, right - left, 0.75 * size, -0.75, -0.45, 1.5, 0.6),
    );
  pen.fillStyle = halo(pen, [-0.12, -0.24], 0.25, 0.7, [0, "#0000"], [1, "#000b"]);
  pen.fillRect(-1, -1, 2, 2);
  pen.globalCompositeOperation = "source-over";
  line(pen, dots`-0.78 -0.04, 0.74 -0.22`, 0.05, scale(gold, 0.5));
  line(pen, dots`-0.78 -0.045, 0.74 -0.225`, 0.02, scale(gold, 1.4));
  disc(pen, -0.79, -0.04, 0.07, halo(pen, [-0.81, -0.06], 0, 0.08, [0, white], [1, gold]));
}
