import { range, smooth } from "../../renderer/curves";
import { family } from "../../renderer/fonts";
import { blank, boxes, type Dot, fall, type Pen } from "../../renderer/paint";
import { lay } from "../lay";
import type { Scene } from "../scene";
import { glare, pieces, stamp } from "./pieces";
import type { Trick } from "./trick";

const flashes = pieces(26, 3);

/** Microphones and cameras crowd around someone, and all lamps go off. */
export const fame: Trick = (scene) => {
  const hall = hallOf(scene);
  return (pen, beat) => {
    const begun = smooth(0.5, 2, beat);
    scene.clear(pen, beat);
    lay(pen, hall, [0, 0], { alpha: begun });
    const light = flash(pen, beat, begun);
    const figure = scene.figure(beat, { mouth: { open: 0.1, wide: 0.8 * begun } });
    pen.drawImage(figure, 0, 0);
    lay(pen, figure, [0, 0], { as: "screen", alpha: Math.min(0.55, light) });
    crowd(pen, beat);
    headline(pen, smooth(3, 4, beat));
  };
};

/** Lamps go off behind someone; tells how much light that gives. */
export function flash(pen: Pen, beat: number, strong = 1): number {
  const { width, height } = pen.canvas;
  let light = 0;
  for (const { x, y, size, start } of flashes) {
    const bright = strong * smooth(0.5, 0, (beat * 0.8 + start * 3) % 3);
    light += 0.12 * bright * size;
    glare(pen, [x * width, (0.05 + 0.6 * y) * height], 0.16 * width * size, bright);
  }
  return light;
}

/** The place behind, dark and out of focus. */
function hallOf({ width, height, ground }: Scene) {
  const pen = blank(width, height);
  const filter = `blur(${width / 50}px) brightness(0.42) saturate(0.8)`;
  lay(pen, ground(), [width / 2, height / 2], { size: 1.08, filter });
  pen.fillStyle = fall(pen, 0, height, "rgba(30,50,120,0.35)", "rgba(120,20,60,0.25)");
  pen.fillRect(0, 0, width, height);
  return pen.canvas;
}

/** They come from below: cameras, and microphones that lean towards the mouth. */
function crowd(pen: Pen, beat: number) {
  const { width, height } = pen.canvas;
  for (const index of range(7)) {
    const come = smooth(0.8 + 0.25 * index, 2 + 0.25 * index, beat);
    const x = [0.06, 0.94, 0.24, 0.78, 0.4, 0.62, 0.5][index]!;
    const isCamera = index % 3 === 2;
    const size = Math.min(width, 0.8 * height) * (isCamera ? 0.24 : 0.34);
    const bob = 0.01 * height * Math.sin(beat * Math.PI + index * 2);
    const at: Dot = [x * width, height * (1.16 - 0.27 * come + 0.03 * Math.abs(x - 0.5)) + bob];
    if (isCamera) {
      stamp(pen, "📸", at, size, { turn: 0.2 * (x - 0.5) });
      glare(
        pen,
        [at[0] - 0.3 * size, at[1] - 0.3 * size],
        0.4 * size,
        smooth(0.4, 0, (beat + index * 0.7) % 2),
      );
    } else stamp(pen, "🎤", at, size, { isMirrored: x > 0.5, turn: 0.3 * (0.5 - x) });
  }
}

/** A line of news. */
function headline(pen: Pen, come: number) {
  const { width, height } = pen.canvas;
  const text = "全球焦点 · 现场直播";
  const size = 0.05 * width,
    top = 0.02 * height;
  pen.save();
  pen.translate((come - 1) * width, 0);
  boxes(pen, "#d4142a")`0 ${top} ${0.2 * width} ${1.8 * size}`;
  boxes(pen, "rgba(255,255,255,0.92)")`${0.2 * width} ${top} ${0.56 * width} ${1.8 * size}`;
  pen.textBaseline = "middle";
  pen.font = `800 ${size}px ${family("sans", text)}`;
  pen.fillStyle = "#fff";
  pen.fillText("LIVE", 0.045 * width, top + 0.95 * size);
  pen.fillStyle = "#16181d";
  pen.fillText(text, 0.23 * width, top + 0.95 * size);
  pen.restore();
}
