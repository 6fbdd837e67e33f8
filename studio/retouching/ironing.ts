import type { Canvas } from "@napi-rs/canvas";
import { canvasOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { Impossible } from "../refusal";
import { redraw } from "../renderer/paint";
import type { Prepare } from "./anywhere";
import { isPrinted, plainOn } from "./colours";
import type { Region } from "./orders";
import { wordsOf } from "./orderWords";
import { regionFor } from "./regions";

/** Creases are wider than threads and narrower than the shade of what is below: both in parts of a photo's side. */
const thread = 0.0015,
  form = 0.05;
/** So much of a crease goes, and of the thin line in its middle, which threads look like. */
const much = 0.85,
  sharp = 0.35;

/** Without creases in what is named or, if nothing is, in what is worn above the waist or lies there alone. */
export const ironed: Prepare = async (photo, order) => {
  const worn = wordsOf(order.phrase).find(({ value }) => /^(?:top|legs|dress)$/.test(value));
  const name = worn?.text ?? "衣服";
  const region = (worn?.value ?? "top") as Region;
  const cloth = (await regionFor(photo, { ...order, region, name }))();
  if (!plainOn(photo, cloth) || isPrinted(photo, canvasOf(cloth, photo)))
    throw new Impossible(`“${name}”不止一种颜色，熨平会把图案抹花，只有单色的衣服能熨平`);
  return () => iron(photo, cloth);
};

/** Takes the creases out of cloth of one colour; its threads stay, and the shade of what is below it. */
export function iron(photo: Canvas, cloth: Float32Array) {
  const { width, height } = photo;
  redraw(photo, (data) => {
    const size = Math.max(width, height);
    const means = (values: Float32Array, part: number) => {
      const reach = Math.max(1, Math.round(part * size));
      return meansOf(meansOf(values, width, height, reach), width, height, reach);
    };
    const [close, wide] = [means(cloth, thread), means(cloth, form)];
    for (const part of [0, 1, 2]) {
      const own = cloth.map((share, dot) => share * Math.log(8 + data[4 * dot + part]!));
      const [near, far] = [means(own, thread), means(own, form)];
      for (const [dot, share] of cloth.entries()) {
        if (share < 0.02) continue;
        const even = near[dot]! / close[dot]!;
        const crease = much * (even - far[dot]! / wide[dot]!);
        const line = sharp * (Math.log(8 + data[4 * dot + part]!) - even);
        data[4 * dot + part]! *= Math.exp(-share * (crease + line));
      }
    }
  });
}
