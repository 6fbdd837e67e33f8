import { mix } from "../renderer/colour";
import {
  ball,
  box,
  dots,
  form,
  lathe,
  moved,
  range,
  sheet,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { dark, gold, label, lacquer, type Make, metal, white } from "./making";

const ribs = 8;

/** What is taken along, and what lies at home. */
export const household = {
  /** Open, and leaning a little. */
  umbrella({ main, accent }) {
    const place = within(moved(0, -1.5, 0), turned(0, -0.12, 0.16));
    const canopy = sheet(24, 8 * ribs, (u, v) => {
      const around = u * Math.PI * 2,
        out = v * 1.5;
      // Between its ribs the cloth hangs a little.
      const slack = 1 - 0.05 * v * (1 - Math.abs(Math.cos((around * ribs) / 2)));
      return [
        out * slack * Math.sin(around),
        -0.95 + 0.62 * v ** 2.1 + 0.1 * v * (1 - slack) * 8,
        out * slack * Math.cos(around),
      ];
    });
    return [
      { open: true, sheet: canopy, material: { colour: main, soft: 0.5, gloss: 0.25 }, place },
      form(ball([0, -1.02, 0], [0.06, 0.14, 0.06]), gold, place),
      form(
        tube(vecs`0 -0.9 0, 0 1.1 0`, () => 0.035, { rows: 4 }),
        metal,
        place,
      ),
      form(
        tube(vecs`0 1.0 0, 0 1.35 0, 0.14 1.48 0, 0.27 1.34 0`, () => 0.07, { rows: 16 }),
        lacquer(accent),
        place,
      ),
    ];
  },

  thermos(making) {
    const { main, accent } = making;
    return [
      form(lathe(dots`0.42 -2.02, 0.5 -1.94, 0.52 -1.8, 0.52 -0.08, 0.46 0, 0 0`), {
        ...lacquer(main),
        texture: label(main, white, making, [0.36, 0.3, 0.28, 0.4]),
      }),
      form(lathe(dots`0.46 -2.1, 0.47 -2.02, 0.45 -1.98`), metal),
      form(lathe(dots`0 -2.66, 0.32 -2.64, 0.4 -2.56, 0.43 -2.1, 0 -2.08`), lacquer(accent)),
    ];
  },

  /** For playing football, with its dark patches. */
  ball() {
    const around = range(12).map((patch): Vec => {
      const up = 1 - (2 * patch + 1) / 12,
        turn = patch * 2.4,
        wide = Math.sqrt(1 - up * up);
      return [Math.sin(turn) * wide, up, Math.cos(turn) * wide];
    });
    return [
      form(ball([0, -0.9, 0], [0.9, 0.9, 0.9], 0, 40), { colour: white, gloss: 0.4 }),
      ...around.map(([x, y, z]) =>
        form(ball([x * 0.66, -0.9 + y * 0.66, z * 0.66], [0.3, 0.3, 0.3], 0, 14), {
          colour: dark,
          gloss: 0.4,
        }),
      ),
    ];
  },

  pillow({ main, accent }) {
    const cloth = { fuzz: 0.5, soft: 0.4 };
    const place = within(moved(0, -1.08, 0), turned(-0.22, -0.2, 0.06));
    return [
      form(ball([0, 0, 0], [1.12, 1.02, 0.42], 0.42, 30), { ...cloth, colour: main }, place),
      form(
        box([0, 0, 0.36], [0.44, 0.4, 0.06], 0.4),
        { ...cloth, colour: mix(accent, white, 0.3) },
        place,
      ),
    ];
  },
} satisfies Record<string, Make>;
