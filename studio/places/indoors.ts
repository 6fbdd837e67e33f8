import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import { fall, ramp, spot, straight } from "../renderer/paint";
import { sky } from "./air";
import { backdrops } from "./backdrops";
import { bokeh, puffs, type Scene, type Setting, wash } from "./scenery";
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
