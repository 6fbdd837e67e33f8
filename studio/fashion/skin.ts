import type { Canvas } from "@napi-rs/canvas";
import { type Body, between } from "../photos/joints";
import { alphaOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { type Colour, fromLight } from "../renderer/colour";
import { blank, copyOf, type Dot, oval, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import type { Covers } from "./undressing";

/** How far around a place its skin is compared, in parts of the picture: what is nearer counts more. */
const reaches = [0.2, 0.06, 0.02];

/** Painted skin takes on the tone of the bare skin beside it, which is in the light of the photo. */
export function likeBareSkin(painted: Canvas, cloth: Canvas, photo: Canvas, seen: Covers): Canvas {
  const { width, height } = seen;
  const changes = changesTo(painted, cloth, photo, seen);
  if (!changes) return painted;
  const canvas = copyOf(painted);
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  const random = createRandom(5);
  for (const [dot, share] of alphaOf(cloth.getContext("2d")).entries()) {
    if (share === 255) continue;
    const grain = 1 + random.between(-0.025, 0.025);
    const column = Math.floor(((dot % canvas.width) * width) / canvas.width),
      row = Math.floor((Math.floor(dot / canvas.width) * height) / canvas.height);
    for (const [part, change] of changes.entries())
      image.data[dot * 4 + part]! *=
        1 + (1 - share / 255) * (grain * change[row * width + column]! - 1);
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** Light falls on the collarbones, and there is shade below them and in the hollow between. */
export function withBones(painted: Canvas, cloth: Canvas, { neck, shoulders, metre }: Body) {
  const pen = blank(painted.width, painted.height);
  pen.filter = `blur(${0.006 * metre}px)`;
  pen.lineCap = "round";
  pen.lineWidth = 0.014 * metre;
  for (const [colour, up] of [
    ["rgba(70, 25, 10, 0.22)", 0],
    ["rgba(255, 232, 212, 0.16)", 0.015 * metre],
  ] as const)
    for (const shoulder of shoulders) {
      const [[fromX, fromY], [x, y], [toX, toY]] = [0.12, 0.45, 0.9].map((part) =>
        between(neck, shoulder, part),
      ) as [Dot, Dot, Dot];
      pen.strokeStyle = colour;
      pen.beginPath();
      pen.moveTo(fromX, fromY - up);
      pen.quadraticCurveTo(x, y - up, toX, toY - 0.035 * metre - up);
      pen.stroke();
    }
  pen.fillStyle = "rgba(70, 25, 10, 0.2)";
  oval(pen, neck[0], neck[1] - 0.008 * metre, 0.011 * metre, 0.014 * metre);
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-out";
  pen.drawImage(cloth, 0, 0);
  const skin = painted.getContext("2d");
  skin.globalCompositeOperation = "source-atop";
  skin.drawImage(pen.canvas, 0, 0);
}

/** How much lighter red, green and blue have to be, for each dot of a small copy. */
function changesTo(painted: Canvas, cloth: Canvas, photo: Canvas, seen: Covers) {
  const { width, height, someone, clothes, hair } = seen;
  const dotsOf = (picture: Picture) => {
    const pen = blank(width, height);
    pen.drawImage(picture, 0, 0, width, height);
    return pen.getImageData(0, 0, width, height).data;
  };
  const [own, real, worn] = [dotsOf(painted), dotsOf(photo), dotsOf(cloth)];
  /** Where skin is both painted and seen. */
  const bare = someone.map((share, dot) => {
    const isSkin = share > 0.9 && clothes[dot]! < 0.15 && hair[dot]! < 0.15;
    return isSkin && own[dot * 4 + 3]! > 200 && worn[dot * 4 + 3]! < 30 ? 1 : 0;
  });
  const sumOf = (values: Float32Array) => values.reduce((sum, value) => sum + value, 0);
  if (sumOf(bare) < 30) return undefined;
  return [0, 1, 2].map((part) => {
    const lightOf = (dots: Uint8ClampedArray) =>
      bare.map((share, dot) => share * (dots[dot * 4 + part]! + 1));
    const [wanted, given] = [lightOf(real), lightOf(own)];
    const change = new Float32Array(bare.length).fill(sumOf(wanted) / sumOf(given));
    for (const reach of reaches) {
      const [high, low, near] = [wanted, given, bare].map((values) =>
        meansOf(values, width, height, Math.round(reach * width)),
      );
      for (const [dot, share] of near!.entries()) {
        if (share === 0) continue;
        change[dot]! += (high![dot]! / low![dot]! - change[dot]!) * Math.min(1, 8 * share);
      }
    }
    return change;
  });
}

/** Bright cloth lends its colour to the arms beside it. Without it they have their own again, where a mask covers them. */
export function withoutGlow(photo: Canvas, arms: Canvas, skin: Colour, cloth: Colour): Canvas {
  const canvas = copyOf(photo);
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  const own = tintOf(skin.map(fromLight)),
    lent = tintOf(cloth.map(fromLight)).map((part, at) => part - own[at]!);
  const strong = lent.reduce((sum, part) => sum + part * part, 0);
  // Cloth as grey as skin lends nothing.
  if (strong < 0.1) return canvas;
  for (const [dot, cover] of alphaOf(arms.getContext("2d")).entries()) {
    if (cover === 0) continue;
    const seen = image.data.subarray(4 * dot, 4 * dot + 3);
    const tint = tintOf(seen);
    const share = lent.reduce((sum, part, at) => sum + part * (tint[at]! - own[at]!), 0) / strong;
    const light = (seen[0]! + seen[1]! + seen[2]!) / 3;
    const part = Math.max(0, Math.min(1, share)) * (cover / 255);
    for (const at of [0, 1, 2]) seen[at]! -= part * lent[at]! * light;
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** How much red, green and blue differ, whatever the light. */
const tintOf = (colour: ArrayLike<number>) => {
  const light = (colour[0]! + colour[1]! + colour[2]!) / 3 || 1;
  return [0, 1, 2].map((part) => colour[part]! / light);
};
