import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { around, type Bearing, long, plus, way } from "./rig";
import type { Sitter } from "./sitters";

/** How far a dot goes along with each part of a body. There is no seam between any two. */
function sharesOf({ photo, face, size, neck, hips, shoulders, ground, unit }: Sitter) {
  const { height } = photo;
  return (dot: Dot) => {
    const [a, b] = way(face, dot);
    return {
      dot,
      hips: smooth(ground, hips[1] - 0.5 * unit, dot[1]),
      // Below, a photo shows nothing that could come up.
      rise: ground > height ? smooth(height, height - 2.5 * unit, dot[1]) : 1,
      chest: smooth(hips[1], neck[1], dot[1]),
      // Hair belongs to the head, and ends softly on the shoulders.
      head: smooth(2.6, 1.2, Math.hypot(a / 1.5, b < 0 ? 0.62 * b : 0.95 * b) / size),
      /** The middle of a face stands out. */
      brow: Math.max(0, 1 - (a / size / 1.2) ** 2 - (b / size / 1.7) ** 2),
      shoulders: shoulders.map((at) => Math.exp(-((long(way(at, dot)) / unit / 1.1) ** 2))),
    };
  };
}

/** So far heads go to a side, compared to how wide their photo is, and at least: they would leave it otherwise. */
const FAR = 0.12,
  LEAST = 0.05;

/** So far a neck turns before its skin is seen to fold. */
const NECK = 0.22;

/** Tells for some dots of a photo where they are when whoever is on it moves. */
export function createSkin(sitter: Sitter, dots: readonly Dot[]): (bearing: Bearing) => Dot[] {
  const { photo, face, size, neck, hips, reach, unit } = sitter;
  // Heads turn about their own neck, not about the middle of the shoulders.
  const nape = plus(face, way(face, neck), 0.6);
  const shares = dots.map(sharesOf(sitter));
  const room = Math.min(face[0], photo.width - face[0]) - 2 * size;
  const most = Math.max(LEAST * photo.width, Math.min(FAR * photo.width, room));
  return ({ shift, chest, head, look, shoulders }) => {
    const sway = Math.abs(shift[0]) * unit + Math.abs(chest) * long(way(hips, face));
    const part = Math.min(1, most / (sway || 1));
    const aside = part * shift[0] * unit,
      // Heads stay on the photo.
      down = Math.max(shift[1] * unit, -0.8 * reach.top);
    const lean = part * chest,
      nod = Math.max(-NECK, Math.min(NECK, head - lean));
    return shares.map((share) => {
      const lift = shoulders.reduce(
        (sum, far, side) => sum + far * (share.shoulders[side] ?? 0),
        0,
      );
      const nodding = around(nape, nod * share.head, share.dot);
      const looking = plus(nodding, look, 0.22 * size * share.brow);
      const leaning = around(hips, lean * share.chest, plus(looking, [0, lift * unit]));
      return plus(leaning, [aside * share.hips, down * (down > 0 ? share.hips : share.rise)]);
    });
  };
}
