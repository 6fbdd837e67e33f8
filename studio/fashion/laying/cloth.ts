import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../../renderer/paint";

/** A garment as it was cut out of its photo: red, green, blue and cover of each dot. */
export interface Cloth {
  width: number;
  height: number;
  data: Uint8ClampedArray;
}

export function clothOn(cut: Canvas): Cloth {
  const { width, height } = cut;
  const { data } = cut.getContext("2d").getImageData(0, 0, width, height);
  // Nobody sees through cloth: what is half open was cut badly, and along the edges it is ground.
  for (let at = 3; at < data.length; at += 4) data[at] = 4 * (data[at]! - 90);
  return { width, height, data };
}

/** How far an edge is looked for from a place, in dots of the photo: where there is cloth, and where there is none. */
export interface Reach {
  ahead: number;
  back: number;
}

/** How far the cloth goes on from a place; less than nothing where it ended before. */
export function edgeFrom(
  { width, height, data }: Cloth,
  [x, y]: Dot,
  [across, down]: Dot,
  { ahead, back }: Reach,
): number | undefined {
  const isCovered = (far: number) => {
    const [column, row] = [Math.round(x + across * far), Math.round(y + down * far)];
    const isInside = column >= 0 && row >= 0 && column < width && row < height;
    return isInside && data[(row * width + column) * 4 + 3]! > 128;
  };
  if (isCovered(0)) {
    for (let far = 1; far <= ahead; far++) if (!isCovered(far)) return far - 1;
  } else for (let far = 1; far <= back; far++) if (isCovered(-far)) return -far;
  return undefined;
}

const nothing = [0, 0, 0, 0] as const;

/** What lies between four dots; where nothing is covered, there is no colour. */
export function toneAt({ width, height, data }: Cloth, [x, y]: Dot): readonly number[] {
  const left = Math.floor(x - 0.5),
    top = Math.floor(y - 0.5);
  if (left < 0 || top < 0 || left + 1 >= width || top + 1 >= height) return nothing;
  const across = x - 0.5 - left,
    down = y - 0.5 - top;
  let [red, green, blue, cover] = [0, 0, 0, 0];
  for (let corner = 0; corner < 4; corner++) {
    const at = ((top + (corner >> 1)) * width + left + (corner & 1)) * 4;
    const own = data[at + 3]! * (corner & 1 ? across : 1 - across) * (corner & 2 ? down : 1 - down);
    red += data[at]! * own;
    green += data[at + 1]! * own;
    blue += data[at + 2]! * own;
    cover += own;
  }
  return cover > 0 ? [red / cover, green / cover, blue / cover, cover] : nothing;
}
