import { smooth } from "../../renderer/curves";
import { blank, type Dot, halo } from "../../renderer/paint";
import { nodding } from "../faces";
import { lay } from "../lay";
import { lens, warp } from "../warp";
import type { Trick } from "./trick";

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
    const size = 1 + near * Math.max(0.15, (0.34 * reach) / head.unit - 1) + 0.05 * sniff;
    // The photo goes on to the rim of the lens.
    const toward = (from: number, to: number, whole: number) => {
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
