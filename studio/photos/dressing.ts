import type { Canvas } from "@napi-rs/canvas";
import type { Person } from "../figures/person";
import { type Colour, scale } from "../renderer/colour";
import { blank, curved, type Dot, sweep } from "../renderer/paint";
import { withSex } from "../words/identities";
import { wearSewn } from "./costumeOn";
import { putHat } from "./hat";
import { cutOf, lay, tailor } from "./jacket";
import { light } from "./sitter";
import { type Dressing, type Model, type Stand, soften, standOf } from "./stand";

/** Puts the clothes and the hat of a painted person on someone from a photo, whose head and neck are kept. */
export function dress(model: Model, width: number, height: number, dressing: Dressing): Canvas {
  const { mood } = dressing;
  const person = {
    ...dressing.person,
    age: withSex(dressing.person.age, model.isWoman),
  };
  const stand = standOf(model, width, height, dressing);
  const { canvas, parts } = cutOf(person) ? wearCut(stand, person) : wearSewn(stand, person, mood);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-over";
  pen.drawImage(stand.fall, 0, 0);
  pen.globalCompositeOperation = "source-over";
  putHat(canvas, stand, person, mood, parts);
  return light(canvas, mood);
}

/** Suits, shirts and pullovers, which are flat. */
function wearCut(stand: Stand, person: Person) {
  const {
    head,
    size,
    chin: [x, y],
    half,
    skin,
  } = stand;
  const { width, height } = head;
  const collar: Dot = [x, y - 0.22 * size];
  const { behind, before } = tailor(width, height, { chin: collar, size, neck: half }, person);
  soften(before, stand);
  // Their own neck lies in the shade already.
  lay(before, stand.front, stand.zoom);
  const pen = behind.getContext("2d");
  pen.resetTransform();
  for (const layer of [throat(head, skin, [x, y], size, half), head, before])
    pen.drawImage(layer, 0, 0);
  return { canvas: behind, parts: [] };
}

/** A neck below a head. */
function throat({ width, height }: Canvas, skin: Colour, [x, y]: Dot, size: number, half: number) {
  const pen = blank(width, height);
  pen.translate(x, y);
  pen.scale(size, size);
  pen.filter = `blur(${0.012 * size}px)`;
  const [n, wide] = [half, half + 0.3];
  const tones = [0.45, 1, 1.15, 1.05, 0.55].map((part) => scale(skin, part));
  curved(
    pen,
    sweep(pen, -n, n, ...tones),
  )`${-0.7 * n} -0.6, ${0.7 * n} -0.6, ${n - 0.04} -0.1, ${n} 0.5, ${wide} 1.1, 0 2, ${-wide} 1.1, ${-n} 0.5, ${0.04 - n} -0.1`;
  return pen.canvas;
}
