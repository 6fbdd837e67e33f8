import type { Canvas } from "@napi-rs/canvas";
import { Impossible } from "../../refusal";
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

/** Fine patterns need so many dots of a photo for a centimetre, or they become blots on whoever wears them. */
const fewest = 3.6;

/** From here on dots differ so much from their neighbours that the pattern is a fine one. */
const fine = 15;

export function demandSharp(cloth: Cloth, centimetre: number) {
  if (centimetre < fewest && detailOn(cloth) > fine)
    throw new Impossible(
      "服装照片太小，细密的花纹穿上后会模糊，请上传手机拍的原图，并让服装占满画面",
    );
}

/** How much dots differ from the two beside them, on the whole. */
function detailOn({ width, data }: Cloth): number {
  let [sum, many] = [0, 0];
  for (let at = 4; at < data.length - 4; at += 4) {
    if (at % (4 * width) === 0 || data[at - 1]! < 250 || data[at + 3]! < 250 || data[at + 7]! < 250)
      continue;
    for (const part of [at, at + 1, at + 2])
      sum += Math.abs(data[part - 4]! + data[part + 4]! - 2 * data[part]!) / 3;
    many++;
  }
  return sum / (many || 1);
}
