import { between, direction, distance } from "../../photos/joints";
import type { Dot } from "../../renderer/paint";
import { armpit, shoulder, slope } from "../cuts";
import type { Piece } from "../piece";
import type { Look } from "../tailor";
import type { Cloth } from "./cloth";
import { withoutHood } from "./hood";
import { type Line, lineAt, linesBetween, middle } from "./lines";
import { withNeckline } from "./neckline";
import { spreadSleeves } from "./spread";
import { layOut } from "./table";

/** There may be a collar or a hood above the neck. */
const above = 26;
const [chest, under] = armpit;

/** A top or a dress hangs straight from its shoulders, with its sleeves spread. */
export function layUpper(cloth: Cloth, { kinds, sleeves, places }: Look): Piece {
  const { armpit: pits, hem } = places;
  const hasSleeves = sleeves > 0.5;
  const scale = distance(...pits) / 2 / chest;
  const long = under + distance(middle(pits), middle(hem)) / scale;
  // Sleeves may lie at the sides.
  const reach = { ahead: (hasSleeves ? 4 : 9) * scale, back: 13 * scale };
  const sides = linesBetween(cloth, pits, hem, Math.ceil(long - under), reach);
  const yoke = yokeOf(places, sides[0]!, scale);
  const lineOf = (down: number) =>
    down < under ? yoke(down) : lineAt(sides, (down - under) / (long - under));
  const halfOf = (down: number) =>
    hasSleeves && down < under ? slope(Math.max(-9, down)) : distance(...lineOf(down)) / 2 / scale;
  const spread = hasSleeves ? spreadSleeves(cloth, places, scale, long) : undefined;
  const widest = Math.max(
    27,
    spread?.reach ?? 0,
    ...sides.map((line) => distance(...line) / 2 / scale),
  );
  const laid = layOut(cloth, { aside: widest + 3, above, below: long + 3 }, (down) => {
    const [left, right] = lineOf(down);
    const half = down < long ? halfOf(down) : 0;
    return (aside) =>
      spread?.at(aside, down) ??
      (Math.abs(aside) < half ? between(left, right, 0.5 + aside / half / 2) : undefined);
  });
  const isDress = kinds.dress > kinds.top ? long > 62 : long > 92 && kinds.dress > 0.15;
  const highest = hasSleeves ? under : shoulder[1];
  const piece: Piece = {
    ...laid,
    kind: isDress ? "dress" : "top",
    long: long - 1.6,
    half: (down) =>
      hasSleeves && down < under ? chest : halfOf(Math.min(long - 1, Math.max(highest, down))),
    ...(spread && { sleeves: spread.sleeves }),
  };
  return withNeckline(spread ? withoutHood(piece) : piece);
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
