import { dots, range, smooth } from "../../renderer/curves";
import { type Dot, line, type Pen } from "../../renderer/paint";
import { facet } from "../../renderer/shapes";
import { around, plus } from "../rig";
import { athlete, bones, glutton, warrior } from "./bodies";
import { embodied, type Sculpt } from "./embodied";
import { flash } from "./fame";
import { beside, fly, glare, pieces, puff, stamp } from "./pieces";
import type { Arms } from "./stances";
import type { Trick } from "./trick";

/** On this beat a head gets its new body. */
const CHANGE = 2.4;

type Play = (pen: Pen, beat: number) => void;

interface Show {
  body: Sculpt;
  dance: readonly Arms[];
  /** What lies over the place behind: none, or a colour. */
  dark: string;
  behind?: Play;
  before?: Play;
  /** Worn on the head: the mouth is at 0, the eyes are at -1, the chest is at 2. A turned face is before its neck. */
  worn?: (pen: Pen, beat: number, back: number) => void;
}

/** Someone shakes, is lost in a cloud, and comes out of it with another body. */
const changed =
  ({ body, dance, dark, behind, before, worn }: Show): Trick =>
  (scene) => {
    const { width, height, span } = scene;
    const hero = embodied(scene, body, dance);
    return (pen, beat) => {
      const middle: Dot = [width / 2, 0.55 * height];
      if (beat < CHANGE) {
        const shake = 0.012 * width * Math.sin(beat * 45) * smooth(1, CHANGE, beat);
        const mouth = { open: smooth(1, 2.2, beat), wide: 0.2 };
        pen.drawImage(scene.alive(beat, { mouth }), shake, 0);
      } else {
        pen.drawImage(scene.ground(), 0, 0);
        pen.fillStyle = dark;
        pen.fillRect(0, 0, width, height);
        behind?.(pen, beat);
        const wear = hero(pen, beat);
        wear((pen, back) => worn?.(pen, beat, back));
        before?.(pen, beat);
      }
      puff(pen, middle, [0.85 * span, 0.7 * height], (beat - CHANGE + 0.35) / 2.4);
      const bright = smooth(CHANGE - 0.25, CHANGE, beat) * smooth(CHANGE + 0.7, CHANGE, beat);
      glare(pen, middle, width, bright);
    };
  };

/** Coloured lights that turn. */
function disco(pen: Pen, beat: number) {
  const { width, height } = pen.canvas;
  pen.save();
  pen.globalCompositeOperation = "lighter";
  for (const lamp of range(6)) {
    const way = Math.PI / 2 + 0.7 * Math.sin(beat * 0.9 + lamp * 1.1);
    const x = (width * (lamp + 0.5)) / 6;
    pen.fillStyle = ["#ff2d8a33", "#2dd0ff33", "#ffd02d33"][lamp % 3]!;
    const low = [way - 0.11, way + 0.11].map((turn) => around([x, 0], turn, [x + 2 * height, 0]));
    facet(pen, [[x, -0.05 * height], ...low]);
  }
  pen.restore();
}

export const muscles = changed({
  body: athlete,
  dance: ["up", "oneUp", "up", "otherUp"],
  dark: "rgba(20,24,40,0.25)",
  before: (pen, beat) =>
    fly(pen, beat, { signs: "💪", count: 9, to: "up", wide: 0.17, isAside: true }),
});

export const champion = changed({
  body: athlete,
  dance: ["hips", "up", "oneUp", "otherUp"],
  dark: "rgba(10,8,24,0.72)",
  behind: (pen, beat) => void flash(pen, beat),
  worn: (pen, beat) => stamp(pen, "🥇", [0, 2.7 - 9 * (1 - smooth(6, 6.8, beat))], 1.7),
  before: (pen, beat) => beside(pen, "🏆", 1.2 - 0.32 * smooth(6, 6.8, beat), beat),
});

export const belly = changed({
  body: glutton,
  dance: ["hips", "left", "hips", "right"],
  dark: "rgba(255,220,120,0.2)",
  before: (pen, beat) =>
    fly(pen, beat, { signs: "🍔 🍗 🍩 🍕 🧋", count: 10, to: "down", wide: 0.16, isAside: true }),
});

export const skeleton = changed({
  body: bones,
  dance: ["left", "right", "up", "right", "left", "front", "up", "hips"],
  dark: "rgba(14,6,34,0.82)",
  behind: disco,
  worn: (pen, beat) =>
    stamp(pen, "👑", [0, -2.75 - 0.25 * Math.abs(Math.sin(beat * Math.PI))], 1.7),
  before: (pen, beat) => beside(pen, "💀", 0.87, beat),
});

/** Golden fur around the face, a ring on the forehead and two long plumes. */
function beMonkey(pen: Pen, beat: number, back: number) {
  pen.translate(-back, 0);
  pen.lineCap = "round";
  for (const { x, y, size, start } of pieces(520, 15)) {
    // From one temple below the chin to the other.
    const way = Math.PI * (-0.12 + 1.24 * x);
    const far = 0.9 + 0.3 * y;
    const from: Dot = [far * Math.cos(way), -0.55 + 1.16 * far * Math.sin(way)];
    const long = 0.36 * size * (0.35 + 0.65 * Math.abs(Math.cos(way)));
    const out: Dot = [long * Math.cos(way), long * (Math.sin(way) + 0.25)];
    const fur = ["#6d3f14", "#a8661f", "#d9983a", "#f3c568"][Math.floor(start * 4)];
    line(pen, [from, plus(from, out)], 0.022, fur);
  }
  const sway = 0.25 * Math.sin(beat * Math.PI * 0.5);
  for (const side of [-1, 1]) {
    const plume = dots`${0.14 * side} -1.72, ${0.5 * side} -2.8, ${1.7 * side} -3.3`;
    const tip: Dot = [2.6 * side + sway, -2.5 + 0.3 * sway];
    rod(pen, ["#7d0f12", "#d8342a", "#ffd257"], 0.2, [...plume, tip]);
  }
  const ring = dots`-1.02 -1.5, 0 -1.68, 1.02 -1.5`;
  rod(pen, ["#7a4a08", "#e9ac2c", "#fff0b0"], 0.24, ring);
  stamp(pen, "🔥", [0, -1.85], 0.55);
}

/** Something round and bent that shines: its rim, its colour and its light lie on one another. */
function rod(pen: Pen, colours: readonly string[], wide: number, dots: readonly Dot[]) {
  for (const [at, colour] of colours.entries()) line(pen, dots, wide * [1, 0.7, 0.22][at]!, colour);
}

/** The king of the monkeys in black armour, among sparks. */
export const monkeyKing = changed({
  body: warrior,
  dance: ["left", "front", "right", "hips"],
  dark: "rgba(18,8,6,0.66)",
  worn: beMonkey,
  behind(pen, beat) {
    const { width, height } = pen.canvas;
    for (const { x, size, start } of pieces(60, 9)) {
      const way = (beat * 0.14 + start) % 1;
      const at: Dot = [(x + Math.sin(way * 5 + start * 9) * 0.04) * width, (1 - way) * height];
      glare(pen, at, width * 0.025 * size, 1 - way, "255,150,50");
    }
  },
});
