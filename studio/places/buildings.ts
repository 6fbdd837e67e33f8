import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import { dots } from "../renderer/sculpt";
import type { Scene } from "./scenery";

/** A hall with curved eaves, one roof above the other. */
export function pavilion(
  { pen, mood }: Scene,
  x: number,
  ground: number,
  size: number,
  far: number,
  floors = 2,
) {
  const wall = mix(tone(0.42, 0.12, 30), mood.haze, far),
    roof = mix(tone(0.3, 0.04, 250), mood.haze, far),
    lit = mix(tone(0.85, 0.13, 75), mood.haze, far * 0.5);
  let y = ground,
    wide = size;
  for (let floor = 0; floor < floors; floor++) {
    const tall = size * 0.34;
    pen.fillStyle = fall(pen, y - tall, y, css(scale(wall, 0.55)), css(wall));
    pen.fillRect(x - wide * 0.36, y - tall, wide * 0.72, tall);
    for (let bay = -2; bay <= 2; bay++) {
      pen.fillStyle = css(lit, mood.night > 0.3 ? 0.95 : 0.25);
      pen.fillRect(x + bay * wide * 0.14 - wide * 0.045, y - tall * 0.72, wide * 0.09, tall * 0.55);
    }
    const eave = y - tall * 0.92,
      top = eave - size * 0.2,
      half = wide * 0.62;
    const shape = flow(
      dots`${x - half} ${eave - size * 0.05}, ${x - half * 0.7} ${eave + size * 0.015}, ${x} ${eave + size * 0.02}, ${x + half * 0.7} ${eave + size * 0.015}, ${x + half} ${eave - size * 0.05}`,
    );
    shape.quadraticCurveTo(x + half * 0.5, eave - size * 0.06, x + wide * 0.26, top);
    shape.lineTo(x - wide * 0.26, top);
    shape.quadraticCurveTo(x - half * 0.5, eave - size * 0.06, x - half, eave - size * 0.05);
    pen.fillStyle = fall(
      pen,
      top,
      eave + 0.01,
      css(mix(roof, mood.glow, 0.25)),
      css(scale(roof, 0.6)),
    );
    pen.fill(shape);
    y = top + size * 0.03;
    wide *= 0.72;
  }
}

export function lantern({ pen, mood }: Scene, x: number, y: number, size: number) {
  const red = tone(0.55, 0.21, 28);
  if (mood.night > 0.3) spot(pen, x, y, size * 4, size * 4, tone(0.75, 0.17, 50), 0.5);
  pen.strokeStyle = css(scale(red, 0.3));
  pen.lineWidth = size * 0.07;
  pen.stroke(flow(dots`${x} ${y - size * 4}, ${x} ${y - size}`));
  pen.fillStyle = ramp(
    pen,
    [x - size, 0],
    [x + size, 0],
    [0, css(scale(red, 0.55))],
    [0.4, css(mix(red, tone(0.9, 0.15, 75), 0.25 + 0.5 * mood.night))],
    [1, css(scale(red, 0.5))],
  );
  oval(pen, x, y, size, size * 0.82);
  pen.fillStyle = css(tone(0.75, 0.14, 80));
  pen.fillRect(x - size * 0.4, y - size * 0.92, size * 0.8, size * 0.16);
  pen.fillRect(x - size * 0.4, y + size * 0.76, size * 0.8, size * 0.16);
  pen.strokeStyle = css(tone(0.65, 0.15, 50));
  pen.stroke(flow(dots`${x} ${y + size * 0.9}, ${x} ${y + size * 1.9}`));
}

/** Towers of a city with their windows. */
export function skyline(
  { pen, wide, mood, random }: Scene,
  ground: number,
  tall: number,
  far: number,
  colour: Colour,
) {
  const tint = mix(colour, mood.haze, far);
  for (let x = -0.03; x < wide; ) {
    const width = random.between(0.05, 0.12) * (1.1 - far * 0.5),
      height = tall * random.between(0.35, 1);
    const top = ground - height;
    pen.fillStyle = ramp(
      pen,
      [x, top],
      [x + width * 0.3, ground],
      [0, css(mix(tint, mood.glow, 0.18))],
      [1, css(mix(tint, mood.haze, 0.35))],
    );
    pen.fillRect(x, top, width, height + 0.3);
    pen.fillStyle = css(scale(tint, 0.7), 0.5);
    pen.fillRect(mood.sun[0] < 0.5 ? x + width * 0.72 : x, top, width * 0.28, height + 0.3);
    const step = 0.013 * (1.3 - far * 0.6);
    for (let row = top + step; row < ground; row += step * 1.4) {
      for (let column = x + step * 0.6; column < x + width - step * 0.8; column += step) {
        if (!random.chance(0.25 + 0.35 * mood.night)) continue;
        pen.fillStyle =
          mood.night > 0.4
            ? css(
                random.pick([tone(0.9, 0.1, 80), tone(0.85, 0.12, 60), tone(0.88, 0.05, 230)]),
                random.between(0.4, 1) * (1 - far * 0.5),
              )
            : css(mood.sky[2], 0.3);
        pen.fillRect(column, row, step * 0.55, step * 0.75);
      }
    }
    x += width * random.between(0.85, 1.25);
  }
}

/** A tall glowing sign. */
export function sign(
  { pen }: Scene,
  x: number,
  y: number,
  width: number,
  height: number,
  text: string,
  colour: Colour,
) {
  spot(pen, x + width / 2, y + height / 2, width * 3, height * 1.1, colour, 0.4);
  pen.fillStyle = css(scale(colour, 0.1), 0.92);
  pen.beginPath();
  pen.roundRect(x, y, width, height, width * 0.15);
  pen.fill();
  pen.strokeStyle = css(colour);
  pen.lineWidth = width * 0.06;
  pen.stroke();
  const letters = [...text];
  pen.save();
  pen.translate(x + width / 2, y);
  pen.scale(0.001, 0.001);
  pen.font = `bold ${Math.round(width * 720)}px ${family("sans", text)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  letters.forEach((letter, index) => {
    const at = (height * 1000 * (index + 0.5)) / letters.length;
    pen.fillStyle = css(mix(colour, white, 0.6));
    pen.fillText(letter, 0, at);
  });
  pen.restore();
}

/** People who pass by, some under umbrellas; the nearer, the larger. */
export function crowd(
  { pen, wide, mood, random }: Scene,
  ground: number,
  count: number,
  umbrellas: readonly Colour[],
) {
  for (let walker = 0; walker < count; walker++) {
    const near = (walker + random.next()) / count,
      tall = 0.035 + 0.11 * near,
      y = ground + 0.12 * near;
    const aside = random.between(0.1, 0.5) * (0.45 + 0.55 * near) * random.pick([-1, 1]);
    pen.save();
    pen.translate(wide * (0.5 + aside), y);
    pen.scale(tall, tall);
    const coat = mix(random.pick(umbrellas), [0.01, 0.01, 0.03], 0.85);
    pen.fillStyle = css(mix(coat, mood.haze, 0.35 * (1 - near)));
    disc(pen, 0, -0.91, 0.075);
    pen.fill(
      flow(dots`-0.05 -0.82, 0.06 -0.82, 0.15 -0.68, 0.15 -0.3, -0.15 -0.3, -0.14 -0.68`, true),
    );
    const step = random.between(0.03, 0.12);
    pen.fill(flow(dots`-0.1 -0.34, 0.01 -0.34, ${0.02 - step} 0, ${-0.06 - step} 0`, true));
    pen.fill(flow(dots`0 -0.34, 0.11 -0.34, ${0.07 + step} 0, ${step} 0`, true));
    if (random.chance(0.6)) {
      const colour = mix(random.pick(umbrellas), mood.haze, 0.3 * (1 - near));
      pen.fillStyle = fall(pen, -1.3, -0.95, css(colour), css(scale(colour, 0.35)));
      pen.beginPath();
      pen.ellipse(0.02, -0.98, 0.38, 0.3, 0, Math.PI, 0);
      pen.fill();
    }
    pen.restore();
  }
}

/** Small lamps on a wire from one side to the other. */
export function garland({ pen, wide, mood }: Scene, y: number, sag: number, colour: Colour) {
  const count = Math.round(wide * 16);
  for (let lamp = 0; lamp <= count; lamp++) {
    const way = lamp / count,
      at = y + sag * (1 - (way * 2 - 1) ** 2);
    spot(pen, way * wide, at, 0.022, 0.022, colour, 0.25 + 0.4 * mood.night);
    spot(pen, way * wide, at, 0.007, 0.007, mix(colour, white, 0.7), 1);
  }
}

/** A boat with a man and his pole, and its image in the water. */
export function boat({ pen, mood }: Scene, x: number, y: number, size: number) {
  const dark = mix(tone(0.25, 0.04, 250), mood.haze, 0.12);
  for (const [turn, alpha] of [
    [1, 1],
    [-0.7, 0.35],
  ] as const) {
    pen.save();
    pen.translate(x, y);
    pen.scale(size, size * turn);
    pen.fillStyle = css(dark, alpha);
    pen.strokeStyle = css(dark, alpha);
    pen.fill(flow(dots`-1 -0.12, -0.6 0.06, 0.55 0.06, 1.1 -0.2, 0.5 -0.07, -0.5 -0.06`, true));
    pen.fill(flow(dots`0.02 -0.08, 0.06 -0.42, 0.14 -0.52, 0.22 -0.42, 0.28 -0.08`, true));
    pen.fill(flow(dots`-0.06 -0.5, 0.14 -0.68, 0.34 -0.5, 0.14 -0.54`, true));
    pen.fill(flow(dots`-0.72 -0.08, -0.62 -0.36, -0.3 -0.38, -0.16 -0.08`, true));
    pen.lineWidth = 0.025;
    pen.stroke(flow(dots`0.2 -0.34, 0.62 0.05, 0.86 0.3`));
    pen.restore();
  }
}

export function floor({ pen, wide, mood }: Scene, y: number, near: Colour, far: Colour) {
  pen.fillStyle = ramp(
    pen,
    [0, y],
    [0, 1],
    [0, css(mix(far, mood.haze, 0.5))],
    [0.25, css(far)],
    [1, css(near)],
  );
  pen.fillRect(0, y, wide, 1 - y);
}

/** Tiles or boards that run to a vanishing point. */
export function lines({ pen, wide }: Scene, y: number, colour: Colour, alpha: number) {
  pen.strokeStyle = css(colour, alpha);
  pen.lineWidth = 0.0015;
  for (let step = -14; step <= 14; step++)
    pen.stroke(flow(dots`${wide / 2 + step * 0.035} ${y}, ${wide / 2 + step * 0.3} 1.02`));
}
