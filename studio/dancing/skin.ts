import { between } from "../photos/joints";
import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { cutsOf, type Dancer } from "./dancers";
import { around, atMost, type Bearing, long, plus, way } from "./rig";

/** How far the middle of a chest is before the spine, in the measure of painted figures. */
const DEEP = 0.5;

/** From 0 to 1 as evenly as bones go: nothing between two joints is bent. */
const along = (from: number, to: number, at: number) =>
  Math.max(0, Math.min(1, (at - from) / (to - from)));

/** How far a dot goes along with each foot, up with it, and with a knee that bends outwards. */
function legsOf({ legs: [left, right], hips, unit, stands }: Dancer) {
  // Feet that aren't seen apart go together.
  if (!left || !right) return () => ({ feet: stands ? [0.5, 0.5] : [0, 0], lift: 0, knee: 0 });
  const [knee, ankle] = [between(left.knee, right.knee), between(left.ankle, right.ankle)];
  return ([x, y]: Dot) => {
    const middle = knee[0] + ((ankle[0] - knee[0]) * (y - knee[1])) / (ankle[1] - knee[1]);
    const side = smooth(-0.12 * unit, 0.12 * unit, x - middle);
    const lift = along(hips[1], knee[1], y);
    const bow = lift * along(ankle[1], knee[1], y);
    return { feet: [1 - side, side], lift, knee: bow * (2 * side - 1) };
  };
}

/** How far a dot goes along with each part of a body. There is no seam between any two. */
function sharesOf(dancer: Dancer) {
  const { photo, face, size, neck, hips, shoulders, ground, unit, stands } = dancer;
  const { height } = photo;
  const { top } = cutsOf(dancer);
  const legs = legsOf(dancer);
  return (dot: Dot) => {
    const [a, b] = way(face, dot);
    return {
      dot,
      ...legs(dot),
      /** So far beside the spine, and so far before it: bodies are round. */
      aside: Math.max(-2, Math.min(2, (dot[0] - hips[0]) / unit)),
      depth: DEEP * Math.max(0, 1 - ((dot[0] - hips[0]) / unit / 2) ** 2),
      /** Long hair and the hem of a skirt come after the rest. */
      loose: Math.max(
        smooth(1, 3, Math.abs(a) / size) * smooth(0.5, 2, b / size) * smooth(6, 3.5, b / size),
        smooth(0.4, 1.6, Math.abs(dot[0] - hips[0]) / unit) *
          smooth(hips[1], hips[1] + 1.5 * unit, dot[1]) *
          smooth(ground - unit, ground - 2.5 * unit, dot[1]),
      ),
      // Legs stay straight; whoever sits moves less the nearer to their seat.
      hips: stands ? along(ground, hips[1], dot[1]) : smooth(ground, hips[1] - 0.5 * unit, dot[1]),
      // Beyond its edges a photo shows nothing that could come up, or down.
      rise: ground > height ? smooth(height, height - 2.5 * unit, dot[1]) : 1,
      sink: top ? Math.min(0.6, Math.max(0, dot[1] / unit / 7)) : 1,
      chest: smooth(hips[1], neck[1], dot[1]),
      // Hair belongs to the head, and ends softly on the shoulders.
      head: smooth(2.6, 1.2, Math.hypot(a / 1.5, b < 0 ? 0.62 * b : 0.95 * b) / size),
      /** The middle of a face stands out. */
      brow: Math.max(0, 1 - (a / size / 1.2) ** 2 - (b / size / 1.7) ** 2),
      shoulders: shoulders.map((at) => Math.exp(-((long(way(at, dot)) / unit / 1.1) ** 2))),
    };
  };
}

/**
 * So far heads go to a side, compared to how wide their photo is: less away from an edge that cuts somebody off, and
 * at least. So much of it films may leave out.
 */
const FAR = 0.16,
  CUT = 0.05,
  LEAST = 0.015,
  EDGE = 0.07;

/** How much larger the side of a chest is seen that comes forward. */
const NEARER = 0.06;

/** So far, at most, hair and hems stay behind, in the measure of painted figures. */
const LATE = 0.07;

/** How far knees go outwards, compared to how far legs are bent. */
const KNEES = 0.3;

/** So far a neck turns before its skin is seen to fold. */
const NECK = 0.18;

/** How far hips go aside and down, compared to how high they are: those of animals are low. */
const SHEAR = 0.5,
  SINK = 0.25;

/** Chins stay in a film: so much of a photo is left below the middle of a face, in the measure of that face. */
const CHIN = 2.6;

/** Where some dots of a photo are when whoever is on it moves; what is loose follows from how they were before. */
type Skin = (bearing: Bearing, before?: Bearing) => Dot[];

export function createSkin(dancer: Dancer, dots: readonly Dot[]): Skin {
  const { photo, face, size, neck, hips, reach, unit } = dancer;
  const low = dancer.ground - hips[1],
    lowest = Math.min(SINK * low, Math.max(0, photo.height - face[1] - CHIN * size));
  // Heads turn about their own neck, not about the middle of the shoulders.
  const nape = plus(face, way(face, neck), 0.6);
  const shares = dots.map(sharesOf(dancer));
  const { left, right } = cutsOf(dancer);
  const rooms = [face[0], photo.width - face[0]].map((room, side) => {
    const far = (side === 0 ? right : left) ? CUT : FAR;
    return Math.max(
      LEAST * photo.width,
      Math.min(far * photo.width, room - 2 * size - EDGE * photo.width),
    );
  });
  const move = (bearing: Bearing) => {
    const { shift, chest, head, look, turn, shoulders, feet } = bearing;
    // Heads stay on the photo, and where it cuts off a hip the film does so too.
    const aside = atMost(SHEAR * low, shift[0] * unit),
      sways = [aside, aside + DEEP * turn * unit + chest * long(way(hips, face))];
    const part = Math.min(
      1,
      ...sways.map((sway) => rooms[sway < 0 ? 0 : 1]! / Math.abs(sway || 1)),
    );
    const down = Math.min(lowest, Math.max(shift[1] * unit, -0.6 * reach.top)),
      round = part * turn;
    const lean = part * chest,
      nod = Math.max(-NECK, Math.min(NECK, head - lean));
    return shares.map((share) => {
      const lift = shoulders.reduce(
        (sum, far, side) => sum + far * (share.shoulders[side] ?? 0),
        0,
      );
      const nodding = around(nape, nod * share.head, share.dot);
      const looking = plus(nodding, look, 0.22 * size * share.brow);
      // What comes forward is seen a little larger.
      const { aside: beside, depth } = share;
      const high = looking[1] - hips[1];
      const turning: Dot = [
        share.chest * unit * (depth * round - (beside * round ** 2) / 2),
        share.chest * (lift * unit + NEARER * beside * round * high),
      ];
      const leaning = around(hips, lean * share.chest, plus(looking, turning));
      // Feet leave the ground by their own steps only.
      const far = share.hips * (down > 0 ? share.sink : share.rise);
      const step = feet.reduce((sum, foot, side) => plus(sum, foot, share.feet[side]), [0, 0]);
      const bent = KNEES * (Math.max(0, shift[1]) + step[1]) * share.knee;
      return plus(leaning, [
        part * aside * share.hips + (part * step[0] * (1 - share.hips) + bent) * unit,
        down * far - step[1] * share.lift * unit,
      ]);
    });
  };
  return (bearing, before) => {
    if (!before) return move(bearing);
    const late = move(before);
    return move(bearing).map((to, at) => {
      const back = way(to, late[at]!);
      return plus(to, back, shares[at]!.loose / (1 + long(back) / unit / LATE));
    });
  };
}
