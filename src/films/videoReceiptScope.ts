import * as v from "valibot";
import { demand, reader, wholeNumber } from "@/core/records";
import { toolId } from "./videoEntry";

/** Where the one pending film of a tool is kept. */
export interface VideoReceiptScope {
  /** Once held the receipt of whatever tool; it moves to its own tool's key when that is opened. */
  legacyKey: string;
  key: string;
  teamId: number;
  profileId?: number;
  templateId?: number;
  /** Receipts once lay under the key of the tool, whatever the template. They serve until cleared. */
  entry?: VideoReceiptScope;
}

const readOwner = reader(
  v.object({
    accountId: v.pipe(v.string(), v.regex(/^[\w-]{1,200}$/)),
    teamId: wholeNumber(1),
    profileId: v.optional(toolId),
  }),
  "视频回执归属无效",
);

export function videoReceiptScope(
  accountId: string,
  teamId: number,
  profileId?: number,
): VideoReceiptScope {
  readOwner({ accountId, teamId, profileId });
  const legacyKey = `tarvo.mobile.video-receipt.v1:${accountId}:${teamId}`;
  return { legacyKey, key: `${legacyKey}:entry-${profileId ?? "generic"}`, teamId, profileId };
}

export function videoFormReceiptScope(
  accountId: string,
  teamId: number,
  profileId?: number,
  templateId?: number,
): VideoReceiptScope {
  const entry = videoReceiptScope(accountId, teamId, profileId);
  const isNamed = profileId !== undefined && v.is(wholeNumber(1), templateId);
  demand(templateId === undefined || isNamed, "视频模板身份无效");
  const place = templateId === undefined ? "form" : `template-${templateId}`;
  return { ...entry, key: `${entry.key}:${place}`, entry, templateId };
}
