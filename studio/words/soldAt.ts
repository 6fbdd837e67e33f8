import { cut } from "./cut";
import type { Draws } from "./meanings";
import { meaningOf } from "./vocabulary";

/** What one gets in a shop, by its name: bread in a "面包店", a haircut in a "理发店". */
export function soldAt(shop: string): Draws {
  const goods = shop.slice(0, -1);
  const dish = cut(goods).findLast(({ meaning }) => meaning?.kind === "food");
  return (meaningOf(goods) ?? dish?.meaning)?.draws ?? {};
}
