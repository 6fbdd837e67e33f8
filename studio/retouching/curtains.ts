/*
 * Finds a window as a bright, nearly full rectangle on the walls of a photo, and builds curtains
 * and a rod for it as parts in the space of the room. The frame found in the picture is carried
 * over to the floor line of the wall below it, which gives its distance, width and turn. Without
 * such a window it throws Impossible.
 */
import type { Canvas } from "@napi-rs/canvas";
import { frameOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { partsWhere } from "../photos/parts";
import { Impossible } from "../refusal";
import type { Colour } from "../renderer/colour";
import { middleOf, range } from "../renderer/curves";
import { copyOf, type Frame } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import type { Part } from "../renderer/sculpt";
import { placed, setAt } from "../renderer/space";
import { cubes } from "../things/making";
import { calmed } from "./emptyRoom";
import { eyes, floorAt, focusOf, onFloor, type Room } from "./room";

/** The largest bright rectangle on the walls of an empty room. */
function windowOn(photo: Canvas, room: Room): Frame {
  const { data, width, height } = pixelsOf(calmed(copyOf(photo, room.width), 5));
  const lights = data.map(luma);
  const isWall = (dot: number) => Math.floor(dot / width) < floorAt(room, dot % width) - 3;
  const usual = middleOf([...lights.keys()].filter(isWall).map((dot) => lights[dot]!));
  // The limit rises with the wall's own light: a usual 100 asks for more than 150, and 200 for
  // more than 220.
  const bright = new Float32Array(
    [...lights.keys()].map((dot) => (isWall(dot) && lights[dot]! > 0.7 * usual + 80 ? 1 : 0)),
  );
  // Frames and bars divide it.
  const { names, sizes } = partsWhere(
    meansOf(bright, width, height, 2),
    width,
    (share) => share > 0.35,
  );
  const frames = sizes.flatMap((size, name) => {
    if (size < 0.008 * names.length) return [];
    const frame = frameOf(
      new Uint8Array(names.map((other) => (other === name ? 255 : 0))),
      width,
      128,
    );
    const [wide, high] = [frame.right - frame.left, frame.foot - frame.top];
    // A window that touches the top or a side may be cut off, so its width or height would be
    // wrong.
    const isInside = frame.top > 2 && frame.left > 2 && frame.right < width - 3;
    return isInside && size > 0.7 * wide * high && high > 0.4 * wide ? [{ frame, size }] : [];
  });
  const [largest] = frames.toSorted((one, other) => other.size - one.size);
  if (!largest)
    throw new Impossible(
      "照片里没有看清完整的窗户，挂不上“窗帘”，请去掉窗帘，或换一张拍到整扇窗的照片",
    );
  return largest.frame;
}

/** Long curtains on both sides of the window that an empty room has. */
export function curtainsFor(photo: Canvas, room: Room, colour: Colour): Part[] {
  const { left, right, top } = windowOn(photo, room);
  const middle = (left + right) / 2;
  // The wall is the one whose stretch holds the window's middle; if none does, the first one
  // serves.
  const line = room.lines.find(({ from, to }) => middle >= from && middle < to) ?? room.lines[0]!;
  const spotAt = (x: number) => onFloor(room, [x, line.start + line.slope * x]);
  const [from, to, [x, away]] = [spotAt(left), spotAt(right), spotAt(middle)];
  const [across, deep] = [to[0] - from[0], to[1] - from[1]];
  const half = Math.hypot(across, deep) / 2;
  // Rows above the horizon grow with distance, so they are scaled by it and added to the height of
  // the eyes.
  const high = eyes + ((room.horizon - top) * away) / focusOf(room) + 0.25;
  const cloth = cubes({ colour, fuzz: 0.4 }, 0.1);
  // Up is negative here. With a half of 1, the folds' middles go from 1.35 in to 0.55, every other
  // one 0.07 further forward.
  const folds = [-1, 1].flatMap((side) =>
    range(6).flatMap(
      (fold) =>
        cloth`${side * (half + 0.35 - fold * 0.16)} ${-high / 2} ${0.2 + 0.07 * (fold % 2)} 0.11 ${high / 2 - 0.04} 0.08`,
    ),
  );
  const rod = cubes({ colour })`0 ${-high} 0.24 ${half + 0.6} 0.04 0.04`;
  return placed([...folds, ...rod], setAt([x, 0, -away], Math.atan2(deep, across)));
}
