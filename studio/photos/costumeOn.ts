import type { Canvas } from "@napi-rs/canvas";
import { sew } from "../clothes/costumes";
import { createBody } from "../figures/body";
import { buildOf, type Person } from "../figures/person";
import { poses } from "../figures/poses";
import type { Mood } from "../picture/mood";
import { type Colour, lightOfByte, mix } from "../renderer/colour";
import { redraw } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import type { Part } from "../renderer/sculpt";
import { moved, placed, stretched, within } from "../renderer/space";
import { hanging } from "./bust";
import { faded } from "./cloth";
import { lay } from "./jacket";
import { alphaOf, maskOf, putBehind } from "./mask";
import { chinY, type Stand, sculpted, soften } from "./stand";

/** Painted people have large heads, so their clothes are small. */
const broad = 1.38;

/** Sewn collars sit so much lower than on painted people, or they would reach above a chin. */
const LOW = 0.1;

/** The pieces of what someone wears, around their real neck. */
export function sewnOn({ size, zoom, half, skin }: Stand, person: Person, light = skin): Part[] {
  const build = { ...person.build, neck: (half * size) / (0.33 * broad * zoom) };
  return clothesOf({ ...person, build }, light);
}

/** Costumes, with skin where they leave it free. */
export function wearSewn(stand: Stand, person: Person, mood: Mood): Canvas {
  const { head, zoom, skin } = stand;
  const draw = (parts: readonly Part[]) => sculpted(head, stand, mood, parts);
  const canvas = draw(sewnOn(stand, person));
  const bare = bareOf(canvas, draw(sewnOn(stand, person, [0, 0, 0])));
  match(canvas, bare, shaded(skin));
  soften(canvas, stand);
  const layers = [head, stand.fall].map((hair) => hanging(hair, canvas));
  lay(canvas, stand.front, zoom);
  for (const layer of layers) putBehind(canvas, layer);
  return canvas;
}

/** Covers the skin that clothes leave free: what is black where the skin is. */
function bareOf(lit: Canvas, dark: Canvas): Canvas {
  const { width, height } = lit;
  const [one, other] = [lit, dark].map(
    (canvas) => canvas.getContext("2d").getImageData(0, 0, width, height).data,
  ) as [Uint8ClampedArray, Uint8ClampedArray];
  const sum = (data: Uint8ClampedArray, at: number) => data[at]! + data[at + 1]! + data[at + 2]!;
  const cover = new Uint8Array(width * height).map((_, dot) => {
    const at = 4 * dot;
    if (one[at + 3]! < 8) return 0;
    const all = sum(one, at) + 1;
    return Math.max(0, Math.min(255, 320 * (1 - sum(other, at) / all) - 20));
  });
  return maskOf(cover, width);
}

/** In the shade skin is warmer. */
export const shaded = ([red, green, blue]: Colour): Colour => [
  0.8 * red,
  0.76 * green,
  0.72 * blue,
];

/** Gives painted skin the colour of a real neck. */
function match(canvas: Canvas, bare: Canvas, neck: Colour) {
  const cover = alphaOf(bare.getContext("2d"));
  redraw(canvas, (data) => {
    const sums = [0, 0, 0, 0];
    for (const [dot, share] of cover.entries())
      if (share > 200) {
        for (const part of [0, 1, 2]) sums[part]! += lightOfByte[data[4 * dot + part]!]!;
        sums[3]!++;
      }
    const gain = neck
      .map((light, part) => (light * sums[3]!) / Math.max(0.01, sums[part]!))
      .map((part) => part ** 0.43);
    for (const [dot, share] of cover.entries())
      if (share > 0)
        for (const part of [0, 1, 2])
          data[4 * dot + part]! *= 1 + (share / 255) * (gain[part]! - 1);
  });
}

function clothesOf(person: Person, skin: Colour): Part[] {
  const { costume, colours, seed } = person;
  const body = createBody(buildOf(person), poses.front());
  const [x = 0, y = 0, z = 0] = body.head.slice(9);
  const parts = sew(costume, {
    body,
    colours: { ...quiet(colours), skin },
    random: createRandom(seed + 1),
    detail: 900,
    shows: "bust",
    paint: (name, draw) => draw(createRandom(seed + name.length)),
  });
  const grown = within(moved(0, chinY), within(stretched(broad, broad, broad), moved(0, -chinY)));
  return placed(parts, within(grown, moved(-x, LOW - y, -z)));
}

/** Beside a real face loud cloth looks like paper. Its figures are woven in a shade of its own. */
function quiet(colours: Person["colours"]): Person["colours"] {
  const main = faded(colours.main, 0.3);
  const [second, accent] = [colours.second, colours.accent].map((other) =>
    mix(main, faded(other, 0.3), 0.45),
  ) as [Colour, Colour];
  return { ...colours, main, second, accent };
}
