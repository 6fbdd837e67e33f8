import { css, mix, scale } from "../renderer/colour";
import { range } from "../renderer/curves";
import { texture } from "../renderer/paint";
import { box, flat, form, type Part, sheet } from "../renderer/sculpt";
import type { Vec } from "../renderer/space";
import { white } from "../things/making";
import { DEEP, type Room, TALL } from "./furniture";
import { glass } from "./outlook";

/** Half of how wide a room is, and how far it reaches towards the viewer. */
const WIDE = 4.2,
  LONG = 9;

/** A floor of boards between walls, and a window on one side. */
export function shell(room: Room): Part[] {
  const { wall, floor, random, side } = room;
  const boards = texture(512, [0, 0], [1, 1], (pen) => {
    for (const board of range(16)) {
      pen.fillStyle = css(mix(floor, scale(floor, random.between(0.65, 1.25)), 0.7));
      pen.fillRect(board / 16, 0, 1 / 16 - 0.0025, 1);
      pen.fillStyle = css(scale(floor, 0.5), 0.16);
      for (const _ of range(6)) pen.fillRect(board / 16 + random.next() / 17, 0, 0.002, 1);
    }
  });
  const across: Vec = [2 * WIDE, 0, 0],
    ahead: Vec = [0, 0, LONG],
    down: Vec = [0, TALL, 0];
  const walls = [
    form(flat([-WIDE, 0, -DEEP], across, ahead), { colour: floor, texture: boards, gloss: 0.25 }),
    form(flat([-WIDE, -TALL, -DEEP], across, down), { colour: wall }),
    form(flat([-side * WIDE, -TALL, -DEEP], ahead, down), { colour: mix(wall, white, 0.1) }),
    form(flat([side * WIDE, -TALL, -DEEP], ahead, down), { colour: wall }),
    form(flat([-WIDE, -TALL, -DEEP], across, ahead), { colour: white }),
    form(box([0, -0.1, -DEEP + 0.05], [WIDE, 0.12, 0.05], 0.04), { colour: white }),
    windowOf(room),
  ];
  // The light that bounces between the walls of a room.
  const bounced = (wall: Part): Part => ({
    ...wall,
    around: true,
    open: true,
    material: { glow: 0.2, ...wall.material, soft: 1 },
  });
  return [...walls.map(bounced), ...curtainsOf(room)];
}

function windowOf(room: Room): Part {
  const size = [3.6, 3.4] as const;
  const view = texture(512, [0, 0], size, (pen) => glass(room, 2, false)(pen, ...size));
  const pane = flat([room.side * (WIDE - 0.04), -4.5, -4.2], [0, 0, size[0]], [0, size[1], 0]);
  return form(pane, { colour: white, texture: view, glow: 0.9 });
}

const curtainsOf = ({ wall, side }: Room): Part[] =>
  [-5.1, -0.7].map((from) => {
    const cloth = sheet(10, 50, (u, v) => [
      side * (WIDE - 0.12 - 0.1 * Math.sin(u * 40)),
      -4.9 + 4.7 * v,
      from + u * 0.95,
    ]);
    return { ...form(cloth, { colour: mix(white, wall, 0.3), soft: 0.7, fuzz: 0.4 }), open: true };
  });
