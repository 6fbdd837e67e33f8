import * as v from "valibot";
import { createSerial } from "@/core/flow/serial";
import { RequestError, requestForAccount } from "@/core/net/accountClient";
import { demand, reader, wholeNumber } from "@/core/records";
import { accountStorage } from "@/core/storage/accountStorage";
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
const templateIds = v.pipe(
  v.array(v.number()),
  v.check((ids) => ids.every((id) => known.has(id)) && new Set(ids).size === ids.length),
);
const demandTemplate = (id: number) => demand(known.has(id), "同款模板身份无法核验");

export function favoriteKey({ accountId, teamId }: FavoritesScope): string {
  const isValid = /^[\w-]{1,200}$/.test(accountId) && v.is(wholeNumber(1), teamId);
  demand(isValid, "请先选择有效账号与团队");
  return `tarvo.mobile.template-favorites.v1:${accountId}:${teamId}`;
}

function decode(text: string, { accountId, teamId }: FavoritesScope): number[] {
  const readRecord = reader(
    v.object({
      version: v.literal(1),
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      ids: templateIds,
    }),
    "本机收藏范围需核对",
  );
  return readRecord(parse(text)).ids;
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    throw new Error("本机收藏读取失败，请保留原记录重试");
  }
}

type FavoritesStorage = Pick<typeof accountStorage, "getItem" | "setItem">;

/** Favourites on this phone, the newest first. */
function createTemplateFavorites(storage: FavoritesStorage) {
  const serial = createSerial();

  async function read(scope: FavoritesScope): Promise<number[]> {
    const text = await storage.getItem(favoriteKey(scope));
    return text === null ? [] : decode(text, scope);
  }

  /** A write that reported a failure may still have happened; what is stored decides. */
  async function store(key: string, text: string) {
    let failure: unknown = new Error("收藏保存尚未确认，请重试");
    await storage.setItem(key, text).catch((error: unknown) => {
      failure = error;
    });
    if ((await storage.getItem(key)) !== text) throw failure;
  }

  async function set(scope: FavoritesScope, id: number, saved: boolean): Promise<number[]> {
    const { accountId, teamId } = scope;
    const key = favoriteKey(scope);
    demandTemplate(id);
    return serial(key, async () => {
      const others = (await read(scope)).filter((other) => other !== id);
      const ids = saved ? [id, ...others] : others;
      await store(key, JSON.stringify({ version: 1, accountId, teamId, ids }));
      return ids;
    });
  }

  return { read, set };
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
  const seen = reader(templateIds, "云端同款收藏记录无效")([...ids, ...removed]);
  return { ids: seen.slice(0, ids.length), seen };
}

type Collection = ReturnType<typeof readCloudCollection>;

const notOffered = [
  "手机预览接口不存在",
  "账号接口不存在",
  "此功能的手机版服务尚未部署到服务器，暂时无法使用。",
];
const isNotOffered = (error: unknown) =>
  error instanceof RequestError && error.status === 404 && notOffered.includes(error.message);

const inCloud = ({ ids }: Collection): TemplateFavoritesResult => ({ ids, localOnly: false });

/** Favourites on the service. Those of this phone are copied there once, when it can be reached. */
function createAccountFavorites(
  device: ReturnType<typeof createTemplateFavorites>,
  call: typeof requestForAccount,
) {
  const send = async (scope: FavoritesScope, body?: object) => {
    const path = `mobile/profile/favorites?teamId=${scope.teamId}`;
    return (await call(scope.accountId, path, body)).value;
  };

  async function read(scope: FavoritesScope): Promise<TemplateFavoritesResult> {
    const kept = await device.read(scope);
    let reply: unknown;
    try {
      reply = await send(scope);
    } catch (error) {
      if (isNotOffered(error)) return { ids: kept, localOnly: true };
      throw error;
    }
    const collection = readCloudCollection(reply, scope);
    const importIds = kept.filter((id) => !collection.seen.includes(id));
    if (importIds.length === 0) return inCloud(collection);
    const merged = readCloudCollection(await send(scope, { importIds }), scope);
    const isMerged = importIds.every((id) => merged.seen.includes(id));
    demand(isMerged, "旧设备收藏同步尚未确认，请重新读取");
    return inCloud(merged);
  }

  /** `localOnly` is what the last reading said. */
  async function set(
    scope: FavoritesScope,
    id: number,
    saved: boolean,
    localOnly: boolean,
  ): Promise<TemplateFavoritesResult> {
    if (localOnly) return { ids: await device.set(scope, id, saved), localOnly };
    demandTemplate(id);
    const isSet = ({ ids, seen }: Collection) => seen.includes(id) && ids.includes(id) === saved;
    let reply: unknown;
    try {
      reply = await send(scope, { templateId: id, saved });
    } catch (error) {
      if (error instanceof RequestError && error.status < 500) throw error;
      // The answer was lost, but the change may have been made.
      const collection = readCloudCollection(await send(scope), scope);
      if (isSet(collection)) return inCloud(collection);
      throw error;
    }
    const collection = readCloudCollection(reply, scope);
    demand(isSet(collection), "收藏保存尚未确认，请重新读取");
    return inCloud(collection);
  }

  return { read, set };
}

export const templateFavorites = createAccountFavorites(
  createTemplateFavorites(accountStorage),
  requestForAccount,
);
