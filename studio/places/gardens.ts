import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { type Dot, fall, flow, oval, ramp, spot } from "../renderer/paint";
import { dots, range } from "../renderer/sculpt";
import { pavilion } from "./buildings";
import {
  below,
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
  sun,
  wash,
  water,
} from "./scenery";

/** A stem under a cloud of leaves. */
function tree(scene: Scene, x: number, foot: number, tall: number, leaves: readonly Colour[]) {
  const { pen, random, mood } = scene;
  pen.strokeStyle = css(mix(tone(0.3, 0.03, 50), mood.haze, 0.2));
  pen.lineWidth = tall * 0.045;
  pen.stroke(
    flow(dots`${x} ${foot}, ${x + tall * 0.02} ${foot - tall * 0.4}, ${x} ${foot - tall * 0.7}`),
  );
  for (let puff = 0; puff < 46; puff++) {
    const around = random.between(0, 6.28),
      out = random.next() ** 0.6 * 0.36 * tall,
      size = tall * random.between(0.06, 0.13);
    const aside = Math.cos(around) * out;
    const isLit = aside > 0 === mood.sun[0] > 0.5;
    const leaf = mix(random.pick(leaves), mood.glow, isLit ? 0.3 : 0);
    const y = foot - tall * 0.66 - Math.sin(around) * out * 0.85;
    spot(pen, x + aside, y, size, size * 0.8, leaf, 0.95);
  }
}

/** Flowers in rows that grow towards the viewer. */
function flowerField(scene: Scene, top: number, colours: readonly Colour[], stalk: Colour) {
  const { pen, wide, random, mood } = scene;
  wash(scene, [top, 1], mix(stalk, mood.haze, 0.4), scale(stalk, 0.6));
  for (const row of range(26)) {
    const near = (row / 25) ** 1.7,
      size = 0.003 + 0.022 * near;
    for (let x = -size; x < wide + size; x += size * 1.5) {
      const colour = mix(random.pick(colours), mood.glow, 0.15 + 0.3 * (1 - near));
      const y = top + (1.02 - top) * near + random.between(-1, 1) * size;
      pen.fillStyle = css(random.chance(0.5) ? colour : scale(colour, 0.75), 0.95);
      oval(pen, x + random.between(-1, 1) * size, y, size * random.between(0.5, 1), size * 0.6);
    }
  }
}

function lotusLeaf({ pen, mood }: Scene, x: number, y: number, size: number) {
  const green = tone(0.52, 0.1, 150),
    low = size * 0.3;
  const shade = [css(mix(green, mood.glow, 0.4)), css(scale(green, 0.5))] as const;
  pen.fillStyle = ramp(pen, [x - size, y - low], [x + size, y + low], [0, shade[0]], [1, shade[1]]);
  oval(pen, x, y, size, size * 0.34);
  pen.strokeStyle = css(scale(green, 0.5), 0.5);
  pen.lineWidth = size * 0.02;
  for (const vein of range(9)) {
    const tip = [x + Math.cos(vein * 0.7) * size * 0.9, y + Math.sin(vein * 0.7) * low] as const;
    pen.stroke(flow([[x, y], tip]));
  }
}

function lotus({ pen }: Scene, x: number, y: number, size: number) {
  const pink = tone(0.8, 0.12, 0);
  pen.fillStyle = fall(pen, -size, 0, css(pink), css(mix(pink, white, 0.75)));
  for (const lean of [-1.15, 1.15, -0.75, 0.75, -0.35, 0.35, 0]) {
    pen.save();
    pen.translate(x, y);
    pen.rotate(lean);
    const half = size * (0.55 - 0.12 * Math.abs(lean));
    oval(pen, 0, -half, size * 0.22, half);
    pen.restore();
  }
}

/** Blades of grass, the nearest the longest. */
function grass({ pen, wide, random, mood }: Scene) {
  const greens = [tone(0.5, 0.13, 135), tone(0.68, 0.15, 120), tone(0.42, 0.1, 145)];
  for (let blade = 0; blade < 420; blade++) {
    const near = random.next(),
      x = random.next() * wide,
      y = 0.76 + 0.26 * near,
      tip = x + random.between(-0.01, 0.018);
    pen.strokeStyle = css(mix(random.pick(greens), mood.glow, 0.2), 0.8);
    pen.lineWidth = 0.0015 + 0.002 * near;
    pen.stroke(
      flow(
        dots`${x} ${y}, ${x + 0.004} ${y - 0.02 - 0.03 * near}, ${tip} ${y - 0.03 - 0.05 * near}`,
      ),
    );
  }
}

/** What blooms together as far as one sees. */
const fields = [
  [tone(0.62, 0.15, 305), tone(0.7, 0.13, 295)],
  [tone(0.87, 0.17, 95), tone(0.82, 0.16, 85)],
  [tone(0.78, 0.13, 0), tone(0.9, 0.06, 10), tone(0.7, 0.17, 355)],
  [tone(0.62, 0.21, 28), tone(0.7, 0.18, 35)],
];

/** Where something blooms. */
export const gardens = {
  garden: {
    back(scene) {
      const { wide } = scene;
      sky(scene);
      clouds(scene, 0.2, 3, 0.08);
      ridge(scene, { y: 0.6, rise: 0.25, far: 0.7, colour: tone(0.45, 0.07, 200) });
      pavilion(scene, wide * 0.72, 0.66, 0.3, 0.3);
      pavilion(scene, wide * 0.18, 0.65, 0.2, 0.45, 1);
      const colours = [tone(0.5, 0.1, 145), tone(0.58, 0.11, 130), petal, tone(0.42, 0.08, 155)];
      puffs(scene, { count: 96, from: 0.61, to: 0.67, size: [0.03, 0.07], flat: 0.8, colours });
      water(scene, 0.69, tone(0.45, 0.06, 190));
    },
    front(scene) {
      const blossoms = [petal, tone(0.92, 0.05, 10), tone(0.78, 0.13, 5)];
      branch(scene, [scene.wide + 0.02, 0.02], 2.7, 0.5, blossoms, tone(0.28, 0.04, 40));
      drift(scene, petal, 26);
    },
  },

  meadow: {
    back(scene) {
      sky(scene);
      sun(scene, 0.045);
      clouds(scene, 0.26, 7, 0.1);
      ridge(scene, { y: 0.66, rise: 0.24, far: 0.66, colour: tone(0.5, 0.08, 180) });
      ridge(scene, { y: 0.71, rise: 0.13, far: 0.3, colour: tone(0.58, 0.12, 135), fine: 2 });
      ridge(scene, { y: 0.78, rise: 0.09, far: 0.06, colour: tone(0.62, 0.14, 125), fine: 1.6 });
      grass(scene);
      const colours = [petal, white, tone(0.88, 0.15, 90), tone(0.7, 0.15, 300)];
      puffs(scene, { count: 60, from: 0.78, to: 1, size: [0.006, 0.008], flat: 0.9, colours });
    },
    front: (scene) => drift(scene, tone(0.95, 0.05, 95), 14, { long: 1, size: 0.005 }),
  },

  /** Flowers as far as one sees. */
  blossom: {
    back(scene) {
      sky(scene, 0.62);
      sun(scene, 0.045);
      clouds(scene, 0.25, 6, 0.1);
      ridge(scene, { y: 0.6, rise: 0.16, far: 0.65, colour: tone(0.5, 0.08, 190) });
      flowerField(scene, 0.6, scene.random.pick(fields), tone(0.5, 0.11, 135));
    },
    front: (scene) => drift(scene, tone(0.92, 0.06, 60), 16),
  },

  /** Lotus on still water, in the morning. */
  lotus: {
    back(scene) {
      const { wide, random } = scene;
      sky(scene, 0.5);
      ridge(scene, { y: 0.5, rise: 0.2, far: 0.75, colour: tone(0.5, 0.07, 180) });
      ridge(scene, { y: 0.52, rise: 0.09, far: 0.4, colour: tone(0.5, 0.1, 145), fine: 4 });
      water(scene, 0.52, tone(0.42, 0.07, 170));
      mist(scene, 0.53, 0.5);
      for (const row of range(30)) {
        const near = (row / 29) ** 1.4,
          x = random.next() * wide,
          y = 0.55 + 0.46 * near,
          size = 0.025 + 0.11 * near;
        lotusLeaf(scene, x, y, size);
        if (row % 3 === 0)
          lotus(scene, x + size * random.between(-0.6, 0.6), y - size * 0.4, size * 0.75);
      }
    },
    front: (scene) => drift(scene, tone(0.86, 0.09, 0), 12),
  },

  /** Fields in steps, full of water and green. */
  terraces: {
    back(scene) {
      const { pen, wide, mood, random } = scene;
      sky(scene, 0.5);
      clouds(scene, 0.22, 5, 0.1);
      ridge(scene, { y: 0.52, rise: 0.3, far: 0.7, colour: tone(0.45, 0.08, 190) });
      mist(scene, 0.48, 0.6);
      const shift = random.between(0, 6);
      for (const step of range(17)) {
        const near = step / 16,
          y = 0.46 + 0.56 * near ** 1.25,
          wave = 0.02 + 0.05 * near;
        const edge = range(9).map((at): Dot => {
          const x = (at / 8) * (wide + 0.2) - 0.1;
          return [x, y + wave * Math.sin(x * 5 + shift + step * 0.35) + 0.05 * (x - wide / 2)];
        });
        const green = mix(tone(0.56 + 0.06 * (step % 3), 0.13, 130), mood.haze, 0.55 * (1 - near));
        pen.fillStyle = css(step % 4 === 1 ? mix(mood.sky[1], mood.glow, 0.3) : green);
        pen.fill(below(edge));
        pen.strokeStyle = css(scale(green, 0.4), 0.7);
        pen.lineWidth = 0.002 + 0.006 * near;
        pen.stroke(flow(edge));
      }
    },
  },

  /** An avenue of golden trees. */
  autumn: {
    isDim: true,
    back(scene) {
      const { pen, wide, random, mood } = scene;
      const leaves = [tone(0.82, 0.15, 85), tone(0.74, 0.16, 65), tone(0.62, 0.16, 45)],
        ground = tone(0.66, 0.11, 70);
      sky(scene, 0.7);
      sun(scene, 0.04);
      ridge(scene, { y: 0.7, rise: 0.16, far: 0.6, colour: tone(0.6, 0.11, 60) });
      wash(scene, [0.68, 1], mix(ground, mood.haze, 0.4), scale(ground, 0.6));
      for (const near of [0.1, 0.28, 0.5, 0.8])
        for (const side of [-1, 1]) {
          const x = wide / 2 + side * (0.07 + 0.5 * near);
          tree(scene, x, 0.69 + 0.16 * near, 0.24 + 0.75 * near, leaves);
        }
      for (let leaf = 0; leaf < 260; leaf++) {
        const near = random.next(),
          size = 0.003 + 0.006 * near;
        pen.fillStyle = css(random.pick(leaves), 0.9);
        oval(pen, random.next() * wide, 0.71 + 0.29 * near, size, size / 2, random.between(0, 3));
      }
      rays(scene, 0.14);
    },
    front: (scene) => drift(scene, tone(0.8, 0.15, 75), 26, { long: 1.6 }),
  },

  /** Plum blossoms in the first snow. */
  plum: {
    back(scene) {
      sky(scene, 0.8);
      ridge(scene, { y: 0.7, rise: 0.25, far: 0.75, colour: tone(0.7, 0.04, 260) });
      ridge(scene, { y: 0.8, rise: 0.06, far: 0.05, colour: tone(0.93, 0.015, 260), fine: 1.4 });
      const red = [tone(0.58, 0.2, 20), tone(0.66, 0.18, 12), tone(0.8, 0.1, 5)];
      const bark = tone(0.26, 0.03, 40);
      branch(scene, [-0.02, 0.62], -0.85, 0.75, red, bark);
      branch(scene, [scene.wide + 0.02, 0.5], -2.3, 0.7, red, bark);
    },
    front: (scene) => drift(scene, white, 70, { long: 1, size: 0.006 }),
  },
} satisfies Record<string, Setting>;
