import * as v from "valibot";
import { demand, label, type RecordOf, reader, text, wholeNumber } from "@/core/records";
import { websiteOrigin } from "@/core/settings";
import { isUuid } from "../workRecords";

const id = v.custom<string>(isUuid);
export const longestShareName = 100;

const name = v.pipe(
  label(2 * longestShareName),
  v.check((given) => given.trim() !== "" && [...given].length <= longestShareName),
);

const workIds = v.pipe(
  v.array(v.pipe(text(500), v.minLength(1))),
  v.minLength(1),
  v.maxLength(20),
  v.check((ids) => new Set(ids).size === ids.length),
);

const shareDays = v.picklist([0, 1, 7, 30]);
export type ShareDays = v.InferOutput<typeof shareDays>;

/** A link that the user wants made, as the phone keeps it until its end is known. The PIN isn't in it. */
export const workShareIntent = (teamId: number) =>
  reader(
    v.strictObject({
      version: v.literal(1),
      teamId: v.literal(teamId),
      requestId: id,
      workIds,
      name,
      allowDownload: v.boolean(),
      validDays: shareDays,
      hasPassword: v.boolean(),
    }),
    "原分享操作记录无法核验",
  );

export type WorkShareIntent = RecordOf<ReturnType<typeof workShareIntent>>;

const readIdentity = reader(v.object({ id, version: wholeNumber(1) }), "分享记录编号或版本无效");

const publicPath = v.pipe(v.string(), v.regex(/^\/shareVideo\?link_code=[0-9a-f]{48}$/));

const created = {
  name: v.pipe(v.string(), v.regex(/\S/)),
  allowDownload: v.boolean(),
  hasPassword: v.boolean(),
  /** 0 for a link without an end. */
  expiresAt: wholeNumber(),
  expired: v.boolean(),
  createdAt: wholeNumber(1),
  publicPath,
  /** How many works the link still shows. */
  videoCount: wholeNumber(0, 20),
  downloadCount: wholeNumber(),
};
const readCreated = reader(v.object(created), "分享设置或链接无效");

const owned = ["accountId", "teamId", "state"];
const identified = [...owned, "id", "version"];
const fieldsOf: Record<string, string[] | undefined> = {
  revoked: identified,
  created: [...identified, ...Object.keys(created)],
};

/** What the service says of a link. */
export function workShareResult(reply: unknown, accountId: string, teamId: number) {
  const { state } = reader(
    v.object({
      accountId: v.literal(accountId),
      teamId: v.literal(teamId),
      state: v.optional(v.unknown()),
    }),
    "分享记录不属于当前账号与团队",
  )(reply);
  const known = fieldsOf[String(state)] ?? owned;
  const isKnown = Object.keys(Object(reply)).every((field) => known.includes(field));
  demand(isKnown, "分享回执包含未识别字段");
  if (state === "cancelled" || state === "not_found") return { state } as const;
  const identity = readIdentity(reply);
  if (state === "revoked") return { state, ...identity } as const;
  return { state: "created", ...identity, ...readCreated(reply) } as const;
}

export type WorkShare = RecordOf<typeof workShareResult>;
export type CreatedShare = Extract<WorkShare, { state: "created" }>;

/** The link that others open. */
export function workShareURL(share: CreatedShare): string {
  demand(v.is(publicPath, share.publicPath), "分享链接无效");
  return websiteOrigin + share.publicPath;
}
