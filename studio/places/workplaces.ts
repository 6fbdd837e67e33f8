import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes, flow } from "../renderer/paint";
import { form, lathe, type Part } from "../renderer/sculpt";
import { moved, placed, setAt } from "../renderer/space";
import { cubes, dark, metal, white } from "../things/making";
import { shapeThing } from "../things/things";
import { art } from "./art";
import {
  at,
  bed,
  chair,
  cup,
  DEEP,
  type Decor,
  dyed,
  hanging,
  iron,
  pendant,
  plant,
  type Room,
  screen,
  stands,
  table,
} from "./furniture";
import { outlook } from "./outlook";
import { panel, written } from "./panels";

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

/** Where people work and learn, and wait for others who do. */
export const workplaces = {
  /** Rows of desks high above a city. */
  office: (room) => [
    ...outlook(room, [0, -3.2, 3.9, 1.5], 5),
    ...[-2.6, 0, 2.6].flatMap((x) => workplace(room, x, -4.5, tone(0.75, 0.09, 235))),
    ...[-2.9, 2.9].flatMap((x) => workplace(room, x, -2.2, tone(0.8, 0.07, 200))),
    ...at(plant(room.random, room.accent), room.side * 3.7, -5.4, 0, 0.9),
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
  ward: ({ cloth, side, hung }) => {
    const green = { colour: mix(tone(0.75, 0.07, 175), cloth, 0.15), fuzz: 0.3 };
    const drip = side * 0.2;
    return [
      ...at(bed(green.colour, white, white), side * 1.6, -4, 0, 0.85),
      ...(hung?.length ? [] : hanging(green, 2, -side, 8)),
      form(lathe(dots`0.03 -3.6, 0.03 -0.05, 0.35 0`), metal, moved(drip, 0, -4.6)),
      ...cubes({ colour: tone(0.9, 0.04, 220), glow: 0.3 }, 0.2)`${drip} -3.3 -4.5 0.17 0.3 0.06`,
      ...panel([side * 2.9, -3.3, 0.65, 0.45], (pen) => {
        boxes(pen, tone(0.2, 0.04, 240))`0 0 2 1`;
        pen.strokeStyle = css(tone(0.8, 0.2, 145));
        pen.lineWidth = 0.04;
        pen.stroke(flow(dots`0 0.5, 0.35 0.5, 0.45 0.15, 0.55 0.75, 0.65 0.5, 1.3 0.5`));
      }),
      ...cubes({ colour: white })`0 -4.1 -5.9 0.45 0.45 0.05`,
      ...cubes(dyed(tone(0.58, 0.21, 27)))`0 -4.1 -5.84 0.1 0.32 0.04, 0 -4.1 -5.84 0.32 0.1 0.04`,
    ];
  },
  /** Two steel doors, and the buttons beside them. */
  lift: ({ side }) => [
    ...cubes(metal, 0.03)`-1.52 -3.1 -5.8 1.48 3.1 0.05, 1.52 -3.1 -5.8 1.48 3.1 0.05`,
    ...cubes(iron)`0 -6.45 -5.8 3.2 0.2 0.1, ${side * 3.7} -3.5 -5.8 0.3 0.8 0.05`,
    ...range(4).flatMap((button) => {
      const lamp = { colour: tone(0.9, 0.12, 80), glow: 0.5 };
      return cubes(lamp)`${side * 3.7} ${button * 0.36 - 4} -5.74 0.1 0.1 0.04`;
    }),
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
      const boards = cubes({ colour: scale(wood, random.between(0.8, 1.3)) }, 0.06);
      return boards`${side * 3.2} ${-0.5 - crate} ${-4.6 + (crate % 2) * 0.2} 0.7 0.48 0.6`;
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
        const easel = cubes({
          colour: wood,
        })`-0.5 -1.7 -0.1 0.05 1.7 0.05, 0.5 -1.7 -0.1 0.05 1.7 0.05, 0 -1.35 0.05 0.8 0.05 0.14`;
        return [
          ...at(easel, x, z),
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
  /** A train waits behind the yellow line. */
  platform: ({ accent }) => [
    ...panel(
      [0, -4.4, 2.9, 0.34],
      written(tone(0.3, 0.08, 255), "站台 1                         站台 1"),
    ),
    ...cubes(dyed(white, 0.5))`0 -1.85 -5.5 4.15 1.85 0.3`,
    ...cubes(dyed(accent))`0 -0.9 -5.19 4.15 0.14 0.02, 0 -3.5 -5.19 4.15 0.08 0.02`,
    ...[-3.2, -0.1, 3.2].flatMap((x) => cubes(dyed(dark, 0.8))`${x} -2.35 -5.19 0.62 0.55 0.03`),
    ...[-2.07, -1.25, 1.25, 2.07].flatMap((x) => [
      ...cubes(metal)`${x} -1.7 -5.17 0.39 1.6 0.03`,
      ...cubes(dyed(dark, 0.8))`${x} -2.3 -5.13 0.22 0.6 0.02`,
    ]),
    ...cubes(dyed(tone(0.85, 0.16, 90)))`0 0 -4.2 4.15 0.02 0.14`,
  ],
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
} satisfies Record<string, (room: Room) => Part[]>;
