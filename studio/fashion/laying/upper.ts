import { between, direction, distance } from "../../photos/joints";
import type { Dot } from "../../renderer/paint";
import { armpit, shoulder, slopeTo } from "../cuts";
import type { Piece } from "../piece";
import type { Look } from "../tailor";
import { type Cloth, edgeFrom, toneAt } from "./cloth";
import { withoutHood } from "./hood";
import { type Line, lineAt, linesBetween, middle } from "./lines";
import { withNeckline } from "./neckline";
import { centimetreOf, spreadSleeves } from "./spread";
import { layOut } from "./table";

/** There may be a collar or a hood above the neck. */
const above = 26;
const [chest, under] = armpit;

/** From the shoulders to the hem of a short dress, in centimetres. */
const shortest = 84;

/** A top or a dress hangs straight from its shoulders, with its sleeves spread. */
export function layUpper(cloth: Cloth, seen: Look): Piece {
  const look = seen.sleeves > 0.5 ? { ...seen, places: besideSleeves(cloth, seen.places) } : seen;
  const { scale, long, widest, lineAt, halfAt } = trunkOf(cloth, look, seen.places);
  const spread = look.sleeves > 0.5 ? spreadSleeves(cloth, look.places, scale, long) : undefined;
  const aside = Math.max(27, widest, spread?.reach ?? 0) + 3;
  const laid = layOut(cloth, { aside, above, below: long + 3 }, (down) => {
    const [left, right] = lineAt(down);
    const half = down < long ? halfAt(down) : 0;
    return (far) =>
      spread?.at(far, down) ??
      (Math.abs(far) < half ? between(left, right, 0.5 + far / half / 2) : undefined);
  });
  const { top, dress } = look.kinds;
  const isDress = dress > top ? long > 62 : long > 92 && dress > 0.15;
  const highest = spread ? under : shoulder[1];
  const piece: Piece = {
    ...laid,
    kind: isDress ? "dress" : "top",
    long: long - 1.6,
    half: (down) => halfAt(Math.min(long - 1, Math.max(highest, down))),
    ...(spread && { sleeves: spread.sleeves }),
  };
  return withNeckline(spread ? withoutHood(piece) : piece);
}

/** Where a sleeve hangs so close that no gap shows, its armpit lies as far inside as the sleeve is wide. */
function besideSleeves(cloth: Cloth, places: Look["places"]): Look["places"] {
  const { armpit: pits, hem, sleeve: ends } = places;
  const centimetre = distance(...pits) / 2 / chest;
  const [left, right] = ([0, 1] as const).map((side) => {
    const [pit, other] = [pits[side], side === 0 ? 1 : 0] as const;
    const gap = between(pit, between(hem[side], ends[side]), 0.4);
    const isOutside = distance(ends[side], hem[other]) > distance(hem[side], hem[other]);
    if (!isOutside || toneAt(cloth, gap)[3]! < 128) return pit;
    const [across, down] = direction(pits[other], pit);
    const reach = { ahead: 7 * centimetre, back: 7 * centimetre };
    const edge = edgeFrom(cloth, pit, [across, down], reach);
    const inwards = edge === undefined ? 0 : Math.max(0, 7 * centimetre - edge);
    return [pit[0] - across * inwards, pit[1] - down * inwards] as const;
  });
  return { ...places, armpit: [left!, right!] };
}

/** How large the trunk of a garment is on its photo, and the lines across it by the centimetres from its neck. */
function trunkOf(cloth: Cloth, { kinds, sleeves, places }: Look, seen: Look["places"]) {
  const { armpit: pits, hem } = places;
  const hasSleeves = sleeves > 0.5;
  const tall = distance(middle(pits), middle(hem));
  // Without sleeves the chest is easily taken for the wider skirt below it, but a dress is so long at least.
  const most = kinds.dress > kinds.top && !hasSleeves ? tall / (shortest - under) : tall;
  const scale = hasSleeves
    ? centimetreOf(seen, distance(middle(seen.neck), middle(hem)))
    : Math.min(distance(...pits) / 2 / chest, most);
  const long = under + tall / scale;
  // Sleeves may lie at the sides.
  const reach = { ahead: (hasSleeves ? 4 : 9) * scale, back: 13 * scale };
  const sides = linesBetween(cloth, pits, hem, Math.ceil(long - under), reach);
  const yoke = yokeOf(places, sides[0]!, scale);
  const halfOf = (line: Line) => distance(...line) / 2 / scale;
  const slope = slopeTo(halfOf(sides[0]!));
  const lineOf = (down: number) =>
    down < under ? yoke(down) : lineAt(sides, (down - under) / (long - under));
  return {
    scale,
    long,
    widest: Math.max(...sides.map(halfOf)),
    lineAt: lineOf,
    halfAt: (down: number) =>
      hasSleeves && down < under ? slope(Math.max(-9, down)) : halfOf(lineOf(down)),
  };
}

/** The lines above the armpits: a collar, the neck, the shoulders. */
function yokeOf({ neck, shoulder: tips, armpit: pits }: Look["places"], last: Line, scale: number) {
  const [across, down] = direction(middle(pits), middle(neck));
  const lifted = ([x, y]: Dot): Dot => [x + across * above * scale, y + down * above * scale];
  const collar: Line = [lifted(neck[0]), lifted(neck[1])];
  const tip = shoulder[1];
  return (far: number): Line => {
    if (far < 0) return lineAt([neck, collar], -far / above);
    if (far < tip) return lineAt([neck, tips], far / tip);
    return lineAt([tips, last], (far - tip) / (under - tip));
  };
}
