import { createCanvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { bottomOf, crotch, halfOf, isTop, sleeveOf, trunkOf } from "./cuts";
import type { Piece } from "./piece";
import { sewBottom } from "./sewing/bottom";
import { clothOf, dense, type Garment } from "./sewing/cloth";
import { hood, sewTop } from "./sewing/top";

const room = 6;

/** Cuts and sews a garment, without any ground. Its hood is part of the picture only when it lies flat. */
export function sewGarment(garment: Garment, isLaid = false): Piece {
  const outline = isTop(garment) ? trunkOf(garment) : bottomOf(garment);
  const sleeve = isTop(garment) && garment.sleeve > 0 ? sleeveOf(garment) : undefined;
  const all = [...outline, ...(sleeve?.outline ?? [])];
  const wide = Math.max(...all.map(([x]) => x)) + room,
    tall = Math.max(...all.map(([, y]) => y)) + room,
    hasHood = isTop(garment) && garment.neck === "hood",
    above = hasHood && isLaid ? 25 : room;
  const picture = createCanvas(Math.ceil(wide * 2 * dense), Math.ceil((tall + above) * dense));
  const pen = picture.getContext("2d");
  pen.scale(dense, dense);
  pen.translate(wide, above);
  pen.lineCap = "round";
  pen.lineJoin = "round";
  const cloth = clothOf(garment);
  if (hasHood && isLaid) hood(pen, cloth);
  if (isTop(garment)) sewTop(pen, garment, cloth, outline, sleeve?.outline);
  else sewBottom(pen, garment, cloth, outline);
  const marks = sleeve?.marks;
  const left = ([x, y]: Dot): Dot => [-x, y];
  return {
    kind: garment.kind,
    picture,
    origin: [wide * dense, above * dense],
    scale: dense,
    long: garment.length,
    ...(hasHood && { hood: true as const }),
    isFormal: isTop(garment) ? garment.neck === "lapel" : garment.detail === "crease",
    half: halfOf(outline),
    ...(marks && {
      sleeves: [
        { shoulder: left(marks.shoulder), armpit: left(marks.armpit), end: left(marks.end) },
        marks,
      ],
    }),
    ...(garment.kind === "trousers" && { crotch }),
  };
}
