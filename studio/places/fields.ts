/*
 * Paints a planted field in perspective and holds the table of fields to choose from. Each plant
 * function paints one plant around 0 0 from a size and a colour; field lays the ground first, then
 * sets plants out row by row from the horizon to the viewer, so that nearer ones cover those
 * behind. The colour it hands over has already been through lit and the haze, so plants light only
 * the colours they add themselves. Nearness, 0 at the horizon and 1 at the lower edge, sets size,
 * spacing and haze.
 */
import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { apart, boxes, disc, fall, oval } from "../renderer/paint";
import { petals } from "./branch";
import { flowerbeds, type Plant } from "./flowerbeds";
import { lit, type Scene, wash } from "./scenery";

const bush: Plant = ({ pen, mood }, size, colour) => {
  // The third number is light, not depth. The darkest blob comes first and the brightest last, so
  // the top lies over the shadow; only that last one passes 0.9 and takes on the glow.
  for (const [x, y, light] of vecs`0 -0.1 0.4, -0.35 -0.35 0.75, 0.35 -0.4 0.8, 0 -0.6 1`) {
    pen.fillStyle = css(mix(scale(colour, light), mood.glow, light > 0.9 ? 0.14 : 0));
    oval(pen, x * size, y * size, size * 0.52, size * 0.42);
  }
};

/** Red fruit hangs out of the leaves. */
const berry: Plant = (scene, size, colour) => {
  const { pen, random } = scene;
  bush(scene, size, colour);
  for (const _ of range(3)) {
    pen.fillStyle = css(lit(scene, tone(0.58, 0.22, 27)));
    oval(pen, random.between(-0.7, 0.7) * size, -random.next() * size, size * 0.15, size * 0.19);
  }
};

const spike: Plant = ({ pen, mood, random }, size, colour) => {
  for (const stalk of range(5)) {
    const x = (stalk / 4 - 0.5) * size * 1.5,
      high = size * random.between(0.8, 1.5);
    pen.fillStyle = css(mix(scale(colour, random.between(0.6, 1)), mood.glow, 0.12));
    // The centre is as far up as the oval is half high, so the foot stays near 0 and the tip is at
    // about 1.2 times high.
    oval(pen, x, -high * 0.6, size * 0.13, high * 0.6, random.between(-0.12, 0.12));
  }
};

/** Yellow heads on green stalks, which are seen between them. */
const rape: Plant = ({ pen, mood, random }, size, colour) => {
  pen.fillStyle = css(lit({ mood }, tone(0.56, 0.14, 128)));
  oval(pen, 0, 0, size * 0.16, size * 0.7);
  for (const [x, y] of vecs`-0.3 -0.5 0, 0.3 -0.55 0, 0 -0.75 0, -0.1 -0.35 0, 0.2 -0.9 0`)
    disc(pen, x * size, y * size, size * random.between(0.17, 0.26), mix(colour, mood.glow, 0.05));
};

const bloom: Plant = ({ pen, mood, random }, size, colour) => {
  const y = -size * random.between(0.2, 0.7);
  pen.fillStyle = css(mix(colour, mood.glow, 0.12));
  petals(pen, [0, y], 6, size, [0.3, 0.27, 0.2]);
  pen.fillStyle = css(scale(colour, 0.55));
  oval(pen, 0, y, size * 0.15, size * 0.12);
};

const sunflower: Plant = ({ pen, mood }, size, colour) => {
  pen.fillStyle = css(lit({ mood }, tone(0.48, 0.12, 135)));
  for (const side of [-1, 1]) oval(pen, side * size * 0.4, 0, size * 0.45, size * 0.2, side * 0.4);
  pen.fillStyle = css(mix(colour, mood.glow, 0.1));
  petals(pen, [0, -size * 0.7], 10, size, [0.42, 0.26, 0.11]);
  // Painted after the petals to cover their inner ends. It does not go through lit, so it is
  // darkened here, down to 0.4 of its light when night is 1.
  disc(pen, 0, -size * 0.7, size * 0.27, scale(tone(0.4, 0.08, 50), 1 - 0.6 * mood.night));
};

/**
 * Both gap and furrow hold at nearness 1 and shrink with distance: a gap of 0.06 is 0.03 at
 * nearness 0.5.
 */
export interface Field {
  plant: Plant;
  /**
   * Needs at least one colour, as the first also stands for the whole field far off.
   */
  colours: readonly Colour[];
  /** The ground and the leaves below. */
  below: Colour;
  /** How far apart the plants are near the viewer, and the rows, if they stand in rows. */
  gap: number;
  furrow?: number;
  /** How far one row is behind the next, for plants that are seen one by one. */
  behind?: number;
}

/** Plants from the horizon to the viewer; they grow as they come nearer. */
export function field(
  scene: Scene,
  top: number,
  { plant, colours, below: low, gap, furrow = 0, behind = 0.42 }: Field,
) {
  const { pen, wide, mood, random } = scene;
  const ground = lit(scene, low);
  wash(scene, [top, 1], mix(ground, mood.haze, 0.45), ground, scale(ground, 0.6));
  // Where plants are smaller than two dots, one sees only their colour.
  const first = Math.max(0.04, 2 / (gap * pen.canvas.height)),
    edge = top + (1 - top) * Math.min(1, first * 2.5);
  const flowers = lit(scene, colours[0]!);
  // This strip fades out below the first rows of plants, so that no border shows where they take
  // over.
  const paints = [css(mix(flowers, mood.haze, 0.5)), css(flowers, 0.8), css(flowers, 0)];
  boxes(pen, fall(pen, top, edge, ...paints))`0 ${top} ${wide} ${edge - top}`;
  // Steps grow with nearness: with gap 0.055 and behind 0.42 each row is 1.0231 times as near as
  // the last. A behind of 0 would never end the loop. It runs on to 1.12 because plants rooted
  // below the lower edge still reach into the picture.
  for (let near = first; near < 1.12; near += gap * near * behind) {
    const y = top + (1 - top) * near,
      step = gap * near;
    const veil = 0.55 * Math.max(0, 1 - near * 1.6);
    const count = Math.ceil(wide / step / 2) + 1;
    for (let column = -count; column <= count; column++) {
      const across = column * step + random.between(-0.4, 0.4) * step;
      // Between the rows one sees the ground.
      const aside =
        furrow > 0 ? Math.abs(((across / near / furrow) % 1) + (across < 0 ? 1 : 0) - 0.5) : 0;
      // Dividing by near makes the rows meet at the horizon. With furrow 0.3 at nearness 0.5, an
      // across of 0.06 is 0.4 of a row, 0.1 from its middle, and is planted; 0.14 is 0.43 from it
      // and stays bare. Without a furrow aside is 0 and nothing is skipped.
      if (aside > 0.33) continue;
      const place = [wide / 2 + across, y + random.between(-0.3, 0.3) * step * 0.4] as const;
      apart(pen, place, () =>
        plant(scene, step * 0.8, mix(lit(scene, random.pick(colours)), mood.haze, veil)),
      );
    }
  }
}

// biome-ignore format: a short table
export const fields = {
  ...flowerbeds,
  flowers: {
    plant: bloom, colours: [tone(0.78, 0.13, 0), tone(0.93, 0.04, 10), tone(0.88, 0.15, 90), tone(0.7, 0.14, 300)],
    below: tone(0.52, 0.12, 132), gap: 0.055,
  },
  rapeseed: { plant: rape, colours: [tone(0.92, 0.19, 104), tone(0.88, 0.18, 100)], below: tone(0.55, 0.14, 128), gap: 0.06 },
  lavender: { plant: spike, colours: [tone(0.6, 0.16, 302), tone(0.68, 0.14, 296)], below: tone(0.46, 0.08, 135), gap: 0.05, furrow: 0.3 },
  sunflowers: { plant: sunflower, colours: [tone(0.86, 0.17, 88), tone(0.82, 0.17, 80)], below: tone(0.46, 0.11, 135), gap: 0.13, behind: 0.8 },
  tea: { plant: bush, colours: [tone(0.55, 0.13, 138), tone(0.62, 0.14, 130)], below: tone(0.36, 0.06, 110), gap: 0.07, furrow: 0.34 },
  berries: { plant: berry, colours: [tone(0.55, 0.14, 138), tone(0.63, 0.15, 132)], below: tone(0.5, 0.05, 80), gap: 0.08, furrow: 0.42 },
  rice: { plant: spike, colours: [tone(0.68, 0.16, 126), tone(0.73, 0.16, 120)], below: tone(0.76, 0.045, 225), gap: 0.075, furrow: 0.26 },
  wheat: { plant: spike, colours: [tone(0.82, 0.13, 82), tone(0.75, 0.13, 74)], below: tone(0.66, 0.12, 70), gap: 0.045 },
} satisfies Record<string, Field>;
