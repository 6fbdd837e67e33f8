/*
 * Draws each thing without fixed colours twice, once tinted red and once blue, and compares the
 * two small pictures dot by dot. The tint counts as working when more than 8% of the dots covered
 * in the red picture turn clearly redder.
 */
import { moodOf } from "../picture/mood";
import { tone } from "../renderer/colour";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { placed, turned } from "../renderer/space";
import { reachOf } from "./holding";
import { hasOwnColours, shapeThing, type ThingName, things } from "./things";

const SIZE = 40;
const [red, blue] = [tone(0.52, 0.2, 25), tone(0.52, 0.14, 250)];
const { light } = moodOf({ mood: "day", side: 1 });

/** How much more red than blue each dot of a small picture is, where there is anything. */
function rednessOf(name: ThingName, tint: typeof red) {
  // A fresh generator with the same seed for each drawing keeps the shapes equal, so that only the
  // tint differs.
  const making = { main: tint, accent: tone(0.7, 0.1, 85), tint, random: createRandom(3) };
  const parts = shapeThing(name, making);
  const { left, right, top } = reachOf(parts);
  const zoom = Math.min((SIZE * 0.86) / (right - left), (SIZE * 0.8) / -top);
  const camera = { zoom, x: SIZE / 2 - (zoom * (left + right)) / 2, y: SIZE * 0.92, distance: 16 };
  const canvas = render(SIZE, SIZE, camera, light, placed(parts, turned(-0.3, -0.2)));
  const { data } = canvas.getContext("2d").getImageData(0, 0, SIZE, SIZE);
  return Array.from({ length: SIZE * SIZE }, (_, dot) =>
    data[4 * dot + 3]! < 128 ? undefined : data[4 * dot]! - data[4 * dot + 2]!,
  );
}

const made = Object.keys(things) as (keyof typeof things)[];
const alike = ["toy 🎒", "toy 🎧", "beast 🐎", "cubes #7a2c12", "fruits #d8402c"] as const;

test.each([...made, ...alike].filter((name) => !hasOwnColours(name)))(
  "words can give a colour to: %s",
  (name) => {
    const inBlue = rednessOf(name, blue);
    // Dots empty in the red picture are left out; one empty only in the blue picture gives 0 and
    // counts as unchanged.
    const seen = rednessOf(name, red).flatMap((redness, dot) =>
      redness === undefined ? [] : redness - (inBlue[dot] ?? redness),
    );
    const changed = seen.filter((more) => more > 60);
    expect(changed.length / seen.length).toBeGreaterThan(0.08);
  },
);
