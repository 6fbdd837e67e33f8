import { readBrief } from "../../picture/brief";
import { paintScene } from "../../picture/picture";
import { smooth } from "../../renderer/curves";
import { type Dot, halo } from "../../renderer/paint";
import { nodding } from "../faces";
import { lay } from "../lay";
import type { Trick } from "./trick";

/**
 * The world behind comes near while someone stays where they are, and springs back: a street, where something can be
 * seen to come.
 */
export const vertigo: Trick = (scene) => {
  const { width, height } = scene;
  const street = paintScene(readBrief("街 霓虹 夜", 3), width, height).back;
  const middle: Dot = [width / 2, 0.42 * height];
  return (pen, beat) => {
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
