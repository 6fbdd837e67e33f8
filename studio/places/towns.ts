import { board } from "../picture/shapes";
import { css, mix, scale, tone, white } from "../renderer/colour";
import { disc, fall, spot, sweep } from "../renderer/paint";
import { vecs } from "../renderer/sculpt";
import { crowd, floor, garland, lantern, pavilion, skyline } from "./buildings";
import {
  bokeh,
  branch,
  clouds,
  drift,
  mist,
  petal,
  ridge,
  type Setting,
  sky,
  sun,
  wash,
  water,
} from "./scenery";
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
      floor(scene, 0.7, tone(0.5, 0.04, 50), tone(0.66, 0.04, 60), tone(0.3, 0.03, 50));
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
      const { pen, wide, mood } = scene;
      const red = mix(tone(0.5, 0.19, 28), mood.sky[0], 0.25 * mood.night),
        tile = tone(0.68, 0.12, 75);
      wash(scene, [0, 1], mix(red, mood.glow, 0.12), scale(red, 0.55));
      pen.save();
      pen.filter = `blur(${pen.canvas.height * 0.004}px)`;
      const shade = scale(red, 0.35);
      const dim = { ...scene, mood: { ...mood, glow: shade } };
      branch(dim, [-0.05, 0.55], -0.4, 0.8, [shade], shade);
      pen.restore();
      pen.fillStyle = css(scale(red, 0.3));
      pen.fillRect(0, 0, wide, 0.1);
      const edge = css(scale(tile, 0.4));
      for (let x = 0; x < wide + 0.03; x += 0.034) {
        pen.fillStyle = sweep(
          pen,
          x - 0.015,
          x + 0.015,
          edge,
          css(mix(tile, mood.glow, 0.4)),
          edge,
        );
        pen.fillRect(x - 0.013, 0, 0.026, 0.075);
        disc(pen, x, 0.075, 0.0145);
      }
      pen.fillStyle = css(tone(0.55, 0.02, 80));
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
      const lights = [tone(0.8, 0.17, 350), tone(0.85, 0.12, 200), tone(0.88, 0.13, 75)];
      bokeh(scene, lights, 16, [0.05, 0.9], 0.022, 0.35);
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
      floor(scene, 0.76, tone(0.42, 0.02, 250), tone(0.6, 0.02, 240), white);
      crowd(scene, 0.775, 7, [tone(0.7, 0.14, 50), tone(0.7, 0.1, 200), tone(0.8, 0.1, 90)]);
    },
  },

  /** Paper lights that rise into the night over a river. */
  lanterns: {
    wet: 0.3,
    back(scene) {
      const { pen, wide, random } = scene;
      wash(scene, [0, 0.75], tone(0.18, 0.07, 285), tone(0.3, 0.1, 300), tone(0.5, 0.13, 40));
      ridge(scene, { y: 0.7, rise: 0.18, far: 0.2, colour: tone(0.24, 0.05, 280) });
      const lit = [css(tone(0.72, 0.17, 45)), css(tone(0.95, 0.1, 85))];
      for (let light = 0; light < 70; light++) {
        const x = random.next() * wide,
          y = random.next() * 0.68,
          size = 0.006 + 0.034 * random.next() ** 2.2;
        spot(pen, x, y, size * 3, size * 3, tone(0.85, 0.15, 65), 0.5);
        pen.fillStyle = fall(pen, y - size, y + size, ...lit);
        board(pen, [x - size * 0.62, y - size], [size * 1.24, size * 2], size * 0.45);
      }
      water(scene, 0.72, tone(0.2, 0.06, 280));
    },
    front(scene) {
      lantern(scene, scene.wide * 0.1, 0.12, 0.04);
      bokeh(scene, [tone(0.88, 0.14, 70)], 14, [0.4, 1], 0.014, 0.5);
    },
  },
} satisfies Record<string, Setting>;
