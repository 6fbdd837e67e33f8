/*
 * Keeps a member's favourite templates per account and team, on the service where it offers that
 * and otherwise on the phone. `read` comes first: it tells which of the two holds, and its
 * `localOnly` is handed on to `set`. Replies of the service pass through `send`, which checks
 * their owner and ids before they are used. Changes to the service count only once a returned
 * collection shows them.
 */
import * as v from "valibot";
import { isNotOffered, RequestError, requestForAccount } from "@/core/net/accountClient";
import { demand, reader, wholeNumber } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { orlimTemplates } from "./orlimTemplateCatalog";

export interface FavoritesScope {
  accountId: string;
  teamId: number;
}

export interface TemplateFavoritesResult {
  ids: number[];
  /** The service keeps no favourites, so they are this phone's. */
  localOnly: boolean;
}

const known = new Set(orlimTemplates.map(({ id }) => id));
/**
 * One unknown or repeated id fails the whole list, so a template dropped from the catalogue makes
 * a record that holds it unreadable.
 */
const templateIds = v.pipe(
  v.array(v.number()),
  v.check((ids) => ids.every((id) => known.has(id)) && new Set(ids).size === ids.length),
);

export function favoriteKey({ accountId, teamId }: FavoritesScope): string {
  // The pattern lets no colon into the account id, so the parts of the key can't run together.
  const isValid = /^[\w-]{1,200}$/.test(accountId) && v.is(wholeNumber(1), teamId);
  demand(isValid, "请先选择有效账号与团队");
  return `tarvo.mobile.template-favorites.v1:${accountId}:${teamId}`;
}

/** Favourites on this phone, the newest first. */
function deviceRecord(scope: FavoritesScope) {
  const { accountId, teamId } = scope;
  const readRecord = reader(
    v.object({
      version: v.literal(1),
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      ids: templateIds,
    }),
    "本机收藏范围需核对",
  );
  return storedRecord(favoriteKey(scope), readRecord, {
    name: "本机收藏",
    unsaved: "收藏保存尚未确认，请重试",
  });
}

async function setOnDevice(scope: FavoritesScope, id: number, saved: boolean): Promise<number[]> {
  const { ids } = await deviceRecord(scope).change((kept) => {
    // The id is taken out before it is put in front, so saving twice leaves one entry: saving b in
    // [a, b] gives [b, a].
    const others = (kept?.ids ?? []).filter((other) => other !== id);
    return { version: 1 as const, ...scope, ids: saved ? [id, ...others] : others };
  });
  return ids;
}

function readCloudCollection(value: unknown, { accountId, teamId }: FavoritesScope) {
  const readOwned = reader(
    v.object({
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      ids: v.array(v.unknown()),
      removed: v.array(v.unknown()),
    }),
    "收藏不属于当前账号与团队",
  );
  const { ids, removed } = readOwned(value);
  // Checked as one list, so that an id can't be both kept and removed. The kept ones stand first
  // and are cut off again by their count: two ids and one removed give three seen, of which the
  // first two are returned.
  const seen = reader(templateIds, "云端同款收藏记录无效")([...ids, ...removed]);
  return { ids: seen.slice(0, ids.length), seen };
}

type Collection = ReturnType<typeof readCloudCollection>;

const inCloud = ({ ids }: Collection): TemplateFavoritesResult => ({ ids, localOnly: false });

async function send(scope: FavoritesScope, body?: object) {
  const path = `mobile/profile/favorites?teamId=${scope.teamId}`;
  const { value } = await requestForAccount(scope.accountId, path, body);
  return readCloudCollection(value, scope);
}

/**
 * Favourites on the service. Those of this phone are copied there once, when it can be reached; `say`
 * gets what became of them if they can't be read.
 */
async function read(
  scope: FavoritesScope,
  say: (notice: string) => void,
): Promise<TemplateFavoritesResult> {
  const { record, notice } = await deviceRecord(scope).readOrSetAside();
  const kept = record?.ids ?? [];
  say(notice);
  let collection: Collection;
  try {
    collection = await send(scope);
  } catch (error) {
    if (isNotOffered(error)) return { ids: kept, localOnly: true };
    throw error;
  }
  // Removed ids count as seen. Without them, a favourite deleted on the service would come back
  // from the phone's record, which isn't cleared after the copy.
  const importIds = kept.filter((id) => !collection.seen.includes(id));
  if (importIds.length > 0) {
    collection = await send(scope, { importIds });
    const isMerged = importIds.every((id) => collection.seen.includes(id));
    demand(isMerged, "旧设备收藏同步尚未确认，请重新读取");
  }
  return inCloud(collection);
}

/** `localOnly` is what the last reading said. */
async function set(
  scope: FavoritesScope,
  id: number,
  saved: boolean,
  localOnly: boolean,
): Promise<TemplateFavoritesResult> {
  demand(known.has(id), "同款模板身份无法核验");
  if (localOnly) return { ids: await setOnDevice(scope, id, saved), localOnly };
  // Taking away needs the id among the removed; being in neither list is no confirmation.
  const isSet = ({ ids, seen }: Collection) => seen.includes(id) && ids.includes(id) === saved;
  let collection: Collection;
  try {
    collection = await send(scope, { templateId: id, saved });
  } catch (error) {
    // A status below 500 is a plain refusal, so there is nothing to look up.
    if (error instanceof RequestError && error.status < 500) throw error;
    // The answer was lost, but the change may have been made.
    collection = await send(scope);
    if (!isSet(collection)) throw error;
  }
  demand(isSet(collection), "收藏保存尚未确认，请重新读取");
  return inCloud(collection);
}

export const templateFavorites = { read, set };
