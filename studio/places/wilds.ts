import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { type Dot, disc, fall, flow, oval, spot, sweep } from "../renderer/paint";
import { dots, range } from "../renderer/sculpt";
import { boat, pavilion } from "./buildings";
import {
  below,
  birds,
  bokeh,
  branch,
  clouds,
  drift,
  mist,
  petal,
  puffs,
  rays,
  ridge,
  type Scene,
  type Setting,
  sky,
  stars,
  sun,
  wash,
  water,
} from "./scenery";

/** A row of stems, with the moss below and the leaves above them; `far` is 0 near and 1 at the horizon. */
function oldTrees(scene: Scene, far: number, light: Colour) {
  const { pen, wide, random, mood } = scene;
  const bark = mix(tone(0.3, 0.04, 70), mix(mood.haze, light, 0.5), far * 0.85);
  const foot = 0.7 + 0.22 * (1 - far),
    thick = 0.02 + 0.07 * (1 - far) ** 1.5;
  for (const stem of range(3 + Math.round(6 * far))) {
    // The nearest stand at the sides, where they frame the scene.
    const x = far === 0 ? (stem % 2 ? wide * 1.02 : -0.02 * wide) : random.next() * wide;
    const shade = [css(mix(bark, light, 0.25)), css(scale(bark, 0.55))];
    pen.fillStyle = sweep(pen, x - thick, x + thick, ...shade);
    const trunk = dots`${x - thick * 0.6} -0.05, ${x - thick * 0.55} 0.4, ${x - thick * 1.2} ${foot}, ${x + thick * 1.2} ${foot}, ${x + thick * 0.55} 0.4, ${x + thick * 0.6} -0.05`;
    pen.fill(flow(trunk, true));
  }
  const leaves = [tone(0.56, 0.13, 130), tone(0.44, 0.1, 145)];
  const colours = leaves.map((leaf) => mix(leaf, light, far * 0.7));
  puffs(scene, { count: 34, from: 0, to: 0.3 * (1.2 - far), size: [0.05, 0.13], colours });
  const moss = mix(tone(0.5, 0.12, 130), light, far * 0.55);
  pen.fillStyle = fall(pen, foot - 0.02, 1, css(mix(moss, light, 0.25)), css(scale(moss, 0.5)));
  pen.fill(
    below(
      dots`-0.1 ${foot}, ${wide * 0.3} ${foot - 0.025}, ${wide * 0.7} ${foot + 0.015}, ${wide + 0.1} ${foot - 0.015}`,
    ),
  );
}

/** Stems of bamboo with narrow leaves. */
function bamboo({ pen, wide, mood, random }: Scene, far: number) {
  const greens = [tone(0.55, 0.14, 130), tone(0.65, 0.15, 120), tone(0.42, 0.11, 145)];
  const faded = (green: Colour) => mix(green, mix(mood.haze, mood.glow, 0.2), far * 0.8);
  for (let stem = 0; stem < 9; stem++) {
    const x = random.next() * wide,
      lean = random.between(-0.05, 0.05);
    pen.strokeStyle = css(faded(tone(0.42, 0.1, 140)));
    pen.lineWidth = 0.008 + 0.014 * (1 - far);
    pen.stroke(flow(dots`${x} 1, ${x + lean * 0.5} 0.5, ${x + lean} -0.05`));
    for (let leaf = 0; leaf < 14; leaf++) {
      const way = random.chance(0.5) ? 1 : -1,
        size = 1.2 - far * 0.6;
      const at = [x + way * random.between(0.01, 0.09), random.between(-0.05, 0.55)] as const;
      pen.fillStyle = css(faded(random.pick(greens)), 0.85);
      oval(pen, ...at, 0.045 * size, 0.0075 * size, way * random.between(0.2, 0.9));
    }
  }
}

/** A fir in steps, each with its snow. */
function fir({ pen }: Scene, x: number, tall: number) {
  for (const tier of range(5)) {
    const y = 0.72 - (tall * tier) / 5,
      half = tall * 0.26 * (1 - tier / 5.5),
      top = y - tall * 0.3;
    pen.fillStyle = css(tone(0.42, 0.05, 190), 0.9);
    pen.fill(flow(dots`${x - half} ${y}, ${x} ${top}, ${x + half} ${y}, ${x} ${y + 0.01}`, true));
    const low = y - tall * 0.04,
      reach = half * 0.8;
    pen.fillStyle = css(tone(0.94, 0.015, 250), 0.9);
    pen.fill(
      flow(
        dots`${x - reach} ${low}, ${x} ${top}, ${x + reach} ${low}, ${x} ${y - tall * 0.1}`,
        true,
      ),
    );
  }
}

/** A hill of sand with its shaded side. */
function dune({ pen, wide, mood, random }: Scene, y: number, colour: Colour) {
  const crest = wide * random.between(0.2, 0.8),
    top = y - 0.12;
  const sand = below(
    dots`-0.1 ${y + 0.03}, ${crest * 0.5} ${y - 0.05}, ${crest} ${top}, ${(crest + wide) / 2} ${y - 0.02}, ${wide + 0.1} ${y + 0.02}`,
  );
  pen.fillStyle = fall(pen, top, y + 0.2, css(mix(colour, mood.glow, 0.4)), css(colour));
  pen.fill(sand);
  const lee = flow(
    dots`${crest} ${top}, ${crest + 0.06} ${y - 0.02}, ${crest - 0.02} ${y + 0.1}, ${crest + 0.1} ${y + 0.3}`,
  );
  lee.lineTo(wide + 0.2, y + 0.3);
  lee.lineTo(wide + 0.2, y);
  pen.save();
  pen.clip(sand);
  pen.fillStyle = css(scale(colour, 0.5), 0.4);
  pen.fill(lee);
  pen.restore();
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
      boat(scene, wide * (mood.sun[0] < 0.5 ? 0.68 : 0.3), 0.8, 0.075);
      birds(scene, 0.3, 5);
    },
    front(scene) {
      const needles = [tone(0.45, 0.09, 150), tone(0.38, 0.08, 160)];
      branch(scene, [-0.02, 0.06], 0.35, 0.42, needles, tone(0.22, 0.03, 60));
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
      const shore = dots`0 0.83, ${wide * 0.3} 0.8, ${wide * 0.65} 0.84, ${wide} 0.79`;
      pen.fillStyle = fall(pen, 0.8, 1, css(tone(0.88, 0.04, 80)), css(tone(0.76, 0.06, 70)));
      pen.fill(below(shore));
      pen.strokeStyle = "rgba(255,255,255,0.85)";
      pen.lineWidth = 0.01;
      pen.stroke(flow(shore));
    },
  },

  snow: {
    back(scene) {
      const { wide, random } = scene;
      sky(scene);
      ridge(scene, { y: 0.66, rise: 0.34, far: 0.6, colour: tone(0.72, 0.04, 255) });
      for (let tree = 0; tree < 18; tree++)
        fir(scene, random.next() * wide, random.between(0.12, 0.28));
      ridge(scene, { y: 0.76, rise: 0.07, far: 0.05, colour: tone(0.9, 0.02, 250), fine: 1.4 });
      ridge(scene, { y: 0.86, rise: 0.06, far: 0, colour: tone(0.94, 0.015, 260), fine: 1.2 });
    },
    front: (scene) => drift(scene, white, 90, { long: 1, size: 0.006 }),
  },

  forest: {
    isDim: true,
    back(scene) {
      const { pen, wide, mood } = scene;
      const air = mix(tone(0.62, 0.09, 145), mood.sky[1], 0.35);
      wash(scene, [0, 1], air, mix(tone(0.82, 0.09, 130), mood.glow, 0.4), tone(0.4, 0.08, 140));
      spot(pen, mood.sun[0] * wide, 0.3, 0.7, 0.6, mood.glow, 0.75);
      for (const far of [1, 0.7, 0.4, 0.1]) {
        bamboo(scene, far);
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
      const leaves = mix(tone(0.5, 0.1, 145), mood.sky[0], 0.35);
      wash(scene, [0, 1], leaves, mix(light, mood.haze, 0.3), tone(0.42, 0.09, 135));
      spot(pen, mood.sun[0] * wide, 0.34, 0.5, 0.5, light, 0.85);
      for (const far of [0.85, 0.6, 0.3, 0]) oldTrees(scene, far, light);
      rays(scene, 0.2);
    },
    front: (scene) => bokeh(scene, [tone(0.94, 0.12, 105)], 20, [0.3, 1], 0.006, 0.8),
  },

  desert: {
    back(scene) {
      sky(scene, 0.75);
      sun(scene, 0.07);
      for (const near of range(4))
        dune(
          scene,
          0.56 + near * 0.1,
          mix(tone(0.75, 0.11, 65), scene.mood.haze, 0.55 - near * 0.17),
        );
      mist(scene, 0.6, 0.3);
    },
  },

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
          pen.stroke(
            flow(
              dots`${x} 1, ${x + arm * tall * 0.12} ${0.98 - tall * 0.5}, ${x + arm * tall * 0.3} ${top}`,
            ),
          );
        }
      }
      pen.fillStyle = fall(pen, 0.9, 1, css(tone(0.82, 0.06, 85), 0), css(tone(0.8, 0.07, 85)));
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

  /** Stars, clouds of light and a planet. */
  galaxy: {
    back(scene) {
      const { pen, wide, random } = scene;
      const hue = random.between(200, 330);
      wash(scene, [0, 1], tone(0.14, 0.06, 280), tone(0.24, 0.11, hue));
      for (let cloud = 0; cloud < 60; cloud++) {
        const way = random.next(),
          size = random.between(0.08, 0.2);
        const x = wide * way + random.between(-0.12, 0.12),
          y = 0.85 - 0.7 * way + random.between(-0.12, 0.12);
        const light = tone(random.between(0.4, 0.75), 0.16, hue + random.between(-50, 70));
        spot(pen, x, y, size, size * 0.6, light, 0.22);
      }
      stars(scene, 420, 1);
      const x = wide * (random.chance(0.5) ? 0.2 : 0.8),
        planet = tone(0.75, 0.13, hue + 120);
      const shade = [mix(planet, white, 0.5), planet, scale(planet, 0.1)].map((one) => css(one));
      pen.fillStyle = sweep(pen, x - 0.1, x + 0.1, ...shade);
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

  /** Halls above the clouds. */
  heaven: {
    back(scene) {
      const { wide, mood } = scene;
      const rock = { colour: tone(0.52, 0.1, 275), fine: 3, peaks: 1.9 };
      sky(scene, 1);
      sun(scene, 0.15);
      ridge(scene, { y: 0.6, rise: 0.55, far: 0.75, ...rock });
      pavilion(scene, wide * 0.78, 0.5, 0.2, 0.45, 3);
      ridge(scene, { y: 0.75, rise: 0.34, far: 0.55, ...rock });
      const colours = [white, mood.haze, mood.glow].map((one) => mix(one, mood.sky[1], 0.15));
      const size: Dot = [0.08, 0.2];
      puffs(scene, { count: 90, from: 0.62, to: 1.02, size, flat: 0.36, colours, alpha: 0.6 });
    },
    front(scene) {
      drift(scene, petal, 24);
      bokeh(scene, [scene.mood.glow], 18, [0.2, 1], 0.006, 0.8);
    },
  },
} satisfies Record<string, Setting>;
