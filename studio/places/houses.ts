import { facet } from "../picture/shapes";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { fall, flow, spot } from "../renderer/paint";
import { dots, range } from "../renderer/sculpt";
import { boat, lantern } from "./buildings";
import { branch, clouds, mist, ridge, type Scene, type Setting, sky, sun, water } from "./scenery";
import { wilds } from "./wilds";

const warm = tone(0.88, 0.13, 75);

/** How a colour looks at this hour. */
const lit = ({ mood }: Scene, colour: Colour) =>
  mix(scale(colour, 1 - 0.62 * mood.night), mood.haze, 0.12);

/** A window or a door that someone has lit. */
function glowing({ pen, mood }: Scene, x: number, y: number, wide: number, tall: number) {
  spot(pen, x + wide / 2, y + tall / 2, wide * 2.4, tall * 1.8, warm, 0.25 + 0.4 * mood.night);
  pen.fillStyle = fall(pen, y, y + tall, css(mix(warm, white, 0.4)), css(warm));
  pen.fillRect(x, y, wide, tall);
}

/** A hut of logs, perhaps with snow on its roof. */
function cabin(scene: Scene, x: number, ground: number, size: number, roof: Colour) {
  const { pen } = scene;
  const wood = lit(scene, tone(0.5, 0.08, 55)),
    half = size * 0.5,
    eaves = ground - size * 0.42,
    top = ground - size * 0.88;
  spot(pen, x, ground, size * 0.8, size * 0.1, scale(wood, 0.2), 0.6);
  pen.fillStyle = css(scale(wood, 0.55));
  pen.fillRect(x + size * 0.2, top, size * 0.14, eaves - top);
  pen.fillStyle = css(wood);
  facet(
    pen,
    dots`${x - half} ${ground}, ${x - half} ${eaves}, ${x} ${top}, ${x + half} ${eaves}, ${x + half} ${ground}`,
  );
  pen.fillStyle = css(scale(wood, 0.5));
  for (const log of range(8))
    pen.fillRect(x - half, ground - log * size * 0.053, size, size * 0.01);
  pen.fillRect(x + size * 0.1, ground - size * 0.34, size * 0.2, size * 0.34);
  glowing(scene, x - size * 0.34, ground - size * 0.32, size * 0.2, size * 0.17);
  glowing(scene, x - size * 0.08, ground - size * 0.64, size * 0.16, size * 0.13);
  for (const side of [-1, 1]) {
    pen.fillStyle = css(side < 0 ? roof : scale(roof, 0.86));
    facet(
      pen,
      dots`${x} ${top - size * 0.09}, ${x + side * size * 0.64} ${eaves + size * 0.06}, ${x + side * size * 0.6} ${eaves + size * 0.13}, ${x} ${top + size * 0.05}`,
    );
  }
}

/** A white house under dark tiles, whose foot stands in the canal. */
function canalHouse(scene: Scene, x: number, ground: number, wide: number, floors: number) {
  const { pen, random } = scene;
  const wall = lit(scene, tone(0.9, 0.02, 80)),
    top = ground - 0.11 * floors - 0.04;
  pen.fillStyle = fall(pen, top, ground, css(wall), css(scale(wall, 0.78)));
  pen.fillRect(x, top, wide, ground - top);
  const frame = css(lit(scene, tone(0.35, 0.06, 45)));
  for (const floor of range(floors))
    for (const window of range(3)) {
      const y = top + 0.035 + floor * 0.11,
        left = x + wide * (0.12 + window * 0.28);
      if (random.chance(0.7)) glowing(scene, left, y, wide * 0.19, 0.056);
      pen.fillStyle = frame;
      pen.fillRect(left - 0.003, y - 0.004, wide * 0.19 + 0.006, 0.005);
      pen.fillRect(left + wide * 0.09, y, 0.003, 0.056);
    }
  pen.fillStyle = css(lit(scene, tone(0.36, 0.02, 250)));
  facet(
    pen,
    dots`${x - 0.018} ${top + 0.012}, ${x + 0.012} ${top - 0.06}, ${x + wide - 0.012} ${top - 0.06}, ${x + wide + 0.018} ${top + 0.012}`,
  );
  lantern(scene, x + wide * 0.06, top + 0.075, 0.011);
}

/** Half a circle of stone from one bank to the other. */
function bridge(scene: Scene, x: number, ground: number, size: number) {
  const { pen } = scene;
  const stone = lit(scene, tone(0.68, 0.02, 85)),
    bank = ground - size * 0.06,
    rise = ground - size * 0.34;
  pen.fillStyle = fall(pen, ground - size * 0.5, ground, css(stone), css(scale(stone, 0.7)));
  const arch = flow(
    dots`${x - size} ${bank}, ${x - size * 0.5} ${rise}, ${x} ${ground - size * 0.48}, ${x + size * 0.5} ${rise}, ${x + size} ${bank}`,
  );
  arch.lineTo(x + size, ground);
  arch.arc(x, ground, size * 0.36, 0, Math.PI, true);
  arch.lineTo(x - size, ground);
  pen.fill(arch);
}

/** Where people live far from the city. */
export const houses = {
  hut: {
    back(scene) {
      const { wide, mood } = scene;
      sky(scene);
      sun(scene, 0.04);
      clouds(scene, 0.2, 4, 0.08);
      ridge(scene, { y: 0.6, rise: 0.34, far: 0.6, colour: tone(0.45, 0.06, 220), peaks: 1.2 });
      ridge(scene, { y: 0.63, rise: 0.12, far: 0.2, colour: tone(0.42, 0.09, 145), fine: 4 });
      cabin(scene, wide * 0.5, 0.66, Math.min(0.3, wide * 0.45), lit(scene, tone(0.4, 0.07, 35)));
      water(scene, 0.68, mix(tone(0.45, 0.07, 215), mood.sky[0], 0.5));
      mist(scene, 0.68, 0.4, 0.02);
    },
    front(scene) {
      const leaves = [tone(0.5, 0.1, 140), tone(0.42, 0.09, 150)];
      branch(scene, [-0.02, 0.05], 0.3, 0.34, leaves, tone(0.22, 0.03, 60));
    },
  },

  snowhut: {
    back(scene) {
      wilds.snow.back(scene);
      const snow = mix(white, scene.mood.sky[1], 0.15);
      cabin(scene, scene.wide * 0.5, 0.85, Math.min(0.34, scene.wide * 0.5), snow);
    },
    front: wilds.snow.front,
  },

  /** An old town on both sides of a canal. */
  watertown: {
    wet: 0.3,
    back(scene) {
      const { pen, wide, mood, random } = scene;
      const bank = 0.64;
      sky(scene);
      sun(scene, 0.04);
      ridge(scene, { y: 0.56, rise: 0.2, far: 0.7, colour: tone(0.45, 0.05, 200) });
      for (let x = -0.04; x < wide; ) {
        const size = random.between(0.22, 0.3);
        canalHouse(scene, x, bank, size, random.pick([1, 2, 3]));
        x += size + 0.012;
      }
      pen.fillStyle = css(lit(scene, tone(0.55, 0.015, 90)));
      pen.fillRect(0, bank - 0.012, wide, 0.014);
      bridge(scene, wide * 0.5, bank + 0.005, Math.min(0.2, wide * 0.3));
      water(scene, bank, mix(tone(0.42, 0.05, 190), mood.sky[0], 0.5));
      boat(scene, wide * (mood.sun[0] < 0.5 ? 0.72 : 0.28), 0.82, 0.08);
    },
    front(scene) {
      const willow = [tone(0.58, 0.11, 135), tone(0.5, 0.1, 140)];
      branch(scene, [scene.wide + 0.02, 0.04], 2.6, 0.36, willow, tone(0.24, 0.03, 60));
    },
  },
} satisfies Record<string, Setting>;
