import { range, smooth } from "../../renderer/curves";
import { blank, type Dot, fall, type Pen } from "../../renderer/paint";
import { upright } from "../faces";
import { lay, type Scene } from "../scene";
import { meadow, sky } from "./meadow";
import { fly, glare, pictureOf, pieces, puff, stamp } from "./pieces";
import { createScatter } from "./scatter";
import type { Trick } from "./trick";

const middleOf = ({ reach }: Scene): Dot => {
  const { left, right, top, foot } = reach();
  return [(left + right) / 2, (top + foot) / 2];
};

/** A wand, a cloud of smoke, and nobody in it. */
export const vanish: Trick = (scene) => {
  const { width, height, span } = scene;
  const { left, right, top, foot } = scene.reach();
  const middle = middleOf(scene);
  const size: Dot = [Math.max(0.5 * width, 0.9 * (right - left)), 0.9 * (foot - top)];
  return (pen, beat) => {
    const gone = smooth(4.2, 4.7, beat),
      fear = smooth(3, 4, beat);
    scene.clear(pen, beat);
    const by: Dot = [0.008 * width * Math.sin(beat * 40) * fear, 0];
    const figure = scene.figure(beat, { mouth: { open: 0.5 * fear, wide: -0.3 } });
    const shrunk = { size: 1 - 0.5 * gone, tall: 1 + 0.15 * gone, alpha: 1 - gone };
    lay(pen, figure, [middle[0], foot], { ...shrunk, by });
    const wave = Math.sin(smooth(1.2, 3.6, beat) * Math.PI * 4);
    const wand = smooth(0.6, 1.6, beat) * smooth(5, 4.2, beat);
    const tip: Dot = [width * (1.2 - 0.36 * wand), middle[1] - height * (0.12 + 0.05 * wave)];
    stamp(pen, "🪄", tip, 0.4 * span, { turn: -1.3 + 0.4 * wave });
    const bright = smooth(2, 3.8, beat) * smooth(10, 6, beat);
    for (const { x, y, size: part, start } of pieces(26, 5)) {
      const shine = bright * Math.max(0, Math.sin((beat + start * 4) * 3));
      const at: Dot = [left + x * (right - left), top + y * (foot - top) - 0.02 * height * beat];
      glare(pen, at, 0.045 * width * part, shine, "255,226,150");
    }
    glare(pen, middle, width * 0.9, smooth(4, 4.25, beat) * smooth(5, 4.3, beat));
    puff(pen, middle, size, (beat - 4.1) / 5.5);
    if (beat > 4.6)
      leaveHat(pen, beat - 4.6, [middle[0], Math.min(0.93 * height, 0.97 * foot)], span);
  };
};

/** A hat falls to the ground, and a dove flies out of it. */
function leaveHat(pen: Pen, age: number, [x, floor]: Dot, span: number) {
  const fell = age / 1.1,
    hat = 0.42 * span;
  const high =
    fell < 1 ? 1 - fell * fell : 0.16 * Math.abs(Math.cos(fell * 4)) * Math.exp(1 - fell);
  stamp(pen, "🎩", [x, floor - 0.42 * hat - 0.5 * span * high], hat, { turn: 0.5 * high });
  const flies = Math.max(0, age - 2.4);
  const dove: Dot = [x + 0.16 * span * flies, floor - hat - 0.22 * span * flies];
  stamp(pen, "🕊", dove, 0.3 * span, { alpha: flies * 3, turn: 0.1 * Math.sin(age * 9) });
}

/** Something from the sky takes someone along in its light. */
export const beam: Trick = (scene) => {
  const { width, height, span } = scene;
  // They are drawn up by their head, and are gone where the ship begins.
  const crown: Dot = [middleOf(scene)[0], scene.reach().top];
  const saucer = createSaucer();
  return (pen, beat) => {
    const here = smooth(0.4, 2, beat),
      away = smooth(9.4, 11, beat);
    const lit = smooth(1.8, 2.6, beat) * smooth(9.4, 8.8, beat);
    const rise = smooth(3.2, 8.6, beat);
    const high = Math.max(0.12 * height, 0.2 * span) + 0.012 * height * Math.sin(beat * 2);
    const aside = 0.9 * (1 - here + away * away);
    const ship: Dot = [crown[0] + width * aside, high - 0.3 * height * away];
    scene.clear(pen, beat);
    pen.fillStyle = `rgba(8,16,40,${0.42 * here * (1 - away)})`;
    pen.fillRect(0, 0, width, height);
    light(pen, ship, lit, beat);
    const figure = scene.figure(beat, {}, rise > 0 ? scene.edges() : undefined);
    const sway = 0.05 * width * Math.sin(beat * 2.2) * rise * (1 - rise);
    const by: Dot = [sway, (ship[1] - crown[1]) * rise];
    const held = { size: 1 - 0.86 * rise, by, turn: 0.3 * Math.sin(beat * 1.7) * rise };
    const seen = smooth(1, 0.93, rise);
    pen.save();
    pen.beginPath();
    pen.rect(0, rise > 0 ? ship[1] * smooth(0, 0.4, rise) : 0, width, height);
    pen.clip();
    lay(pen, figure, crown, { ...held, alpha: seen });
    pen.globalCompositeOperation = "screen";
    lay(pen, figure, crown, { ...held, alpha: 0.35 * lit * seen });
    pen.restore();
    for (const { x, size, start } of pieces(40, 8)) {
      const way = (beat * 0.3 + start) % 1;
      const across = ship[0] + (x - 0.5) * width * 0.8 * (1 - 0.75 * way);
      const at: Dot = [across, height + (ship[1] - height) * way];
      glare(pen, at, 0.03 * width * size, lit * Math.sin(way * 3), "180,250,255");
    }
    saucer(pen, ship, 0.55 * span, 0.05 * Math.sin(beat * 3));
  };
};

/** The ship stands level, and without the yellow light that its picture has. */
function createSaucer() {
  const pen = blank(256, 256);
  pen.drawImage(pictureOf("🛸"), 0, 0);
  const image = pen.getImageData(0, 0, 256, 256);
  for (let at = 0; at < image.data.length; at += 4)
    if (image.data[at]! - image.data[at + 2]! > 60) image.data[at + 3] = 0;
  pen.putImageData(image, 0, 0);
  return (target: Pen, [x, y]: Dot, wide: number, turn: number) => {
    target.save();
    target.translate(x, y);
    target.rotate(turn - 0.3);
    target.drawImage(pen.canvas, -wide / 2, -0.42 * wide, wide, wide);
    target.restore();
  };
}

/** A cone of light with rings that climb in it. */
function light(pen: Pen, [x, y]: Dot, strong: number, beat: number) {
  const { width, height } = pen.canvas;
  if (strong === 0) return;
  pen.save();
  pen.globalCompositeOperation = "lighter";
  pen.globalAlpha = strong;
  pen.filter = `blur(${width / 70}px)`;
  pen.fillStyle = fall(pen, y, height, "rgba(170,255,240,0.75)", "rgba(90,190,255,0.22)");
  pen.beginPath();
  pen.moveTo(x - 0.09 * width, y);
  pen.lineTo(x + 0.09 * width, y);
  pen.lineTo(x + 0.52 * width, height * 1.02);
  pen.lineTo(x - 0.52 * width, height * 1.02);
  pen.fill();
  pen.filter = "none";
  pen.strokeStyle = "rgba(200,255,250,0.5)";
  for (const ring of range(6)) {
    const way = (beat * 0.25 + ring / 6) % 1;
    const wide = width * (0.09 + 0.43 * (1 - way));
    pen.lineWidth = 0.008 * width * (1 - 0.6 * way);
    pen.beginPath();
    pen.ellipse(x, height + (y - height) * way, wide, wide * 0.16, 0, 0, 7);
    pen.stroke();
  }
  pen.restore();
}

/** Someone bows, and the wind takes them apart, petal by petal. */
export const farewell: Trick = (scene) => {
  let scatter: ReturnType<typeof createScatter> | undefined;
  return (pen, beat) => {
    const gone = (beat - 3.4) / 6.4;
    const bow = smooth(0.8, 1.8, beat) * smooth(3.2, 2.4, beat);
    const mouth = { open: 0, wide: 0.9 * smooth(0.5, 1, beat) };
    const bearing = { ...upright, lean: 0.05 * bow, nod: 0.14 * bow, down: 0.12 * bow };
    scene.clear(pen, beat);
    if (gone < 1.6) {
      const figure = scene.figure(beat, { mouth, bearing });
      scatter ??= createScatter(figure, 1, 4);
      pen.drawImage(gone > 0 ? scatter(figure, gone) : figure, 0, 0);
    }
    const alpha = smooth(2.4, 4.5, beat) * smooth(12.5, 10.5, beat);
    fly(pen, beat, { signs: "🌸", count: 34, to: "right", wide: 0.12, pace: 0.16, alpha });
  };
};

/** Wings grow, and carry someone into a world of flowers. */
export const flowers: Trick = (scene) => {
  const { width, height, head } = scene;
  const hills = meadow(width, height);
  const { left, right } = scene.reach();
  const shoulders: Dot = [(left + right) / 2, Math.min(0.72 * height, head.at(0, 1.5)[1])];
  return (pen, beat) => {
    const there = smooth(2.4, 5, beat);
    scene.clear(pen, beat);
    // The new world opens around the one who flies.
    pen.save();
    pen.beginPath();
    pen.arc(...shoulders, 1.3 * Math.hypot(width, height) * there * there, 0, 7);
    pen.clip();
    sky(pen, beat * 3);
    pen.drawImage(hills, -0.1 * width - 0.08 * width * Math.sin(beat * 0.5), 0.08 * height);
    pen.restore();
    bloom(pen, beat, there, 22);
    const sway = Math.sin(beat * 0.8) * there;
    pen.save();
    pen.translate(
      width * (0.5 + 0.05 * sway),
      height * (0.9 + 0.03 * Math.sin(beat * 1.5) * there),
    );
    pen.rotate(0.07 * sway);
    pen.scale(1 - 0.3 * there, 1 - 0.3 * there);
    pen.translate(-width / 2, -0.9 * height);
    flap(pen, beat, shoulders, 1.9 * Math.min(right - left, 0.8 * width));
    const mouth = { open: 0.25 * there, wide: 0.9 * there };
    pen.drawImage(scene.figure(beat, { mouth }, there > 0 ? scene.edges() : undefined), 0, 0);
    pen.restore();
    bloom(pen, beat, there, 15);
    fly(pen, beat, {
      signs: "🌸 🦋",
      count: 14,
      to: "up",
      wide: 0.09,
      alpha: there,
      isAside: true,
    });
  };
};

function flap(pen: Pen, beat: number, [x, y]: Dot, wide: number) {
  pen.save();
  pen.translate(x, y);
  pen.scale(0.78 + 0.22 * Math.sin(beat * Math.PI * 2), 1);
  stamp(pen, "🦋", [0, 0], wide * smooth(1, 2.4, beat));
  pen.restore();
}

const blossoms = ["🌸", "🌺", "🌻", "🌷", "🌼"];

/** A row of so many flowers grows below: the fewer, the nearer. */
function bloom(pen: Pen, beat: number, there: number, count: number) {
  const { width, height } = pen.canvas;
  for (const [index, { x, y, size, start }] of pieces(count, count).entries()) {
    const low = height * (1.25 - (0.018 * count - 0.03) * there - 0.1 * y);
    const at: Dot = [((index + x) / (count - 1)) * width, low];
    const turn = 0.12 * Math.sin(beat * 1.3 + start * 7);
    stamp(pen, blossoms[index % blossoms.length]!, at, (5 / count) * width * size, { turn });
  }
}
