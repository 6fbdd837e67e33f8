import { createCanvas } from "@napi-rs/canvas";
import { moodOf } from "../picture/mood";
import { lantern } from "../places/buildings";
import { css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { blank, disc, fall, flow, oval, spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { facet, write } from "../renderer/shapes";
import type { Layout } from "./collage";
import { drawFan } from "./emblemFan";
import {
  around,
  backdrop,
  behind,
  circle,
  cloudRim,
  cream,
  flower,
  gold,
  ink,
  paper,
  plate,
  raised,
  red,
  type Sheet,
  seal,
  shining,
  tassel,
  writeSign,
} from "./emblemMaking";

/** Ways to show a family's name. */
const designs = {
  /** Gold on lacquer, with curled clouds around the rim. */
  medallion(sheet) {
    const { pen, x, y, size, random } = sheet;
    const deep = tone(0.24, 0.08, random.pick([25, 255, 165, 300, 60]));
    behind(sheet, deep, 0.4);
    spot(pen, x, y, size * 1.9, size * 1.9, gold, 0.45);
    const lacquer = [mix(deep, gold, 0.12), scale(deep, 0.5)];
    plate(sheet, lacquer, shining(sheet, size), dots`1 0.035, 0.9 0.012`);
    cloudRim(sheet);
    raised(sheet, () => writeSign(sheet, size * 1.25, shining(sheet, size * 0.6)));
  },

  /** A great brush on rice paper, a red sun and a seal. */
  brush(sheet) {
    const { pen, width, height, x, y, size, random, scene } = sheet;
    paper(sheet);
    disc(pen, x + size * random.pick([-0.55, 0.55]), y - size * 0.62, size * 0.52, css(red, 0.88));
    pen.globalCompositeOperation = "multiply";
    pen.globalAlpha = 0.75;
    const hills = backdrop({ ...sheet, scene: `${scene} 水墨`, height: Math.round(height / 2) });
    pen.drawImage(hills, 0, height * 0.56, width, height * 0.44);
    pen.globalCompositeOperation = "source-over";
    pen.globalAlpha = 1;
    pen.fillStyle = fall(pen, height * 0.55, height * 0.7, cream, css(cream, 0));
    pen.fillRect(0, height * 0.55, width, height * 0.15);
    writeSign(sheet, size * 1.9, css(ink, 0.96));
    pen.fillStyle = css(ink, 0.85);
    for (const _ of range(26)) {
      const far = size * random.between(0.7, 1.3),
        angle = random.between(0, 6.3);
      const drop = size * random.next() ** 4 * 0.06;
      disc(pen, x + Math.cos(angle) * far, y + Math.sin(angle) * far, drop);
    }
    seal(sheet, x + size * 0.92, y + size * 0.95, size * 0.15, "印");
  },

  /** Blue painting on white porcelain. */
  porcelain(sheet) {
    const { pen, size } = sheet;
    const blue = tone(0.42, 0.14, 262);
    behind(sheet, tone(0.5, 0.06, 250), 0.35, 0.012);
    const glaze = [white, tone(0.97, 0.012, 240), tone(0.8, 0.03, 250)];
    const rings = dots`0.95 0.03, 0.9 0.01, 0.67 0.014, 0.63 0.006`;
    plate({ ...sheet, size: size * 1.08 }, glaze, css(blue, 0.9), rings);
    pen.fillStyle = css(blue, 0.8);
    around(sheet, 12, 0.845, () => flower(sheet, 5, 0.05));
    writeSign(sheet, size * 1.02, css(blue));
  },

  /** Carved jade on a red cord. */
  jade(sheet) {
    const { pen, x, y, size } = sheet;
    const green = tone(0.74, 0.09, 160);
    behind(sheet, tone(0.25, 0.05, 170), 0.45, 0.01);
    pen.strokeStyle = css(red);
    tassel(sheet, y + size);
    pen.lineWidth = size * 0.045;
    pen.stroke(flow(dots`${x} -10, ${x} ${y - size}`));
    const stone = [mix(green, white, 0.65), green, scale(green, 0.45)];
    plate(sheet, stone, css(scale(green, 0.55), 0.8), dots`0.93 0.035, 0.78 0.035`);
    pen.save();
    pen.shadowColor = css(white, 0.8);
    pen.shadowOffsetY = pen.shadowOffsetX = size * 0.012;
    writeSign(sheet, size * 1.15, css(scale(green, 0.3)));
    pen.restore();
  },

  /** A red lantern in the night. */
  lantern(sheet) {
    const { pen, x, y, size } = sheet;
    behind(sheet, tone(0.2, 0.07, 290), 0.3, 0.008);
    pen.strokeStyle = css(gold);
    tassel(sheet, y + size * 0.95);
    lantern({ pen, mood: moodOf({ mood: "night", side: 1 }) }, x, y, size * 1.1);
    raised(sheet, () => writeSign(sheet, size * 1.15, shining(sheet, size * 0.6)));
  },

  /** Cut from red paper, with flowers all around. */
  papercut(sheet) {
    const { pen, x, y, size, random } = sheet;
    const hole = tone(0.94, 0.035, 75);
    paper(sheet, hole);
    raised(sheet, () => {
      pen.fillStyle = css(red);
      const edge = range(240).map((step) => {
        const angle = (step / 120) * Math.PI,
          far = size * (1.14 + 0.07 * Math.abs(Math.sin(angle * 8)));
        return [x + Math.cos(angle) * far, y + Math.sin(angle) * far] as const;
      });
      facet(pen, edge);
    });
    pen.fillStyle = css(hole);
    around(sheet, random.pick([8, 10, 12]), 0.94, () => flower(sheet, 6, 0.055));
    around(sheet, 40, 0.76, () => oval(pen, 0, 0, size * 0.05, size * 0.014));
    disc(pen, x, y, size * 0.66);
    writeSign(sheet, size * 1.05, css(red), "serif");
  },

  /** A folding fan with a landscape. */
  fan: drawFan,

  /** Tubes of light on a wall at night. */
  neon(sheet) {
    const { pen, size, random } = sheet;
    behind(sheet, tone(0.14, 0.05, 285), 0.5, 0.01);
    const hue = random.pick([350, 200, 320, 150]);
    const glow = tone(0.75, 0.19, hue),
      other = tone(0.82, 0.14, hue + 150);
    for (const [far, colour] of [[1.02, other] as const, [0.94, glow] as const])
      for (const [thick, alpha] of dots`0.14 0.16, 0.07 0.35, 0.026 1`) {
        pen.strokeStyle = css(thick < 0.03 ? mix(colour, white, 0.65) : colour, alpha);
        pen.lineWidth = size * thick;
        circle(sheet, size * far);
        pen.stroke();
      }
    pen.save();
    pen.shadowColor = css(glow);
    pen.shadowBlur = size * 0.3;
    for (const _ of range(3)) writeSign(sheet, size * 1.2, css(glow));
    pen.restore();
    writeSign(sheet, size * 1.195, css(mix(glow, white, 0.72)));
  },

  /** A landscape seen through the sign. */
  vista(sheet) {
    const { pen, width, height, x, y, size } = sheet;
    paper(sheet);
    const cut = blank(width, height);
    writeSign({ ...sheet, pen: cut }, size * 2.3, "#000");
    cut.globalCompositeOperation = "source-in";
    cut.filter = "saturate(1.7) contrast(1.5) brightness(0.52)";
    cut.drawImage(backdrop(sheet), 0, 0);
    raised(sheet, () => pen.drawImage(cut.canvas, 0, 0));
    write(sheet, "源远流长", x, y + size * 1.41, {
      size: size * 0.13,
      face: "serif",
      weight: 400,
      spacing: 0.7,
      colour: css(ink, 0.8),
      align: "center",
    });
    seal(sheet, x, y - size * 1.42, size * 0.13, "姓");
  },

  /** A small friend who holds up the name. */
  friend(sheet) {
    const { pen, width, x, height, size } = sheet;
    pen.drawImage(backdrop(sheet), 0, 0);
    const y = height * 0.8,
      half = size * 0.56,
      held = { ...sheet, y };
    raised(sheet, () => {
      pen.fillStyle = css(red);
      const far = half * 1.3;
      facet(pen, dots`${x} ${y - far}, ${x + far} ${y}, ${x} ${y + far}, ${x - far} ${y}`);
    });
    pen.strokeStyle = shining(held, half);
    pen.lineWidth = width * 0.009;
    pen.stroke();
    writeSign(held, half * 1.15, shining(held, half * 0.6));
  },
} satisfies Record<string, (sheet: Sheet) => void>;

/** Which words ask for which make; without any it is a medallion. */
const asking: Partial<Record<keyof typeof designs, RegExp>> = {
  brush: /水墨|泼墨|书法/,
  porcelain: /青花/,
  jade: /玉/,
  lantern: /灯笼/,
  papercut: /剪纸|窗花/,
  fan: /折扇/,
  neon: /霓虹/,
  vista: /字中/,
  friend: /萌|宝宝/,
};
const makes = Object.keys(designs) as (keyof typeof designs)[];

/** A family's name as a picture for a profile; the words choose its make and what lies behind it. */
export const drawEmblem: Layout = ({ text, seed, width, height, title = "" }) => {
  const canvas = createCanvas(width, height);
  const design = makes.find((make) => asking[make]?.test(text)) ?? "medallion";
  designs[design]({
    pen: canvas.getContext("2d"),
    width,
    height,
    x: width / 2,
    y: height / 2,
    size: Math.min(width, height) * 0.4,
    sign: [...title][0] ?? "福",
    scene: design === "friend" ? text : `${text} 风景`,
    seed,
    random: createRandom(seed),
  });
  return canvas;
};
