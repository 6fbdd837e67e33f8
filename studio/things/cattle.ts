/*
 * Turns a few measurements into the solid parts of an animal. The maker for most of them takes a
 * Breed, works out back, trunk and head from its height, thickness and neck, and hangs legs,
 * horns, ears and hair on those points, so one changed number moves all that depends on it. The
 * ground is y 0 and up is negative. Optional traits spread an array that is empty when the trait
 * is missing. A tint from the caller replaces the coat and drops its patches. The elephant has a
 * maker of its own with fixed numbers.
 */
import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { flow, oval, type Pen } from "../renderer/paint";
import { ball, form, type Material, type Part } from "../renderer/sculpt";
import { add, placed, setAt, type Vec } from "../renderer/space";
import { bead, type Make, overBall, painted, pipe, white } from "./making";

interface Breed {
  coat: string;
  /** In another colour all over it, and how that lies there. */
  patches?: string;
  /**
   * Blots when left out. It also decides about the neck: blots leave the neck plain, while stripes
   * and tiles run on over it.
   */
  pattern?: keyof typeof patterns;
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
  /** How much further up it carries its head. */
  neck?: number;
  hump?: true;
  /**
   * Besides adding fleece to trunk and crown, this gives face, legs, ears and tail the muzzle
   * colour instead of the coat.
   */
  wool?: string;
  /**
   * Colours the tail tuft as well as the mane; where wool is set too, wool wins for both.
   */
  mane?: string;
  /** Its tail is all hair. */
  flowing?: true;
  beard?: string;
}

/** Painted on its trunk and, where it goes on there, on its neck. */
const patterns = {
  blots(pen) {
    for (const spot of range(13)) {
      // Steps of 0.618, wrapped at 1, scatter the spots evenly without chance, so each drawing is
      // the same. Spot 2 lands at x 0.286 and y 0.2 + 0.12 = 0.32; y stays between 0.2 and 0.82.
      const [x, y] = [(spot * 0.618 + 0.05) % 1, 0.2 + ((spot * 0.37) % 0.62)];
      // Drawn three times, one full width apart, so that a spot cut by one edge goes on at the
      // other. Spot 8 sits at x 0.994 with radius 0.1, and its copy at -0.006 fills in the left
      // edge.
      for (const side of [-1, 0, 1])
        oval(pen, x + side, y, 0.05 + 0.025 * (spot % 3), 0.07 + 0.03 * (spot % 2), spot);
    }
  },
  stripes(pen) {
    for (const stripe of range(20)) {
      const x = (stripe + 0.5) / 20;
      // A closed sliver, pointed at both ends and 0.024 wide at y 0.4, about half of the 0.05
      // between stripes. The outermost points are at x 0.013 and 0.987, so no copies over the edge
      // are needed.
      pen.fill(flow(dots`${x} 0.02, ${x + 0.012} 0.4, ${x} 0.86, ${x - 0.012} 0.4`, true));
    }
  },
  tiles(pen) {
    for (const tile of range(90)) {
      const [row, column] = [Math.floor(tile / 10), tile % 10];
      // Odd rows shift by half a tile, and the sine moves each tile by up to a fifth of one. Tile
      // 37 is row 3, column 7: (7 + 0.5 - 0.17) / 10 gives x 0.733.
      const x = (column + (row % 2) / 2 + 0.2 * Math.sin(tile * 3)) / 10;
      oval(pen, x, (row + 0.5) / 9, 0.038, 0.045, tile);
    }
  },
} satisfies Record<string, (pen: Pen) => void>;

/**
 * Both colours are painted into the texture, so the colour of the material itself stays white.
 */
const patched = (
  coat: Colour,
  patches: Colour,
  pattern: keyof typeof patterns,
  isNeck: boolean,
): Material => ({
  colour: white,
  soft: 0.4,
  fuzz: 0.3,
  texture: painted(512, coat, (pen) => {
    pen.fillStyle = css(patches);
    // What goes down a trunk lies around a neck.
    if (isNeck) pen.transform(0, 1, 1, 0, 0, 0);
    // The pattern runs after the fill colour and the swap of axes, as it sets neither. On a neck,
    // a stripe at x 0.025 from y 0.02 to 0.86 becomes one at y 0.025 that runs along x.
    patterns[pattern](pen);
  }),
});

/** A curly fleece around a body. */
const fleece = (middle: Vec, [wide, tall, deep]: Vec, colour: Colour): Part[] =>
  overBall(90).map(([x, y, z], curl) => {
    const size = 0.2 + 0.03 * (curl % 3);
    // Scaling each axis by its own half-width moves the points of a ball onto the trunk's oval, so
    // the curls sit on its surface.
    const at = add(middle, [x * wide, y * tall, z * deep]);
    const shade = mix(colour, white, 0.12 * (curl % 2));
    return form(ball(at, [size, size, size], 0, 10), { colour: shade, fuzz: 0.7, soft: 0.6 });
  });

/** Stands on four legs and looks to the right. */
const beast =
  (breed: Breed): Make =>
  ({ tint }) => {
    const { coat, patches, pattern = "blots", muzzle, thick, high, horns, ears } = breed;
    const { neck = 0, wool, mane, beard, isMilked, hump, flowing } = breed;
    const own = tint ?? hex(coat);
    const skin = { colour: own, soft: 0.4, fuzz: 0.35 };
    // With wool, a tint goes to the fleece and leaves the face as it is.
    const face = { ...skin, colour: wool ? hex(muzzle) : own };
    const hair = { colour: hex(wool ?? mane ?? "#3a2c26"), fuzz: 0.8 };
    const udder = { colour: hex(muzzle), soft: 0.6 },
      nostril = { colour: scale(hex(muzzle), 0.4) };
    const curls = tint ?? hex(wool ?? coat);
    // A tint switches the patches off, so the asked colour covers the whole coat.
    const coatOf = (isNeck: boolean) =>
      patches && !tint ? patched(own, hex(patches), pattern, isNeck) : skin;
    const back = -high - thick;
    // A longer neck lifts the head by its full length and draws it back by 0.12 of it. With neck
    // 1.6, high 1.25 and thick 0.48, the back is at -1.73 and the head at x 1.428, y -3.75.
    const head: Vec = [1.62 - neck * 0.12, back - 0.42 - neck, 0];
    const onHead = (x: number, y: number, z = 0) => add(head, [x, y, z]);
    const body: Vec = [0, -high - thick * 0.45, 0];
    // The last argument shifts the knee along x: front legs bend forward by 0.05, hind legs back
    // by 0.1.
    const leg = (x: number, side: number, way: number) => {
      const z = side * thick * 0.55;
      // The top lies 0.1 above the height of the legs, inside the trunk, so no gap shows. The end
      // stops 0.1 short of the ground, where the hoof covers it.
      const path = vecs`${x} ${-high - 0.1} ${side * thick * 0.5}, ${x + way} ${-high * 0.5} ${z}, ${x} -0.1 ${z}`;
      return [
        pipe(face, path, (at) => 0.2 * thick * (1.5 - 0.75 * at)),
        form(ball([x + 0.03, -0.08, z], [0.16, 0.1, 0.14], 0.3), { colour: hex("#3a2c26") }),
      ];
    };
    const horn = (side: number, [out, up]: readonly [number, number]) => {
      // The tip comes back to 0.9 of the outward reach, so horns curve inwards again. For 0.62
      // out, the bend is 0.76 from the middle and the tip 0.698.
      const root = onHead(-0.16, -0.26, side * 0.14),
        bend = onHead(-0.2, -0.36 - up * 0.4, side * (0.14 + out)),
        tip = onHead(-0.14, -0.36 - up, side * (0.14 + out * 0.9));
      const bone = { colour: hex("#e6d8b8"), gloss: 0.4 };
      return pipe(bone, [root, bend, tip], (at) => 0.08 * (1 - 0.85 * at));
    };
    const ear = (side: number) => {
      // Length goes mostly upwards. At 0.02 the tip is level with the root and the ear points
      // sideways; at 0.55 it rises 0.53 above the root.
      const root = onHead(-0.2, -0.16, side * 0.22),
        middle = onHead(-0.28, -0.2 - ears * 0.5, side * (0.36 + ears * 0.2)),
        tip = onHead(-0.32, -0.14 - ears, side * (0.46 + ears * 0.15));
      // The angle runs from 0.5 to 3, below pi, so the sine stays positive; a negative one to the
      // power 0.7 would give NaN. The width goes from about 0.066 through 0.11 to 0.028.
      const wide = (at: number) => 0.11 * Math.sin(0.5 + at * 2.5) ** 0.7;
      return pipe(face, [root, middle, tip], wide, { flat: 0.5 });
    };
    return [
      form(ball(body, [1.12, thick, thick * 0.86], 0.1, 40), coatOf(false)),
      ...(isMilked ? [form(ball([-0.42, -high + 0.1, 0], [0.3, 0.24, 0.28]), udder)] : []),
      ...(wool ? fleece(body, [1.15, thick * 1.02, thick * 0.9], curls) : []),
      pipe(
        wool ? { ...skin, colour: curls } : pattern === "blots" ? skin : coatOf(true),
        [[0.75, back + 0.45, 0], [1.2, back + 0.1 - neck * 0.4, 0], onHead(-0.1, 0)],
        (at) => thick * (0.62 - 0.22 * at),
        { rows: 30 },
      ),
      ...(hump ? [form(ball([-0.1, back, 0], [0.5, 0.5, 0.34], 0, 26), skin)] : []),
      pipe(
        face,
        [onHead(-0.22, -0.08), onHead(0.25, 0.08), onHead(0.62, 0.26)],
        (at) => (0.34 - 0.08 * at) * rounded(at, 0.3) * rounded(1 - at, 0.3),
        { rows: 26 },
      ),
      form(ball(onHead(0.56, 0.24), [0.2, 0.2, 0.25], 0.1), { colour: hex(muzzle), soft: 0.5 }),
      ...[0.75, -0.7].flatMap((x) => [-1, 1].flatMap((side) => leg(x, side, x > 0 ? 0.05 : -0.1))),
      pipe(
        flowing ? hair : face,
        vecs`-1.05 ${back + 0.25} 0, -1.4 ${back + 0.5} 0, -1.38 ${-high * 0.75} 0`,
        flowing ? 0.12 : 0.05,
      ),
      form(ball([-1.38, -high * 0.62, 0], [0.1, 0.22, 0.1]), hair),
      ...range(mane ? 9 : 0).map((tuft) => {
        // The first tuft is the highest and takes the full lift of the neck, the last only a
        // ninth. With the back at -1.68 and neck 0.36 they go from y -2.70 by the head down to
        // -1.58 at the withers.
        const y = back - 0.66 + tuft * 0.1 - neck * (1 - tuft / 9);
        return form(ball([1.42 - tuft * 0.09, y, 0], [0.1, 0.17 + neck * 0.08, 0.07]), hair);
      }),
      ...(beard
        ? [form(ball(onHead(0.46, 0.56), [0.09, 0.24, 0.08]), { colour: hex(beard), fuzz: 0.8 })]
        : []),
      ...(wool
        ? placed(
            fleece([0, 0, 0], [0.24, 0.18, 0.24], curls).slice(0, 50),
            setAt(onHead(-0.12, -0.3), 0, 0, 0, 0.8),
          )
        : []),
      ...[-1, 1].flatMap((side) => [
        form(ball(onHead(0.16, -0.1, side * 0.27), [0.07, 0.08, 0.05]), bead),
        form(ball(onHead(0.7, 0.2, side * 0.12), [0.035, 0.045, 0.04]), nostril),
        ear(side),
        ...(horns ? [horn(side, horns)] : []),
      ]),
    ];
  };

/**
 * Nothing is derived here, so parts that touch must be moved together: the trunk starts at x 1.6,
 * inside a head that reaches 1.87. A tint changes the skin but not tusks or eyes.
 */
const elephant: Make = ({ tint = hex("#8f9096") }) => {
  const skin = { colour: tint, soft: 0.4, gloss: 0.1 };
  const ivory = { colour: hex("#f6efdc"), gloss: 0.5 };
  const thin = (at: number) => 0.36 * (1 - 0.66 * at);
  return [
    form(ball([-0.25, -1.75, 0], [1.35, 0.95, 0.85], 0.08, 40), skin),
    form(ball([1.15, -2.15, 0], [0.72, 0.74, 0.66], 0, 34), skin),
    pipe(skin, vecs`1.6 -2.05 0, 2.1 -1.4 0, 2 -0.6 0, 2.35 -0.35 0`, thin, { rows: 40 }),
    pipe(skin, vecs`-1.5 -2 0, -1.8 -1.5 0, -1.75 -1 0`, 0.05),
    ...[-1, 1].flatMap((side): Part[] => [
      ...[0.55, -1].map((x) => {
        const path = vecs`${x} -1.4 ${side * 0.42}, ${x} -0.02 ${side * 0.45}`;
        const leg = (at: number) => (0.4 - 0.08 * at) * rounded(at, 0.12);
        return pipe(skin, path, leg, { rows: 24, sides: 22 });
      }),
      form(
        ball([0.72, -2.1, side * 0.82], [0.52, 0.7, 0.09], 0, 26),
        skin,
        setAt([0, 0], side * 0.12),
      ),
      pipe(
        ivory,
        vecs`1.62 -1.75 ${side * 0.3}, 2.05 -1.4 ${side * 0.36}, 2.4 -1.5 ${side * 0.34}`,
        (at) => 0.09 * (1.1 - at),
      ),
      form(ball([1.62, -2.32, side * 0.47], [0.07, 0.08, 0.05]), bead),
    ]),
  ];
};

/** Animals that give milk, wool or their strength, and those of warm lands. */
// biome-ignore format: one of them a line
export const cattle = {
  "beast 🐄": beast({ coat: "#f6f2ec", patches: "#2a2422", isMilked: true, muzzle: "#eeb0a4",
    thick: 0.68, high: 1, horns: [0.16, 0.24], ears: 0.1 }),
  "beast 🐂": beast({ coat: "#b0743a", muzzle: "#e6c8a4", thick: 0.72, high: 1, horns: [0.3, 0.42],
    ears: 0.1 }),
  "beast 🐃": beast({ coat: "#5a5450", muzzle: "#8a827c", thick: 0.74, high: 0.95,
    horns: [0.62, 0.3], ears: 0.08 }),
  "beast 🐑": beast({ coat: "#f4ece0", wool: "#f6f1e6", muzzle: "#e8cdb4", thick: 0.55, high: 0.72,
    ears: 0.02 }),
  "beast 🐐": beast({ coat: "#f2ece2", muzzle: "#e8c8b8", thick: 0.5, high: 0.95,
    horns: [0.12, 0.6], ears: 0.05, beard: "#e2dccf" }),
  "beast 🐎": beast({ coat: "#8f5732", muzzle: "#5e3a24", thick: 0.46, high: 1.22, neck: 0.36,
    ears: 0.16, mane: "#33201a", flowing: true }),
  "beast 🫏": beast({ coat: "#8d8680", muzzle: "#efe8de", thick: 0.56, high: 1.05, ears: 0.55,
    mane: "#4a4440" }),
  "beast 🦓": beast({ coat: "#f4f1ec", patches: "#26221f", pattern: "stripes", muzzle: "#3a3430",
    thick: 0.54, high: 1.1, neck: 0.3, ears: 0.2, mane: "#2a2522" }),
  "beast 🦒": beast({ coat: "#f0d8a0", patches: "#a8642c", pattern: "tiles", muzzle: "#d8b888",
    thick: 0.48, high: 1.25, neck: 1.6, horns: [0.02, 0.14], ears: 0.15 }),
  "beast 🐪": beast({ coat: "#c89a5c", muzzle: "#e0bc8c", thick: 0.54, high: 1.2, neck: 0.45,
    ears: 0.06, hump: true, mane: "#8a6236" }),
  "beast 🐘": elephant,
} satisfies Record<string, Make>;
