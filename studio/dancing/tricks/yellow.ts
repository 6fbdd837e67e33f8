import { applyLook } from "../../drawings/looks";
import { cartoon } from "../../photos/brushes";
import type { Marks } from "../../photos/marks";
import { hex } from "../../renderer/colour";
import { range, smooth } from "../../renderer/curves";
import { type Dot, line, oval, type Pen } from "../../renderer/paint";
import { nodding } from "../faces";
import { become } from "./become";
import { paintSkin, skinOf } from "./complexion";
import { cel, drawMouth, smoothen } from "./drawn";
import { sky } from "./meadow";
import { fly } from "./pieces";
import type { Trick } from "./trick";

/** Yellow skin, round eyes and flat colours within dark lines, under a blue sky. */
export const yellow: Trick = (scene) => {
  const { span, head } = scene;
  const { unit, eyes, marks } = head;
  const drawn = scene.repainted((pen) => {
    const skin = skinOf(scene, pen.canvas);
    smoothen(pen.canvas, 0.06 * unit);
    cartoon(pen.canvas);
    applyLook(pen.canvas, cel, 1, { title: "" });
    paintSkin(pen, skin, hex("#ffd21e"), (light) => 0.86 + 0.14 * smooth(0.3, 0.36, light));
    if (marks) drawLines(pen, marks, unit);
  });
  return (pen, beat) =>
    become(pen, scene, beat, () => {
      sky(pen, beat);
      const joy = 0.5 + 0.5 * Math.sin(beat * Math.PI);
      const bearing = nodding(beat, 1.2);
      const mien = { eyes: [0, 0] as const, mouth: { open: 0.6 * joy, wide: 0.7 }, bearing };
      const figure = drawn.figure(beat, mien);
      pen.save();
      pen.shadowColor = INK;
      pen.shadowBlur = 0.012 * span;
      // Nothing shines through a drawing.
      for (const _ of range(4)) pen.drawImage(figure, 0, 0);
      pen.restore();
      const blink = beat % 3 > 2.8 ? 0.12 : 1;
      const look = 0.12 * unit * Math.sin(beat * 0.9);
      scene.wear(pen, bearing, () => {
        for (const eye of eyes) round(pen, eye, 0.44 * unit, blink, look);
      });
      const alpha = smooth(5, 6, beat);
      fly(pen, beat, { signs: "🍩", count: 9, to: "down", wide: 0.17, alpha, isAside: true });
    });
};

const INK = "#2a1c10";

/** The jaw, the nose and the mouth, as a pen draws them. */
function drawLines(pen: Pen, marks: Marks, unit: number) {
  pen.lineCap = "round";
  line(pen, marks.jawline, 0.035 * unit, INK);
  const [x, y] = marks.heights[2]!;
  pen.beginPath();
  pen.arc(x, y - 0.14 * unit, 0.17 * unit, 0, Math.PI);
  pen.stroke();
  drawMouth(pen, marks);
}

function round(pen: Pen, [x, y]: Dot, size: number, open: number, look: number) {
  pen.fillStyle = "#fff";
  pen.strokeStyle = INK;
  pen.lineWidth = 0.07 * size;
  oval(pen, x, y, size, size * open);
  pen.stroke();
  pen.fillStyle = "#1a120c";
  oval(pen, x + look, y, 0.17 * size, 0.17 * size * open);
}
