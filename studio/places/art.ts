import type { Mood } from "../picture/mood";
import { css } from "../renderer/colour";
import { range } from "../renderer/curves";
import { boxes, oval } from "../renderer/paint";
import type { Part } from "../renderer/sculpt";
import { white } from "../things/making";
import { iron, type Room } from "./furniture";
import { isNight } from "./lamplight";
import { outlook } from "./outlook";
import { panel } from "./panels";

/** Behind a window one would see more than that it is day. */
export const isTelling = (mood: Mood) => mood.falls !== undefined || isNight(mood);

/** A painting of round spots, or a window that tells of the night or the weather. */
export function art(room: Room, x: number, wide: number, tall: number): Part[] {
  const { random, cloth, accent, wood, mood, isGlazed, hung } = room;
  if (isGlazed || hung?.length) return [];
  if (isTelling(mood)) return outlook(room, [x, -3.5, wide * 1.25, tall * 1.5], 2);
  return panel(
    [x, -3.65, wide, tall],
    (pen) => {
      boxes(pen, white)`0 0 ${wide * 2} ${tall * 2}`;
      for (const _ of range(6)) {
        const [left, top] = [random.between(0.5, 1.5) * wide, random.between(0.5, 1.5) * tall];
        pen.fillStyle = css(random.pick([cloth, accent, wood]), 0.85);
        oval(pen, left, top, random.between(0.16, 0.48) * wide, random.between(0.16, 0.48) * tall);
      }
    },
    iron,
    0,
  );
}
