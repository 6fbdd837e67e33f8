import { smooth } from "../../renderer/curves";
import type { Dot, Pen } from "../../renderer/paint";
import { lay } from "../lay";
import { glare, pieces, puff, stamp } from "./pieces";
import type { Trick } from "./trick";

/** A wand, a cloud of smoke, and nobody in it. */
export const vanish: Trick = (scene) => {
  const { width, height, span } = scene;
  const { left, right, top, foot } = scene.reach();
  const middle: Dot = [(left + right) / 2, (top + foot) / 2];
  const size: Dot = [Math.max(0.5 * width, 0.9 * (right - left)), 0.9 * (foot - top)];
  return (pen, beat) => {
    const gone = smooth(4.2, 4.7, beat),
      fear = smooth(3, 4, beat);
    scene.clear(pen, beat);
    const by: Dot = [0.008 * width * Math.sin(beat * 40) * fear, 0];
    const figure = scene.figure(beat, { mouth: { open: 0.5 * fear, wide: -0.3 } });
    const shrunk = { size: 1 - 0.5 * gone, tall: 1 + 0.15 * gone, alpha: 1 - gone };
    lay(pen, figure, [middle[0], foot], { ...shrunk, by });
    const wave = Math.sin(smooth(1.2, 3.6, beat) * Math.PI * 4);
    const wand = smooth(0.6, 1.6, beat) * smooth(5, 4.2, beat);
    const tip: Dot = [width * (1.2 - 0.36 * wand), middle[1] - height * (0.12 + 0.05 * wave)];
    stamp(pen, "🪄", tip, 0.4 * span, { turn: -1.3 + 0.4 * wave });
    const bright = smooth(2, 3.8, beat) * smooth(10, 6, beat);
    for (const { x, y, size: part, start } of pieces(26, 5)) {
      const shine = bright * Math.max(0, Math.sin((beat + start * 4) * 3));
      const at: Dot = [left + x * (right - left), top + y * (foot - top) - 0.02 * height * beat];
      glare(pen, at, 0.045 * width * part, shine, "255,226,150");
    }
    glare(pen, middle, width * 0.9, smooth(4, 4.25, beat) * smooth(5, 4.3, beat));
    puff(pen, middle, size, (beat - 4.1) / 5.5);
    if (beat > 4.6)
      leaveHat(pen, beat - 4.6, [middle[0], Math.min(0.93 * height, 0.97 * foot)], span);
  };
};

/** A hat falls to the ground, and a dove flies out of it. */
function leaveHat(pen: Pen, age: number, [x, floor]: Dot, span: number) {
  const fell = age / 1.1,
    hat = 0.42 * span;
  const high =
    fell < 1 ? 1 - fell * fell : 0.16 * Math.abs(Math.cos(fell * 4)) * Math.exp(1 - fell);
  stamp(pen, "🎩", [x, floor - 0.42 * hat - 0.5 * span * high], hat, { turn: 0.5 * high });
  const flies = Math.max(0, age - 2.4);
  const dove: Dot = [x + 0.16 * span * flies, floor - hat - 0.22 * span * flies];
  stamp(pen, "🕊", dove, 0.3 * span, { alpha: flies * 3, turn: 0.1 * Math.sin(age * 9) });
}
