import { curve, smooth } from "../renderer/curves";
import { type Material, type Part, sheet } from "../renderer/sculpt";
import { add, between, type Vec } from "../renderer/space";
import { ankle, type Form, type Hanging, hip, onLimb, waist } from "./hanging";
import type { Piece } from "./piece";
import { placeOn } from "./print";

/** Each leg begins as half of the hips and gets round below them. */
export function legsOf(body: Form, piece: Piece, shape: Hanging, material: Material): Part[] {
  const { legs, build } = body;
  const { crotch = 27, long } = piece;
  const centimetre = build.shoulderX / 19;
  const size = curve`0 0.54, 0.25 0.47, 0.48 0.33, 0.68 0.31, 0.9 0.2, 1 0.19`;
  const inner = (y: number) => Math.max(0, y - crotch) * 0.06;
  const ownAt = (at: number) => (size(at) + 0.02) * build.legs;
  const partAt = (y: number) => Math.max(0, (y - (hip - waist)) / (ankle - hip));
  /** The cloth as a tube around a leg. */
  const tubeAt = (y: number) => 0.33 * (piece.half(y) - inner(y)) * centimetre;
  const foot = Math.min(long, ankle - waist);
  // Straight legs are about twice as wide at the feet as what is in them.
  const loose = foot < 60 ? 0.4 : smooth(2.2, 2.5, tubeAt(foot) / ownAt(partAt(foot)));
  return legs.map((limb, index) => {
    const side = index === 0 ? -1 : 1;
    let y = 0,
      turn = 0;
    /** Inside, up to the middle of the front, they part at the crotch only, however wide someone stands. */
    const share = () => {
      const out = Math.sin(turn),
        inside = Math.min(1, 1.4 * Math.max(0, -out));
      const from = 13 + (crotch - 17) * inside;
      return smooth(from, Math.max(26 + 16 * Math.max(0, out), from + 12 * inside), y);
    };
    const leg = (around: number): Vec => {
      const at = partAt(y);
      const middle = onLimb(limb, Math.min(1.02, at));
      const own = ownAt(at);
      const tube = Math.max(own, tubeAt(y));
      // Much cloth hangs in folds beside a leg, and not as a tube around it.
      const wide = tube + 0.5 * loose * (tube - own);
      const deep = tube + loose * (Math.max(1.3 * own, 0.66 * tube) - tube);
      const folds =
        1 +
        0.035 * Math.sin(at * 24 + around * 2 + index) * smooth(0.2, 0.5, at) +
        0.025 * Math.sin(at * 9 - around * 2);
      // Wide legs stay apart, or they would be a skirt: what has no room between them goes outwards.
      const room = Math.max(0.1, Math.abs(middle[0]) - 0.03 - 0.5 * inner(y) * centimetre);
      const out = Math.sin(around) * wide * folds + loose * Math.max(0, wide - room);
      return add(middle, [side * Math.max(-room, out), 0, Math.cos(around) * deep * folds]);
    };
    const hips = (around: number): Vec => {
      const down = waist + y;
      // In front both go a little past the middle, or a bright line would be seen between them.
      const theta = Math.min(
        Math.PI,
        Math.max(-0.1 * smooth(crotch, crotch - 5, y), (around + Math.PI / 4) / 1.5),
      );
      const edge = shape.at(side * theta, down);
      const part =
        around < -Math.PI / 4
          ? 1 - (around / (Math.PI / 4) + 1) ** 2
          : around > 1.25 * Math.PI
            ? (1.5 * Math.PI - around) / (Math.PI / 4)
            : 1;
      return part >= 1
        ? edge
        : between(between(shape.at(0, down), shape.at(Math.PI, down), 0.5), edge, part);
    };
    const cut = sheet(
      72,
      40,
      (u, v) => {
        y = long * v;
        turn = -Math.PI / 2 + (side > 0 ? u : 1 - u) * 2 * Math.PI;
        return between(hips(turn), leg(turn), share());
      },
      () => {
        const s = Math.sin(Math.min(Math.PI, Math.max(0, (turn + Math.PI / 4) / 1.5)));
        const half = piece.half(y);
        const above = s ** 0.9 * half;
        const below = inner(y) + (half - inner(y)) * (0.5 + 0.5 * Math.sin(turn));
        const x = above + (below - above) * share();
        return placeOn(piece, [
          side * Math.max(0.3, x * 0.97),
          Math.min(long - 0.2, Math.max(0.2, y)),
        ]);
      },
    );
    return { sheet: cut, material, open: true };
  });
}
