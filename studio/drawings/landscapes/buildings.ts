import { css } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import { apart, type Dot, flow, type Pen } from "../../renderer/paint";
import type { Scroll } from "./scroll";

/** A roof whose eaves turn up, its foot at 0 and 1 wide to each side. */
function roof(pen: Pen, [ink, paper]: Inks, tall: number, ridge: number) {
  const half: Dot[] = [
    [-1.12, -0.1],
    [-0.8, -0.02],
    [-ridge - 0.2, -tall * 0.55],
    [-ridge, -tall],
  ];
  const right = half.map(([x, y]): Dot => [-x, y]).reverse();
  const shape = flow([...half, ...right, [0.6, 0.06], [0, 0.09], [-0.6, 0.06]], true);
  pen.fillStyle = paper;
  pen.fill(shape);
  pen.fillStyle = ink;
  pen.globalAlpha = 0.55;
  pen.fill(shape);
  pen.globalAlpha = 1;
  pen.lineWidth = 0.03;
  pen.strokeStyle = ink;
  pen.stroke(shape);
  for (const index of range(11)) {
    const part = (index - 5) / 5;
    pen.beginPath();
    pen.moveTo(part * ridge, -tall);
    pen.quadraticCurveTo(part * (ridge + 0.25), -tall * 0.4, part * 0.95, 0);
    pen.stroke();
  }
}

type Inks = readonly [ink: string, paper: string];
const inksOf = ({ ink, paper }: Scroll): Inks => [css(ink, 0.92), css(paper)];

function posts(pen: Pen, [ink, paper]: Inks, places: readonly number[], tall: number, wall = 1) {
  pen.fillStyle = paper;
  pen.globalAlpha = wall;
  pen.fillRect(-0.8, 0, 1.6, tall);
  pen.globalAlpha = 1;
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
    const part = size * (1 - 0.13 * storey);
    const tall = storeys > 3 ? 0.5 : 0.7;
    apart(pen, [x, foot - part * tall, part], () => {
      posts(pen, inks, [-0.72, -0.25, 0.25, 0.72], tall);
      roof(pen, inks, storey === storeys - 1 && storeys > 3 ? 0.8 : 0.42, storeys > 3 ? 0.08 : 0.6);
    });
    foot -= part * (tall + 0.3);
  }
}

/** Small houses under trees. */
export function paintHouses(scroll: Scroll, [x, y]: Dot, size: number) {
  const { pen } = scroll;
  const inks = inksOf(scroll);
  for (const [away, up, part] of [
    [1.5, 0.35, 0.75],
    [-1.3, 0.2, 0.8],
    [0, 0, 1],
  ] as const)
    apart(pen, [x + away * size, y - (up + 0.6 * part) * size, size * part], () => {
      posts(pen, inks, [-0.8, 0.8], 0.6);
      pen.fillRect(-0.15, 0.2, 0.3, 0.4);
      roof(pen, inks, 0.5, 0.72);
    });
}

/** A bridge of stone with one arch, between two banks. */
export function paintBridge({ pen, ink, paper }: Scroll, [x, y]: Dot, size: number) {
  apart(pen, [x, y, size], () => {
    pen.beginPath();
    pen.moveTo(-1.25, 0.04);
    pen.quadraticCurveTo(-0.6, -0.16, -0.42, -0.34);
    pen.quadraticCurveTo(0, -0.62, 0.42, -0.34);
    pen.quadraticCurveTo(0.6, -0.16, 1.25, 0.04);
    pen.lineTo(0.42, 0.08);
    pen.arc(0, 0.08, 0.42, 0, Math.PI, true);
    pen.closePath();
    pen.fillStyle = css(paper);
    pen.fill();
    pen.fillStyle = css(ink, 0.18);
    pen.fill();
    pen.strokeStyle = css(ink, 0.9);
    pen.lineWidth = 0.022;
    pen.stroke();
    pen.lineWidth = 0.012;
    pen.beginPath();
    for (const index of range(9)) {
      const part = (index - 4) / 4;
      const top = -0.5 + 0.36 * part ** 2;
      pen.moveTo(part * 0.85, top + 0.04);
      pen.lineTo(part * 0.85, top - 0.1);
    }
    pen.moveTo(-0.85, -0.24);
    pen.quadraticCurveTo(0, -0.96, 0.85, -0.24);
    pen.stroke();
    // Its image in the water.
    pen.strokeStyle = css(ink, 0.2);
    pen.beginPath();
    pen.ellipse(0, 0.12, 0.42, 0.3, 0, 0.1, Math.PI - 0.1);
    pen.stroke();
  });
}
