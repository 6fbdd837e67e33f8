import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { marksOn } from "../photos/marks";
import { canvasOf, extended, masked, sharesOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { type Face, sizeOf } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { range, smooth, steps } from "../renderer/curves";
import { blank, type Dot, redraw } from "../renderer/paint";
import { dotAt, luma, partsOf, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { facesOn, placeOn } from "./faces";
import type { Cover } from "./regions";

/** So much hair hangs below a mouth at least where curls are seen, in squares of the way from there to the eyes. */
const loose = 0.8;

/** Waves from the height of the eyes down, which grow towards the ends. */
export function curl(photo: Canvas, hair: Cover): () => void {
  const { width } = photo;
  for (const face of facesOn(photo)) {
    const [size, end] = [sizeOf(face), face.mouth[1]];
    const hanging = hair.filter((share, dot) => share > 0.5 && Math.floor(dot / width) > end);
    if (hanging.length < loose * size ** 2)
      throw new Impossible("照片里的头发太短或扎起来了，烫卷看不出来，可以“加刘海”或染色");
  }
  return () => wave(photo, hair);
}

function wave(photo: Canvas, hair: Cover) {
  const { width, height } = photo;
  const pixels = pixelsOf(photo);
  redraw(photo, ({ buffer }) => {
    const data = new Uint32Array(buffer);
    for (const face of facesOn(photo)) {
      const size = sizeOf(face);
      const near = meansOf(
        hair.map((share) => (share > 0.3 ? 1 : 0)),
        width,
        height,
        Math.round(0.14 * size),
      );
      for (const [dot, share] of near.entries()) {
        if (share < 0.02) continue;
        const [x, y] = [dot % width, Math.floor(dot / width)];
        const [across, down] = [(x - face.eyes[0]) / size, (y - face.eyes[1]) / size];
        if (Math.abs(across) > 4) continue;
        const much = 0.17 * size * smooth(0.1, 0.75, share) * smooth(0, 1.8, down);
        // Strands that lie beside each other don't bend at one height.
        const turn =
          6.6 * down + 2.2 * Math.sin(1.7 * across) + 1.2 * Math.sin(1.1 * down + 2 * across);
        const [fromX, fromY] = [
          x + much * Math.sin(turn),
          y + 0.35 * much * Math.cos(0.9 * turn + 1),
        ];
        // Faces and earrings stay as they are.
        const isHead = Math.abs(across) < 1.5 && down < 2.6;
        const from = Math.round(fromY) * width + Math.round(fromX);
        if (!isHead || (hair[dot]! > 0.3 && hair[from]! > 0.3))
          data[dot] = dotAt(pixels, fromX, fromY);
      }
    }
  });
}

/** Hair over the forehead, strand by strand, in the colours that it has above. */
export function addFringe(photo: Canvas, hair: Cover) {
  const pen = photo.getContext("2d");
  for (const face of facesOn(photo)) {
    const size = sizeOf(face);
    const layer = blank(photo.width, photo.height);
    layer.lineCap = "round";
    const colours = coloursAbove(photo, face, hair);
    const random = createRandom(5);
    const rootAt = hairlineOn(photo, face, hair);
    for (const _ of range(900)) drawStrand(layer, face, colours, rootAt, random);
    // Beside a turned face there is nothing for it to lie on.
    const outline = outlineOn(photo);
    const fringe = outline ? masked(layer.canvas, outline) : layer.canvas;
    pen.save();
    pen.shadowColor = "rgba(30,10,0,0.5)";
    pen.shadowBlur = 0.12 * size;
    pen.shadowOffsetY = 0.05 * size;
    pen.filter = `blur(${Math.max(0.4, 0.004 * size)}px)`;
    pen.drawImage(fringe, 0, 0);
    pen.restore();
  }
}

/** The colours of the hair around a forehead, the darkest first. */
function coloursAbove(photo: Canvas, face: Face, hair: Cover): readonly number[] {
  const { data, width } = pixelsOf(photo);
  const [x, y] = placeOn(face, 0, -0.9);
  const reach = 1.3 * sizeOf(face);
  const isNear = (dot: number) =>
    hair[dot]! > 0.95 && Math.hypot((dot % width) - x, Math.floor(dot / width) - y) < reach;
  const colours = [...data].filter((_, dot) => dot % 7 === 0 && isNear(dot));
  return colours.sort((one, other) => luma(one) - luma(other));
}

/** How high above the eyes hair begins, so far aside. */
function hairlineOn(photo: Canvas, face: Face, hair: Cover): (aside: number) => number {
  const heights = range(21).map((step) => {
    const aside = step / 20 - 0.5;
    const isHair = (height: number) => {
      const [x, y] = placeOn(face, aside, height);
      return hair[Math.round(y) * photo.width + Math.round(x)]! > 0.5;
    };
    return steps(0.7, 2.2, 0.05).find((up) => isHair(-up)) ?? 1.15;
  });
  return (aside) => -0.05 - heights[Math.round(20 * (aside + 0.5))]!;
}

type Random = ReturnType<typeof createRandom>;

/** From the hairline to the brows, thinner towards its end; it shines where it bends. */
function drawStrand(
  pen: ReturnType<typeof blank>,
  face: Face,
  colours: readonly number[],
  rootAt: (aside: number) => number,
  random: Random,
) {
  const size = sizeOf(face);
  const aside = random.between(-1, 1);
  const root = placeOn(face, 0.5 * aside, rootAt(0.5 * aside) + random.between(-0.06, 0.05));
  const bend = placeOn(face, 0.82 * aside + random.between(-0.02, 0.02), -0.72);
  const low = -0.26 + 0.26 * Math.abs(aside) ** 2.2 + random.between(-0.14, 0.04);
  const end = placeOn(face, 0.98 * aside + random.between(-0.05, 0.05), low);
  const at = (part: number): Dot => {
    const [one, two, three] = [(1 - part) ** 2, 2 * part * (1 - part), part ** 2];
    return [
      one * root[0] + two * bend[0] + three * end[0],
      one * root[1] + two * bend[1] + three * end[1],
    ];
  };
  const light = 0.15 + 0.45 * random.next();
  const count = 14;
  for (const step of range(count)) {
    const part = step / count;
    const shine = Math.min(0.97, light + 0.35 * Math.exp(-(((part - 0.45) / 0.18) ** 2)));
    const [red, green, blue] = partsOf(colours[Math.floor(shine * (colours.length - 1))] ?? 0);
    pen.strokeStyle = `rgba(${red},${green},${blue},${0.55 * (1 - 0.5 * part ** 4)})`;
    pen.lineWidth = 0.028 * size * (1 - 0.75 * part ** 3);
    pen.beginPath();
    pen.moveTo(...at(part));
    pen.lineTo(...at((step + 1.2) / count));
    pen.stroke();
  }
}

/** So far below a chin are the shoulders, by the way from eyes to mouth. */
const shoulders = 1;
/** Behind more hair than this nobody knows how clothes and shoulders go on, in squares of that way. */
const hidden = 0.9;

/** Cuts hair off at the shoulders, and shows what was behind it. */
export function cutShort(photo: Canvas, hair: Cover): () => Canvas {
  const { width } = photo;
  const [face] = facesOn(photo);
  const size = sizeOf(face!);
  const end = marksOn(photo, face!).heights[3]![1] + shoulders * size;
  const gone = hair.map((share, dot) => {
    const x = (dot % width) / size;
    const edge = end + 0.12 * size * Math.sin(9 * x) * Math.sin(23 * x);
    return share > 0.04 && Math.floor(dot / width) > edge ? 1 : 0;
  });
  const much = gone.reduce((sum, share) => sum + share, 0) / size ** 2;
  if (much < 0.05)
    throw new Impossible("照片里的头发已经不过肩了，更短的还剪不了，可以“烫卷”或“加刘海”");
  if (much > hidden)
    throw new Impossible("长发挡住了衣服和肩膀，剪短后补不出来，可以“烫卷”、“加刘海”或染色");
  const gaps = extended(canvasOf(gone, photo), [0.05 * size], 1).canvas;
  return () => fill(photo, gaps, costsBeside(photo, hair, face!));
}

/** Neither hair nor a face goes on where hair was, and what is near goes on rather than what is far. */
const costsBeside = (photo: Canvas, hair: Cover, face: Face) => (longest: number) => {
  const scale = longest / Math.max(photo.width, photo.height);
  const small = createCanvas(Math.round(photo.width * scale), Math.round(photo.height * scale));
  const taken = sharesOf(canvasOf(hair, photo), small);
  const [faceX, faceY] = placeOn(face, 0, 0.5).map((place) => place * scale) as [number, number];
  const reach = 1.6 * sizeOf(face) * scale;
  return (x: number, y: number, fromX: number, fromY: number) => {
    const isTaken =
      taken[fromY * small.width + fromX]! > 0.1 || Math.hypot(fromX - faceX, fromY - faceY) < reach;
    const [across, down] = [(x - fromX) / longest, (y - fromY) / longest];
    return 147 * 60 ** 2 * (2 * across ** 2 + down ** 2) + (isTaken ? 1e7 : 0);
  };
};
