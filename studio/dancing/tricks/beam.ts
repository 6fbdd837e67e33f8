/*
 * Plays an abduction as a fixed timetable of beats. The ship arrives, its light goes on, the
 * figure shrinks while it rises, the light goes out and the ship leaves. The overlapping `smooth`
 * values drive everything, and the ship's place is worked out first because the light, figure and
 * sparks all aim at it. The ship is painted last, over the spot where the figure vanishes.
 */
import { range, smooth } from "../../renderer/curves";
import { apart, blank, type Dot, fall, type Pen, redraw, straight } from "../../renderer/paint";
import { lay } from "../lay";
import { glare, pictureOf, pieces } from "./pieces";
import type { Trick } from "./trick";

/** Something from the sky takes someone along in its light. */
export const beam: Trick = (scene) => {
  const { width, height, span } = scene;
  // They are drawn up by their head, and are gone where the ship begins.
  const crown: Dot = [scene.under()[0], scene.reach().top];
  const saucer = createSaucer();
  return (pen, beat) => {
    const here = smooth(0.4, 2, beat),
      away = smooth(9.4, 11, beat);
    // The second factor has its limits reversed, so it falls from 1 to 0 between beats 8.8 and
    // 9.4. The light is thus out before `away` starts.
    const lit = smooth(1.8, 2.6, beat) * smooth(9.4, 8.8, beat);
    const rise = smooth(3.2, 8.6, beat);
    const high = Math.max(0.12 * height, 0.2 * span) + 0.012 * height * Math.sin(beat * 2);
    // At 0.9 widths the ship is outside on the right. It comes from there and leaves to the same
    // side, faster and faster because `away` is squared.
    const aside = 0.9 * (1 - here + away * away);
    const ship: Dot = [crown[0] + width * aside, high - 0.3 * height * away];
    scene.clear(pen, beat);
    pen.fillStyle = `rgba(8,16,40,${0.42 * here * (1 - away)})`;
    pen.fillRect(0, 0, width, height);
    light(pen, ship, lit, beat);
    const figure = scene.figure(beat, {}, rise > 0 ? scene.edges() : undefined);
    // `rise * (1 - rise)` is 0 at both ends, so the swaying starts and stops without a jump. It is
    // widest, 0.0125 widths, halfway up.
    const sway = 0.05 * width * Math.sin(beat * 2.2) * rise * (1 - rise);
    // At a rise of 1 the crown is exactly at the ship, with the figure at 0.14 of its size.
    const by: Dot = [sway, (ship[1] - crown[1]) * rise];
    const held = { size: 1 - 0.86 * rise, by, turn: 0.3 * Math.sin(beat * 1.7) * rise };
    const seen = smooth(1, 0.93, rise);
    pen.save();
    pen.beginPath();
    // Before the rise nothing is cut off. Then the upper edge glides down to the ship until the
    // rise is 0.4, so that nothing of the figure shows above it afterwards.
    pen.rect(0, rise > 0 ? ship[1] * smooth(0, 0.4, rise) : 0, width, height);
    pen.clip();
    lay(pen, figure, crown, { ...held, alpha: seen });
    lay(pen, figure, crown, { ...held, alpha: 0.35 * lit * seen, as: "screen" });
    pen.restore();
    for (const { x, size, start } of pieces(40, 8)) {
      const way = (beat * 0.3 + start) % 1;
      // Sparks start spread over 0.8 widths and end within 0.2, which follows the narrowing cone.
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
  redraw(pen.canvas, (data) => {
    for (let at = 0; at < data.length; at += 4)
      if (data[at]! - data[at + 2]! > 60) data[at + 3] = 0;
  });
  return (target: Pen, at: Dot, wide: number, turn: number) => {
    apart(target, [...at, 1, turn - 0.3], () =>
      target.drawImage(pen.canvas, -wide / 2, -0.42 * wide, wide, wide),
    );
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
  const [near, far] = [0.09 * width, 0.52 * width],
    low = height * 1.02;
  const shine = fall(pen, y, height, "rgba(170,255,240,0.75)", "rgba(90,190,255,0.22)");
  straight(pen, shine)`${x - near} ${y}, ${x + near} ${y}, ${x + far} ${low}, ${x - far} ${low}`;
  pen.filter = "none";
  pen.strokeStyle = "rgba(200,255,250,0.5)";
  for (const ring of range(6)) {
    const way = (beat * 0.25 + ring / 6) % 1;
    // The rings' half width matches the cone: 0.52 widths at the bottom, 0.09 at the ship.
    const wide = width * (0.09 + 0.43 * (1 - way));
    pen.lineWidth = 0.008 * width * (1 - 0.6 * way);
    pen.beginPath();
    pen.ellipse(x, height + (y - height) * way, wide, wide * 0.16, 0, 0, 7);
    pen.stroke();
  }
  pen.restore();
}
