import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { type Dot, fall, flow, oval, ramp, spot, sweep } from "../renderer/paint";
import { dots, vecs } from "../renderer/sculpt";
import { backdrops } from "./backdrops";
import { lands } from "./lands";
import {
  birds,
  boat,
  bokeh,
  branch,
  clouds,
  crowd,
  drift,
  garland,
  lantern,
  mist,
  pavilion,
  rays,
  ridge,
  type Scene,
  type Setting,
  sky,
  skyline,
  sun,
  water,
} from "./scenery";
import { townHouse } from "./street";

const petal = tone(0.85, 0.1, 5);
const white: Colour = [1, 1, 1];

function floor({ pen, wide, mood }: Scene, y: number, near: Colour, far: Colour) {
  pen.fillStyle = ramp(
    pen,
    [0, y],
    [0, 1],
    [0, css(mix(far, mood.haze, 0.5))],
    [0.25, css(far)],
    [1, css(near)],
  );
  pen.fillRect(0, y, wide, 1 - y);
}

/** Tiles or boards that run to a vanishing point. */
function lines({ pen, wide }: Scene, y: number, colour: Colour, alpha: number) {
  pen.strokeStyle = css(colour, alpha);
  pen.lineWidth = 0.0015;
  for (let step = -14; step <= 14; step++)
    pen.stroke(flow(dots`${wide / 2 + step * 0.035} ${y}, ${wide / 2 + step * 0.3} 1.02`));
}

/** A tall window with curtains, and green outside. */
function window({ pen, mood, random }: Scene, x: number, width: number, wall: Colour) {
  spot(pen, x + width / 2, 0.32, width * 1.7, 0.6, mood.glow, 0.6);
  pen.fillStyle = fall(
    pen,
    0.08,
    0.6,
    css(mix(mood.sky[1], white, 0.5)),
    css(mix(mood.sky[2], white, 0.5)),
  );
  pen.fillRect(x, 0.08, width, 0.5);
  for (let leaf = 0; leaf < 14; leaf++)
    spot(
      pen,
      x + random.next() * width,
      random.between(0.35, 0.58),
      0.07,
      0.06,
      tone(0.66, 0.09, 140),
      0.5,
    );
  pen.strokeStyle = css(mix(wall, white, 0.6));
  pen.lineWidth = 0.014;
  pen.strokeRect(x, 0.08, width, 0.5);
  pen.lineWidth = 0.007;
  pen.stroke(flow(dots`${x + width / 2} 0.08, ${x + width / 2} 0.58`));
  pen.stroke(flow(dots`${x} 0.27, ${x + width} 0.27`));
  for (const [at, turn] of dots`${x - 0.02} 1, ${x + width + 0.02} -1`) {
    pen.fillStyle = sweep(
      pen,
      at - 0.05,
      at + 0.05,
      css(mix(wall, white, 0.55), 0.95),
      css(mix(wall, white, 0.2), 0.95),
      css(mix(wall, white, 0.6), 0.95),
    );
    pen.fill(
      flow(
        dots`${at - 0.05} 0.04, ${at + 0.05} 0.04, ${at + 0.05 + turn * 0.01} 0.4, ${at + 0.06} 0.7, ${at - 0.06} 0.7, ${at - 0.05 - turn * 0.01} 0.4`,
        true,
      ),
    );
  }
}

function bookshelves({ pen, random }: Scene, x: number) {
  for (let shelf = 0; shelf < 3; shelf++) {
    const y = 0.2 + shelf * 0.16;
    pen.fillStyle = css(tone(0.5, 0.06, 55));
    pen.fillRect(x - 0.16, y, 0.32, 0.012);
    for (let book = 0; book < 11; book++) {
      const tall = random.between(0.05, 0.1);
      if (random.chance(0.2)) continue;
      pen.fillStyle = css(tone(random.between(0.45, 0.8), 0.07, random.between(0, 360)));
      pen.fillRect(x - 0.15 + book * 0.026, y - tall, 0.022, tall);
    }
  }
}

export const settings = {
  ...lands,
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
  palace: {
    back(scene) {
      const { wide } = scene;
      sky(scene);
      sun(scene, 0.07);
      clouds(scene, 0.3, 4, 0.1);
      ridge(scene, { y: 0.62, rise: 0.28, far: 0.72, colour: tone(0.42, 0.07, 250) });
      pavilion(scene, wide * 0.5, 0.71, 0.52, 0.12, 3);
      pavilion(scene, wide * 0.5 - 0.42, 0.71, 0.3, 0.3, 2);
      pavilion(scene, wide * 0.5 + 0.42, 0.71, 0.3, 0.3, 2);
      floor(scene, 0.7, tone(0.5, 0.04, 50), tone(0.66, 0.04, 60));
      lines(scene, 0.7, tone(0.3, 0.03, 50), 0.35);
      crowd(scene, 0.715, 7, [tone(0.62, 0.17, 25), tone(0.85, 0.1, 85), tone(0.8, 0.08, 10)]);
    },
    front(scene) {
      for (const [x, y, size] of vecs`0.08 0.14 0.035, 0.9 0.1 0.045`)
        lantern(scene, x * scene.wide, y, size);
      drift(scene, petal, 22);
    },
  },
  street: {
    wet: 0.5,
    back(scene) {
      const { pen, wide, mood } = scene;
      sky(scene, 0.62);
      skyline(scene, 0.62, 0.36, 0.5, tone(0.3, 0.06, 280));
      for (const house of [0, 1, 2, 3, 4, 5])
        for (const side of [-1, 1]) townHouse(scene, side, house);
      spot(pen, wide * 0.5, 0.6, 0.3, 0.2, mood.glow, 0.65);
      water(scene, 0.66, tone(0.16, 0.05, 280));
      garland(scene, 0.2, 0.06, tone(0.9, 0.12, 75));
      garland(scene, 0.36, 0.03, tone(0.9, 0.12, 75));
      crowd(scene, 0.665, 9, [tone(0.62, 0.2, 25), tone(0.75, 0.14, 80), tone(0.65, 0.14, 230)]);
    },
    front(scene) {
      bokeh(
        scene,
        [tone(0.8, 0.17, 350), tone(0.85, 0.12, 200), tone(0.88, 0.13, 75)],
        16,
        [0.05, 0.9],
        0.022,
        0.35,
      );
    },
  },
  city: {
    back(scene) {
      sky(scene);
      sun(scene, 0.04);
      clouds(scene, 0.22, 5, 0.08);
      skyline(scene, 0.72, 0.42, 0.7, tone(0.5, 0.04, 250));
      mist(scene, 0.66, 0.5);
      skyline(scene, 0.76, 0.36, 0.35, tone(0.42, 0.05, 250));
      mist(scene, 0.74, 0.4);
      floor(scene, 0.76, tone(0.42, 0.02, 250), tone(0.6, 0.02, 240));
      lines(scene, 0.76, white, 0.2);
      crowd(scene, 0.775, 7, [tone(0.7, 0.14, 50), tone(0.7, 0.1, 200), tone(0.8, 0.1, 90)]);
    },
  },
  room: {
    back(scene) {
      const { pen, wide, mood, random } = scene;
      const hue = random.between(20, 110),
        wall = tone(0.8, 0.035, hue);
      pen.fillStyle = ramp(
        pen,
        [0, 0],
        [wide, 0.8],
        [0, css(mix(wall, mood.glow, 0.4))],
        [1, css(scale(mix(wall, mood.sky[0], 0.2), 0.62))],
      );
      pen.fillRect(0, 0, wide, 1);
      const x = wide * (mood.sun[0] < 0.5 ? 0.06 : 0.6),
        width = Math.min(0.42, wide * 0.36);
      window(scene, x, width, wall);
      bookshelves(scene, wide * (mood.sun[0] < 0.5 ? 0.74 : 0.2));
      floor(scene, 0.74, tone(0.42, 0.06, 50), tone(0.6, 0.06, 60));
      lines(scene, 0.74, tone(0.3, 0.05, 50), 0.3);
      pen.fillStyle = css(mood.glow, 0.22);
      pen.fill(
        flow(dots`${x + 0.05} 0.8, ${x + width} 0.8, ${x + width + 0.25} 1, ${x + 0.2} 1`, true),
      );
      rays(scene, 0.1);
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

export type SettingName = keyof typeof settings;
