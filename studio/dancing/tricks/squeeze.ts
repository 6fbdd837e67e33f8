import { smooth } from "../../renderer/curves";
import { blank, type Dot } from "../../renderer/paint";
import { nodding } from "../faces";
import { warp } from "../warp";
import { stamp } from "./pieces";
import type { Trick } from "./trick";

/** Two fingers press the cheeks together; let go, the face wobbles. */
export const squeeze: Trick = (scene) => {
  const { width, height, head } = scene;
  const { unit, at, lean } = head;
  const [left, right] = head.marks?.sides ?? [at(-1.2, -0.8), at(1.2, -0.8)];
  const cheeks = [left, right].map(([x, y]): Dot => [x, y + 0.25 * unit]);
  const half = (right[0] - left[0]) / 2;
  const [middleX, middleY] = at(0, -0.1);
  const frame = blank(width, height).canvas;
  return (pen, beat) => {
    const since = beat - 9;
    const held = smooth(0.8, 2, beat) * (0.72 + 0.28 * Math.sin(beat * Math.PI) ** 2);
    const wobble = since > 0 ? Math.cos(since * 9) * Math.exp(-1.5 * since) : 1;
    const press = since > 0 ? 0.9 * wobble : held;
    const inside = frame.getContext("2d");
    const pout = Math.max(0, press);
    const mouth = { open: 0.5 * pout, wide: -pout };
    const eyes = [0.25 * pout, 0.25 * pout] as const;
    inside.drawImage(scene.alive(beat, { mouth, eyes, bearing: nodding(beat, 0.15) }), 0, 0);
    warp(frame, (x, y) => {
      const across = (x - middleX) / half,
        down = (y - middleY) / (1.15 * unit);
      const there =
        Math.max(0, 1 - (across / 1.9) ** 2) ** 2 * Math.max(0, 1 - (down / 1.7) ** 2) ** 2;
      return [-0.42 * press * there * across * half, 0.22 * press * there * down * unit];
    });
    pen.drawImage(frame, 0, 0);
    const away = 1 - smooth(0.3, 1.2, beat) + smooth(9, 9.7, beat);
    const size = 2.3 * unit;
    for (const [side, [x, y]] of cheeks.entries()) {
      const out = side ? 1 : -1;
      const tip = x - out * half * 0.3 * press + out * (0.46 * size + away * width * 0.7);
      stamp(pen, "👉", [tip, y + 0.12 * size], size, { isMirrored: side === 1, turn: lean });
    }
  };
};
