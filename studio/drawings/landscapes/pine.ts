/*
 * Paints a pine from back to front: the boughs on the side it leans away from, the trunk, the
 * boughs on the side it leans to, and the crown. One curve through the stem's dots says where
 * boughs leave the trunk and where the crown sits, so a change to those dots moves the whole tree.
 * The trunk and the boughs are strokes of the shared brush, while needles are thin lines drawn
 * straight with the pen.
 */
import { css, mix } from "../../renderer/colour";
import { range, vecs } from "../../renderer/curves";
import { type Dot, spot } from "../../renderer/paint";
import { beside, brush, type Scroll, wayThrough } from "./scroll";

/** An old pine that leans to one side: -1 for the left, 1 for the right. */
export function paintPine(scroll: Scroll, [x, y]: Dot, tall: number, side: number) {
  const { random } = scroll;
  const bend = random.between(0.08, 0.2);
  // Multiplying by side mirrors the whole stem. The third dot swings back before the stem leans
  // out: with tall 1 and a bend of 0.1 the offsets are 0.11, 0.07, 0.2, 0.36 and 0.32.
  const stem: Dot[] = [
    [x, y],
    [x + side * tall * bend * 1.1, y - tall * 0.2],
    [x + side * tall * bend * 0.7, y - tall * 0.4],
    [x + side * tall * (bend + 0.1), y - tall * 0.6],
    [x + side * tall * (bend + 0.26), y - tall * 0.76],
    [x + side * tall * (bend + 0.22), y - tall * 0.93],
  ];
  const way = wayThrough(stem);
  const broad = tall * 0.075;
  const boughs = range(9).map((index): Bough => {
    const part = 0.34 + index * 0.075;
    // It reaches out to the side that it leans to.
    const to = index % 2 === 0 ? side : -side;
    // Boughs get shorter with height: for tall 1, before the random factor, the lowest is 0.6 *
    // 0.86 = 0.52 long and the highest 0.6 * 0.26 = 0.16.
    const long = tall * (to === side ? 0.6 : 0.36) * (1.2 - part) * random.between(0.8, 1.2);
    return { from: way(part), to, long, broad: broad * (1.1 - part) * 0.6 };
  });
  for (const bough of boughs.filter(({ to }) => to !== side)) paintBough(scroll, bough);
  paintTrunk(scroll, stem, broad);
  for (const bough of boughs.filter(({ to }) => to === side)) paintBough(scroll, bough);
  const [top, high] = way(1);
  for (const [away, low, size] of vecs`-0.07 0.05 0.1, 0.08 0.04 0.1, 0 0 0.1`)
    paintNeedles(scroll, [top + away * tall, high + low * tall], tall * size);
}

/** Bark is drawn along the trunk first, in dry strokes that gather on its shaded side, and then in scales. */
function paintTrunk(scroll: Scroll, stem: readonly Dot[], broad: number) {
  const { paper, random, pen, ink } = scroll;
  // The breadth falls from 1.2 at the root to 0.25 at the top. Outline, edges, strokes and scales
  // share this function, which keeps the bark on the trunk.
  const thinner = (part: number) => 1.2 - 0.95 * part ** 0.8;
  const way = wayThrough(stem);
  brush(scroll, stem, broad, { press: thinner, colour: mix(paper, ink, 0.35) });
  for (const side of [-0.47, 0.47]) {
    const edge = range(12).map((step) => {
      const part = step / 11;
      return beside(way, part, side * broad * thinner(part));
    });
    brush(scroll, edge, broad * 0.08, { dark: 0.9, press: () => random.between(0.5, 1) });
  }
  for (const index of range(90)) {
    // Two strokes in three go to fixed lanes, and three of those four lanes lie on the right of a
    // rising trunk. The shade therefore stays on the right whichever way the pine leans.
    const aside =
      index % 3 === 0 ? random.between(-0.5, 0.5) : random.pick([-0.46, 0.3, 0.38, 0.46]);
    const from = random.between(0, 0.85);
    const dots = range(5).map((step): Dot => {
      // The last step can reach 0.85 + 0.16 = 1.01, so it is held at the end of the trunk.
      const part = Math.min(1, from + step * 0.04);
      return beside(way, part, aside * broad * thinner(part));
    });
    brush(scroll, dots, broad * random.between(0.05, 0.13), { dark: random.between(0.4, 0.95) });
  }
  pen.strokeStyle = css(ink, 0.4);
  for (const index of range(60)) {
    // One scale falls into each sixtieth of the trunk, so they are irregular but leave no long
    // bare stretch.
    const part = (index + random.next()) / 60;
    const half = (broad / 2) * thinner(part);
    const [x, y] = beside(way, part, half * random.between(-0.75, 0.75));
    const size = half * random.between(0.12, 0.24);
    pen.lineWidth = half * 0.08;
    pen.beginPath();
    pen.ellipse(x, y, size * 0.7, size, 0.3, 0, random.between(3, 6));
    pen.stroke();
  }
}

interface Bough {
  from: Dot;
  to: number;
  long: number;
  broad: number;
}

function paintBough(scroll: Scroll, { from: [x, y], to, long, broad }: Bough) {
  const { random } = scroll;
  const dots: Dot[] = [
    [x, y],
    [x + to * long * 0.25, y - long * random.between(0.02, 0.14)],
    [x + to * long * 0.5, y + long * random.between(-0.05, 0.06)],
    [x + to * long * 0.75, y - long * random.between(-0.02, 0.1)],
    [x + to * long, y + long * random.between(-0.08, 0.06)],
  ];
  const way = wayThrough(dots);
  // Pads sit from 0.35 to 0.998 of the bough, so the part near the trunk stays bare. The first
  // three are painted before the wood and the other four over it.
  const pads = range(7).map((index) => {
    const [at, low] = way(0.35 + index * 0.108);
    const size = long * random.between(0.13, 0.2);
    return [[at, low - size * random.between(0, 0.9)] as const, size] as const;
  });
  for (const [at, size] of pads.slice(0, 3)) paintNeedles(scroll, at, size);
  brush(scroll, dots, broad, {
    press: (part) => Math.min(1, 0.45 + 9 * part) * (1 - 0.8 * part),
  });
  for (const [at, size] of pads.slice(3)) paintNeedles(scroll, at, size);
}

/** A flat cloud of needles, each tuft of them spread like a fan. */
function paintNeedles({ pen, random, ink, pigments }: Scroll, [x, y]: Dot, size: number) {
  const needle = 0.013 + 0.04 * size;
  spot(pen, x, y - needle * 0.4, size * 1.5, size * 0.75, pigments[0], 0.6);
  // Larger clouds get more tufts, though needles grow too: a size of 0.1 has needles of 0.017 and
  // 42 tufts.
  const tufts = Math.ceil((size / needle) * 7);
  pen.lineWidth = 0.0009;
  for (const index of range(tufts)) {
    const turn = random.between(0, Math.PI * 2);
    const away = Math.sqrt(random.next());
    const at: Dot = [x + Math.cos(turn) * away * size, y + Math.sin(turn) * away * size * 0.36];
    pen.strokeStyle = css(ink, 0.3 + 0.6 * (index / tufts));
    pen.beginPath();
    for (const one of range(13)) {
      // The angles run from just past left, over the top, to just short of right, so the fan opens
      // upwards.
      const angle = Math.PI * (1.02 + (one / 12) * 0.96) + random.between(-0.08, 0.08);
      const long = needle * random.between(0.7, 1.1);
      pen.moveTo(...at);
      pen.lineTo(at[0] + Math.cos(angle) * long, at[1] + Math.sin(angle) * long);
    }
    // The needles of a tuft are stroked as one path, so their half-clear ink doesn't build up
    // where they meet.
    pen.stroke();
  }
}
