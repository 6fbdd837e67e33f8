import type { Canvas } from "@napi-rs/canvas";
import { type CostumeName, sew } from "../../clothes/costumes";
import { builds, createBody, same, standing } from "../../figures/body";
import { tone } from "../../renderer/colour";
import { createRandom } from "../../renderer/random";
import { render } from "../../renderer/render";
import { built } from "../../things/built";
import { type Frame, ground, middleOf } from "./frame";

/** A tailor's dummy: its neck, its pole and its foot. */
const dummy = built(
  ["wood", "ball", 0, 0.36, -0.12, 0.3, 0.12, 0.3],
  ["wood", "pipe", 0.07, 0, 4.6, -0.1, 0, 10.6, -0.1],
  ["wood", "turned", 0, 10.5, 0.2, 10.5, 1.1, 10.72, 1.15, 10.8],
);

/** Clothes on a tailor's dummy, as in a shop. */
export function showGarment(frame: Frame, costume: CostumeName): Canvas {
  const { brief, mood, width, height } = frame;
  const { colours, seed } = brief;
  const zoom = Math.min(height * 0.084, width * 0.13),
    x = width * middleOf(frame),
    floor = height * 0.93;
  const clothes = sew(costume, {
    body: createBody(builds.woman, { ...standing, hands: same([0.2, 0.93, 0.1]) }),
    colours: { ...colours, skin: tone(0.86, 0.03, 75) },
    random: createRandom(seed),
    detail: Math.ceil(zoom * 4),
    shows: "dummy",
    paint: (_, draw) => draw(createRandom(seed)),
  });
  const camera = { zoom, x, y: floor - 10.8 * zoom, distance: 40 };
  const figure = render(width, height, camera, mood.light, [
    ...clothes,
    ...dummy({ ...colours, random: createRandom(seed) }),
  ]);
  ground(figure, x, floor, zoom, 0.1, mood);
  return figure;
}
