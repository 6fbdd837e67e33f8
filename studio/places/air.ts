/*
 * Paints the sky and what is in the air, in a space where y runs down from 0 at the top and x runs
 * from 0 to `wide`. The mood supplies the colours and the place of the sun, whose x is a part of
 * the width and is multiplied by `wide` before painting. Painters cover what is already there, so
 * the order of calls matters, and they draw from one random source, so an added draw changes
 * whatever comes after it.
 */
import { createCanvas } from "@napi-rs/canvas";
import { css, fromLight, mix, tone, white } from "../renderer/colour";
import { vecs } from "../renderer/curves";
import { roughness } from "../renderer/noise";
import { disc, ramp, spot } from "../renderer/paint";
import { facet } from "../renderer/shapes";
import { puffs, type Scene, wash } from "./scenery";

/** The colours of the hour, the glow of the sun, and the stars of a clear night. */
export function sky(scene: Scene, horizon = 0.7) {
  const { pen, wide, mood } = scene;
  wash(scene, [0, horizon], ...mood.sky);
  const [x, y] = mood.sun;
  spot(pen, x * wide, y, 0.75, 0.6, mood.glow, 0.5);
  if (mood.night > 0.8) stars(scene, 90 * wide, horizon);
}

export function stars({ pen, wide, random }: Scene, count: number, horizon: number) {
  pen.fillStyle = "#fff";
  for (let star = 0; star < count; star++) {
    pen.globalAlpha = random.between(0.15, 0.9);
    // The fourth power keeps most stars tiny: a draw of 0.5 gives 0.00105, while the largest come
    // near 0.0048.
    const size = random.next() ** 4 * 0.004 + 0.0008;
    disc(pen, random.next() * wide, random.next() ** 1.4 * horizon, size);
  }
  // Without this, whatever is painted next would take on the alpha of the last star.
  pen.globalAlpha = 1;
}

/** The sun, larger when it is low, or by night the moon with its dark seas. */
export function sun({ pen, wide, mood, paints }: Scene, size = 0.06) {
  const [across, y] = mood.sun,
    x = across * wide;
  // The moon needs a darker night than the stars do, 0.9 against 0.8, so in between there are
  // stars around a sun.
  const isMoon = mood.night > 0.9,
    isLow = y > 0.35;
  const disk = paints?.get("sun") ?? mix(mood.glow, white, isMoon ? 0.3 : 0.7);
  spot(pen, x, y, size * 9, size * 9, mood.glow, isMoon ? 0.22 : 0.5);
  const ring = isLow ? tone(0.8, 0.17, 52) : disk;
  spot(pen, x, y, size * 3.4, size * 3.4, ring, isMoon ? 0.3 : 0.95);
  disc(pen, x, y, isMoon || isLow ? size : size * 0.8, disk);
  const seas = vecs`-0.3 -0.25 0.3, 0.25 0.05 0.24, -0.15 0.4 0.2, 0.35 -0.4 0.13`;
  for (const [aside, down, wide] of isMoon ? seas : [])
    spot(pen, x + aside * size, y + down * size, wide * size, wide * size, mood.sky[2], 0.4);
}

/** A sky of clouds that grow smaller towards the horizon. */
export function clouds({ pen, wide, mood, random }: Scene) {
  // Soft as they are, they need no more dots.
  const fine = Math.min(420, pen.canvas.height),
    columns = Math.ceil(wide * fine),
    rows = Math.ceil(0.62 * fine);
  const rough = roughness(random, { grit: 0.52 });
  const start = random.between(0, 60);
  const isDark = mood.night > 0.6;
  const shade = mix(mood.sky[0], mood.sky[1], 0.6),
    light = mix(mood.glow, white, isDark ? 0 : 0.4);
  const canvas = createCanvas(columns, rows);
  const image = canvas.getContext("2d").createImageData(columns, rows);
  const [sunX, sunY] = mood.sun;
  for (let row = 0, at = 0; row < rows; row++) {
    // `far` grows from 0.36 in the top row to about 2.6 in the lowest, so one pixel there steps
    // further through the noise and the clouds shrink. The 0.16 keeps the divisor above zero.
    const high = 1 - row / rows,
      far = 0.42 / (high + 0.16);
    for (let column = 0; column < columns; column++, at += 4) {
      const x = start + (column / columns - 0.5) * wide * far * 1.9,
        y = far * 2.4,
        rise = rough(x, y),
        thick = rise - 0.498;
      // Pixels left out stay transparent, as new image data is; `at` still moves on in the loop
      // header.
      if (thick <= 0) continue;
      // They are bright towards the sun, and dark where they are thick.
      const towards = rough(x + (sunX - column / columns) * 0.22, y - (sunY < 0.3 ? 0.1 : -0.1));
      // Where the noise falls off towards the sun the cloud is lit: a rise of 0.6 against 0.55
      // gives 0.62 + 0.25 - 0.102, about 0.77.
      const lit = Math.min(1, Math.max(0, 0.62 + (rise - towards) * 5 - thick));
      for (let part = 0; part < 3; part++)
        image.data[at + part] = 255 * fromLight(shade[part]! + (light[part]! - shade[part]!) * lit);
      image.data[at + 3] =
        255 * Math.min(1, thick * 7) * Math.min(1, high * 5) * (isDark ? 0.25 : 0.92);
    }
  }
  canvas.getContext("2d").putImageData(image, 0, 0);
  pen.drawImage(canvas, 0, 0, wide, 0.62);
}

export function mist(scene: Scene, y: number, alpha = 0.5, thick = 0.05) {
  const { wide, mood } = scene;
  const size = [wide * 0.35, wide * 0.8] as const;
  // Sizes grow with the width and `flat` shrinks with it, so their product stays the same in any
  // format: at most 0.8 * 0.09 = 0.072.
  const around = { from: y - 0.02, to: y + 0.02, flat: (thick * 1.8) / wide };
  puffs(scene, { count: 5, ...around, size, colours: [mood.haze], alpha });
}

/** Beams that fall from the sun or a window. */
export function rays({ pen, wide, mood, random }: Scene, strength = 0.12) {
  const x = mood.sun[0] * wide,
    [, y] = mood.sun,
    lean = mood.sun[0] < 0.5 ? 1 : -1;
  const light = [0, css(mood.glow, strength * 1.6)] as const;
  pen.save();
  pen.globalCompositeOperation = "screen";
  for (let ray = 0; ray < 6; ray++) {
    const angle = lean * random.between(0.25, 1.1),
      width = random.between(0.03, 0.1);
    const to = (way: number, far: number) =>
      [x + far * Math.sin(way), y + far * Math.cos(way)] as const;
    // The light fades out at a distance of 1, before the far edge of the beam at 1.5, so that edge
    // is not seen.
    pen.fillStyle = ramp(pen, [x, y], to(angle, 1), light, [1, css(mood.glow, 0)]);
    facet(pen, [[x, y], to(angle - width, 1.5), to(angle + width, 1.5)]);
  }
  pen.restore();
}
