/*
 * Paints cranes, flying or standing, and a flock of small far birds. The flying crane is drawn in
 * its own units on a scaled pen, while the standing one has each point and breadth turned into
 * sheet measures before it goes to the brush. In both, the order of painting decides what hides
 * what, and `side`, 1 or -1, mirrors the bird.
 */
import { css, hex } from "../../renderer/colour";
import { dots, range } from "../../renderer/curves";
import { apart, type Dot, disc, flow, line, oval, stroke } from "../../renderer/paint";
import { brush, type Scroll, wash, wayThrough } from "./scroll";

const cinnabar = hex("#b8321f");

/** A crane in the air, flying to one side. */
export function paintFlyingCrane(scroll: Scroll, [x, y]: Dot, size: number, side: number) {
  const { pen, paper, ink } = scroll;
  apart(pen, [x, y, 1, -0.1 * side], () => {
    // The head lies at positive x, so a `side` of -1 turns the bird to the left. Size is applied
    // here and not in `apart`, because the mirrored width needs a factor of its own.
    pen.scale(size * side, size);
    paintWing(scroll, dots`0.2 -0.02, 0.36 -0.42, 0.28 -0.86`);
    const body = flow(
      dots`0.46 -0.05, 0.1 -0.11, -0.3 -0.04, -0.5 0.03, -0.1 0.11, 0.28 0.07`,
      true,
    );
    wash(pen, body, [css(ink, 0.6), css(paper)], 0, 0.018);
    stroke(pen, ink, 0.018)`-0.42 0.03, -0.7 0.07, -1 0.05`;
    stroke(pen, ink, 0.018)`0.9 -0.05, 1.12 -0.03`;
    stroke(pen, ink, 0.05)`0.42 0, 0.64 0.03, 0.9 -0.05`;
    disc(pen, 0.9, -0.08, 0.035, css(cinnabar));
    // The second wing comes after the body and lies over it; the first came before and is partly
    // hidden.
    paintWing(scroll, dots`0.16 -0.04, 0.08 -0.5, -0.2 -1.05`);
  });
}

/** Feathers side by side along a wing; those next to the body are black. */
function paintWing({ pen, paper, ink }: Scroll, bone: readonly Dot[]) {
  const way = wayThrough(bone);
  for (const index of range(15)) {
    // Goes from the tip, 1, to the shoulder, 0, so feathers nearer the body overlap those further
    // out.
    const part = 1 - index / 14;
    const [x, y] = way(part);
    const long = 0.5 - 0.16 * part;
    const turn = 0.25 - 0.75 * part;
    const end: Dot = [x - Math.cos(turn) * long, y + Math.sin(turn) * long];
    const feather: Dot[] = [[x, y], [(x + end[0]) / 2, (y + end[1]) / 2 - 0.02], end];
    // True for the last six of the fifteen: index 8 gives 0.43 and stays pale, index 9 gives 0.36.
    const isBlack = part < 0.42;
    // A broad dark line under a narrower one of paper leaves an edge of 0.0125 on each side. On
    // black feathers the paper stops after 0.4 of the length, so their ends stay dark.
    line(pen, feather, 0.085, css(ink, isBlack ? 0.95 : 0.42));
    line(
      pen,
      isBlack
        ? [
            [x, y],
            [x * 0.6 + end[0] * 0.4, y * 0.6 + end[1] * 0.4],
          ]
        : feather,
      0.06,
      paper,
    );
  }
  line(pen, bone, 0.02, css(ink, 0.7));
}

/** A crane that stands, and looks to one side. */
export function paintStandingCrane(scroll: Scroll, [x, y]: Dot, size: number, side: number) {
  const { pen, paper, random } = scroll;
  // The place given is the ground between the feet, and up is negative. The crown lies near -1.02,
  // so `size` is about the height of the bird.
  const own = (places: readonly Dot[]) =>
    places.map(([across, up]): Dot => [x + side * across * size, y + up * size]);
  const draw = (places: readonly Dot[], broad: number, dark = 0.85) =>
    brush(scroll, own(places), broad * size, { dark });
  draw(dots`0.03 -0.44, 0.06 -0.22, 0.03 0, 0.1 0.015`, 0.016);
  draw(dots`-0.05 -0.42, -0.03 -0.2, -0.07 0.02, 0 0.035`, 0.016);
  for (const index of range(9)) {
    const low = index * 0.012;
    const end = random.between(-0.3, -0.2) + low;
    draw(dots`-0.12 ${-0.56 + low}, -0.3 ${-0.48 + low}, ${-0.4 + low} ${end}`, 0.05);
  }
  const body = own(
    dots`0.2 -0.68, 0.06 -0.7, -0.14 -0.62, -0.3 -0.47, -0.2 -0.41, 0 -0.4, 0.14 -0.48`,
  );
  // Paper fills the body after legs and tail, to hide where they begin; its outline and feathers
  // must follow, or they would be covered too.
  pen.fillStyle = css(paper);
  pen.fill(flow(body, true));
  draw(dots`0.2 -0.69, 0.06 -0.7, -0.14 -0.62, -0.3 -0.47`, 0.013, 0.7);
  draw(dots`-0.26 -0.43, 0 -0.4, 0.14 -0.48, 0.2 -0.6`, 0.013, 0.55);
  for (const index of range(7)) {
    const [across, up] = [0.1 - 0.05 * index, -0.63 + 0.022 * index];
    draw(
      dots`${across} ${up}, ${across - 0.07} ${up + 0.05}, ${across - 0.15} ${up + 0.09}`,
      0.009,
      0.4,
    );
  }
  draw(dots`0.17 -0.63, 0.25 -0.74, 0.19 -0.86, 0.2 -0.96, 0.25 -1`, 0.05, 0.92);
  draw(dots`0.23 -1, 0.31 -0.985, 0.42 -0.95`, 0.024, 0.75);
  // Goes through `own` like the strokes, so the red spot stays on the head when the bird is
  // mirrored.
  const [[left, top]] = own([[0.235, -1.02]]) as [Dot];
  pen.fillStyle = css(cinnabar);
  oval(pen, left, top, 0.024 * size, 0.014 * size);
}

/** A few birds, far away. */
export function paintBirds(scroll: Scroll, [x, y]: Dot) {
  const { random } = scroll;
  for (const index of range(7)) {
    // Neighbours are 0.022 apart and each strays by at most 0.01, so they never change places
    // along the row.
    const [at, high] = [
      x + index * 0.022 + random.between(-0.01, 0.01),
      y - index * 0.008 + random.between(-0.012, 0.012),
    ];
    const size = random.between(0.007, 0.012);
    for (const side of [-1, 1])
      brush(
        scroll,
        [
          [at, high],
          [at + side * size * 0.5, high - size * 0.5],
          [at + side * size, high - size * 0.25],
        ],
        size * 0.24,
        { dark: 0.75 },
      );
  }
}
