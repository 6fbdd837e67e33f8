import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { type Dot, disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import { dots } from "../renderer/sculpt";
import {
  bokeh,
  branch,
  clouds,
  drift,
  lantern,
  mist,
  rays,
  ridge,
  type Scene,
  type Setting,
  sky,
  skyline,
  sun,
  water,
} from "./scenery";

const white: Colour = [1, 1, 1];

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

/** Further places, from the wall of a palace to the bottom of the sea. */
export const lands = {
  /** A red wall under glazed tiles, with the shadow of a tree. */
  wall: {
    back(scene) {
      const { pen, wide, random, mood } = scene;
      const red = mix(tone(0.5, 0.19, 28), mood.sky[0], 0.25 * mood.night);
      pen.fillStyle = ramp(
        pen,
        [wide * mood.sun[0], 0],
        [wide * (1 - mood.sun[0]), 1],
        [0, css(mix(red, mood.glow, 0.12))],
        [1, css(scale(red, 0.55))],
      );
      pen.fillRect(0, 0, wide, 1);
      const shade = css(scale(red, 0.35), 0.55);
      pen.save();
      pen.filter = `blur(${pen.canvas.height * 0.004}px)`;
      for (let twig = 0; twig < 7; twig++) {
        const x = wide * random.between(-0.1, 0.9),
          y = random.between(0.12, 0.6);
        pen.strokeStyle = shade;
        pen.lineWidth = 0.008;
        const tip: Dot = [x + random.between(0.15, 0.35), y + random.between(-0.2, 0.12)];
        pen.stroke(flow([[x, y], [(x + tip[0]) / 2, (y + tip[1]) / 2 - 0.03], tip]));
        pen.fillStyle = shade;
        for (let leaf = 0; leaf < 12; leaf++) {
          const at = random.next();
          oval(
            pen,
            x + (tip[0] - x) * at + random.between(-0.03, 0.03),
            y + (tip[1] - y) * at + random.between(-0.04, 0.03),
            0.02,
            0.009,
            random.between(0, 3),
          );
        }
      }
      pen.restore();
      const tile = tone(0.68, 0.12, 75);
      pen.fillStyle = css(scale(red, 0.3));
      pen.fillRect(0, 0, wide, 0.1);
      for (let x = 0; x < wide + 0.03; x += 0.034) {
        pen.fillStyle = ramp(
          pen,
          [x - 0.015, 0],
          [x + 0.015, 0],
          [0, css(scale(tile, 0.4))],
          [0.4, css(mix(tile, mood.glow, 0.4))],
          [1, css(scale(tile, 0.4))],
        );
        pen.fillRect(x - 0.013, 0, 0.026, 0.075);
        disc(pen, x, 0.075, 0.0145);
      }
      pen.fillStyle = css(scale(tone(0.6, 0.02, 80), 0.8));
      pen.fillRect(0, 0.9, wide, 0.1);
    },
  },

  /** Old trees, moss and beams of light. */
  woods: {
    back(scene) {
      const { pen, wide, random, mood } = scene;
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
      for (const far of [0.85, 0.6, 0.3, 0]) {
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
        pen.fillStyle = fall(
          pen,
          foot - 0.02,
          1,
          css(mix(moss, light, 0.25)),
          css(scale(moss, 0.5)),
        );
        pen.fill(
          flow(
            dots`-0.1 ${foot}, ${wide * 0.3} ${foot - 0.025}, ${wide * 0.7} ${foot + 0.015}, ${wide + 0.1} ${foot - 0.015}, ${wide + 0.1} 1.1, -0.1 1.1`,
            true,
          ),
        );
      }
      rays(scene, 0.2);
    },
    front: (scene) => bokeh(scene, [tone(0.94, 0.12, 105)], 20, [0.3, 1], 0.006, 0.8),
  },

  /** An avenue of golden trees. */
  autumn: {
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

  /** Paper lights that rise into the night over a river. */
  lanterns: {
    wet: 0.3,
    back(scene) {
      const { pen, wide, random } = scene;
      const glow = tone(0.85, 0.15, 65);
      pen.fillStyle = fall(
        pen,
        0,
        0.75,
        css(tone(0.18, 0.07, 285)),
        css(tone(0.3, 0.1, 300)),
        css(tone(0.5, 0.13, 40)),
      );
      pen.fillRect(0, 0, wide, 1);
      ridge(scene, { y: 0.7, rise: 0.18, far: 0.2, colour: tone(0.24, 0.05, 280) });
      for (let light = 0; light < 70; light++) {
        const near = random.next() ** 2.2,
          x = random.next() * wide,
          y = random.next() * 0.68,
          size = 0.006 + 0.034 * near;
        spot(pen, x, y, size * 3, size * 3, glow, 0.5);
        pen.fillStyle = fall(
          pen,
          y - size,
          y + size,
          css(tone(0.72, 0.17, 45)),
          css(tone(0.95, 0.1, 85)),
        );
        pen.beginPath();
        pen.roundRect(x - size * 0.62, y - size, size * 1.24, size * 2, size * 0.45);
        pen.fill();
      }
      water(scene, 0.72, tone(0.2, 0.06, 280));
    },
    front(scene) {
      lantern(scene, scene.wide * 0.1, 0.12, 0.04);
      bokeh(scene, [tone(0.88, 0.14, 70)], 14, [0.4, 1], 0.014, 0.5);
    },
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
