import { type Colour, mix, tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { ball, form, lathe, type Part } from "../renderer/sculpt";
import { moved, placed, setAt, type Vec } from "../renderer/space";
import { cubes, dark, gold, metal, white } from "../things/making";
import { things } from "../things/things";
import { shapeToy } from "../things/toys";
import { art, isTelling } from "./art";
import {
  at,
  bed,
  bookcase,
  chair,
  cup,
  DEEP,
  dyed,
  hanging,
  iron,
  lampOf,
  pendant,
  plant,
  type Room,
  rug,
  screen,
  stands,
  stove,
  table,
} from "./furniture";
import { outlook } from "./outlook";
import { mirror, panel } from "./panels";

/** A row of cupboards, with their handles. */
const cupboards = (colour: Colour, from: number, count: number, y: number, deep: number): Part[] =>
  range(count).flatMap((unit) => {
    const x = from + unit * 1.3;
    return [
      ...cubes(dyed(colour))`${x} ${y} ${-DEEP + deep} 0.63 0.8 ${deep}`,
      ...cubes(gold)`${x} ${y - 0.6} ${-DEEP + 2 * deep + 0.03} 0.2 0.03 0.03`,
    ];
  });

/** Where people live. */
export const homes = {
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
      ...(room.hung?.length ? [] : pendant(accent, -side * 1.1, -3.2)),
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
      ...at(chair(cloth, wood), -side * 0.7, -3.9, Math.PI, 1.15),
      ...placed(screen(mix(accent, white, 0.5)), moved(0, -1.56, -4.75)),
      ...[-2.9, 2.9].flatMap((x) => at(bookcase(random, wood), x, -5.6)),
      ...art(room, 0, 0.9, 0.6),
      ...at(lampOf(accent), side * 2.6, -4.2),
      rug(cloth, accent, 2.2, 1.5),
      cup(accent, 1.2, -1.56, -4.4),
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
  /** A fire in its chimney, on the side that whoever is there leaves free. */
  hearth: (room) => {
    const { cloth, accent, wood, random, side } = room;
    const stone = { colour: tone(0.55, 0.07, 40) };
    const chimney = [
      ...cubes(stone)`-1.35 -1.3 -5.3 0.45 1.3 0.6, 1.35 -1.3 -5.3 0.45 1.3 0.6`,
      ...cubes(stone)`0 -2.3 -5.3 1.8 0.35 0.6, 0 -3.9 -5.5 1.2 1.4 0.4`,
      ...cubes({ colour: wood }, 0.08)`0 -2.72 -5.2 2.1 0.1 0.75`,
      ...cubes({ colour: dark })`0 -1 -5.8 1 1 0.05`,
      ...placed(things["toy 🔥"]({ main: cloth, accent, random }), setAt([0, 0, -5], 0, 0, 0, 0.7)),
    ];
    return [
      ...placed(chimney, moved(-side * 1.5, 0)),
      ...at(plant(random, accent), side * 3.2, -5),
      rug(mix(accent, white, 0.3), cloth, 2.2, 1.4),
    ];
  },
  /** An iron stove with its pipe, and wood for it. */
  stove: (room) => {
    const { cloth, accent, wood, random, side } = room;
    const making = { main: cloth, accent, random };
    return [
      ...at(things.ironStove(making), -side * 2.6, -4.4, 0, 0.9),
      ...at(shapeToy("toy 🪵"), -side * 1.5, -5, 0.3, 0.4),
      ...at(table(wood, 1, 1.5, 0.55), side * 2.4, -5.2),
      cup(accent, side * 2.2, -1.56, -5.1),
      ...art(room, side * 2.2, 0.6, 0.5),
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
