import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { alphaOf, frameOf } from "../photos/mask";
import { subjectOn } from "../photos/subject";
import { type Colour, mix, tone } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { roughness } from "../renderer/noise";
import { blank, copyOf, type Dot, type Pen, ramp, redraw } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import type { Tint } from "../words/meanings";
import { cutLater, garmentAlone } from "./cutOut";

/** The longer side at which a table is painted. */
const painted = 1400;

/** The colour of a place on a table: across it and towards whoever looks, 1 being as wide as the photo. */
type Surface = (colour: Colour) => (across: number, near: number) => Colour;

/** Boards that lie across, each from another place of a tree. */
const wood: Surface = (colour) => {
  const random = createRandom(8);
  const grain = roughness(random, { levels: 4, grit: 0.6 }),
    rings = roughness(random, { levels: 2 });
  const boards = Array.from({ length: 64 }, () => [random.next(), random.between(0.82, 1.08)]);
  const wide = 0.24;
  return (across, near) => {
    const at = near / wide;
    const [own = 0, tint = 1] = boards[Math.floor(at) & 63]!;
    const along = across + 40 * own;
    const ring = Math.sin(60 * rings(along * 0.3, near * 6 + 9 * own));
    const fibre = grain(along * 5, near * 130);
    const seam = Math.min(at % 1, 1 - (at % 1)) * wide;
    const light =
      tint * (0.72 + 0.5 * fibre + 0.06 * ring) * (0.35 + 0.65 * smooth(0, 0.004, seam));
    return [colour[0] * light, colour[1] * light ** 1.12, colour[2] * light ** 1.25];
  };
};

/** Thin veins that come and go, more of them where it is cloudy. */
const marble: Surface = (colour) => {
  const random = createRandom(5);
  const bend = roughness(random, { levels: 4, grit: 0.4 }),
    cloud = roughness(random, { levels: 5, grit: 0.6 });
  const vein: Colour = colour[1] < 0.2 ? [0.5, 0.48, 0.45] : [0.3, 0.31, 0.34];
  return (across, near) => {
    const [x, y] = [across + 9, near + 9];
    const veins = [1, 2.3].map((size) => {
      const way = size * (1.1 * x + 0.6 * y + 0.9 * bend(size + 1.6 * x, 1.6 * y));
      return (1 - smooth(0, 0.09, Math.abs((way % 1) - 0.5))) ** 2 / size;
    });
    const strong = smooth(0.35, 0.7, cloud(2 * x, 2 * y));
    const much = 0.5 * strong * Math.min(1, veins[0]! + veins[1]!);
    return mix(colour, vein, much + 0.12 * strong);
  };
};

const pale = tone(0.94, 0.008, 80),
  dark = tone(0.3, 0.01, 260);

/** What tables are made of, by the words that name them. */
const surfaces: readonly (readonly [words: RegExp, surface: Surface, colour: Colour])[] = [
  [/木.?[桌台板纹]|地板/, wood, tone(0.7, 0.075, 62)],
  [/大理石|台面/, marble, pale],
  [/桌/, wood, tone(0.7, 0.075, 62)],
];

/** The table that words name, seen from above; nothing if they name another place. */
export function tableOf(words: string, tint?: Tint): ((size: Canvas) => Canvas) | undefined {
  const found = surfaces.find(([names]) => names.test(words));
  if (!found) return undefined;
  const [, surface, own] = found;
  const colour = tint === "white" ? pale : tint === "black" ? dark : own;
  return (photo) => paintTable(copyOf(photo, painted), surface(colour));
}

/** It lies so far below the eye, in parts of a photo's height, that no end of it is seen. */
const above = 1.3;

function paintTable({ width, height }: Canvas, colourAt: ReturnType<Surface>): Canvas {
  const pen = createCanvas(width, height).getContext("2d");
  redraw(pen.canvas, (data) => {
    for (let y = 0; y < height; y++) {
      const far = (above + 1) / (above + y / height);
      for (let x = 0; x < width; x++) {
        const colour = colourAt((x / width - 0.5) * far, (3 - far) * 1.6);
        const [red, green, blue] = colour.map((part) => 255 * Math.min(1, part) ** (1 / 2.2));
        data.set([red!, green!, blue!, 255], 4 * (y * width + x));
      }
    }
  });
  // The far end lies out of focus and in less light.
  const soft = blank(width, height);
  soft.filter = `blur(${Math.max(width, height) / 220}px)`;
  soft.drawImage(pen.canvas, 0, 0);
  soft.filter = "none";
  soft.globalCompositeOperation = "destination-in";
  soft.fillStyle = ramp(soft, [0, 0], [0, height * 0.6], [0, "#000"], [1, "#0000"]);
  soft.fillRect(0, 0, width, height);
  pen.drawImage(soft.canvas, 0, 0);
  pen.fillStyle = ramp(pen, [0, 0], [0, height], [0, "#0005"], [0.6, "#0000"]);
  pen.fillRect(0, 0, width, height);
  return pen.canvas;
}

/** Goods take no more of a photo than this, so that one sees what they lie on. */
const most = 0.74;

/** The foot of what stands, and the far end of the table behind it, in parts of a photo's height. */
const near = 0.88,
  end = 0.66;

/** A table from the front, before a wall out of focus. */
function fromFront(table: Canvas): Canvas {
  const { width, height } = table;
  const pen = blank(width, height);
  pen.fillStyle = ramp(pen, [0, 0], [0, height * end], [0, "#cfc8bd"], [1, "#b3aa9d"]);
  pen.fillRect(0, 0, width, height);
  pen.filter = `blur(${height / 400}px)`;
  pen.drawImage(table, -0.02 * width, height * end, 1.04 * width, 1.02 * height * (1 - end));
  return pen.canvas;
}

/** Whether goods have a foot that is wide for their size: they stand on it, and were seen from the front. */
function hasFoot(cover: Uint8Array, width: number): boolean {
  const { left, right, top, foot } = frameOf(cover, width, 99);
  const sole = frameOf(cover.subarray(width * Math.round(foot - 0.04 * (foot - top))), width, 99);
  return sole.right - sole.left > 0.4 * Math.sqrt((right - left) * (foot - top));
}

/** Puts goods on a table, with the shade where they touch it. */
export function layOn(photo: Canvas, paint: (size: Canvas) => Canvas): () => void {
  const garment = garmentAlone(photo);
  const cut = garment
    ? () => garment
    : cutLater(photo, subjectOn, "照片里没有找到清晰的主体，换不了背景");
  return () => {
    const { width, height } = photo;
    const picture = cut();
    const cover = alphaOf(picture.getContext("2d"));
    const { left, right, top, foot } = frameOf(cover, width, 99);
    const rim = 0.005 * width;
    const isFree = Math.min(left, top, width - right) > rim,
      isWhole = isFree && height - foot > rim;
    const size = isWhole
      ? Math.min(1, (most * width) / (right - left), (most * height) / (foot - top))
      : 1;
    const isStanding = isFree && !garment && hasFoot(cover, width);
    const level = isStanding
      ? near * height - size * foot
      : 0.47 * height - (size * (top + foot)) / 2;
    const [x, y] = isWhole ? [width / 2 - (size * (left + right)) / 2, level] : [0, 0];
    const goods = blank(width, height);
    goods.drawImage(picture, x, y, width * size, height * size);
    const pen = photo.getContext("2d");
    const table = paint(photo);
    pen.drawImage(isStanding ? fromFront(table) : table, 0, 0, width, height);
    const unit = size * Math.min(right - left, foot - top);
    castShade(pen, goods.canvas, [y + size * top, y + size * foot], unit);
    pen.drawImage(goods.canvas, 0, 0);
  };
}

/** The shade of goods that reach from there to there. What stands up touches the table with its foot only. */
function castShade(pen: Pen, goods: Canvas, [top, foot]: Dot, unit: number) {
  const shade = copyOf(goods).getContext("2d");
  shade.globalCompositeOperation = "source-in";
  shade.fillStyle = ramp(shade, [0, top], [0, foot], [0.1, "#1a100800"], [0.6, "#1a1008"]);
  shade.fillRect(0, 0, goods.width, goods.height);
  for (const [down, soft, alpha] of [
    [0.07, 0.06, 0.5],
    [0.02, 0.014, 0.6],
  ] as const) {
    pen.globalAlpha = alpha;
    pen.filter = `blur(${soft * unit}px)`;
    pen.drawImage(shade.canvas, 0, down * unit);
  }
  pen.globalAlpha = 1;
  pen.filter = "none";
}
