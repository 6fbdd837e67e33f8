/*
 * Lays a translucent grey veil over the picture, then slanting streaks, then flat rings near the
 * bottom. Positions and sizes come from one seeded generator, so adding or reordering its calls
 * changes the rain for a given seed.
 */
import type { SKRSContext2D } from "@napi-rs/canvas";
import { fall } from "../renderer/paint";
import { createRandom } from "../renderer/random";

/** Rain over a finished scene, thinner the farther it falls, with its splashes on the ground. */
export function rain(pen: SKRSContext2D, width: number, height: number, seed: number) {
  const random = createRandom(seed);
  pen.fillStyle = fall(pen, 0, height, "rgba(150,170,190,0.24)", "rgba(90,110,135,0.1)");
  pen.fillRect(0, 0, width, height);
  pen.lineCap = "round";
  for (let drop = 0; drop < 420 * (width / height + 0.25); drop++) {
    // Cubing makes near drops rare: 0.5 becomes 0.125, for a streak of about 0.029 of the height.
    const near = random.next() ** 3,
      long = height * (0.02 + 0.075 * near),
      x = random.between(-0.05, 1.05) * width,
      y = random.between(-0.05, 1) * height;
    pen.strokeStyle = `rgba(232,242,255,${0.22 + 0.38 * near})`;
    pen.lineWidth = height * (0.0009 + 0.0018 * near);
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x - long * 0.14, y + long);
    pen.stroke();
  }
  for (let splash = 0; splash < 46; splash++) {
    const y = random.between(0.88, 0.995),
      size = height * 0.012 * (y - 0.7) * 4;
    pen.strokeStyle = "rgba(235,244,255,0.45)";
    pen.lineWidth = height * 0.0012;
    pen.beginPath();
    // An end angle of 7 is past a full turn, so the ring closes.
    pen.ellipse(random.next() * width, y * height, size, size * 0.3, 0, 0, 7);
    pen.stroke();
  }
}
