import { scale, tone } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { ball, form, lathe, type Part } from "../renderer/sculpt";
import { moved, placed, setAt, turned } from "../renderer/space";
import { cubes, dark, gold, metal, white } from "../things/making";
import { shapeThing, things } from "../things/things";
import { art } from "./art";
import {
  at,
  bookcase,
  chair,
  cup,
  type Decor,
  dyed,
  iron,
  lanternsAt,
  pendant,
  plant,
  type Room,
  stands,
  table,
} from "./furniture";
import { outlook } from "./outlook";
import { mirror, panel, written } from "./panels";
import { wareOf } from "./wares";

/** A little table for two, with their cups. */
const forTwo = ({ accent, wood }: Decor, x: number, z: number): Part[] => [
  ...at(table(wood, 0.7, 1.35, 0.6), x, z),
  ...[-1, 1].flatMap((way) => [
    ...at(chair(accent, wood), x + way * 1.05, z, (-way * Math.PI) / 2),
    cup(white, x + way * 0.3, -1.42, z + 0.1),
  ]),
];

/** Where people go in their spare time. */
export const venues = {
  /** A counter with its machine under the menu, and little tables. */
  cafe: (room) => {
    const { accent, random, side, sign } = room;
    const machine = setAt([-side * 2.6, -1.96, -4.7], 0, 0, 0, 0.5);
    const menu = sign?.includes("咖啡") ? ["拿铁   美式   摩卡", "甜点   面包"] : [];
    return [
      ...at(stands.counter(room).parts, -side * 1.3, -4.7),
      ...placed(things.espresso({ main: white, accent, random }), machine),
      ...range(6).map((cups) => cup(white, -side * (1.7 - cups * 0.3), -1.96, -4.5)),
      // Nothing is to be read that no word tells of.
      ...(sign
        ? panel([-side * 1.5, -3.75, 1.9, 0.85], written(tone(0.26, 0.02, 160), sign, ...menu))
        : art(room, -side * 1.5, 0.9, 0.6)),
      ...art(room, side * 2.3, 0.6, 0.5),
      ...forTwo(room, -2.5, -2.3),
      ...forTwo(room, 2.5, -2.8),
      ...[0.6, 2.4].flatMap((x) => pendant(accent, side * x, -3)),
      ...at(plant(random, accent), side * 3.3, -5.1, 0, 1.15),
    ];
  },
  /** Tables laid for guests under red lanterns. */
  restaurant: (room) => {
    const { wood, accent, random, side, sign, sells } = room;
    return [
      ...dots`-2.5 -4.5, 0 -4.9, 2.5 -4.5, -2.9 -2.2, 2.9 -2.2`.flatMap(([x, z]) => [
        ...forTwo({ ...room, wood: scale(wood, 0.7) }, x, z),
        ...placed(wareOf(sells ?? "noodles", accent, random, 0.5), moved(x, -1.41, z)),
      ]),
      ...lanternsAt(-2.7, -0.9, 0.9, 2.7),
      ...(sign && !room.hung?.length
        ? panel([-side * 1.9, -3.1, 1.3, 0.55], written(tone(0.4, 0.15, 27), sign), gold)
        : art(room, -side * 1.9, 0.9, 0.6)),
      ...art(room, side * 1.9, 0.9, 0.6),
    ];
  },
  /** What it sells on its shelves, and a counter with a till. */
  shop: (room) => {
    const { accent, wood, random, side, sells } = room;
    return [
      ...range(4).flatMap((row) => {
        const y = -0.9 - row * 1.05;
        const goods = range(9).flatMap((at) =>
          placed(wareOf(sells, accent, random, 0.7), moved(at * 0.9 - 3.6, y - 0.06, -5.5)),
        );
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
  /** Rows of red seats before a bright screen. */
  cinema: (room) => [
    ...outlook(room, [0, -3.2, 3.4, 1.4], 1, false),
    ...[-4.3, -3, -1.7].flatMap((z) =>
      range(6).flatMap((seat) =>
        at(chair(tone(0.5, 0.18, 27), dark), seat * 1.25 - 3.1, z, 0, 1.1),
      ),
    ),
  ],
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
  /** Armchairs of leather before lit mirrors. */
  salon: ({ cloth, accent, random, side, sign = "" }) => [
    ...[-2.5, 0, 2.5].flatMap((x) => [
      ...panel([x, -3, 0.85, 1.15], mirror, { colour: white, glow: 0.8 }),
      ...cubes(dyed(white, 0.6))`${x} -1.5 -5.5 1 0.07 0.45`,
      ...range(4).map((pot) => cup(tone(0.75, 0.1, pot * 80), x - 0.6 + pot * 0.25, -1.57, -5.4)),
      ...at(things.barberChair({ main: cloth, accent, random }), x, -3.6, 2.6 * side, 0.72),
    ]),
    ...(/[发剃]/.test(sign)
      ? at(things.barberPole({ main: cloth, accent, random }), -side * 3.75, -5, 0, 1.1)
      : []),
    ...at(plant(random, cloth), side * 3.8, -4, 0, 0.8),
  ],
} satisfies Record<string, (room: Room) => Part[]>;
