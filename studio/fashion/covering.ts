import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { arm, leg } from "../figures/limbs";
import type { Light } from "../renderer/camera";
import { type Colour, scale } from "../renderer/colour";
import { copyOf } from "../renderer/paint";
import { render } from "../renderer/render";
import type { Part } from "../renderer/sculpt";
import type { Piece } from "./piece";
import { likeBareSkin, withBones } from "./skin";
import type { Stance } from "./stance";
import type { Covers } from "./undressing";
import type { Wearer } from "./wearer";
import { wear } from "./wearing";

/** Puts clothes on someone; painted skin shows only where there were old ones. */
export function coverWith(
  pieces: readonly Piece[],
  { photo, cover, body }: Wearer,
  seen: Covers,
  { camera, form: shape }: Stance,
  old: Canvas,
): Canvas {
  const { width, height } = photo;
  // The skin was seen in the light of the photo, and is lit again.
  const form = { ...shape, colour: scale(seen.skin, 1.6 / seen.light) };
  const material = { colour: form.colour, soft: 0.8 };
  const legs = pieces.some(({ kind }) => kind !== "top") ? form.legs : [];
  const skin: Part[] = [
    ...form.arms.map((limb) => ({ sheet: arm(limb, form.build.arms), material })),
    ...legs.map((limb) => ({ sheet: leg(limb, form.build.legs, 0), material })),
  ];
  const cloth = wear(form, pieces);
  const draw = (light: Light, parts: readonly Part[]) =>
    render(width, height, camera, light, parts);
  const mask = brightness(
    draw(dark, [...skin.map((part) => lit(part, 0)), ...cloth.map((part) => lit(part, 1))]),
  );
  const painted = draw(lightOf(seen.light), [...skin, ...cloth]);
  const clothes = likeBareSkin(painted, mask, photo, seen);
  withBones(clothes, mask, body);
  mask.getContext("2d").drawImage(within(old, cover), 0, 0);
  return within(clothes, mask);
}

/** A mask that covers as much as a picture is bright. */
function brightness(picture: Canvas): Canvas {
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, picture.width, picture.height);
  for (let at = 0; at < image.data.length; at += 4) image.data[at + 3]! *= image.data[at]! / 255;
  pen.putImageData(image, 0, 0);
  return picture;
}

/** A picture as far as a mask covers it. */
export function within(picture: Canvas, mask: Canvas): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(mask, 0, 0);
  return canvas;
}

/** A mask that goes a little farther. */
export function thickened(mask: Canvas, by: number): Canvas {
  const canvas = createCanvas(mask.width, mask.height);
  const pen = canvas.getContext("2d");
  pen.filter = `blur(${by}px)`;
  for (let layer = 0; layer < 5; layer++) pen.drawImage(mask, 0, 0);
  return canvas;
}

const none: Colour = [0, 0, 0];
const dark: Light = {
  key: [0, 0, 1],
  keyColour: none,
  sky: none,
  ground: none,
  rim: [0, 0, -1],
  rimColour: none,
};

/** Shines by itself where there is cloth; a neckline doesn't. */
function lit({ material: { texture }, ...part }: Part, share: 0 | 1): Part {
  const data = texture?.data.map((value, at) => (at % 4 === 3 ? value : 255));
  const colour = texture || share === 0 ? none : ([1, 1, 1] as const);
  const material = { colour, glow: 4, ...(texture && data && { texture: { ...texture, data } }) };
  return { ...part, material };
}

/** It shows clothes as they are, as bright as their wearer is. */
function lightOf(level: number): Light {
  const part = (share: number): Colour => [share * level, share * level, share * level];
  const key = [-0.35, -0.45, 0.8] as const;
  return { ...dark, key, keyColour: part(0.6), sky: part(0.5), ground: part(0.36) };
}
