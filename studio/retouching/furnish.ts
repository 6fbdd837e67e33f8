import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { moodOf } from "../picture/mood";
import { type Decor, piecesOf, pots, type RoomName } from "../places/rooms";
import type { Camera } from "../renderer/camera";
import { type Colour, fromLight } from "../renderer/colour";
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
import { connected } from "./connected";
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
  const size = 360 / Math.max(photo.width, photo.height);
  const small = createCanvas(Math.round(photo.width * size), Math.round(photo.height * size));
  const { width, height } = small;
  small.getContext("2d").drawImage(photo, 0, 0, width, height);
  const parts = withOpenCv((cv, keep) => {
    const colours = keep(
      cv.matFromImageData(small.getContext("2d").getImageData(0, 0, width, height)),
    );
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    const mask = keep(new cv.Mat(height, width, cv.CV_8U));
    mask.data.set(
      new Uint8Array(width * height).map((_, dot) => {
        const down = Math.floor(dot / width) / height;
        return down > 0.93
          ? cv.GC_FGD
          : down > 0.75
            ? cv.GC_PR_FGD
            : down < 0.56
              ? cv.GC_BGD
              : cv.GC_PR_BGD;
      }),
    );
    const [above, below] = [keep(new cv.Mat()), keep(new cv.Mat())];
    cv.grabCut(colours, mask, new cv.Rect(0, 0, 1, 1), above, below, 4, cv.GC_INIT_WITH_MASK);
    cv.medianBlur(mask, mask, 5);
    return mask.data.slice();
  });
  const foot = Array.from({ length: width }, (_, x) => (height - 1) * width + x);
  const floor = connected(
    Float32Array.from(parts, (part) => part % 2),
    width,
    foot,
  );
  const cover = createCanvas(width, height);
  const image = cover.getContext("2d").createImageData(width, height);
  floor.forEach((share, dot) => {
    image.data[dot * 4 + 3] = 255 * share;
  });
  cover.getContext("2d").putImageData(image, 0, 0);
  const middle = foot.slice(width * 0.2, width * 0.8).map((dot) => dot % width);
  const edges = middle.map((x) => {
    let y = height - 1;
    while (y > 0 && floor[y * width + x]) y--;
    return y / height;
  });
  return { cover, edge: Math.min(0.86, Math.max(0.6, middleOf(edges))) * photo.height };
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
  const lightOf = (at: number) => 0.3 * data[at]! + 0.6 * data[at + 1]! + 0.1 * data[at + 2]!;
  const lights: number[] = [];
  for (let at = 0; at < data.length; at += 4 * 53)
    if (shares[at + 3]! > 200) lights.push(lightOf(at));
  const usual = Math.max(40, middleOf(lights));
  const painted =
    "getContext" in paint
      ? paint.getContext("2d").getImageData(0, 0, width, height).data
      : undefined;
  const plain = "getContext" in paint ? [] : paint.map((light) => 255 * fromLight(light));
  for (let at = 0; at < data.length; at += 4) {
    const share = shares[at + 3]! / 255;
    if (share === 0) continue;
    const shade = Math.min(1.06, lightOf(at) / usual);
    for (let to = 0; to < 3; to++) {
      const value = Math.min(255, (painted ? painted[at + to]! : plain[to]!) * shade);
      data[at + to]! += (value - data[at + to]!) * share;
    }
  }
  pen.putImageData(image, 0, 0);
}

/** What has the colour that most of a wall has, above the floor; windows and doors have others. */
function wallOn(photo: Canvas, edge: number, floor: Canvas, isOutside = false): Canvas {
  const { width, height } = photo;
  // Bricks are one wall.
  const calm = createCanvas(width, height).getContext("2d");
  calm.filter = `blur(${width / 250}px)`;
  calm.drawImage(photo, 0, 0);
  const { data } = calm.getImageData(0, 0, width, height);
  const toneOf = (at: number) => {
    const all = data[at]! + data[at + 1]! + data[at + 2]! + 1;
    return [data[at]! / all, data[at + 2]! / all, all / 765] as const;
  };
  const other = createCanvas(width, height).getContext("2d");
  other.drawImage(floor, 0, 0, width, height);
  const isOther = other.getImageData(0, 0, width, height).data;
  const counts = new Map<string, number[]>();
  for (let y = Math.round(height * 0.12); y < edge * 0.95; y += 7)
    for (let x = 0; x < width; x += 7) {
      // Windows are rarely cut off by the edge of a photo, and the sky always is.
      const isAside = Math.abs(x / width - 0.5) > 0.36;
      if (isAside === isOutside) continue;
      const at = (y * width + x) * 4;
      if (isOther[at + 3] !== 0) continue;
      const key = toneOf(at)
        .map((value, part) => Math.round(value * [40, 40, 9][part]!))
        .join();
      counts.set(key, [...(counts.get(key) ?? []), at]);
    }
  const most = [...counts.values()].sort((one, other) => other.length - one.length)[0] ?? [0];
  const usual = [0, 1, 2].map((part) => middleOf(most.map((at) => toneOf(at)[part]!)));
  const wall = createCanvas(width, height);
  const pen = wall.getContext("2d");
  const image = pen.createImageData(width, height);
  for (let at = 0; at < data.length; at += 4) {
    const [red, blue, light] = toneOf(at);
    const apart =
      Math.hypot(red - usual[0]!, blue - usual[1]!) * 18 + Math.abs(light - usual[2]!) * 1.1;
    image.data[at + 3] = 210 * Math.min(1, Math.max(0, 1.8 - 2.4 * apart));
  }
  pen.putImageData(image, 0, 0);
  const soft = createCanvas(width, height);
  const brush = soft.getContext("2d");
  brush.filter = `blur(${width / 400}px)`;
  brush.drawImage(wall, 0, 0);
  brush.filter = "none";
  brush.globalCompositeOperation = "destination-out";
  brush.drawImage(floor, 0, 0, width, height);
  return soft;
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
  const pieces = piecesOf(name, decor, createRandom(5), 1).filter((part) => !hangs(part));
  // In a hall they stand nearer than its far wall.
  const near = Math.max(0, depth - 14 * (edge / photo.height - 0.46) * 2);
  stand(photo, camera, placed(pieces, moved(0, 0, Math.min(3, near))));
}

/** A house or a yard in other colours, between plants. */
export function furnishOutside(photo: Canvas, decor: Decor) {
  const { width, height } = photo;
  const sky = skyOn(photo);
  cover(photo, wallOn(photo, height * 0.86, sky, true), decor.wall);
  const camera = { zoom: height * 0.13, x: width / 2, y: height * 0.7, distance };
  const aside = (width / height) * 3.3;
  stand(photo, camera, pots(decor, createRandom(5), aside));
}
