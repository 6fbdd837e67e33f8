import { smooth } from "../renderer/curves";
import type { Dot, Pen } from "../renderer/paint";
import { lookOf, paintHands, type SignName, takesBoth } from "./hands";
import { long, plus, way } from "./rig";
import { signOf } from "./signs";
import type { Sitter } from "./sitters";

/** What hands show in dances whose titles tell of them, each sign for two beats. Fists hold what the title names. */
const gestures: readonly (readonly [titles: RegExp, signs: readonly SignName[]])[] = [
  [/比心|个心/, ["🫰", "✌", "👍", "🫰", "🫶", "🫶"]],
  [/手势/, ["👋", "✌", "👍", "👌", "🫰", "🫶"]],
  [/拍手|拍拍|洗手/, ["✋"]],
  [/海草|波浪|甩手/, ["👋"]],
  [/拜年|拜个年|财神/, ["🙏"]],
  [/拳|功夫/, ["👊"]],
  [/扇子|红包|灯笼|伞|刷牙/, ["✊"]],
];

/** How a hand moves, in widths of one. */
interface Move {
  aside: number;
  up: number;
  /** About its elbow, to the right. */
  lean: number;
  size: number;
}

/** How the hand on a side (-1 is left) moves differently with a sign. `on` is 1 on each beat and 0 between. */
const moves: Partial<Record<SignName, (on: number, side: number, beat: number) => Partial<Move>>> =
  {
    "👋": (_, __, beat) => ({ lean: 0.17 * Math.cos(beat * Math.PI) }),
    // They clap.
    "✋": (on, side) => ({ aside: side * (1.15 - 0.55 * on), lean: -0.25 * side }),
    "🫶": (on) => ({ size: 1 + 0.15 * on }),
    "🙏": (on) => ({ up: 0.3 - 0.3 * on }),
    // They box towards the viewer, by turns.
    "👊": (on, side, beat) => ({
      size: Math.round(beat) % 2 === (side > 0 ? 1 : 0) ? 1 + 0.4 * on : 1,
    }),
  };

/** Hands come up before whoever dances, and make the signs of a title, if it tells of any. */
export function createGestures(title: string, sitter: Sitter, place: (dot: Dot) => Dot) {
  const signs = gestures.find(([titles]) => titles.test(title))?.[1];
  if (!signs) return undefined;
  const thing = signs[0] === "✊" ? signOf(title) : undefined;
  const look = lookOf(sitter);
  const hands = new Map(signs.map((sign) => [sign, paintHands(sign, look, thing)]));
  const face = place(sitter.face);
  const unit = long(way(face, place(plus(sitter.face, [sitter.size, 0]))));
  const signAt = (beat: number) => signs[Math.floor(beat / 2) % signs.length]!;

  return (pen: Pen, beat: number) => {
    const { width, height } = pen.canvas;
    const sign = signAt(beat),
      picture = hands.get(sign)!;
    const sides = takesBoth(sign) ? [0] : [-1, 1];
    const span = Math.min(width, 0.75 * height);
    const wide = Math.max(0.34 * span, Math.min(0.38 * span, 4 * unit));
    const apart = Math.min(4.5 * unit + 0.5 * wide, 0.5 * width - 0.6 * wide);
    const room = apart + 0.6 * wide;
    const middle = Math.max(room, Math.min(width - room, face[0]));
    const low = face[1] + (takesBoth(sign) ? 5 : 3) * unit + (thing ? 0.4 * wide : 0);
    const high = Math.min(height - 0.7 * wide, Math.max(low, 0.47 * height, height - 2.3 * wide));
    // Between two signs they are below the film.
    const comes = beat < 2 || signAt(beat - 2) !== sign ? smooth(0, 0.3, beat % 2) : 1,
      goes = signAt(beat + 2) === sign ? 1 : smooth(2, 1.8, beat % 2);
    const hidden = (height - high + wide) * (1 - comes * goes);
    const on = Math.max((1 - (beat % 1)) ** 3, smooth(0.8, 1, beat % 1));
    for (const side of sides) {
      const usual = { aside: (side * apart) / wide, up: 0.1 * on, lean: 0.04 * side, size: 1 };
      const { aside, up, lean, size } = { ...usual, ...moves[sign]?.(on, side, beat) };
      pen.save();
      pen.translate(middle + aside * wide, high + hidden + (2 - up) * wide);
      pen.rotate(lean);
      // What is held may be written on, and arms with their thumbs up come from outside.
      pen.scale((side < 0 && !thing) !== (sign === "👍") ? -size : size, size);
      pen.drawImage(picture, -2 * wide, -3.5 * wide, 4 * wide, 4 * wide);
      pen.restore();
    }
  };
}
