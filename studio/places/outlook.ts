import { css, mix, tone } from "../renderer/colour";
import { range } from "../renderer/curves";
import { oval, type Pen } from "../renderer/paint";
import type { Part } from "../renderer/sculpt";
import { white } from "../things/making";
import { clouds, sky, sun } from "./air";
import { skyline } from "./buildings";
import type { Room } from "./furniture";
import { type Draw, type Piece, panel } from "./panels";
import { puffs, type Scene, wash } from "./scenery";
import { lights } from "./skies";

type View = Pick<Room, "mood" | "random">;

/** A window in the wall behind, and what is seen through it. */
export const outlook = (room: View, place: Piece, panes: number, isCity = true): Part[] =>
  panel(place, glass(room, panes, isCity), { colour: white }, 0.6);

/** A city or a garden behind so many panes. */
export const glass =
  ({ mood, random }: View, panes: number, isCity: boolean): Draw =>
  (pen, wide, tall) => {
    pen.save();
    pen.scale(tall, tall);
    const scene = { pen, wide: wide / tall, mood, random };
    paintAir(scene);
    if (isCity) {
      skyline(scene, 0.95, 0.5, 0.65, tone(0.5, 0.05, 250));
      skyline(scene, 1, 0.34, 0.3, tone(0.4, 0.05, 250));
    } else paintTrees(scene);
    if (mood.falls === "fireworks") lights.fireworks(scene, 1);
    pen.restore();
    letFall(pen, { mood, random }, wide, tall);
    pen.fillStyle = css(white);
    for (const bar of range(panes + 1)) pen.fillRect((bar / panes) * wide - 0.05, 0, 0.1, tall);
  };

const isWhite = ({ falls, night }: Room["mood"]) => falls === "snow" && night < 0.6;

function paintAir(scene: Scene) {
  const { mood } = scene;
  if (isWhite(mood)) return wash(scene, [0, 1], tone(0.62, 0.03, 250), tone(0.8, 0.02, 250));
  sky(scene, 1);
  clouds(scene);
  // One looks for the moon, and for a sun that rises or sets.
  const isLow = mood.sun[1] > 0.4;
  if ((mood.night > 0.9 || isLow) && !mood.falls) sun(scene, isLow ? 0.09 : 0.05);
}

function paintTrees(scene: Scene) {
  const { mood } = scene;
  const { leaves = 140 } = mood;
  const isInBloom = leaves < 30 || leaves > 300;
  const colours = [0.42, 0.52, 0.64].map((light) =>
    isWhite(mood) && !isInBloom
      ? tone(light + 0.3, 0.02, 250)
      : mix(tone(light + (isInBloom ? 0.2 : 0), 0.1, leaves), mood.haze, 0.2),
  );
  // Whoever names blossoms looks for them.
  const from = isInBloom ? 0.35 : 0.78;
  puffs(scene, { count: 60, from, to: 1.05, size: [0.06, 0.13], flat: 1, colours });
}

/** Snow behind the panes, or rain that runs down on them. */
function letFall(pen: Pen, { mood: { falls }, random }: View, wide: number, tall: number) {
  if (!falls || falls === "fireworks") return;
  pen.fillStyle = css(white, falls === "snow" ? 0.95 : 0.6);
  for (const _ of range(9 * wide * tall)) {
    const [x, y] = [random.next() * wide, random.next() * tall];
    if (falls === "snow") {
      // Small ones would be lost behind whoever is at the window.
      const size = random.between(0.03, 0.1);
      oval(pen, x, y, size, size);
    } else pen.fillRect(x, y, 0.014, random.between(0.12, 0.5));
  }
}
