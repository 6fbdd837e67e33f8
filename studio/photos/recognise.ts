import { createCanvas } from "@napi-rs/canvas";
import type { Picture } from "../renderer/paint";
import { hasPerson } from "./hasPerson";
import { thingOn } from "./things";

/** What a photo shows, in words that the studio paints by; nothing where it isn't sure. */
interface Sight {
  subject?: string;
  colour?: string;
}

export function recognise(photo: Picture): Sight {
  if (hasPerson(photo)) return { subject: "人" };
  const subject = thingOn(photo)?.name;
  const colour = colourOf(photo);
  return { ...(subject && { subject }), ...(colour && { colour }) };
}

const colours: [name: string, hue: number][] = [
  ["红色", 0],
  ["橙色", 30],
  ["黄色", 52],
  ["绿色", 120],
  ["蓝色", 215],
  ["紫色", 275],
  ["粉色", 330],
  ["红色", 360],
];

/** The colour in the middle of a photo, if it has a clear one. */
function colourOf(photo: Picture): string | undefined {
  const pen = createCanvas(1, 1).getContext("2d");
  const { width, height } = photo;
  pen.drawImage(photo, width * 0.38, height * 0.38, width * 0.24, height * 0.3, 0, 0, 1, 1);
  const [red = 0, green = 0, blue = 0] = pen.getImageData(0, 0, 1, 1).data;
  const most = Math.max(red, green, blue),
    span = most - Math.min(red, green, blue);
  if (span < 45) return most > 205 ? "白色" : most < 60 ? "黑色" : undefined;
  const sector =
    most === red
      ? (green - blue) / span
      : most === green
        ? 2 + (blue - red) / span
        : 4 + (red - green) / span;
  const hue = (sector * 60 + 360) % 360;
  return colours.reduce((nearest, next) =>
    Math.abs(next[1] - hue) < Math.abs(nearest[1] - hue) ? next : nearest,
  )[0];
}
