import { Path2D } from "@napi-rs/canvas";
import { applyLook } from "../../drawings/looks";
import { between, distance } from "../../photos/joints";
import { css } from "../../renderer/colour";
import { middleOf, smooth, steps } from "../../renderer/curves";
import { apart, copyOf, type Dot, disc, fall, oval, type Pen, spot } from "../../renderer/paint";
import { luma, pixelsOf } from "../../renderer/pixels";
import { cartoon } from "../../retouching/hands";
import { drawnCheekOf } from "../cheeks";
import type { Scene } from "../scene";
import { become } from "./become";
import { paintSkin, skinOf } from "./complexion";
import { cel, drawMouth, smoothen } from "./drawn";
import { meadow, sky } from "./meadow";
import { fly } from "./pieces";
import type { Trick } from "./trick";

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

/** An eye as drawings have it, so far from its middle to its corners. */
function drawEye(pen: Pen, at: Dot, size: number, lean: number) {
  apart(pen, [...at, size, lean], () => {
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
  });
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
