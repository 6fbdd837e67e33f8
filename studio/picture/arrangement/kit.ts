import { type Build, createBody, type Pose, type Sides, seatOf } from "../../figures/body";
import { grasp } from "../../figures/limbs";
import { indoors } from "../../places/indoors";
import { type Colour, mix, tone, white } from "../../renderer/colour";
import { dots, range, vecs } from "../../renderer/curves";
import { boxes } from "../../renderer/paint";
import { ball, box, form, type Material, type Part, sheet, tube } from "../../renderer/sculpt";
import {
  add,
  grow,
  less,
  moved,
  type Place,
  placed,
  setAt,
  stretched,
  turned,
  unit,
  type Vec,
  within,
} from "../../renderer/space";
import { painted } from "../../things/making";
import { granite } from "../../things/plates";
import { great, type ThingName, things } from "../../things/things";
import type { Brief } from "../brief";
import { moodOf } from "../mood";
import { seatIn } from "./beside";
import { BED } from "./poseOf";

/** What carries someone: a seat, a horse or water; skis and boards are under their feet. */
export function kitOf(
  pose: Pose,
  build: Build,
  brief: Brief,
  skin: Material,
  near: ThingName | undefined,
  made: Part[],
): (feet: Sides) => Part[] {
  const { soleY, shoulderY } = build;
  const { main, accent } = brief.colours;
  const paint = { colour: accent, gloss: 0.5 };
  const carrying = near ? placed(made, below(pose, build, brief, near)) : [];
  const own = () => {
    switch (pose.on) {
      case "seat":
        return [
          ...(pose.grip === "keys" ? carrying : []),
          ...seat(build, seatOf(build, pose), brief, pose.at !== undefined),
        ];
      case "mount":
      case "deck":
        return carrying;
      case "boat":
        // The lake doesn't turn with the boat.
        return [...carrying, ...placed(water(soleY - 1.1, brief), turned(-(pose.facing ?? 0)))];
      case "rug":
        return [rug(build, brief)];
      case "swing":
        return swing(build, pose, paint, skin);
      case "bed":
        return bed(build, brief);
      case "puddle":
        return puddle(soleY, brief);
      case "water":
        return water(shoulderY + 2.4, brief);
      case "board":
        return [form(box([0, soleY + 0.15, 0], [3, 0.12, 0.8], 0.1), paint)];
      case "wave": {
        const board = ball([0, soleY + 0.12, 0.1], [4, 0.16, 1], 0.1, 30);
        return [...water(soleY + 0.3, brief), form(board, { ...paint, colour: main })];
      }
      default:
        return [];
    }
  };
  const parts = own();
  if (pose.on !== "skis") return () => parts;
  return (feet) =>
    feet.map(([x, , z]) => form(box([x, soleY + 0.06, z + 0.3], [0.22, 0.06, 4], 0.1), paint));
}

/** Where there are benches outdoors. */
const inhabited =
  /^(?:snow|meadow|garden|city|street|autumn|blossom|doorway|bricks|shopfront|market|alley)$/;

/** A bench, or a stone in the wild; a sofa is there for all of them. */
function seat(
  { soleY }: Build,
  hips: number,
  { setting, subject, room, colours }: Brief,
  isAtTable: boolean,
): Part[] {
  if (subject.kind !== "person" || subject.near === "sofa") return [];
  const top = hips + 0.62;
  const high = (soleY - top) / 2;
  if (!(setting in indoors || inhabited.test(setting))) {
    return [form(ball([0, top + high, -0.9], [1.7, high, 1.1], 0.4), granite)];
  }
  if (room === "salon") return barberChair(top, soleY);
  const wood = { colour: tone(0.55, 0.07, 55), gloss: 0.2 };
  const cloth = { colour: mix(colours.accent, white, 0.6), fuzz: 0.5, soft: 0.4 };
  if (room === "window" && !isAtTable)
    return ledge(top, soleY, 1.5, { colour: white, gloss: 0.4 }, white);
  // In a bedroom one sits on the edge of the bed, unless somebody would stand in it.
  if (room === "bedroom" && !subject.acts && !isAtTable)
    return ledge(top, soleY, 3.2, cloth, wood.colour);
  return [
    form(box([0, top + 0.15, -0.9], [1.5, 0.15, 0.9], 0.08), wood),
    ...[-1.25, 1.25].map((x) => form(box([x, top + high, -0.9], [0.13, high, 0.7], 0.05), wood)),
  ];
}

/** The sill of a window or the edge of a bed, wide enough for several. */
const ledge = (top: number, floor: number, deep: number, cover: Material, below: Colour) => [
  form(box([0, top + 0.25, -deep], [4.6, 0.25, deep], 0.15), cover),
  form(box([0, (top + 0.5 + floor) / 2, -deep], [4.5, (floor - top - 0.5) / 2, deep - 0.2], 0.1), {
    colour: below,
  }),
];

/** Its back is as high as their shoulders, so that others reach their heads. */
function barberChair(top: number, floor: number): Part[] {
  const leather = { colour: tone(0.35, 0.05, 40), gloss: 0.4 };
  const steel = { colour: tone(0.75, 0, 0), gloss: 0.8 };
  return [
    form(box([0, top + 0.3, -0.8], [1.6, 0.35, 1.2], 0.25), leather),
    form(box([0, top - 1.8, -2], [1.45, 1.9, 0.25], 0.28), leather),
    ...[-1.75, 1.75].map((x) => form(box([x, top - 1, -0.9], [0.2, 0.16, 1.1], 0.12), leather)),
    ...[-1.75, 1.75].map((x) => form(box([x, top - 0.3, -1.3], [0.08, 0.7, 0.08]), steel)),
    form(tube(vecs`0 ${top + 0.4} -0.8, 0 ${floor - 0.1} -0.8`, 0.28), steel),
    form(ball([0, floor - 0.1, -0.8], [1.5, 0.2, 1.3], 0.3), steel),
  ];
}

/** A checked cloth on the grass. */
function rug({ soleY }: Build, { colours: { accent } }: Brief): Part {
  const checks = painted(256, white, (pen) => {
    for (const row of range(8))
      for (const column of range(8))
        if ((row + column) % 2)
          boxes(pen, mix(accent, white, 0.1))`${column / 8} ${row / 8} 0.125 0.125`;
  });
  const cloth = sheet(20, 20, (u, v) => [6.6 * u - 3.3, soleY - 0.05, 5 * v - 2]);
  return { ...form(cloth, { colour: white, texture: checks, fuzz: 0.3 }), open: true };
}

/** A board between two ropes, around which the fingers lie of whoever sits on it. */
function swing(build: Build, pose: Pose, paint: Material, skin: Material): Part[] {
  const low = seatOf(build, pose) + 0.5;
  const holds = createBody(build, pose).arms.map(
    ([, elbow, wrist]): Vec => add(wrist, grow(unit(less(wrist, elbow)), 0.3)),
  );
  const half = Math.max(...holds.map(([x]) => x));
  const ropes = holds.map(([x, , z]) => box([x, low - 10, z], [0.07, 10, 0.07]));
  return [
    ...[box([0, low, -0.6], [half + 0.2, 0.12, 0.9], 0.08), ...ropes].map((part) =>
      form(part, paint),
    ),
    ...holds.flatMap((hold) =>
      placed(grasp(0.17, 0.17, skin), within(moved(...hold), turned(0, 0, 0, 0.42))),
    ),
  ];
}

/** Seen from its side, with a blanket over whoever sleeps in it. */
function bed({ soleY }: Build, { colours: { main, accent } }: Brief): Part[] {
  const half = soleY * 0.62,
    top = soleY - BED;
  const linen = { colour: white, fuzz: 0.4, soft: 0.4 },
    cloth = { ...linen, colour: mix(main, white, 0.35) },
    wood = { colour: tone(0.5, 0.07, 55), gloss: 0.2 };
  return [
    form(box([0, soleY - 1, 0], [half, 0.6, 2.6], 0.05), wood),
    form(box([half, soleY - 2.6, 0], [0.2, 2.6, 2.7], 0.06), wood),
    form(box([0, top + 0.75, 0], [half - 0.1, 0.75, 2.5], 0.1), linen),
    form(ball([half - 1.7, top - 0.25, -0.1], [1.4, 0.55, 2], 0.4), linen),
    form(ball([-1.7, top - 0.5, 0.1], [half - 1.9, 1.45, 2.2], 0.35, 40), cloth),
    form(box([half - 5, top - 0.55, 0.15], [0.5, 1.32, 2.2], 0.2), { ...cloth, colour: accent }),
  ];
}

/** Falls towards the viewer, so that it covers all that is below, and goes on as the water behind it. */
function water(level: number, brief: Brief): Part[] {
  const waves = sheet(90, 160, (u, v) => {
    const [x, z] = [(u - 0.5) * 150, -4 + v * 20];
    const ring = Math.sin(Math.hypot(x, z) * 2.4) * 0.08 * Math.exp(-Math.hypot(x, z) / 4);
    const chop = 0.05 * Math.sin(x * 0.8 + z * 6) + 0.035 * Math.sin(x * 1.3 - z * 9.5);
    return [x, level + z * 0.55 + ring + chop, z];
  });
  const sea = { colour: mix(moodOf(brief).sky[1], tone(0.52, 0.12, 218), 0.88), gloss: 0.6 };
  return [{ ...form(waves, sea), open: true, around: true }];
}

/** Rings of water, from which drops fly up to all sides. */
function puddle(floor: number, brief: Brief): Part[] {
  const sea = { colour: mix(moodOf(brief).sky[1], tone(0.7, 0.08, 225), 0.6), gloss: 0.9 };
  const drops = range(22).map((index) => {
    const [way, far] = [index * 2.4, 1.5 + (index % 5) * 0.45];
    const high = floor - 0.5 - ((index * 7) % 6) * 0.35;
    const size = 0.06 + (index % 3) * 0.035;
    return ball([Math.sin(way) * far, high, Math.cos(way) * far * 0.6], [size, size * 1.5, size]);
  });
  const rings = [3.6, 2.5, 1.4].map((half, index) =>
    ball([0, floor + 0.12 - index * 0.05, 0.3], [half, 0.06, half * 0.42], 0.1, 40),
  );
  return [
    ...rings.map((ring, index) =>
      form(ring, { ...sea, colour: mix(sea.colour, white, index * 0.22) }),
    ),
    ...drops.map((drop) => form(drop, { ...sea, colour: mix(sea.colour, white, 0.5) })),
  ];
}

/** Where it is what someone rides, plays or sits in, its head where they look. */
function below(
  { on, grip, facing = 0 }: Pose,
  { soleY }: Build,
  { subject }: Brief,
  near: ThingName,
): Place {
  // The keys of a piano lie below their hands.
  if (grip === "keys") return setAt([0, soleY, 3.4], Math.PI, 0, 0, soleY * 0.24);
  const takes = subject.kind === "person" ? subject.takes : undefined;
  const isAnimal = near.startsWith("beast"),
    isHollow = near in things;
  const isGreat = great.test(near);
  const size = soleY * (isGreat ? 0.39 : isAnimal || (on === "deck" && !isHollow) ? 0.27 : 0.31);
  const way = turned(-Math.PI / 2, 0, 0, size);
  const isShared = on === "deck" && takes !== undefined;
  // An animal is narrow enough for their legs; a boat has no inside, and is before them.
  const mount = within(
    moved(isShared ? seatIn({ facing }) / 2 : 0, soleY, isAnimal ? 0.2 : -0.3),
    within(way, stretched(1, 1, isShared ? 1.25 : isHollow ? 1 : isGreat ? 0.36 : 0.6)),
  );
  return on === "mount" || isHollow ? mount : within(moved(-Math.sign(facing), 0, 0.6), mount);
}

/** Two pairs of legs that meet above the knees of whoever stands on its steps. */
export function ladderFor({ soleY }: Build): Part[] {
  const wood = { colour: tone(0.7, 0.08, 75), gloss: 0.2 };
  const rails = dots`-1 0.1, -1 3.6, 1 0.1, 1 3.6`.map(([side, z]) =>
    tube(vecs`${side * 0.95} ${soleY} ${z}, ${side * 0.62} ${soleY - 6.6} 1.9`, 0.12, { rows: 4 }),
  );
  const steps = [1.4, 2.8, 4.2, 5.6].map((high) => {
    const part = high / 6.6;
    return box([0, soleY - high, 0.1 + 1.8 * part], [0.95 - 0.33 * part, 0.09, 0.32], 0.03);
  });
  return [...rails, ...steps].map((piece) => form(piece, wood));
}

/** Under the feet of whoever has to reach higher. */
export function stoolFor({ soleY }: Build): Part[] {
  const wood = { colour: tone(0.62, 0.08, 60), gloss: 0.2 };
  const legs = dots`-1 -0.6, -1 1, 1 -0.6, 1 1`.map(([x, z]) =>
    box([x, soleY - 1.15, z], [0.13, 1.15, 0.13], 0.04),
  );
  const top = box([0, soleY - 2.45, 0.2], [1.25, 0.14, 1.05], 0.06);
  return [top, ...legs].map((piece) => form(piece, wood));
}
