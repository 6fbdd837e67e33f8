import { css, mix, scale, tone, white } from "../renderer/colour";
import { type Dot, disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import { vecs } from "../renderer/sculpt";
import { crowd, floor, garland, lantern, lines, pavilion, skyline } from "./buildings";
import { bokeh, clouds, drift, mist, petal, ridge, type Setting, sky, sun, water } from "./scenery";
import { isBright, townHouse } from "./street";

/** Where people meet. */
export const towns = {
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

  street: {
    wet: 0.5,
    back(scene) {
      const { pen, wide, mood } = scene;
      sky(scene, 0.62);
      skyline(scene, 0.62, 0.36, 0.5, tone(0.3, 0.06, 280));
      for (const house of [0, 1, 2, 3, 4, 5])
        for (const side of [-1, 1]) townHouse(scene, side, house);
      spot(pen, wide * 0.5, 0.6, 0.3, 0.2, mood.glow, 0.65);
      if (isBright(mood)) floor(scene, 0.66, tone(0.7, 0.02, 70), tone(0.58, 0.02, 250));
      else {
        water(scene, 0.66, tone(0.16, 0.05, 280));
        garland(scene, 0.2, 0.06, tone(0.9, 0.12, 75));
        garland(scene, 0.36, 0.03, tone(0.9, 0.12, 75));
      }
      crowd(scene, 0.665, 9, [tone(0.62, 0.2, 25), tone(0.75, 0.14, 80), tone(0.65, 0.14, 230)]);
    },
    front(scene) {
      if (isBright(scene.mood)) return;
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
} satisfies Record<string, Setting>;
