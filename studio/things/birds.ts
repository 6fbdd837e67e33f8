import { scale } from "../renderer/colour";
import {
  ball,
  dots,
  form,
  lathe,
  moved,
  range,
  tube,
  turned,
  vecs,
  within,
} from "../renderer/sculpt";
import { glaze, type Make, white } from "./making";

/** What flies by itself. */
export const birds = {
  /** A white crane on one leg. */
  crane() {
    const plumage = glaze(white),
      ink = { colour: scale(white, 0.05), gloss: 0.3 };
    return [
      form(ball([0, -1.5, 0], [0.62, 0.36, 0.34], 0, 24), plumage),
      form(
        tube(
          vecs`0.42 -1.62 0, 0.78 -1.95 0, 0.62 -2.4 0, 0.82 -2.78 0`,
          (at) => 0.16 - 0.09 * at,
          { rows: 26 },
        ),
        plumage,
      ),
      form(ball([0.86, -2.84, 0], [0.13, 0.11, 0.1]), plumage),
      form(ball([0.85, -2.94, 0], [0.09, 0.05, 0.07]), { colour: [0.7, 0.05, 0.04], gloss: 0.3 }),
      form(
        lathe(dots`0 -0.5, 0.045 0`, 10),
        ink,
        within(moved(0.95, -2.82, 0), turned(0, 0, 1.75)),
      ),
      ...range(5).map((feather) =>
        form(
          tube(
            [
              [-0.2, -1.62 + feather * 0.06, 0.2 - feather * 0.1],
              [-0.75, -1.45 + feather * 0.05, 0.16 - feather * 0.08],
              [-1.05, -1.12 + feather * 0.04, 0.1 - feather * 0.06],
            ],
            (at) => 0.13 * Math.sin(0.35 + at * 2.4),
            { flat: 0.4, rows: 14, sides: 8 },
          ),
          feather % 2 ? plumage : ink,
        ),
      ),
      form(
        tube(vecs`0.05 -1.2 0.06, 0.08 -0.6 0.06, 0.05 0 0.06`, () => 0.035, { rows: 8 }),
        ink,
      ),
      form(
        tube(vecs`0 -1.2 -0.08, 0.3 -0.82 -0.08, 0.02 -0.55 -0.05`, () => 0.033, { rows: 12 }),
        ink,
      ),
    ];
  },
} satisfies Record<string, Make>;
