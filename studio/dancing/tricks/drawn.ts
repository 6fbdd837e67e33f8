import { type Canvas, Path2D } from "@napi-rs/canvas";
import { applyLook, type Look, looks } from "../../drawings/looks";
import { between, distance } from "../../photos/joints";
import type { Marks } from "../../photos/marks";
import { withOpenCv } from "../../photos/openCv";
import { css, hex, mix, scale } from "../../renderer/colour";
import { middleOf, range, smooth, steps } from "../../renderer/curves";
import { copyOf, type Dot, disc, fall, halo, oval, type Pen, spot } from "../../renderer/paint";
import { luma, pixelsOf } from "../../renderer/pixels";
import { cartoon } from "../../retouching/hands";
import { nodding } from "../faces";
import { drawnCheekOf } from "../heads";
import type { Scene } from "../scene";
import { warp } from "../warp";
import { paintSkin, skinOf } from "./complexion";
import { meadow, sky } from "./meadow";
import { fly, glare, pieces } from "./pieces";
import type { Trick } from "./trick";

/** From this beat on the world usually becomes another one, around the face first. */
const CHANGE = 2.2;

/** Draws the photo as it is, and within a growing circle what becomes of it. */
export function become(pen: Pen, scene: Scene, beat: number, draw: () => void) {
  const { width, height } = pen.canvas;
  const [x, y] = scene.head.at(0, -0.6);
  const part = smooth(CHANGE, CHANGE + 1.8, beat) ** 1.6;
  const reach = 1.25 * Math.hypot(width, height) * part;
  if (part < 1) pen.drawImage(scene.alive(beat), 0, 0);
  if (part === 0) return;
  pen.save();
  if (part < 1) {
    pen.beginPath();
    pen.arc(x, y, reach, 0, 7);
    pen.clip();
  }
  draw();
  pen.restore();
  if (part === 1) return;
  pen.save();
  pen.globalCompositeOperation = "lighter";
  pen.lineWidth = 0.035 * width;
  pen.strokeStyle = "rgba(255,244,200,0.8)";
  pen.filter = `blur(${0.012 * width}px)`;
  pen.beginPath();
  pen.arc(x, y, reach, 0, 7);
  pen.stroke();
  pen.restore();
  for (const { start, size } of pieces(16, 9)) {
    const way = start * 6.3;
    glare(
      pen,
      [x + reach * Math.cos(way), y + reach * Math.sin(way)],
      0.06 * width * size,
      1 - part,
    );
  }
}

/** Few flat colours within dark lines. */
const cel: Look = { tones: 5, grade: "saturate(1.2) brightness(1.05)", lines: "#2c1a20" };

/** Drawn as in films: even skin, large calm eyes, and hardly a nose. */
function animated(scene: Scene) {
  const { unit, marks } = scene.head;
  return (pen: Pen) => {
    const { canvas } = pen;
    const skin = marks && skinOf(scene, canvas);
    const bright = drawnCheekOf(scene);
    // Night and shade are bright on such drawings.
    const before = copyOf(canvas);
    pen.globalCompositeOperation = "screen";
    pen.globalAlpha = 0.4;
    pen.drawImage(before, 0, 0);
    pen.globalAlpha = 1;
    pen.globalCompositeOperation = "lighten";
    pen.fillStyle = "#2e2629";
    pen.fillRect(0, 0, canvas.width, canvas.height);
    pen.globalCompositeOperation = "source-over";
    smoothen(canvas, 0.13 * unit);
    cartoon(canvas);
    applyLook(canvas, cel, 1, { title: "" });
    if (!skin) return;
    paintSkin(pen, skin, bright, (here) => 0.84 + 0.16 * smooth(0.42, 0.5, here));
    const hasGlasses = wearsGlasses(scene);
    // Little is left of the old ones but spots.
    if (hasGlasses) coverEyes(pen, scene, css(bright));
    drawFace(pen, scene);
    if (hasGlasses) drawGlasses(pen, scene);
  };
}

/** Whether something dark goes across the nose between both eyes. */
function wearsGlasses({ photo, head: { at } }: Scene): boolean {
  const { width, data } = pixelsOf(photo);
  const lightAt = (aside: number, below: number) => {
    const [x, y] = at(aside, below);
    return luma(data[Math.round(y) * width + Math.round(x)] ?? 0);
  };
  const cheek = Math.max(lightAt(-0.45, -0.35), lightAt(0.45, -0.35));
  const darkest = steps(-0.12, 0.13, 0.06).map((aside) =>
    Math.min(...steps(-1.25, -0.75, 0.02).map((below) => lightAt(aside, below))),
  );
  return middleOf(darkest) < 0.33 * cheek;
}

function coverEyes(pen: Pen, { head: { eyes, unit, lean, marks } }: Scene, skin: string) {
  const [left, right] = marks?.sides ?? eyes;
  const [x] = between(left, right),
    [, y] = between(...eyes);
  pen.fillStyle = skin;
  pen.filter = `blur(${0.04 * unit}px)`;
  oval(pen, x, y, 0.46 * distance(left, right), 0.42 * unit, lean);
  pen.filter = "none";
}

/** Two round glasses, joined over the nose and held by the ears. */
function drawGlasses(pen: Pen, { head: { eyes, unit, marks } }: Scene) {
  const size = 0.42 * distance(...eyes);
  pen.strokeStyle = "#2b2024";
  pen.lineWidth = 0.06 * unit;
  pen.fillStyle = "rgba(255,255,255,0.16)";
  for (const [side, [x, y]] of eyes.entries()) {
    const out = side ? 1 : -1;
    pen.beginPath();
    pen.arc(x, y, size, 0, 7);
    pen.fill();
    pen.stroke();
    const ear = marks?.sides[side] ?? [x, y];
    pen.beginPath();
    pen.moveTo(x + out * size, y);
    if ((ear[0] - x) * out > size) pen.lineTo(ear[0], y);
    pen.stroke();
  }
  const [[left, one], [right, other]] = eyes;
  pen.beginPath();
  pen.moveTo(left + size, one);
  pen.lineTo(right - size, other);
  pen.stroke();
}

/** Even lips, and teeth where they are open. */
function drawMouth(pen: Pen, { lips, mouth: [above, below], heights }: Marks) {
  const fill = (colour: string, dots: readonly Dot[]) => {
    pen.fillStyle = colour;
    pen.beginPath();
    for (const dot of dots) pen.lineTo(...dot);
    pen.fill();
  };
  fill("rgba(200,92,84,0.75)", lips);
  const middle = above.length >> 1;
  const open = distance(above[middle]!, below[middle]!) / distance(heights[1]!, heights[3]!);
  fill(open > 0.03 ? "#fffaf4" : "#7a322f", [...above, ...below.toReversed()]);
}

/** A blush, a nose of one line, a soft mouth, brows and eyes. */
function drawFace(pen: Pen, { head: { eyes, unit, at, lean, marks } }: Scene) {
  if (!marks) return;
  for (const aside of [-0.6, 0.6])
    spot(pen, ...at(aside, -0.3), 0.3 * unit, 0.2 * unit, [0.9, 0.25, 0.2], 0.35);
  pen.lineCap = "round";
  pen.strokeStyle = "#8a4a3a";
  pen.lineWidth = 0.035 * unit;
  const [x, y] = marks.heights[2]!;
  pen.beginPath();
  pen.arc(x, y - 0.1 * unit, 0.1 * unit, lean + 0.3 * Math.PI, lean + 0.7 * Math.PI);
  pen.stroke();
  drawMouth(pen, marks);
  for (const [side, eye] of eyes.entries()) {
    const [upper] = marks.eyes[side]!;
    drawEye(pen, eye, 0.72 * distance(upper[0]!, upper.at(-1)!), lean);
  }
}

/** Takes away folds and reflections, and leaves the borders of forms. */
function smoothen(canvas: Canvas, size: number) {
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  withOpenCv((cv, keep) => {
    const colours = keep(cv.matFromImageData(image));
    const calm = keep(new cv.Mat());
    cv.medianBlur(colours, calm, 2 * Math.round(size / 2) + 1);
    image.data.set(calm.data);
  });
  pen.putImageData(image, 0, 0);
}

/** An eye as drawings have it, so far from its middle to its corners. */
function drawEye(pen: Pen, [x, y]: Dot, size: number, lean: number) {
  pen.save();
  pen.translate(x, y);
  pen.rotate(lean);
  pen.scale(size, size);
  const lid = new Path2D("M-1 0.12 C-0.7 -0.6 0.7 -0.6 1 0.12");
  const whole = new Path2D("M-1 0.12 C-0.7 -0.6 0.7 -0.6 1 0.12 C0.6 0.6 -0.6 0.6 -1 0.12 Z");
  pen.fillStyle = "#fbf6f0";
  pen.fill(whole);
  pen.save();
  pen.clip(whole);
  pen.fillStyle = fall(pen, -0.5, 0.6, "#2a1712", "#7a4a2c");
  oval(pen, 0, -0.04, 0.52, 0.6);
  pen.fillStyle = "#170c0b";
  oval(pen, 0, -0.04, 0.27, 0.34);
  pen.restore();
  pen.fillStyle = "#fff";
  disc(pen, 0.17, -0.2, 0.11);
  pen.lineCap = "round";
  pen.strokeStyle = "#1d1013";
  pen.lineWidth = 0.17;
  pen.stroke(lid);
  pen.stroke(new Path2D("M-0.95 -0.85 Q0 -1.25 0.95 -0.85"));
  pen.restore();
}

/** A drawn meadow under a high sky, in which petals fly. */
export const anime: Trick = (scene) => {
  const { width, height } = scene;
  const hills = meadow(width, height);
  const drawn = scene.repainted(animated(scene));
  return (pen, beat) =>
    become(pen, scene, beat, () => {
      sky(pen, beat);
      pen.drawImage(hills, -0.1 * width + 0.05 * width * Math.sin(beat * 0.3), 0);
      fly(pen, beat, { signs: "🌸 🌸 🍃", count: 30, to: "left", wide: 0.08 });
      const joy = smooth(4, 5, beat);
      pen.drawImage(
        drawn.figure(beat, { eyes: [0, 0], mouth: { open: 0.3 * joy, wide: 0.7 * joy } }),
        0,
        0,
      );
    });
};

/** Soft forms of few colours, with balls for eyes and for the nose; fingers left their marks. */
const knead = (scene: Scene, seed: number) => (pen: Pen) => {
  const { canvas } = pen;
  const { width, head } = scene;
  const { eyes, unit, marks } = head;
  const bright = drawnCheekOf(scene);
  const skin = marks && skinOf(scene, canvas);
  smoothen(canvas, 0.14 * unit);
  if (skin) paintSkin(pen, skin, bright, (light) => 0.72 + 0.36 * smooth(0.15, 0.75, light));
  if (marks) drawMouth(pen, marks);
  const wave = (at: number) => 0.005 * width * Math.sin((at / width) * 24 + seed * 2.1);
  warp(canvas, (x, y) => [wave(y), wave(x + 9)]);
  const red = mix(bright, [1, 0.3, 0.2], 0.3);
  if (marks) ballOf(pen, marks.nose, 0.24 * unit, css(red), css(scale(bright, 0.5)));
  for (const eye of eyes) ballOf(pen, eye, 0.36 * unit, "#ffffff", "#b9bcc6");
  applyLook(canvas, looks.clay, seed, { title: "" });
};

/** A ball that is lit from above on the left. */
function ballOf(pen: Pen, [x, y]: Dot, size: number, light: string, dark: string) {
  pen.save();
  pen.shadowColor = "rgba(40,16,8,0.55)";
  pen.shadowBlur = 0.4 * size;
  pen.shadowOffsetY = 0.15 * size;
  const lit: Dot = [x - 0.3 * size, y - 0.35 * size];
  pen.fillStyle = halo(pen, lit, 0.1 * size, 1.5 * size, [0, light], [1, dark]);
  disc(pen, x, y, size);
  pen.restore();
}

/** Kneaded anew for each picture, as films with clay figures are. */
export const clay: Trick = (scene) => {
  const kneaded = [1, 2, 3].map((seed) => scene.repainted(knead(scene, seed)));
  const { eyes, unit } = scene.head;
  return (pen, beat) => {
    // Such films have few pictures.
    const at = Math.floor(beat * 4) / 4;
    become(pen, scene, beat, () => {
      const silly = smooth(4, 4.5, at) * Math.sin(at * Math.PI * 0.75) ** 2;
      const mouth = { open: silly, wide: 0.9 * Math.sin(at * 2) };
      const bearing = nodding(at, 1.7);
      const now = kneaded[Math.floor(beat * 4) % kneaded.length]!;
      pen.drawImage(now.alive(at, { eyes: [0, 0], mouth, bearing }), 0, 0);
      const look = [0.13 * unit * Math.sin(at * 1.1), 0.1 * unit * Math.cos(at * 1.7)] as const;
      scene.wear(pen, bearing, () => {
        for (const [x, y] of eyes)
          ballOf(pen, [x + look[0], y + look[1]], 0.13 * unit, "#4a4650", "#0c0a10");
      });
    });
  };
};

/** Yellow skin, round eyes and flat colours within dark lines, under a blue sky. */
export const yellow: Trick = (scene) => {
  const { span, head } = scene;
  const { unit, eyes, marks } = head;
  const drawn = scene.repainted((pen) => {
    const skin = skinOf(scene, pen.canvas);
    smoothen(pen.canvas, 0.06 * unit);
    cartoon(pen.canvas);
    applyLook(pen.canvas, cel, 1, { title: "" });
    paintSkin(pen, skin, hex("#ffd21e"), (light) => 0.86 + 0.14 * smooth(0.3, 0.36, light));
    if (marks) drawLines(pen, marks, unit);
  });
  return (pen, beat) =>
    become(pen, scene, beat, () => {
      sky(pen, beat);
      const joy = 0.5 + 0.5 * Math.sin(beat * Math.PI);
      const bearing = nodding(beat, 1.2);
      const mien = { eyes: [0, 0] as const, mouth: { open: 0.6 * joy, wide: 0.7 }, bearing };
      const figure = drawn.figure(beat, mien);
      pen.save();
      pen.shadowColor = INK;
      pen.shadowBlur = 0.012 * span;
      // Nothing shines through a drawing.
      for (const _ of range(4)) pen.drawImage(figure, 0, 0);
      pen.restore();
      const blink = beat % 3 > 2.8 ? 0.12 : 1;
      const look = 0.12 * unit * Math.sin(beat * 0.9);
      scene.wear(pen, bearing, () => {
        for (const eye of eyes) round(pen, eye, 0.44 * unit, blink, look);
      });
      const alpha = smooth(5, 6, beat);
      fly(pen, beat, { signs: "🍩", count: 9, to: "down", wide: 0.17, alpha, isAside: true });
    });
};

const INK = "#2a1c10";

/** The jaw, the nose and the mouth, as a pen draws them. */
function drawLines(pen: Pen, marks: Marks, unit: number) {
  pen.strokeStyle = INK;
  pen.lineWidth = 0.035 * unit;
  pen.lineCap = "round";
  pen.beginPath();
  for (const dot of marks.jawline) pen.lineTo(...dot);
  pen.stroke();
  const [x, y] = marks.heights[2]!;
  pen.beginPath();
  pen.arc(x, y - 0.14 * unit, 0.17 * unit, 0, Math.PI);
  pen.stroke();
  drawMouth(pen, marks);
}

function round(pen: Pen, [x, y]: Dot, size: number, open: number, look: number) {
  pen.fillStyle = "#fff";
  pen.strokeStyle = INK;
  pen.lineWidth = 0.07 * size;
  pen.beginPath();
  pen.ellipse(x, y, size, size * open, 0, 0, 7);
  pen.fill();
  pen.stroke();
  pen.fillStyle = "#1a120c";
  oval(pen, x + look, y, 0.17 * size, 0.17 * size * open);
}
