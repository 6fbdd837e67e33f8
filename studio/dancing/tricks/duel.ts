import { smooth } from "../../renderer/curves";
import type { Dot, Pen } from "../../renderer/paint";
import { lay } from "../lay";
import { glare, stamp } from "./pieces";
import type { Trick } from "./trick";

/** Someone boxes against themselves, until they are friends. */
export const duel: Trick = (scene) => {
  const { width, height, head } = scene;
  const { left, right, foot } = scene.reach();
  const under = scene.under();
  const small = Math.min(0.8, (0.62 * width) / (right - left));
  const cheek = (head.at(0, -0.3)[1] - foot) * small + foot;
  return (pen, beat) => {
    const met = smooth(0.6, 2, beat),
      peace = smooth(8.8, 9.6, beat);
    const blows = [strike(beat), strike(beat + 1)] as const;
    const shake = 0.012 * width * Math.sin(beat * 50) * Math.max(...blows);
    scene.clear(pen, beat);
    pen.save();
    pen.translate(shake, shake / 2);
    for (const [index, side] of [-1, 1].entries()) {
      const [lunge, hit] = [blows[index]!, blows[1 - index]!];
      const mouth = { open: 0.8 * hit + 0.2 * peace, wide: peace - 0.6 * hit };
      const mien = { mouth, eyes: [0.9 * hit, 0.9 * hit] as const };
      const figure = scene.figure(beat + index, mien, met > 0 ? scene.sides() : undefined);
      // The second one comes in from the right.
      const apart = 0.25 + 0.06 * hit - 0.05 * lunge - 0.03 * peace + (index ? 1.1 * (1 - met) : 0);
      const home = width / 2 - under[0] + side * apart * width;
      const turn = side * (0.12 * hit - 0.07 * lunge - 0.05 * peace) * met;
      const by: Dot = [index ? home : home * met, 0];
      lay(pen, figure, under, { size: 1 + (small - 1) * met, by, turn, isMirrored: index > 0 });
    }
    box(pen, beat, blows, cheek, head.unit * small);
    makePeace(pen, beat, Math.min(0.9 * height, cheek + 2.4 * head.unit * small));
    pen.restore();
  };
};

/** How far a fist is out: on every second beat, while they fight. */
function strike(beat: number): number {
  const at = beat % 2;
  return beat > 2.6 && beat < 9 ? smooth(0.55, 0.95, at) * smooth(1.35, 1.05, at) : 0;
}

function box(pen: Pen, beat: number, blows: readonly number[], cheek: number, unit: number) {
  const { width } = pen.canvas;
  const away = 0.4 * (1 - smooth(1.8, 2.6, beat)) + smooth(8.8, 9.6, beat);
  for (const [index, side] of [-1, 1].entries()) {
    const out = blows[index]!;
    const glove: Dot = [
      width * (0.5 + side * (0.2 - 0.34 * out + away)),
      cheek + 2.6 * unit * (1 - out),
    ];
    stamp(pen, "🥊", glove, 2.1 * unit, { turn: (-side * Math.PI) / 2, isMirrored: side < 0 });
    const burst = unit * (1.8 + 1.3 * out);
    stamp(pen, "💥", [width * (0.5 - side * 0.2), cheek], burst, {
      alpha: 2 * out - 0.8,
      turn: beat,
    });
  }
}

/** Two fists meet, and a heart rises. */
function makePeace(pen: Pen, beat: number, low: number) {
  const { width, height } = pen.canvas;
  const peace = smooth(8.8, 9.6, beat);
  const fist = 0.13 + 0.3 * (1 - peace);
  stamp(pen, "🤜", [width * (0.5 - fist), low], 0.27 * width, { alpha: peace });
  stamp(pen, "🤛", [width * (0.5 + fist), low], 0.27 * width, { alpha: peace });
  const spark = smooth(9.5, 9.7, beat) * smooth(11, 9.8, beat);
  glare(pen, [width / 2, low], 0.3 * width, spark, "255,220,120");
  const heart: Dot = [width / 2, low - 0.16 * width - 0.03 * height * (beat - 9.6)];
  stamp(pen, "❤", heart, 0.2 * width * smooth(9.6, 10.2, beat));
}
