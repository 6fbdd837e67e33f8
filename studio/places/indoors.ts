import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { fall, ramp, spot, straight } from "../renderer/paint";
import type { Tint } from "../words/meanings";
import { sky } from "./air";
import { greenhouse } from "./greenhouse";
import { bokeh, type Scene, type Setting, wash } from "./scenery";
import { water } from "./water";

/** Beams of coloured light from the ceiling of a stage. */
function beams({ pen, wide, random }: Scene, colours: readonly Colour[]) {
  pen.save();
  pen.globalCompositeOperation = "screen";
  for (const beam of range(9)) {
    const x = (beam / 8) * wide,
      to = random.next() * wide,
      colour = random.pick(colours);
    const light = ramp(pen, [x, 0], [to, 0.9], [0, css(colour, 0.6)], [1, css(colour, 0)]);
    straight(pen, light)`${x} -0.05, ${to + 0.12} 0.95, ${to - 0.12} 0.95`;
  }
  pen.restore();
}

const plain = {
  white: tone(0.97, 0.003, 90),
  grey: tone(0.6, 0.006, 250),
  black: tone(0.2, 0.01, 260),
};
/** The hue of red, which nobody wants pale. */
const RED = 25;

/** Paper in the colour that words give to a background. */
export const paperOf = (ground: Tint): Colour =>
  ground === RED
    ? tone(0.56, 0.19, RED)
    : typeof ground === "number"
      ? tone(0.8, 0.065, ground)
      : plain[ground];

/** Seamless paper in the soft light of a window, behind whoever or whatever is there by itself. */
const paper: Setting = {
  wet: 0.12,
  back(scene) {
    const { pen, wide, mood, random, ground } = scene;
    const pale = tone(0.9, 0.03, random.pick([20, 60, 80, 150, 220]));
    const colour = ground === undefined ? pale : paperOf(ground);
    wash(scene, [0, 0.8], colour, mix(colour, white, 0.3), colour);
    spot(pen, mood.sun[0] * wide, 0.2, 0.8, 0.6, mix(colour, white, 0.6), 0.3);
  },
};

/** A room far behind a table, as a lens sees it that looks at what lies there: light from one side, and lamps. */
const outOfFocus: Setting = {
  back(scene) {
    const { pen, wide, mood, random, ground } = scene;
    if (ground !== undefined) return paper.back(scene);
    const night = mood.night;
    const wall = scale(tone(0.74, 0.045, random.pick([55, 70, 85])), 1 - 0.75 * night);
    wash(scene, [0, 0.8], mix(wall, white, 0.12 * (1 - night)), scale(wall, 0.5));
    const side = mood.sun[0] < 0.5 ? 0 : 1;
    const across = (part: number) => wide * (side === 0 ? part : 1 - part);
    // Shelves and plants on the dark side, a window on the other.
    for (const [x, y, hue] of vecs`0.92 0.32 50, 0.74 0.42 130, 1 0.5 40, 0.6 0.5 60`)
      spot(pen, across(x), y, 0.28, 0.36, scale(tone(0.42, 0.07, hue), 1 - 0.6 * night), 0.75);
    const day = mix(mood.glow, white, 0.6);
    for (const x of [0.08, 0.3]) spot(pen, across(x), 0.2, 0.3, 0.6, day, 0.95 * (1 - night));
    const lamps = [tone(0.92, 0.09, 80), tone(0.86, 0.12, 65)];
    bokeh(scene, lamps, 9 + 14 * night, [0.03, 0.36], 0.03, 0.3 + 0.25 * night);
  },
};

/** Under a roof, or before a painted ground. */
export const indoors = {
  /** Furnished: see rooms.ts. */
  room: { back: sky },

  stage: {
    wet: 0.45,
    back(scene) {
      const { pen, wide, random, ground } = scene;
      const hue = typeof ground === "number" ? ground : random.between(220, 380),
        main = tone(0.6, 0.2, hue),
        second = tone(0.7, 0.16, hue + 90);
      wash(scene, [0, 0.75], scale(main, 0.04), scale(main, 0.22));
      for (const panel of range(9)) {
        const aside = panel - 4,
          top = 0.2 + Math.abs(aside) * 0.05,
          colour = mix(main, second, panel / 8);
        pen.fillStyle = fall(pen, top, 0.7, css(colour, 0.05), css(colour, 0.85));
        pen.fillRect(wide * (0.445 + aside * 0.13), top, wide * 0.11, 0.7 - top);
      }
      beams(scene, [main, second, tone(0.95, 0.04, 80)]);
      water(scene, 0.72, scale(main, 0.08));
    },
    front(scene) {
      const lights = [tone(0.9, 0.1, 80), tone(0.8, 0.15, 330), tone(0.8, 0.12, 230)];
      bokeh(scene, lights, 20, [0, 0.95], 0.012, 0.4);
    },
  },

  greenhouse: greenhouse("tea"),
  berryhouse: greenhouse("berries"),
  studio: paper,
  table: outOfFocus,
} satisfies Record<string, Setting>;
