import { css } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import { apart, type Dot, flow, type Pen } from "../../renderer/paint";
import type { Boat, Plan } from "./plan";
import type { Scroll } from "./scroll";

/** A small boat with someone in it: old, under a straw hat, with a rod if they fish. */
export function paintBoat(
  scroll: Scroll,
  [x, y]: Dot,
  size: number,
  kind: Boat,
  crew: Plan["crew"],
) {
  const { pen, ink, paper } = scroll;
  apart(pen, [x, y, size], () => {
    pen.lineWidth = 0.02;
    pen.strokeStyle = css(ink, 0.95);
    if (kind === "covered") cover(pen, css(ink, 0.95), css(paper));
    if (kind === "sailing") sail(pen, css(ink, 0.9), css(paper));
    if (crew) boatman(pen, css(ink, 0.95), css(paper), crew === "fisher");
    pen.fillStyle = css(ink, 0.9);
    if (kind === "raft") raft(pen, css(paper));
    else
      pen.fill(
        flow(
          [
            [-1.05, -0.16],
            [-0.6, 0],
            [0, 0.03],
            [0.6, 0],
            [1.1, -0.2],
            [0.7, 0.13],
            [0, 0.17],
            [-0.7, 0.12],
          ],
          true,
        ),
      );
    pen.strokeStyle = css(ink, 0.28);
    pen.lineWidth = 0.016;
    for (const index of range(4)) {
      pen.beginPath();
      pen.moveTo(-0.9 + index * 0.14, 0.24 + index * 0.08);
      pen.lineTo(0.8 - index * 0.22, 0.24 + index * 0.08);
      pen.stroke();
    }
  });
}

/** Canes side by side, their ends turned up. */
function raft(pen: Pen, paper: string) {
  pen.fill(
    flow(
      [
        [-1.3, -0.12],
        [-1, 0.01],
        [0.9, 0.01],
        [1.25, -0.16],
        [1.2, 0.02],
        [0.9, 0.1],
        [-1, 0.1],
        [-1.28, 0],
      ],
      true,
    ),
  );
  pen.strokeStyle = paper;
  pen.lineWidth = 0.01;
  for (const low of [0.035, 0.065])
    pen.stroke(
      flow([
        [-1.2, low - 0.06],
        [-0.9, low],
        [0.9, low],
        [1.18, low - 0.09],
      ]),
    );
}

function cover(pen: Pen, ink: string, paper: string) {
  pen.beginPath();
  pen.moveTo(-0.62, 0.02);
  pen.bezierCurveTo(-0.6, -0.52, 0.2, -0.52, 0.22, 0.02);
  pen.fillStyle = paper;
  pen.fill();
  pen.globalAlpha = 0.6;
  pen.fillStyle = ink;
  pen.fill();
  pen.globalAlpha = 1;
  pen.stroke();
  for (const index of range(5)) {
    pen.beginPath();
    pen.moveTo(-0.5 + index * 0.15, 0);
    pen.quadraticCurveTo(-0.5 + index * 0.15, -0.3, -0.38 + index * 0.1, -0.36);
    pen.stroke();
  }
}

/** A form in thin ink, which nothing behind it shines through. */
function wash(pen: Pen, shape: ReturnType<typeof flow>, paper: string, ink: string, depth: number) {
  pen.fillStyle = paper;
  pen.fill(shape);
  pen.globalAlpha = depth;
  pen.fillStyle = ink;
  pen.fill(shape);
  pen.globalAlpha = 1;
  pen.stroke(shape);
}

function sail(pen: Pen, ink: string, paper: string) {
  const shape = flow(
    [
      [-0.12, -0.2],
      [-0.16, -1.5],
      [0.1, -1.72],
      [0.5, -1.5],
      [0.62, -0.9],
      [0.58, -0.3],
    ],
    true,
  );
  wash(pen, shape, paper, ink, 0.22);
  pen.beginPath();
  for (const index of range(6)) {
    pen.moveTo(-0.14, -0.36 - index * 0.22);
    pen.lineTo(0.58 - index * 0.02, -0.46 - index * 0.2);
  }
  pen.moveTo(0, 0);
  pen.lineTo(-0.02, -1.85);
  pen.stroke();
}

function boatman(pen: Pen, ink: string, paper: string, fishes: boolean) {
  const robe = flow(
    [
      [0.42, 0.02],
      [0.44, -0.2],
      [0.52, -0.34],
      [0.62, -0.32],
      [0.7, -0.16],
      [0.76, 0.02],
    ],
    true,
  );
  wash(pen, robe, paper, ink, 0.5);
  pen.beginPath();
  pen.moveTo(0.38, -0.35);
  pen.quadraticCurveTo(0.55, -0.5, 0.57, -0.56);
  pen.quadraticCurveTo(0.6, -0.48, 0.78, -0.34);
  pen.closePath();
  pen.fill();
  pen.beginPath();
  if (fishes) {
    pen.moveTo(0.66, -0.14);
    pen.quadraticCurveTo(1.2, -0.62, 1.75, -0.66);
    pen.lineWidth = 0.014;
    pen.stroke();
    pen.lineWidth = 0.006;
    pen.beginPath();
    pen.moveTo(1.75, -0.66);
    pen.lineTo(1.76, 0.12);
  } else {
    pen.moveTo(0.5, -0.3);
    pen.lineTo(1.0, 0.28);
  }
  pen.stroke();
}
