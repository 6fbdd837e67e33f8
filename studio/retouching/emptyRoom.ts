import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { withOpenCv } from "../photos/openCv";
import { Impossible } from "../refusal";
import { middleOf } from "../renderer/curves";
import { copyOf, redraw } from "../renderer/paint";
import { differ, partsOf, pixelsOf } from "../renderer/pixels";
import { likeFloor } from "./restyle";
import { floorAt, type Line, type Room, roomWith, yAt } from "./room";

/** What hangs together with the lower edge of a photo, up to its middle. */
function floodFloor(
  small: Canvas,
  isLike: (dot: number) => boolean,
  isStep = (_to: number, _from: number) => true,
): Uint8Array {
  const { width, height } = small;
  const foot = Array.from({ length: width }, (_, x) => (height - 1) * width + x).filter(isLike);
  const isOpen = (to: number, from: number) =>
    to > 0.5 * height * width && isLike(to) && isStep(to, from);
  return flood(small, foot, isOpen);
}

/** How far up a floor reaches in each column. */
const endsOf = (floor: Uint8Array, { width, height }: Canvas): number[] =>
  Array.from({ length: width }, (_, x) => {
    let y = 0;
    while (y < height - 1 && !floor[y * width + x]) y++;
    return y;
  });

/** A picture without grain and small things; the edges of large ones stay. */
export const calmed = (picture: Canvas, size: number): Canvas =>
  redraw(picture, (data, image) => {
    withOpenCv((cv, keep) => {
      const dots = keep(cv.matFromImageData(image));
      cv.medianBlur(dots, dots, size);
      data.set(dots.data);
    });
  });

/** Whether nothing but bare floor and walls is in the lower half of a photo. */
function isEmpty(photo: Canvas): boolean {
  const { data, width, height } = pixelsOf(copyOf(photo, 120));
  let [edges, all] = [0, 0];
  for (let dot = Math.floor(0.45 * height) * width; dot < data.length - width; dot++, all++) {
    const near = [data[dot - 1]!, data[dot + width]!];
    if (near.some((other) => differ(data[dot]!, other) > 36)) edges++;
  }
  return edges < 0.225 * all;
}

/** How red and how blue a dot is in any light, and how light it is. */
type Hue = readonly [red: number, blue: number, light: number];

function huesOn(small: Canvas): (dot: number) => Hue {
  const { data } = pixelsOf(small);
  return (dot) => {
    const [red, green, blue] = partsOf(data[dot]!);
    const light = red + green + blue;
    return [red / Math.max(40, light), blue / Math.max(40, light), light / 3];
  };
}

/** Tells what has the usual hue of some dots: boards and sunlight only differ in light from the rest of a floor. */
function likeMost(dots: readonly number[], hueOf: ReturnType<typeof huesOn>, most: number) {
  const [red, blue] = [0, 1].map((part) => middleOf(dots.map((dot) => hueOf(dot)[part]!)));
  return (dot: number) => {
    const hue = hueOf(dot);
    return Math.hypot(hue[0] - red!, hue[1] - blue!) < most;
  };
}

/** How far up the floor of a calm small photo may reach, in two ways: grey ones differ from walls in brightness. */
function endsOn(small: Canvas): number[][] {
  const { width, height } = small;
  const hueOf = huesOn(small);
  const foot = Array.from({ length: 6 * width }, (_, at) => width * height - 1 - at);
  const isAlike = likeMost(foot, hueOf, 0.035);
  const isNear = (to: number, from: number) => Math.abs(hueOf(to)[2] - hueOf(from)[2]) < 7;
  return [floodFloor(small, isAlike, isNear), floodFloor(small, likeFloor(small))].map((floor) =>
    smoothed(endsOf(floor, small)),
  );
}

/** The empty room on a photo: furniture has to stand as its walls do. */
export function emptyRoomOn(photo: Canvas): Room {
  if (!isEmpty(photo))
    throw new Impossible(
      "照片里已经有家具或别的东西，还不会把它们换掉。请换一张空房间的照片；拍得完整的沙发可以用AI修图换颜色",
    );
  const small = calmed(copyOf(photo, 360), 9);
  const room = endsOn(small)
    .map((ends) => roomWith(ends, small.height))
    .find(barenessOn(small));
  if (!room)
    throw new Impossible(
      "看不清房间的地面和墙角。请站到房间一头，镜头放平，把一整面墙和它前面的地面都拍进来",
    );
  return room;
}

/** Tells whether nothing stands on a floor: that would have another colour. */
function barenessOn(small: Canvas) {
  const { width, height } = small;
  const hueOf = huesOn(small);
  const all = Array.from({ length: width * height }, (_, dot) => dot);
  return (room: Room | undefined) => {
    if (!room || !hasEnd(room, hueOf)) return false;
    const floor = all.filter((dot) => Math.floor(dot / width) > floorAt(room, dot % width) + 3);
    const isAlike = likeMost(floor, hueOf, 0.055);
    return floor.filter(isAlike).length > 0.94 * floor.length;
  };
}

/** Walls look different from the floor: a pattern that goes on above its edge is no end of it. */
function hasEnd({ width, height, lines }: Room, hueOf: ReturnType<typeof huesOn>): boolean {
  const [up, down] = [0.05 * height, 0.03 * height];
  const isEnd = (line: Line) => {
    const columns = Array.from({ length: line.to - line.from }, (_, at) => line.from + at);
    const hueAt = (by: number, part: 0 | 1 | 2) =>
      middleOf(
        columns.map((x) => {
          const y = Math.min(height - 1, Math.round(yAt(line, x) + by));
          return hueOf(y * width + x)[part];
        }),
      );
    const change = (part: 0 | 1 | 2) => Math.abs(hueAt(down, part) - hueAt(-up, part));
    return Math.hypot(change(0), change(1)) > 0.012 || change(2) > 6;
  };
  const ends = lines.filter(isEnd).reduce((sum, { from, to }) => sum + to - from, 0);
  return ends > 0.3 * width;
}

/** Without sockets, door stops and grain. */
const smoothed = (edges: readonly number[]) =>
  edges.map((_, at) => middleOf(edges.slice(Math.max(0, at - 6), at + 7)));
