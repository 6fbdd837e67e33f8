import type { Canvas } from "@napi-rs/canvas";
import { Impossible } from "../refusal";
import type { Step } from "./anywhere";
import { wallOf } from "./colours";
import { demandFew, isAlive } from "./cutOut";
import { aboveHidden, type Ground, plain, replaceGround } from "./ground";
import type { Order } from "./orders";
import { missingAt, placeOf } from "./place";
import { layOn, tableOf } from "./tabletop";

/** Puts whoever or whatever is on a photo before another ground. */
export function moveBefore(photo: Canvas, ground: Ground): () => Canvas {
  demandFew(photo);
  const shown = aboveHidden(photo);
  const replace = replaceGround(shown, ground);
  return () => {
    replace();
    return shown;
  };
}

/** Where people like to be seen, if they don't say where. */
const usual = ["公园", "海边", "咖啡馆", "樱花", "草原"];

/** Whether whoever is on a photo gets another place, of which there are many that fit its name. */
export const goesElsewhere = (order: Order) =>
  (order.region !== "photo" || order.scene.some(({ meaning }) => meaning?.kind === "place")) &&
  order.region !== "sky" &&
  !isWall(order) &&
  !tableOf(order.place);

/** A wall of one colour, and none that is a place: "城墙" and "砖墙" are painted as such. */
const isWall = ({ scene }: Order) =>
  scene.some(({ text, meaning }) => /墙/.test(text) && !meaning?.draws.setting);

/** Puts whoever is on the photo somewhere else, and goods on a table: they would float before a view. */
export function moveTo(photo: Canvas, order: Order): Step {
  const { place } = order;
  if (isWall(order)) return moveBefore(photo, plain(wallOf(order.tint, order.shade)));
  const table = tableOf(place || (isAlive(photo) ? "" : "木桌"), order.tint);
  if (isAlive(photo) === (table !== undefined))
    throw new Impossible(
      table
        ? `人和宠物放不到“${place}”上，可以换成海边、公园、客厅等背景`
        : `照片里的东西放到“${place}”会悬在半空，可以放在木桌或大理石台面上，或换成纯色背景`,
    );
  if (table) return layOn(photo, table);
  const { seed = 3 } = order;
  const scene = place || usual[seed % usual.length]!;
  const missing = missingAt(scene, seed);
  if (missing)
    throw new Impossible(
      `背景里还画不出“${missing.name}”，可以${missing.rest ? `说“背景换成${missing.rest}”` : "换成海边、雪山、果园、城市、校园、办公室、咖啡馆或纯色背景"}`,
    );
  return moveBefore(photo, placeOf(scene, seed));
}
