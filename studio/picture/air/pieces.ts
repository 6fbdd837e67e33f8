import type { SKRSContext2D } from "@napi-rs/canvas";
import { type Colour, css } from "../../renderer/colour";
import { oval, spot } from "../../renderer/paint";

/** One of many things that move through a film. */
interface Piece {
  x: number;
  y: number;
  size: number;
  /** −1 or 1, the way it goes. */
  side: number;
  /** 1 is nearest. */
  depth: number;
  /** Each is at another moment of its movement. */
  phase: number;
  /** How much of its way it has come, 0 to 1. */
  rise: number;
  colour: Colour;
  time: number;
}

export type DrawPiece = (pen: SKRSContext2D, piece: Piece) => void;

const fade = ({ colour, depth }: Piece) => css(colour, 0.92 - 0.35 * depth);

/** Turns as it falls, like a petal. */
export const leaf: DrawPiece = (pen, piece) => {
  const { x, y, size, phase, time } = piece;
  pen.fillStyle = fade(piece);
  const flat = 0.25 + 0.5 * Math.abs(Math.sin(time * 3 + phase));
  oval(pen, x, y, size, size * flat, phase + time * 1.4);
};

export const flake: DrawPiece = (pen, piece) => {
  pen.fillStyle = fade(piece);
  oval(pen, piece.x, piece.y, piece.size, piece.size);
};

export const drop: DrawPiece = (pen, { x, y, size, side, colour }) => {
  pen.fillStyle = css(colour, 0.3);
  oval(pen, x, y, size, size * 26, -0.05 * side);
};

/** Gives light instead of being lit; `dense` is how much of it can be seen. */
export const shining =
  (dense: number): DrawPiece =>
  (pen, { x, y, size, phase, colour, time }) => {
    const shine = 0.5 + 0.5 * Math.sin(time * 2.3 + phase * 2);
    pen.globalCompositeOperation = "screen";
    spot(pen, x, y, size * 2.4, size * 2.4, colour, dense * (0.35 + 0.5 * shine));
  };

/** Hot air that curls upwards; its shade is seen before something bright. */
export const wisp: DrawPiece = (pen, { x, y, size, phase, rise, colour }) => {
  const alpha = Math.sin(Math.PI * rise) ** 0.8;
  const bend = size * 0.5 * Math.sin(phase + rise * 5);
  pen.filter = `blur(${size * 0.16}px)`;
  pen.lineCap = "round";
  for (const [shade, wide, dense] of [
    [css([0.1, 0.12, 0.16]), 0.5, 0.1],
    [css(colour), 0.3, 0.5],
  ] as const) {
    pen.globalAlpha = alpha * dense;
    pen.strokeStyle = shade;
    pen.lineWidth = size * wide * (0.6 + rise);
    pen.beginPath();
    pen.moveTo(x, y + size);
    pen.bezierCurveTo(x + bend, y + size * 0.4, x - bend, y - size * 0.4, x, y - size);
    pen.stroke();
  }
};

/** High in the sky. */
export const bird: DrawPiece = (pen, { x, y, size, phase, colour, time }) => {
  const lift = 0.7 * Math.sin(time * 5 + phase);
  pen.translate(x, y * 0.55);
  pen.scale(size, size);
  pen.fillStyle = css(colour, 0.95);
  pen.beginPath();
  pen.moveTo(-1, -lift);
  pen.quadraticCurveTo(-0.45, -lift * 0.8 - 0.28, 0, -0.08);
  pen.quadraticCurveTo(0.45, -lift * 0.8 - 0.28, 1, -lift);
  pen.quadraticCurveTo(0.45, -lift * 0.5 + 0.12, 0.12, 0.14);
  pen.lineTo(0, 0.4);
  pen.lineTo(-0.12, 0.14);
  pen.quadraticCurveTo(-0.45, -lift * 0.5 + 0.12, -1, -lift);
  pen.fill();
};
