import type { Canvas } from "@napi-rs/canvas";
import { hex, mix, scale, tone, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { curved, disc, spot, straight, stroke } from "../renderer/paint";
import { render } from "../renderer/render";
import { shapeThing, type ThingName } from "../things/things";
import { warm } from "./dwellings";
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

/** So many dots are enough for what is far away. */
const FINE = 280;

/** Films show the same ship again and again. */
const painted = new Map<string, Canvas>();

/** A ship in the form that it has beside whoever stands there, and in such a paint. */
const formed = (name: ThingName, size: number, paint?: string) =>
  afloat(size, ({ pen, mood, random }) => {
    const { light, night } = mood;
    const tint = paint ? hex(paint) : undefined;
    const key = [name, paint, night, ...light.key, ...light.sky].join();
    const camera = { zoom: FINE * 0.21, x: FINE / 2, y: FINE * 0.94, distance: 40 };
    const parts = () => shapeThing(name, { main: white, accent: white, tint, random });
    const ship = painted.get(key) ?? render(FINE, FINE, camera, light, parts());
    if (painted.size > 20) painted.clear();
    painted.set(key, ship);
    pen.filter = `brightness(${1 - 0.5 * night})`;
    pen.drawImage(ship, -1.15, -2.1, 2.3, 2.3);
    pen.filter = "none";
    if (night > 0.3) for (const x of [-0.35, 0.3]) spot(pen, x, -0.62, 0.5, 0.5, warm, 0.9);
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
  const awning = straight(pen, mat);
  awning`-0.62 -0.1, -0.6 -0.3, -0.5 -0.42, -0.35 -0.48, 0.1 -0.48, 0.25 -0.42, 0.35 -0.3, 0.37 -0.1`;
  for (const x of [-0.42, -0.2, 0.02, 0.2])
    stroke(pen, scale(mat, 2.2), 0.018)`${x} -0.1, ${x} -0.45`;
  curved(pen, wood)`-1.1 -0.24, -0.7 0.05, 0.7 0.05, 1.1 -0.24, 0.6 -0.12, -0.6 -0.12`;
  stroke(pen, scale(wood, 0.5), 0.03)`0.68 -0.34, 0.95 -0.05, 1.15 0.18`;
});

const fleet = ["#2a6a9c", "#a83a2c", "#2c7a64"].map((paint) => formed("trawler", 0.17, paint));

/** They lie side by side. */
function fishers(scene: Scene, x: number, y: number) {
  for (const place of range(7))
    fleet[place % 3]!(scene, x + (place - 3) * 0.36, y - 0.015 * (place % 2));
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
export const ships = {
  fishers,
  boats: boat,
  sails: formed("toy ⛵", 0.13),
  liner: formed("toy 🚢", 0.2),
  rocks,
};

export type ShipName = keyof typeof ships;
