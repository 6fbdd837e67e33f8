/*
 * Paints a bush of peonies from one root point. Offsets for a bush of height 1 are scaled to
 * places on the sheet; stems and leaves are then laid down for the whole bush, and the flowers
 * follow in a second pass. Both passes read the same places, so a stem ends where its flower sits.
 * Later paint covers earlier paint, so the order of calls is the depth of the picture.
 */
import { type Colour, css, hex, mix } from "../../renderer/colour";
import { range, vecs } from "../../renderer/curves";
import { type Dot, flow, spot } from "../../renderer/paint";
import { brush, type Scroll } from "./scroll";

const reds = [hex("#c22b45"), hex("#d9577a"), hex("#e88fa0")];
const [green, gold] = [hex("#3f6a4c"), hex("#e2b13c")];

/** Where flowers are on a bush that is 1 high, and how large: those in front come last. */
const blooms = vecs`0.02 -0.8 0.13, 0.48 -0.74 0.15, -0.1 -0.46 0.13, 0.72 -0.4 0.13, 0.26 -0.48 0.2`;

/** Peonies on their stems, which bend from a rock towards the middle of the sheet. */
export function paintPeonies(scroll: Scroll, [x, y]: Dot, tall: number, side: number) {
  const { random, ink } = scroll;
  // The cap keeps the bush on a narrow sheet: with tall 0.5 and wide 0.8 it takes 0.64 instead of
  // 0.85, and a flower at 0.72 stands 0.46 to the side.
  const reach = Math.min(1.7 * tall, 0.8 * scroll.wide);
  const places = blooms.map(([across, up, size], index) => ({
    at: [x + side * across * reach, y + up * tall] as const,
    size: size * tall * random.between(0.92, 1.08),
    colour: reds[(index + 1) % reds.length]!,
  }));
  for (const { at, size } of places) {
    const bend: Dot = [x + (at[0] - x) * 0.35, (y + at[1]) / 2];
    brush(scroll, [[x, y], bend, at], tall * 0.016, { colour: mix(green, ink, 0.6) });
    for (const turn of [-0.4, -2.6]) paintLeaf(scroll, bend, turn, size * 1.2);
    // Angles run clockwise because y grows downwards, so straight up is about 4.7. The wide gap
    // between 3.7 and 5.6 keeps leaves away from the top of the flower.
    for (const turn of [0.3, 1.2, 2, 2.9, 3.7, 5.6]) {
      const way = turn + random.between(-0.25, 0.25);
      const from: Dot = [at[0] + Math.cos(way) * size * 0.5, at[1] + Math.sin(way) * size * 0.5];
      paintLeaf(scroll, from, way, size * random.between(1, 1.35));
    }
  }
  for (const { at, size, colour } of places) paintFlower(scroll, at, size, colour);
}

/** Three pointed lobes with their veins. */
function paintLeaf(scroll: Scroll, [x, y]: Dot, way: number, long: number) {
  const { random, ink } = scroll;
  const colour = mix(green, ink, random.between(0.1, 0.6));
  // It is zero at both ends and broadest at about 0.42 of the way, which gives a lobe its points.
  const leaf = (part: number) => Math.sin(Math.PI * part ** 0.8);
  for (const [aside, size] of vecs`-0.55 0.72 0, 0.55 0.72 0, 0 1 0`) {
    const turn = way + aside;
    const [across, down] = [Math.cos(turn) * long * size, Math.sin(turn) * long * size];
    const lobe: Dot[] = [
      [x, y],
      [x + across * 0.5 - down * 0.06, y + down * 0.5 + across * 0.06],
      [x + across, y + down],
    ];
    brush(scroll, lobe, long * 0.3, { colour, dark: 0.82, press: leaf, rough: 0.03 });
    brush(scroll, lobe, long * 0.018, { dark: 0.7 });
  }
}

/** Ruffled petals in rings: pale at their edge, and deep where they meet. */
function paintFlower(scroll: Scroll, [x, y]: Dot, size: number, colour: Colour) {
  const { pen, random, paper, ink } = scroll;
  const deep = mix(colour, ink, 0.22);
  // Rings go from the outside in, so inner petals overlap outer ones: the first has 9 petals at
  // full size, the last 4 at a quarter of it.
  for (const ring of range(6)) {
    const far = size * (1 - 0.15 * ring);
    const count = 9 - ring;
    const turned = random.next() * 6;
    for (const index of range(count)) {
      const turn = turned + (index / count) * Math.PI * 2;
      const middle: Dot = [
        x + Math.cos(turn) * far * 0.56,
        y + Math.sin(turn) * far * 0.46 - size * 0.035 * ring,
      ];
      const rim = range(14).map((step): Dot => {
        const way = (step / 14) * Math.PI * 2;
        const wave = far * 0.46 * random.between(0.86, 1.1);
        return [middle[0] + Math.cos(way) * wave, middle[1] + Math.sin(way) * wave * 0.86];
      });
      // The gradient is centred on the flower and not on the petal, so the petals of a ring darken
      // towards one common heart.
      const light = pen.createRadialGradient(x, y - size * 0.04 * ring, far * 0.1, x, y, far);
      light.addColorStop(0, css(deep));
      light.addColorStop(0.55, css(colour));
      light.addColorStop(1, css(mix(colour, paper, 0.62)));
      pen.fillStyle = light;
      const petal = flow(rim, true);
      pen.fill(petal);
      pen.strokeStyle = css(deep, 0.5);
      pen.lineWidth = size * 0.011;
      pen.stroke(petal);
    }
  }
  for (const _ of range(26)) {
    // The square root spreads the dots evenly over the disc; without it they would crowd in the
    // middle.
    const [way, away] = [random.between(0, 7), size * 0.15 * Math.sqrt(random.next())];
    const [across, up] = [x + Math.cos(way) * away, y + Math.sin(way) * away * 0.7 - size * 0.2];
    spot(pen, across, up, size * 0.035, size * 0.035, gold, 1);
  }
}
