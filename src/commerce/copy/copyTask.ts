import * as v from "valibot";
import { serviceNow } from "@/core/net/accountClient";
import {
  amount,
  bucket,
  demand,
  parseJson,
  type RecordOf,
  reader,
  sameJson,
  sha256,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { ownerFields, receiptReader } from "@/paid/receiptReader";
import { textToken } from "@/paid/textRequests";

/** Always this one. */
export const copyModel = { id: "qwen3-vl-plus", name: "通义千问 VL Plus" } as const;

/** The rules that the phone knows for a text, the newest first. */
const rules = [3, 2] as const;
const rule = v.optional(v.picklist(rules));

const actorPreset = v.object({
  kind: v.literal("lumo-actor"),
  id: wholeNumber(1),
  index: wholeNumber(),
});

/** All but the pictures. Read like this on both sides, it can be compared whatever its order was. */
const terms = {
  script: v.optional(
    v.object({
      sellingPoint: v.pipe(v.string(), v.trim()),
      styleId: v.optional(wholeNumber()),
      targetMarket: v.string(),
      targetLang: v.string(),
      nativeModelId: v.optional(wholeNumber()),
      duration: v.number(),
      ratio: v.string(),
      planningVersion: rule,
    }),
  ),
  copy: v.optional(v.object({ templateId: wholeNumber(), imageKeys: v.array(v.string()) })),
  actorPreset: v.optional(actorPreset),
  /** The field that the actor plays. */
  actorRoleKey: v.optional(v.string()),
  sellingPointVersion: rule,
};
const bindingFields = v.object({ imageIds: v.array(wholeNumber(1)), ...terms });

/** What a text is written from: pictures, and what else the form says. */
export type CopyBinding = v.InferOutput<typeof bindingFields>;

export interface CopyScope {
  accountId: string;
  teamId: number;
  toolId: number;
  templateId?: number;
  input: CopyBinding;
  /** Tells whether the form is still the same. */
  applyKey?: string;
}

type Tool = Pick<CopyScope, "teamId" | "toolId">;

export const copyKind = ({ copy, script }: CopyBinding) =>
  copy ? "copy" : script ? "script" : "selling";

export const copyReceiptKey = ({ accountId, teamId, toolId, templateId = 0, input }: CopyScope) =>
  ["tarvo.mobile.creation-script.v1", accountId, teamId, "lumo", toolId, templateId]
    .concat(copyKind(input))
    .join(":");

export const picturesIn = ({ imageIds, actorPreset: actor }: CopyBinding) =>
  imageIds.length + (actor ? 1 : 0);

export const readCopyBinding = reader(
  v.pipe(
    bindingFields,
    v.check((binding) => {
      const count = picturesIn(binding);
      return count > 0 && count <= 9 && new Set(binding.imageIds).size === binding.imageIds.length;
    }),
  ),
  "本机文案素材回执无法读取",
);

const readReceiptFields = receiptReader(
  {
    requestId: uuid,
    quoteToken: textToken,
    binding: text(64_000),
    applyKey: v.optional(text(64_000)),
    /** Until when the request may still arrive. Older receipts don't say. */
    quote: v.optional(v.object({ expiresAt: wholeNumber() }), { expiresAt: 0 }),
  },
  "本机文案回执无法读取",
);

/** The local record of one paid text. It is there before the text is ordered. */
export function readCopyReceipt(stored: string) {
  const receipt = readReceiptFields(stored);
  const { sellingPointVersion, script, copy } = readCopyBinding(parseJson(receipt.binding));
  const isRuleFitting = sellingPointVersion === undefined || !(script || copy);
  demand(isRuleFitting, "本机商品卖点规则回执无法读取");
  return receipt;
}

export type CopyReceipt = RecordOf<typeof readCopyReceipt>;

/** What the user has filled in: by which rules the text is written is no part of it. */
function formOf(binding: unknown) {
  const read = v.safeParse(bindingFields, binding);
  if (!read.success) return undefined;
  const { sellingPointVersion: _, script, ...form } = read.output;
  return { ...form, script: script && { ...script, planningVersion: undefined } };
}

/** Whether a text was written for the form as it stands. */
export function copyFits({ binding, applyKey }: CopyReceipt, scope: CopyScope): boolean {
  const form = formOf(parseJson(binding));
  const isSameForm = form !== undefined && sameJson(form, formOf(scope.input));
  return isSameForm && (applyKey === undefined || applyKey === (scope.applyKey ?? ""));
}

interface Reference {
  fileId: number;
  source?: CopyBinding["actorPreset"];
}

/** The pictures in the order in which the model sees them. The actor stands where their part is. */
function referencesOf(binding: CopyBinding): Reference[] | undefined {
  const { imageIds, copy, actorPreset: actor, actorRoleKey = "" } = binding;
  const files = imageIds.map((fileId) => ({ fileId }));
  if (!actor) return files;
  const place = copy?.imageKeys.indexOf(actorRoleKey) ?? -1;
  if (place < 0) return undefined;
  return [...files.slice(0, place), { fileId: actor.id, source: actor }, ...files.slice(place)];
}

const reference = v.object({
  kind: v.literal("image"),
  sha256,
  fileId: wholeNumber(1),
  source: v.optional(actorPreset),
});

/** What the service returns of a binding. */
const echoOf = ({ imageIds, ...asked }: CopyBinding) =>
  v.pipe(
    v.object({ refs: v.array(reference), ...terms }),
    v.check(({ refs, ...said }) => {
      const seen = refs.map(({ fileId, source }) => ({ fileId, source }));
      return sameJson(seen, referencesOf({ imageIds, ...asked })) && sameJson(said, asked);
    }),
  );

const toolFields = ({ teamId, toolId }: Tool) => ownerFields({ teamId, profileId: toolId });

const versions = v.optional(
  v.pipe(
    v.array(wholeNumber(1)),
    v.maxLength(10),
    v.check((list) => new Set(list).size === list.length),
  ),
  [],
);

/** The binding with the rules by which the service will write. */
export function withCopyRule(reply: unknown, tool: Tool, input: CopyBinding): CopyBinding {
  const { lumoScriptPlanningVersions, lumoSellingPointVersions } = reader(
    v.object({
      ...toolFields(tool),
      items: v.pipe(
        v.array(v.object({ id: v.string() })),
        v.check((models) => models.some(({ id }) => id === copyModel.id)),
      ),
      lumoScriptPlanningVersions: versions,
      lumoSellingPointVersions: versions,
    }),
    "文案模型或规则目录与当前入口不一致",
  )(reply);
  const { script, sellingPointVersion } = input;
  const offered = script ? lumoScriptPlanningVersions : lumoSellingPointVersions;
  const wanted = script ? script.planningVersion : sellingPointVersion;
  const version = wanted ?? rules.find((one) => offered.includes(one));
  if (version === undefined) return input;
  demand(offered.includes(version), "当前服务器尚未支持此文案规则，请更新手机服务");
  return script
    ? { ...input, script: { ...script, planningVersion: version } }
    : { ...input, sellingPointVersion: version };
}

/** The price of exactly what was asked for. */
export function readCopyQuote(reply: unknown, tool: Tool, binding: CopyBinding) {
  const { points, quoteToken, expiresAt, ...price } = reader(
    v.object({
      ...toolFields(tool),
      model: v.literal(copyModel.id),
      lumo: echoOf(binding),
      points: amount,
      bucket,
      quoteToken: textToken,
      expiresAt: v.pipe(
        wholeNumber(1),
        v.check((end) => end > serviceNow()),
      ),
    }),
    "报价与当前商品资料不一致",
  )(reply);
  return { points, bucket: price.bucket, quoteToken, expiresAt, binding };
}

export type CopyQuote = RecordOf<typeof readCopyQuote>;

/** What became of a request. */
export function readCopyResult(reply: unknown, tool: Tool, { requestId, binding }: CopyReceipt) {
  const lumo = echoOf(readCopyBinding(parseJson(binding)));
  const request = v.object({ ...toolFields(tool), requestId: v.literal(requestId), lumo });
  reader(request, "返回的文案与原请求素材不一致")(reply);
  return reader(
    v.object({
      status: v.picklist(["completed", "unconfirmed", "failed"]),
      message: v.optional(v.string(), ""),
      retryable: v.optional(v.boolean(), false),
      content: v.optional(v.string(), ""),
    }),
    "无法识别原文案状态",
  )(reply);
}

export type CopyResult = RecordOf<typeof readCopyResult>;
