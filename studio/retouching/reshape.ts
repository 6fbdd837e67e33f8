import type { Canvas } from "@napi-rs/canvas";
import { type Body, between, findBody } from "../photos/joints";
import { type Marks, marksOn } from "../photos/marks";
import { type Face, sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { blank, centreOf, type Dot, redraw } from "../renderer/paint";
import { dotAt, pixelsOf } from "../renderer/pixels";
import { facesOn, placeOn } from "./faces";

/** Changes what lies along a line, and less and less around it. */
interface Pull {
  line: readonly Dot[];
  reach: number;
  /** It gets so much larger, or smaller. */
  grow?: number;
  /** It moves so far. */
  by?: Dot;
}

function pull(photo: Canvas, pulls: readonly Pull[]) {
  const pixels = pixelsOf(photo);
  const { width, height } = photo;
  redraw(photo, (data) => {
    const target = new Uint32Array(data.buffer);
    for (let y = 0; y < height; y++) {
      const near = pulls.filter(({ line, reach }) => {
        const rows = line.map(([, row]) => row);
        return y > Math.min(...rows) - reach && y < Math.max(...rows) + reach;
      });
      for (let x = 0; near.length > 0 && x < width; x++) {
        let [across, down] = [0, 0];
        for (const { line, reach, grow = 0, by = [0, 0] } of near) {
          // Between the halves of a bent arm a photo would tear, if only the nearer one counted.
          let [besideX, besideY, all, much] = [0, 0, 0, 0];
          for (let end = Math.min(1, line.length - 1); end < line.length; end++) {
            const [ownX, ownY] = besideLine(line[Math.max(0, end - 1)]!, line[end]!, x, y);
            const part = Math.max(0, 1 - (ownX ** 2 + ownY ** 2) / reach ** 2) ** 2;
            besideX += part * ownX;
            besideY += part * ownY;
            all += part;
            much = Math.max(much, part);
          }
          if (all === 0) continue;
          across += much * (by[0] + (grow * besideX) / all);
          down += much * (by[1] + (grow * besideY) / all);
        }
        if (across !== 0 || down !== 0) target[y * width + x] = dotAt(pixels, x - across, y - down);
      }
    }
  });
}

/** How far a place is from the nearest one between two others. */
function besideLine(from: Dot, to: Dot, x: number, y: number): Dot {
  const [wide, high] = [to[0] - from[0], to[1] - from[1]];
  const along = ((x - from[0]) * wide + (y - from[1]) * high) / (wide ** 2 + high ** 2 || 1);
  const part = Math.min(1, Math.max(0, along));
  return [x - from[0] - part * wide, y - from[1] - part * high];
}

/** Somebody whose face or body is to change; `size` is that of the face. */
interface Seen {
  face: Face;
  marks: Marks;
  size: number;
  body: Body | undefined;
}

/** Moves places of a face, and those on its other side alike. */
const moved = ({ face, size }: Seen, places: readonly Dot[], by: Dot, reach: number): Pull[] =>
  places.map((from, at) => {
    const [x, y] = placeOn(face, at % 2 ? -by[0] : by[0], by[1]);
    return { line: [from], by: [x - face.eyes[0], y - face.eyes[1]], reach: reach * size };
  });

type Limb = "elbows" | "wrists" | "knees" | "ankles";

/** Both arms or both legs, which reach so many metres aside. Those beyond the edge of a photo are only guessed. */
const limbs = ({ body }: Seen, wide: number, from: "shoulders" | "hips", ...to: Limb[]): Pull[] =>
  ([0, 1] as const).flatMap((side) => {
    if (!body || body[to[0]!][side][2] < 0.6) return [];
    const line = [from, ...to].map((joint): Dot => [body[joint][side][0], body[joint][side][1]]);
    return [{ line, reach: wide * body.metre, grow: 0.24 }];
  });

/** What can be larger or smaller: where it is, how far around it the photo changes, and how much. */
const parts = {
  eyes: ({ marks, size }: Seen) =>
    marks.eyes.map((eye) => ({ line: [centreOf(eye.flat())], reach: 0.55 * size, grow: 0.2 })),
  nose: ({ marks, size }: Seen) => [
    { line: [marks.nose, marks.heights[2]!], reach: 0.5 * size, grow: 0.2 },
  ],
  lips: ({ marks, size }: Seen) => [
    { line: [centreOf(marks.lips)], reach: 0.6 * size, grow: 0.16 },
  ],
  face: (seen: Seen) => {
    const places = [
      [0.95, 1],
      [0.6, 1.5],
    ].flatMap(([aside, below]) => [1, -1].map((side) => placeOn(seen.face, side * aside!, below!)));
    return moved(seen, places, [0.11, 0.01], 0.8);
  },
  waist: ({ body }: Seen) => {
    if (!body) return [];
    const line = [0.55, 1].map((at) => between(body.neck, body.waist, at));
    return [{ line, reach: 0.32 * body.metre, grow: 0.24 }];
  },
  arms: (seen: Seen) => limbs(seen, 0.14, "shoulders", "elbows", "wrists"),
  leg: (seen: Seen) => limbs(seen, 0.2, "hips", "knees", "ankles"),
} satisfies Record<string, (seen: Seen) => Pull[]>;
export type Part = keyof typeof parts;

/** Makes parts of all on a photo larger, or smaller. */
export function resize(photo: Canvas, names: readonly Part[], much: 1 | -1): () => void {
  const isShown = ([x, y]: Dot) => x > 0 && x < photo.width && y > 0 && y < photo.height;
  const pulls = seenOn(photo)
    .flatMap((seen) => names.flatMap((name): Pull[] => parts[name](seen)))
    // What lies beyond the edge is only guessed.
    .filter(({ line }) => line.slice(0, 2).every(isShown));
  if (pulls.length === 0) throw unseen();
  const turned = pulls.map(
    ({ grow = 0, by = [0, 0], ...rest }): Pull => ({
      ...rest,
      grow: much * grow,
      by: [much * by[0], much * by[1]],
    }),
  );
  return () => pull(photo, turned);
}

const unseen = () => new Impossible("照片里没有拍全这个部位，请换一张能看到它的照片");

const seenOn = (photo: Canvas): Seen[] =>
  facesOn(photo).map((face) => ({
    face,
    marks: marksOn(photo, face),
    size: sizeOf(face),
    body: findBody(photo, face),
  }));

/** The corners of the mouth go up and apart. */
export function smile(photo: Canvas): () => void {
  const pulls = seenOn(photo).flatMap((seen) => {
    const [upper] = seen.marks.mouth;
    return moved(seen, [upper.at(-1)!, upper[0]!], [0.07, -0.11], 0.4);
  });
  return () => pull(photo, pulls);
}

/** Legs get longer, and with them the photo. */
export function lengthen(photo: Canvas): () => Canvas {
  const [someone] = seenOn(photo);
  const { waist, knees, down } = someone?.body ?? {};
  if (!waist || down![1] < 0.9 || knees!.every(([, y, seen]) => seen < 0.6 || y > photo.height))
    throw unseen();
  return () => {
    const { width, height } = photo;
    const top = Math.round(waist[1]);
    const pen = blank(width, Math.round(top + (height - top) * 1.12));
    pen.drawImage(photo, 0, 0);
    pen.drawImage(photo, 0, top, width, height - top, 0, top, width, pen.canvas.height - top);
    return pen.canvas;
  };
}
