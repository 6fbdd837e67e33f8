import { css } from "../renderer/colour";
import { range } from "../renderer/curves";
import { oval, type Pen } from "../renderer/paint";
import type { Part } from "../renderer/sculpt";
import { white } from "../things/making";
import type { Room } from "./furniture";
import { isNight } from "./lamplight";
import type { LandName } from "./land";
import { landscape } from "./landscape";
import { type Draw, type Piece, panel } from "./panels";

type View = Pick<Room, "mood" | "random">;

/** A window in the wall behind, and what is seen through it. */
export const outlook = (room: View, place: Piece, panes: number, isCity = true): Part[] =>
  panel(place, glass(room, panes, isCity), { colour: white }, 0.6);

/** What words tell of, or else a city or trees. */
function landOutside(mood: Room["mood"], isCity: boolean): LandName[] {
  const { outside, falls } = mood;
  // At night one sees lit windows, and no trees.
  const usual: LandName[] = isCity || isNight(mood) ? ["city"] : ["leafy", "meadow"];
  const land = outside ? [outside] : usual;
  if (falls === "snow") return [...land, "snowfield"];
  return falls === "fireworks" ? [...land, falls] : land;
}

/** The land outside behind so many panes. */
export const glass =
  ({ mood, random }: View, panes: number, isCity: boolean): Draw =>
  (pen, wide, tall) => {
    pen.save();
    pen.scale(tall, tall);
    landscape(landOutside(mood, isCity), true).back({ pen, wide: wide / tall, mood, random });
    pen.restore();
    letFall(pen, { mood, random }, wide, tall);
    pen.fillStyle = css(white);
    for (const bar of range(panes + 1)) pen.fillRect((bar / panes) * wide - 0.05, 0, 0.1, tall);
  };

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
