import type { Canvas } from "@napi-rs/canvas";
import type { LandName } from "../places/land";
import { Impossible } from "../refusal";
import type { Step } from "./anywhere";
import { wallOf } from "./colours";
import { demandFew, isAlive } from "./cutOut";
import { aboveHidden, type Ground, plain, replaceGround } from "./ground";
import { type Order, refuse } from "./orders";
import { placeOf, wall } from "./place";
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

const placeIn = ({ scene }: Order) => scene.map(({ text }) => text).join("");

/** Where people like to be seen, if they don't say where. */
const usual = ["公园", "海边", "咖啡馆", "樱花", "草原"];

/** Whether whoever is on a photo gets another place, of which there are many that fit its name. */
export const goesElsewhere = (order: Order) =>
  (order.region !== "photo" || order.scene.some(({ meaning }) => meaning?.kind === "place")) &&
  order.region !== "sky" &&
  !/墙/.test(placeIn(order)) &&
  !tableOf(placeIn(order));

/** Out of focus nobody would know them. */
const sights: ReadonlySet<LandName> = new Set<LandName>(["palace", "longWall", "ironTower"]);

/** Puts whoever is on the photo somewhere else, and goods on a table: they would float before a view. */
export function moveTo(photo: Canvas, order: Order): Step {
  const place = placeIn(order);
  // What is sold looks as on a white wall on plain white.
  if (/墙/.test(place))
    return moveBefore(photo, (isAlive(photo) ? wall : plain)(wallOf(order.tint, order.shade)));
  const table = tableOf(place || (isAlive(photo) ? "" : "木桌"), order.tint);
  if (isAlive(photo) === (table !== undefined))
    throw new Impossible(
      table
        ? `人和宠物放不到“${place}”上，可以换成海边、公园、客厅等背景`
        : `照片里的东西放到“${place}”会悬在半空，可以放在木桌或大理石台面上，或换成纯色背景`,
    );
  if (table) return layOn(photo, table);
  const missing = order.scene.find(({ meaning }) => {
    const { thing, land } = meaning?.draws ?? {};
    return land ? land.some((name) => sights.has(name)) : thing;
  });
  if (missing)
    throw new Impossible(
      `“${missing.text}”还不能做背景，可以换成海边、雪山、城市、校园、办公室、咖啡馆或纯色背景`,
    );
  if (place === "")
    return moveBefore(photo, placeOf(usual[(order.seed ?? 0) % usual.length]!, order.seed));
  const isKnown = order.scene.some(({ meaning }) => {
    const { setting, room, mood, land } = meaning?.draws ?? {};
    return setting ?? room ?? land ?? mood;
  });
  if (!isKnown) refuse(order);
  return moveBefore(photo, placeOf(order.scene.map(({ text }) => text).join(" "), order.seed));
}
