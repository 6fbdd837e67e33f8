/*
 * Paints a bed of lotus as thirteen stems that rise from below the foot of the scroll, each ending
 * in a leaf or a flower. Stems go from far to near: later ones are shorter and darker, carry
 * larger leaves, and cover what stands behind. The flowers asked for take the place of leaves and
 * add no stems.
 */
import { css, hex, mix } from "../../renderer/colour";
import { dots, range } from "../../renderer/curves";
import { type Dot, fall, flow, spot } from "../../renderer/paint";
import { brush, type Scroll } from "./scroll";

const pink = hex("#d8667e");

/** Lotus from the foot of the scroll: leaves in wet ink, and flowers above them. */
export function paintLotus(scroll: Scroll, middle: number, size: number, flowers: number) {
  const { random, wide, high } = scroll;
  const reach = Math.min(0.36 * wide, 1.6 * size);
  const count = 13;
  for (const index of range(count)) {
    // What is far stands higher, and is painted first.
    const near = index / (count - 1);
    // Steps of 0.382, wrapped at 1, keep neighbours apart without chance: the first four stems
    // stand at -1, -0.24, 0.53 and -0.71 of the reach.
    const x = middle + reach * (((index * 0.382) % 1) * 2 - 1);
    const top = high - size * (1.25 - 1.05 * near) * random.between(0.85, 1.1);
    const lean = random.between(-0.1, 0.1) * size;
    const stem = dots`${x + lean} ${high + 0.02}, ${x + lean * 0.2} ${(top + high) / 2}, ${x} ${top}`;
    brush(scroll, stem, size * 0.02, { dark: 0.4 + 0.4 * near, press: () => 1 });
    // A flower comes where the rounded-down share of flowers rises. With 3 flowers that is at
    // index 1, 6 and 10; asking for more than 13 still gives 13.
    const isFlower =
      Math.floor((index * flowers) / count + 0.6) !==
      Math.floor(((index + 1) * flowers) / count + 0.6);
    if (isFlower) paintFlower(scroll, [x, top], size * random.between(0.24, 0.3));
    else paintLeaf(scroll, [x, top], size * (0.24 + 0.24 * near), 0.35 + 0.5 * near);
  }
}

function paintLeaf({ pen, random, ink, paper }: Scroll, [x, y]: Dot, size: number, dark: number) {
  const flat = random.between(0.32, 0.5);
  const rim = range(18).map((index): Dot => {
    const turn = (index / 18) * Math.PI * 2;
    const far = size * random.between(0.88, 1.06);
    return [x + Math.cos(turn) * far, y + Math.sin(turn) * far * flat];
  });
  const shape = flow(rim, true);
  pen.save();
  // Keeps the blots of wet ink and the veins inside the leaf, until restore lifts it.
  pen.clip(shape);
  pen.fillStyle = css(mix(paper, ink, dark * 0.55));
  pen.fill(shape);
  for (const _ of range(7)) {
    const [left, high] = [
      x + random.between(-0.9, 0.9) * size,
      y + random.between(-0.9, 0.9) * size * flat,
    ];
    spot(pen, left, high, size * 0.6, size * 0.35, ink, dark * 0.6);
  }
  pen.strokeStyle = css(paper, 0.28);
  pen.lineWidth = size * 0.018;
  for (const [left, high] of rim) {
    pen.beginPath();
    pen.moveTo(x, y);
    pen.quadraticCurveTo((x + left) / 2, (y + high) / 2 - size * 0.04, left, high);
    pen.stroke();
  }
  pen.restore();
}

function paintFlower({ pen, paper, ink, random }: Scroll, [x, y]: Dot, size: number) {
  const lean = random.between(-0.28, 0.28);
  const petal = (turn: number, long: number, broad: number) => {
    pen.save();
    pen.translate(x, y);
    pen.rotate(turn + lean);
    // From here on lengths are parts of the flower's size, the line width of 0.012 too.
    pen.scale(size, size);
    pen.beginPath();
    pen.moveTo(0, 0);
    pen.bezierCurveTo(-broad, -0.25 * long, -broad * 1.1, -0.7 * long, 0, -long);
    pen.bezierCurveTo(broad * 1.1, -0.7 * long, broad, -0.25 * long, 0, 0);
    pen.fillStyle = fall(pen, -long, 0, pink, mix(paper, pink, 0.35), mix(paper, pink, 0.08));
    pen.fill();
    pen.strokeStyle = css(mix(pink, ink, 0.25), 0.55);
    pen.lineWidth = 0.012;
    pen.stroke();
    pen.restore();
  };
  // Back petals come first, then the tallest, then short ones in front that cover the lower part
  // of both.
  for (const turn of [-1.35, 1.35, -1, 1]) petal(turn, random.between(0.85, 1), 0.22);
  for (const turn of [-0.6, 0.6, -0.2, 0.2]) petal(turn, random.between(0.98, 1.12), 0.27);
  for (const turn of [-0.85, 0.85, -0.4, 0.4, 0]) petal(turn, random.between(0.7, 0.84), 0.27);
}
