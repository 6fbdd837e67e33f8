import type { Canvas } from "@napi-rs/canvas";
import type { Person } from "../figures/person";
import { css } from "../renderer/colour";
import { blank, curved, type Dot, spot, sweep } from "../renderer/paint";
import { hanging } from "./bust";
import { sewnOn, shaded, wearSewn } from "./costumeOn";
import { putHat } from "./hat";
import { cutOf, lay, tailor } from "./jacket";
import { drawnOn, extended, putBehind, without } from "./mask";
import { light } from "./sitter";
import { type Dressing, type Model, type Stand, soften, standOf } from "./stand";

/** Puts the clothes and the hat of a painted person on someone from a photo, whose head and neck are kept. */
export function dress(model: Model, width: number, height: number, dressing: Dressing): Canvas {
  const { mood, person } = dressing;
  const stand = standOf(model, width, height, dressing);
  const canvas = cutOf(person) ? wearCut(stand, person) : wearSewn(stand, person, mood);
  if (person.headwear) putHat(canvas, stand, person, mood, sewnOn(stand, person));
  // What looks real takes the light of its place.
  return cutOf(person) ? canvas : light(canvas, mood);
}

/** Someone in tailored clothes as papers want it: upright, in an even light. */
export function dressForPapers(model: Model, width: number, height: number, person: Person) {
  const stand = standOf(model, width, height, { headroom: 0.025, person, isForPapers: true });
  return wearCut(stand, person);
}

/** Suits, shirts and pullovers, which are flat. */
function wearCut(stand: Stand, person: Person) {
  const { head, size, half, neck: x } = stand;
  const [, y] = stand.chin;
  const { width, height } = head;
  const collar: Dot = [x, y - 0.22 * size];
  const { behind, before } = tailor(width, height, { chin: collar, size, neck: half }, person);
  soften(before, stand);
  // Their own neck lies in the shade of the chin already.
  const shade = before.getContext("2d");
  shade.globalCompositeOperation = "source-atop";
  spot(shade, x, y, 1.5 * size, 1.2 * size, [0.02, 0.01, 0.01], 0.35);
  const [own, fall] = [hanging(alike(stand), before), hanging(stand.fall, before)];
  lay(before, stand.front, stand.zoom);
  const pen = behind.getContext("2d");
  pen.resetTransform();
  for (const layer of [throat(stand), own, before]) pen.drawImage(layer, 0, 0);
  putBehind(behind, fall);
  return behind;
}

/** A head whose neck has the colour of its face, though lamps or clothes tinted it. */
const alike = ({ head, skin, neck: x, chin: [, y], size, half }: Stand) =>
  drawnOn(head, (pen) => {
    pen.globalCompositeOperation = "color";
    spot(pen, x, y + 0.5 * size, 1.5 * half * size, size, skin, 0.8);
  });

/** A neck that goes on in its own colours to where clothes begin, darker at its sides. */
function throat({ head, front, skin, neck: x, chin: [, y], size, half }: Stand) {
  const pen = blank(head.width, head.height);
  pen.translate(x, y);
  pen.scale(size, size);
  pen.filter = `blur(${0.012 * size}px)`;
  const n = half;
  curved(
    pen,
    css(shaded(skin)),
  )`${-0.7 * n} -0.6, ${0.7 * n} -0.6, ${n - 0.04} -0.1, ${n} 0.5, ${n} 1.1, 0 2, ${-n} 1.1, ${-n} 0.5, ${0.04 - n} -0.1`;
  pen.filter = "none";
  pen.globalCompositeOperation = "source-atop";
  const own = without(head, front);
  own.getContext("2d").clearRect(0, y + 2 * size, head.width, head.height);
  pen.resetTransform();
  pen.filter = `blur(${0.05 * size}px)`;
  pen.drawImage(extended(own, [0.4, 0.15, 0.05], size).canvas, 0, 0);
  pen.filter = "none";
  const shades = ["#0003", "#0000", "#0000", "#0000", "#0003"];
  pen.fillStyle = sweep(pen, x - half * size, x + half * size, ...shades);
  pen.fillRect(0, 0, head.width, head.height);
  return pen.canvas;
}
