/*
 * Paints parts of towns that several places share: lanterns, eaves, a skyline, signs, lamps on a
 * wire and floors. Positions are in picture units with y downwards, and the mood's night value
 * decides how strongly things glow. Halos are painted before the thing that glows, so that they
 * stay behind it. Some steps reuse the fill or the path that the step before left in the pen, so
 * their order matters.
 */
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { apart, boxes, disc, flow, oval, spot, stroke, sweep } from "../renderer/paint";
import { board, write } from "../renderer/shapes";
import { lit, type Scene, wash } from "./scenery";

export function lantern(
  { pen, mood }: Pick<Scene, "pen" | "mood">,
  x: number,
  y: number,
  size: number,
) {
  // This `lit` is a colour and hides the imported function of that name. It goes from a quarter
  // gold by day to three quarters at full night.
  const red = tone(0.55, 0.21, 28),
    gold = tone(0.75, 0.14, 80),
    lit = mix(red, gold, 0.25 + 0.5 * mood.night);
  if (mood.night > 0.3) spot(pen, x, y, size * 4, size * 4, tone(0.75, 0.17, 50), 0.5);
  stroke(pen, gold, size * 0.07)`${x} ${y - size * 4}, ${x} ${y + size * 1.9}`;
  const shade = css(scale(red, 0.5));
  pen.fillStyle = sweep(pen, x - size, x + size, shade, lit, shade);
  oval(pen, x, y, size, size * 0.82);
  pen.fillStyle = css(gold);
  // The two caps are centred 0.84 of the size above and below, just over the rounded ends at 0.82.
  for (const side of [-1, 1])
    pen.fillRect(x - size * 0.4, y + size * (side * 0.84 - 0.08), size * 0.8, size * 0.16);
}

/** Rows of tiles over the heads of those below them. */
export function eaves({ pen, wide, mood }: Scene, foot: number, tile: Colour) {
  const edge = css(scale(tile, 0.4));
  // Tiles are centred on x, so the first is half outside, and the limit beyond `wide` makes sure
  // the right edge is covered.
  for (let x = 0; x < wide + 0.03; x += 0.034) {
    pen.fillStyle = sweep(pen, x - 0.015, x + 0.015, edge, mix(tile, mood.glow, 0.4), edge);
    pen.fillRect(x - 0.017, 0, 0.034, foot);
    disc(pen, x, foot, 0.0145);
  }
}

/** Towers of a city with their windows; some end in steps or a spire. */
export function skyline(scene: Scene, ground: number, tall: number, far: number, colour: Colour) {
  const { pen, wide, mood, random } = scene;
  const isNight = mood.night > 0.4;
  const lamps = [tone(0.9, 0.1, 80), tone(0.85, 0.12, 60), tone(0.88, 0.05, 230)];
  const signs = [tone(0.7, 0.2, 350), tone(0.8, 0.14, 200), tone(0.85, 0.15, 80)];
  // Windows shrink with distance: the step is 0.0169 at `far` 0 and 0.0091 at 1.
  const step = 0.013 * (1.3 - far * 0.6);
  const tower = (x: number, width: number, top: number, tint: Colour) => {
    const [bright, dull] = [mix(tint, mood.glow, 0.3), scale(tint, 0.6)].map((one) => css(one));
    const isLeft = mood.sun[0] < 0.5;
    pen.fillStyle = sweep(pen, x, x + width, isLeft ? bright! : dull!, isLeft ? dull! : bright!);
    pen.fillRect(x, top, width, ground - top);
    // The limits keep a margin, so no window crosses the side of its tower.
    for (let row = top + step; row < ground - step; row += step * 1.4)
      for (let column = x + step * 0.6; column < x + width - step * 0.8; column += step) {
        if (!random.chance(isNight ? 0.55 : 0.8)) continue;
        pen.fillStyle = isNight
          ? css(random.pick(lamps), random.between(0.35, 1) * (1 - far * 0.5))
          : css(mood.sky[random.pick([0, 1, 2])]!, 0.32);
        pen.fillRect(column, row, step * 0.6, step * 0.85);
      }
  };
  // The step is taken at the end of the body, because it depends on the random width of this
  // tower. Factors from 0.85 to 1.2 let neighbours overlap or leave a gap.
  for (let x = -0.03; x < wide; ) {
    const width = random.between(0.05, 0.11) * (1.1 - far * 0.5),
      high = tall * random.between(0.35, 0.85),
      tint = mix(mix(lit(scene, colour), random.pick(signs), 0.1), mood.haze, far * 0.8);
    // One draw decides it all: below 0.3 a narrower top, below 0.16 a spire on it as well, and
    // above 0.75 a glowing sign by night. So a tower with a spire never has a sign.
    const kind = random.next();
    if (kind < 0.3) tower(x + width * 0.2, width * 0.6, ground - high * 1.2, tint);
    if (kind < 0.16) {
      boxes(pen, tint)`${x + width * 0.48} ${ground - high * 1.45} ${width * 0.05} ${high * 0.3}`;
    }
    tower(x, width, ground - high, tint);
    if (isNight && kind > 0.75) {
      boxes(pen, css(random.pick(signs), 0.9))`${x} ${ground - high} ${width} 0.004`;
      pen.fillRect(x + width * 0.1, ground - high, 0.003, high);
    }
    x += width * random.between(0.85, 1.2);
  }
  if (isNight) spot(pen, wide / 2, ground, wide * 0.8, 0.14, tone(0.8, 0.13, 60), 0.3 * (1 - far));
}

/** A tall glowing sign, `size` wide. */
export function sign(
  { pen }: Scene,
  x: number,
  y: number,
  size: number,
  text: string,
  colour: Colour,
) {
  const tall = size * 2.6;
  spot(pen, x + size / 2, y + tall / 2, size * 3, tall * 1.1, colour, 0.4);
  pen.fillStyle = css(scale(colour, 0.1), 0.92);
  pen.strokeStyle = css(colour);
  pen.lineWidth = size * 0.06;
  board(pen, [x, y], [size, tall], size * 0.15);
  // Strokes the outline that `board` has left as the pen's path, so nothing may start a new path
  // in between.
  pen.stroke();
  // Text is set in thousandths: a sign 0.05 wide is 130 units tall with type of 36, and three
  // letters sit at about 22, 65 and 108.
  apart(pen, [x + size / 2, y, 0.001], () => {
    const light = css(mix(colour, white, 0.6));
    const type = { size: Math.round(size * 720), colour: light, align: "center" } as const;
    for (const [index, letter] of [...text].entries())
      write({ pen }, letter, 0, (tall * 1000 * (index + 0.5)) / text.length, type);
  });
}

/** Small lamps on a wire from one side to the other. */
export function garland({ pen, wide, mood }: Scene, y: number, sag: number) {
  const colour = tone(0.9, 0.12, 75);
  const count = Math.round(wide * 16);
  for (const lamp of range(count + 1)) {
    // A parabola, with no sag at the ends, three quarters of it at a quarter of the way and all of
    // it in the middle.
    const way = lamp / count,
      at = [way * wide, y + sag * (1 - (way * 2 - 1) ** 2)] as const;
    spot(pen, ...at, 0.022, 0.022, colour, 0.25 + 0.4 * mood.night);
    spot(pen, ...at, 0.007, 0.007, mix(colour, white, 0.7), 1);
  }
}

/** A square or a floor of tiles or boards, which run to a vanishing point. */
export function floor(scene: Scene, y: number, near: Colour, far: Colour, joints?: Colour) {
  const { pen, wide, mood } = scene;
  wash(scene, [y, 1], mix(far, mood.haze, 0.4), far, near);
  if (!joints) return;
  pen.strokeStyle = css(joints, 0.3);
  pen.lineWidth = 0.0015;
  for (const step of range(29).map((line) => line - 14))
    pen.stroke(flow(dots`${wide / 2 + step * 0.035} ${y}, ${wide / 2 + step * 0.3} 1.02`));
}
