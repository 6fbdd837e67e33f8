import type { SKRSContext2D } from "@napi-rs/canvas";
import { iris } from "../figures/eye";
import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { flow, oval, spot, texture } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import {
  ball,
  bump,
  dots,
  form,
  furry,
  type Material,
  moved,
  type Part,
  rounded,
  sheet,
  smooth,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";

type Breed = {
  coat: readonly string[];
  /** Chest, muzzle and paws. */
  light: string;
  ears: "point" | "flap" | "long" | "round" | "leaf";
  /** How far the muzzle stands out, and how wide it is. */
  snout: number;
  wide: number;
  eye: { size: number; y: number; x: number; colour: string };
  nose: string;
  tail: number;
  markings: "mask" | "stripes" | "rings" | "none" | "glow" | "points";
  fur: number;
  /** Of ears and legs, where they differ from the coat. */
  dark?: string;
  /** Stripes across the back and the brow. */
  bands?: string;
  /** Long hair around the head. */
  mane?: string;
};

const common = {
  cat: {
    coat: ["#d98b45", "#8a8f98", "#f1e7da", "#4a423f"],
    light: "#fbf4ea",
    ears: "point",
    snout: 0.1,
    wide: 0.3,
    eye: { size: 0.24, y: 0.08, x: 0.37, colour: "#b58a2a" },
    nose: "#d98a86",
    tail: 0.17,
    markings: "stripes",
    fur: 0.11,
  },
  dog: {
    coat: ["#d08a4a", "#e0b070", "#f0e6d8", "#6a4a38"],
    light: "#fdf6ec",
    ears: "flap",
    snout: 0.32,
    wide: 0.34,
    eye: { size: 0.19, y: 0.02, x: 0.36, colour: "#4a2a18" },
    nose: "#2a2022",
    tail: 0.2,
    markings: "mask",
    fur: 0.13,
  },
  rabbit: {
    coat: ["#f6f0ea", "#cbb8a6", "#b7aaa4"],
    light: "#fffaf4",
    ears: "long",
    snout: 0.14,
    wide: 0.28,
    eye: { size: 0.22, y: 0.05, x: 0.44, colour: "#5a2a24" },
    nose: "#e8a0a0",
    tail: 0,
    markings: "none",
    fur: 0.13,
  },
  panda: {
    coat: ["#f6f1ea"],
    light: "#f6f1ea",
    ears: "round",
    snout: 0.2,
    wide: 0.32,
    eye: { size: 0.17, y: 0.06, x: 0.36, colour: "#2a1a14" },
    nose: "#221c1e",
    tail: 0,
    markings: "rings",
    fur: 0.11,
  },
  fox: {
    coat: ["#dd6b2a", "#f2ece6"],
    light: "#fff6ea",
    ears: "point",
    snout: 0.34,
    wide: 0.24,
    eye: { size: 0.2, y: 0.02, x: 0.37, colour: "#a8641e" },
    nose: "#221a1a",
    tail: 0.4,
    markings: "mask",
    fur: 0.15,
  },
  bear: {
    coat: ["#8a5a3a", "#b98a5e"],
    light: "#e6c8a2",
    ears: "round",
    snout: 0.24,
    wide: 0.33,
    eye: { size: 0.16, y: 0.02, x: 0.34, colour: "#2a1812" },
    nose: "#2a1c1a",
    tail: 0,
    markings: "none",
    fur: 0.12,
  },
  spirit: {
    coat: ["#8fd0e8", "#f0a8c8", "#b8a0f0", "#a8e0b0", "#f8cf80"],
    light: "#fffaf0",
    ears: "leaf",
    snout: 0.03,
    wide: 0.2,
    eye: { size: 0.32, y: 0.14, x: 0.4, colour: "#3a4a9a" },
    nose: "#d88098",
    tail: 0.2,
    markings: "glow",
    fur: 0.09,
  },
} satisfies Record<string, Breed>;

const { cat, dog, rabbit, panda, fox, bear } = common;

const breeds = {
  ...common,
  tabby: { ...cat, coat: ["#e0852f"], bands: "#a4501a" },
  siamese: {
    ...cat,
    coat: ["#f0e4d2"],
    markings: "points",
    dark: "#4a342c",
    eye: { ...cat.eye, colour: "#4a90c8" },
  },
  corgi: {
    ...dog,
    coat: ["#d98a3c"],
    ears: "point",
    snout: 0.3,
    tail: 0.12,
    fur: 0.1,
  },
  husky: {
    ...dog,
    coat: ["#5a6270", "#3c4048"],
    ears: "point",
    tail: 0.3,
    eye: { ...dog.eye, colour: "#5aa0d8" },
  },
  samoyed: { ...dog, coat: ["#faf6f0"], light: "#fffdf8", ears: "point", tail: 0.34, fur: 0.2 },
  poodle: { ...dog, coat: ["#9a5a30", "#c98a58"], markings: "none", light: "#b87848", fur: 0.24 },
  retriever: {
    ...dog,
    coat: ["#dba65c"],
    light: "#ecc88c",
    markings: "none",
    tail: 0.28,
    fur: 0.17,
  },
  tiger: {
    ...bear,
    coat: ["#e8862c"],
    light: "#fff6ea",
    tail: 0.14,
    markings: "none",
    bands: "#2e1c16",
    eye: { ...bear.eye, size: 0.2, colour: "#a87a1e" },
  },
  lion: {
    ...bear,
    coat: ["#dca050"],
    light: "#f6e2bc",
    tail: 0.12,
    mane: "#8a4a1e",
    eye: { ...bear.eye, size: 0.19, colour: "#8a5a1e" },
  },
  koala: {
    ...bear,
    coat: ["#9a9ea8"],
    light: "#eceaea",
    snout: 0.16,
    fur: 0.18,
    eye: { ...bear.eye, size: 0.15 },
  },
  hamster: {
    ...bear,
    coat: ["#e2a860", "#e8d6c0"],
    light: "#fffaf2",
    snout: 0.1,
    markings: "mask",
    nose: "#e49a9a",
    eye: { ...rabbit.eye, size: 0.18 },
  },
  deer: {
    ...rabbit,
    coat: ["#c98a52"],
    light: "#fff2de",
    ears: "flap",
    snout: 0.26,
    nose: "#2e2220",
    fur: 0.06,
    eye: { ...rabbit.eye, size: 0.24 },
  },
  pig: {
    ...bear,
    coat: ["#f2b4b4"],
    light: "#f8cfcc",
    ears: "point",
    snout: 0.3,
    nose: "#d87f86",
    fur: 0.02,
  },
  redpanda: {
    ...fox,
    coat: ["#b4502a"],
    ears: "round",
    snout: 0.2,
    dark: "#3a2320",
    bands: "#7a321c",
  },
  polar: { ...panda, markings: "none", coat: ["#f4f2ee"] },
} satisfies Record<string, Breed>;

export type Kind = keyof typeof breeds;

/** `shaggy` tells how long the fur is on a part, compared to the whole animal's. */
type FurPart = Part & { shaggy?: number };

export type AnimalPose = {
  head: Vec /** Lifts a paw to wave, 0 to 1. */;
  wave: number;
  /** Lifts the other paw. */
  other?: number;
  blink: number;
  /** How far the mouth stands open, 0 to 1. */
  open?: number;
  /** Leans over to the left or right, about its foot. */
  lean?: number;
  /** How high it is in the air. */
  hop?: number;
};

const HEAD: Vec = [0.98, 0.84, 0.82];

export function shapeAnimal(kind: Kind, seed: number, pose: AnimalPose, detail: number): Part[] {
  const breed: Breed = breeds[kind];
  const random = createRandom(seed);
  const coat = hex(random.pick(breed.coat)),
    light = hex(breed.light);
  const limbs = kind === "panda" ? hex("#2a2526") : breed.dark ? hex(breed.dark) : coat;
  const paws = limbs === coat ? light : limbs;
  const fur = (colour: Colour): Material => ({ colour, fuzz: 0.9, soft: 0.35 });
  const head = within(moved(0, 0), turned(...pose.head));
  const surface = (x: number, y: number) => {
    const flat = Math.min(1, (x / HEAD[0]) ** 2 + (y / HEAD[1]) ** 2);
    return HEAD[2] * Math.sqrt(1 - flat) + relief(breed, x, y);
  };
  const skull = sheet(
    84,
    110,
    (u, v) => {
      const around = (u * 2 - 1) * Math.PI,
        down = v * Math.PI;
      const cheek = 1 + 0.1 * bump(Math.cos(down) + 0.35, 0.4) * Math.abs(Math.sin(around));
      const x = HEAD[0] * Math.sin(down) * Math.sin(around) * cheek,
        y = -HEAD[1] * Math.cos(down),
        depth = Math.cos(around) * Math.sin(down);
      return [x, y, HEAD[2] * depth + relief(breed, x, y) * smooth(0, 0.3, depth)];
    },
    ([x, y]) => [(x + 1.2) / 2.4, (y + 1.2) / 2.4],
  );
  const face = texture(
    Math.min(1024, 2 ** Math.ceil(Math.log2(detail * 3))),
    [-1.2, -1.2],
    [2.4, 2.4],
    (pen) => paintMuzzle(pen, breed, coat, light, random, pose),
  );
  const onHead: FurPart[] = [
    { shaggy: 1, sheet: skull, material: { ...fur(coat), texture: face } },
    ...ears(breed, fur(breed.dark ? limbs : coat), fur(mix(hex("#e8a8a0"), light, 0.3)), random),
    form(
      ball([0, breed.eye.y + 0.3, surface(0, breed.eye.y + 0.3) + 0.01], [0.09, 0.06, 0.06], 0, 10),
      { colour: hex(breed.nose), gloss: 0.7 },
    ),
  ];
  const paw = (side: number, lift: number): FurPart[] => {
    const shoulder: Vec = [side * 0.36, 1.45, 0.12],
      foot: Vec =
        lift > 0 ? [side * (0.75 + 0.2 * lift), 1.5 - 0.75 * lift, 0.85] : [side * 0.3, 2.72, 0.42];
    const middle: Vec = [
      (shoulder[0] + foot[0]) / 2 + side * 0.12 * lift,
      (shoulder[1] + foot[1]) / 2 + 0.2 * lift,
      0.5,
    ];
    return [
      {
        shaggy: 0.5,
        sheet: tube([shoulder, middle, foot], (at) => 0.25 * smooth(-0.3, 0.35, at) - 0.03 * at, {
          rows: 30,
          sides: 26,
        }),
        material: fur(limbs),
      },
      form(ball(foot, [0.24, 0.2, 0.27], 0, 24), fur(paws)),
    ];
  };
  const parts: FurPart[] = [
    ...onHead.map((part) => ({ ...part, place: head })),
    {
      shaggy: 1,
      sheet: ball([0, 1.85, -0.15], [0.84, 1.08, 0.78], 0, 60),
      material: { ...fur(coat), texture: bib(coat, light, breed.bands) },
    },
    ...[-1, 1].flatMap((side): FurPart[] => [
      ...paw(side, side === 1 ? pose.wave : (pose.other ?? 0)),
      {
        shaggy: 0.7,
        sheet: ball([side * 0.66, 2.42, 0.05], [0.36, 0.42, 0.5], 0, 34),
        material: fur(limbs),
      },
      form(ball([side * 0.64, 2.78, 0.46], [0.24, 0.16, 0.32], 0, 20), fur(paws)),
    ]),
  ];
  if (breed.mane) {
    const hair = hex(breed.mane);
    const around: Vec[] = Array.from({ length: 25 }, (_, step) => {
      const turn = (step / 24) * Math.PI * 2;
      return [Math.sin(turn) * 0.95, -Math.cos(turn) * 0.9 + 0.08, -0.18];
    });
    parts.push({
      shaggy: 1.7,
      sheet: tube(around, () => 0.36, { rows: 190, sides: 48 }),
      material: fur(hair),
      place: head,
    });
  }
  if (breed.tail > 0) {
    const path: Vec[] = vecs`0.5 2.6 -0.5, 1.15 2.65 -0.3, 1.4 2.15 -0.15, 1.3 1.55 -0.1, 1.5 1.2 -0.05`;
    parts.push({
      shaggy: 1,
      sheet: tube(path, (at) => breed.tail * (0.7 + 0.5 * Math.sin(at * 3)) * rounded(at, 0.3), {
        rows: 46,
        sides: 26,
      }),
      material: fur(coat),
    });
  }
  return parts.map((part, index) =>
    part.shaggy
      ? {
          ...part,
          sheet: furry(part.sheet, breed.fur * part.shaggy, seed + index, index === 0 ? 0.5 : 2),
        }
      : part,
  );
}

const bib = (coat: Colour, colour: Colour, bands?: string) =>
  texture(bands ? 256 : 96, [0, 0], [1, 1], (pen) => {
    if (bands) {
      pen.fillStyle = css(coat);
      pen.fillRect(0, 0, 1, 1);
      pen.strokeStyle = css(hex(bands), 0.9);
      pen.lineWidth = 0.03;
      for (const y of [0.22, 0.34, 0.46, 0.58, 0.7])
        for (const side of [-1, 1])
          pen.stroke(
            flow(
              dots`${0.5 + side * 0.5} ${y}, ${0.5 + side * 0.3} ${y + 0.03}, ${0.5 + side * 0.17} ${y - 0.02}`,
            ),
          );
    }
    spot(pen, 0.5, 0.36, 0.17, 0.36, colour, 1);
    spot(pen, 0.5, 0.34, 0.13, 0.3, colour, 1);
  });

function relief({ snout, wide, eye }: Breed, x: number, y: number): number {
  const low = y - eye.y - 0.4;
  return (
    snout * bump(x, wide) * bump(low, 0.24) +
    0.06 * bump(Math.abs(x) - 0.13, 0.13) * bump(low, 0.12) -
    0.05 * bump(Math.abs(x) - eye.x, eye.size) * bump(y - eye.y, eye.size)
  );
}

function ears(breed: Breed, outside: Material, inside: Material, random: Random): Part[] {
  return [-1, 1].flatMap((side): Part[] => {
    if (breed.ears === "round") {
      const dark = breed.markings === "rings" ? { ...outside, colour: hex("#2a2526") } : outside;
      return [
        form(ball([side * 0.7, -0.68, -0.1], [0.29, 0.29, 0.16]), dark),
        form(
          ball([side * 0.69, -0.65, 0.0], [0.17, 0.18, 0.1]),
          breed.markings === "rings" ? dark : inside,
        ),
      ];
    }
    if (breed.ears === "leaf") {
      return [
        form(
          tube(
            vecs`${side * 0.3} -0.66 0, ${side * 0.5} -1.05 0, ${side * 0.42} -1.4 0.1`,
            (at) => 0.05 + 0.14 * bump(at - 1, 0.16) * rounded(at, 0.12),
            { rows: 22 },
          ),
          { colour: hex("#fff0a8"), glow: 0.7 },
        ),
        form(ball([side * 0.95, -0.2, -0.2], [0.34, 0.12, 0.05]), {
          ...outside,
          colour: mix(outside.colour, [1, 1, 1], 0.3),
        }),
      ];
    }
    const shape = {
      point: {
        path: vecs`0.5 -0.5 0, 0.66 -0.9 -0.02, 0.74 -1.28 -0.06`,
        size: 0.34,
      },
      long: {
        path: [
          [0.3, -0.68, -0.1],
          [0.42, -1.3, -0.15],
          [0.5 + random.between(0, 0.2), -2.0, 0],
        ],
        size: 0.22,
      },
      flap: {
        path: vecs`0.56 -0.66 0, 0.98 -0.52 0.02, 1.12 0.0 0.08, 1.04 0.5 0.14`,
        size: 0.25,
      },
    }[breed.ears];
    const path = shape.path.map(([x, y, z]): Vec => [side * x!, y!, z!]);
    const width = (at: number) =>
      shape.size *
      (breed.ears === "point" ? 1 - 0.9 * at : Math.sin(0.6 + at * 2.1)) *
      rounded(at, 0.25);
    return [
      form(tube(path, width, { flat: 0.42, rows: 18, sides: 14 }), outside),
      form(
        tube(
          path.map(
            ([x, y, z]): Vec => [
              x * 0.98,
              y + 0.05,
              z + shape.size * (breed.ears === "flap" ? -0.2 : 0.3),
            ],
          ),
          (at) => width(at) * 0.62,
          { flat: 0.3, rows: 14, sides: 12 },
        ),
        inside,
      ),
    ];
  });
}

function paintMuzzle(
  pen: SKRSContext2D,
  breed: Breed,
  coat: Colour,
  light: Colour,
  random: Random,
  { blink, open = 0 }: AnimalPose,
) {
  const { eye, markings, bands } = breed;
  const low = eye.y + 0.42;
  if (markings === "stripes" || markings === "none") spot(pen, 0, low + 0.05, 0.42, 0.32, light, 1);
  if (markings === "mask") {
    pen.fillStyle = css(light);
    pen.fill(
      flow(dots`0 -0.5, 0.1 -0.1, 0.62 0.25, 0.6 0.8, 0 1, -0.6 0.8, -0.62 0.25, -0.1 -0.1`, true),
    );
  }
  if (markings === "stripes") {
    pen.strokeStyle = css(scale(coat, 0.4), 0.65);
    pen.lineWidth = 0.055;
    for (const x of [-0.16, 0, 0.16])
      pen.stroke(flow(dots`${x} -0.62, ${x * 0.8} -0.42, ${x * 0.6} -0.3`));
    for (const side of [-1, 1])
      for (const y of [0.12, 0.28])
        pen.stroke(flow(dots`${side * 0.95} ${y}, ${side * 0.72} ${y + 0.07}`));
  }
  if (markings === "points") {
    spot(pen, 0, low - 0.1, 0.62, 0.6, hex("#4a342c"), 0.95);
    spot(pen, 0, low, 0.4, 0.4, hex("#3a2822"), 0.8);
  }
  if (bands) {
    pen.strokeStyle = css(hex(bands), 0.9);
    pen.lineWidth = 0.06;
    for (const x of [-0.2, 0, 0.2])
      pen.stroke(flow(dots`${x} -0.72, ${x * 0.85} -0.52, ${x * 0.6} -0.36`));
    for (const side of [-1, 1])
      for (const y of [0.05, 0.22, 0.4])
        pen.stroke(
          flow(dots`${side * 1} ${y}, ${side * 0.82} ${y + 0.05}, ${side * 0.68} ${y + 0.03}`),
        );
  }
  if (markings === "rings")
    for (const side of [-1, 1]) {
      pen.save();
      pen.translate(side * (eye.x + 0.02), eye.y + 0.03);
      pen.rotate(side * 0.6);
      spot(pen, 0, 0, 0.3, 0.38, hex("#1e1a1b"), 1);
      pen.fillStyle = "#241f20";
      oval(pen, 0, 0, 0.2, 0.26);
      pen.restore();
    }
  if (markings === "glow")
    for (const side of [-1, 1]) spot(pen, side * 0.6, eye.y + 0.3, 0.2, 0.13, hex("#ff7a9a"), 0.75);
  pen.strokeStyle = css(scale(coat, 0.5), 0.25);
  pen.lineWidth = 0.008;
  for (let hair = 0; hair < 500; hair++) {
    const x = random.between(-1, 1),
      y = random.between(-0.9, 0.9);
    pen.strokeStyle = random.chance(0.5) ? "rgba(255,255,255,0.14)" : css(scale(coat, 0.4), 0.14);
    pen.stroke(flow(dots`${x} ${y}, ${x * 1.06} ${y + 0.05}`));
  }
  for (const side of [-1, 1]) {
    pen.save();
    pen.translate(side * eye.x, eye.y);
    const open = 1 - blink;
    if (open > 0.15) {
      pen.scale(1, open);
      pen.fillStyle = "#150e0f";
      oval(pen, 0, 0, eye.size * 1.07, eye.size * 1.06);
      iris(pen, 0, 0.005, eye.size, hex(eye.colour), side, 0.62);
    } else {
      pen.strokeStyle = "#2a1a1a";
      pen.lineWidth = 0.035;
      pen.stroke(flow(dots`${-eye.size} 0, 0 ${eye.size * 0.35}, ${eye.size} 0`));
    }
    pen.restore();
  }
  if (open > 0.1) {
    for (const [colour, wide, high, down] of [
      ["#5a1620", 0.13, 0.2, 0.12],
      ["#e87a86", 0.085, 0.09, 0.22],
    ] as const) {
      pen.fillStyle = colour;
      oval(pen, 0, low + down * open, wide * (0.7 + 0.3 * open), high * open * 0.7);
    }
  }
  pen.strokeStyle = css(scale(hex(breed.nose), 0.3), 0.85);
  pen.lineWidth = 0.018;
  pen.stroke(flow(dots`0 ${eye.y + 0.34}, 0 ${low + 0.02}`));
  for (const side of [-1, 1])
    pen.stroke(
      flow(dots`0 ${low + 0.02}, ${side * 0.07} ${low + 0.07}, ${side * 0.16} ${low + 0.03}`),
    );
}
