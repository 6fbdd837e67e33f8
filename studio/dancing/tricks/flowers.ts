import { smooth } from "../../renderer/curves";
import type { Dot, Pen } from "../../renderer/paint";
import { meadow, sky } from "./meadow";
import { fly, pieces, stamp } from "./pieces";
import type { Trick } from "./trick";

/** Wings grow, and carry someone into a world of flowers. */
export const flowers: Trick = (scene) => {
  const { width, height, head } = scene;
  const hills = meadow(width, height);
  const { left, right } = scene.reach();
  const shoulders: Dot = [(left + right) / 2, Math.min(0.72 * height, head.at(0, 1.5)[1])];
  return (pen, beat) => {
    const there = smooth(2.4, 5, beat);
    scene.clear(pen, beat);
    // The new world opens around the one who flies.
    pen.save();
    pen.beginPath();
    pen.arc(...shoulders, 1.3 * Math.hypot(width, height) * there * there, 0, 7);
    pen.clip();
    sky(pen, beat * 3);
    pen.drawImage(hills, -0.1 * width - 0.08 * width * Math.sin(beat * 0.5), 0.08 * height);
    pen.restore();
    bloom(pen, beat, there, 22);
    const sway = Math.sin(beat * 0.8) * there;
    pen.save();
    pen.translate(
      width * (0.5 + 0.05 * sway),
      height * (0.9 + 0.03 * Math.sin(beat * 1.5) * there),
    );
    pen.rotate(0.07 * sway);
    pen.scale(1 - 0.3 * there, 1 - 0.3 * there);
    pen.translate(-width / 2, -0.9 * height);
    flap(pen, beat, shoulders, 1.9 * Math.min(right - left, 0.8 * width));
    const mouth = { open: 0.25 * there, wide: 0.9 * there };
    pen.drawImage(scene.figure(beat, { mouth }, there > 0 ? scene.edges() : undefined), 0, 0);
    pen.restore();
    bloom(pen, beat, there, 15);
    fly(pen, beat, {
      signs: "🌸 🦋",
      count: 14,
      to: "up",
      wide: 0.09,
      alpha: there,
      isAside: true,
    });
  };
};

function flap(pen: Pen, beat: number, [x, y]: Dot, wide: number) {
  pen.save();
  pen.translate(x, y);
  pen.scale(0.78 + 0.22 * Math.sin(beat * Math.PI * 2), 1);
  stamp(pen, "🦋", [0, 0], wide * smooth(1, 2.4, beat));
  pen.restore();
}

const blossoms = ["🌸", "🌺", "🌻", "🌷", "🌼"];

/** A row of so many flowers grows below: the fewer, the nearer. */
function bloom(pen: Pen, beat: number, there: number, count: number) {
  const { width, height } = pen.canvas;
  for (const [index, { x, y, size, start }] of pieces(count, count).entries()) {
    const low = height * (1.25 - (0.018 * count - 0.03) * there - 0.1 * y);
    const at: Dot = [((index + x) / (count - 1)) * width, low];
    const turn = 0.12 * Math.sin(beat * 1.3 + start * 7);
    stamp(pen, blossoms[index % blossoms.length]!, at, (5 / count) * width * size, { turn });
  }
}
