import { css, mix, scale, tone, white } from "../renderer/colour";
import { fall, ramp, spot } from "../renderer/paint";
import { backdrops } from "./backdrops";
import { skyline } from "./buildings";
import { bokeh, clouds, mist, type Setting, sky, sun, water } from "./scenery";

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
      pen.fillStyle = fall(pen, 0.8, 1, css(mix(frame, mood.glow, 0.25)), css(scale(frame, 0.5)));
      pen.fillRect(0, 0.8, wide, 0.2);
      pen.fillStyle = ramp(
        pen,
        [0, 0],
        [wide, 0.8],
        [0, css(white, 0.16)],
        [0.3, css(white, 0)],
        [0.5, css(white, 0.1)],
        [0.7, css(white, 0)],
      );
      pen.fillRect(0, 0, wide, 0.8);
    },
  },

  stage: {
    wet: 0.45,
    back(scene) {
      const { pen, wide, random } = scene;
      const hue = random.between(220, 380),
        main = tone(0.6, 0.2, hue),
        second = tone(0.7, 0.16, hue + 90);
      pen.fillStyle = fall(pen, 0, 0.75, css(scale(main, 0.04)), css(scale(main, 0.22)));
      pen.fillRect(0, 0, wide, 1);
      for (let panel = 0; panel < 9; panel++) {
        const x = wide * (0.5 + (panel - 4) * 0.13),
          tall = 0.5 - Math.abs(panel - 4) * 0.05;
        pen.fillStyle = fall(
          pen,
          0.7 - tall,
          0.7,
          css(mix(main, second, panel / 8), 0.05),
          css(mix(main, second, panel / 8), 0.85),
        );
        pen.fillRect(x - wide * 0.055, 0.7 - tall, wide * 0.11, tall);
      }
      pen.save();
      pen.globalCompositeOperation = "screen";
      for (let beam = 0; beam < 9; beam++) {
        const x = (beam / 8) * wide,
          to = wide / 2 + random.between(-0.5, 0.5) * wide,
          colour = random.pick([main, second, tone(0.95, 0.04, 80)]);
        pen.fillStyle = ramp(pen, [x, 0], [to, 0.9], [0, css(colour, 0.6)], [1, css(colour, 0)]);
        pen.beginPath();
        pen.moveTo(x - 0.006, -0.01);
        pen.lineTo(x + 0.006, -0.01);
        pen.lineTo(to + 0.12, 0.95);
        pen.lineTo(to - 0.12, 0.95);
        pen.fill();
      }
      pen.restore();
      water(scene, 0.72, scale(main, 0.08));
    },
    front(scene) {
      bokeh(
        scene,
        [tone(0.9, 0.1, 80), tone(0.8, 0.15, 330), tone(0.8, 0.12, 230)],
        20,
        [0, 0.95],
        0.012,
        0.4,
      );
    },
  },

  studio: {
    wet: 0.12,
    back(scene) {
      const { pen, wide, mood, random } = scene;
      const { ground = random.between(0, 360) } = scene;
      const isWhite = ground === "white",
        paper = isWhite ? tone(0.94, 0.004, 250) : tone(0.78, 0.07, ground);
      pen.fillStyle = ramp(
        pen,
        [0, 0],
        [0, 1],
        [0, css(scale(paper, 0.78))],
        [0.62, css(paper)],
        [0.8, css(mix(paper, white, 0.2))],
        [1, css(scale(paper, 0.85))],
      );
      pen.fillRect(0, 0, wide, 1);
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
      const cloth = tone(0.4, 0.025, hue);
      pen.fillStyle = css(scale(cloth, 0.5));
      pen.fillRect(0, 0, wide, 1);
      spot(pen, wide * 0.5, 0.42, 0.62, 0.62, tone(0.6, 0.03, hue), 0.9);
      for (let stroke = 0; stroke < 130; stroke++)
        spot(
          pen,
          random.next() * wide,
          random.next(),
          random.between(0.04, 0.16),
          random.between(0.03, 0.09),
          random.chance(0.5) ? scale(cloth, 0.5) : mix(cloth, white, 0.18),
          0.13,
        );
    },
  },
} satisfies Record<string, Setting>;
