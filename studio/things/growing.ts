import { type Colour, css, hex, scale } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import {
  apart,
  boxes,
  curved,
  disc,
  fall,
  oval,
  type Pen,
  spot,
  stroke,
  texture,
} from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { form, type Material, mantle, type Part, sheet } from "../renderer/sculpt";
import { orbit, placed, setAt, type Vec } from "../renderer/space";
import { hollow, leafy, type Make, pipe, white } from "./making";

export const green = hex("#4f8f3a"),
  bark = hex("#6a4a24");

/**
 * How a fruit grew: how high it is beside its width, how much wider above than below, and how deep its stalk sits;
 * below 0 it stands on its stalk, its tip up.
 */
export interface Grown {
  shape: Vec;
  /** From the stalk down. */
  colours: readonly Colour[];
  /** Seeds or pores all over it, darker than the skin if nothing is said. */
  pores?: string;
  /** How large they are, in parts of the way around. */
  grain?: number;
  /** Fine stripes from the stalk down, as the sun leaves them. */
  stripes?: readonly string[];
  gloss?: number;
  /** How far its scales or thorns stand off. */
  rough?: number;
}

/** A skin whose colours run into each other from the top down, never quite even. */
export function skin({
  colours,
  pores,
  grain = 0.0016,
  stripes = [],
  gloss = 0.32,
}: Omit<Grown, "shape" | "rough">) {
  const random = createRandom(5);
  const painted = texture(768, [0, 0], [1, 1], (pen) => {
    boxes(pen, fall(pen, 0, 1, ...colours))`0 0 1 1`;
    for (const _ of range(60))
      spot(pen, random.next(), random.next(), 0.12, 0.2, random.pick(colours), 0.3);
    for (const line of range(stripes.length * 170)) {
      const [x, from, long] = [random.next(), random.between(0, 0.5), random.between(0.15, 0.5)];
      const paint = css(hex(stripes[line % stripes.length]!), random.between(0.08, 0.4));
      stroke(pen, paint, random.between(0.001, 0.006))`${x} ${from}, ${x + 0.006} ${from + long}`;
    }
    for (const _ of range(420)) {
      pen.fillStyle = css(pores ? hex(pores) : scale(colours[0]!, 0.8), random.between(0.3, 0.9));
      oval(pen, random.next(), random.between(0.06, 0.97), grain, 2 * grain);
    }
  });
  return { colour: white, gloss, soft: 0.45, texture: painted } satisfies Material;
}

/** How wide a fruit is, and how high up, on its way down from the stalk. */
function outline([high, taper, dip]: Vec, down: number) {
  const turn = down * Math.PI;
  const top = dip * Math.exp(-((turn / 0.42) ** 2));
  return {
    wide: Math.sin(turn) * (1 + taper * Math.cos(turn)),
    y: top - high * (1 + Math.cos(turn)),
  };
}

export const grown = (shape: Vec, material: Material, rough = 0): Part =>
  form(
    mantle(44, 56, (around, down) => {
      const { wide, y } = outline(shape, down);
      const thorns = Math.abs(Math.sin(around * 7) * Math.sin(down * 28)) ** 0.7;
      return orbit(around, wide * (1 + rough * (2 * thorns - 1)), y);
    }),
    material,
  );

export const stalk = (at: number, long = 0.35): Part =>
  pipe({ colour: bark }, vecs`0 ${at} 0, 0.06 ${at - long} 0`, 0.05, { rows: 4 });

const inTint = (own: Grown, tint?: Colour): Grown =>
  tint ? { ...own, colours: [tint, scale(tint, 0.85)], stripes: [] } : own;

/** The leaves that one lies on. */
export const below = [-1.1, 0.3, 1.3].map((turn) =>
  leafy(green, orbit(turn, 0.45, -0.12), orbit(turn, 0.85, -0.1), 0.24),
);

export const fruit =
  (own: Grown): Make =>
  ({ tint }) => {
    const [high, , dip] = own.shape;
    const top = dip - 2 * high;
    const body = grown(own.shape, skin(inTint(own, tint)), own.rough);
    if (dip < 0) return [body, ...below];
    return [body, stalk(top), leafy(green, [0.04, top - 0.2, 0], [0.62, -0.2, 0.2], 0.2)];
  };

/** The inside of a fruit, from −1 to 1 both ways. */
type Flesh = (pen: Pen) => void;

/** Two seeds in their core. */
export const cored =
  (pulp: string, rim: string): Flesh =>
  (pen) => {
    boxes(pen, rim)`-1 -1 2 2`;
    spot(pen, 0, 0, 1.25, 1.25, hex(pulp), 1);
    spot(pen, 0, 0, 0.95, 0.95, hex(pulp), 1);
    stroke(
      pen,
      css(hex(rim), 0.8),
      0.02,
    )`0 -0.5, 0.34 -0.22, 0.26 0.25, 0 0.5, -0.26 0.25, -0.34 -0.22, 0 -0.5`;
    stroke(pen, css(hex(rim), 0.6), 0.03)`0 -0.95, 0 -0.4`;
    for (const side of [-1, 1]) {
      pen.fillStyle = css(hex("#d8c088"));
      oval(pen, side * 0.13, 0.02, 0.1, 0.22, side * -0.2);
      pen.fillStyle = css(hex("#4a2410"));
      oval(pen, side * 0.13, 0.03, 0.06, 0.14, side * -0.2);
    }
  };

/** Around a stone. */
export const stoned =
  (pulp: string, rim: string): Flesh =>
  (pen) => {
    boxes(pen, rim)`-1 -1 2 2`;
    spot(pen, 0, 0, 1.3, 1.3, hex(pulp), 1);
    spot(pen, 0, 0, 0.55, 0.66, hex("#a03a20"), 0.9);
    pen.fillStyle = css(hex("#7a4a24"));
    oval(pen, 0, 0, 0.3, 0.42);
    for (const line of range(9))
      stroke(
        pen,
        "rgba(50,24,8,0.5)",
        0.014,
      )`${line * 0.06 - 0.24} -0.24, ${line * 0.05 - 0.2} 0.26`;
  };

/** Segments between their skins. */
export const segmented =
  (pulp: string, rim: string, pith: string): Flesh =>
  (pen) => {
    boxes(pen, rim)`-1 -1 2 2`;
    disc(pen, 0, 0, 0.93, pith);
    for (const part of range(10))
      apart(pen, [0, 0, 1, part * 0.628], () => {
        curved(pen, pulp)`0.09 0, 0.4 -0.14, 0.8 -0.225, 0.85 0, 0.8 0.225, 0.4 0.14`;
        for (const line of range(9))
          stroke(
            pen,
            "rgba(255,245,210,0.45)",
            0.008,
          )`0.2 ${(line - 4) * 0.012}, 0.82 ${(line - 4) * 0.048}`;
      });
  };

/** Cut in two from the stalk down; the half lies on its back and shows its inside. */
export const halved =
  (own: Grown, flesh: Flesh): Make =>
  ({ tint }) => {
    const { shape } = own;
    const face = sheet(
      36,
      40,
      (u, v) => {
        const { wide, y } = outline(shape, v);
        return [(u * 2 - 1) * wide, y, 0];
      },
      ([x, y]) => [x / 2 + 0.5, 1 + y / (2 * shape[0])],
    );
    const back = sheet(36, 30, (u, v) => {
      const { wide, y } = outline(shape, v);
      return orbit(Math.PI * (0.5 + u), wide, y);
    });
    const inside = { colour: white, texture: texture(512, [-1, -1], [2, 2], flesh) };
    const half = [
      hollow(face, { ...inside, gloss: 0.4, soft: 0.7, glow: 0.12 }),
      hollow(back, skin(inTint(own, tint))),
    ];
    return placed(half, setAt([0, -0.3, 0.6], 0, 0.85));
  };
