import { type Colour, css, mix, scale } from "../renderer/colour";
import { range } from "../renderer/curves";
import { boxes, fall, oval } from "../renderer/paint";
import type { Scene } from "./scenery";

/** Water from `y` down that mirrors what is already painted above it: like glass where `clear` is 1. */
export function water({ pen, wide, mood, random }: Scene, y: number, colour: Colour, clear = 0.6) {
  const { canvas } = pen;
  const unit = canvas.height,
    bands = 90,
    high = Math.min(y, 1 - y) / bands;
  pen.save();
  pen.beginPath();
  pen.rect(0, y, wide, 1 - y);
  pen.clip();
  for (const band of range(bands)) {
    const ripple = Math.sin(band * 1.1) + Math.sin(band * 2.9);
    const waver = ripple * 0.002 * (1.1 - clear) * (1 + band / 30);
    const from = [0, (y - high * (band + 1)) * unit, canvas.width, high * unit + 1] as const;
    pen.save();
    pen.translate(waver, y + high * band);
    pen.scale(1, -1);
    pen.drawImage(canvas, ...from, -0.01, -high - 0.002, wide + 0.02, high + 0.003);
    pen.restore();
  }
  const veils = [
    css(mix(colour, mood.haze, 0.5), 0.7 - 0.6 * clear),
    css(colour, 0.98 - 0.5 * clear),
  ];
  boxes(pen, fall(pen, y, 1, ...veils))`0 ${y} ${wide} ${1 - y}`;
  for (const glint of range(110 - 85 * clear)) {
    const down = random.next() ** 1.5,
      aside = random.between(-0.1, 0.1) * (0.5 + down);
    const x = wide * (glint % 2 ? random.next() : mood.sun[0]) + aside;
    const long = random.between(0.01, 0.05) * (0.4 + down);
    pen.fillStyle = css(mood.glow, random.between(0.08, 0.5) * (1 - down * 0.4));
    oval(pen, x, y + 0.005 + down * (1 - y), long, 0.0012 + 0.0022 * down);
  }
  pen.restore();
}

/** Swell on open water, larger towards the viewer. */
export function waves({ pen, wide, mood, random }: Scene, y: number, colour: Colour) {
  for (const wave of range(520)) {
    const near = (wave / 520) ** 1.5,
      at = [random.next() * wide, y + 0.004 + (1 - y) * near] as const,
      long = (0.012 + 0.1 * near) * random.between(0.5, 1.3);
    const light = wave % 3 ? scale(colour, 0.62) : mix(colour, mood.glow, 0.5);
    pen.fillStyle = css(light, random.between(0.12, 0.42));
    oval(pen, ...at, long, 0.0011 + 0.0052 * near);
  }
}
