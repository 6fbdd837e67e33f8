import { createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { lay, type Weave } from "../clothes/fabric";
import { type Colour, css, hex, mix, scale, white } from "../renderer/colour";
import { dots } from "../renderer/curves";
import { type Dot, disc } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import {
  type BottomCut,
  bottomOf,
  bow,
  type Cut,
  crotch,
  halfOf,
  isTop,
  mirrored,
  neckline,
  sleeveOf,
  type TopCut,
  trunkOf,
} from "./cuts";
import type { Piece } from "./piece";

/** What a garment of the catalog looks like. Colours are written as "#rrggbb". */
export type Garment = Cut & {
  colour: string;
  second?: string;
  weave?: Weave;
  /** Of the figures in the cloth, in centimetres. */
  size?: number;
  print?: "sun" | "hills" | "bars" | "heart";
};

const dense = 8;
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
    ...(hasHood && { hood: cloth.main }),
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

interface Cloth {
  main: Colour;
  second: Colour;
  /** Fills a part of a garment that is clipped. */
  fill(pen: SKRSContext2D, turn?: number): void;
}

function clothOf(garment: Garment): Cloth {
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

function trace(pen: SKRSContext2D, dots: readonly Dot[]) {
  pen.beginPath();
  for (const [x, y] of dots) pen.lineTo(x, y);
}

const whole = (half: readonly Dot[]) => [...half, ...mirrored(half)];

/** One part of a garment with its cloth, and the shade along its edge. */
function cutOut(pen: SKRSContext2D, dots: readonly Dot[], fill: () => void, edge: Colour) {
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

function seam(pen: SKRSContext2D, dots: readonly Dot[], colour: Colour, width = 0.28) {
  pen.strokeStyle = css(colour, 0.75);
  pen.lineWidth = width;
  trace(pen, dots);
  pen.stroke();
}

function sewTop(
  pen: SKRSContext2D,
  garment: Garment & TopCut,
  cloth: Cloth,
  trunk: Dot[],
  sleeve?: Dot[],
) {
  const { main, second } = cloth;
  const dark = scale(main, 0.5);
  if (sleeve) {
    const turn = garment.sleeve > 0.5 ? -0.45 : -0.85;
    cutOut(pen, sleeve, () => cloth.fill(pen, turn), main);
    cutOut(pen, mirrored(sleeve), () => cloth.fill(pen, -turn), main);
    for (const side of [sleeve, mirrored(sleeve)]) cuff(pen, side, garment, cloth, side === sleeve);
  }
  cutOut(pen, whole(trunk), () => cloth.fill(pen), main);
  const hem = garment.length - (garment.ribs ? 5 : 1.6);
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
  const turn = Math.atan2(y - 12, x - 21.2);
  pen.save();
  trace(pen, sleeve);
  pen.clip();
  if (!isRight) pen.scale(-1, 1);
  pen.translate(x, y);
  pen.rotate(turn);
  if (garment.ribs) {
    pen.rotate(-Math.PI / 2);
    ribs(pen, [-14, -5], [28, 6], scale(main, 0.5));
  } else seam(pen, dots`-1.8 -20, -1.8 20`, scale(main, 0.5), 0.18);
  pen.restore();
}

function ribs(pen: SKRSContext2D, [left, top]: Dot, [wide, tall]: Dot, colour: Colour) {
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
      for (const side of [-1, 1])
        cutOut(
          pen,
          dots`0.2 7.6, 4.4 4.6, 7.2 -1.6, 10 1.6, 9.6 6.6, 5.4 13.4`.map(
            ([x, y]): Dot => [side * x!, y!],
          ),
          () => {
            pen.fillStyle = css(mix(main, white, 0.1));
            pen.fillRect(-20, -20, 40, 40);
          },
          main,
        );
      return;
    case "lapel":
      for (const side of [-1, 1])
        cutOut(
          pen,
          dots`0.3 31, 6 9, 7.2 -1.4, 10.6 1, 13 12.5, 10 14, 13.4 16.4`.map(
            ([x, y]): Dot => [side * x!, y!],
          ),
          () => {
            pen.fillStyle = css(mix(main, white, 0.06));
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
function hood(pen: SKRSContext2D, { main, fill }: Cloth) {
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
  disc(pen, 0, 26, name === "sun" ? 8 : 4.4);
  if (name !== "hills") return;
  pen.fillStyle = css(scale(colour, 0.7));
  trace(pen, dots`-13 38, -5 27, 0 33, 5 25, 13 38`);
  pen.fill();
}

function sewBottom(pen: SKRSContext2D, garment: Garment & BottomCut, cloth: Cloth, outline: Dot[]) {
  const { kind, detail, length, waist = 18 } = garment;
  const { main, second } = cloth;
  const dark = scale(main, 0.5);
  cutOut(pen, whole(outline), () => cloth.fill(pen), main);
  pen.save();
  trace(pen, whole(outline));
  pen.clip();
  const thread = detail === "jeans" ? mix(second, white, 0.1) : dark;
  const hem = length - 2.4;
  seam(pen, dots`-70 ${hem}, 0 ${hem + (kind === "skirt" ? 2 : 0)}, 70 ${hem}`, thread, 0.2);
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
  if (detail === "string") {
    for (const side of [-1, 1])
      seam(pen, dots`${side} 3, ${side * 2} 9, ${side * 1.6} 14`, white, 0.55);
    return;
  }
  pen.fillStyle = css(mix(second, white, 0.3));
  disc(pen, 0, 2.9, 0.9);
}
