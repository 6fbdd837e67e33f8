import { curve, dots, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import type { Sleeve } from "./piece";

/** All lengths of clothes are in centimetres, from the middle between the shoulders or of the waist. */
export interface TopCut {
  kind: "top" | "dress";
  neck: "round" | "deep" | "collar" | "high" | "hood" | "lapel" | "straps" | "square";
  /** 0 for none, 1 down to the wrist. */
  sleeve: number;
  length: number;
  /** Half widths at the waist and at the hem. */
  waist?: number;
  hem?: number;
  /** How wide the sleeves are, 1 as usual. */
  loose?: number;
  /** It opens in front, with buttons or a zip. */
  front?: "buttons" | "zip";
  pockets?: "chest" | "belly" | "hips";
  /** The ends of the sleeves and the hem are knitted. */
  ribs?: true;
  belt?: true;
  /** Filled with down between its seams. */
  quilted?: true;
}

export interface BottomCut {
  kind: "trousers" | "skirt";
  length: number;
  /** Half the width of the waist, and of a leg or the skirt at its end. */
  waist?: number;
  hem: number;
  detail?: "jeans" | "crease" | "string" | "pleats";
}

export type Cut = TopCut | BottomCut;

export const isTop = (cut: Cut): cut is TopCut => cut.kind === "top" || cut.kind === "dress";

/** So many pieces are between two of them. */
const parts = 8;

/** A line through some places, close enough to be drawn as straight pieces. */
export function bow(dots: readonly Dot[]): Dot[] {
  const at = (index: number) => dots[Math.min(dots.length - 1, Math.max(0, index))]!;
  return dots.slice(1).flatMap((_, index) =>
    Array.from({ length: parts }, (_part, part): Dot => {
      const t = part / parts;
      const value = (side: 0 | 1) => {
        const [a, b, c, d] = [index - 1, index, index + 1, index + 2].map((i) => at(i)[side]);
        return (
          0.5 *
          (2 * b! +
            (c! - a!) * t +
            (2 * a! - 5 * b! + 4 * c! - d!) * t * t +
            (3 * b! - a! - 3 * c! + d!) * t * t * t)
        );
      };
      return [value(0), value(1)];
    }),
  );
}

export const mirrored = (dots: readonly Dot[]): Dot[] =>
  dots.map(([x, y]): Dot => [-x, y]).reverse();

export const shoulder: Dot = [20.5, 4.5];
export const armpit: Dot = [22.5, 22];

/** Half the width of a top with sleeves, from its collar down to the armpits. */
const slope = curve`-9 6.6, 0 8.8, 4.5 20.5, 22 22.5`;

/** The same for one that is so wide at the armpits. */
export const slopeTo = (half: number) => (down: number) =>
  slope(down) * (1 + (half / armpit[0] - 1) * smooth(shoulder[1], armpit[1], down));

/** The right half of a neckline, from its lowest place to the shoulder. */
const necks: Record<TopCut["neck"], readonly Dot[]> = {
  round: dots`0 9.5, 4.5 8, 7.6 3.6, 8.6 0`,
  deep: dots`0 19, 4 11, 7.4 3.4, 8.4 0`,
  collar: dots`0 8, 3.4 5.4, 6.4 1.8, 7.4 0`,
  high: dots`0 4, 3.6 3.4, 6.4 1.4, 7.2 0`,
  hood: dots`0 10, 4.2 7.6, 7.2 3, 8 0`,
  lapel: dots`0 30, 3.4 19, 6.4 6, 7.6 0`,
  straps: dots`0 14, 5 13.4, 10 10.6, 11.6 1.6`,
  square: dots`0 11, 6 11, 11.4 10.4, 12.4 1.6`,
};

export const neckline = ({ neck }: TopCut): Dot[] => [...bow(necks[neck]), necks[neck].at(-1)!];

/** The right half of the trunk of a top, from the neckline to the middle of the hem. */
export function trunkOf(cut: TopCut): Dot[] {
  const { neck, sleeve, length, waist = 22, hem = 23.5 } = cut;
  const isBare = neck === "straps" || neck === "square";
  const edge: Dot[] = isBare
    ? bow([neck === "straps" ? [14, 1.6] : [16.6, 2.4], [15.4, 10], [17.4, 17.5], armpit])
    : sleeve === 0
      ? bow([[17.4, 3.6], [16.4, 11], [18.4, 18.6], armpit])
      : bow([shoulder, [19, 12], armpit]);
  const side = bow([
    armpit,
    [waist, Math.min(42, length * 0.62)],
    [(waist + hem) / 2 + 0.6, length * 0.8],
    [hem, length],
  ]);
  return [
    ...neckline(cut),
    ...edge,
    ...side,
    [hem, length],
    ...bow(dots`${hem} ${length}, ${hem * 0.5} ${length + 1.1}, 0 ${length + 1.4}`),
  ];
}

/** Of sleeves that reach the wrists. */
export const longSleeve = 57;

/** The right sleeve: where it begins and ends, and its outline. */
export function sleeveOf({ sleeve, loose = 1 }: TopCut): { marks: Sleeve; outline: Dot[] } {
  const turn = sleeve > 0.5 ? 1.12 : 0.72;
  const run: Dot = [Math.cos(turn), Math.sin(turn)];
  const across: Dot = [run[1], -run[0]];
  const long = longSleeve * sleeve;
  const wide = (10.2 - 4.6 * sleeve) * loose;
  const root: Dot = [21.2, 12];
  const end: Dot = [root[0] + run[0] * long, root[1] + run[1] * long];
  const at = (down: number, aside: number): Dot => [
    root[0] + run[0] * down + across[0] * aside,
    root[1] + run[1] * down + across[1] * aside,
  ];
  const outline: Dot[] = [
    ...bow([
      shoulder,
      at(long * 0.3, 8.6 * loose ** 0.5),
      at(long * 0.65, (wide + 8) / 2),
      at(long, wide),
    ]),
    at(long, wide),
    at(long, -wide),
    ...bow([
      at(long, -wide),
      at(long * 0.6, -(wide + 8.4) / 2),
      at(Math.max(6, long * 0.2), -8.6),
      armpit,
    ]),
    // It goes on below the trunk, so that no gap shows at the seam.
    [14, 20],
    [14, 8],
  ];
  return { marks: { shoulder, armpit, end }, outline };
}

/** The right half of trousers or of a skirt, from the waist to its middle. */
export function bottomOf({ kind, length, waist = 18, hem }: BottomCut): Dot[] {
  if (kind === "skirt")
    return [
      [0, 1],
      ...bow(dots`0 1, ${waist * 0.6} 0.6, ${waist} 0`),
      ...bow([
        [waist, 0],
        [Math.max(waist + 4, hem * 0.72), Math.min(20, length * 0.45)],
        [hem, length],
      ]),
      ...bow(dots`${hem} ${length}, ${hem * 0.5} ${length + 1.6}, 0 ${length + 2}`),
    ];
  const knee = crotch + (length - crotch) * 0.45;
  const inner = 1.4 + (length - crotch) * 0.06;
  return [
    [0, 1],
    ...bow(dots`0 1, ${waist * 0.6} 0.6, ${waist} 0`),
    ...bow(
      dots`${waist} 0, 25 20, ${(25 + inner + 2 * hem) / 2 + 0.6} ${knee}, ${inner + 2 * hem} ${length}`,
    ),
    [inner + 2 * hem, length],
    [inner, length],
    ...bow(dots`${inner} ${length}, ${inner * 0.6} ${knee}, 0.6 ${crotch + 3}, 0 ${crotch}`),
  ];
}

/** So far below the waist the legs part. */
export const crotch = 27;

/** Half the width of an outline, so far down. */
export function halfOf(outline: readonly Dot[]): (down: number) => number {
  const rows: number[] = [];
  outline.slice(1).forEach(([x, y], index) => {
    const [fromX, fromY] = outline[index]!;
    for (let row = Math.ceil(Math.min(y, fromY)); row <= Math.max(y, fromY); row++) {
      const part = y === fromY ? 1 : (row - fromY) / (y - fromY);
      rows[Math.max(0, row)] = Math.max(rows[row] ?? 0, fromX + (x - fromX) * part);
    }
  });
  return (down) => rows[Math.min(rows.length - 1, Math.max(0, Math.round(down)))] ?? 1;
}
