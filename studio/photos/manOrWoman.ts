import { readFileSync } from "node:fs";
import { join } from "node:path";
import { blank, type Picture } from "../renderer/paint";
import { onnxNetwork } from "./onnxNetwork";
import type { Face } from "./sight";

/** The side of the square that the network looks at, and the colour that it takes for the middle. */
const size = 112,
  middle = [122.782, 117.001, 104.298];

/** Tells men from women, and how old they look; manOrWoman.py says where it comes from. */
const see = onnxNetwork(() => readFileSync(join(__dirname, "manOrWoman.onnx")));

/** How much more like a man than like a woman someone looks, and how old. */
function look(colours: Float32Array) {
  const [man = 0, woman = 0, years = 30] = see(colours, size, size);
  return { man: man - woman, years };
}

/** Looks several times, from near and from further away: one look alone is easily wrong. */
export function lookAtFace(photo: Picture, { eyes, mouth }: Face) {
  const long = Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
  const looks = [2.7, 3, 3.3, 3.6].map((part) => {
    const side = part * long;
    const pen = blank(size, size);
    pen.drawImage(photo, eyes[0] - side / 2, eyes[1] - side * 0.4, side, side, 0, 0, size, size);
    const { data } = pen.getImageData(0, 0, size, size);
    const dots = size * size;
    const colours = new Float32Array(3 * dots);
    for (let dot = 0; dot < dots; dot++)
      for (let part = 0; part < 3; part++)
        colours[part * dots + dot] = (data[dot * 4 + part]! - middle[part]!) / 255;
    return look(colours);
  });
  const mean = (part: keyof (typeof looks)[number]) =>
    looks.reduce((sum, seen) => sum + seen[part], 0) / looks.length;
  // Men are far above this; women with short hair come near to it.
  return { isMan: mean("man") > 1.3, years: mean("years") };
}
