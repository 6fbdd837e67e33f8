import { Path2D } from "@napi-rs/canvas";
import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { apart, boxes, curved, disc, fall, spot } from "../renderer/paint";
import { write } from "../renderer/shapes";
import { clouds, sky } from "./air";
import { branch } from "./branch";
import { eaves, floor, garland, lantern, skyline } from "./buildings";
import { build } from "./houses";
import { landscape } from "./landscape";
import { bokeh, lit, type Scene, type Setting, wash } from "./scenery";
import { isBright, townHouse } from "./street";
import { water } from "./water";

/** People who pass by, under umbrellas when it rains; the nearer, the larger. */
function crowd({ pen, wide, mood, random }: Scene, count: number) {
  for (const walker of range(count)) {
    const near = (walker + random.next()) / count,
      aside = random.between(0.1, 0.5) * (0.45 + 0.55 * near) * random.pick([-1, 1]);
    const [bright, coat] = [0.62, 0.3].map((light) =>
      mix(tone(light, 0.12, random.pick([25, 80, 230])), mood.haze, 0.35 * (1 - near)),
    );
    apart(pen, [wide * (0.5 + aside), 0.665 + 0.12 * near, 0.035 + 0.11 * near], () => {
      const walking = curved(pen, coat!);
      walking`-0.05 -0.82, 0.06 -0.82, 0.15 -0.68, 0.13 -0.3, 0.1 0, 0.02 -0.28, -0.08 0, -0.13 -0.3, -0.14 -0.68`;
      disc(pen, 0, -0.91, 0.075);
      if (mood.falls === "rain")
        curved(pen, bright!)`-0.38 -0.98, -0.2 -1.2, 0.02 -1.28, 0.24 -1.2, 0.42 -0.98`;
    });
  }
}

function street(scene: Scene, isOld: boolean) {
  const { pen, wide, mood } = scene;
  sky(scene, 0.62);
  if (!isOld) skyline(scene, 0.62, 0.36, 0.5, tone(0.3, 0.06, 280));
  for (const house of [5, 4, 3, 2, 1, 0])
    for (const side of [-1, 1]) townHouse(scene, side, house, isOld);
  spot(pen, wide * 0.5, 0.6, 0.3, 0.2, mood.glow, isOld ? 0.35 : 0.65);
  const isLit = isOld && mood.night > 0.3;
  if (isOld) floor(scene, 0.66, ...slabs(scene));
  if (isLit) {
    // Rain has just washed its stones, and lanterns hang from house to house.
    water(scene, 0.66, tone(0.24, 0.05, 40), 0.5);
    for (const [y, size, count] of vecs`0.42 0.011 7, 0.33 0.019 7, 0.17 0.034 7`)
      for (const lamp of range(count)) {
        const across = (lamp + 0.5) / count;
        const x = wide * (0.5 + (across - 0.5) * (0.12 + size * 26));
        lantern(scene, x, y + size * 2.4 * (1 - (2 * across - 1) ** 2), size);
      }
  } else if (!isOld && isBright(mood))
    floor(scene, 0.66, tone(0.7, 0.02, 70), tone(0.58, 0.02, 250));
  else if (!isOld) {
    water(scene, 0.66, tone(0.16, 0.05, 280));
    garland(scene, 0.2, 0.06);
    garland(scene, 0.36, 0.03);
  }
  crowd(scene, isOld ? 4 : 16);
}

/** Grey stones, and their joints. */
const slabs = (scene: Scene) =>
  [0.5, 0.66, 0.25].map((light) => lit(scene, tone(light, 0.012, 230))) as [Colour, Colour, Colour];

/** Where people meet. */
export const towns = {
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
      boxes(pen, scale(red, 0.3))`0 0 ${wide} 0.1`;
      eaves(scene, 0.075, tile);
      boxes(pen, tone(0.55, 0.02, 80))`0 0.9 ${wide} 0.1`;
    },
  },

  /** At the foot of a town wall, beside its gate. */
  rampart: {
    back(scene) {
      const { pen, wide, mood } = scene;
      const stone = mix(lit(scene, tone(0.68, 0.03, 80)), tone(0.7, 0.1, 70), 0.35 * mood.night);
      sky(scene, 0.5);
      clouds(scene);
      for (let x = 0; x < wide; x += 0.13) boxes(pen, stone)`${x} 0.35 0.08 0.08`;
      boxes(pen, fall(pen, 0.4, 0.82, stone, scale(stone, 0.7)))`0 0.41 ${wide} 0.42`;
      pen.fillStyle = css(scale(stone, 0.4), 0.3);
      for (const row of range(11))
        for (let x = (row % 2) * 0.05; x < wide; x += 0.1)
          pen.fillRect(x, 0.44 + row * 0.036, 0.097, 0.003);
      const gate = wide * (mood.sun[0] < 0.5 ? 0.8 : 0.2);
      build(scene, "pavilion", gate, 0.41, false);
      boxes(pen, scale(stone, 0.2))`${gate - 0.09} 0.62 0.18 0.21`;
      disc(pen, gate, 0.62, 0.09);
      floor(scene, 0.82, ...slabs(scene));
    },
  },

  street: {
    wet: 0.5,
    back: (scene) => street(scene, false),
    front(scene) {
      if (isBright(scene.mood)) return;
      const lights = [tone(0.8, 0.17, 350), tone(0.85, 0.12, 200), tone(0.88, 0.13, 75)];
      bokeh(scene, lights, 16, [0.05, 0.9], 0.022, 0.35);
    },
  },

  busStop: {
    wet: 0.5,
    back(scene) {
      const { pen, wide } = scene;
      street(scene, false);
      // Its name stands where nobody hides it.
      pen.save();
      pen.scale(wide, 1);
      const steel = boxes(pen, lit(scene, tone(0.5, 0.02, 250)));
      boxes(pen, css(lit(scene, tone(0.85, 0.04, 220)), 0.55))`0.08 0.3 0.84 0.42`;
      steel`0.08 0.24 0.018 0.56, 0.92 0.24 0.018 0.56, 0.12 0.64 0.76 0.03`;
      boxes(pen, tone(0.5, 0.13, 250))`0.04 0.13 0.92 0.13`;
      pen.restore();
      const type = { size: 82 * Math.min(1, wide), colour: "#fff", align: "center" } as const;
      for (const x of [0.2, 0.8])
        apart(pen, [x * wide, 0.195, 0.001], () => write({ pen }, "公交站", 0, 0, type));
    },
  },

  /** A lane between old white houses. */
  alley: { wet: 0.25, back: (scene) => street(scene, true) },

  /** Below a bridge, with the river before it. */
  vault: {
    back(scene) {
      const { pen, wide } = scene;
      landscape(["green", "lake"], false).back(scene);
      const stone = lit(scene, tone(0.5, 0.02, 75));
      const arch = new Path2D();
      arch.rect(0, 0, wide, 1);
      arch.ellipse(wide / 2, 0.95, wide * 0.43, 0.78, 0, 0, 7);
      pen.save();
      pen.clip(arch, "evenodd");
      boxes(pen, fall(pen, 0, 1, scale(stone, 0.45), stone))`0 0 ${wide} 1`;
      pen.restore();
    },
  },

  /** Lanes of blue water between white tiles. */
  pool: {
    wet: 0.4,
    back(scene) {
      const { pen, wide } = scene;
      const [blue, tiles] = [tone(0.74, 0.11, 220), tone(0.92, 0.02, 215)];
      wash(scene, [0, 0.5], tiles, scale(tiles, 0.85));
      for (const pane of range(6)) {
        const x = wide * (pane / 6 + 0.02);
        pen.fillStyle = fall(pen, 0.08, 0.36, tone(0.82, 0.07, 235), tone(0.93, 0.03, 200));
        pen.fillRect(x, 0.08, wide * 0.13, 0.28);
      }
      boxes(pen, fall(pen, 0.5, 1, mix(blue, tiles, 0.35), blue))`0 0.48 ${wide} 0.52`;
      for (const lane of [-3, -2, -1, 0, 1, 2, 3])
        for (const buoy of range(30)) {
          const near = (buoy / 30) ** 2;
          pen.fillStyle = css(buoy % 2 ? tone(0.95, 0, 0) : tone(0.6, 0.2, 27));
          disc(pen, wide / 2 + lane * (0.12 + 0.5 * near), 0.49 + near * 0.5, 0.004 + 0.011 * near);
        }
    },
  },
} satisfies Record<string, Setting>;
