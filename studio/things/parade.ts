/*
 * Builds the lion, the dragons, a drum and a boat for festivals out of furry, scaled and painted
 * parts. The head is modelled once around a fixed point: mask builds it with face for each side,
 * horned adds antlers and whiskers, and the dragons and the boat move or shrink the result as a
 * whole with placed. A tint recolours the cloth or scales and the mask, while the trimmings keep
 * their own colours. The seeds for fur come from indexes, so no random is drawn here.
 */
import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { boxes, oval } from "../renderer/paint";
import { ball, form, furry, type Material, type Part, sheet, tube } from "../renderer/sculpt";
import { add, moved, orbit, placed, setAt, stretched, type Vec } from "../renderer/space";
import { rowingBoat } from "./boats";
import { built, each } from "./built";
import { bead, gold, hollow, type Make, painted, pipe, white } from "./making";

/**
 * These are trimmings and defaults at once: without a tint the lion is red, while the dragons and
 * the boat's head and tail are amber.
 */
const red = hex("#d8201c"),
  amber = hex("#f4b62c");

const wool = (colour = white): Material => ({ colour, fuzz: 0.8, soft: 0.6 });

/** A tuft of long hair. */
const tuft = (at: Vec, size: Vec, colour = white, seed = 1): Part =>
  form(furry(ball(at, size, 0, 34), 0.2, seed), wool(colour));

/** Scales that are sewn on a cloth, every third row in another colour. */
const scaled = (colour: Colour, other: Colour, rows = 9) =>
  painted(512, colour, (pen) => {
    // The height of one row. The rows share 0.94 of the cloth and start a little lower, so that
    // with nine rows the last oval ends near 0.95, before the lower border.
    const high = 0.94 / rows;
    for (const row of range(rows))
      for (const column of range(22)) {
        // Odd rows are shifted by half a column, so that scales sit between those of the row
        // above.
        const [x, y] = [(column + (row % 2) / 2) / 22, (row + 0.6) * high];
        // The remainder is 0 for rows 0, 3, 6 and so on, and these take the other colour.
        const own = row % 3 ? colour : other;
        pen.fillStyle = css(scale(own, 0.7));
        oval(pen, x, y, 0.03, high / 2);
        // The lighter oval has to follow the dark one: it is smaller and sits a little higher,
        // which leaves a dark rim at the lower edge of the scale.
        pen.fillStyle = css(mix(own, white, 0.1));
        oval(pen, x, y - high * 0.13, 0.026, high * 0.42);
      }
    // Painted last, so that the borders lie over any scales that reach into them.
    boxes(pen, other)`0 0 1 0.035, 0 0.965 1 0.035`;
  });

/** Over two dancers. */
const back = (colour: Colour): Part => {
  // Here u runs from tail to head, x = -2.6 to 0.7, and v runs from one hem over the ridge to the
  // other. The sway is 0 on the ridge and strongest at the hems. The hems hang at -0.98, close to
  // the fringe at -0.94 that dancingLion adds. The cosine is held at 0 or more because rounding
  // below it would make the power NaN.
  const cloth = sheet(40, 60, (u, v) => {
    const around = (v - 0.5) * Math.PI;
    const x = -2.6 + 3.3 * u;
    const sway = 0.06 * Math.sin(u * 16) * Math.abs(Math.sin(around));
    const high = 1.72 + 0.14 * Math.sin(u * 6);
    return [
      x,
      -high * Math.max(0, Math.cos(around)) ** 0.7 * 0.62 - 0.98,
      (0.78 + sway) * Math.sin(around),
    ];
  });
  // The cloth is an arch without a floor, so its inside has to be drawn as well.
  return hollow(cloth, { colour: white, texture: scaled(colour, amber), fuzz: 0.2, soft: 0.3 });
};

/**
 * The index does no more than seed the fur. The knee is 0.12 in front of hip and foot, and the
 * side mirrors z.
 */
const leg = (x: number, side: number, index: number): Part[] => [
  form(
    furry(
      tube(
        vecs`${x} -1.3 ${side * 0.34}, ${x + 0.12} -0.7 ${side * 0.38}, ${x} -0.2 ${side * 0.38}`,
        0.25,
        { rows: 30, sides: 26 },
      ),
      0.16,
      index,
    ),
    wool(amber),
  ),
  tuft([x, -0.24, side * 0.38], [0.32, 0.14, 0.3], white, index),
  form(ball([x + 0.1, -0.09, side * 0.38], [0.34, 0.1, 0.2], 0.2), { colour: red }),
];

/**
 * The middle of the head, which overlaps the front of the lion's cloth: the head begins at about
 * 1.2 - 0.88 = 0.32 and the cloth ends at 0.7. Parts reach it through onHead, so moving this point
 * moves the lion's face with it, but also the heads that are placed on the dragons and the boat.
 */
const head: Vec = [1.2, -2.15, 0];
const onHead = (x: number, y: number, z = 0) => add(head, [x, y, z]);

/**
 * The side mirrors z. Inside the last loop, bead is the index and hides the imported material of
 * that name, which the pupil above still uses. The three balls move inwards from 0.82 to 0.62 as
 * they go forward.
 */
const face = (side: number): Part[] => [
  // Eyes as large as lamps, with their lids.
  tuft(onHead(0.42, -0.3, side * 0.46), [0.34, 0.34, 0.3], white, 3),
  form(ball(onHead(0.6, -0.32, side * 0.52), [0.25, 0.27, 0.24]), { colour: white, gloss: 0.7 }),
  form(ball(onHead(0.76, -0.32, side * 0.58), [0.13, 0.16, 0.14]), bead),
  form(ball(onHead(0.62, -0.55, side * 0.52), [0.28, 0.08, 0.27]), { colour: amber, gloss: 0.4 }),
  // Ears that can be moved from within.
  form(ball(onHead(-0.42, -0.72, side * 0.62), [0.2, 0.3, 0.12], 0.1), { colour: red, fuzz: 0.4 }),
  tuft(onHead(-0.46, -0.98, side * 0.66), [0.2, 0.14, 0.14], white, 5),
  ...range(3).map((bead) =>
    form(ball(onHead(0.1 + bead * 0.25, 0.12, side * (0.82 - bead * 0.1)), [0.1, 0.1, 0.1]), {
      colour: bead % 2 ? hex("#3f9a4a") : amber,
      fuzz: 0.8,
    }),
  ),
];

/** Its head, which opens its mouth and winks. */
const mask = (tint: Colour): Part[] => [
  form(ball(head, [0.88, 0.78, 0.84], 0.15, 40), { colour: tint, gloss: 0.35, soft: 0.3 }),
  // The fur around its face, and its beard.
  ...range(13).map((lock) => {
    // Stands the flat circle from orbit upright around the face by reading its numbers as y and z.
    // Thirteen steps of 0.483 make almost exactly one turn.
    const [y, , z] = orbit(lock * 0.483, 0.86, 0);
    return tuft(onHead(-0.18, y * 0.95, z), [0.26, 0.24, 0.24], lock % 2 ? white : amber, lock);
  }),
  form(ball(onHead(0.78, 0.28), [0.5, 0.16, 0.62], 0.2), { colour: tint, gloss: 0.3 }),
  tuft(onHead(0.98, 0.2), [0.36, 0.09, 0.6], white, 7),
  form(ball(onHead(0.66, 0.52), [0.44, 0.1, 0.5], 0.2), { colour: hex("#8c1014") }),
  form(ball(onHead(0.68, 0.68), [0.5, 0.1, 0.56], 0.2), { colour: tint, gloss: 0.3 }),
  tuft(onHead(0.86, 0.84), [0.3, 0.2, 0.42], white, 8),
  form(ball(onHead(1.04, 0.02), [0.2, 0.19, 0.24]), { colour: amber, gloss: 0.5 }),
  ...[-1, 1].flatMap(face),
];

/** Two dancers are in it, as they bring luck at the New Year and to new shops. */
export const dancingLion: Make = ({ tint = red }) => [
  back(tint),
  ...[0.45, -1.85].flatMap((x, index) =>
    [-1, 1].flatMap((side) => leg(x, side, index * 2 + side + 2)),
  ),
  ...mask(tint),
  form(ball(onHead(0.5, -0.72), [0.2, 0.2, 0.2]), gold),
  pipe(gold, [onHead(0.1, -0.7), onHead(0.08, -1), onHead(0.26, -1.2)], (at) => 0.14 - 0.09 * at),
  tuft([-2.75, -1.75, 0], [0.3, 0.36, 0.2], white, 9),
  // The fringe of its cloth.
  ...range(14).flatMap((lock) =>
    [-1, 1].map((side) =>
      tuft([lock * 0.25 - 2.55, -0.94, side * 0.8], [0.17, 0.13, 0.09], amber, lock),
    ),
  ),
];

/** The same with antlers and long whiskers. */
const horned = (tint: Colour): Part[] => [
  ...mask(tint),
  ...[-1, 1].flatMap((side) => [
    pipe(
      gold,
      [
        onHead(-0.1, -0.7, side * 0.34),
        onHead(-0.5, -1.2, side * 0.5),
        onHead(-0.95, -1.5, side * 0.55),
      ],
      (at) => 0.11 - 0.06 * at,
    ),
    pipe(gold, [onHead(-0.5, -1.2, side * 0.5), onHead(-0.35, -1.6, side * 0.56)], 0.06),
    pipe(
      { colour: red },
      [
        onHead(1.1, 0.1, side * 0.4),
        onHead(1.6, -0.2, side * 0.7),
        onHead(1.75, -0.8, side * 0.75),
      ],
      (at) => 0.05 - 0.03 * at,
    ),
  ]),
];

/** In waves over the poles of those who carry it. */
const dragonOn =
  (poles: readonly number[]): Make =>
  ({ tint = amber }) => {
    // The line of the body from tail, 0, to neck, 1. Fins and poles ask it for their places too,
    // so they follow any change of the waves. It goes from x = -5.2 to 1, and its waves grow
    // flatter towards the head, from 0.75 to about 0.53.
    const way = (at: number): Vec => [
      -5.2 + 6.2 * at,
      -2.75 - 0.75 * Math.sin(at * 11 + 1.57) * (1 - 0.3 * at),
      0.5 * Math.sin(at * 7),
    ];
    // Divided by 32 and not 33, so that both ends are among the points.
    const path = range(33).map((step) => way(step / 32));
    // Thickens over the first third, from about 0.15 at the tail to 0.44, and stays so up to the
    // neck.
    const body = tube(path, (at) => (0.16 + 0.3 * Math.min(1, at * 3)) * 0.95, {
      rows: 150,
      sides: 34,
    });
    const skin = { colour: white, texture: scaled(tint, red, 33), soft: 0.3, gloss: 0.2 };
    const dragon = [
      form(body, skin),
      ...range(30).map((fin) => {
        // Thirty fins from 0.04 to about 0.94, which leaves the tip of the tail and the neck bare.
        // They are set 0.46 above the line, just more than the thickest body, or they would sink
        // into it.
        const at = 0.04 + fin * 0.031;
        return tuft(add(way(at), [0, -0.46, 0]), [0.16, 0.16, 0.06], red, fin);
      }),
      ...poles.map((at) =>
        pipe({ colour: hex("#b88a4a") }, [way(at), [way(at)[0], 0, way(at)[2]]], 0.05),
      ),
      ...placed(horned(tint), moved(0.1, -0.75, 0.3)),
    ];
    // Moves everything at once to bring the long body nearer the middle. The head was first set
    // for a neck that ends at x = 1, so this step has to come last.
    return placed(dragon, moved(1.35, 0));
  };
export const dancingDragon = dragonOn([0.1, 0.36, 0.62, 0.88]);
/**
 * No places mean no poles; the rest is the same figure.
 */
export const flyingDragon = dragonOn([]);

/** Red, as it is beaten for dancing lions. */
export const drum: Make = built(
  ["sugar", "turned", 0.95, -1.55, 1.12, -1.2, 1.18, -0.85, 1.12, -0.45, 0.95, -0.1, 0.9, 0, 0, 0],
  ["sand", "turned", 0, -1.6, 0.94, -1.6, 1, -1.55, 0.98, -1.42],
  ...each(18, (stud) => {
    // Eighteen studs at 0.349 go round once. Their radius of 1.02 is slightly more than the 0.98
    // of the skin at this height, so they stand out.
    const [x, , z] = orbit(stud * 0.349, 1.02, 0);
    return ["gold", "ball", x, -1.42, z, 0.06, 0.06, 0.06, 0];
  }),
  ["wood", "pipe", 0.06, -1.2, -2.3, 0.3, -0.1, -1.68, -0.2],
  ["wood", "pipe", 0.06, 1.2, -2.3, 0.3, 0.1, -1.68, 0.2],
);

/** A long boat with its head and tail, and a drum for those who row. */
export const dragonBoat: Make = (making) => {
  // The tint belongs to the dragon's head and tail. The hull gets a copy of the making in which
  // red, written after the spread, replaces it.
  const { tint = amber } = making;
  const tail = tube(vecs`-2.1 -1 0, -2.75 -1.5 0, -2.7 -2.2 0`, (at) => 0.26 * (1 - 0.7 * at), {
    rows: 40,
    sides: 20,
  });
  // Shrinking works from the origin, so a part's own middle shrinks with it: the head at 1.2,
  // -2.15 comes to 1.72 + 0.744 = 2.46 and -0.08 - 1.333 = -1.41, in front of the hull. The drum
  // is raised by 0.5 to stand in the boat.
  return [
    ...placed(rowingBoat({ ...making, tint: red }), stretched(1.15, 0.9, 0.9)),
    ...placed(horned(tint), setAt([1.72, -0.08], 0, 0, 0, 0.62)),
    form(tail, { colour: white, texture: scaled(tint, red, 20), soft: 0.3 }),
    ...placed(drum(making), setAt([0, -0.5], 0, 0, 0, 0.42)),
  ];
};
