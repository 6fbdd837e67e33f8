import type { SKRSContext2D } from "@napi-rs/canvas";
import { lay, type Weave } from "../../clothes/fabric";
import { type Colour, css, hex, scale } from "../../renderer/colour";
import { dots } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { type Cut, isTop, mirrored } from "../cuts";

/** What a garment of the catalog looks like. Colours are written as "#rrggbb". */
export type Garment = Cut & {
  colour: string;
  second?: string;
  weave?: Weave;
  /** Of the figures in the cloth, in centimetres. */
  size?: number;
  print?: "sun" | "hills" | "bars" | "heart";
};

export const dense = 8;

export interface Cloth {
  main: Colour;
  second: Colour;
  /** Fills a part of a garment that is clipped. */
  fill(pen: SKRSContext2D, turn?: number): void;
}

export function clothOf(garment: Garment): Cloth {
  const { colour, second, weave = "plain", size = 5 } = garment;
  const isQuilted = isTop(garment) && garment.quilted;
  // Stripes run down shirts, and around what is knitted.
  const isAround = weave === "stripes" && isTop(garment) && !garment.front;
  const main = hex(colour),
    other = second ? hex(second) : scale(main, 0.7);
  return {
    main,
    second: other,
    fill(pen, turn = 0) {
      pen.save();
      pen.rotate(turn + (isAround ? Math.PI / 2 : 0));
      const fabric = { weave, base: main, figure: other, size };
      lay(pen, fabric, [-140, -140], [280, 320], createRandom(3));
      if (isQuilted)
        for (let y = -136; y < 180; y += 8)
          seam(pen, dots`-140 ${y}, 140 ${y}`, scale(main, 0.4), 0.7);
      pen.restore();
    },
  };
}

export function trace(pen: SKRSContext2D, dots: readonly Dot[]) {
  pen.beginPath();
  for (const [x, y] of dots) pen.lineTo(x, y);
}

export const whole = (half: readonly Dot[]) => [...half, ...mirrored(half)];

/** One part of a garment with its cloth, and the shade along its edge. */
export function cutOut(pen: SKRSContext2D, dots: readonly Dot[], fill: () => void, edge: Colour) {
  pen.save();
  trace(pen, dots);
  pen.closePath();
  pen.clip();
  fill();
  pen.strokeStyle = css(scale(edge, 0.35), 0.34);
  pen.filter = `blur(${1.1 * dense}px)`;
  pen.lineWidth = 2.2;
  trace(pen, dots);
  pen.closePath();
  pen.stroke();
  pen.restore();
}

export function seam(pen: SKRSContext2D, dots: readonly Dot[], colour: Colour, width = 0.28) {
  pen.strokeStyle = css(colour, 0.75);
  pen.lineWidth = width;
  trace(pen, dots);
  pen.stroke();
}

export function ribs(pen: SKRSContext2D, [left, top]: Dot, [wide, tall]: Dot, colour: Colour) {
  pen.strokeStyle = css(colour, 0.35);
  pen.lineWidth = 0.22;
  for (let x = left; x < left + wide; x += 0.8) {
    pen.beginPath();
    pen.moveTo(x, top);
    pen.lineTo(x, top + tall);
    pen.stroke();
  }
  seam(pen, dots`${left} ${top}, ${left + wide} ${top}`, colour, 0.2);
}
