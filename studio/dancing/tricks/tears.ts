import { dots, range, smooth } from "../../renderer/curves";
import { copyOf, type Dot, fall, flow, type Pen } from "../../renderer/paint";
import { nodding } from "../faces";
import type { Head } from "../head";
import { pieces, stamp } from "./pieces";
import type { Trick } from "./trick";

/** Tears run down the cheeks, then spring from the eyes, and become a river. */
export const tears: Trick = (scene) => {
  const { height, head } = scene;
  const lids = lidsOf(head);
  const highest = Math.max(0.56 * height, Math.min(0.8 * height, head.at(0, 1.1)[1]));
  return (pen, beat) => {
    const cry = smooth(0.4, 2, beat),
      sob = Math.sin(beat * Math.PI * 2);
    const bearing = nodding(beat, 0.6);
    const mouth = { open: cry * (0.5 + 0.16 * sob), wide: 0.9 * cry };
    const eyes = [0.62 * cry, 0.62 * cry] as const;
    pen.drawImage(scene.alive(beat, { mouth, eyes, bearing }), 0, 0);
    scene.wear(pen, bearing, () => {
      for (const [side, lid] of lids.entries()) {
        run(pen, head, lid, side ? 1 : -1, beat - 0.8 - 0.3 * side);
        spring(pen, head, lid, side ? 1 : -1, beat);
      }
    });
    const level = height + (highest - height) * smooth(3, 10, beat);
    if (level < height) flood(pen, level, beat);
  };
};

/** Where tears leave the eyes: the middle of their lower lids. */
const lidsOf = ({ marks, eyes, unit }: Head): Dot[] =>
  eyes.map(([x, y], side) => marks?.eyes[side]?.[1][4] ?? [x, y + 0.16 * unit]);

/** A wet way down the cheek, in which drops run. */
function run(pen: Pen, { at, unit }: Head, lid: Dot, side: number, age: number) {
  if (age <= 0) return;
  const [zeroX, zeroY] = at(0, 0);
  const way = dots`0 0, 0.04 0.35, 0.13 0.8, 0.1 1.25, 0.04 1.6`.map(([aside, below]): Dot => {
    const [x, y] = at(aside * side, below);
    return [lid[0] + x - zeroX, lid[1] + y - zeroY];
  });
  const path = flow(way);
  pen.save();
  pen.lineCap = "round";
  pen.setLineDash([unit * 1.7 * smooth(0, 1.4, age), unit * 9]);
  const line = (wide: number, colour: string, by = 0) => {
    pen.save();
    pen.translate(by * unit, 0);
    pen.lineWidth = wide * unit;
    pen.strokeStyle = colour;
    pen.stroke(path);
    pen.restore();
  };
  pen.filter = `blur(${0.012 * unit}px)`;
  line(0.17, "rgba(50,95,140,0.32)", 0.015);
  line(0.14, "rgba(205,236,255,0.45)");
  line(0.025, "rgba(255,255,255,0.75)", -0.035);
  pen.restore();
  for (const drop of range(4)) {
    const far = (age * 0.55 + drop / 4) % 1;
    const from = way[Math.floor(far * 4)]!,
      to = way[Math.floor(far * 4) + 1]!;
    const part = (far * 4) % 1;
    const dot: Dot = [from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part];
    if (age * 1.2 > far) stamp(pen, "💧", dot, 0.3 * unit * (0.6 + 0.4 * far), { alpha: 0.85 });
  }
}

const drops = pieces(16, 11);

/** Drops that fly out of the corner of an eye in a bow. */
function spring(pen: Pen, { unit }: Head, [x, y]: Dot, side: number, beat: number) {
  const strong = smooth(3, 5, beat);
  for (const { start, size, x: aside, y: up } of drops) {
    const age = (beat * 0.55 + start) % 1;
    const out = (1 + 1.3 * aside) * age * 2,
      rise = (1.3 + 0.8 * up) * age * 2.1 - 4.4 * age * age;
    const at: Dot = [x + side * unit * (0.12 + out), y - unit * rise];
    const turn = side * (0.9 - 2.2 * age);
    const alpha = strong * smooth(1, 0.85, age);
    stamp(pen, "💧", at, 0.42 * unit * size * smooth(0, 0.2, age), { alpha, turn: -turn });
  }
}

/** Water up to a height, through which all behind it is seen bent. */
function flood(pen: Pen, level: number, beat: number) {
  const { width, height } = pen.canvas;
  const before = copyOf(pen.canvas);
  pen.save();
  pen.clip(waterOf(pen, level, beat, 0));
  const strip = Math.ceil(height / 160);
  for (let y = Math.floor(level - 0.03 * height); y < height; y += strip) {
    const bent = 0.012 * width * Math.sin(y * (60 / height) + beat * 3) - 0.02 * width;
    pen.drawImage(before, 0, y, width, strip, bent, y, 1.04 * width, strip);
  }
  pen.fillStyle = fall(pen, level, height, "rgba(120,205,245,0.42)", "rgba(16,84,160,0.86)");
  pen.fillRect(0, 0, width, height);
  pen.restore();
  pen.strokeStyle = "rgba(240,252,255,0.8)";
  pen.lineWidth = 0.005 * height;
  pen.stroke(waterOf(pen, level, beat, 0));
  const swims = width * (-0.2 + 0.11 * (beat - 3.5));
  const low = level - 0.012 * height + Math.sin(beat * 1.7 + 2) * 0.008 * height - 0.045 * width;
  const tilt = 0.06 * Math.sin(beat * 2);
  stamp(pen, "🦆", [swims, low], 0.22 * width, { turn: tilt, isMirrored: true });
  pen.fillStyle = fall(pen, level, height, "rgba(70,160,225,0.5)", "rgba(10,60,130,0.3)");
  pen.fill(waterOf(pen, level, beat, 2));
}

/** All that is below the waves; those in front go their own way. */
function waterOf({ canvas: { width, height } }: Pen, level: number, beat: number, near: number) {
  const crest = range(27).map((step): Dot => {
    const x = ((step - 1) / 24) * width;
    const swell = Math.sin(x * (9 / width) + beat * 1.7 + near);
    const wave = swell + 0.5 * Math.sin(x * (21 / width) - beat * 2.3);
    return [x, level + (0.012 * near + 0.008 * wave) * height];
  });
  const water = flow(crest);
  water.lineTo(1.1 * width, 1.1 * height);
  water.lineTo(-0.1 * width, 1.1 * height);
  water.closePath();
  return water;
}
