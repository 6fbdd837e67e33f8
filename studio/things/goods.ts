import { css, hex, mix, scale, tone } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { family } from "../renderer/fonts";
import { boxes, disc, ramp, spot, stroke, texture } from "../renderer/paint";
import { ball, box, form, lathe, sheet, tube } from "../renderer/sculpt";
import { orbit, setAt, type Vec } from "../renderer/space";
import { built, each, type Piece } from "./built";
import { coin, dark, gold, lacquer, type Make, metal, painted, pipe, white } from "./making";

const ribs = 8;
const time = "10:24";

const soft = {
  /** A lantern that looks like a hare, for the first full moon of a year. */
  hareLantern: built(
    ["paper", "ball", -0.15, -0.85, 0, 0.95, 0.62, 0.58, 0.05],
    ["paper", "ball", 0.72, -1.3, 0, 0.46, 0.42, 0.42, 0.05],
    ["paper", "ball", -1.08, -0.95, 0, 0.22, 0.22, 0.22],
    ...each([-1, 1], (side) => [
      ["paper", "ball", 0.6, -1.95, side * 0.2, 0.13, 0.42, 0.1],
      ["scarlet", "ball", 0.98, -1.38, side * 0.3, 0.07, 0.08, 0.07],
      ["scarlet", "wheel", -0.6, -0.22, side * 0.5, 0.2, 0.2, 0.04],
      ["scarlet", "wheel", 0.4, -0.22, side * 0.5, 0.2, 0.2, 0.04],
    ]),
    ["scarlet", "pipe", 0.02, 0, -1.4, 0, 0, -2.75, 0],
  ),
  /** A parcel, and its tape. */
  "toy 📦": built(
    ["sand", "box", 0, -0.85, 0, 1.1, 0.85, 0.9, 0.02],
    ["wood", "box", 0, -0.85, 0, 0.16, 0.862, 0.912, 0.01],
    ["white", "box", 0.62, -1.1, 0.905, 0.3, 0.2, 0.01],
  ),
  "toy 🧹": built(
    ["wood", "pipe", 0.035, 0, -0.7, 0, 0, -2.9, 0],
    ["sand", "turned", 0.07, -1, 0.12, -0.85, 0.2, -0.5, 0.36, 0, 0, 0],
    ["scarlet", "turned", 0.09, -0.96, 0.13, -0.9, 0.15, -0.8, 0.13, -0.78],
  ),
  torch: built(
    ["bark", "pipe", 0.13, 0, 0, 0, 0, -2, 0],
    ["wood", "pipe", 0.24, 0, -1.9, 0, 0, -2.35, 0],
    ["glow", "ball", 0, -2.7, 0, 0.34, 0.46, 0.34],
    ["paper", "ball", 0.05, -3.1, 0, 0.2, 0.5, 0.2],
  ),
  /** Of gold, as it was paid with in old times. */
  ingot: built(
    ["gold", "ball", 0, -0.45, 0, 1.2, 0.45, 0.62, 0.1],
    ["gold", "ball", 0, -0.9, 0, 0.6, 0.5, 0.45],
    ...each([-1, 1], (side) => ["gold", "ball", side * 1.1, -0.85, 0, 0.42, 0.45, 0.4, 0.1]),
  ),
  sofa: built(
    ["cloth", "box", 0, -0.5, 0, 1.7, 0.32, 0.75, 0.14],
    ["cloth", "box", 0, -1.05, -0.55, 1.7, 0.72, 0.26, 0.16],
    ...each([-1, 1], (side) => [
      ["cloth", "box", side * 1.62, -0.72, 0.02, 0.24, 0.5, 0.78, 0.18],
      ["pastel", "box", side * 0.72, -0.86, 0.08, 0.7, 0.18, 0.62, 0.2],
      ["wood", "pipe", 0.06, side * 1.4, -0.25, 0.5, side * 1.45, 0, 0.55],
      ["hood", "box", side * 1.15, -1.28, 0, 0.34, 0.34, 0.16, 0.22],
    ]),
  ),
  /** Folded, one on the other. */
  towels: built(
    ...(["cloth", "pastel", "hood"] as const).flatMap((cloth, fold): Piece[] =>
      [0, 0.3].map((high) => [
        cloth,
        "box",
        [0.06 * (fold % 2), -0.2 - fold * 0.62 - high, 0],
        [1.3, 0.17, 0.85],
        0.2,
      ]),
    ),
  ),
  pillow: built(
    ["cloth", "box", 0, -1.02, 0, 1.12, 1.02, 0.42, 0.3],
    ["pastel", "box", 0, -1.02, 0.36, 0.44, 0.4, 0.08, 0.4],
  ),
};

/** On its strap, as it stands in a window. */
const watch: Make = ({ main, tint }) => {
  const ink = "#f4f2ec";
  const dial = texture(400, [-1, -1], [2, 2], (pen) => {
    boxes(pen, scale(tint ?? mix(main, dark, 0.85), 0.8))`-1 -1 2 2`;
    pen.strokeStyle = ink;
    for (const tick of range(60)) {
      const [x, y] = [Math.sin(tick * 0.10472), Math.cos(tick * 0.10472)];
      const from = tick % 5 ? 0.84 : 0.7;
      stroke(pen, ink, tick % 5 ? 0.012 : 0.045)`${x * from} ${y * from}, ${x * 0.88} ${y * 0.88}`;
    }
    stroke(pen, ink, 0.075)`0 0, -0.36 -0.26`;
    stroke(pen, ink, 0.05)`0 0, 0.5 -0.42`;
    stroke(pen, "#d8402c", 0.018)`0 0.16, 0 -0.74`;
    disc(pen, 0, 0, 0.06, ink);
  });
  const strap = range(25).map((step): Vec => {
    const turn = (step / 12) * Math.PI;
    return [0, -1.2 + 1.15 * Math.sin(turn), -0.72 + 0.72 * Math.cos(turn)];
  });
  const leather = { colour: hex("#4a2a1a"), gloss: 0.35, soft: 0.2 };
  return [
    pipe(leather, strap, 0.42, { rows: 60, flat: 0.13 }),
    form(
      lathe(dots`0 -0.16, 0.78 -0.16, 0.86 -0.08, 0.86 0.1, 0.7 0.16`, 60),
      metal,
      setAt([0, -1.2, 0.04], 0, Math.PI / 2),
    ),
    form(coin([0, -1.2, 0.21], 0.72), { colour: white, texture: dial, gloss: 0.6 }),
    form(ball([0.93, -1.2, 0.04], [0.1, 0.09, 0.09], 0.4), metal),
  ];
};

/** What people carry along and live with. */
export const goods = {
  ...soft,
  "toy ⌚": watch,
  phone({ main, accent, random }) {
    const glass = painted(400, dark, (pen) => {
      pen.beginPath();
      pen.roundRect(0.045, 0.022, 0.91, 0.956, 0.07);
      pen.clip();
      const sky = [0, css(tone(0.5, 0.2, 290))] as const;
      boxes(pen, ramp(pen, [0, 0], [1, 1], sky, [0.5, main], [1, accent]))`0 0 1 1`;
      for (let blob = 0; blob < 6; blob++)
        spot(pen, random.next(), random.next(), 0.4, 0.22, random.pick([main, accent, white]), 0.7);
      // Laid over the phone, it becomes twice as high as wide.
      pen.scale(1, 0.5);
      pen.fillStyle = "#fff";
      pen.textAlign = "center";
      pen.font = `bold 0.18px ${family("sans", time)}`;
      pen.fillText(time, 0.5, 0.4);
      boxes(pen, dark)`0.4 0.08 0.2 0.034`;
    });
    const material = { colour: dark, gloss: 0.6, mirror: 0.35, texture: glass };
    return [form(box([0, -1.45, 0], [0.74, 1.45, 0.09], 0.055), material)];
  },

  /** Open, and leaning a little. */
  umbrella({ main, accent }) {
    const place = setAt([0, -1.5, 0], 0, -0.12, 0.16);
    const canopy = sheet(24, 8 * ribs, (u, v) => {
      const around = u * Math.PI * 2,
        out = v * 1.5;
      // Between its ribs the cloth hangs a little.
      const slack = 1 - 0.05 * v * (1 - Math.abs(Math.cos((around * ribs) / 2)));
      return orbit(around, out * slack, -0.95 + 0.62 * v ** 2.1 + 0.8 * v * (1 - slack));
    });
    const handle = vecs`0 1.0 0, 0 1.35 0, 0.14 1.48 0, 0.27 1.34 0`;
    return [
      { open: true, sheet: canopy, material: { colour: main, soft: 0.5, gloss: 0.25 }, place },
      form(ball([0, -1.02, 0], [0.06, 0.14, 0.06]), gold, place),
      form(lathe(dots`0.035 -0.9, 0.035 1.1`), metal, place),
      form(tube(handle, 0.07), lacquer(accent), place),
    ];
  },
} satisfies Record<string, Make>;
