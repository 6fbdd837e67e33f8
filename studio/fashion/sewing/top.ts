/*
 * Paints a top flat on a canvas, in garment coordinates that have x 0 down the middle and y
 * growing downwards. Sleeves come first, then the trunk over them, then details clipped to the
 * trunk, and the neck last, so the order of calls decides what covers what. The helpers share one
 * pen: those that clip or turn it restore it, while fill and stroke styles stay as they were last
 * set. The hood is drawn by a separate call.
 */
import type { SKRSContext2D } from "@napi-rs/canvas";
import { type Colour, css, mix, scale, white } from "../../renderer/colour";
import { dots } from "../../renderer/curves";
import { type Dot, disc } from "../../renderer/paint";
import { bow, mirrored, neckline, sleeveOf, type TopCut } from "../cuts";
import { type Cloth, cutOut, type Garment, ribs, seam, trace, whole } from "./cloth";

export function sewTop(
  pen: SKRSContext2D,
  garment: Garment & TopCut,
  cloth: Cloth,
  trunk: Dot[],
  sleeve?: Dot[],
) {
  const { main, second } = cloth;
  const dark = scale(main, 0.5);
  if (sleeve) {
    // The mirrored sleeve gets the opposite turn, so both sides stay symmetrical.
    const turn = garment.sleeve > 0.5 ? -0.45 : -0.85;
    cutOut(pen, sleeve, () => cloth.fill(pen, turn), main);
    cutOut(pen, mirrored(sleeve), () => cloth.fill(pen, -turn), main);
    // Comparing identity tells the given sleeve, which counts as the right one, from its mirrored
    // copy.
    for (const side of [sleeve, mirrored(sleeve)]) cuff(pen, side, garment, cloth, side === sleeve);
  }
  cutOut(pen, whole(trunk), () => cloth.fill(pen), main);
  // For a length of 60, ribs begin at 55, while a plain seam starts at 58.4 and dips to 59.7 in
  // the middle.
  const hem = garment.length - (garment.ribs ? 5 : 1.6);
  // Until the restore, everything is clipped to the trunk, which is why ribs, bars, belt and zip
  // may be drawn wider or longer than it.
  pen.save();
  trace(pen, whole(trunk));
  pen.clip();
  if (garment.ribs) ribs(pen, [-40, hem], [80, 8], dark);
  else seam(pen, dots`-50 ${hem}, 0 ${hem + 1.3}, 50 ${hem}`, dark, 0.18);
  if (garment.print) print(pen, garment.print, second);
  if (garment.front) opening(pen, garment, cloth);
  pockets(pen, garment, dark);
  if (garment.belt) {
    pen.fillStyle = css(second);
    pen.fillRect(-40, 38, 80, 3.4);
  }
  pen.restore();
  if (sleeve)
    for (const side of [-1, 1])
      seam(pen, dots`${side * 20.5} 4.5, ${side * 19.2} 12, ${side * 22.5} 22`, dark, 0.22);
  neck(pen, garment, cloth);
}

/** The band at the end of a sleeve. */
function cuff(
  pen: SKRSContext2D,
  sleeve: Dot[],
  garment: TopCut,
  { main }: Cloth,
  isRight: boolean,
) {
  const { marks } = sleeveOf(garment);
  const [x, y] = marks.end;
  // The angle runs from a fixed point near the shoulder to the sleeve's end. Once turned by it, x
  // runs along the sleeve and y across it, so the seam at x -1.8 lies just before the end.
  const turn = Math.atan2(y - 12, x - 21.2);
  pen.save();
  trace(pen, sleeve);
  pen.clip();
  // The marks are those of the right sleeve, so the flip has to come before the move to them. The
  // clip is traced earlier, as its dots are already mirrored.
  if (!isRight) pen.scale(-1, 1);
  pen.translate(x, y);
  pen.rotate(turn);
  if (garment.ribs) {
    // A quarter turn back makes y run along the sleeve; the ribs then reach from 5 before its end
    // to 1 past it.
    pen.rotate(-Math.PI / 2);
    ribs(pen, [-14, -5], [28, 6], scale(main, 0.5));
  } else seam(pen, dots`-1.8 -20, -1.8 20`, scale(main, 0.5), 0.18);
  pen.restore();
}

/** One side of what lies around a neck. */
const flaps = {
  collar: dots`0.2 7.6, 4.4 4.6, 7.2 -1.6, 10 1.6, 9.6 6.6, 5.4 13.4`,
  lapel: dots`0.3 31, 6 9, 7.2 -1.4, 10.6 1, 13 12.5, 10 14, 13.4 16.4`,
};

function neck(pen: SKRSContext2D, garment: TopCut, { main, second }: Cloth) {
  const right = neckline(garment);
  const line = [...mirrored(right), ...right];
  const dark = scale(main, 0.45);
  switch (garment.neck) {
    case "round":
    case "deep":
      pen.strokeStyle = css(mix(main, second, garment.neck === "round" ? 0.25 : 0));
      pen.lineWidth = 2;
      trace(pen, line);
      pen.stroke();
      // The seam follows the band a little further out and lower: a dot at 10, 2 moves to 11.3,
      // 3.2.
      return seam(
        pen,
        line.map(([x, y]): Dot => [x * 1.13, y + 1.2]),
        dark,
        0.16,
      );
    case "high":
      cutOut(
        pen,
        dots`-7.4 0.6, -6.8 -6, 0 -5, 6.8 -6, 7.4 0.6, 4 4, 0 5, -4 4`,
        () => {
          pen.fillStyle = css(main);
          pen.fillRect(-20, -20, 40, 40);
          ribs(pen, [-9, -8], [18, 14], dark);
        },
        main,
      );
      return;
    case "collar":
    case "lapel":
      for (const side of [-1, 1])
        cutOut(
          pen,
          flaps[garment.neck].map(([x, y]): Dot => [side * x!, y!]),
          () => {
            pen.fillStyle = css(mix(main, white, garment.neck === "collar" ? 0.1 : 0.06));
            // The fill has to reach below the longest flap: a lapel ends at 31, this at 40.
            pen.fillRect(-20, -20, 40, 60);
          },
          main,
        );
      return;
    default:
      return seam(pen, line, dark, 0.5);
  }
}

/** It lies above the neckline, open towards the viewer. */
export function hood(pen: SKRSContext2D, { main, fill }: Cloth) {
  // Size leaves the two lowest dots in place, so the smaller inside shares the hood's lower edge
  // while its top drops from -20.4 to about -14.7.
  const shape = (size: number) =>
    bow(dots`0 9, 9 4, ${11.6 * size} -7, ${7.4 * size} ${-18 * size}, 0 ${-20.4 * size}`);
  cutOut(pen, whole(shape(1)), () => fill(pen), main);
  const inside = () => {
    pen.fillStyle = css(scale(main, 0.42));
    pen.fillRect(-20, -30, 40, 50);
  };
  cutOut(pen, whole(shape(0.72)), inside, scale(main, 0.4));
}

function opening(pen: SKRSContext2D, { front, length, neck: shape }: TopCut, cloth: Cloth) {
  // An opening starts where the neck leaves off; lapels meet at about 31.
  const from = shape === "lapel" ? 30 : shape === "collar" ? 8 : 9;
  const dark = scale(cloth.main, 0.45);
  if (front === "zip") {
    pen.fillStyle = css(mix(cloth.second, white, 0.2));
    pen.fillRect(-0.45, from, 0.9, 200);
    return seam(pen, dots`0 ${from}, 0 ${length}`, scale(cloth.second, 0.4), 0.2);
  }
  seam(pen, dots`-1.7 ${from}, -1.7 ${length + 4}`, dark, 0.18);
  seam(pen, dots`1.7 ${from}, 1.7 ${length + 4}`, dark, 0.18);
  const apart = shape === "lapel" ? 11 : 9.4;
  // Buttons stay 5 above the hem, and between lapels they also end before 52. With a length of 60,
  // lapels get two, at 33 and 44, and a collar gets five, from 11 to 48.6.
  for (let y = from + 3; y < Math.min(length - 5, shape === "lapel" ? 52 : 200); y += apart) {
    pen.fillStyle = css(mix(cloth.second, white, 0.25));
    disc(pen, 0, y, 0.72);
    pen.fillStyle = css(dark, 0.8);
    disc(pen, -0.2, y, 0.13);
    disc(pen, 0.2, y, 0.13);
  }
}

function pockets(pen: SKRSContext2D, { pockets: kind, length }: TopCut, dark: Colour) {
  if (kind === "chest") seam(pen, dots`7 19, 15.4 19, 15.4 28, 11.2 29.6, 7 28, 7 19`, dark, 0.24);
  // This pocket is measured from the hem and moves with the length, unlike the other two kinds.
  if (kind === "belly")
    seam(
      pen,
      dots`-14 ${length - 6}, -14 ${length - 14}, -9 ${length - 23}, 9 ${length - 23}, 14 ${length - 14}, 14 ${length - 6}`,
      dark,
      0.3,
    );
  if (kind === "hips")
    for (const side of [-1, 1])
      seam(
        pen,
        dots`${side * 8} 47, ${side * 18} 46, ${side * 18} 48.4, ${side * 8} 49.4, ${side * 8} 47`,
        dark,
        0.26,
      );
}

function print(pen: SKRSContext2D, name: NonNullable<Garment["print"]>, colour: Colour) {
  pen.fillStyle = css(colour);
  if (name === "bars") {
    for (const row of [0, 1, 2]) pen.fillRect(-50, 20 + row * 5, 100, 2.6);
    return;
  }
  if (name === "heart") {
    pen.beginPath();
    pen.moveTo(0, 36);
    pen.bezierCurveTo(-14, 27, -8, 18, 0, 24);
    pen.bezierCurveTo(8, 18, 14, 27, 0, 36);
    pen.fill();
    return;
  }
  // Names other than bars and heart share this disc; hills are then painted over it, so it seems
  // to stand behind them.
  disc(pen, 0, 26, name === "sun" ? 8 : 4.4);
  if (name !== "hills") return;
  pen.fillStyle = css(scale(colour, 0.7));
  trace(pen, dots`-13 38, -5 27, 0 33, 5 25, 13 38`);
  pen.fill();
}
