/*
 * Paints the ground between a given height and the lower edge of the picture. A name leads either
 * to a field, which one shared painter draws from its settings, or to a painter of its own in
 * `grounds`; `cover` makes that choice. Most grounds wash the whole area first and then add rows
 * from the far edge to the viewer, so that nearer things cover the feet of farther ones. Depth
 * comes from a `near` value that raises size and spacing together.
 */
import { css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes, type Dot, fall, flow, oval, spot } from "../renderer/paint";
import { floor } from "./buildings";
import { type Field, field, fields } from "./fields";
import { below, lit, puffs, type Scene, shadesOf, wash } from "./scenery";
import { relief } from "./terrain";

/** Blades of grass, the nearest the longest. */
function grass({ pen, wide, random, mood }: Scene) {
  // Greens keep their full light by day and 0.32 of it at full night.
  const dim = 1 - 0.68 * mood.night;
  const greens = [tone(0.5, 0.13, 135), tone(0.68, 0.15, 120), tone(0.42, 0.1, 145)].map((one) =>
    scale(one, dim),
  );
  for (let blade = 0; blade < 420; blade++) {
    // One draw sets place, length and thickness together: blades at 0.76 are 0.03 long, those at
    // 1.02 are 0.08. They start at fixed heights, whatever the top of the meadow is.
    const near = random.next(),
      x = random.next() * wide,
      y = 0.76 + 0.26 * near,
      tip = x + random.between(-0.01, 0.018);
    pen.strokeStyle = css(mix(random.pick(greens), mood.glow, 0.2), 0.8);
    pen.lineWidth = 0.0015 + 0.002 * near;
    const line = dots`${x} ${y}, ${x + 0.004} ${y - 0.02 - 0.03 * near}, ${tip} ${y - 0.03 - 0.05 * near}`;
    pen.stroke(flow(line));
  }
}

/** Fields in steps, full of water and green. */
function terraces(scene: Scene, top: number) {
  const { pen, wide, mood, random } = scene;
  const shift = random.between(0, 6),
    dim = 1 - 0.68 * mood.night;
  wash(scene, [top, 1], mood.haze, mood.haze);
  for (const step of range(17)) {
    // The power above 1 crowds the far steps: with a top of 0.6, the middle step lies at about
    // 0.75 and not at 0.78.
    const near = step / 16,
      y = top - 0.03 + (1.02 - top) * near ** 1.25,
      wave = 0.015 + 0.05 * near;
    // Nine points from 0.1 before the left edge to 0.1 past the right, so the ends of the stroke
    // stay out of sight.
    const edge = range(9).map((at): Dot => {
      const x = (at / 8) * (wide + 0.2) - 0.1;
      // Each step moves the wave on by only 0.35, so neighbouring edges run nearly alike; the last
      // term tilts them all down to the right.
      return [x, y + wave * Math.sin(x * 5 + shift + step * 0.35) + 0.05 * (x - wide / 2)];
    });
    const leaf = scale(tone(0.56 + 0.06 * (step % 3), 0.13, 130), dim);
    const green = mix(leaf, mood.haze, 0.55 * (1 - near));
    // Steps 1, 5, 9 and 13 are water and show the sky; the others are planted.
    pen.fillStyle = css(step % 4 === 1 ? mix(mood.sky[1], mood.glow, 0.3) : green);
    pen.fill(below(edge));
    pen.strokeStyle = css(scale(green, 0.4), 0.7);
    pen.lineWidth = 0.002 + 0.006 * near;
    pen.stroke(flow(edge));
  }
}

const grounds = {
  meadow(scene, top) {
    const { mood } = scene;
    const green = lit(scene, tone(0.62, 0.16, 128));
    wash(scene, [top, 1], mix(green, mood.haze, 0.28), green, scale(green, 0.5));
    const colours = [scale(green, 0.6), mix(green, mood.glow, 0.35)];
    const patches = { from: top + 0.03, to: 1, size: [0.08, 0.22], flat: 0.13, colours } as const;
    puffs(scene, { count: 60, ...patches, alpha: 0.5 });
    grass(scene);
    const flowers = [white, tone(0.88, 0.15, 92), tone(0.8, 0.12, 0), tone(0.72, 0.14, 300)];
    const near = { count: 40, colours: flowers.map((flower) => lit(scene, flower)), alpha: 1 };
    // Three bands of 40 flowers each, larger towards the viewer. They come after the grass so that
    // the blades do not hide them.
    for (const [from, size] of dots`0.7 0.0035, 0.8 0.006, 0.9 0.009`)
      puffs(scene, { from, to: from + 0.1, size: [size, size * 1.4], ...near });
  },
  terraces,
  snowfield(scene, top) {
    const { mood, wide } = scene;
    const [bright, shade] = [lit(scene, white), lit(scene, mix(white, mood.sky[0], 0.42))];
    wash(scene, [top, 1], mix(bright, mood.haze, 0.5), bright, mix(bright, shade, 0.5));
    const size: Dot = [wide * 0.16, wide * 0.4];
    const soft = { from: top + 0.06, to: 1, size, flat: 0.09 };
    // Shaded hollows first, then fewer bright patches that may lie over them.
    puffs(scene, { count: 14, ...soft, colours: [shade], alpha: 0.5 });
    puffs(scene, { count: 9, ...soft, colours: [mix(bright, mood.glow, 0.35)], alpha: 0.6 });
  },
  sand(scene, top) {
    const pale = lit(scene, tone(0.9, 0.05, 80));
    wash(scene, [top, 1], mix(pale, scene.mood.haze, 0.3), pale, scale(pale, 0.72));
  },
  dunes(scene, top) {
    // From the farthest ridge to the nearest: each lies 0.18 lower and rises 0.05 more, and `far`
    // falls from 0.3 to 0.
    for (const near of [0, 1, 2])
      relief(scene, "dunes", {
        y: top + 0.12 + near * 0.18,
        rise: 0.15 + near * 0.05,
        far: 0.3 - near * 0.15,
        isFloor: true,
      });
  },
  /** Rows of tiles, for whoever is up there. */
  roof(scene, top) {
    const { pen, wide } = scene;
    const slate = lit(scene, tone(0.45, 0.035, 245));
    wash(scene, [top, 1], scale(slate, 0.4), scale(slate, 0.6));
    for (const row of range(15)) {
      const near = (row + 1) / 15,
        y = top + (1.02 - top) * near ** 1.5,
        size = 0.014 + 0.055 * near;
      // Enough tiles for half the width and one to spare, counted out from the middle. For a width
      // of 1 and a size of 0.069 that is 9 on each side, 19 in all. The spare covers the edge when
      // odd rows shift by half a tile.
      const count = Math.ceil(wide / size / 2) + 1;
      for (const column of range(2 * count + 1)) {
        const x = wide / 2 + (column - count + (row % 2) / 2) * size;
        pen.fillStyle = fall(pen, y - size, y, scale(slate, 0.5), slate, mix(slate, white, 0.2));
        oval(pen, x, y - size * 0.45, size * 0.47, size * 0.5);
      }
    }
    // The ridge comes last and hides where the rows begin.
    boxes(pen, scale(slate, 0.7))`0 ${top - 0.012} ${wide} 0.026`;
  },
  /** Planks above the water, and posts for the ropes of boats. */
  quay(scene, top) {
    const { pen, wide } = scene;
    const [wood, iron] = [tone(0.58, 0.06, 60), tone(0.3, 0.02, 250)].map((one) => lit(scene, one));
    floor(scene, top, scale(wood!, 0.7), wood!, scale(wood!, 0.2));
    boxes(pen, scale(wood!, 0.55))`0 ${top} ${wide} 0.02`;
    for (let x = 0.08; x < wide; x += 0.4) {
      boxes(pen, iron!)`${x} ${top - 0.045} 0.03 0.06`;
      oval(pen, x + 0.015, top - 0.045, 0.024, 0.009);
    }
  },
  /** A flat roof high above a town, with a rail around it. */
  terrace(scene, top) {
    const { pen, wide } = scene;
    const stone = lit(scene, tone(0.74, 0.015, 70)),
      steel = lit(scene, tone(0.45, 0.01, 250));
    // The wall takes the 0.13 below `top`, so the floor starts only at its foot.
    const foot = top + 0.13;
    floor(scene, foot, scale(stone, 0.75), stone, scale(stone, 0.4));
    boxes(pen, fall(pen, top, foot, stone, scale(stone, 0.6)))`0 ${top} ${wide} ${foot - top}`;
    boxes(pen, mix(stone, white, 0.4))`0 ${top - 0.012} ${wide} 0.026`;
    boxes(pen, steel)`0 ${top - 0.1} ${wide} 0.011, 0 ${top - 0.055} ${wide} 0.005`;
    // The posts take the steel that the rail has just left as the fill.
    for (let x = 0.04; x < wide; x += 0.16) pen.fillRect(x, top - 0.1, 0.007, 0.09);
  },
  /** A sea of clouds below the mountains. */
  clouds(scene, top) {
    const { pen, wide, mood, random } = scene;
    const [bright, shade] = [mix(white, mood.glow, 0.35), mix(mood.sky[1], mood.sky[0], 0.75)];
    wash(scene, [top, 1], mood.haze, shade);
    for (const row of range(12)) {
      const near = row / 11,
        size = 0.035 + 0.12 * near;
      // Steps of at most 0.9 of the size let the clouds overlap without an even rhythm. Starting
      // before the left edge avoids a gap there.
      for (let x = -size; x < wide + size; x += size * random.between(0.35, 0.9)) {
        const y = top + 0.01 + (1.04 - top) * near ** 1.2 + random.between(-0.35, 0.35) * size,
          big = size * random.between(0.7, 1.25);
        // A shadow set lower comes first; the four bright puffs then cover its upper part and
        // leave the underside dark.
        spot(pen, x, y + big * 0.4, big * 1.3, big * 0.75, shade, 0.5);
        for (const part of range(4)) {
          const aside = (part - 1.5) * big * 0.45;
          const light = mix(bright, shade, random.between(0, 0.3));
          spot(pen, x + aside, y - random.next() * big * 0.2, big * 0.6, big * 0.42, light, 0.75);
        }
      }
    }
  },
  paving: (scene, top) =>
    floor(scene, top, tone(0.5, 0.02, 70), tone(0.7, 0.025, 75), tone(0.35, 0.02, 60)),
} satisfies Record<string, (scene: Scene, top: number) => void>;

export type CoverName = keyof typeof fields | keyof typeof grounds;

/**
 * Besides the answer, this tells the compiler which table the name belongs to, so `cover` can look
 * it up without a cast.
 */
export const isField = (name: CoverName): name is keyof typeof fields => name in fields;

export const covers = [...Object.keys(fields), ...Object.keys(grounds)] as readonly CoverName[];

/** Paints what lies between a height of the picture and the viewer. */
export function cover(scene: Scene, name: CoverName, top: number) {
  if (!isField(name)) return grounds[name](scene, top);
  const own: Field = fields[name];
  // Colours that the scene has for this cover win over the field's own; they stand after the
  // spread for that reason.
  field(scene, top, { ...own, colours: shadesOf(scene, name) ?? own.colours });
}
