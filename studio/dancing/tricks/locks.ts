import { alphaOf } from "../../photos/mask";
import { type Colour, css, hex, mix, scale, white } from "../../renderer/colour";
import { range, smooth } from "../../renderer/curves";
import { blank, type Dot, disc, fall, meanOf, type Pen } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { colourAt } from "../cheeks";
import { nodding } from "../faces";
import type { Scene } from "../scene";
import { glare, pieces, stamp } from "./pieces";
import type { Trick } from "./trick";

/** How far a head with its hair reaches from between the eyes, to each side, from the left over the crown. */
function outlineOf({ width, height, cut, head }: Scene): (way: number) => number {
  const cover = alphaOf(cut().getContext("2d"));
  const [x, y] = head.at(0, -1);
  const far = range(25).map((step) => {
    const way = head.lean - Math.PI + (step / 24) * Math.PI;
    for (let reach = 1.1; reach < 2.3; reach += 0.05) {
      const column = Math.round(x + reach * head.unit * Math.cos(way)),
        row = Math.round(y + reach * head.unit * Math.sin(way));
      const isOutside = column < 0 || row < 0 || column >= width || row >= height;
      if (isOutside || cover[row * width + column]! < 128) return reach;
    }
    return 1.6;
  });
  return (way) => {
    const at = Math.round(Math.min(24, Math.max(0, way * 24)));
    const near = far.slice(Math.max(0, at - 3), at + 4);
    return near.reduce((sum, reach) => sum + reach, 0) / near.length;
  };
}

/** Under a hat and on a bald head hair is as most people have it. */
const usual = hex("#3a261c");

/** The colour of the hair: that of what covers the top of the head, without its shine. */
function hairOf(scene: Scene, outline: (way: number) => number): Colour {
  const { head, photo } = scene;
  const size = 0.16 * head.unit;
  const seen = [0.3, 0.4, 0.5, 0.6, 0.7].map((way) => {
    const far = 0.84 * outline(way);
    const [x, y] = head.at(-far * Math.cos(way * Math.PI), -1 - far * Math.sin(way * Math.PI));
    return meanOf(photo, Math.max(0, x - size / 2), Math.max(0, y - size / 2), size, size);
  });
  const lightOf = ([red, green, blue]: Colour) => red + green + blue;
  const [, , hair = white] = seen.sort((one, other) => lightOf(one) - lightOf(other));
  const grey = lightOf(hair) / 3;
  const brow = colourAt(scene, 0, -1.6);
  const isBald = grey > 0.04 && brow.every((part, at) => Math.abs(part / hair[at]! - 1) < 0.5);
  const isCloth =
    grey > 0.02 && (hair[2] > 1.25 * hair[0] || (grey > 0.25 && hair[2] < 0.23 * hair[0]));
  if (head.marks && (isBald || isCloth)) return usual;
  const [red, green, blue] = hair.map((part) => Math.max(0.004, grey + 1.12 * (part - grey)));
  return [red!, green!, blue!];
}

/** Small round locks of hair, each of many hairs. */
function curlsOf(colour: Colour) {
  const random = createRandom(5);
  return range(10).map(() => {
    const pen = blank(96, 96);
    pen.lineCap = "round";
    const turns = random.between(1.1, 1.7),
      start = random.between(0, 6);
    pen.fillStyle = css(scale(colour, 0.3), 0.92);
    disc(pen, 48, 48, 37);
    for (const hair of range(46)) {
      const place = hair / 45;
      const shade = 0.35 + 1.2 * Math.sin(place * Math.PI) ** 2 * random.between(0.45, 1);
      pen.strokeStyle = css(mix(scale(colour, shade), white, shade > 1.3 ? 0.02 : 0), 0.9);
      pen.lineWidth = 1.3;
      pen.beginPath();
      for (const step of range(28)) {
        const at = step / 27,
          way = start + at * turns * 2 * Math.PI;
        const far = (40 - 15 * place) * (1 - 0.72 * at);
        pen.lineTo(48 + far * Math.cos(way), 48 + far * Math.sin(way));
      }
      pen.stroke();
    }
    return pen.canvas;
  });
}

/** Something grows on a head, behind it and before it; whoever has it smiles. */
function worn(scene: Scene, pen: Pen, beat: number, draw: (isFront: boolean) => void) {
  const bearing = nodding(beat);
  const joy = smooth(4, 5.5, beat);
  const mien = { bearing, mouth: { open: 0.25 * joy, wide: 0.9 * joy } };
  pen.drawImage(scene.alive(beat, mien), 0, 0);
  scene.wear(pen, bearing, () => draw(false));
  pen.drawImage(scene.figure(beat, mien), 0, 0);
  scene.wear(pen, bearing, () => draw(true));
}

/** Where each lock is on a head: its way from the left over the crown, and how far it is from the eyes. */
const woolOn = (outline: (way: number) => number) =>
  pieces(1100, 17).map((piece, index) => {
    const isFront = index > 350;
    const way = -0.2 + 1.4 * piece.x;
    const edge = outline(way),
      // Those in front leave the face free.
      face = 0.95 - 0.05 * Math.sin(way * Math.PI);
    const far = isFront
      ? face + (edge + 0.28 - face) * Math.sqrt(piece.y)
      : edge * 0.8 + (0.62 + 0.1 * Math.sin(way * 9)) * piece.y;
    return { ...piece, isFront, way, far };
  });

/** Thick curls spring out all around a head, like the wool of a sheep. */
export const curls: Trick = (scene) => {
  const { unit, at, lean } = scene.head;
  const outline = outlineOf(scene);
  const locks = curlsOf(hairOf(scene, outline));
  const wool = woolOn(outline);
  const [x, y] = at(0, -1);
  const draw = (pen: Pen, beat: number, isFront: boolean) => {
    for (const [index, lock] of wool.entries()) {
      const from = 1.6 + 3.4 * Math.abs(lock.way - 0.5) + 1.2 * lock.start;
      const grown = smooth(from, from + 0.9, beat);
      if (lock.isFront !== isFront || grown === 0) continue;
      const bounce = 0.05 * Math.sin(beat * Math.PI * 2 + lock.start * 6);
      const spring = grown * (1 + 0.35 * Math.sin(grown * Math.PI) + bounce);
      const far = lock.far * unit * (0.82 + 0.18 * spring),
        angle = lean + (lock.way - 1) * Math.PI;
      const size = 0.5 * unit * lock.size * spring;
      const [left, top] = [
        x + far * Math.cos(angle) - size / 2,
        y + far * Math.sin(angle) - size / 2,
      ];
      pen.drawImage(locks[index % locks.length]!, left, top, size, size);
    }
  };
  return (pen, beat) => {
    worn(scene, pen, beat, (isFront) => draw(pen, beat, isFront));
    const { width, height, span } = scene;
    for (const { x, size, start } of pieces(5, 8)) {
      const way = 1.15 - 1.3 * ((beat * 0.12 + start) % 1),
        hop = 0.12 * Math.abs(Math.sin(beat * 3 + x * 9));
      const alpha = smooth(4, 5.5, beat);
      stamp(pen, "🐑", [way * width, (0.95 - hop) * height], 0.2 * span * size, { alpha });
    }
  };
};

/** A hair of a long mane: its side, how long it gets, and its shade. */
const manes = range(2200).map((index) => {
  const random = createRandom(index + 9);
  const [long, shade, start] = [random.between(3, 4.4), random.next(), random.next()];
  return { side: index % 2, long, shade, start, isFront: index > 900 };
});

/** Long hair grows from the crown over the sides of a head, falls down, and plays in the wind. */
export const longHair: Trick = (scene) => {
  const { unit, at } = scene.head;
  const outline = outlineOf(scene);
  const hair = hairOf(scene, outline);
  const sides = [outline(0), outline(1)].map((edge) => Math.min(1.5, edge));
  const draw = (pen: Pen, beat: number, isFront: boolean) => {
    const grown = smooth(1.4, 6.5, beat);
    const wind = smooth(6, 7.5, beat) * smooth(11.8, 10, beat);
    const tones = tonesOf(pen, hair, at(0, -2.4)[1], at(0, 4.3)[1]);
    pen.lineCap = "round";
    pen.lineWidth = unit * 0.022;
    for (const { side, long, shade, start, isFront: front } of manes) {
      // They come one by one, and grow.
      if (front !== isFront || start * 0.3 >= grown) continue;
      const way = side ? 1 : -1;
      const far = isFront ? 0.82 + 0.2 * start : 0.5 + 0.5 * start;
      const high = -1 - (isFront ? 0.66 + 0.36 * start : far) * outline(0.5),
        out = way * far * sides[side]!;
      const [x, y] = at(out, -0.8);
      const gust = wind * (0.5 + 0.25 * Math.sin(beat * 5 + start * 4));
      const sway = 0.1 * Math.sin(beat * 1.6 + shade * 4 + start) + gust;
      const down = Math.max(0.1, long * grown - 0.4 * wind) * unit;
      pen.strokeStyle = tones[Math.floor(shade * tones.length)]!;
      pen.beginPath();
      pen.moveTo(...at(0.02 * way, high));
      pen.quadraticCurveTo(...at(0.97 * out, high), x, y);
      pen.bezierCurveTo(
        x + 0.02 * way * unit,
        y + 0.25 * down,
        x + (0.1 * way + 0.4 * sway) * unit,
        y + 0.6 * down,
        x + ((0.5 * shade - 0.15) * way + 1.3 * sway) * unit,
        y + down,
      );
      pen.stroke();
    }
  };
  return (pen, beat) => {
    worn(scene, pen, beat, (isFront) => draw(pen, beat, isFront));
    for (const { x, y, start, size } of pieces(18, 6)) {
      const shine = smooth(5, 6.5, beat) * Math.max(0, Math.sin(beat * 2 + start * 6.3));
      const dot: Dot = [x * scene.width, y * scene.height];
      glare(pen, dot, 0.05 * scene.width * size, shine, "255,236,190");
    }
  };
};

/** Shades of a colour from the crown down; light lies on them as a band around the head. */
const tonesOf = (pen: Pen, hair: Colour, top: number, low: number) =>
  range(7).map((tone) => {
    const dark = css(scale(hair, 0.25 + 0.1 * tone)),
      usual = css(scale(hair, 0.45 + 0.12 * tone)),
      bright = css(mix(scale(hair, 0.7 + 0.3 * tone), white, 0.006 * tone));
    return fall(pen, top, low, dark, bright, usual, usual, dark, usual, css(hair, 0));
  });
