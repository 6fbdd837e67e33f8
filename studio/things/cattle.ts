import { type Colour, hex, mix, scale } from "../renderer/colour";
import { range, rounded, vecs } from "../renderer/curves";
import { oval } from "../renderer/paint";
import { ball, form, type Material, type Part, tube } from "../renderer/sculpt";
import { add, orbit, placed, setAt, type Vec } from "../renderer/space";
import { dark, type Make, painted, white } from "./making";

interface Breed {
  coat: string;
  /** In another colour all over it. */
  patches?: string;
  /** Of its nose. */
  muzzle: string;
  /** How thick and how high it is. */
  thick: number;
  high: number;
  /** From its root: how far out and how far up each horn bends. */
  horns?: readonly [out: number, up: number];
  /** It gives milk. */
  isMilked?: boolean;
  /** How long its ears are. */
  ears: number;
  wool?: string;
  mane?: string;
  beard?: string;
}

const patched = (coat: Colour, patches: Colour): Material => ({
  colour: white,
  soft: 0.4,
  fuzz: 0.3,
  texture: painted(512, coat, (pen) => {
    pen.fillStyle = `rgb(${patches.map((part) => Math.round(255 * part ** 0.45)).join()})`;
    for (const spot of range(13)) {
      const [x, y] = [(spot * 0.618 + 0.05) % 1, 0.2 + ((spot * 0.37) % 0.62)];
      for (const side of [-1, 0, 1])
        oval(pen, x + side, y, 0.05 + 0.025 * (spot % 3), 0.07 + 0.03 * (spot % 2), spot);
    }
  }),
});

/** A curly fleece around a body. */
const fleece = (middle: Vec, [wide, tall, deep]: Vec, colour: Colour): Part[] =>
  range(90).map((curl) => {
    const up = 1 - (2 * curl + 1) / 90,
      far = Math.sqrt(1 - up * up);
    const [x, , z] = orbit(curl * 2.4, far, 0);
    const size = 0.2 + 0.03 * (curl % 3);
    const at = add(middle, [x * wide, -up * tall, z * deep]);
    const shade = mix(colour, white, 0.12 * (curl % 2));
    return form(ball(at, [size, size, size], 0, 10), { colour: shade, fuzz: 0.7, soft: 0.6 });
  });

/** Stands on four legs and looks to the right. */
const beast =
  ({ coat, patches, muzzle, thick, high, horns, ears, wool, mane, beard, isMilked }: Breed): Make =>
  ({ tint }) => {
    const own = tint ?? hex(coat);
    const skin = { colour: own, soft: 0.4, fuzz: 0.35 };
    const trunk = patches && !tint ? patched(own, hex(patches)) : skin;
    const back = -high - thick;
    const head: Vec = [1.62, back - 0.42, 0];
    const onHead = (x: number, y: number, z = 0) => add(head, [x, y, z]);
    const body: Vec = [0, -high - thick * 0.45, 0];
    const leg = (x: number, side: number, way: number) => [
      form(
        tube(
          vecs`${x} ${-high - 0.1} ${side * thick * 0.5}, ${x + way} ${-high * 0.5} ${side * thick * 0.55}, ${x} -0.1 ${side * thick * 0.55}`,
          (at) => 0.2 * thick * (1.5 - 0.75 * at),
        ),
        { ...skin, colour: wool ? hex(muzzle) : own },
      ),
      form(ball([x + 0.03, -0.08, side * thick * 0.55], [0.16, 0.1, 0.14], 0.3), {
        colour: hex("#3a2c26"),
      }),
    ];
    const face = { ...skin, colour: wool ? hex(muzzle) : own };
    return [
      form(ball(body, [1.12, thick, thick * 0.86], 0.1, 40), trunk),
      ...(isMilked
        ? [
            form(ball([-0.42, -high + 0.1, 0], [0.3, 0.24, 0.28]), {
              colour: hex(muzzle),
              soft: 0.6,
            }),
          ]
        : []),
      ...(wool ? fleece(body, [1.15, thick * 1.02, thick * 0.9], tint ?? hex(wool)) : []),
      form(
        tube(
          [[0.75, back + 0.45, 0], [1.2, back + 0.1, 0], onHead(-0.1, 0)],
          (at) => thick * (0.62 - 0.22 * at),
        ),
        wool ? { ...skin, colour: tint ?? hex(wool) } : skin,
      ),
      form(
        tube(
          [onHead(-0.22, -0.08), onHead(0.25, 0.08), onHead(0.62, 0.26)],
          (at) => (0.34 - 0.08 * at) * rounded(at, 0.3) * rounded(1 - at, 0.3),
          { rows: 26 },
        ),
        face,
      ),
      form(ball(onHead(0.56, 0.24), [0.2, 0.2, 0.25], 0.1), { colour: hex(muzzle), soft: 0.5 }),
      ...[0.75, -0.7].flatMap((x) => [-1, 1].flatMap((side) => leg(x, side, x > 0 ? 0.05 : -0.1))),
      form(
        tube(vecs`-1.05 ${back + 0.25} 0, -1.4 ${back + 0.5} 0, -1.38 ${-high * 0.75} 0`, 0.05),
        face,
      ),
      form(ball([-1.38, -high * 0.62, 0], [0.1, 0.22, 0.1]), {
        colour: hex(wool ?? mane ?? "#3a2c26"),
        fuzz: 0.8,
      }),
      ...(mane
        ? range(9).map((tuft) =>
            form(ball([1.42 - tuft * 0.09, back - 0.66 + tuft * 0.1, 0], [0.1, 0.17, 0.07]), {
              colour: hex(mane),
              fuzz: 0.8,
            }),
          )
        : []),
      ...(beard
        ? [form(ball(onHead(0.46, 0.56), [0.09, 0.24, 0.08]), { colour: hex(beard), fuzz: 0.8 })]
        : []),
      ...(wool
        ? placed(
            fleece([0, 0, 0], [0.24, 0.18, 0.24], tint ?? hex(wool)).slice(0, 50),
            setAt(onHead(-0.12, -0.3), 0, 0, 0, 0.8),
          )
        : []),
      ...[-1, 1].flatMap((side) => [
        form(ball(onHead(0.16, -0.1, side * 0.27), [0.07, 0.08, 0.05]), {
          colour: dark,
          gloss: 0.9,
        }),
        form(ball(onHead(0.7, 0.2, side * 0.12), [0.035, 0.045, 0.04]), {
          colour: scale(hex(muzzle), 0.4),
        }),
        form(
          tube(
            [
              onHead(-0.2, -0.16, side * 0.22),
              onHead(-0.28, -0.2 - ears * 0.5, side * (0.36 + ears * 0.2)),
              onHead(-0.32, -0.14 - ears, side * (0.46 + ears * 0.15)),
            ],
            (at) => 0.11 * Math.sin(0.5 + at * 2.5) ** 0.7,
            { flat: 0.5 },
          ),
          face,
        ),
        ...(horns
          ? [
              form(
                tube(
                  [
                    onHead(-0.16, -0.26, side * 0.14),
                    onHead(-0.2, -0.36 - horns[1] * 0.4, side * (0.14 + horns[0])),
                    onHead(-0.14, -0.36 - horns[1], side * (0.14 + horns[0] * 0.9)),
                  ],
                  (at) => 0.08 * (1 - 0.85 * at),
                ),
                { colour: hex("#e6d8b8"), gloss: 0.4 },
              ),
            ]
          : []),
      ]),
    ];
  };

/** Animals that give milk, wool or their strength. */
export const cattle = {
  "beast 🐄": beast({
    coat: "#f6f2ec",
    patches: "#2a2422",
    isMilked: true,
    muzzle: "#eeb0a4",
    thick: 0.68,
    high: 1,
    horns: [0.16, 0.24],
    ears: 0.1,
  }),
  "beast 🐂": beast({
    coat: "#b0743a",
    muzzle: "#e6c8a4",
    thick: 0.72,
    high: 1,
    horns: [0.3, 0.42],
    ears: 0.1,
  }),
  "beast 🐃": beast({
    coat: "#5a5450",
    muzzle: "#8a827c",
    thick: 0.74,
    high: 0.95,
    horns: [0.62, 0.3],
    ears: 0.08,
  }),
  "beast 🐑": beast({
    coat: "#f4ece0",
    wool: "#f6f1e6",
    muzzle: "#e8cdb4",
    thick: 0.55,
    high: 0.72,
    ears: 0.02,
  }),
  "beast 🐐": beast({
    coat: "#f2ece2",
    muzzle: "#e8c8b8",
    thick: 0.5,
    high: 0.95,
    horns: [0.12, 0.6],
    ears: 0.05,
    beard: "#e2dccf",
  }),
  "beast 🫏": beast({
    coat: "#8d8680",
    muzzle: "#efe8de",
    thick: 0.56,
    high: 1.05,
    ears: 0.55,
    mane: "#4a4440",
  }),
} satisfies Record<string, Make>;
