import type { Canvas } from "@napi-rs/canvas";
import { applyLook, type Look } from "../../drawings/looks";
import { cartoon } from "../../photos/brushes";
import { dots, smooth } from "../../renderer/curves";
import { family } from "../../renderer/fonts";
import { apart, blank, type Dot, disc, oval, type Pen } from "../../renderer/paint";
import type { Head } from "../head";
import { become } from "./become";
import { stamp } from "./pieces";
import type { Trick } from "./trick";

/** A part of a page: when it comes, where it is, what it looks at and how near, and what is shouted. */
interface Panel {
  from: number;
  at: readonly [left: number, top: number, wide: number, high: number];
  look: Dot;
  /** In halves of a face. */
  wide: number;
  word: string;
}

/** Strong colours in a few steps, on paper that is no longer white. */
const inks: Look = {
  tones: 9,
  grade: "saturate(1.3) contrast(1.05) brightness(1.25)",
  light: ["multiply", 0.35, "#fff0b8", "#ffe0a0"],
  lines: "#17110d",
};

/** Fine dots of ink, as large in each panel. */
export function dot(pen: Pen) {
  const { width, height } = pen.canvas;
  const size = Math.max(5, Math.round(Math.min(width, height) / 110));
  const tile = blank(size, size);
  tile.fillStyle = "rgba(150,40,20,0.3)";
  for (const [x, y] of dots`0.5 0.5, 0 0, 1 0, 0 1, 1 1`)
    disc(tile, x * size, y * size, 0.2 * size);
  pen.globalCompositeOperation = "multiply";
  pen.fillStyle = pen.createPattern(tile.canvas, "repeat")!;
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "source-over";
}

/** The eyes alone: in a few steps of colour nothing but a dark spot would be left of them. */
function eyesOf(photo: Canvas, { eyes, unit, lean }: Head): Canvas {
  const pen = blank(photo.width, photo.height);
  pen.filter = `blur(${0.05 * unit}px)`;
  for (const [x, y] of eyes) oval(pen, x, y, 0.3 * unit, 0.17 * unit, lean);
  pen.globalCompositeOperation = "source-in";
  pen.filter = "saturate(1.3) contrast(1.3) brightness(1.2)";
  pen.drawImage(photo, 0, 0);
  return pen.canvas;
}

/** A page of an old comic: one panel after the other slams in. */
export const comic: Trick = (scene) => {
  const { head } = scene;
  const printed = scene.repainted((pen) => {
    const eyes = eyesOf(pen.canvas, head);
    cartoon(pen.canvas);
    applyLook(pen.canvas, inks, 1, { title: "" });
    pen.drawImage(eyes, 0, 0);
  });
  const panels: Panel[] = [
    { from: 4, at: [0, 0, 1, 0.3], look: head.at(0, -0.95), wide: 3.1, word: "咦？" },
    { from: 5.5, at: [0, 0.3, 0.52, 0.7], look: head.at(0, -0.3), wide: 2.9, word: "哇！" },
    { from: 7, at: [0.52, 0.3, 0.48, 0.7], look: head.at(0, 0.6), wide: 5.6, word: "砰！" },
  ];
  return (pen, beat) =>
    become(pen, scene, beat, () => {
      const wow = smooth(5, 6, beat) * (0.6 + 0.4 * Math.sin(beat * Math.PI));
      const page = printed.alive(beat, { eyes: [0, 0], mouth: { open: 0.9 * wow, wide: -0.2 } });
      pen.drawImage(page, 0, 0);
      dot(pen);
      for (const panel of panels)
        if (beat > panel.from) slam(pen, page, panel, head.unit, beat - panel.from);
    });
};

function slam(pen: Pen, page: Canvas, { at, look, wide, word }: Panel, unit: number, age: number) {
  const { width, height } = page;
  const gap = 0.02 * width;
  const [left, top] = [at[0] * width + gap, at[1] * height + gap],
    [right, down] = [at[2] * width - 1.5 * gap, at[3] * height - 1.5 * gap];
  const size = Math.max(right / (wide * unit), right / width, down / height) * (1 + 0.02 * age);
  /** Where the page begins, so that the place is in the middle, as far as the page reaches. */
  const start = (place: number, room: number, all: number) =>
    Math.min(0, Math.max(room - all * size, room / 2 - place * size));
  const [x, y] = [start(look[0], right, width), start(look[1], down, height)];
  pen.save();
  pen.translate((1 - smooth(0, 0.35, age)) * width * (at[0] ? 1 : -1), 0);
  pen.fillStyle = "#f6ecd0";
  pen.fillRect(left - gap, top - gap, right + 2 * gap, down + 2 * gap);
  pen.save();
  pen.beginPath();
  pen.rect(left, top, right, down);
  pen.clip();
  pen.drawImage(page, left + x, top + y, width * size, height * size);
  dot(pen);
  pen.restore();
  pen.lineWidth = 0.4 * gap;
  pen.strokeStyle = "#17110d";
  pen.strokeRect(left, top, right, down);
  const loud = Math.min(right, down) * 0.3 * smooth(0.3, 0.7, age);
  shout(pen, word, [left + right * 0.8, top + down * (at[1] ? 0.14 : 0.3)], loud);
  pen.restore();
}

/** A word in a burst. */
function shout(pen: Pen, word: string, at: Dot, size: number) {
  if (size < 2) return;
  stamp(pen, "💥", at, 2.1 * size);
  apart(pen, [...at, 1, -0.14], () => {
    pen.textAlign = "center";
    pen.textBaseline = "middle";
    pen.font = `900 ${0.62 * size}px ${family("sans", word)}`;
    pen.lineWidth = 0.12 * size;
    pen.lineJoin = "round";
    pen.strokeStyle = "#17110d";
    pen.strokeText(word, 0, 0);
    pen.fillStyle = "#fff";
    pen.fillText(word, 0, 0);
  });
}
