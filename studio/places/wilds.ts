import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { disc, fall, flow, spot, sweep } from "../renderer/paint";
import { rays, stars } from "./air";
import { bokeh, paintPart, type Scene, type Setting, wash } from "./scenery";
import { lights } from "./skies";

/** In a black sky, its far side in the dark; tells where it is. */
function planet({ pen, wide, random }: Scene, colour: Colour): number {
  const x = wide * (random.chance(0.5) ? 0.2 : 0.8);
  const shade = [mix(colour, white, 0.4), colour, scale(colour, 0.1)].map((one) => css(one));
  disc(pen, x, 0.2, 0.1, sweep(pen, x - 0.1, x + 0.1, ...shade));
  return x;
}

/** Dust full of craters, up to the sky. */
function craters({ pen, wide, random }: Scene, dust: Colour) {
  pen.fillStyle = fall(pen, 0.6, 1, scale(dust, 0.55), dust);
  const line = dots`0 0.66, ${wide * 0.3} 0.62, ${wide * 0.7} 0.67, ${wide} 0.63, ${wide} 1.1, 0 1.1`;
  pen.fill(flow(line));
  for (const crater of range(26)) {
    const [at, y] = [random.next() * wide, 0.68 + 0.32 * (crater / 26) ** 1.3];
    const size = (y - 0.62) * random.between(0.08, 0.35);
    spot(pen, at, y, size, size * 0.3, scale(dust, 0.35), 0.75);
    spot(pen, at, y + size * 0.16, size * 0.8, size * 0.16, white, 0.35);
  }
}

/** Where nobody lives, and no landscape is. */
export const wilds = {
  /** The bottom of a warm sea. */
  reef: {
    back(scene) {
      const { pen, wide, random } = scene;
      wash(scene, [0, 1], tone(0.84, 0.09, 205), tone(0.6, 0.12, 225), tone(0.34, 0.11, 255));
      rays({ ...scene, mood: { ...scene.mood, sun: [0.3, -0.3] } }, 0.25);
      for (let coral = 0; coral < 16; coral++) {
        const x = random.next() * wide,
          tall = random.between(0.08, 0.26),
          colour = tone(0.73, 0.15, random.pick([20, 350, 300, 70]));
        pen.strokeStyle = css(mix(colour, tone(0.5, 0.12, 235), random.between(0.1, 0.5)));
        pen.lineWidth = tall * 0.09;
        for (const arm of [-2, -1, 0, 1, 2]) {
          const top = 0.98 - tall * random.between(0.75, 1.1);
          const line = dots`${x} 1, ${x + arm * tall * 0.12} ${0.98 - tall * 0.5}, ${x + arm * tall * 0.3} ${top}`;
          pen.stroke(flow(line));
        }
      }
      pen.fillStyle = fall(pen, 0.9, 1, css(tone(0.82, 0.06, 85), 0), tone(0.8, 0.07, 85));
      pen.fillRect(0, 0.88, wide, 0.12);
    },
    front({ pen, wide, random }) {
      pen.strokeStyle = "rgba(255,255,255,0.75)";
      pen.lineWidth = 0.0015;
      for (let bubble = 0; bubble < 34; bubble++) {
        pen.beginPath();
        pen.arc(random.next() * wide, random.next(), random.between(0.003, 0.016), 0, 7);
        pen.stroke();
      }
    },
  },

  /** Grey dust full of craters, and the Earth in a black sky. */
  moon: {
    shows: "toy 🌍",
    back(scene) {
      const { pen } = scene;
      paintPart(scene, "stars", () => {
        wash(scene, [0, 1], tone(0.08, 0.03, 275), tone(0.14, 0.04, 265));
        stars(scene, 340, 1);
      });
      const x = planet(scene, tone(0.62, 0.14, 245));
      for (const [aside, up, size] of vecs`-0.035 -0.02 0.045, 0.03 0.03 0.035, 0 0.06 0.025`)
        spot(pen, x + aside, 0.2 + up, size, size * 0.9, tone(0.62, 0.13, 145), 1);
      for (const [aside, up] of dots`-0.03 -0.04, 0.02 0.01, -0.04 0.05, 0.035 -0.045`)
        spot(pen, x + aside, 0.22 + up, 0.035, 0.02, white, 0.8);
      craters(scene, tone(0.72, 0.01, 80));
    },
  },

  /** Red dust under a pale sky. */
  mars: {
    back(scene) {
      wash(scene, [0, 1], tone(0.62, 0.09, 45), tone(0.86, 0.07, 65));
      craters(scene, tone(0.6, 0.13, 42));
    },
  },

  /** Stars, clouds of light and a planet. */
  galaxy: {
    back(scene) {
      const { pen, random } = scene;
      const hue = random.between(200, 330);
      paintPart(scene, "stars", () =>
        wash(scene, [0, 1], tone(0.14, 0.06, 280), tone(0.24, 0.11, hue)),
      );
      lights.stars(scene, 1);
      const x = planet(scene, tone(0.75, 0.13, hue + 120));
      pen.strokeStyle = css(tone(0.92, 0.05, hue + 120), 0.7);
      pen.lineWidth = 0.008;
      pen.beginPath();
      pen.ellipse(x, 0.2, 0.17, 0.035, -0.35, -0.3, Math.PI + 0.3);
      pen.stroke();
    },
    front: (scene) =>
      bokeh(scene, [tone(0.9, 0.1, 220), tone(0.9, 0.1, 330)], 14, [0, 1], 0.006, 0.8),
  },
} satisfies Record<string, Setting>;
