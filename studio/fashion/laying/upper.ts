import { between, direction, distance } from "../../photos/joints";
import { middleOf, range, smooth, steps } from "../../renderer/curves";
import { copyOf, type Dot } from "../../renderer/paint";
import { armpit, slopeTo } from "../cuts";
import { isCovered, type Piece } from "../piece";
import type { Look } from "../tailor";
import { type Cloth, edgeFrom, toneAt } from "./cloth";
import { evened, lineAt, linesBetween, middle, valueAt } from "./lines";
import { centimetreOf, markSleeves } from "./markSleeves";
import { withNeckline } from "./neckline";
import { layOut } from "./table";

/** There may be a collar or a hood above the neck. */
const above = 26;
const [chest, under] = armpit;

/** From the shoulders to the hem of a short dress, in centimetres. */
const shortest = 84;

/** There may be so much of a sleeve around the middle of its end. */
const wide = 12;

/** A top or a dress hangs straight from its shoulders; its sleeves lie beside it as on the photo. */
export function layUpper(cloth: Cloth, told: Look): Piece {
  const isSleeved = told.sleeves > 0.5 && !areAstray(told.places);
  const seen = isSleeved ? told : withShortSleeves(cloth, told);
  const look = seen.sleeves > 0.5 ? { ...seen, places: besideSleeves(cloth, seen.places) } : seen;
  const { scale, long, widest, placeAt, halfAt } = trunkOf(cloth, look, seen.places);
  const sleeves = look.sleeves > 0.5 ? markSleeves(look.places, placeAt, scale) : undefined;
  const ends = (sleeves ?? []).map(({ end }) => end);
  const room = {
    aside: Math.max(27, widest, ...ends.map(([aside]) => Math.abs(aside) + wide)) + 3,
    above,
    below: Math.max(long, ...ends.map(([, down]) => down + wide)) + 3,
  };
  const laid = layOut(cloth, room, (down) => {
    const half = down < under ? chest : down < long ? halfAt(down) : 0;
    return (aside) => (sleeves || Math.abs(aside) < half ? placeAt(aside, down) : undefined);
  });
  const { top, dress } = look.kinds;
  const isDress = dress > top ? long > 62 : long > 92 && dress > 0.15 * top;
  const piece: Piece = {
    ...laid,
    kind: isDress ? "dress" : "top",
    long: long - 1.6,
    half: (down) => halfAt(Math.min(long - 1, down)),
    ...(sleeves && { sleeves }),
  };
  return withNeckline(sleeves ? withoutHood(piece) : piece);
}

/** On a table a hood lies above the shoulders; on a body it hangs behind them. */
function withoutHood(piece: Piece): Piece {
  const { picture, scale } = piece;
  const [axis, neck] = piece.origin;
  const hasHood = [-5, 0, 5].every((x) => isCovered(picture, axis + x * scale, neck - 9 * scale));
  if (!hasHood) return piece;
  const canvas = copyOf(picture);
  canvas.getContext("2d").clearRect(0, 0, canvas.width, neck);
  return { ...piece, picture: canvas, hood: true };
}

/** Whether the end of a sleeve was taken for a place on the trunk. */
const areAstray = ({ armpit: [left, right], sleeve }: Look["places"]) =>
  Math.max(sleeve[0][0] - left[0], right[0] - sleeve[1][0]) > 0.08 * distance(left, right);

/** Short sleeves that were cut in one piece with a garment end where its outline steps inwards at both sides. */
function withShortSleeves({ width, data }: Cloth, look: Look): Look {
  const top = Math.round(middle(look.places.neck)[1]),
    tall = middle(look.places.hem)[1] - top;
  const reach = Math.round(0.03 * tall);
  const isCloth = (x: number, y: number) => data[4 * (y * width + x) + 3]! > 128;
  const ends = ([0, 1] as const).map((side) => {
    const columns = range(width);
    if (side === 1) columns.reverse();
    const edgeAt = (y: number) => columns.findIndex((x) => isCloth(x, y));
    const steps = range(Math.round(0.55 * tall)).map((row) => {
      const y = top + Math.round(0.1 * tall) + row;
      return { y, outer: edgeAt(y - reach), inner: edgeAt(y + reach) };
    });
    const deepest = steps.reduce((best, step) =>
      step.inner - step.outer > best.inner - best.outer ? step : best,
    );
    const { y, outer, inner } = deepest;
    const dot = (edge: number): Dot => [columns[edge]!, y];
    return {
      step: inner - outer,
      end: dot((outer + inner) >> 1),
      pit: [columns[inner]!, Math.min(y, look.places.armpit[side][1])] as const,
    };
  });
  const [left, right] = ends;
  // Sleeves that hang close to the trunk are seen from the side, and tell little.
  const least = look.sleeves > 0.5 ? 0.32 * distance(...look.places.armpit) : 0;
  if (Math.min(left!.step, right!.step) < reach || left!.step + right!.step < least) return look;
  const places = {
    ...look.places,
    sleeve: [left!.end, right!.end] as const,
    armpit: [left!.pit, right!.pit] as const,
  };
  return { ...look, sleeves: 1, places };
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

/** How large the trunk of a garment is on its photo, and where its centimetres from the neck lie there. */
function trunkOf(cloth: Cloth, { kinds, sleeves, places }: Look, seen: Look["places"]) {
  const { neck, armpit: pits, hem } = places;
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
  const lines = linesBetween(cloth, pits, hem, Math.ceil(long - under), reach);
  const halves = lines.map((line) => distance(...line) / 2 / scale);
  const slope = slopeTo(halves[0]!);
  const [across, upright] = acrossOf(seen);
  const [x, y] = middle(pits);
  // Sleeves that were cut in one piece with a garment begin far below the armpits.
  const yoke = Math.min(
    hasSleeves ? 1.3 : Number.POSITIVE_INFINITY,
    distance(middle(neck), middle(pits)) / scale / under,
  );
  const at = (right: number, low: number): Dot => [
    x + across * right - upright * low,
    y + upright * right + across * low,
  ];
  // On a hanger a garment may hang aslant: its rows lie below each other again.
  const foot = middle(lineAt(lines, 0.9));
  const slant = (across * (foot[0] - x) + upright * (foot[1] - y)) / (0.9 * (long - under) * scale);
  const lay = (aside: number, down: number) => {
    const low = (down - under) * scale;
    return down < under ? at(aside * scale, yoke * low) : at(aside * scale + slant * low, low);
  };
  const drop = shouldersOn(cloth, lay);
  const rise = hemOn(cloth, lay, long, 0.9 * halves.at(-2)!);
  return {
    scale,
    long,
    widest: Math.max(...halves),
    /** Cloth is laid as one piece, so that its stripes and checks stay straight. */
    placeAt: (aside: number, down: number) => {
      const shoulder = drop(aside) * Math.min(1, Math.max(0, (under - down) / 14));
      const hem = rise(aside) * smooth(long - 16, long - 2, down);
      return lay(aside, down + shoulder + hem);
    },
    halfAt: (down: number) =>
      down < under ? slope(Math.max(-9, down)) : valueAt(halves, (down - under) / (long - under)),
  };
}

/** Tells how much lower than on a body the shoulders of a garment lie, by the way from its middle. */
function shouldersOn(cloth: Cloth, lay: (aside: number, down: number) => Dot) {
  const [left, right] = [-1, 1].map((side) =>
    middleOf(
      steps(12, 18.1, 1).map((far) => {
        const usual = 0.385 * (far - 8.8);
        const first = steps(usual, usual + 8, 0.5).find(
          (down) => toneAt(cloth, lay(side * far, down))[3]! > 128,
        );
        return (first ?? usual) - usual;
      }),
    ),
  );
  return (aside: number) => left! + (right! - left!) * Math.min(1, Math.max(0, 0.5 + aside / 30));
}

/** Tells how much sooner than told a garment ends, by the way from its middle: on hangers hems are bows. */
function hemOn(
  cloth: Cloth,
  lay: (aside: number, down: number) => Dot,
  long: number,
  half: number,
) {
  const ends = steps(-1, 1.01, 0.05).map((at) =>
    steps(-8, 0.1, 0.25).findLast((far) => toneAt(cloth, lay(at * half, long + far))[3]! > 128),
  );
  const even = evened(ends);
  return (aside: number) => valueAt(even, 0.5 + aside / half / 2);
}

/** The direction across a garment that goes best with all of its places. */
export function acrossOf({ neck, shoulder, armpit: pits, hem }: Look["places"]): Dot {
  const [top, foot] = [middle(neck), middle(hem)];
  // Its middle line stands upright on it.
  const ways = [[foot[1] - top[1], top[0] - foot[0]] as const].concat(
    [shoulder, pits, hem].map(([left, right]) => [right[0] - left[0], right[1] - left[1]] as const),
  );
  const sum = (at: 0 | 1) => ways.reduce((all, way) => all + way[at], 0);
  return direction([0, 0], [sum(0), sum(1)]);
}
