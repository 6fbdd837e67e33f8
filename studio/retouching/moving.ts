import type { Canvas } from "@napi-rs/canvas";
import { Impossible } from "../refusal";
import { demandFew, isAlive } from "./cutOut";
import { demandFree, type Ground, replaceGround, sceneOf } from "./ground";
import { type Order, refuse } from "./orders";
import { layOn, tableOf } from "./tabletop";

/** Puts whoever or whatever is on a photo before another ground. */
export function moveBefore(photo: Canvas, ground: Ground): () => void {
  demandFree(photo);
  demandFew(photo);
  return replaceGround(photo, ground);
}

const placeIn = ({ scene }: Order) => scene.map(({ text }) => text).join("");

/** Whether whoever is on a photo gets another place, of which there are many that fit its name. */
export const goesElsewhere = (order: Order) =>
  (order.region !== "photo" || order.scene.some(({ meaning }) => meaning?.kind === "place")) &&
  order.region !== "sky" &&
  !tableOf(placeIn(order));

/** Puts whoever is on the photo somewhere else, and goods on a table: they would float before a view. */
export function moveTo(photo: Canvas, order: Order): () => void {
  const place = placeIn(order);
  const table = tableOf(place, order.tint);
  if (isAlive(photo) === (table !== undefined))
    throw new Impossible(
      table
        ? `人和宠物放不到“${place}”上，可以换成海边、公园、客厅等背景`
        : `照片里的东西放到“${place}”会悬在半空，可以放在木桌或大理石台面上，或换成纯色背景`,
    );
  if (table) return layOn(photo, table);
  const missing = order.scene.find(({ meaning }) => meaning?.draws.thing && !meaning.draws.land);
  if (missing)
    throw new Impossible(
      `“${missing.text}”还不能做背景，可以换成海边、雪山、城市、校园、办公室、咖啡馆或纯色背景`,
    );
  const isKnown = order.scene.some(({ meaning }) => {
    const { setting, room, mood, land } = meaning?.draws ?? {};
    return setting ?? room ?? land ?? mood;
  });
  if (!isKnown) refuse(order);
  return moveBefore(photo, sceneOf(order.scene.map(({ text }) => text).join(" "), order.seed));
}
