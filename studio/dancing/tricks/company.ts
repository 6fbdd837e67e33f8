import type { Canvas } from "@napi-rs/canvas";
import { sides } from "../../figures/body";
import { calm } from "../../figures/face";
import { buildOf, createActor } from "../../figures/person";
import { readBrief } from "../../picture/brief";
import { moodOf } from "../../picture/mood";
import { white } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import { blank, type Dot, disc, halo, meanOf, oval, type Pen, spot } from "../../renderer/paint";
import { render } from "../../renderer/render";
import { placed, turned } from "../../renderer/space";
import { upright } from "../faces";
import { SOLES } from "../framing";
import { movements } from "../movements";
import { lay, type Scene } from "../scene";
import { fly, glare, puff, stamp } from "./pieces";
import type { Trick } from "./trick";

const underOf = ({ reach }: Scene): Dot => {
  const { left, right, foot } = reach();
  return [(left + right) / 2, foot];
};

/** Where each of them stands, in widths of a figure; how far back, and when it comes. */
const places = [
  [-0.36, 2, 4.6],
  [0.36, 2, 5.2],
  [-0.74, 1, 3],
  [0.74, 1, 3.8],
] as const;

/** One after the other steps out of a cloud: always the same person. */
export const clones: Trick = (scene) => {
  const { width, head } = scene;
  const { left, right, top, foot } = scene.reach();
  const under = underOf(scene);
  const wide = right - left;
  // Three stand side by side, and two look out between them.
  const small = Math.min(0.82, (0.98 * width) / (2.1 * wide));
  const higher = Math.min(2.3 * head.unit, 0.75 * (foot - head.at(0, 0.8)[1])) * small;
  return (pen, beat) => {
    const room = smooth(1.4, 2.8, beat) * smooth(11.6, 10.6, beat);
    scene.clear(pen, beat);
    const mouth = { open: 0, wide: 0.5 };
    const centre = (width / 2 - under[0]) * room;
    const others = scene.figure(beat + 1, { mouth }, scene.sides());
    for (const [index, [place, row, from]] of places.entries()) {
      const size = small * (1 - 0.1 * row);
      const tall = size * (1 + 0.03 * Math.abs(Math.sin((beat + index / 2) * Math.PI)));
      const by: Dot = [centre + place * wide * small, (1 - row) * higher];
      const here = smooth(from, from + 0.2, beat) * smooth(10.3, 10, beat - 0.1 * index);
      lay(pen, others, under, { size, tall, by, alpha: here, isMirrored: index % 2 === 0 });
      const middle: Dot = [under[0] + by[0], foot + by[1] - 0.6 * (foot - top) * size];
      const cloud: Dot = [0.9 * size * wide, 0.8 * size * (foot - top)];
      puff(pen, middle, cloud, (beat - from + 0.15) / 2.2, index + 2);
      puff(pen, middle, cloud, (beat - 9.85 - 0.1 * index) / 2, index + 5);
    }
    const figure = scene.figure(beat, { mouth }, room > 0 ? scene.sides() : undefined);
    lay(pen, figure, under, { size: 1 + (small - 1) * room, by: [centre, 0] });
  };
};

/** Someone boxes against themselves, until they are friends. */
export const duel: Trick = (scene) => {
  const { width, height, head } = scene;
  const { left, right, foot } = scene.reach();
  const under = underOf(scene);
  const small = Math.min(0.8, (0.62 * width) / (right - left));
  const cheek = (head.at(0, -0.3)[1] - foot) * small + foot;
  return (pen, beat) => {
    const met = smooth(0.6, 2, beat),
      peace = smooth(8.8, 9.6, beat);
    const blows = [strike(beat), strike(beat + 1)] as const;
    const shake = 0.012 * width * Math.sin(beat * 50) * Math.max(...blows);
    scene.clear(pen, beat);
    pen.save();
    pen.translate(shake, shake / 2);
    for (const [index, side] of [-1, 1].entries()) {
      const [lunge, hit] = [blows[index]!, blows[1 - index]!];
      const mouth = { open: 0.8 * hit + 0.2 * peace, wide: peace - 0.6 * hit };
      const mien = { mouth, eyes: [0.9 * hit, 0.9 * hit] as const };
      const figure = scene.figure(beat + index, mien, met > 0 ? scene.sides() : undefined);
      // The second one comes in from the right.
      const apart = 0.25 + 0.06 * hit - 0.05 * lunge - 0.03 * peace + (index ? 1.1 * (1 - met) : 0);
      const home = width / 2 - under[0] + side * apart * width;
      const turn = side * (0.12 * hit - 0.07 * lunge - 0.05 * peace) * met;
      const by: Dot = [index ? home : home * met, 0];
      lay(pen, figure, under, { size: 1 + (small - 1) * met, by, turn, isMirrored: index > 0 });
    }
    box(pen, beat, blows, cheek, head.unit * small);
    makePeace(pen, beat, Math.min(0.9 * height, cheek + 2.4 * head.unit * small));
    pen.restore();
  };
};

/** How far a fist is out: on every second beat, while they fight. */
function strike(beat: number): number {
  const at = beat % 2;
  return beat > 2.6 && beat < 9 ? smooth(0.55, 0.95, at) * smooth(1.35, 1.05, at) : 0;
}

function box(pen: Pen, beat: number, blows: readonly number[], cheek: number, unit: number) {
  const { width } = pen.canvas;
  const away = 0.4 * (1 - smooth(1.8, 2.6, beat)) + smooth(8.8, 9.6, beat);
  for (const [index, side] of [-1, 1].entries()) {
    const out = blows[index]!;
    const glove: Dot = [
      width * (0.5 + side * (0.2 - 0.34 * out + away)),
      cheek + 2.6 * unit * (1 - out),
    ];
    stamp(pen, "🥊", glove, 2.1 * unit, { turn: (-side * Math.PI) / 2, isMirrored: side < 0 });
    const burst = unit * (1.8 + 1.3 * out);
    stamp(pen, "💥", [width * (0.5 - side * 0.2), cheek], burst, {
      alpha: 2 * out - 0.8,
      turn: beat,
    });
  }
}

/** Two fists meet, and a heart rises. */
function makePeace(pen: Pen, beat: number, low: number) {
  const { width, height } = pen.canvas;
  const peace = smooth(8.8, 9.6, beat);
  const fist = 0.13 + 0.3 * (1 - peace);
  stamp(pen, "🤜", [width * (0.5 - fist), low], 0.27 * width, { alpha: peace });
  stamp(pen, "🤛", [width * (0.5 + fist), low], 0.27 * width, { alpha: peace });
  const spark = smooth(9.5, 9.7, beat) * smooth(11, 9.8, beat);
  glare(pen, [width / 2, low], 0.3 * width, spark, "255,220,120");
  const heart: Dot = [width / 2, low - 0.16 * width - 0.03 * height * (beat - 9.6)];
  stamp(pen, "❤", heart, 0.2 * width * smooth(9.6, 10.2, beat));
}

/** The side of the picture of such a child. */
const CHILD = 360;

/** The face of someone on a small yellow ball. */
function childOf(scene: Scene) {
  const pen = blank(CHILD, CHILD);
  pen.scale(CHILD, CHILD);
  pen.fillStyle = "#e8760c";
  for (const side of [0.35, 0.65]) oval(pen, side, 0.94, 0.1, 0.055);
  const skin = ["#ffe45c", "#ffc51c", "#f08a10"].map((colour, at) => [at / 2, colour] as const);
  pen.fillStyle = halo(pen, [0.4, 0.32], 0, 0.62, ...skin);
  disc(pen, 0.5, 0.5, 0.43);
  pen.globalCompositeOperation = "multiply";
  pen.drawImage(faceOf(scene), 0, 0, 1, 1);
  pen.globalCompositeOperation = "source-over";
  spot(pen, 0.35, 0.17, 0.16, 0.12, white, 0.7);
  return pen.canvas;
}

/** Its skin is as light as the ball, so that only what is darker will show on it. */
function faceOf({ photo, head }: Scene) {
  const cheeks = [-0.45, 0.45].map((aside) => {
    const [x, y] = head.at(aside, -0.4);
    return Math.max(...meanOf(photo, x - 3, y - 3, 6, 6));
  });
  const pen = blank(CHILD, CHILD);
  const scale = (0.32 * CHILD) / head.unit;
  pen.translate(CHILD / 2, 0.53 * CHILD);
  pen.scale(scale, scale);
  pen.rotate(-head.lean);
  const [x, y] = head.at(0, -0.42);
  const light = Math.min(2.6, 1.02 / Math.sqrt(Math.max(...cheeks)));
  pen.filter = `saturate(0.45) brightness(${light}) contrast(1.2)`;
  pen.drawImage(photo, -x, -y);
  pen.filter = "none";
  pen.resetTransform();
  pen.globalCompositeOperation = "destination-in";
  const middle: Dot = [CHILD / 2, CHILD / 2];
  pen.fillStyle = halo(pen, middle, 0.24 * CHILD, 0.37 * CHILD, [0, "#000"], [1, "#0000"]);
  pen.fillRect(0, 0, CHILD, CHILD);
  return pen.canvas;
}

/** Where each child hops, how large it is, and when it comes. */
const family = [
  [0.77, 0.42, 1.6],
  [0.2, 0.34, 3.6],
  [0.5, 0.28, 5],
] as const;

/** Small yellow ones hop in, who have their parent's face. */
export const emoji: Trick = (scene) => {
  const { width, height, span } = scene;
  const child = childOf(scene);
  return (pen, beat) => {
    const joy = smooth(2.4, 3.2, beat);
    const look = joy * Math.sin(beat * 0.8);
    const bearing = { ...upright, lean: 0.05 * look, turn: 0.08 * look, nod: 0.05 * joy };
    const mouth = { open: 0.45 * joy, wide: 0.9 * joy };
    pen.drawImage(scene.alive(beat, { mouth, bearing }), 0, 0);
    fly(pen, beat, { signs: "❤", count: 9, to: "up", wide: 0.1, alpha: joy, isAside: true });
    for (const [index, [x, part, from]] of family.entries()) {
      const away = (x < 0.5 ? -0.7 : 0.7) * (1 - smooth(from, from + 2, beat));
      const hop = Math.abs(Math.sin(beat * Math.PI + index));
      const size = (span * part * smooth(from, from + 0.3, beat)) / CHILD;
      const press = 1 - 0.07 * (1 - hop) ** 3;
      pen.save();
      pen.translate(width * (x + away), height * (0.985 - 0.09 * hop));
      pen.rotate(0.12 * Math.sin(beat * Math.PI + index));
      pen.scale(size / press, size * press);
      pen.drawImage(child, -CHILD / 2, -CHILD);
      pen.restore();
    }
  };
};

/** People come from both sides, and fall in love with whoever is on the photo. */
const admired =
  (...words: readonly [string, string]): Trick =>
  (scene) => {
    const { width, height, head } = scene;
    const under = underOf(scene);
    const small = Math.min(0.8, (0.13 * width) / head.unit);
    const lovers = words.map((text, index) => loverAs(text, index, scene, small));
    const [middle] = head.at(0, 0);
    const centre = width / 2 - under[0] - (middle - under[0]) * small;
    return (pen, beat) => {
      const love = smooth(3, 5, beat),
        room = smooth(1, 2.6, beat);
      scene.clear(pen, beat);
      spot(pen, width / 2, height / 2, width, height, [1, 0.35, 0.6], 0.5 * love);
      const mien = { mouth: { open: 0.2 * love, wide: love }, eyes: [0, 0] as const };
      const figure = scene.figure(beat, mien, room > 0 ? scene.sides() : undefined);
      lay(pen, figure, under, { size: 1 + (small - 1) * room, by: [centre * room, 0] });
      for (const lover of lovers) lover(pen, beat);
      fly(pen, beat, { signs: "❤ 💖", count: 18, to: "up", wide: 0.1, alpha: love, isAside: true });
    };
  };

/** Hands that hold a present out. */
const GIVING = sides`0.1 0.45 0.8`;

/** One dances in from the left, the other from the right, a little before and below the one in the middle. */
function loverAs(text: string, index: number, { width, height, head, reach }: Scene, main: number) {
  const side = index ? 1 : -1;
  const brief = readBrief("棚拍", 4 + index);
  const { subject } = readBrief(text, 4 + index);
  if (subject.kind !== "person") throw new Error(`nobody can love as ${text}`);
  // Beside faces of photos heads are shown larger than on other pictures.
  const person = { ...subject.person, head: 1.3 };
  const actor = createActor(person, 130, false);
  const expression = { ...calm, smile: 0.7, open: 0.33 };
  const place = turned(-0.4 * side, 0, 0, SOLES / buildOf(person).soleY);
  const { foot } = reach();
  const zoom = main * head.unit;
  const y = (head.at(0, -0.2)[1] - foot) * main + foot + 0.6 * zoom;
  const camera = { zoom, x: width / 2, y, distance: 40 };
  const { light } = moodOf(brief);
  const { beats, pose } = movements.sway;
  const drawn = new Map<number, Canvas>();
  return (pen: Pen, beat: number) => {
    const step = Math.floor((beat % beats) * 12);
    const stance = { ...pose(step / 12), hands: GIVING };
    const figure =
      drawn.get(step) ??
      render(width, height, camera, light, placed(actor.pose(stance, expression).parts, place));
    drawn.set(step, figure);
    const away = 0.8 * (1 - smooth(2 + index, 3.4 + index, beat));
    const x = side * (0.335 + away) * width;
    pen.drawImage(figure, x, 0);
    stamp(
      pen,
      index ? "💐" : "🎁",
      [width / 2 + x - 1.8 * side * zoom, y + 2.3 * zoom],
      1.5 * zoom,
    );
  };
}

export const boyfriends = admired("少年 T恤 白色", "霸总 西装 黑色");
export const girlfriends = admired("女生 长发 毛衣 蓝色", "女生 马尾 卫衣 绿色");
