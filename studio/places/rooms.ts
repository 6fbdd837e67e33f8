import type { Mood } from "../picture/mood";
import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { family } from "../renderer/fonts";
import { boxes, type Dot, fall, flow, oval, type Pen, texture } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { ball, box, form, lathe, type Material, type Part, sheet } from "../renderer/sculpt";
import { moved, placed, setAt, turned, type Vec } from "../renderer/space";
import { cubes, dark, gold, metal, white } from "../things/making";
import { shapeThing, things } from "../things/things";
import { shapeToy } from "../things/toys";
import { skyline } from "./buildings";
import {
  at,
  bed,
  chair,
  cup,
  DEEP,
  type Decor,
  dyed,
  iron,
  lampOf,
  pendant,
  plant,
  rug,
  screen,
  stands,
  stove,
  TALL,
  table,
} from "./furniture";
import { clouds, puffs, sky, sun, wash } from "./scenery";
import { lights } from "./skies";

/** A flat piece between a corner and two edges. */
const flat = (corner: Vec, right: Vec, down: Vec) =>
  sheet(12, 12, (u, v) => [
    corner[0] + right[0] * u + down[0] * v,
    corner[1] + right[1] * u + down[1] * v,
    corner[2] + right[2] * u + down[2] * v,
  ]);

const WIDE = 4.2;

function shell({ wall, floor }: Decor, mood: Mood, random: Random): Part[] {
  const side = mood.sun[0] < 0.5 ? -1 : 1;
  const boards = texture(512, [0, 0], [1, 1], (pen) => {
    for (const board of range(16)) {
      pen.fillStyle = css(mix(floor, scale(floor, random.between(0.65, 1.25)), 0.7));
      pen.fillRect(board / 16, 0, 1 / 16 - 0.0025, 1);
      pen.fillStyle = css(scale(floor, 0.5), 0.16);
      for (const _ of range(6)) pen.fillRect(board / 16 + random.next() / 17, 0, 0.002, 1);
    }
  });
  const window = [3.6, 3.4] as const;
  const view = texture(512, [0, 0], window, (pen) => glass(mood, random, 2, false)(pen, ...window));
  const pane = { colour: white, texture: view, glow: 0.9 };
  const hang = (from: number) =>
    sheet(10, 50, (u, v) => [
      side * (WIDE - 0.12 - 0.1 * Math.sin(u * 40)),
      -4.9 + 4.7 * v,
      from + u * 0.95,
    ]);
  const curtain = { colour: mix(white, wall, 0.3), soft: 0.7, fuzz: 0.4 };
  const across: Vec = [2 * WIDE, 0, 0],
    ahead: Vec = [0, 0, 9],
    down: Vec = [0, TALL, 0];
  const walls: Part[] = [
    form(flat([-WIDE, 0, -DEEP], across, ahead), { colour: floor, texture: boards, gloss: 0.25 }),
    form(flat([-WIDE, -TALL, -DEEP], across, down), { colour: wall }),
    form(flat([-side * WIDE, -TALL, -DEEP], ahead, down), { colour: mix(wall, white, 0.1) }),
    form(flat([side * WIDE, -TALL, -DEEP], ahead, down), { colour: wall }),
    form(flat([-WIDE, -TALL, -DEEP], across, ahead), { colour: white }),
    form(box([0, -0.1, -DEEP + 0.05], [WIDE, 0.12, 0.05], 0.04), { colour: white }),
    form(flat([side * (WIDE - 0.04), -4.5, -4.2], [0, 0, 3.6], [0, 3.4, 0]), pane),
  ];
  // The light that bounces between the walls of a room.
  const bounced = (wall: Part): Part => ({
    ...wall,
    around: true,
    open: true,
    material: { glow: 0.2, ...wall.material, soft: 1 },
  });
  const curtains = [-5.1, -0.7].map((from) => ({ ...form(hang(from), curtain), open: true }));
  return [...walls.map(bounced), ...curtains];
}

/** The middle of a piece of a wall, and half its size. */
type Piece = readonly [x: number, y: number, wide: number, tall: number];

/** Paints a piece of a wall, from 0 0 on. */
type Draw = (pen: Pen, wide: number, tall: number) => void;

/** What hangs on the wall behind, in its frame. */
function panel([x, y, wide, tall]: Piece, draw: Draw, frame: Material = iron, glow = 0.3): Part[] {
  const front = flat([x - wide, y - tall, -DEEP + 0.16], [2 * wide, 0, 0], [0, 2 * tall, 0]),
    size = [wide * 2, tall * 2] as const;
  const painted = texture(512, [0, 0], size, (pen) => draw(pen, ...size));
  return [
    ...cubes(frame, 0.03)`${x} ${y} ${-DEEP + 0.08} ${wide + 0.08} ${tall + 0.08} 0.05`,
    form(front, { colour: white, texture: painted, glow }),
  ];
}

/** Lines of text, the first the largest. */
const written =
  (ground: Colour, ...lines: string[]): Draw =>
  (pen, wide, tall) => {
    boxes(pen, ground)`0 0 ${wide} ${tall}`;
    pen.scale(0.01, 0.01);
    pen.fillStyle = css(mix(white, ground, 0.1));
    const high = (tall * 100) / (lines.length + 1);
    for (const [index, line] of lines.entries()) {
      const size = high * (index === 0 ? 0.95 : 0.6);
      pen.font = `${index === 0 ? "bold " : ""}${size}px ${family("sans", line)}`;
      pen.fillText(line, wide * 6, high * (index + 1) + size * 0.2);
    }
  };

const mirror: Draw = (pen, wide, tall) => {
  boxes(pen, fall(pen, 0, tall, tone(0.9, 0.02, 225), tone(0.66, 0.03, 235)))`0 0 ${wide} ${tall}`;
};

/** Cloth that hangs in folds from one place to the side. */
const hanging = (material: Material, from: number, side: number, folds: number): Part[] =>
  range(folds).flatMap(
    (fold) => cubes(material, 0.4)`${side * (from + fold * 0.24)} -2.45 -5.5 0.15 2.2 0.11`,
  );

/** A city or a garden behind so many panes. */
const glass =
  (mood: Mood, random: Random, panes: number, isCity: boolean): Draw =>
  (pen, wide, tall) => {
    pen.save();
    pen.scale(tall, tall);
    const scene = { pen, wide: wide / tall, mood, random };
    if (mood.falls === "snow" && mood.night < 0.6)
      wash(scene, [0, 1], tone(0.62, 0.03, 250), tone(0.8, 0.02, 250));
    else {
      sky(scene, 1);
      clouds(scene);
      // One looks for the moon, and for a sun that rises or sets.
      const isLow = mood.sun[1] > 0.4;
      if ((mood.night > 0.9 || isLow) && !mood.falls) sun(scene, isLow ? 0.09 : 0.05);
    }
    if (isCity) {
      skyline(scene, 0.95, 0.5, 0.65, tone(0.5, 0.05, 250));
      skyline(scene, 1, 0.34, 0.3, tone(0.4, 0.05, 250));
    } else {
      const { leaves = 140 } = mood;
      const isInBloom = leaves < 30 || leaves > 300;
      const isSnowy = mood.falls === "snow" && mood.night < 0.6 && !isInBloom;
      const colours = [0.42, 0.52, 0.64].map((light) =>
        isSnowy
          ? tone(light + 0.3, 0.02, 250)
          : mix(tone(light + (isInBloom ? 0.2 : 0), 0.1, leaves), mood.haze, 0.2),
      );
      // Whoever names blossoms looks for them.
      const from = isInBloom ? 0.35 : 0.78;
      puffs(scene, { count: 60, from, to: 1.05, size: [0.06, 0.13], flat: 1, colours });
    }
    pen.restore();
    weather(mood, random, pen, wide, tall);
    pen.fillStyle = css(white);
    for (const bar of range(panes + 1)) pen.fillRect((bar / panes) * wide - 0.05, 0, 0.1, tall);
  };

/** What runs down the panes or falls behind them. */
function weather(mood: Mood, random: Random, pen: Pen, wide: number, tall: number) {
  const { falls } = mood;
  if (falls === "fireworks") {
    pen.save();
    pen.scale(tall, tall);
    lights.fireworks({ pen, wide: wide / tall, mood, random }, 1);
    pen.restore();
    return;
  }
  pen.fillStyle = css(white, falls === "snow" ? 0.95 : 0.6);
  for (const _ of range(falls ? 9 * wide * tall : 0)) {
    const [x, y] = [random.next() * wide, random.next() * tall];
    if (falls === "snow") {
      // Small ones would be lost behind whoever is at the window.
      const size = random.between(0.03, 0.1);
      oval(pen, x, y, size, size);
    } else pen.fillRect(x, y, 0.014, random.between(0.12, 0.5));
  }
}

const outlook = (
  { mood, random }: Pick<Room, "mood" | "random">,
  place: Piece,
  panes: number,
  isCity = true,
) => panel(place, glass(mood, random, panes, isCity), { colour: white }, 0.6);

/** Red lanterns from the ceiling, at these places across. */
const lanternsAt = (...places: number[]): Part[] =>
  places.flatMap((x) => [
    form(ball([x, -4.2, -4], [0.36, 0.3, 0.36], 0, 16), { colour: tone(0.55, 0.2, 28), glow: 0.7 }),
    ...cubes(gold)`${x} -4.7 -4 0.02 0.5 0.02, ${x} -3.78 -4 0.03 0.16 0.03`,
  ]);

/** Behind a window one would see more than that it is day. */
const isTelling = ({ falls, night }: Mood) => falls !== undefined || night > 0.6;

/** A painting of round spots, or a window that tells of the night or the weather. */
function art(room: Room, x: number, wide: number, tall: number) {
  const { random, cloth, accent, wood, mood, isGlazed, hung } = room;
  if (isGlazed || hung?.length) return [];
  if (isTelling(mood)) return outlook(room, [x, -3.5, wide * 1.25, tall * 1.5], 2);
  const draw: Draw = (pen) => {
    boxes(pen, white)`0 0 ${wide * 2} ${tall * 2}`;
    for (const _ of range(6)) {
      const [left, top] = [random.between(0.5, 1.5) * wide, random.between(0.5, 1.5) * tall];
      pen.fillStyle = css(random.pick([cloth, accent, wood]), 0.85);
      oval(pen, left, top, random.between(0.16, 0.48) * wide, random.between(0.16, 0.48) * tall);
    }
  };
  return panel([x, -3.65, wide, tall], draw, iron, 0);
}

type Room = Decor & {
  random: Random;
  mood: Mood;
  /** −1 where the window is at the left, else 1. */
  side: number;
};

/** A row of cupboards, with their handles. */
const cupboards = (colour: Colour, from: number, count: number, y: number, deep: number): Part[] =>
  range(count).flatMap((unit) => {
    const x = from + unit * 1.3;
    return [
      ...cubes(dyed(colour))`${x} ${y} ${-DEEP + deep} 0.63 0.8 ${deep}`,
      ...cubes(gold)`${x} ${y - 0.6} ${-DEEP + 2 * deep + 0.03} 0.2 0.03 0.03`,
    ];
  });

/** Books from the floor to the ceiling. */
const bookcase = (random: Random, wood: Colour): Part[] => [
  ...cubes({ colour: wood })`-1.25 -2.4 0 0.06 2.4 0.35, 1.25 -2.4 0 0.06 2.4 0.35`,
  ...cubes({ colour: scale(wood, 0.5) })`0 -2.4 -0.3 1.25 2.4 0.04`,
  ...range(6).flatMap((row) => {
    const y = -0.1 - row * 0.92;
    const backs = texture(256, [0, 0], [2.4, 0.7], (pen) => {
      for (let x = 0; x < 2.4; ) {
        const thick = random.between(0.07, 0.16),
          high = random.between(0.5, 0.68);
        pen.fillStyle = css(tone(random.between(0.35, 0.8), 0.09, random.between(0, 360)));
        pen.fillRect(x, 0.7 - high, thick - 0.012, high);
        boxes(pen, css(gold.colour, 0.6))`${x} ${0.7 - high * 0.8} ${thick - 0.012} 0.03`;
        x += thick;
      }
    });
    const front = flat([-1.2, y - 0.75, 0.2], [2.4, 0, 0], [0, 0.7, 0]);
    return [
      ...cubes({ colour: wood })`0 ${y} 0 1.25 0.05 0.35`,
      form(front, { colour: scale(wood, 0.4), texture: backs }),
    ];
  }),
];

/** A little table for two, with their cups. */
const forTwo = ({ accent, wood }: Decor, x: number, z: number): Part[] => [
  ...at(table(wood, 0.7, 1.35, 0.6), x, z),
  ...[-1, 1].flatMap((way) => [
    ...at(chair(accent, wood), x + way * 1.05, z, (-way * Math.PI) / 2),
    cup(white, x + way * 0.3, -1.42, z + 0.1),
  ]),
];

/** Someone works there: a desk, its chair, a screen and papers. */
const workplace = ({ cloth, wood }: Decor, x: number, z: number, shine: Colour): Part[] => {
  const desk = [
    ...table(wood, 1.05, 1.45, 0.55),
    ...at(chair(cloth, wood), 0, 0.85, Math.PI, 1.05),
    ...placed(screen(shine), moved(0, -1.5, -0.2)),
    ...cubes({ colour: white })`0.75 -1.56 0.15 0.2 0.04 0.26`,
  ];
  return at(desk, x, z);
};

const furniture = {
  living: (room) => {
    const { cloth, accent, wood, random, side } = room;
    return [
      ...at(stands.sofa(room, random).parts, -side * 0.7, -4.6),
      rug(mix(cloth, white, 0.5), accent, 2.4, 1.5),
      ...at(table(wood, 1, 0.75, 0.55), -side * 0.5, -1.9),
      cup(accent, -side * 0.3, -0.8, -1.8),
      cup(white, -side * 0.8, -0.8, -2),
      ...at(plant(random, accent), side * 2.6, -5),
      ...at(lampOf(accent), -side * 3.4, -5),
      ...[-1.5, -0.05].flatMap((x) => art(room, side * x, 0.55, 0.72)),
    ];
  },
  bedroom: (room) => {
    const { cloth, accent, wood, random, side } = room;
    return [
      ...at(bed(cloth, accent, wood), 0, -3.9),
      ...[-1, 1].flatMap((x) => [
        ...at(table(wood, 0.5, 0.95, 0.45), x * 2.75, -5.2),
        ...pendant(accent, x * 2.75, -5),
      ]),
      ...at(plant(random, accent), side * 3.3, -2.6, 0, 0.9),
      rug(mix(accent, white, 0.6), cloth, 3, 1.8),
      ...art(room, 0, 1.1, 0.5),
    ];
  },
  /** Cupboards, a stove under its hood, and pans on the wall. */
  kitchen: (room) => {
    const { cloth, accent, wood, random, side } = room;
    const hood = lathe(dots`0.35 -5.2, 0.4 -4.1, 1.05 -3.55, 1.05 -3.4`);
    return [
      ...cupboards(cloth, -3.45, 6, -0.85, 0.5),
      ...cubes(dyed(white, 0.6))`0 -1.72 -5.48 4.1 0.06 0.54`,
      ...(isTelling(room.mood)
        ? outlook(room, [side * 2.3, -3.5, 1.5, 1], 3, false)
        : cupboards(wood, side > 0 ? 1 : -3.55, 3, -3.9, 0.32)),
      ...at(stove({ main: cloth, accent, random }), -side * 2, -5.4),
      form(hood, metal, moved(-side * 2, 0, -5.4)),
      ...range(4).flatMap((index) => {
        const x = -side * (0.55 - index * 0.42);
        return [
          form(ball([x, -3.05, -5.8], [0.19, 0.19, 0.05], 0, 14), index % 2 ? gold : iron),
          ...cubes(iron)`${x} -3.45 -5.8 0.03 0.25 0.03`,
        ];
      }),
      ...at(stands.table(room).parts, 0, -2.4),
      ...range(6).map((fruit) => {
        const at: Vec = [1.1 + Math.cos(fruit) * 0.2, -1.72, Math.sin(fruit) * 0.2 - 2.4];
        return form(ball(at, [0.14, 0.14, 0.14], 0, 12), dyed(tone(0.7, 0.17, 40 + fruit * 15)));
      }),
      ...[-1, 1].flatMap((x) => pendant(accent, x * 1.3, -2.6)),
      ...at(plant(random, white), side * 3.4, -4.2, 0, 0.7),
    ];
  },
  study: (room) => {
    const { cloth, accent, wood, random, side } = room;
    return [
      ...at(table(wood, 1.8, 1.5, 0.7), 0, -4.6),
      ...at(chair(cloth, wood), 0.1, -3.3, Math.PI, 1.15),
      ...placed(screen(mix(accent, white, 0.5)), moved(0, -1.56, -4.75)),
      ...[-2.9, 2.9].flatMap((x) => at(bookcase(random, wood), x, -5.6)),
      ...art(room, 0, 0.9, 0.6),
      ...at(lampOf(accent), side * 2.6, -4.2),
      rug(cloth, accent, 2.2, 1.5),
      cup(accent, 1.2, -1.56, -4.4),
    ];
  },
  /** Rows of desks high above a city. */
  office: (room) => [
    ...outlook(room, [0, -3.2, 3.9, 1.5], 5),
    ...[-2.6, 0, 2.6].flatMap((x) => workplace(room, x, -4.5, tone(0.75, 0.09, 235))),
    ...[-2.9, 2.9].flatMap((x) => workplace(room, x, -2.2, tone(0.8, 0.07, 200))),
    ...at(plant(room.random, room.accent), room.side * 3.7, -5.4, 0, 0.9),
  ],
  /** A counter with its machine under the menu, and little tables. */
  cafe: (room) => {
    const { accent, random, side } = room;
    const board = tone(0.26, 0.02, 160),
      machine = setAt([-side * 2.6, -1.96, -4.7], 0, 0, 0, 0.5),
      menu = written(board, "COFFEE 咖啡", "拿铁   美式   摩卡", "甜点   面包");
    return [
      ...at(stands.counter(room).parts, -side * 1.3, -4.7),
      ...placed(things.espresso({ main: white, accent, random }), machine),
      ...range(6).map((cups) => cup(white, -side * (1.7 - cups * 0.3), -1.96, -4.5)),
      ...panel([-side * 1.5, -3.75, 1.9, 0.85], menu),
      ...art(room, side * 2.3, 0.6, 0.5),
      ...forTwo(room, -2.5, -2.3),
      ...forTwo(room, 2.5, -2.8),
      ...[0.6, 2.4].flatMap((x) => pendant(accent, side * x, -3)),
      ...at(plant(random, accent), side * 3.3, -5.1, 0, 1.15),
    ];
  },
  /** Tables laid for guests under red lanterns. */
  restaurant: (room) => {
    const { wood } = room;
    const plate = lathe(dots`0 -1.46, 0.3 -1.48, 0.34 -1.5, 0.2 -1.42`, 20);
    return [
      ...dots`-2.5 -4.5, 0 -4.9, 2.5 -4.5, -2.9 -2.2, 2.9 -2.2`.flatMap(([x, z]) => [
        ...forTwo({ ...room, wood: scale(wood, 0.7) }, x, z),
        form(plate, dyed(white, 0.6), moved(x, 0, z)),
        form(ball([x, -1.52, z], [0.2, 0.09, 0.2], 0, 12), dyed(tone(0.55, 0.15, 45), 0.5)),
      ]),
      ...lanternsAt(-2.7, -0.9, 0.9, 2.7),
      ...[-1.9, 1.9].flatMap((x) => art(room, x, 0.9, 0.6)),
    ];
  },
  /** Flowers, fruit or boxes on the shelves, and a counter with a till. */
  shop: (room) => {
    const { accent, wood, random, side, sign = "" } = room;
    const isFlorist = /花/.test(sign),
      isGrocer = /[果蔬菜]/.test(sign);
    return [
      ...range(4).flatMap((row) => {
        const y = -0.9 - row * 1.05;
        const goods = range(15).flatMap((at) => {
          const high = random.between(0.2, 0.38),
            hue = isFlorist ? random.pick([5, 20, 85, 300, 350]) : random.between(0, 360),
            colour = tone(random.between(0.5, 0.85), 0.13, isGrocer ? hue / 3 : hue);
          const [x, middle] = [at * 0.53 - 3.7, y - high - 0.05];
          const round = ([aside, up]: Dot) =>
            form(ball([x + aside, y - up, -5.45], [0.15, 0.14, 0.14], 0, 10), dyed(colour));
          if (isGrocer) return dots`-0.13 0.18, 0.13 0.18, 0 0.38`.map(round);
          if (isFlorist)
            return [
              ...cubes(dyed(white), 0.1)`${x} ${y - 0.22} -5.5 0.13 0.16 0.13`,
              ...dots`-0.14 0.5, 0.14 0.5, 0 0.68`.map(round),
            ];
          return cubes(dyed(colour), 0.12)`${x} ${middle} -5.6 0.2 ${high} 0.18`;
        });
        return [...cubes({ colour: wood })`0 ${y} -5.6 4.1 0.06 0.4`, ...goods];
      }),
      ...at(stands.counter(room).parts, side * 1.9, -3.2, 0, 0.85),
      ...cubes(dyed(accent), 0.1)`${side * 1.2} -1.9 -3.2 0.4 0.25 0.25`,
    ];
  },
  library: ({ wood, random }) => [
    ...[-2.8, 0, 2.8].flatMap((x) => at(bookcase(random, wood), x, -5.6)),
    ...[-1, 1].flatMap((side) => at(bookcase(random, wood), side * 3.8, -3.6, -side * 1.57)),
    ...at(table(wood, 2, 1.4, 0.7), 0, -3),
    ...[-1.1, 1.1].flatMap((x) => {
      const shade = { colour: tone(0.5, 0.12, 155), glow: 0.5 };
      return [
        form(lathe(dots`0.03 -2.1, 0.03 -1.5, 0.22 -1.46`), gold, moved(x, 0, -3)),
        form(ball([x, -2.1, -3], [0.36, 0.14, 0.18], 0, 14), shade),
      ];
    }),
  ],
  class: ({ wood }) => {
    const green = tone(0.38, 0.06, 160),
      lesson = written(green, "好好学习", "3 + 5 = 8    a² + b² = c²", "天天向上");
    return [
      ...panel([0, -3.1, 2.7, 1.05], lesson, { colour: wood }),
      ...dots`-2.6 -4.2, 0 -4.2, 2.6 -4.2, -2.6 -2.3, 2.6 -2.3`.flatMap(([x, z]) => [
        ...at(table(wood, 0.85, 1.3, 0.45), x, z),
        ...at(chair(wood, scale(wood, 0.7)), x, z + 0.8, Math.PI, 0.95),
        ...cubes(dyed(tone(0.65, 0.13, x * 60 + 200)))`${x} -1.42 ${z} 0.25 0.05 0.18`,
      ]),
    ];
  },
  /** A bed with white linen before a curtain, a drip and a monitor. */
  ward: ({ cloth, side }) => {
    const green = { colour: mix(tone(0.75, 0.07, 175), cloth, 0.15), fuzz: 0.3 };
    const drip = side * 0.2;
    return [
      ...at(bed(green.colour, white, white), side * 1.6, -4, 0, 0.85),
      ...hanging(green, 2, -side, 8),
      form(lathe(dots`0.03 -3.6, 0.03 -0.05, 0.35 0`), metal, moved(drip, 0, -4.6)),
      ...cubes({ colour: tone(0.9, 0.04, 220), glow: 0.3 }, 0.2)`${drip} -3.3 -4.5 0.17 0.3 0.06`,
      ...panel([side * 2.9, -3.3, 0.65, 0.45], (pen) => {
        boxes(pen, tone(0.2, 0.04, 240))`0 0 2 1`;
        pen.strokeStyle = css(tone(0.8, 0.2, 145));
        pen.lineWidth = 0.04;
        pen.stroke(flow(dots`0 0.5, 0.35 0.5, 0.45 0.15, 0.55 0.75, 0.65 0.5, 1.3 0.5`));
      }),
      ...cubes({ colour: white })`0 -4.1 -5.9 0.45 0.45 0.05`,
      ...cubes({
        colour: tone(0.58, 0.21, 27),
      })`0 -4.1 -5.84 0.1 0.32 0.04, 0 -4.1 -5.84 0.32 0.1 0.04`,
    ];
  },
  /** Of a train: a row of seats below the windows, loops and poles to hold on to. */
  carriage: (room) => [
    ...outlook(room, [0, -2.9, 3.2, 0.95], 3),
    ...cubes(dyed(room.accent), 0.1)`0 -0.85 -5.2 3.3 0.14 0.6, 0 -1.45 -5.75 3.3 0.55 0.1`,
    ...cubes(metal)`0 -4.25 -4.4 4 0.04 0.04, -2.6 -2.6 -3.6 0.05 2.6 0.05`,
    ...cubes(metal)`2.6 -2.6 -3.6 0.05 2.6 0.05`,
    ...[-3, -1.8, -0.6, 0.6, 1.8, 3].flatMap((x) => [
      ...cubes({ colour: white })`${x} -4 -4.4 0.03 0.24 0.03`,
      ...cubes({ colour: tone(0.85, 0.13, 85) }, 0.3)`${x} -3.65 -4.4 0.16 0.13 0.04`,
    ]),
  ],
  /** Where one waits: a board of departures, rows of seats, and tall windows. */
  station: (room) => {
    const trains = ["G101 北京 08:15 检票", "G7 上海 09:00 候车", "D310 成都 09:40"],
      board = written(tone(0.2, 0.05, 255), "出发  Departures", ...trains);
    return [
      ...panel([0, -4.1, 2.3, 0.75], board),
      ...[-2.1, 2.1].flatMap((x) => outlook(room, [x, -2, 1.85, 1.1], 3)),
      ...dots`-2.4 -4.4, 2.4 -4.4, -2.7 -2.2, 2.7 -2.2`.flatMap(([x, z]) =>
        [-0.9, 0, 0.9].flatMap((seat) => at(chair(tone(0.5, 0.1, 245), iron.colour), x + seat, z)),
      ),
    ];
  },
  /** Racks of weights, a bar over its bench, and a mirror. */
  gym: ({ accent, wood, random, side }) => {
    const x = side * 2.6,
      weight = things.dumbbell({ main: accent, accent, random });
    return [
      ...[-0.8, -1.7].flatMap((y) => [
        ...cubes({ colour: wood })`0 ${y} -5.2 3.6 0.06 0.35`,
        ...range(8).flatMap((place) =>
          placed(weight, setAt([place * 0.9 - 3.1, y - 0.06, -5.1], 0, 0, 0, 0.3)),
        ),
      ]),
      ...panel([0, -3.5, 3.7, 1], mirror),
      ...cubes(iron)`${x - 0.7} -1.3 -3.2 0.07 1.3 0.07, ${x + 0.7} -1.3 -3.2 0.07 1.3 0.07`,
      ...[-1.1, -0.95, 0.95, 1.1].flatMap(
        (disc) => cubes(dyed(accent), 0.42)`${x + disc} -2.6 -3.2 0.06 0.5 0.5`,
      ),
      ...cubes(metal)`${x} -2.6 -3.2 1.4 0.04 0.04`,
      ...cubes(dyed(dark), 0.1)`${x} -0.85 -2.9 0.4 0.12 0.95`,
      form(ball([-side * 2.9, -0.75, -3.4], [0.75, 0.75, 0.75], 0, 18), dyed(accent)),
    ];
  },
  /** A wide window over its sill, between curtains. */
  window: (room) => {
    const curtain = { colour: mix(room.cloth, white, 0.5), fuzz: 0.4, soft: 0.5 };
    return [
      ...outlook(room, [0, -3, 2.6, 1.75], 3, false),
      ...cubes(dyed(white))`0 -1.15 -5.6 2.9 0.07 0.4`,
      ...[-1, 1].flatMap((side) => hanging(curtain, 2.75, side, 5)),
      ...at(plant(room.random, room.accent), room.side * 3.3, -3.6, 0, 0.8),
    ];
  },
  /** Rows of red seats before a bright screen. */
  cinema: (room) => [
    ...outlook(room, [0, -3.2, 3.4, 1.4], 1, false),
    ...[-4.3, -3, -1.7].flatMap((z) =>
      range(6).flatMap((seat) =>
        at(chair(tone(0.5, 0.18, 27), dark), seat * 1.25 - 3.1, z, 0, 1.1),
      ),
    ),
  ],
  /** A fire in its chimney, between armchairs. */
  hearth: (room) => {
    const { cloth, accent, wood } = room;
    const stone = { colour: tone(0.55, 0.07, 40) };
    return [
      ...cubes(stone)`-1.35 -1.3 -5.3 0.45 1.3 0.6, 1.35 -1.3 -5.3 0.45 1.3 0.6`,
      ...cubes(stone)`0 -2.3 -5.3 1.8 0.35 0.6, 0 -3.9 -5.5 1.2 1.4 0.4`,
      ...cubes({ colour: wood }, 0.08)`0 -2.72 -5.2 2.1 0.1 0.75`,
      ...cubes({ colour: dark })`0 -1 -5.8 1 1 0.05`,
      ...placed(shapeToy("toy 🔥"), setAt([0, -0.1, -5], 0, 0, 0, 0.62)),
      ...placed(shapeToy("toy 🪵"), setAt([2.5, 0, -5], 0.3, 0, 0, 0.4)),
      ...[-1, 1].flatMap((side) => at(chair(cloth, wood), side * 2.4, -3.4, -side * 0.9, 1.6)),
      rug(mix(accent, white, 0.3), cloth, 2.2, 1.4),
      ...art(room, 0, 0.6, 0.45),
    ];
  },
  /** Old tables between jars of wine and paper lanterns. */
  tavern: ({ accent, random }) => {
    const [wood, clay] = [tone(0.36, 0.07, 45), dyed(tone(0.42, 0.07, 40), 0.5)];
    return [
      ...range(9).flatMap((bar) => cubes({ colour: wood })`${bar - 4} -3.4 -5.8 0.05 1.5 0.06`),
      ...range(4).flatMap((bar) => cubes({ colour: wood })`0 ${-2 - bar} -5.78 4.1 0.05 0.06`),
      ...cubes({ colour: wood })`0 -0.7 -5.3 4 0.7 0.5`,
      ...range(9).map((jar) => {
        const size = random.between(0.5, 0.62);
        const shape = lathe(dots`0 -1.3, 0.3 -1.28, 0.34 -1.1, 0.62 -0.75, 0.42 0, 0 0`, 20);
        return form(shape, clay, setAt([jar * 0.9 - 3.6, -1.4, -5.3], 0, 0, 0, size));
      }),
      ...dots`-2.5 -3.4, 2.5 -3.4, 0 -4.2`.flatMap(([x, z]) => [
        ...at(table(wood, 0.85, 1.3, 0.7), x, z),
        ...[-1, 1].flatMap((side) => at(table(wood, 0.4, 0.8, 0.35), x + side * 1.3, z)),
        ...at(placed(things.tea({ main: accent, accent, random }), turned(0, 0, 0, 0.3)), x, z).map(
          (part) => placed([part], moved(0, -1.36))[0]!,
        ),
      ]),
      ...[-2.2, 2.2].flatMap((x) =>
        placed(
          shapeThing("toy 🏮", { main: accent, accent, random }),
          setAt([x, -3.2, -3.8], 0, 0, 0, 0.42),
        ),
      ),
    ];
  },
  /** Armchairs before lit mirrors. */
  salon: ({ cloth, accent, random, side }) => [
    ...[-2.5, 0, 2.5].flatMap((x) => [
      ...panel([x, -3, 0.85, 1.15], mirror, { colour: white, glow: 0.8 }),
      ...cubes(dyed(white, 0.6))`${x} -1.5 -5.5 1 0.07 0.45`,
      ...range(4).map((pot) => cup(tone(0.75, 0.1, pot * 80), x - 0.6 + pot * 0.25, -1.57, -5.4)),
      ...at(chair(mix(accent, dark, 0.3), iron.colour), x, -3.6, Math.PI, 1.35),
    ]),
    ...at(plant(random, cloth), side * 3.8, -4, 0, 0.8),
  ],
  /** A bench below its tools. */
  workshop: ({ accent, wood, random, side }) => [
    ...cubes({ colour: mix(wood, white, 0.35) })`0 -3.2 -5.7 3.3 1.1 0.06`,
    ..."🔨🪚🔧🪛📐🪓"
      .split(/(?:)/u)
      .flatMap((tool, place) =>
        placed(
          shapeThing(`toy ${tool}`, { main: accent, accent, random }),
          setAt([place * 1.05 - 2.6, -2.6, -5.5], 0, 0, 0, 0.42),
        ),
      ),
    ...at(stands.counter({ cloth: wood, wood, accent, wall: white, floor: white }).parts, 0, -4.6),
    ...range(4).flatMap((crate) => {
      const boards = { colour: scale(wood, random.between(0.8, 1.3)) };
      return cubes(
        boards,
        0.06,
      )`${side * 3.2} ${-0.5 - crate} ${-4.6 + (crate % 2) * 0.2} 0.7 0.48 0.6`;
    }),
    ...[-1.6, 1.6].flatMap((x) => pendant(dark, x, -3.4)),
  ],
  /** Windows where clerks sit. */
  hall: (room) => [
    ...panel([0, -4.15, 2.4, 0.5], written(tone(0.42, 0.12, 255), "业务办理  服务大厅")),
    ...at(stands.counter({ ...room, cloth: white }).parts, 0, -4.7, 0, 1.15),
    ...[-1.9, 0, 1.9].flatMap((x) => [
      ...placed(screen(tone(0.78, 0.08, 235)), moved(x, -2.3, -4.8)),
      ...at(chair(room.accent, iron.colour), x, -2.6, Math.PI),
    ]),
    ...at(plant(room.random, room.accent), room.side * 3.6, -4.8),
  ],
  /** Where someone paints. */
  atelier: (room) => {
    const { wood, side } = room;
    return [
      ...dots`-2.7 -4.2, 2.7 -3.6, 0.2 -5.2`.flatMap(([x, z]) => {
        const [left, right, back] = [x - 0.5, x + 0.5, z - 0.1];
        return [
          ...cubes({
            colour: wood,
          })`${left} -1.7 ${back} 0.05 1.7 0.05, ${right} -1.7 ${back} 0.05 1.7 0.05, ${x} -1.35 ${z + 0.05} 0.8 0.05 0.14`,
          ...placed(
            art({ ...room, cloth: tone(0.7, 0.14, x * 80 + 150) }, 0, 0.8, 1),
            moved(x, 1.25, z + DEEP),
          ),
        ];
      }),
      ...art(room, side * 1.6, 0.5, 0.4),
      ...at(table(wood, 0.9, 1.2, 0.5), -side * 1.2, -3),
      ...range(5).map((pot) =>
        cup(tone(0.65, 0.17, pot * 70), -side * 1.2 - 0.6 + pot * 0.3, -1.26, -3),
      ),
    ];
  },
  /** A tub below a mirror. */
  bath: ({ accent, random, side }) => [
    ...placed(shapeToy("toy 🛁"), setAt([side * 1.2, 0, -4.6], 0, 0, 0, 1.1)),
    ...panel([-side * 2, -3.2, 0.8, 1], mirror, gold),
    ...at(table(white, 0.9, 1.6, 0.5), -side * 2, -5.3),
    ...at(plant(random, accent), side * 3.6, -3, 0, 0.8),
  ],
} satisfies Record<string, (room: Room) => Part[]>;

export type RoomName = keyof typeof furniture;

/** What stands in a room, without its walls and its floor. */
export const piecesOf = (name: RoomName, decor: Decor, random: Random, mood: Mood): Part[] =>
  furniture[name]({ ...decor, random, mood, side: mood.sun[0] < 0.5 ? -1 : 1 });

/** The colours of a room that goes with what is in the picture. */
export const decorOf = (
  { main, second, accent }: { main: Colour; second: Colour; accent: Colour },
  random: Random,
): Decor => ({
  wall: mix(main, tone(0.93, 0.02, 70), 0.85),
  floor: tone(random.between(0.45, 0.72), 0.06, 60),
  cloth: mix(main, second, random.next() * 0.4),
  accent,
  wood: tone(random.between(0.4, 0.65), 0.08, 55),
});

/** Walls that tell at once what kind of room it is; the others have the colours of the picture. */
// biome-ignore format: a short table
const walls: Partial<Record<RoomName, Colour>> = {
  cafe: tone(0.62, 0.06, 165), restaurant: tone(0.66, 0.09, 45), library: tone(0.62, 0.06, 60),
  kitchen: tone(0.92, 0.03, 95), ward: tone(0.93, 0.025, 200), class: tone(0.93, 0.04, 95),
  office: tone(0.88, 0.012, 250), station: tone(0.86, 0.015, 240), gym: tone(0.5, 0.02, 255),
  bath: tone(0.86, 0.05, 195), cinema: tone(0.22, 0.04, 20), hearth: tone(0.72, 0.07, 60),
  workshop: tone(0.62, 0.03, 70), tavern: tone(0.62, 0.07, 65), salon: tone(0.9, 0.03, 20),
  hall: tone(0.92, 0.015, 230), carriage: tone(0.88, 0.01, 240),
};

/** High enough to be seen beside whoever stands before it. */
const hangings = (
  { hung = [], cloth, accent }: Decor,
  { random, mood }: Pick<Room, "random" | "mood">,
  /** Shelves are below them. */
  isHigh: boolean,
): Part[] =>
  hung.flatMap((name, index) => {
    const making = { main: cloth, accent, random };
    // Whoever is there stands on the side of the sun; across from them two hang one below the other.
    const free = mood.sun[0] < 0.5 ? 1.9 : -1.9;
    const high = hung.length > 1 ? 4.2 - (index % 2) * 1.25 : 3.65;
    const place = isHigh
      ? setAt([index % 2 ? -free : free, -4.35, -DEEP + 0.9], 0, 0, 0, 0.26)
      : setAt([index < 2 ? free : -free, -high, -DEEP + 0.25], 0, 0, 0, 0.36);
    return placed(shapeThing(name, making), place);
  });

/** A furnished room, seen from the height of one's eyes. */
export function furnish(name: RoomName, decor: Decor, mood: Mood, random: Random): Part[] {
  const painted = { ...decor, wall: decor.paint ?? walls[name] ?? decor.wall };
  const parts = [
    ...shell(painted, mood, random),
    ...(decor.isGlazed ? outlook({ mood, random }, [0, -2.55, 3.9, 2.5], 4, false) : []),
    ...piecesOf(name, painted, random, mood),
    ...hangings(decor, { random, mood }, /^(?:shop|library|kitchen|workshop|tavern)$/.test(name)),
    ...(decor.isFestive && name !== "restaurant" ? lanternsAt(-2.4, -1.2, 1.2, 2.4) : []),
  ];
  return placed(parts, moved(0, 2.5));
}
