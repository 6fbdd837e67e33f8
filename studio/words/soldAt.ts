import type { ThingName } from "../things/things";
import { cut } from "./cut";
import type { Draws, Kind } from "./meanings";
import { meaningOf } from "./vocabulary";

/** What one gets in a shop, by its name: bread in a "面包店", a haircut in a "理发店". */
export function soldAt(shop: string): Draws {
  const goods = shop.slice(0, -1);
  const dish = cut(goods).findLast(({ meaning }) => meaning?.kind === "food");
  return (meaningOf(goods) ?? dish?.meaning)?.draws ?? {};
}

/** What stands for goods that have no form of their own. */
const usual: Partial<Record<Kind, ThingName>> = { clothing: "toy 👕", animal: "toy 🦴" };

/** What lies on the shelves of a shop. */
export function waresOf(shop: string): ThingName | undefined {
  const { kind = "thing" } = meaningOf(shop.slice(0, -1)) ?? {};
  return soldAt(shop).thing ?? usual[kind];
}
