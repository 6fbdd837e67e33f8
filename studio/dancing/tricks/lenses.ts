/*
 * Three tricks that bend a picture. Each prepares its measures and canvases once, when it gets the
 * scene, and returns a function that draws the frame for a beat. The first enlarges a painted
 * street behind the figure; the other two draw the living picture on a canvas of their own, warp
 * that, and copy it to the pen. Strengths come from the beat alone, so none depends on the frame
 * before.
 */
import { readBrief } from "../../picture/brief";
import { paintScene } from "../../picture/picture";
import { smooth } from "../../renderer/curves";
import { blank, type Dot, halo } from "../../renderer/paint";
import { nodding } from "../faces";
import { lay } from "../scene";
import { lens, warp } from "../warp";
import { stamp } from "./pieces";
import type { Trick } from "./trick";

/** The world behind comes near while someone stays where they are, and springs back: a street, where something can be seen to come. */
export const vertigo: Trick = (scene) => {
  const { width, height } = scene;
  const street = paintScene(readBrief("街 霓虹 夜", 3), width, height).back;
  const middle: Dot = [width / 2, 0.42 * height];
  return (pen, beat) => {
    // Comes up slowly from beat 0.6 to 7.5 and lets go fast between 10.2 and 11.4. Street, figure,
    // mouth and dark rim hang on this one value: at 1 the street is 3.2 times as large, the figure
    // only 1.07 times.
    const pulled = smooth(0.6, 7.5, beat) * smooth(11.4, 10.2, beat);
    const size = 1 + 2.2 * pulled;
    scene.clear(pen, beat);
    lay(pen, street, middle, { size, alpha: smooth(0.4, 1.6, beat) * smooth(11.4, 10.6, beat) });
    const eyes = [0, 0] as const;
    const mouth = { open: 0.55 * smooth(0.35, 0.9, pulled), wide: -0.5 * pulled };
    const figure = scene.figure(beat, { eyes, mouth, bearing: nodding(beat, 0.25) });
    lay(pen, figure, [width / 2, height], { size: 1 + 0.07 * pulled });
    const dark = halo(pen, middle, 0.4 * width, 0.95 * height, [0, "#0000"], [1, "#000c"]);
    pen.globalAlpha = pulled;
    pen.fillStyle = dark;
    pen.fillRect(0, 0, width, height);
    pen.globalAlpha = 1;
  };
};

/** A nose comes up to a round lens and sniffs at it. */
export const fisheye: Trick = (scene) => {
  const { width, height, head } = scene;
  const nose = head.marks?.nose ?? head.at(0, -0.25);
  const reach = 0.5 * Math.min(width, height);
  const middle: Dot = [width / 2, height / 2];
  const frame = blank(width, height).canvas;
  return (pen, beat) => {
    const near = smooth(0.5, 3, beat) * (0.8 + 0.2 * Math.sin(beat * 0.9)) * smooth(12, 11, beat);
    const sniff =
      near * Math.max(0, Math.sin(beat * Math.PI * 2.5)) * smooth(0.1, -0.3, Math.sin(beat * 1.2));
    const bearing = { ...nodding(beat, 0.5), nod: 0.05 * sniff };
    const inside = frame.getContext("2d");
    // A small head grows until its unit is 0.34 of the reach, a large one by 15%: with a reach of
    // 200, a unit of 40 gives 1.7 and a unit of 80 gives 1.15, before any sniff.
    const size = 1 + near * Math.max(0.15, (0.34 * reach) / head.unit - 1) + 0.05 * sniff;
    // The photo goes on to the rim of the lens.
    const toward = (from: number, to: number, whole: number) => {
      // The nose should get to `to`, but the edges of the enlarged photo must not come inside the
      // rim. With whole 400, reach 200, from 100, to 200 and size 1.5, the wish is 100, `most` is
      // 50 and `least` is -150, so the shift is 50.
      const most = to - reach - from * (1 - size),
        least = to + reach - from - (whole - from) * size;
      return near * Math.max(least, Math.min(most, to - from));
    };
    const way: Dot = [toward(nose[0], middle[0], width), toward(nose[1], middle[1], height)];
    lay(inside, scene.alive(beat, { bearing }), nose, { size, by: way });
    warp(
      frame,
      lens([nose[0] + way[0], nose[1] + way[1]], 1.25 * reach, 0.62 * near + 0.06 * sniff),
    );
    pen.drawImage(frame, 0, 0);
    pen.fillStyle = halo(pen, middle, 0.9 * reach, 1.04 * reach, [0, "#0000"], [1, "#000"]);
    pen.globalAlpha = smooth(0.4, 1.6, beat) * smooth(12, 11.2, beat);
    pen.fillRect(0, 0, width, height);
    pen.globalAlpha = 1;
  };
};

/** Two fingers press the cheeks together; let go, the face wobbles. */
export const squeeze: Trick = (scene) => {
  const { width, height, head } = scene;
  const { unit, at, lean } = head;
  const [left, right] = head.marks?.sides ?? [at(-1.2, -0.8), at(1.2, -0.8)];
  const cheeks = [
    [left[0], left[1] + 0.25 * unit],
    [right[0], right[1] + 0.25 * unit],
  ] as const;
  const half = (cheeks[1][0] - cheeks[0][0]) / 2;
  const [middleX, middleY] = at(0, -0.1);
  const frame = blank(width, height).canvas;
  return (pen, beat) => {
    const since = beat - 9;
    const held = smooth(0.8, 2, beat) * (0.72 + 0.28 * Math.sin(beat * Math.PI) ** 2);
    // After beat 9 the press swings through zero and dies away: 0.35 beats later it is about
    // -0.53, which turns the warp around, while `pout` keeps mouth and eyes at 0.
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
      // Fades out softly at 1.9 in `across` and 1.7 in `down`, so the picture beyond stays put
      // without a visible edge.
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
