/*
 * Draws trousers or a skirt in centimetres, y running down from the middle of the waist. The half
 * outline is mirrored and filled with cloth, seams and folds go on top, and the waistband comes
 * last.
 */
import type { SKRSContext2D } from "@napi-rs/canvas";
import { css, mix, scale, white } from "../../renderer/colour";
import { dots } from "../../renderer/curves";
import { type Dot, disc } from "../../renderer/paint";
import { type BottomCut, crotch } from "../cuts";
import { type Cloth, cutOut, type Garment, ribs, seam, trace, whole } from "./cloth";

export function sewBottom(
  pen: SKRSContext2D,
  garment: Garment & BottomCut,
  cloth: Cloth,
  outline: Dot[],
) {
  // The band falls back to the same 18; if the two differed, pleats would not start at its ends.
  const { kind, detail, length, waist = 18 } = garment;
  const { main, second } = cloth;
  const dark = scale(main, 0.5);
  cutOut(pen, whole(outline), () => cloth.fill(pen), main);
  // Until the restore all is clipped to the outline, so the hem seam can simply run 70 to either
  // side.
  pen.save();
  trace(pen, whole(outline));
  pen.clip();
  const thread = detail === "jeans" ? mix(second, white, 0.1) : dark;
  const hem = length - 2.4;
  seam(pen, dots`-70 ${hem}, 0 ${hem + (kind === "skirt" ? 2 : 0)}, 70 ${hem}`, thread, 0.2);
  // Pleats fan out: with a waist of 18 and a hem of 31, the first runs from -18 to -31.
  if (detail === "pleats")
    for (let x = -1; x <= 1.001; x += 0.14) {
      pen.strokeStyle = css(scale(main, 0.35), 0.42);
      pen.lineWidth = 0.5;
      pen.beginPath();
      pen.moveTo(x * waist, 3);
      pen.lineTo(x * garment.hem, length + 3);
      pen.stroke();
    }
  if (detail === "crease")
    for (const side of [-1, 1])
      seam(pen, dots`${side * 10} 6, ${side * 12.5} ${length}`, dark, 0.22);
  if (kind === "trousers") {
    seam(pen, dots`0 3, 0.2 ${crotch}`, thread, 0.24);
    if (detail !== "string") seam(pen, dots`0 16, 2.6 14, 3 4`, thread, 0.2);
    for (const side of [-1, 1])
      seam(pen, dots`${side * 8.6} 4, ${side * 11} 9.6, ${side * 21} 11.6`, thread, 0.24);
  }
  pen.restore();
  // Outside the clip, as the band is 0.6 wider at its foot, and after the seams, whose upper ends
  // it hides.
  belt(pen, garment, cloth);
}

function belt(pen: SKRSContext2D, { detail, waist = 18 }: BottomCut, { main, second }: Cloth) {
  const band: Dot[] = dots`${-waist} 0, 0 1, ${waist} 0, ${waist + 0.6} 3.6, 0 4.7, ${-waist - 0.6} 3.6`;
  cutOut(
    pen,
    band,
    () => {
      pen.fillStyle = css(mix(main, white, 0.05));
      pen.fillRect(-40, -5, 80, 20);
      if (detail === "string") ribs(pen, [-30, -2], [60, 9], scale(main, 0.5));
    },
    main,
  );
  // Strings hang down to 14, below the band, so they are drawn outside its clip; they replace the
  // button.
  if (detail === "string") {
    for (const side of [-1, 1])
      seam(pen, dots`${side} 3, ${side * 2} 9, ${side * 1.6} 14`, white, 0.55);
    return;
  }
  pen.fillStyle = css(mix(second, white, 0.3));
  disc(pen, 0, 2.9, 0.9);
}
