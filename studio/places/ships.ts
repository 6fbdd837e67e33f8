import { css, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { boxes, curved, disc, spot, straight, stroke } from "../renderer/paint";
import { lit, type Scene } from "./scenery";

/** Draws a ship of length 2 that swims at 0 0, and its image in the water. */
const afloat =
  (size: number, draw: (scene: Scene) => void) => (scene: Scene, x: number, y: number) => {
    const { pen } = scene;
    for (const [turn, alpha] of dots`-0.6 0.3, 1 1`) {
      pen.save();
      pen.globalAlpha = alpha;
      pen.translate(x, y);
      pen.scale(size, size * turn);
      draw(scene);
      pen.restore();
    }
  };

const sail = afloat(0.13, (scene) => {
  const { pen, mood } = scene;
  const cloth = mix(lit(scene, tone(0.9, 0.06, 60)), mood.glow, 0.15),
    wood = css(lit(scene, tone(0.42, 0.08, 40)));
  curved(pen, wood)`-0.95 -0.2, -0.7 0.04, 0.65 0.04, 1.05 -0.26, 0.4 -0.17, -0.4 -0.15`;
  pen.fillRect(-0.02, -1.75, 0.035, 1.6);
  curved(pen, cloth)`0.06 -1.7, 0.5 -0.95, 0.85 -0.32, 0.06 -0.3`;
  straight(pen, scale(cloth, 0.78))`-0.07 -1.6, -0.07 -0.3, -0.72 -0.28`;
});

const liner = afloat(0.2, (scene) => {
  const { pen, mood } = scene;
  const hull = lit(scene, tone(0.3, 0.07, 255)),
    deck = lit(scene, white);
  straight(pen, hull)`-1 -0.2, -0.88 0.03, 0.85 0.03, 1.08 -0.25`;
  const decks = dots`-0.8 0.78, -0.66 0.62, -0.5 0.45`;
  for (const [floor, [from, to]] of decks.entries()) {
    const y = -0.32 - floor * 0.12;
    boxes(pen, scale(deck, 1 - floor * 0.04))`${from} ${y} ${to - from} 0.13`;
    pen.fillStyle = css(mood.night > 0.3 ? tone(0.88, 0.12, 75) : scale(hull, 1.3));
    for (const window of range(18 - floor * 3))
      pen.fillRect(from + 0.05 + window * 0.085, y + 0.04, 0.05, 0.045);
  }
  const red = lit(scene, tone(0.58, 0.19, 27));
  straight(pen, red)`-0.2 -0.56, -0.17 -0.82, -0.03 -0.82, -0.04 -0.56`;
  straight(pen, red)`0.12 -0.56, 0.15 -0.82, 0.29 -0.82, 0.28 -0.56`;
  if (mood.night > 0.3) spot(pen, 0, -0.4, 1.3, 0.6, tone(0.85, 0.13, 70), 0.25);
});

/** A flat boat with a black awning, and a man with a straw hat at its oar. */
const boat = afloat(0.11, (scene) => {
  const { pen } = scene;
  const wood = lit(scene, tone(0.46, 0.07, 50)),
    mat = lit(scene, tone(0.3, 0.02, 60)),
    coat = lit(scene, tone(0.42, 0.08, 250));
  curved(pen, coat)`0.5 -0.1, 0.53 -0.4, 0.62 -0.5, 0.71 -0.4, 0.74 -0.1`;
  disc(pen, 0.62, -0.54, 0.075, lit(scene, tone(0.75, 0.06, 55)));
  straight(pen, lit(scene, tone(0.78, 0.09, 80)))`0.42 -0.55, 0.62 -0.72, 0.82 -0.55`;
  straight(
    pen,
    mat,
  )`-0.62 -0.1, -0.6 -0.3, -0.5 -0.42, -0.35 -0.48, 0.1 -0.48, 0.25 -0.42, 0.35 -0.3, 0.37 -0.1`;
  for (const x of [-0.42, -0.2, 0.02, 0.2])
    stroke(pen, scale(mat, 2.2), 0.018)`${x} -0.1, ${x} -0.45`;
  curved(pen, wood)`-1.1 -0.24, -0.7 0.05, 0.7 0.05, 1.1 -0.24, 0.6 -0.12, -0.6 -0.12`;
  stroke(pen, scale(wood, 0.5), 0.03)`0.68 -0.34, 0.95 -0.05, 1.15 0.18`;
});

/** A fishing boat with its cabin, and lines from its mast. */
const fisher = afloat(0.17, (scene) => {
  const { pen, random } = scene;
  const hull = lit(
      scene,
      random.pick([tone(0.5, 0.13, 245), tone(0.52, 0.17, 28), tone(0.5, 0.1, 165)]),
    ),
    deck = lit(scene, white),
    rope = lit(scene, tone(0.35, 0.03, 60));
  stroke(pen, rope, 0.035)`0.1 -0.2, 0.1 -1.25`;
  stroke(pen, rope, 0.012)`-0.85 -0.3, 0.1 -1.2, 0.95 -0.4`;
  boxes(pen, deck)`-0.55 -0.62 0.5 0.5`;
  boxes(pen, scale(hull, 1.2))`-0.6 -0.68 0.6 0.07`;
  boxes(pen, lit(scene, tone(0.4, 0.05, 235)))`-0.48 -0.55 0.15 0.15, -0.26 -0.55 0.15 0.15`;
  curved(pen, hull)`-0.95 -0.28, -0.8 0.06, 0.75 0.06, 1.08 -0.42, 0.5 -0.24, -0.4 -0.2`;
  stroke(pen, deck, 0.04)`-0.92 -0.2, 0.5 -0.15, 0.98 -0.3`;
});

/** They lie side by side. */
function fishers(scene: Scene, x: number, y: number) {
  for (const place of range(7)) fisher(scene, x + (place - 3) * 0.36, y - 0.015 * (place % 2));
}

/** Dark stones, and the surf that breaks on them. */
const rocks = afloat(0.17, (scene) => {
  const { pen, mood } = scene;
  const stone = lit(scene, tone(0.46, 0.02, 60)),
    foam = mix(white, mood.sky[1], 0.12 + 0.35 * mood.night);
  for (const x of [-0.75, 0.2, 0.6]) spot(pen, x, -0.2, 0.5, 0.55, foam, 0.75);
  straight(pen, scale(stone, 0.8))`-0.2 0.03, -0.1 -0.62, 0.12 -0.85, 0.36 -0.7, 0.62 0.03`;
  straight(pen, stone)`-0.85 0.03, -0.7 -0.36, -0.42 -0.55, -0.12 -0.4, 0.08 0.03`;
  straight(pen, scale(stone, 0.62))`0.3 0.03, 0.48 -0.34, 0.72 -0.42, 0.98 0.03`;
  for (const x of range(13)) spot(pen, x / 6 - 1, 0.02 - 0.06 * (x % 3), 0.17, 0.1, foam, 0.9);
});

/** What lies in the water. */
export const ships = { fishers, boats: boat, sails: sail, liner, rocks };

export type ShipName = keyof typeof ships;
