import type { Canvas } from "@napi-rs/canvas";
import { css } from "../renderer/colour";
import { blank, cropped, meanOf } from "../renderer/paint";
import { foregroundOn } from "./foreground";
import { frameOf, maskOf, putBehind, sharesOf, without } from "./mask";

/**
 * Looks again with room around the subject: small ones get sharper, and those that the photo cuts off whole.
 * One that was hardly told from its ground stands out more where that goes on around it.
 */
export function closeLook(
  copy: Canvas,
  first: Float32Array,
  small: Canvas,
  isVague: boolean,
): Canvas {
  const frame = frameOf(first, small.width, 0.2);
  if (frame.right === 0) return copy;
  const scale = copy.width / small.width;
  const room = 0.12 * scale * Math.max(frame.right - frame.left, frame.foot - frame.top);
  // What fades close to an edge of the photo goes on to it.
  const reach = (from: number, to: number, size: number) => [
    (from < 0.15 * size ? 0 : from * scale) - room,
    (to > 0.85 * size ? size : to) * scale + room,
  ];
  const [left = 0, right = 0] = reach(frame.left, frame.right, small.width),
    [top = 0, foot = 0] = reach(frame.top, frame.foot, small.height);
  const view = cropped(copy, { left, top, right, foot });
  if (isVague) putBehind(view, groundOf(small, first));
  const pen = blank(copy.width, copy.height);
  pen.drawImage(foregroundOn(view), left, top, right - left, foot - top);
  // With room around it a photo itself may be taken for a thing.
  return isGroundLost(first, sharesOf(pen.canvas, small)) ? mirrored(copy, -1, 1) : pen.canvas;
}

/** The mean colour of what surely isn't covered. */
function groundOf(small: Canvas, first: Float32Array): string {
  const { width, height } = small;
  const seen = maskOf(
    first.map((share) => 255 * (1 - (1 - share) ** 8)),
    width,
  );
  return css(meanOf(without(small, seen), 0, 0, width, height));
}

/** Whether a second look covers much of what the first was sure that it is ground. */
function isGroundLost(first: Float32Array, again: Float32Array): boolean {
  const ground = again.filter((_, dot) => first[dot]! < 0.1);
  return ground.reduce((sum, share) => sum + share, 0) > 0.18 * ground.length;
}

/** What the network sees the other way round or upside down, where it errs in other places. */
export function mirrored(copy: Canvas, across: 1 | -1, down: 1 | -1): Canvas {
  const { width, height } = copy;
  const turned = (picture: Canvas) => {
    const pen = blank(width, height);
    pen.translate(across < 0 ? width : 0, down < 0 ? height : 0);
    pen.scale(across, down);
    pen.drawImage(picture, 0, 0, width, height);
    return pen.canvas;
  };
  return turned(foregroundOn(turned(copy)));
}
