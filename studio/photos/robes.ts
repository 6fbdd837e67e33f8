import { type CanvasPattern, DOMMatrix } from "@napi-rs/canvas";
import type { Person } from "../figures/person";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { blank, cornered, type Dot } from "../renderer/paint";
import { type Cloth, faded, layButton, layTrunk, linen, lumaOf, shoulderOf, twice } from "./cloth";

type Colours = Person["colours"];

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

/** Silk with blossoms woven into it. */
function brocade(silk: Colour, figure: Colour): CanvasPattern {
  const pen = blank(2 * TILE, 1.6 * TILE);
  pen.fillStyle = css(silk);
  pen.fillRect(0, 0, 2 * TILE, 2 * TILE);
  pen.fillStyle = css(figure);
  for (const place of [0.5, 1.5])
    for (const petal of range(5)) {
      const turn = (petal * 2 * Math.PI) / 5 + place;
      const [x, y] = [place + 0.27 * Math.cos(turn), 0.8 * place + 0.27 * Math.sin(turn)];
      pen.beginPath();
      pen.arc(x * TILE, y * TILE, 0.19 * TILE, 0, 2 * Math.PI);
      pen.fill();
    }
  const pattern = pen.createPattern(pen.canvas, "repeat")!;
  pattern.setTransform(new DOMMatrix().scale(0.2 / TILE));
  return pattern;
}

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
  const [silk, border] = (lumaOf(main) > PALE ? [second, main] : [main, second]).map((colour) =>
    deep(colour),
  ) as [Colour, Colour];
  const woven = brocade(silk, scale(silk, 1.18));
  const side = shoulderOf(n + 0.14, 0.9);
  const lay = (
    on: (edge: readonly Dot[]) => readonly Dot[],
    paint: Colour,
    inner: readonly Dot[],
    far: Dot,
  ) => cloth.lay(strip(on(inner), on(moved(inner, far))), { paint, thick: 0.022 });
  const neck = dots`${n - 0.02} 0.34, ${n - 0.02} 0.6, 0.36 1.06, -0.5 2.1, -1.6 3.6`;
  const edge = dots`${n + 0.08} 0.4, ${n + 0.1} 0.66, 0.56 1.2, -0.3 2.24, -1.4 3.7`;
  twice((on) => {
    lay(on, linen, neck, [0.2, 0.1]);
    const front = [...on(edge)].reverse();
    cloth.lay(cornered(front, on(side), on(dots`0 6, -1.4 6`)), {
      paint: woven,
      thick: 0.02,
      folds: [
        [on(dots`1.3 1.4, 1.02 2.1, 1 3.2`), 0.5, 0.24],
        [on(dots`2 2.6, 1.5 3.1, 0.9 3.4`), 0.24, 0.22],
      ],
    });
    lay(on, border, edge, [0.36, 0.16]);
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
