import * as v from "valibot";
import { parseJson, reader, uuid } from "@/core/records";
import { accountStorage } from "@/core/storage/accountStorage";
import type { VideoEntry } from "./videoEntry";
import { readableReceipt } from "./videoReceipt";
import { videoReceiptScope } from "./videoReceiptScope";
import type { VideoTask } from "./videoTask";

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

/** The end of a key under which a film leaves a trace, with the tool that it names. */
const place = /^(?::entry-(generic|\d+)(?::(form|template-\d+|history-origins))?)?$/;

/** Whatever else stands in the form is its tool's business. */
const readOrderedForm = reader(
  v.object({ template: v.optional(v.object({ id: v.number() })) }),
  "原视频配置记录无效",
);

async function readOrigins(accountId: string, teamId: number) {
  const { legacyKey } = videoReceiptScope(accountId, teamId);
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
    const receipt = readableReceipt(text, teamId, readOrderedForm);
    const template = receipt?.form?.template?.id;
    const isInPlace =
      (entry === undefined || receipt?.profileId === profileId) &&
      (!part.startsWith("template-") || part === `template-${template}`);
    if (receipt && isInPlace) note(receipt.id, receipt.requestId, receipt.profileId);
  }
  return origins;
}

/** Whether a film was ordered on the page of this tool and template. */
export function matchesVideoEntryHistory(
  task: VideoTask,
  entry: VideoEntry | undefined,
  templateId?: number,
  origin?: VideoOrigin,
): boolean {
  const { id, requestId, teamId, input, template, entryProfileId, lumoEntry } = task;
  const isOfForm = input && !input.profileId && !lumoEntry && template?.id === templateId;
  if (!entry || !isOfForm) return false;
  if (entryProfileId) return entryProfileId === entry;
  return (
    origin?.profileId === entry &&
    origin.id === id &&
    origin.teamId === teamId &&
    origin.requestId === requestId
  );
}
