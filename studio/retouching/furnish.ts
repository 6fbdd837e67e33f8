import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { alphaOf, maskOf } from "../photos/mask";
import { withOpenCv } from "../photos/openCv";
import { inside, outside, ratherInside, ratherOutside, sortDots } from "../photos/sorting";
import { moodOf } from "../picture/mood";
import type { Decor } from "../places/furniture";
import { piecesOf, pots, type RoomName } from "../places/rooms";
import { Impossible } from "../refusal";
import type { Camera } from "../renderer/camera";
import { type Colour, fromLight } from "../renderer/colour";
import { copyOf } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import {
  here,
  middleOf,
  moved,
  type Part,
  type Place,
  placed,
  put,
  within,
} from "../renderer/sculpt";
import { skyOn } from "./sky";

/** The eyes are so far above the floor, and the wall behind is so far away; as rooms are furnished. */
const eyes = 2.5,
  depth = 6,
  distance = 8.5;

/** Where a photo was taken from, by its horizon and the line where the floor meets the wall behind. */
function cameraOf({ width, height }: Canvas, edge: number): Camera {
  const horizon = Math.min(0.46 * height, edge - 0.08 * height);
  const far = (edge - horizon) / eyes;
  return { zoom: (far * (distance + depth)) / distance, x: width / 2, y: horizon, distance };
}

/** How much of each dot is floor: what hangs together with the lower edge and has its colours. */
function floorOn(photo: Canvas): { cover: Canvas; edge: number } {
  const small = copyOf(photo, 360);
  const { width, height } = small;
  const known = new Uint8Array(width * height).map((_, dot) => {
    const down = Math.floor(dot / width) / height;
    return down > 0.93
      ? inside
      : down > 0.75
        ? ratherInside
        : down < 0.56
          ? outside
          : ratherOutside;
  });
  const foot = Array.from({ length: width }, (_, x) => (height - 1) * width + x);
  const sorted = sortDots(small, known);
  const floor = flood(small, foot, (dot) => sorted[dot] === 255);
  const middle = foot.slice(width * 0.2, width * 0.8).map((dot) => dot % width);
  const edges = middle.map((x) => {
    let y = height - 1;
    while (y > 0 && floor[y * width + x]) y--;
    return y / height;
  });
  return {
    cover: maskOf(floor, width),
    edge: Math.min(0.86, Math.max(0.6, middleOf(edges))) * photo.height,
  };
}

/** Boards as they lie on the floor of a photo. */
function boards({ width, height }: Canvas, { zoom, x, y }: Camera, colour: Colour): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(width, height);
  const random = createRandom(9);
  const shades = Array.from({ length: 97 }, () => random.between(0.86, 1.12));
  const bytes = colour.map((light) => 255 * fromLight(light));
  for (let row = Math.ceil(y + 2); row < height; row++) {
    const size = (row - y) / eyes;
    const away = distance - (zoom * distance) / size;
    for (let column = 0; column < width; column++) {
      const across = (column - x) / size / 0.62 + 100;
      const board = Math.floor(across);
      const along = away / 3.1 + 100 + (board % 3) / 3;
      const edge = Math.min(across - board, 1 - across + board) * 0.62 * size;
      const end = Math.min(along % 1, 1 - (along % 1)) * 3.1 * size * 0.3;
      const shade =
        shades[(board * 31 + Math.floor(along) * 17) % 97]! *
        (Math.min(edge, end) < 0.9 ? 0.72 : 1);
      const at = (row * width + column) * 4;
      for (let part = 0; part < 3; part++) image.data[at + part] = bytes[part]! * shade;
      image.data[at + 3] = 255;
    }
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** Gives a part of a photo other colours; light and shadows stay as they fall there. */
function cover(photo: Canvas, part: Canvas, paint: Canvas | Colour) {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const mask = createCanvas(width, height).getContext("2d");
  mask.imageSmoothingQuality = "high";
  mask.drawImage(part, 0, 0, width, height);
  const shares = mask.getImageData(0, 0, width, height).data;
  // The grain and the joints of what was there before are no shadows.
  const calm = createCanvas(width, height).getContext("2d");
  calm.imageSmoothingQuality = "high";
  calm.drawImage(calmed(copyOf(photo, 360), 13), 0, 0, width, height);
  const before = calm.getImageData(0, 0, width, height).data;
  const lightOf = (at: number) => 0.3 * before[at]! + 0.6 * before[at + 1]! + 0.1 * before[at + 2]!;
  const lights: number[] = [];
  for (let at = 0; at < data.length; at += 4 * 53)
    if (shares[at + 3]! > 200) lights.push(lightOf(at));
  lights.sort((one, other) => one - other);
  const most = Math.max(40, lights[Math.floor(lights.length * 0.85)] ?? 0);
  const painted =
    "getContext" in paint
      ? paint.getContext("2d").getImageData(0, 0, width, height).data
      : undefined;
  const plain = "getContext" in paint ? [] : paint.map((light) => 255 * fromLight(light));
  for (let at = 0; at < data.length; at += 4) {
    const share = shares[at + 3]! / 255;
    if (share === 0) continue;
    const shade = Math.min(1.03, lightOf(at) / most);
    for (let to = 0; to < 3; to++) {
      const value = Math.min(255, (painted ? painted[at + to]! : plain[to]!) * shade);
      data[at + to]! += (value - data[at + to]!) * share;
    }
  }
  pen.putImageData(image, 0, 0);
}

/** What hangs together with most of a wall; windows and doors have edges. `other` is floor or sky. */
function wallOn(photo: Canvas, edge: number, other: Canvas, isOutside = false): Canvas {
  const small = calmed(copyOf(photo, 360), 5);
  const { width, height } = small;
  const pixels = pixelsOf(small);
  const foot = (edge * height) / photo.height;
  const mask = createCanvas(width, height).getContext("2d");
  mask.drawImage(other, 0, 0, width, height);
  const isOther = alphaOf(mask);
  const counts = new Map<number, number[]>();
  for (let y = Math.round(height * 0.12); y < foot * 0.95; y++)
    for (let x = 0; x < width; x++) {
      // Windows are rarely cut off by the edge of a photo, and the sky always is.
      if (Math.abs(x / width - 0.5) > 0.36 === isOutside) continue;
      const dot = y * width + x;
      if (isOther[dot]) continue;
      const tone = pixels.data[dot]! & 0xf0f0f0;
      const alike = counts.get(tone);
      if (alike) alike.push(dot);
      else counts.set(tone, [dot]);
    }
  const tones = [...counts].sort((one, other) => other[1].length - one[1].length);
  const [usual = 0, dots = []] = tones[0] ?? [];
  // Walls that meet in a corner are lighter and darker, and have the same colour.
  const walls = tones.filter(
    ([tone, { length }]) => length > 0.35 * dots.length && isOneHue(tone, usual),
  );
  const seeds = walls.flatMap(([, found]) => found);
  const { data } = pixels;
  const wall = flood(pixels, seeds, (to, from) => differ(data[to]!, data[from]!) < 9);
  const soft = createCanvas(width, height);
  const brush = soft.getContext("2d");
  brush.filter = "blur(0.7px)";
  brush.drawImage(maskOf(wall, width), 0, 0);
  brush.filter = "none";
  brush.globalCompositeOperation = "destination-out";
  brush.drawImage(other, 0, 0, width, height);
  return soft;
}

/** Whether two colours differ by their light only. */
function isOneHue(one: number, other: number): boolean {
  const [first, second] = [one, other].map((tone) => {
    const [red, green, blue] = [tone & 255, (tone >>> 8) & 255, (tone >>> 16) & 255];
    return [red - green, green - blue] as const;
  }) as [readonly [number, number], readonly [number, number]];
  return first.every((part, index) => Math.abs(part - second[index]!) < 20);
}

/** A picture without grain and small things; the edges of large ones stay. */
function calmed(picture: Canvas, size: number): Canvas {
  const { width, height } = picture;
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const dots = keep(cv.matFromImageData(image));
    cv.medianBlur(dots, dots, size);
    image.data.set(dots.data);
  });
  pen.putImageData(image, 0, 0);
  return picture;
}

/** Pressed flat onto the floor, as shadows are. */
const flat: Place = [1, 0, 0, 0, 0.001, 0, 0, 0, 1, 0, -0.01, 0];

/** Stands things on the floor of a photo, with their shadows. */
function stand(photo: Canvas, camera: Camera, parts: readonly Part[]) {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const { light } = moodOf({ mood: "day", side: 1 });
  const floor = moved(0, eyes);
  const shades = placed(parts, within(floor, flat)).map((part) => ({ ...part, open: true }));
  const shadow = render(width, height, camera, light, shades);
  const dark = shadow.getContext("2d");
  dark.globalCompositeOperation = "source-in";
  dark.fillStyle = "#1c140e";
  dark.fillRect(0, 0, width, height);
  pen.save();
  pen.filter = `blur(${width * 0.006}px)`;
  pen.globalAlpha = 0.5;
  pen.drawImage(shadow, 0, width * 0.002);
  pen.restore();
  pen.drawImage(render(width, height, camera, light, placed(parts, floor)), 0, 0);
}

/** Pictures and lamps would hang before a window as well. */
function hangs({ sheet: { points }, place = here }: Part): boolean {
  let lowest = Number.NEGATIVE_INFINITY;
  for (let at = 0; at < points.length; at += 3)
    lowest = Math.max(lowest, put(place, [points[at]!, points[at + 1]!, points[at + 2]!])[1]);
  return lowest < -2.81;
}

/** The same room with its windows, doors and light, in other colours and with furniture. */
export function furnishRoom(photo: Canvas, name: RoomName, decor: Decor) {
  const { cover: floor, edge } = floorOn(photo);
  const camera = cameraOf(photo, edge);
  const wall = wallOn(photo, edge, floor);
  cover(photo, wall, decor.wall);
  cover(photo, floor, boards(photo, camera, decor.floor));
  const pieces = piecesOf(name, decor, createRandom(5), moodOf({ mood: "day", side: 1 })).filter(
    (part) => !hangs(part),
  );
  // In a hall they stand nearer than its far wall.
  const near = Math.max(0, depth - 14 * (edge / photo.height - 0.46) * 2);
  stand(photo, camera, placed(pieces, moved(0, 0, Math.min(3, near))));
}

/** A house or a yard in other colours, between plants. Without walls nothing would be new. */
export function furnishOutside(photo: Canvas, decor: Decor): () => void {
  const { width, height } = photo;
  const sky = skyOn(photo);
  const wall = wallOn(photo, height * 0.66, sky, true);
  const share = alphaOf(copyOf(wall, 64).getContext("2d")).filter((value) => value > 128).length;
  if (share < 0.11 * 64 ** 2 * (Math.min(width, height) / Math.max(width, height)))
    throw new Impossible("照片里没有看清墙面，请换一张正对房屋、墙面完整的照片");
  return () => {
    cover(photo, wall, decor.wall);
    const camera = { zoom: height * 0.07, x: width / 2, y: height * 0.79, distance };
    const aside = (width / height) * 5.4;
    // Whoever looks up at a house sees no ground.
    const foot = sky.getContext("2d").getImageData(0, Math.round(height * 0.93), width, 1).data;
    if (foot.every((value) => value === 0))
      stand(photo, camera, pots(decor, createRandom(5), aside));
  };
}
