import type { Canvas } from "@napi-rs/canvas";
import { paintedPlace } from "../photos/paintedPlace";
import { Impossible } from "../refusal";
import { cut } from "../words/cut";
import type { Step } from "./anywhere";
import { wallOf } from "./colours";
import { isAlive } from "./cutOut";
import { aboveHidden, type Ground, plain, replaceGround } from "./ground";
import type { Order } from "./orders";
import { seenAt } from "./place";
import { layOn, tableOf } from "./tabletop";
import { isPainted, lookFrom, viewFor } from "./views";

/** Puts whoever or whatever is on a photo before another ground. */
export function moveBefore(photo: Canvas, ground: Ground): () => Canvas {
  const shown = aboveHidden(photo);
  const replace = replaceGround(shown, ground);
  return () => {
    replace();
    return shown;
  };
}

/** Where people like to be seen, if they don't say where. */
const usual = ["公园", "海边", "草地", "树林"];

/** Whether whoever is on a photo gets another place, of which there are many that fit its name. */
export const goesElsewhere = (order: Order) =>
  (order.region !== "photo" || order.scene.some(({ meaning }) => meaning?.kind === "place")) &&
  order.region !== "sky" &&
  !isWall(order) &&
  !tableOf(order.place);

/** A wall of one colour, and none that is a place, such as "城墙" and "砖墙". */
const isWall = ({ scene }: Order) =>
  scene.some(({ text, meaning }) => /墙/.test(text) && !meaning?.draws.setting);

/** Puts whoever is on the photo somewhere else, and goods on a table: they would float before a view. */
export async function moveTo(photo: Canvas, order: Order): Promise<Step> {
  const { place } = order;
  if (isWall(order)) return moveBefore(photo, plain(wallOf(order.tint, order.shade)));
  const table = tableOf(place || (isAlive(photo) ? "" : "木桌"), order.tint);
  if (isAlive(photo) === (table !== undefined))
    throw new Impossible(
      table
        ? `人和宠物放不到“${place}”上，可以换成海边、公园、办公室等背景`
        : `照片里的东西放到“${place}”会悬在半空，可以放在木桌或大理石台面上，或换成纯色背景`,
    );
  if (table) return layOn(photo, table);
  const { seed = 3, scene } = order;
  const view = viewFor(scene.length > 0 ? scene : cut(usual[seed % usual.length]!));
  if (!view && isPainted(scene)) return moveBefore(photo, paintedPlace(scene[0]!.text, seed));
  if (!view)
    throw new Impossible(
      `没有“${place}”的背景，可以换成海边、公园、草地、树林、雪地、果园、街道、停车场、商场、客厅、教室、餐厅、办公室、走廊或纯色背景`,
    );
  return moveBefore(photo, seenAt(await lookFrom(view, seed)));
}
