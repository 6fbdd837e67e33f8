import * as v from "valibot";
import { mediaFailureReason } from "@/core/net/mediaFailures";
import {
  demand,
  label,
  reader,
  sameJson,
  secureAddress,
  sha256,
  text,
  wholeNumber,
} from "@/core/records";
import { readImageArchive } from "@/paid/imageFiles";
import { receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { isConsistent, newest, taskFields } from "@/paid/taskStates";
import { type ImageForm, readImageForm, readImageOrigin } from "./drawingForm";
import { drawingRatio, drawingStyle } from "./drawingTool";

const readReceiptFields = (teamId: number) =>
  receiptReader(
    {
      ...receiptFields(teamId),
      referenceSha256: v.optional(sha256),
      form: v.looseObject({ pendingReferenceUpload: v.optional(v.undefined()) }),
      id: taskId,
    },
    "原图片提交回执无效，已暂停新提交",
  );

/** The local record of one paid drawing. */
export interface ImageReceipt {
  teamId: number;
  /** Of the reference picture as it was priced. */
  referenceSha256?: string;
  requestId: string;
  quoteToken: string;
  form: ImageForm;
  id?: string;
}

export function readImageReceipt(stored: string, teamId: number): ImageReceipt {
  const fields = readReceiptFields(teamId)(stored);
  const { referenceSha256, requestId, id } = fields;
  const isComplete = !referenceSha256 || fields.form.reference !== undefined;
  demand(isComplete, "原图片提交回执无效，已暂停新提交");
  return {
    teamId,
    ...(referenceSha256 && { referenceSha256 }),
    requestId,
    quoteToken: fields.quoteToken,
    form: readImageForm(fields.form, teamId),
    ...(id && { id }),
  };
}

interface Named {
  id: number;
  name: string;
}

/** What a picture tool adds to the common task: its own options and input. */
export interface ImageProfile<Extra extends object> {
  id: number;
  style(id: unknown): Named;
  ratio(id: unknown): Named;
  /** Gives the tool's own fields of the input. */
  readInput(input: unknown): Extra;
}

const named = v.object({ id: v.unknown(), name: v.unknown() });
const readInputFields = reader(
  v.object({
    model: label(),
    prompt: v.pipe(text(10_000), v.regex(/\S/)),
    count: v.literal(1),
    style: named,
    proportion: named,
    aspect_ratio: v.string(),
    references: v.optional(v.pipe(v.array(v.unknown()), v.length(1))),
    referenceMode: v.optional(v.unknown()),
  }),
  "原图片任务配置无效",
);
const readReference = reader(
  v.object({
    fileId: wholeNumber(1),
    kind: v.literal("image"),
    mime: v.picklist(["image/jpeg", "image/png"]),
    sha256,
  }),
  "图片参考素材回执无效",
);

function readTaskInput<Extra extends object>(value: unknown, profile?: ImageProfile<Extra>) {
  const extra: Partial<Extra> = profile?.readInput(value) ?? {};
  const input = readInputFields(value);
  const { model, prompt, references, referenceMode } = input;
  const style = (profile?.style ?? drawingStyle)(input.style.id);
  const proportion = (profile?.ratio ?? drawingRatio)(input.proportion.id);
  const modes: unknown[] = profile ? [2] : [2, 1, 0];
  const isNamed =
    input.style.name === style.name &&
    input.proportion.name === proportion.name &&
    input.aspect_ratio === proportion.name;
  demand(isNamed && (!references || modes.includes(referenceMode)), "原图片任务配置无效");
  const used = references?.map(readReference).map(({ fileId, sha256 }) => ({ fileId, sha256 }));
  demand(used || referenceMode === undefined, "图片参考方式缺少原参考图");
  return {
    model,
    prompt,
    style: { id: style.id, name: style.name },
    proportion: { id: proportion.id, name: proportion.name },
    aspect_ratio: input.aspect_ratio,
    ...(used && { references: used, referenceMode }),
    ...extra,
  };
}

const readIdentity = reader(
  v.object({
    profileId: v.optional(v.unknown()),
    template: v.optional(v.unknown()),
    input: v.optional(v.unknown()),
    notSubmitted: v.optional(v.unknown()),
    imageUrl: v.nullish(v.unknown()),
    archive: v.nullish(v.unknown()),
    providerStatusVerified: v.optional(v.unknown()),
  }),
  "图片任务回执不属于原团队或原提交",
);
const readInputIdentity = reader(
  v.object({ profileId: v.optional(v.unknown()) }),
  "原图片任务配置无效",
);
const readResultAddress = reader(secureAddress, "图片结果地址无效");

/**
 * A task as the service tells it. Drawings carry no tool of their own; other tools hand in their
 * profile.
 */
export function readImageTask<Extra extends object = object>(
  reply: unknown,
  teamId: number,
  requestId?: string,
  profile?: ImageProfile<Extra>,
) {
  const parts = readIdentity(reply);
  const { profileId, template, input, notSubmitted, archive } = parts;
  const isOfTool = profile
    ? profileId === profile.id &&
      template === undefined &&
      (input !== undefined || notSubmitted === true)
    : profileId === undefined &&
      (input === undefined || readInputIdentity(input).profileId === undefined);
  demand(isOfTool, "原图片任务的功能身份不一致");
  const state = reader(
    v.object(taskFields(teamId, requestId)),
    "图片任务回执不属于原团队或原提交",
  )(reply);
  const imageUrl = parts.imageUrl == null ? null : readResultAddress(parts.imageUrl);
  demand(isConsistent(state, imageUrl !== null), "图片任务状态缺少对应回执");
  const saved = archive == null ? undefined : readImageArchive(archive, teamId);
  demand(!saved || state.status === "completed", "图片尚未完成，不能接受保存回执");
  const isVerified = parts.providerStatusVerified === true;
  const made = input === undefined ? undefined : readTaskInput(input, profile);
  return {
    teamId,
    ...(state.status === "processing" && { providerStatusVerified: isVerified }),
    requestId: state.requestId,
    id: state.id,
    status: state.status,
    imageUrl,
    canCancel: state.canCancel,
    notSubmitted: state.notSubmitted,
    createdAt: state.createdAt,
    message: mediaFailureReason(reply) ?? state.message,
    ...(made && { input: made }),
    ...(saved && { archive: saved }),
    ...(profile && { profileId: profile.id }),
    ...(template !== undefined && { template: readImageOrigin(template) }),
  };
}

export type ImageTask = ReturnType<typeof readImageTask>;

function isOfForm({ input }: ImageTask, { form, referenceSha256 }: ImageReceipt): boolean {
  if (!input) return false;
  const { reference, referenceMode } = form;
  const [used] = input.references ?? [];
  return (
    input.model === form.modelId &&
    input.prompt === form.prompt &&
    input.style.id === form.styleId &&
    input.proportion.id === form.proportionId &&
    used?.fileId === reference?.id &&
    input.referenceMode === (reference && referenceMode) &&
    (!referenceSha256 || used?.sha256 === referenceSha256)
  );
}

/** The task to keep. Refuses a reading that cannot be of the drawing that the user agreed to. */
export function acceptImageTask(
  known: ImageTask | undefined,
  fresh: ImageTask,
  receipt: ImageReceipt,
): ImageTask {
  const { template, input, id, notSubmitted } = fresh;
  // A request that never arrived was closed without the service knowing what it was for.
  const isClosedUnsent = fresh.status === "cancelled" && !input && !template;
  const isOurs =
    (!receipt.id || !id || receipt.id === id) &&
    (isClosedUnsent || sameJson(template, receipt.form.template)) &&
    (notSubmitted || isOfForm(fresh, receipt));
  demand(isOurs, "原图片回执与此次配置不一致");
  return newest(known, fresh, "原图片提交返回了不同任务", { idMayBeMissing: true });
}
