import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { type Dot, fall, flow, oval, ramp, spot } from "../renderer/paint";
import { dots } from "../renderer/sculpt";
import { pavilion } from "./buildings";
import {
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
      out = random.next() ** 0.6 * 0.36;
    const at: Dot = [
      x + Math.cos(around) * out * tall,
      foot - tall * (0.66 + Math.sin(around) * out * 0.85),
    ];
    const lit = (at[0] - x) * (mood.sun[0] < 0.5 ? -1 : 1) > 0 ? 0.3 : 0;
    spot(
      pen,
      ...at,
      tall * random.between(0.06, 0.13),
      tall * random.between(0.05, 0.1),
      mix(random.pick(leaves), mood.glow, lit),
      0.95,
    );
  }
}

/** Flowers in rows that grow towards the viewer. */
function flowerField(scene: Scene, top: number, colours: readonly Colour[], stalk: Colour) {
  const { pen, wide, random, mood } = scene;
  pen.fillStyle = fall(pen, top, 1, css(mix(stalk, mood.haze, 0.4)), css(scale(stalk, 0.6)));
  pen.fillRect(0, top, wide, 1 - top);
  for (let row = 0; row < 26; row++) {
    const near = (row / 25) ** 1.7,
      y = top + (1.02 - top) * near,
      size = 0.003 + 0.022 * near;
    for (let x = -size; x < wide + size; x += size * 1.5) {
      const colour = mix(random.pick(colours), mood.glow, 0.15 + 0.3 * (1 - near));
      pen.fillStyle = css(random.chance(0.5) ? colour : scale(colour, 0.75), 0.95);
      oval(
        pen,
        x + random.between(-1, 1) * size,
        y + random.between(-1, 1) * size,
        size * random.between(0.5, 1),
        size * random.between(0.4, 0.8),
      );
    }
  }
}

function lotusLeaf({ pen, mood }: Scene, x: number, y: number, size: number) {
  const green = tone(0.52, 0.1, 150);
  pen.fillStyle = ramp(
    pen,
    [x - size, y - size * 0.3],
    [x + size, y + size * 0.3],
    [0, css(mix(green, mood.glow, 0.4))],
    [1, css(scale(green, 0.5))],
  );
  oval(pen, x, y, size, size * 0.34);
  pen.strokeStyle = css(scale(green, 0.5), 0.5);
  pen.lineWidth = size * 0.02;
  for (let vein = 0; vein < 9; vein++) {
    const angle = vein * 0.7;
    pen.stroke(
      flow(
        dots`${x} ${y}, ${x + Math.cos(angle) * size * 0.9} ${y + Math.sin(angle) * size * 0.3}`,
      ),
    );
  }
}

function lotus({ pen }: Scene, x: number, y: number, size: number) {
  const pink = tone(0.8, 0.12, 0);
  for (const [
    lean,
    long,
  ] of dots`-1.15 0.8, 1.15 0.8, -0.75 0.95, 0.75 0.95, -0.35 1.05, 0.35 1.05, 0 1.1`) {
    pen.save();
    pen.translate(x, y);
    pen.rotate(lean);
    pen.fillStyle = fall(pen, -size * long, 0, css(pink), css(mix(pink, white, 0.75)));
    oval(pen, 0, -size * long * 0.5, size * 0.22, size * long * 0.5);
    pen.restore();
  }
}

/** Where something blooms. */
export const gardens = {
  garden: {
    back(scene) {
      const { wide, random, pen } = scene;
      sky(scene);
      clouds(scene, 0.2, 3, 0.08);
      ridge(scene, { y: 0.6, rise: 0.25, far: 0.7, colour: tone(0.45, 0.07, 200) });
      pavilion(scene, wide * 0.72, 0.66, 0.3, 0.3);
      pavilion(scene, wide * 0.18, 0.65, 0.2, 0.45, 1);
      for (let bush = 0; bush < 16; bush++) {
        const x = random.next() * wide,
          size = random.between(0.05, 0.12);
        for (let puff = 0; puff < 6; puff++)
          spot(
            pen,
            x + random.between(-1, 1) * size,
            0.67 - random.next() * size * 0.7,
            size * 0.6,
            size * 0.5,
            random.pick([tone(0.5, 0.1, 145), tone(0.58, 0.11, 130), petal, tone(0.42, 0.08, 155)]),
            0.85,
          );
      }
      water(scene, 0.69, tone(0.45, 0.06, 190));
    },
    front(scene) {
      branch(
        scene,
        [scene.wide + 0.02, 0.02],
        2.7,
        0.5,
        [petal, tone(0.92, 0.05, 10), tone(0.78, 0.13, 5)],
        tone(0.28, 0.04, 40),
        1.5,
      );
      drift(scene, petal, 26);
    },
  },

  meadow: {
    back(scene) {
      const { pen, wide, random, mood } = scene;
      sky(scene);
      sun(scene, 0.045);
      clouds(scene, 0.26, 7, 0.1);
      ridge(scene, { y: 0.66, rise: 0.24, far: 0.66, colour: tone(0.5, 0.08, 180) });
      ridge(scene, { y: 0.71, rise: 0.13, far: 0.3, colour: tone(0.58, 0.12, 135), fine: 2 });
      ridge(scene, { y: 0.78, rise: 0.09, far: 0.06, colour: tone(0.62, 0.14, 125), fine: 1.6 });
      for (let blade = 0; blade < 420; blade++) {
        const near = random.next(),
          x = random.next() * wide,
          y = 0.76 + 0.26 * near;
        pen.strokeStyle = css(
          mix(
            random.pick([tone(0.5, 0.13, 135), tone(0.68, 0.15, 120), tone(0.42, 0.1, 145)]),
            mood.glow,
            0.2,
          ),
          0.8,
        );
        pen.lineWidth = 0.0015 + 0.002 * near;
        pen.stroke(
          flow([
            [x, y],
            [x + 0.004, y - 0.02 - 0.03 * near],
            [x + random.between(-0.01, 0.018), y - 0.03 - 0.05 * near],
          ]),
        );
      }
      for (let flower = 0; flower < 60; flower++)
        spot(
          pen,
          random.next() * wide,
          random.between(0.78, 1),
          0.007,
          0.006,
          random.pick([petal, white, tone(0.88, 0.15, 90), tone(0.7, 0.15, 300)]),
          0.95,
        );
    },
    front: (scene) => drift(scene, tone(0.95, 0.05, 95), 14, { long: 1, size: 0.005 }),
  },

  /** Flowers as far as one sees. */
  blossom: {
    back(scene) {
      const { random } = scene;
      sky(scene, 0.62);
      sun(scene, 0.045);
      clouds(scene, 0.25, 6, 0.1);
      ridge(scene, { y: 0.6, rise: 0.16, far: 0.65, colour: tone(0.5, 0.08, 190) });
      const colours = random.pick([
        [tone(0.62, 0.15, 305), tone(0.7, 0.13, 295)],
        [tone(0.87, 0.17, 95), tone(0.82, 0.16, 85)],
        [tone(0.78, 0.13, 0), tone(0.9, 0.06, 10), tone(0.7, 0.17, 355)],
        [tone(0.62, 0.21, 28), tone(0.7, 0.18, 35)],
      ]);
      flowerField(scene, 0.6, colours, tone(0.5, 0.11, 135));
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
      for (let row = 0; row < 30; row++) {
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
      for (let step = 0; step < 17; step++) {
        const near = step / 16,
          y = 0.46 + 0.56 * near ** 1.25,
          wave = 0.02 + 0.05 * near;
        const line = Array.from({ length: 9 }, (_, at): Dot => {
          const x = (at / 8) * (wide + 0.2) - 0.1;
          return [x, y + wave * Math.sin(x * 5 + shift + step * 0.35) + 0.05 * (x - wide / 2)];
        });
        const field = flow(line);
        field.lineTo(wide + 0.1, 1.2);
        field.lineTo(-0.1, 1.2);
        const green = mix(tone(0.56 + 0.06 * (step % 3), 0.13, 130), mood.haze, 0.55 * (1 - near));
        pen.fillStyle = css(step % 4 === 1 ? mix(mood.sky[1], mood.glow, 0.3) : green);
        pen.fill(field);
        pen.strokeStyle = css(scale(green, 0.4), 0.7);
        pen.lineWidth = 0.002 + 0.006 * near;
        pen.stroke(flow(line));
      }
    },
  },

  /** An avenue of golden trees. */
  autumn: {
    isDim: true,
    back(scene) {
      const { pen, wide, random, mood } = scene;
      const leaves = [tone(0.82, 0.15, 85), tone(0.74, 0.16, 65), tone(0.62, 0.16, 45)];
      sky(scene, 0.7);
      sun(scene, 0.04);
      ridge(scene, { y: 0.7, rise: 0.16, far: 0.6, colour: tone(0.6, 0.11, 60) });
      const ground = tone(0.66, 0.11, 70);
      pen.fillStyle = fall(pen, 0.68, 1, css(mix(ground, mood.haze, 0.4)), css(scale(ground, 0.6)));
      pen.fillRect(0, 0.68, wide, 0.32);
      for (const near of [0.1, 0.28, 0.5, 0.8])
        for (const side of [-1, 1])
          tree(
            scene,
            wide / 2 + side * (0.07 + 0.5 * near),
            0.69 + 0.16 * near,
            0.24 + 0.75 * near,
            leaves,
          );
      for (let leaf = 0; leaf < 260; leaf++) {
        const near = random.next();
        pen.fillStyle = css(random.pick(leaves), 0.9);
        oval(
          pen,
          random.next() * wide,
          0.71 + 0.29 * near,
          0.003 + 0.006 * near,
          0.002 + 0.003 * near,
          random.between(0, 3),
        );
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
      branch(scene, [-0.02, 0.62], -0.85, 0.75, red, bark, 1.3);
      branch(scene, [scene.wide + 0.02, 0.5], -2.3, 0.7, red, bark, 1.3);
    },
    front: (scene) => drift(scene, white, 70, { long: 1, size: 0.006 }),
  },
} satisfies Record<string, Setting>;
