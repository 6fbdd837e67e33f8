import { type CanvasPattern, DOMMatrix } from "@napi-rs/canvas";
import type { Person } from "../figures/person";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { blank, cornered, type Dot, disc, fall, oval, type Pen } from "../renderer/paint";
import { lightOf } from "../renderer/pixels";
import { type Cloth, faded, layButton, layTrunk, linen, shoulderOf, twice } from "./cloth";

type Colours = Person["colours"];

const gold: Colour = [0.42, 0.25, 0.06];

/** Half of how wide a woven figure is drawn, in dots. */
const TILE = 64;
/** Silk that is brighter than this is nearly white. */
const PALE = 0.5;

/** A strip of cloth along a line, as wide at each of its dots as there is room between both edges. */
const strip = (inner: readonly Dot[], outer: readonly Dot[]) =>
  cornered(inner, [...outer].reverse());

/** Dyed silk is deep: its light comes from the folds. */
const deep = (colour: Colour) => scale(faded(colour, 0.15), 0.42);

const moved = (edge: readonly Dot[], by: Dot) => edge.map(([x, y]): Dot => [x + by[0], y + by[1]]);

/** Cloth with a pattern, which is drawn two wide and 1.6 high. */
function woven(ground: Colour, draw: (pen: Pen) => void): CanvasPattern {
  const pen = blank(2 * TILE, 1.6 * TILE);
  pen.fillStyle = css(ground);
  pen.fillRect(0, 0, 2 * TILE, 2 * TILE);
  pen.scale(TILE, TILE);
  draw(pen);
  const pattern = pen.createPattern(pen.canvas, "repeat")!;
  pattern.setTransform(new DOMMatrix().scale(0.2 / TILE));
  return pattern;
}

/** Silk with blossoms woven into it. */
const brocade = (silk: Colour, figure: Colour) =>
  woven(silk, (pen) => {
    for (const place of [0.5, 1.5])
      for (const petal of range(5)) {
        const turn = (petal * 2 * Math.PI) / 5 + place;
        const [x, y] = [place + 0.27 * Math.cos(turn), 0.8 * place + 0.27 * Math.sin(turn)];
        disc(pen, x, y, 0.19, figure);
      }
  });

/** Small plates of steel, of which the upper ones lie on the lower. */
const scales = (steel: Colour) =>
  woven(scale(steel, 0.1), (pen) => {
    for (const row of [2, 1, 0, -1])
      for (const column of range(4)) {
        const [x, y] = [column - (row % 2 === 0 ? 0.5 : 0), 0.8 * row];
        pen.fillStyle = fall(pen, y, y + 1.1, scale(steel, 0.25), steel);
        oval(pen, x, y + 0.4, 0.46, 0.66);
        pen.fill();
      }
  });

/** A standing collar that closes at the throat, and a front that closes aside. */
export function layQipao(cloth: Cloth, n: number, { main, accent }: Colours) {
  const silk = deep(main);
  const edge = mix(deep(accent), silk, 0.15);
  layTrunk(cloth, brocade(silk, scale(silk, 1.18)), n, 0.84);
  const closing = dots`0.02 1.12, 0.3 1.52, 1.1 1.84, 1.7 2.3, 2.06 3`;
  cloth.lay(strip(closing, moved(closing, [-0.03, 0.07])), { paint: edge, thick: 0.02 });
  twice((on) => {
    const top = on(dots`${n - 0.02} 0.3, ${n - 0.08} 0.5, ${0.6 * n} 0.76, 0.1 0.9, 0.03 1`);
    const foot = on(dots`0.02 1.16, 0.3 1.13, ${0.72 * n} 1, ${n + 0.06} 0.76, ${n + 0.05} 0.34`);
    cloth.lay(cornered(top, foot), {
      paint: silk,
      thick: 0.03,
      folds: [[on(dots`${n} 0.5, ${0.66 * n} 0.86, 0.1 1.02`), 0.2, 0.3]],
    });
    cloth.lay(strip(top, moved(top, [0, 0.055])), { paint: edge, thick: 0.02 });
  });
  for (const [x, y] of [
    [0, 1.08],
    [0.72, 1.7],
    [1.5, 2.12],
  ] as const) {
    const bar = dots`${x - 0.2} ${y + 0.02}, ${x + 0.2} ${y - 0.03}`;
    cloth.lay(strip(bar, moved(bar, [0, 0.05])), { paint: edge, thick: 0.03 });
    layButton(cloth, mix(edge, white, 0.2), [x, y + 0.02]);
  }
}

/** Two fronts that cross over linen, each with a wide edge of another colour. */
export function layRobe(cloth: Cloth, n: number, { main, second }: Colours) {
  // Pale silk would be lost beside its linen.
  const [silk, border] = (lightOf(main) > PALE ? [second, main] : [main, second]).map((colour) =>
    deep(colour),
  ) as [Colour, Colour];
  const figured = brocade(silk, mix(silk, gold, 0.12));
  const neck = dots`${n - 0.02} 0.34, ${n - 0.02} 0.6, 0.36 1.06, -0.5 2.1, -1.6 3.6`;
  const edge = dots`${n + 0.08} 0.4, ${n + 0.1} 0.66, 0.56 1.2, -0.3 2.24, -1.4 3.7`;
  twice((on) => {
    cloth.lay(strip(on(neck), on(moved(neck, [0.2, 0.1]))), { paint: linen, thick: 0.022 });
    const front = [...on(edge)].reverse();
    cloth.lay(cornered(front, on(shoulderOf(n + 0.14, 0.9)), on(dots`0 6, -1.4 6`)), {
      paint: figured,
      thick: 0.02,
      folds: [
        [on(dots`1.3 1.4, 1.02 2.1, 1 3.2`), 0.5, 0.24],
        [on(dots`2 2.6, 1.5 3.1, 0.9 3.4`), 0.24, 0.22],
      ],
    });
    cloth.lay(strip(on(edge), on(moved(edge, [0.36, 0.16]))), { paint: border, thick: 0.022 });
  });
}

/** Scales under plates: round ones on the chest, and broad ones that lie over each other on the shoulders. */
export function layArmour(cloth: Cloth, n: number, { main }: Colours) {
  const steel = mix(main, [0.36, 0.37, 0.4], 0.85);
  layTrunk(cloth, scales(steel), n, 0.9);
  for (const side of [-0.86, 0.86]) {
    layButton(cloth, gold, [side, 2.3], 0.66);
    layButton(cloth, steel, [side, 2.3], 0.56);
  }
  twice((on) => {
    for (const low of [0.96, 0.48, 0]) {
      const top = dots`1.42 ${0.86 + low}, 2.2 ${1 + low}, 2.8 ${1.2 + low}, 3.2 ${1.7 + low}`;
      const edge = dots`1.4 ${1.36 + low}, 1.9 ${1.66 + low}, 2.6 ${1.84 + low}, 3.3 ${2.2 + low}`;
      cloth.lay(strip(on(top), on(edge)), {
        paint: steel,
        thick: 0.05,
        folds: [[on(dots`1.6 ${1.2 + low}, 2.4 ${1.4 + low}, 3 ${1.7 + low}`), 0.4, 0.4]],
      });
      cloth.lay(strip(on(edge), on(moved(edge, [0, -0.09]))), { paint: gold, thick: 0.04 });
    }
    cloth.lay(
      cornered(
        on(dots`${n - 0.02} 0.3, ${n - 0.1} 0.56, ${0.5 * n} 0.9, 0 1.04`),
        on(dots`0 1.66, 0.6 1.46, ${n + 0.36} 1, ${n + 0.2} 0.4`),
      ),
      {
        paint: [0.3, 0.02, 0.02],
        thick: 0.05,
        folds: [
          [on(dots`${n + 0.1} 0.5, 0.6 1.06, 0 1.24`), 0.16, 0.4],
          [on(dots`${n + 0.24} 0.8, 0.5 1.34, 0 1.46`), 0.12, -0.4],
        ],
      },
    );
  });
}

/** Broad rings of silver, one below the other. */
export function layNecklaces(cloth: Cloth) {
  for (const low of [1.85, 2.25, 2.65]) {
    const ring = dots`${-0.72 * low} 1.2, ${-0.5 * low} ${0.86 * low}, 0 ${low + 0.1}, ${0.5 * low} ${0.86 * low}, ${0.72 * low} 1.2`;
    const inner = ring.map(([x, y]): Dot => [0.9 * x, y - 0.2 * (1 - Math.abs(x) / low)]);
    cloth.lay(strip(inner, ring), { paint: [0.55, 0.57, 0.6], thick: 0.07 });
  }
}
