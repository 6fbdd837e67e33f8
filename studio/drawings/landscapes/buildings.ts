/*
 * Builds pavilions, temples and houses from the same two pieces, posts and a roof, and draws an
 * arched bridge by itself. Both pieces share a frame in which 0 is the foot of the roof: walls
 * reach down from it, roofs rise above it. Callers therefore lift the frame by the height of the
 * walls to set a building on its ground, and paint the posts first so that the eaves lie over
 * them.
 */
import { css } from "../../renderer/colour";
import { dots, range, vecs } from "../../renderer/curves";
import { apart, cornered, type Dot, flow, line, type Pen, stroke } from "../../renderer/paint";
import { blended } from "../ink";
import { type Inks, inksOf, type Scroll, wash } from "./scroll";

/** A roof whose eaves turn up, its foot at 0 and 1 wide to each side. */
function roof(pen: Pen, inks: Inks, tall: number, ridge: number) {
  const half = dots`-1.12 -0.1, -0.8 -0.02, ${-ridge - 0.2} ${-tall * 0.55}, ${-ridge} ${-tall}`;
  // Mirrored and reversed, so that the outline runs on from the ridge down to the right eave
  // instead of crossing itself.
  const right = half.map(([x, y]): Dot => [-x, y]).reverse();
  const shape = flow([...half, ...right, [0.6, 0.06], [0, 0.09], [-0.6, 0.06]], true);
  wash(pen, shape, inks, 0.55, 0.03);
  for (const index of range(11)) {
    const part = (index - 5) / 5;
    // Rows of tiles fan out from the ridge, `ridge` wide to each side, to 0.95 at the eaves.
    const tiles = dots`${part * ridge} ${-tall}, ${part * (ridge + 0.36)} ${-tall * 0.45}, ${part * 0.95} 0`;
    line(pen, tiles, 0.03);
  }
}

function posts(pen: Pen, [ink, paper]: Inks, places: readonly number[], tall: number, wall = 1) {
  pen.fillStyle = paper;
  // Only the wall takes this alpha, since `blended` sets it back to 1 before the posts. The
  // pavilion passes 0.4, so what lies behind it shows through.
  blended(pen, "source-over", wall, () => pen.fillRect(-0.8, 0, 1.6, tall));
  pen.fillStyle = ink;
  for (const x of places) pen.fillRect(x - 0.03, 0, 0.06, tall);
  pen.fillRect(-0.95, tall, 1.9, 0.05);
  pen.fillRect(-1.1, tall + 0.1, 2.2, 0.03);
}

export function paintPavilion(scroll: Scroll, [x, y]: Dot, size: number) {
  const { pen } = scroll;
  const inks = inksOf(scroll);
  apart(pen, [x, y - size * 0.95, size], () => {
    posts(pen, inks, [-0.72, -0.3, 0.3, 0.72], 0.9, 0.4);
    // Rails close the two outer bays and leave the middle one open. They use the ink that `posts`
    // leaves as fill.
    pen.fillRect(-0.72, 0.62, 0.42, 0.035);
    pen.fillRect(0.3, 0.62, 0.42, 0.035);
    roof(pen, inks, 0.75, 0.04);
    pen.fillRect(-0.035, -0.95, 0.07, 0.22);
  });
}

/** A temple of several storeys, each smaller than the one below. */
export function paintTemple(scroll: Scroll, [x, y]: Dot, size: number, storeys: number) {
  const { pen } = scroll;
  const inks = inksOf(scroll);
  let foot = y;
  for (const storey of range(storeys)) {
    // Storeys shrink by 0.13 of the full size, so there may be at most eight: a ninth would get
    // -0.04.
    const part = size * (1 - 0.13 * storey);
    const tall = storeys > 3 ? 0.5 : 0.7;
    apart(pen, [x, foot - part * tall, part], () => {
      posts(pen, inks, [-0.72, -0.25, 0.25, 0.72], tall);
      roof(pen, inks, storey === storeys - 1 && storeys > 3 ? 0.8 : 0.42, storeys > 3 ? 0.08 : 0.6);
    });
    // Rises by the wall and 0.3 of the roof, which is 0.42 high or more, so the next storey stands
    // in front of the ridge below it.
    foot -= part * (tall + 0.3);
  }
}

/** Small houses under trees. */
export function paintHouses(scroll: Scroll, [x, y]: Dot, size: number) {
  const { pen } = scroll;
  const inks = inksOf(scroll);
  // The nearest house, full size at 0 0, comes last and covers the smaller ones behind.
  for (const [away, up, part] of vecs`1.5 0.35 0.75, -1.3 0.2 0.8, 0 0 1`)
    apart(pen, [x + away * size, y - (up + 0.6 * part) * size, size * part], () => {
      posts(pen, inks, [-0.8, 0.8], 0.6);
      pen.fillRect(-0.15, 0.2, 0.3, 0.4);
      roof(pen, inks, 0.5, 0.72);
    });
}

/** A bridge of stone with one arch, between two banks. */
export function paintBridge(scroll: Scroll, [x, y]: Dot, size: number) {
  const { pen, ink } = scroll;
  const way = dots`-1.25 0.04, -0.78 -0.12, -0.42 -0.34, 0 -0.48, 0.42 -0.34, 0.78 -0.12, 1.25 0.04`;
  const arch = dots`0.42 0.08, 0.3 -0.22, 0 -0.34, -0.3 -0.22, -0.42 0.08`;
  apart(pen, [x, y, size], () => {
    // The upper edge runs left to right and the arch back again, which makes one closed outline
    // with the opening left out.
    wash(pen, cornered(way, arch), inksOf(scroll), 0.18);
    for (const index of range(9)) {
      const part = (index - 4) / 4;
      // Follows the curve of the bridge, from -0.5 in the middle to -0.14 at the ends; 0.1 above
      // it the posts meet the handrail at -0.6 and -0.24.
      const top = -0.5 + 0.36 * part ** 2;
      line(pen, dots`${part * 0.85} ${top + 0.04}, ${part * 0.85} ${top - 0.1}`, 0.012);
    }
    line(pen, dots`-0.85 -0.24, -0.42 -0.51, 0 -0.6, 0.42 -0.51, 0.85 -0.24`, 0.012);
    // Its image in the water.
    stroke(pen, css(ink, 0.2), 0.012)`-0.42 0.15, -0.3 0.34, 0 0.42, 0.3 0.34, 0.42 0.15`;
  });
}
