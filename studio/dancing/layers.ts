import type { Canvas } from "@napi-rs/canvas";
import { blank, type Dot } from "../renderer/paint";
import { type Pixels, pixelsOf } from "../renderer/pixels";
import { drawNet, type Net } from "./net";

/** The side of the squares in which a picture is bent. */
const SIDE = 14;

/** Where some dots of a picture are at a moment. */
type Move<Now extends readonly unknown[]> = (...now: Now) => Dot[];

/** A picture that is drawn bent. `place` tells where on the target a dot of the picture is. */
export function createLayer<Now extends readonly unknown[]>(
  picture: Pixels,
  bind: (dots: readonly Dot[]) => Move<Now>,
) {
  const net = netOver(picture);
  const { columns } = net;
  const corners = [
    ...new Set(net.squares.flatMap((at) => [at, at + 1, at + columns, at + columns + 1])),
  ];
  const move = bind(
    corners.map((node): Dot => [(node % columns) * SIDE, Math.floor(node / columns) * SIDE]),
  );
  const places = new Float32Array(columns * (Math.ceil(picture.height / SIDE) + 1) * 2);
  return (target: Pixels, place: (dot: Dot) => Dot, ...now: Now) => {
    for (const [at, dot] of move(...now).entries()) places.set(place(dot), 2 * corners[at]!);
    drawNet(target, picture, net, places);
  };
}

/** The squares of a picture in which anything is seen. */
function netOver({ width, data }: Pixels): Net {
  const columns = Math.ceil(width / SIDE) + 1;
  const isSeen = new Set<number>();
  for (let dot = 0; dot < data.length; dot++) {
    if (data[dot]! >>> 24 === 0) continue;
    const [x, y] = [dot % width, Math.floor(dot / width)];
    isSeen.add(Math.floor(y / SIDE) * columns + Math.floor(x / SIDE));
  }
  return { columns, side: SIDE, squares: [...isSeen] };
}

/** A picture with its cover in each colour, so that what isn't seen doesn't shine into its neighbours. */
export function layerOf(picture: Canvas): Pixels {
  const { width, height, data } = pixelsOf(picture);
  return { width, height, data: data.map((dot) => shade(dot, (dot >>> 24) / 255)) };
}

function shade(dot: number, by: number): number {
  if (by === 1) return dot;
  const part = (shift: number) => Math.min(255, ((dot >>> shift) & 255) * by) << shift;
  return (dot & 0xff000000) | part(16) | part(8) | part(0);
}

/** Draws a layer over a canvas. */
export function drawLayer(canvas: Canvas, draw: (target: Pixels) => void) {
  const { width, height } = canvas;
  const data = new Uint32Array(width * height);
  draw({ width, height, data });
  const pen = blank(width, height);
  const image = pen.createImageData(width, height);
  const dots = new Uint32Array(image.data.buffer);
  data.forEach((dot, at) => {
    if (dot !== 0) dots[at] = shade(dot, 255 / (dot >>> 24 || 1));
  });
  pen.putImageData(image, 0, 0);
  canvas.getContext("2d").drawImage(pen.canvas, 0, 0);
}
