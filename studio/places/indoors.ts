import { facet } from "../picture/shapes";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { fall, ramp, spot, sweep } from "../renderer/paint";
import { dots, range } from "../renderer/sculpt";
import { backdrops } from "./backdrops";
import { skyline } from "./buildings";
import {
  bokeh,
  clouds,
  mist,
  puffs,
  type Scene,
  type Setting,
  sky,
  sun,
  wash,
  water,
} from "./scenery";

/** Beams of coloured light from the ceiling of a stage. */
function beams({ pen, wide, random }: Scene, colours: readonly Colour[]) {
  pen.save();
  pen.globalCompositeOperation = "screen";
  for (const beam of range(9)) {
    const x = (beam / 8) * wide,
      to = random.next() * wide,
      colour = random.pick(colours);
    pen.fillStyle = ramp(pen, [x, 0], [to, 0.9], [0, css(colour, 0.6)], [1, css(colour, 0)]);
    facet(pen, dots`${x} -0.05, ${to + 0.12} 0.95, ${to - 0.12} 0.95`);
  }
  pen.restore();
}

/** Under a roof, or before a painted ground. */
export const indoors = {
  /** Furnished: see rooms.ts. */
  room: { back: sky },

  /** High above a city, behind a wall of glass. */
  office: {
    wet: 0.3,
    back(scene) {
      const { pen, wide, mood } = scene;
      sky(scene, 0.75);
      sun(scene, 0.04);
      clouds(scene, 0.3, 4, 0.08);
      skyline(scene, 0.8, 0.34, 0.6, tone(0.48, 0.05, 250));
      mist(scene, 0.74, 0.4);
      skyline(scene, 0.86, 0.26, 0.2, tone(0.36, 0.05, 250));
      const frame = mix(tone(0.24, 0.015, 60), mood.sky[0], 0.15);
      pen.fillStyle = css(frame);
      for (const at of [0.02, 0.35, 0.68, 0.99]) pen.fillRect(wide * at - 0.007, 0, 0.014, 0.84);
      pen.fillRect(0, 0.22, wide, 0.008);
      const [clear, shine] = [css(white, 0), css(white, 0.14)];
      pen.fillStyle = sweep(pen, 0, wide, shine, clear, shine, clear);
      pen.fillRect(0, 0, wide, 0.8);
      wash(scene, [0.8, 1], mix(frame, mood.glow, 0.25), scale(frame, 0.5));
    },
  },

  stage: {
    wet: 0.45,
    back(scene) {
      const { pen, wide, random } = scene;
      const hue = random.between(220, 380),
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

  studio: {
    wet: 0.12,
    back(scene) {
      const { pen, wide, mood, random } = scene;
      const { ground = random.between(0, 360) } = scene;
      const isWhite = ground === "white",
        paper = isWhite ? tone(0.94, 0.004, 250) : tone(0.78, 0.07, ground);
      wash(scene, [0, 1], scale(paper, 0.78), paper, mix(paper, white, 0.2), scale(paper, 0.85));
      const shape = random.pick(["disc", "arch", "hills", "drapes", "window"] as const);
      if (!isWhite) backdrops[shape](scene, ground);
      spot(pen, mood.sun[0] * wide, 0.1, 0.9, 0.7, white, 0.3);
    },
  },

  /** A photographer's painted canvas, dark at its edges. */
  canvas: {
    back(scene) {
      const { pen, wide, random, ground = random.pick([40, 60, 230, 250, 160]) } = scene;
      const hue = ground === "white" ? 250 : ground;
      const cloth = tone(0.4, 0.025, hue),
        dark = scale(cloth, 0.5);
      wash(scene, [0, 1], dark, dark);
      spot(pen, wide * 0.5, 0.42, 0.62, 0.62, tone(0.6, 0.03, hue), 0.9);
      const colours = [dark, mix(cloth, white, 0.18)];
      puffs(scene, { count: 130, from: 0, to: 1, size: [0.04, 0.16], colours, alpha: 0.13 });
    },
  },
} satisfies Record<string, Setting>;
