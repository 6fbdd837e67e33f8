import { type Colour, css, hex } from "../../renderer/colour";
import { dots, range, smooth } from "../../renderer/curves";
import { type Dot, disc, fall, spot } from "../../renderer/paint";
import { paintCreature } from "./creatures";
import { veil } from "./mist";
import type { Plan } from "./plan";
import { brush, type Scroll } from "./scroll";

const cinnabar = hex("#c23a26"),
  night = hex("#3d4a5c"),
  moonlight = hex("#fffbe8");

/** What is behind the mountains: bare paper, or the grey of snow and the blue of a night. */
export function paintSky(scroll: Scroll, { has, sun, isClose }: Plan) {
  const { random, wide, high, ink, pigments } = scroll;
  if (has("snow") || has("rain")) veil(scroll, ink, (_, y) => 0.28 * smooth(high * 0.9, 0, y));
  veil(scroll, pigments[1], (_, y) => 0.4 * smooth(0, high * 0.6, y) * smooth(high, high * 0.6, y));
  // Beside the tree, wherever that stands.
  const across = random.between(0.34, 0.44) + (isClose ? 0.34 : 0);
  const place: Dot = [wide * across, high * random.between(0.14, 0.19)];
  if (has("sun")) paintDisc(scroll, place, sun ?? cinnabar);
  if (!has("moon")) return;
  veil(scroll, night, (x, y) => {
    const away = Math.hypot(x - place[0], y - place[1]);
    return 0.72 * smooth(0.03, 0.16, away) ** 0.5 * smooth(high, high * 0.2, y);
  });
  paintDisc(scroll, place, sun ?? moonlight);
}

/** The sun or the moon, with a little of its light around it. */
function paintDisc({ pen }: Scroll, [x, y]: Dot, colour: Colour) {
  const size = 0.042;
  spot(pen, x, y, size * 2.3, size * 2.3, colour, 0.22);
  disc(pen, x, y, size, fall(pen, y - size, y + size, css(colour, 0.95), css(colour, 0.66)));
}

/** What flies and falls before all of it. */
export function paintAir(scroll: Scroll, { has, cranes, isClose }: Plan) {
  const { pen, random, wide, high } = scroll;
  // Between the tree and the mountains, or above the tree where there is no room.
  const left = wide > 1.1 ? 0.42 : 0.1;
  for (const index of range(isClose ? 0 : cranes)) {
    const [column, row] = [index % 3, Math.floor(index / 3)];
    const at: Dot = [
      wide * left + 0.085 * column + 0.05 * row,
      high * (0.37 - 0.05 * column + 0.08 * row),
    ];
    paintCreature("crane in the air", scroll, at, random.between(0.058, 0.072));
  }
  if (has("birds")) paintCreature("birds far away", scroll, [wide * left, high * 0.29], 0.1);
  if (has("moon")) veil(scroll, night, (_, y) => 0.22 * smooth(high * 0.2, high * 0.5, y));
  const anywhere = (): Dot => [random.between(0, 1.1) * wide, random.next() * high];
  for (const _ of range(has("snow") ? 500 : 0))
    disc(pen, ...anywhere(), random.between(0.0008, 0.0026), "#fffffff0");
  for (const _ of range(has("rain") ? 420 : 0)) {
    const [x, y] = anywhere();
    const long = random.between(0.02, 0.06);
    brush(
      scroll,
      dots`${x} ${y}, ${x - long * 0.12} ${y + long * 0.5}, ${x - long * 0.25} ${y + long}`,
      0.0011,
      { dark: 0.22 },
    );
  }
}
