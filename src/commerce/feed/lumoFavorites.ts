/*
 * Builds the storage keys for favourite marks and reads back the marked templates of one account
 * and team. Writing and reading share the same key builder, so a mark is found again only under
 * the owner and template it was set for.
 */
import * as v from "valibot";
import { demand, wholeNumber } from "@/core/records";
import type { accountStorage } from "@/core/storage/accountStorage";
import type { LumoTemplate } from "../catalog/catalogRows";
import { isShown } from "../catalog/lumoCatalog";

/** Whose favourites they are. They stay on this phone. */
export interface FavoritesOwner {
  accountId: string;
  teamId: number;
}

function prefixOf({ accountId, teamId }: FavoritesOwner): string {
  // The pattern admits no colon, so an account id can't run into the parts of the key after it.
  const isValid = /^[\w-]{1,200}$/.test(accountId) && v.is(wholeNumber(1), teamId);
  demand(isValid, "请先核对当前账号与团队");
  return `tarvo.mobile.template-favorites.v1:${accountId}:${teamId}:`;
}

export function lumoFavoriteKey(owner: FavoritesOwner, templateId: number): string {
  const prefix = prefixOf(owner);
  demand(v.is(wholeNumber(1), templateId), "原模板编号无效");
  return `${prefix}lumo-${templateId}`;
}

type Storage = Pick<typeof accountStorage, "getAllKeys" | "getItem">;

export const marked = "1";

/** The marked ones of these templates, in their order. */
export async function readLumoFavorites(
  storage: Storage,
  owner: FavoritesOwner,
  templates: readonly LumoTemplate[],
): Promise<LumoTemplate[]> {
  const prefix = prefixOf(owner);
  // A Map keeps its order of insertion, and that is what gives the result the order of the
  // templates.
  const offered = new Map(
    templates.filter(isShown).map((template) => [lumoFavoriteKey(owner, template.id), template]),
  );
  const keys = [...new Set(await storage.getAllKeys())].filter(
    (key) => key.startsWith(prefix) && offered.has(key),
  );
  // One failed read rejects the whole list. The values keep the order of the keys, which the
  // filter by index relies on.
  const values = await Promise.all(keys.map((key) => storage.getItem(key)));
  const kept = new Set(keys.filter((_, index) => values[index] === marked));
  return [...offered].flatMap(([key, template]) => (kept.has(key) ? template : []));
}
