/*
 * Turns the photo into a cartoon figure in a drawn landscape. The figure is repainted and the
 * hills are drawn once, before the first beat; after that the sky, hills, petals and figure are
 * laid over each other from back to front. All of this happens inside `become`, which shows it in
 * a growing circle over the photo.
 */
import { asDrawing } from "../../photos/asDrawing";
import { between, distance } from "../../photos/joints";
import { smooth } from "../../renderer/curves";
import { blank, copyOf, disc, type Pen } from "../../renderer/paint";
import type { Head } from "../head";
import { lay } from "../lay";
import { become } from "./become";
import { enlargeEyes } from "./drawn";
import { meadow, sky } from "./meadow";
import { fly } from "./pieces";
import type { Trick } from "./trick";

/** Drawn as in films: their own face in clear light, with large eyes that shine. */
function animate(pen: Pen, head: Head) {
  const { unit, marks } = head;
  const { canvas } = pen;
  // The canvas is laid over itself twice below, so both passes need a copy that does not change
  // meanwhile.
  const before = copyOf(canvas);
  const filter = "saturate(0.85)";
  lay(pen, before, [0, 0], { filter });
  lay(pen, before, [0, 0], { filter, as: "screen", alpha: 0.3 });
  enlargeEyes(canvas, head, 0.34);
  // Drawn twice as large, lines are fine enough for small faces.
  const large = blank(2 * canvas.width, 2 * canvas.height);
  large.drawImage(canvas, 0, 0, large.canvas.width, large.canvas.height);
  asDrawing(large.canvas, 2 * unit, 0.7);
  pen.drawImage(large.canvas, 0, 0, canvas.width, canvas.height);
  // The shine comes after the drawing step, so its white is neither toned nor outlined. It sits
  // 30% of the way from upper to lower lid; without marks there is none.
  pen.fillStyle = "#fff";
  for (const [upper, lower] of marks?.eyes ?? []) {
    const [x, y] = between(upper[4]!, lower[4]!, 0.3);
    const wide = distance(upper[0]!, upper.at(-1)!);
    disc(pen, x + 0.1 * wide, y, 0.06 * wide);
  }
}

/** A drawn meadow under a high sky, in which petals fly. */
export const anime: Trick = (scene) => {
  const { width, height } = scene;
  const hills = meadow(width, height);
  const drawn = scene.repainted((pen) => animate(pen, scene.head));
  return (pen, beat) =>
    become(pen, scene, beat, () => {
      sky(pen, beat);
      // The shift stays between -0.15 and -0.05 widths, so the left edge of the hills never comes
      // into the picture.
      pen.drawImage(hills, -0.1 * width + 0.05 * width * Math.sin(beat * 0.3), 0);
      fly(pen, beat, { signs: "🌸 🌸 🍃", count: 30, to: "left", wide: 0.08 });
      const joy = smooth(4, 5, beat);
      pen.drawImage(
        drawn.figure(beat, { eyes: [0, 0], mouth: { open: 0.3 * joy, wide: 0.7 * joy } }),
        0,
        0,
      );
    });
};
