/*
 * Lays skirts and trousers straight, from the places marked on their photo. Both first find how
 * many dots make a centimetre, then the lines from edge to edge between waist and hem, and from
 * these half the width at each height. That width shapes the laid picture, for which layOut is
 * told where on the photo each place comes from, and it goes along with the piece as its `half`.
 */
import { between, distance } from "../../photos/joints";
import { range } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import type { Piece } from "../piece";
import type { Look } from "../tailor";
import type { Cloth } from "./cloth";
import { evened, lineAt, linesBetween, middle, valueAt } from "./lines";
import { layOut } from "./table";

/** Half the width of the waist, in centimetres. */
const waist = 18;

/** A skirt hangs straight from its waist. */
export function laySkirt(cloth: Cloth, { places: { waist: band, hem } }: Look): Piece {
  // Dots of the photo for a centimetre: a waistband 360 dots wide gives 360 / 2 / 18 = 10.
  const scale = distance(...band) / 2 / waist;
  const long = distance(middle(band), middle(hem)) / scale;
  const reach = { ahead: 12 * scale, back: 12 * scale };
  const lines = linesBetween(cloth, band, hem, Math.ceil(long), reach);
  const halves = lines.map((line) => distance(...line) / 2 / scale);
  const half = (down: number) => valueAt(halves, down / long);
  const room = { aside: Math.max(...halves) + 4, above: 3, below: long + 3 };
  const laid = layOut(cloth, room, (down) => {
    const [left, right] = lineAt(lines, down / long);
    const wide = down > 0 && down < long ? half(down) : 0;
    // From edge to edge the share runs from 0 to 1, so halfway to the right edge it is 0.75. Above
    // the waist and below the hem `wide` is 0, and nothing is laid.
    return (aside) =>
      Math.abs(aside) < wide ? between(left, right, 0.5 + aside / wide / 2) : undefined;
  });
  const inside = (down: number) => Math.min(long * 0.97, Math.max(long * 0.03, down));
  return { ...laid, kind: "skirt", long: long - 1.8, half: (down) => half(inside(down)) };
}

/** Half the gap between two legs, so far below the crotch. */
const gapAt = (down: number) => Math.max(0, down) * 0.06;

/** The legs of trousers lie side by side. */
export function layTrousers(cloth: Cloth, { places }: Look): Piece {
  const { waist: band, hem, crotch, inside } = places;
  const tall = distance(middle(band), middle(hem));
  const seat = distance(middle(band), crotch);
  const usual = distance(...band) / 2 / waist;
  // Long ones end at the ankles, whoever wears them.
  const scale = tall > 80 * usual || tall > 2.3 * seat ? tall / 99 : usual;
  const long = tall / scale;
  // At least 3 centimetres of leg remain, since innerAt divides by `long - rise`.
  const rise = Math.min(long - 3, Math.max(15, seat / scale));
  const many = Math.ceil(long);
  const reach = { ahead: 9 * scale, back: 9 * scale };
  const lines = linesBetween(cloth, band, hem, many, reach);
  /** The seam in the middle of the seat, and then the inner edge of a leg. */
  const innerAt = (down: number, side: 0 | 1): Dot =>
    down < rise
      ? between(middle(band), crotch, down / rise)
      : between(crotch, inside[side], (down - rise) / (long - rise));
  // Above the crotch this is half the whole line; below, the mean width of both legs, moved
  // outwards by half the gap.
  const widthAt = (down: number) => {
    const line = lineAt(lines, down / long);
    if (down < rise) return distance(...line) / 2 / scale;
    const legs = ([0, 1] as const).map((side) => distance(line[side], innerAt(down, side)));
    return gapAt(down - rise) + (legs[0]! + legs[1]!) / 2 / scale;
  };
  const halves = evened(range(many + 1).map((at) => widthAt((at / many) * long)));
  const half = (down: number) => valueAt(halves, Math.min(many - 1, Math.max(1, down)) / many);
  const room = { aside: Math.max(...halves) + 4, above: 3, below: long + 3 };
  const laid = layOut(cloth, room, (down) => {
    const line = lineAt(lines, down / long);
    const inner = [innerAt(down, 0), innerAt(down, 1)] as const;
    const wide = down > 0 && down < long ? half(down) : 0;
    const gap = gapAt(down - rise);
    // Each leg is laid from its inner to its outer edge. With a gap of 1.2 and a width of 13.2, a
    // place 7.2 aside comes from the middle of the leg.
    return (aside) => {
      const far = Math.abs(aside);
      const side = aside < 0 ? 0 : 1;
      return far < gap || far > wide
        ? undefined
        : between(inner[side], line[side], (far - gap) / (wide - gap));
    };
  });
  return { ...laid, kind: "trousers", long: long - 0.6, crotch: rise, half };
}
