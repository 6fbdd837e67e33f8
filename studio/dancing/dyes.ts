import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { type Colour, css } from "../renderer/colour";
import { copyOf } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import type { Guise } from "./dancers";
import type { Joints } from "./rig";

/** Skin and clothes of someone on a photo in other colours, with their own light and shade. */
export function dyed(picture: Canvas, joints: Joints, guise: Guise): Canvas {
  const { skin, colours, isBare } = guise;
  if (!skin && !colours) return picture;
  const canvas = copyOf(picture);
  const dye = (operation: GlobalCompositeOperation, colour: string, shape: Canvas) => {
    const layer = copyOf(shape);
    const pen = layer.getContext("2d");
    pen.globalCompositeOperation = "source-in";
    pen.fillStyle = colour;
    pen.fillRect(0, 0, layer.width, layer.height);
    const target = canvas.getContext("2d");
    target.globalCompositeOperation = operation;
    target.drawImage(layer, 0, 0);
  };
  // Only bones will shine there.
  if (isBare) {
    dye("source-atop", "rgba(6,8,14,0.9)", picture);
    return canvas;
  }
  const { neck, waist, size } = joints;
  const cloth = (y: number) => smooth(neck[1] - 0.5 * size, neck[1] + 0.5 * size, y),
    leg = (y: number) => smooth(waist[1] - 0.2 * size, waist[1] + 0.2 * size, y);
  const parts: [Colour | undefined, (isSkin: number, y: number) => number][] = [
    [skin, (isSkin) => isSkin],
    [colours?.main, (isSkin, y) => (1 - isSkin) * cloth(y) * (1 - leg(y))],
    [colours?.second, (isSkin, y) => (1 - isSkin) * leg(y)],
  ];
  for (const [colour, share] of parts) {
    if (!colour) continue;
    const shape = shapeOf(picture, joints, share);
    dye("color", css(colour, 0.9), shape);
    dye("soft-light", css(colour, 0.5), shape);
  }
  return canvas;
}

/** Covers parts of a picture; skin is what has the colour of the cheeks, in light and in shade. */
function shapeOf(
  picture: Canvas,
  { face: [x, y], size }: Joints,
  share: (isSkin: number, y: number) => number,
): Canvas {
  const { width, height, data } = pixelsOf(picture);
  const hueOf = (dot: number): Colour => {
    const [red, green, blue] = [dot & 255, (dot >>> 8) & 255, (dot >>> 16) & 255];
    const sum = red + green + blue + 1;
    return [red / sum, green / sum, blue / sum];
  };
  const cheek = hueOf(data[Math.round(y) * width + Math.round(x + 0.55 * size)]!);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(width, height);
  data.forEach((dot, at) => {
    const hue = hueOf(dot);
    const far = Math.hypot(hue[0] - cheek[0], hue[1] - cheek[1], hue[2] - cheek[2]);
    const isSkin = smooth(0.09, 0.05, far);
    image.data[at * 4 + 3] = (dot >>> 24) * share(isSkin, Math.floor(at / width));
  });
  pen.putImageData(image, 0, 0);
  return canvas;
}
