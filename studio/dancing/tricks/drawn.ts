import { applyLook, looks } from "../../drawings/looks";
import { alphaOf, maskOf } from "../../photos/mask";
import { css, mix, scale } from "../../renderer/colour";
import { blank, copyOf, type Dot, disc, halo, meanOf, oval, type Pen } from "../../renderer/paint";
import { smooth } from "../../renderer/sculpt";
import { skinOn } from "../../retouching/faces";
import { cartoon } from "../../retouching/hands";
import { nodding } from "../faces";
import type { Scene } from "../scene";
import { lens, warp } from "../warp";
import { meadow, sky } from "./meadow";
import { fly, glare, pieces } from "./pieces";
import type { Trick } from "./trick";

/** From this beat on the world usually becomes another one, around the face first. */
const CHANGE = 2.2;

/** Draws the photo as it is, and within a growing circle what becomes of it. */
export function become(pen: Pen, scene: Scene, beat: number, draw: () => void, from = CHANGE) {
  const { width, height } = pen.canvas;
  const [x, y] = scene.head.at(0, -0.6);
  const part = smooth(from, from + 1.8, beat) ** 1.6;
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

/** Clean colours and lines, larger eyes that shine, and rosy cheeks. */
function animated({ head }: Scene) {
  const { eyes, unit, at } = head;
  return (pen: Pen) => {
    for (const eye of eyes) warp(pen.canvas, lens(eye, 0.62 * unit, 0.3));
    cartoon(pen.canvas);
    const before = copyOf(pen.canvas);
    pen.filter = "saturate(1.35) brightness(1.1) contrast(1.04)";
    pen.drawImage(before, 0, 0);
    pen.filter = "none";
    for (const side of [-1, 1]) {
      const [x, y] = at(0.62 * side, -0.36);
      pen.fillStyle = halo(
        pen,
        [x, y],
        0,
        0.3 * unit,
        [0, "rgba(255,96,110,0.42)"],
        [1, "rgba(255,96,110,0)"],
      );
      disc(pen, x, y, 0.3 * unit);
    }
    pen.fillStyle = "rgba(255,255,255,0.92)";
    for (const [x, y] of eyes) {
      disc(pen, x + 0.055 * unit, y - 0.07 * unit, 0.05 * unit);
      disc(pen, x - 0.05 * unit, y + 0.05 * unit, 0.025 * unit);
    }
  };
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
      const joy = smooth(4, 5, beat);
      pen.drawImage(
        drawn.figure(beat, { eyes: [0, 0], mouth: { open: 0.3 * joy, wide: 0.7 * joy } }),
        0,
        0,
      );
      fly(pen, beat, { signs: "🌸 🌸 🍃", count: 30, to: "left", wide: 0.08 });
    });
};

/** Soft forms of few colours, with balls for eyes and for the nose; fingers left their marks. */
const knead =
  ({ width, head }: Scene, seed: number) =>
  ({ canvas }: Pen) => {
    const { eyes, unit, at } = head;
    const wave = (at: number) => 0.005 * width * Math.sin((at / width) * 24 + seed * 2.1);
    warp(canvas, (x, y) => [wave(y), wave(x + 9)]);
    cartoon(canvas);
    const pen = canvas.getContext("2d");
    const before = copyOf(canvas);
    pen.filter = `blur(${0.012 * unit}px) saturate(1.25) brightness(1.05)`;
    pen.drawImage(before, 0, 0);
    pen.filter = "none";
    const nose = at(0, -0.36);
    const skin = meanOf(before, nose[0] - 4, nose[1] - 4, 8, 8);
    ballOf(pen, nose, 0.24 * unit, css(mix(skin, [1, 0.25, 0.15], 0.25)), css(scale(skin, 0.4)));
    for (const eye of eyes) ballOf(pen, eye, 0.36 * unit, "#ffffff", "#b9bcc6");
    applyLook(canvas, looks.clay, seed, { title: "", isAsked: false });
  };

/** A ball that is lit from above on the left. */
function ballOf(pen: Pen, [x, y]: Dot, size: number, light: string, dark: string) {
  pen.save();
  pen.shadowColor = "rgba(40,16,8,0.55)";
  pen.shadowBlur = 0.4 * size;
  pen.shadowOffsetY = 0.15 * size;
  pen.fillStyle = halo(
    pen,
    [x - 0.3 * size, y - 0.35 * size],
    0.1 * size,
    1.5 * size,
    [0, light],
    [1, dark],
  );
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

/** Yellow skin, round eyes and flat colours, under a blue sky. */
export const yellow: Trick = (scene) => {
  const { head } = scene;
  const { unit, eyes, at } = head;
  const drawn = scene.repainted((pen) => {
    const skin = skinMask(scene, skinOn(pen.canvas, [{ eyes: at(0, -1), mouth: at(0, 0) }], true));
    cartoon(pen.canvas);
    paintYellow(pen, skin);
  });
  return (pen, beat) =>
    become(pen, scene, beat, () => {
      sky(pen, beat);
      const joy = 0.5 + 0.5 * Math.sin(beat * Math.PI);
      const bearing = nodding(beat, 1.2);
      pen.drawImage(
        drawn.figure(beat, { eyes: [0, 0], mouth: { open: 0.6 * joy, wide: 0.7 }, bearing }),
        0,
        0,
      );
      const blink = beat % 3 > 2.8 ? 0.12 : 1;
      const look = 0.12 * unit * Math.sin(beat * 0.9);
      scene.wear(pen, bearing, () => {
        for (const eye of eyes) round(pen, eye, 0.4 * unit, blink, look);
      });
      fly(pen, beat, {
        signs: "🍩",
        count: 9,
        to: "down",
        wide: 0.17,
        alpha: smooth(5, 6, beat),
        isAside: true,
      });
    });
};

/** Where skin is, in one piece: all of the face, and what has its colour. */
function skinMask({ width, height, head }: Scene, share: (dot: number) => number): Uint8Array {
  const spots = maskOf(
    Uint8Array.from({ length: width * height }, (_, dot) => 255 * smooth(0.3, 0.6, share(dot))),
    width,
  );
  const pen = blank(width, height);
  pen.filter = `blur(${0.05 * head.unit}px)`;
  pen.drawImage(spots, 0, 0);
  pen.filter = "none";
  // Hair often has the colour of skin.
  const [top, left] = head.at(0, -1.1);
  pen.globalCompositeOperation = "destination-out";
  oval(pen, top, left, 1.7 * head.unit, 1.6 * head.unit, head.lean);
  pen.globalCompositeOperation = "source-over";
  const [x, y] = head.at(0, -0.42);
  oval(pen, x, y, 0.98 * head.unit, 1.2 * head.unit, head.lean);
  return alphaOf(pen);
}

/** Skin becomes yellow, and keeps its light and shade in part. Hair and brows stay dark. */
function paintYellow(pen: Pen, skin: Uint8Array) {
  const { width, height } = pen.canvas;
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  for (const [dot, cover] of skin.entries()) {
    const light =
      (data[dot * 4]! * 0.3 + data[dot * 4 + 1]! * 0.6 + data[dot * 4 + 2]! * 0.1) / 255;
    const part = smooth(90, 190, cover) * smooth(0.16, 0.3, light);
    const shade = 0.62 + 0.5 * smooth(0.08, 0.62, light);
    for (const [at, colour] of [255, 210, 30].entries()) {
      const old = data[dot * 4 + at]!;
      data[dot * 4 + at] = old + (Math.min(255, colour * shade) - old) * part;
    }
  }
  pen.putImageData(image, 0, 0);
}

function round(pen: Pen, [x, y]: Dot, size: number, open: number, look: number) {
  pen.fillStyle = "#fff";
  pen.strokeStyle = "#2a1c10";
  pen.lineWidth = 0.07 * size;
  pen.beginPath();
  pen.ellipse(x, y, size, size * open, 0, 0, 7);
  pen.fill();
  pen.stroke();
  pen.fillStyle = "#1a120c";
  oval(pen, x + look, y, 0.17 * size, 0.17 * size * open);
}
