import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { meansOf } from "../photos/means";
import { copyOf } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import type { Expansion } from "./expand";

/** The longer side at which it is found how deep the sky and the floor are. */
const rough = 200;
/** So much of a photo along its upper and its lower edge shows what goes on there. */
const rim = 0.1;
/** A strip is drawn out so much at most; farther away it comes again. */
const most = 1.8;

/** Goes on with what lies along the edges, as if there were mirrors; `subject` covers whoever must not be there twice. */
export function mirror(photo: Canvas, place: Expansion, subject: Canvas | undefined): Canvas {
  const ground = pixelsOf(subject ? fill(photo, around(subject, photo)) : photo);
  const small = copyOf(photo, rough);
  const { width, height } = photo;
  const [right, foot] = [place.width - place.left - width, place.height - place.top - height];
  const columns = mirrored(width, place.left, right, width, width),
    rows = mirrored(
      height,
      place.top,
      foot,
      height * depthOf(small, false),
      height * depthOf(small, true),
    );
  const canvas = createCanvas(place.width, place.height);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(place.width, place.height);
  const to = new Uint32Array(image.data.buffer);
  let dot = 0;
  for (const row of rows)
    for (const column of columns) to[dot++] = ground.data[row * width + column]!;
  pen.putImageData(image, 0, 0);
  pen.drawImage(photo, place.left, place.top);
  return canvas;
}

/** Which line of a photo is seen at each line of a larger one: before it, on it and after it. */
function mirrored(size: number, before: number, after: number, first: number, last: number) {
  const into = (beyond: number, room: number, depth: number) => {
    const drawn = 1 - 1 / Math.min(most, Math.max(1, room / depth));
    const way = beyond * (1 - (drawn * beyond) / room);
    return Math.floor(Math.min(depth - 1, depth - Math.abs((way % (2 * depth)) - depth)));
  };
  return Array.from({ length: before + size + after }, (_, at) => {
    const line = at - before;
    if (line < 0) return into(-line - 1, before, first);
    return line < size ? line : size - 1 - into(line - size, after, last);
  });
}

/** How far what lies along the upper or the lower edge goes into a photo, before something of other colours begins. */
function depthOf(small: Canvas, isFoot: boolean): number {
  const { data, width, height } = pixelsOf(small);
  const shadeAt = (x: number, y: number) =>
    (data[(isFoot ? height - 1 - y : y) * width + x]! >>> 4) & 0x0f0f0f;
  const usual = new Set<number>();
  for (let y = 0; y < rim * height; y++) for (let x = 0; x < width; x++) usual.add(shadeAt(x, y));
  const isOther = Float32Array.from(data, (_, dot) =>
    usual.has(shadeAt(dot % width, Math.floor(dot / width))) ? 0 : 1,
  );
  const others = meansOf(isOther, width, height, 3);
  const first = others.findIndex((share) => share > 0.35);
  return first < 0 ? 1 : Math.max(rim, Math.floor(first / width) / height - 0.03);
}

/** Covers someone with their edge and their shade. */
function around(subject: Canvas, { width, height }: Canvas): Canvas {
  const gaps = createCanvas(width, height);
  const pen = gaps.getContext("2d");
  const room = Math.max(width, height) / 70;
  for (let turn = 0; turn < 2 * Math.PI; turn += Math.PI / 8)
    pen.drawImage(subject, room * Math.cos(turn), room * Math.sin(turn), width, height);
  return gaps;
}
