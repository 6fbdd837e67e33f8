import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { type Dot, disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import { dots } from "../renderer/sculpt";
import { boat, pavilion } from "./buildings";
import {
  birds,
  bokeh,
  branch,
  clouds,
  drift,
  mist,
  petal,
  rays,
  ridge,
  type Scene,
  type Setting,
  sky,
  sun,
  water,
} from "./scenery";

/** A row of stems, with the moss below and the leaves above them; `far` is 0 near and 1 at the horizon. */
function oldTrees({ pen, wide, random, mood }: Scene, far: number, light: Colour) {
  const bark = mix(tone(0.3, 0.04, 70), mix(mood.haze, light, 0.5), far * 0.85);
  const foot = 0.7 + 0.22 * (1 - far);
  for (let stem = 0; stem < 3 + 6 * far; stem++) {
    // The nearest stand at the sides, where they frame the scene.
    const x = far === 0 ? (stem % 2 ? wide * 1.02 : -0.02 * wide) : random.next() * wide,
      thick = 0.02 + 0.07 * (1 - far) ** 1.5;
    pen.fillStyle = ramp(
      pen,
      [x - thick, 0],
      [x + thick, 0],
      [0, css(mix(bark, light, 0.25))],
      [1, css(scale(bark, 0.55))],
    );
    pen.fill(
      flow(
        dots`${x - thick * 0.6} -0.05, ${x - thick * 0.55} 0.4, ${x - thick * 1.2} ${foot}, ${x + thick * 1.2} ${foot}, ${x + thick * 0.55} 0.4, ${x + thick * 0.6} -0.05`,
        true,
      ),
    );
  }
  for (let puff = 0; puff < 34; puff++)
    spot(
      pen,
      random.next() * wide,
      random.next() ** 2 * 0.34 * (1.2 - far) + 0.02,
      random.between(0.05, 0.13),
      random.between(0.03, 0.07),
      mix(random.pick([tone(0.56, 0.13, 130), tone(0.44, 0.1, 145)]), light, far * 0.7),
      0.8,
    );
  const moss = mix(tone(0.5, 0.12, 130), light, far * 0.55);
  pen.fillStyle = fall(pen, foot - 0.02, 1, css(mix(moss, light, 0.25)), css(scale(moss, 0.5)));
  pen.fill(
    flow(
      dots`-0.1 ${foot}, ${wide * 0.3} ${foot - 0.025}, ${wide * 0.7} ${foot + 0.015}, ${wide + 0.1} ${foot - 0.015}, ${wide + 0.1} 1.1, -0.1 1.1`,
      true,
    ),
  );
}

/** Where nobody lives. */
export const wilds = {
  mountains: {
    back(scene) {
      const { mood, wide } = scene;
      sky(scene);
      sun(scene, 0.045);
      clouds(scene, 0.25, 3 + wide * 2, 0.09);
      const rock = tone(0.42, 0.06, 215);
      ridge(scene, { y: 0.64, rise: 0.5, far: 0.78, colour: rock, fine: 1.7, peaks: 1.3 });
      mist(scene, 0.6, 0.6);
      ridge(scene, { y: 0.66, rise: 0.36, far: 0.52, colour: rock, fine: 2.4, peaks: 1.2 });
      mist(scene, 0.64, 0.55);
      ridge(scene, { y: 0.69, rise: 0.2, far: 0.24, colour: tone(0.36, 0.07, 180), fine: 3.4 });
      water(scene, 0.68, mix(tone(0.42, 0.07, 215), mood.sky[0], 0.5));
      mist(scene, 0.68, 0.5, 0.02);
      boat(scene, scene.wide * (mood.sun[0] < 0.5 ? 0.68 : 0.3), 0.8, 0.075);
      birds(scene, 0.3, 5);
    },
    front(scene) {
      branch(
        scene,
        [-0.02, 0.06],
        0.35,
        0.42,
        [tone(0.45, 0.09, 150), tone(0.38, 0.08, 160)],
        tone(0.22, 0.03, 60),
        1.4,
      );
    },
  },

  sea: {
    back(scene) {
      const { pen, wide, mood } = scene;
      sky(scene, 0.6);
      sun(scene, 0.05);
      clouds(scene, 0.34, 7, 0.1);
      ridge(scene, { y: 0.6, rise: 0.09, far: 0.6, colour: tone(0.45, 0.06, 200), fine: 3 });
      water(scene, 0.6, mix(tone(0.6, 0.1, 215), mood.sky[0], 0.4));
      pen.fillStyle = fall(pen, 0.8, 1, css(tone(0.88, 0.04, 80)), css(tone(0.76, 0.06, 70)));
      const shore: Dot[] = dots`0 0.83, ${wide * 0.3} 0.8, ${wide * 0.65} 0.84, ${wide} 0.79, ${wide} 1.01, 0 1.01`;
      pen.fill(flow(shore, true));
      pen.strokeStyle = "rgba(255,255,255,0.85)";
      pen.lineWidth = 0.01;
      pen.stroke(flow(shore.slice(0, 4)));
    },
  },

  snow: {
    back(scene) {
      const { pen, wide, random } = scene;
      sky(scene);
      ridge(scene, { y: 0.66, rise: 0.34, far: 0.6, colour: tone(0.72, 0.04, 255) });
      for (let tree = 0; tree < 18; tree++) {
        const x = random.next() * wide,
          tall = random.between(0.12, 0.28);
        for (let tier = 0; tier < 5; tier++) {
          const y = 0.72 - (tall * tier) / 5,
            half = tall * 0.26 * (1 - tier / 5.5);
          pen.fillStyle = css(tone(0.42, 0.05, 190), 0.9);
          pen.fill(
            flow(
              dots`${x - half} ${y}, ${x} ${y - tall * 0.3}, ${x + half} ${y}, ${x} ${y + 0.01}`,
              true,
            ),
          );
          pen.fillStyle = css(tone(0.94, 0.015, 250), 0.9);
          pen.fill(
            flow(
              dots`${x - half * 0.8} ${y - tall * 0.04}, ${x} ${y - tall * 0.3}, ${x + half * 0.8} ${y - tall * 0.04}, ${x} ${y - tall * 0.1}`,
              true,
            ),
          );
        }
      }
      ridge(scene, { y: 0.76, rise: 0.07, far: 0.05, colour: tone(0.9, 0.02, 250), fine: 1.4 });
      ridge(scene, { y: 0.86, rise: 0.06, far: 0, colour: tone(0.94, 0.015, 260), fine: 1.2 });
    },
    front: (scene) => drift(scene, white, 90, { long: 1, size: 0.006 }),
  },

  forest: {
    isDim: true,
    back(scene) {
      const { pen, wide, mood, random } = scene;
      pen.fillStyle = ramp(
        pen,
        [0, 0],
        [0, 1],
        [0, css(mix(tone(0.62, 0.09, 145), mood.sky[1], 0.35))],
        [0.6, css(mix(tone(0.82, 0.09, 130), mood.glow, 0.4))],
        [1, css(tone(0.4, 0.08, 140))],
      );
      pen.fillRect(0, 0, wide, 1);
      spot(pen, mood.sun[0] * wide, 0.3, 0.7, 0.6, mood.glow, 0.75);
      for (let depth = 0; depth < 4; depth++) {
        const far = 1 - depth / 3.4;
        for (let stem = 0; stem < 9; stem++) {
          const x = random.next() * wide,
            thick = 0.008 + 0.014 * (1 - far),
            lean = random.between(-0.05, 0.05);
          pen.strokeStyle = css(
            mix(tone(0.42, 0.1, 140), mix(mood.haze, mood.glow, 0.4), far * 0.85),
          );
          pen.lineWidth = thick;
          pen.stroke(flow(dots`${x} 1, ${x + lean * 0.5} 0.5, ${x + lean} -0.05`));
          for (let leaf = 0; leaf < 14; leaf++) {
            const y = random.between(-0.05, 0.55),
              way = random.chance(0.5) ? 1 : -1;
            pen.fillStyle = css(
              mix(
                random.pick([tone(0.55, 0.14, 130), tone(0.65, 0.15, 120), tone(0.42, 0.11, 145)]),
                mood.haze,
                far * 0.75,
              ),
              0.85,
            );
            oval(
              pen,
              x + way * random.between(0.01, 0.09),
              y,
              0.045 * (1.2 - far * 0.6),
              0.007 * (1.3 - far * 0.6),
              way * random.between(0.2, 0.9),
            );
          }
        }
        mist(scene, 0.72, 0.35 * far);
      }
      rays(scene, 0.16);
    },
    front: (scene) => drift(scene, tone(0.7, 0.15, 120), 12, { long: 3 }),
  },

  /** Old trees, moss and beams of light. */
  woods: {
    isDim: true,
    back(scene) {
      const { pen, wide, mood } = scene;
      const light = mix(mood.glow, tone(0.9, 0.09, 120), 0.4);
      pen.fillStyle = fall(
        pen,
        0,
        1,
        css(mix(tone(0.5, 0.1, 145), mood.sky[0], 0.35)),
        css(mix(light, mood.haze, 0.3)),
        css(tone(0.42, 0.09, 135)),
      );
      pen.fillRect(0, 0, wide, 1);
      spot(pen, mood.sun[0] * wide, 0.34, 0.5, 0.5, light, 0.85);
      for (const far of [0.85, 0.6, 0.3, 0]) oldTrees(scene, far, light);
      rays(scene, 0.2);
    },
    front: (scene) => bokeh(scene, [tone(0.94, 0.12, 105)], 20, [0.3, 1], 0.006, 0.8),
  },

  desert: {
    back(scene) {
      const { pen, wide, mood, random } = scene;
      sky(scene, 0.75);
      sun(scene, 0.07);
      const sand = tone(0.75, 0.11, 65);
      for (const layer of [0, 1, 2, 3]) {
        const y = 0.56 + layer * 0.1,
          crest = wide * random.between(0.2, 0.8),
          high = 0.1 + 0.02 * layer;
        const colour = mix(sand, mood.haze, 0.55 - layer * 0.17);
        const line: Dot[] = dots`-0.1 ${y + 0.03}, ${crest * 0.5} ${y - high * 0.45}, ${crest} ${y - high}, ${crest + (wide - crest) * 0.5} ${y - high * 0.2}, ${wide + 0.1} ${y + 0.02}`;
        const dune = flow(line);
        dune.lineTo(wide + 0.1, 1.1);
        dune.lineTo(-0.1, 1.1);
        pen.fillStyle = fall(pen, y - high, y + 0.2, css(mix(colour, mood.glow, 0.4)), css(colour));
        pen.fill(dune);
        const lee = flow([
          [crest, y - high],
          [crest + 0.06, y - high * 0.2],
          [crest - 0.02, y + 0.1],
          [crest + 0.1, y + 0.3],
        ]);
        lee.lineTo(wide + 0.2, y + 0.3);
        lee.lineTo(wide + 0.2, y);
        pen.save();
        pen.clip(dune);
        pen.fillStyle = css(scale(colour, 0.5), 0.4);
        pen.fill(lee);
        pen.restore();
      }
      mist(scene, 0.6, 0.3);
    },
  },

  /** The bottom of a warm sea. */
  reef: {
    back(scene) {
      const { pen, wide, random } = scene;
      pen.fillStyle = fall(
        pen,
        0,
        1,
        css(tone(0.84, 0.09, 205)),
        css(tone(0.6, 0.12, 225)),
        css(tone(0.34, 0.11, 255)),
      );
      pen.fillRect(0, 0, wide, 1);
      rays({ ...scene, mood: { ...scene.mood, sun: [0.3, -0.3] } }, 0.25);
      const corals = [
        tone(0.7, 0.17, 20),
        tone(0.75, 0.15, 350),
        tone(0.7, 0.14, 300),
        tone(0.8, 0.14, 70),
      ];
      for (let coral = 0; coral < 16; coral++) {
        const x = random.next() * wide,
          tall = random.between(0.08, 0.26),
          colour = mix(random.pick(corals), tone(0.5, 0.12, 235), random.between(0.1, 0.5));
        pen.strokeStyle = css(colour);
        for (let arm = -2; arm <= 2; arm++) {
          pen.lineWidth = tall * 0.09;
          pen.stroke(
            flow(
              dots`${x} 1, ${x + arm * tall * 0.12} ${0.98 - tall * 0.5}, ${x + arm * tall * 0.3} ${0.98 - tall * random.between(0.75, 1.1)}`,
            ),
          );
        }
      }
      pen.fillStyle = fall(pen, 0.9, 1, css(tone(0.82, 0.06, 85), 0), css(tone(0.8, 0.07, 85)));
      pen.fillRect(0, 0.88, wide, 0.12);
    },
    front(scene) {
      const { pen, wide, random } = scene;
      pen.strokeStyle = "rgba(255,255,255,0.75)";
      for (let bubble = 0; bubble < 34; bubble++) {
        const size = random.between(0.003, 0.016);
        pen.lineWidth = size * 0.16;
        pen.beginPath();
        pen.arc(random.next() * wide, random.next(), size, 0, 7);
        pen.stroke();
      }
    },
  },

  /** Stars, clouds of light and a planet. */
  galaxy: {
    back(scene) {
      const { pen, wide, random } = scene;
      const hue = random.between(200, 330);
      pen.fillStyle = fall(pen, 0, 1, css(tone(0.14, 0.06, 280)), css(tone(0.24, 0.11, hue)));
      pen.fillRect(0, 0, wide, 1);
      for (let cloud = 0; cloud < 60; cloud++) {
        const at = random.next();
        spot(
          pen,
          wide * at + random.between(-0.12, 0.12),
          0.85 - 0.7 * at + random.between(-0.12, 0.12),
          random.between(0.08, 0.2),
          random.between(0.05, 0.12),
          tone(random.between(0.4, 0.75), 0.16, hue + random.between(-50, 70)),
          0.22,
        );
      }
      pen.fillStyle = "#fff";
      for (let star = 0; star < 420; star++) {
        pen.globalAlpha = random.between(0.2, 1);
        const size = random.next() ** 4 * 0.005 + 0.001;
        disc(pen, random.next() * wide, random.next(), size);
      }
      pen.globalAlpha = 1;
      const x = wide * (random.chance(0.5) ? 0.2 : 0.8),
        planet = tone(0.75, 0.13, hue + 120);
      pen.fillStyle = ramp(
        pen,
        [x - 0.1, 0.1],
        [x + 0.1, 0.3],
        [0, css(mix(planet, white, 0.5))],
        [0.5, css(planet)],
        [1, css(scale(planet, 0.1))],
      );
      disc(pen, x, 0.2, 0.1);
      pen.strokeStyle = css(mix(planet, white, 0.6), 0.7);
      pen.lineWidth = 0.008;
      pen.beginPath();
      pen.ellipse(x, 0.2, 0.17, 0.035, -0.35, -0.3, Math.PI + 0.3);
      pen.stroke();
    },
    front: (scene) =>
      bokeh(scene, [tone(0.9, 0.1, 220), tone(0.9, 0.1, 330)], 14, [0, 1], 0.006, 0.8),
  },

  heaven: {
    back(scene) {
      const { wide, pen, random, mood } = scene;
      sky(scene, 1);
      sun(scene, 0.15);
      ridge(scene, {
        y: 0.6,
        rise: 0.55,
        far: 0.75,
        colour: tone(0.55, 0.09, 270),
        fine: 2.8,
        peaks: 2,
      });
      pavilion(scene, wide * 0.78, 0.5, 0.2, 0.45, 3);
      ridge(scene, {
        y: 0.75,
        rise: 0.34,
        far: 0.55,
        colour: tone(0.5, 0.1, 280),
        fine: 3.2,
        peaks: 1.8,
      });
      for (let cloud = 0; cloud < 90; cloud++) {
        const y = random.between(0.62, 1.02);
        spot(
          pen,
          random.next() * wide,
          y,
          random.between(0.08, 0.2),
          random.between(0.03, 0.07),
          mix(random.pick([white, mood.haze, mood.glow]), mood.sky[1], 0.15),
          0.6,
        );
      }
    },
    front(scene) {
      drift(scene, petal, 24);
      bokeh(scene, [scene.mood.glow], 18, [0.2, 1], 0.006, 0.8);
    },
  },
} satisfies Record<string, Setting>;
