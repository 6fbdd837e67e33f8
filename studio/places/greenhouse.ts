import { css, mix, tone, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import { fall, straight } from "../renderer/paint";
import { field, fields } from "./fields";
import { lit, type Scene, type Setting, wash } from "./scenery";

/** Where the rows meet, far behind. */
const END = 0.5;

/** One arch of steel, so large for how near it is. */
function arch({ pen, wide }: Scene, near: number) {
  const [half, high] = [0.72 * near, 0.62 * near];
  const foot = END + 0.2 * near;
  pen.beginPath();
  pen.moveTo(wide / 2 - half, foot);
  pen.ellipse(wide / 2, foot - high * 0.25, half, high, 0, Math.PI, 0);
  pen.lineTo(wide / 2 + half, foot);
}

/** Rows of plants under film that lets the light through, on one arch behind the other. */
export const greenhouse = (crop: keyof typeof fields): Setting => ({
  back(scene) {
    const { pen, wide, mood } = scene;
    const film = lit(scene, mix(tone(0.93, 0.02, 210), mood.glow, 0.25));
    wash(scene, [0, END], lit(scene, tone(0.8, 0.03, 215)), film);
    field(scene, END, fields[crop]);
    // Film reaches down to the ground on both sides.
    for (const side of [-1, 1]) {
      const [x, far] = [wide / 2, wide / 2 + side * 4];
      const foot = END + (0.2 / 0.72) * 4;
      straight(pen, film)`${x} ${END - 0.01}, ${far} ${END - 0.01}, ${far} ${foot}`;
    }
    const steel = lit(scene, tone(0.62, 0.015, 230));
    for (const step of range(12)) {
      const near = 0.12 * 1.28 ** step;
      arch(scene, near);
      // Each length of film is a little darker towards its end.
      pen.strokeStyle = css(mix(steel, film, 0.7 - 0.05 * step));
      pen.lineWidth = 0.012 * near + 0.002;
      pen.stroke();
    }
    // Daylight at the far end.
    arch(scene, 0.12);
    pen.fillStyle = fall(pen, END - 0.1, END + 0.03, lit(scene, white), film);
    pen.fill();
  },
});
