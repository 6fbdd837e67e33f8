import { smooth } from "../../renderer/curves";
import { upright } from "../faces";
import { fly } from "./pieces";
import { createScatter } from "./scatter";
import type { Trick } from "./trick";

/** Someone bows, and the wind takes them apart, petal by petal. */
export const farewell: Trick = (scene) => {
  let scatter: ReturnType<typeof createScatter> | undefined;
  return (pen, beat) => {
    const gone = (beat - 3.4) / 6.4;
    const bow = smooth(0.8, 1.8, beat) * smooth(3.2, 2.4, beat);
    const mouth = { open: 0, wide: 0.9 * smooth(0.5, 1, beat) };
    const bearing = { ...upright, lean: 0.05 * bow, nod: 0.14 * bow, down: 0.12 * bow };
    scene.clear(pen, beat);
    if (gone < 1.6) {
      const figure = scene.figure(beat, { mouth, bearing });
      scatter ??= createScatter(figure, 4);
      pen.drawImage(gone > 0 ? scatter(figure, gone) : figure, 0, 0);
    }
    const alpha = smooth(2.4, 4.5, beat) * smooth(12.5, 10.5, beat);
    fly(pen, beat, { signs: "🌸", count: 34, to: "right", wide: 0.12, pace: 0.16, alpha });
  };
};
