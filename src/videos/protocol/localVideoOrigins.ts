import * as v from "valibot";
import { parseJson, uuid } from "@/core/records";
import { accountStorage } from "@/core/storage/accountStorage";
import { readableReceipt, receiptProfiles } from "./videoReceipt";
import { videoReceiptScope } from "./videoReceipts";

/** What this phone knows of a film that the service stored without its tool. */
export interface VideoOrigin {
  id: string;
  requestId: string;
  teamId: number;
  profileId?: number;
}

const ids = v.record(v.string(), v.unknown());

/** Finds the request behind a film's id. The phone's records are read once, when first asked. */
export function localVideoOriginLookup(accountId: string, teamId: number) {
  let origins: Promise<Map<string, VideoOrigin | undefined>> | undefined;
  return async (id: string): Promise<VideoOrigin | undefined> => {
    origins ??= readOrigins(accountId, teamId);
    return (await origins).get(id);
  };
}

async function readOrigins(accountId: string, teamId: number) {
  const { legacyKey } = videoReceiptScope(accountId, teamId);
  const profiles = ["generic", ...receiptProfiles].join("|");
  const place = new RegExp(`^(?::entry-(${profiles})(?::(form|template-\\d+|history-origins))?)?$`);
  /** A film that two requests claim has no origin. */
  const origins = new Map<string, VideoOrigin | undefined>();

  function note(id: unknown, requestId: unknown, profileId?: number) {
    if (!v.is(uuid, id) || !v.is(uuid, requestId)) return;
    const known = origins.get(id);
    if (!origins.has(id)) origins.set(id, { id, requestId, teamId, profileId });
    else if (known?.requestId !== requestId) origins.set(id, undefined);
    else if (known.profileId !== profileId) origins.set(id, { ...known, profileId: undefined });
  }

  for (const key of await accountStorage.getAllKeys()) {
    const found = key.startsWith(legacyKey) && place.exec(key.slice(legacyKey.length));
    const text = found && (await accountStorage.getItem(key));
    if (!found || !text) continue;
    const [, entry, part = ""] = found;
    const profileId = entry === "generic" ? undefined : Number(entry) || undefined;
    if (part === "history-origins") {
      const list = v.safeParse(ids, parseJson(text));
      if (list.success)
        for (const [requestId, id] of Object.entries(list.output)) note(id, requestId, profileId);
      continue;
    }
    const receipt = readableReceipt(text, teamId);
    const template = receipt?.form?.template?.id;
    const isInPlace =
      (entry === undefined || receipt?.profileId === profileId) &&
      (!part.startsWith("template-") || part === `template-${template}`);
    if (receipt && isInPlace) note(receipt.id, receipt.requestId, receipt.profileId);
  }
  return origins;
}
