import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { css, hex, mix, scale, white } from "../renderer/colour";
import { copyOf, type Dot, halo } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { bow } from "./cuts";
import { sewGarment } from "./garment";
import type { Piece } from "./piece";
import type { Garment } from "./sewing/cloth";

export interface Laid {
  /** A set has several pieces. */
  garments: Garment[];
  width: number;
  height: number;
}

/** The picture of a garment as shops take it: from above, on plain ground. */
export function drawGarments({ garments, width, height }: Laid): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const colour = hex(garments[0]?.colour ?? "#dddddd");
  // Light clothes need darker ground to be seen.
  const ground = Math.min(...colour) > 0.5 ? scale(colour, 0.5) : mix(colour, white, 0.86);
  pen.fillStyle = halo(
    pen,
    [width * 0.42, height * 0.36],
    width * 0.2,
    height * 0.8,
    [0, css(mix(ground, white, 0.6))],
    [1, css(scale(ground, 0.82))],
  );
  pen.fillRect(0, 0, width, height);
  const pieces = garments.map((garment) => sewGarment(garment, true));
  pieces.forEach((piece, index) => {
    lay(canvas, piece, placeOf(pieces, index, width, height), createRandom(index + 5));
  });
  return canvas;
}

interface Place {
  x: number;
  y: number;
  size: number;
}

/** One piece fills the picture; of two the lower one lies below the other. */
function placeOf(pieces: readonly Piece[], index: number, width: number, height: number): Place {
  const [first, second] = pieces.map(({ picture }) => picture);
  const piece = index === 0 ? first : second;
  if (!first || !piece) return { x: 0, y: 0, size: 1 };
  const tall = first.height + (second ? second.height * 0.94 : 0);
  const wide = Math.max(first.width, second?.width ?? 0);
  const size = Math.min((height * 0.99) / tall, (width * 0.99) / wide);
  const top = (height - tall * size) / 2;
  return {
    size,
    x: (width - piece.width * size) / 2,
    y: index === 0 ? top : top + first.height * 0.94 * size,
  };
}

function lay(canvas: Canvas, piece: Piece, { x, y, size }: Place, random: Random) {
  const pen = canvas.getContext("2d");
  const cloth = crumple(piece, random);
  pen.save();
  pen.imageSmoothingQuality = "high";
  for (const [blur, down, alpha] of [
    [0.05, 0.018, 0.28],
    [0.012, 0.005, 0.35],
  ] as const) {
    pen.shadowColor = `rgba(40,34,30,${alpha})`;
    pen.shadowBlur = blur * canvas.width;
    pen.shadowOffsetX = down * canvas.width * 0.6;
    pen.shadowOffsetY = down * canvas.width;
    pen.drawImage(cloth, x, y, cloth.width * size, cloth.height * size);
  }
  pen.restore();
}

/** Cloth never lies quite flat. */
function crumple({ picture, origin, scale: dense, kind }: Piece, random: Random): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "source-atop";
  pen.lineCap = "round";
  const tall = kind === "top" ? 62 : kind === "dress" ? 100 : 90;
  for (let fold = 0; fold < 11; fold++) {
    const x = random.between(-22, 22),
      y = random.between(8, tall);
    const lean = random.between(-0.5, 0.5),
      long = random.between(14, 30);
    const line = bow([
      [x, y],
      [x + lean * long * 0.5 + random.between(-1, 1), y + long * 0.5],
      [x + lean * long, y + long],
    ]).map(([left, top]): Dot => [origin[0] + left * dense, origin[1] + top * dense]);
    for (const [colour, aside] of [
      ["rgba(20,16,24,0.13)", 1],
      ["rgba(255,255,255,0.13)", -1],
    ] as const) {
      pen.filter = `blur(${1.7 * dense}px)`;
      pen.strokeStyle = colour;
      pen.lineWidth = 2 * dense;
      pen.beginPath();
      for (const [left, top] of line) pen.lineTo(left + aside * dense, top);
      pen.stroke();
    }
  }
  return canvas;
}
