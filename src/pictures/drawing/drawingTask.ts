/*
 * Reads the two records of a paid drawing, the receipt kept on the device and the task told by the
 * service, and decides whether they belong together. `readImageTask` checks a reply for its owner,
 * tool, state and input. `acceptImageTask` then compares the result with the form in the receipt
 * and picks between it and the task known so far. Other picture tools reuse the task reader
 * through a profile, which supplies their id, styles, ratios and extra input.
 */
import * as v from "valibot";
import { mediaFailureReason } from "@/core/net/mediaFailures";
import { absent, demand, label, reader, sameJson, sha256, text, wholeNumber } from "@/core/records";
import { photoTypes } from "@/paid/photoFiles";
import { readPicture, verification } from "@/paid/pictureTasks";
import { receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { newest } from "@/paid/taskStates";
import { type ImageForm, readImageForm, readImageOrigin } from "./drawingForm";
import { drawingRatio, drawingStyle } from "./drawingTool";

const readReceiptFields = (teamId: number) =>
  receiptReader(
    {
      ...receiptFields(teamId),
      referenceSha256: v.optional(sha256),
      form: v.looseObject({ pendingReferenceUpload: absent }),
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
  // A hash without a reference picture is refused, while a picture without a hash is allowed.
  const isComplete = !referenceSha256 || fields.form.reference !== undefined;
  demand(isComplete, "原图片提交回执无效，已暂停新提交");
  // Rebuilt field by field, so unknown fields are dropped, and an absent hash or task id gets no
  // key at all.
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
    mime: v.picklist(photoTypes),
    sha256,
  }),
  "图片参考素材回执无效",
);

function readTaskInput<Extra extends object>(value: unknown, profile?: ImageProfile<Extra>) {
  // Spread last into the result, so a tool's own field replaces a common one of the same name.
  const extra: Partial<Extra> = profile?.readInput(value) ?? {};
  const input = readInputFields(value);
  const { model, prompt, references, referenceMode } = input;
  // Taken off the profile before the call, so a profile's `style` and `ratio` must not rely on
  // `this`.
  const style = (profile?.style ?? drawingStyle)(input.style.id);
  const proportion = (profile?.ratio ?? drawingRatio)(input.proportion.id);
  // Drawings may use modes 2, 1 and 0, tools with a profile only mode 2. With a reference picture
  // the mode must be listed here; without one it must be absent, as checked below.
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

const words = {
  otherOwner: "图片任务回执不属于原团队或原提交",
  badAddress: "图片结果地址无效",
  unsound: "图片任务状态缺少对应回执",
  early: "图片尚未完成，不能接受保存回执",
};
/**
 * Accepts any value or none; `readImageTask` judges these fields itself.
 */
const unread = v.optional(v.unknown());
const readParts = reader(
  v.object({ profileId: unread, template: unread, input: unread, notSubmitted: unread }),
  words.otherOwner,
);
const readInputIdentity = reader(v.object({ profileId: unread }), "原图片任务配置无效");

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
  const { profileId, template, input, notSubmitted } = readParts(reply);
  const isOfTool = profile
    ? profileId === profile.id &&
      template === undefined &&
      (input !== undefined || notSubmitted === true)
    : profileId === undefined &&
      (input === undefined || readInputIdentity(input).profileId === undefined);
  // For a tool with a profile the id must match, a template is not allowed, and the input may be
  // missing only if the request was not submitted. A drawing must carry no `profileId`, neither in
  // the reply nor in its input, so a reply with 314 is refused.
  demand(isOfTool, "原图片任务的功能身份不一致");
  const task = readPicture(reply, words, teamId, requestId);
  return {
    ...task,
    ...verification(task, reply),
    message: mediaFailureReason(reply) ?? task.message,
    input: input === undefined ? undefined : readTaskInput(input, profile),
    ...(profile && { profileId: profile.id }),
    ...(template !== undefined && { template: readImageOrigin(template) }),
  };
}

export type ImageTask = ReturnType<typeof readImageTask>;

interface Wish extends Pick<ImageForm, "modelId" | "prompt" | "styleId" | "proportionId"> {
  reference?: { id: number };
}

/** Whether a picture is made from what the form says. */
export function isOfForm(
  { input }: Pick<ImageTask, "input">,
  { form, referenceSha256 }: { form: Wish; referenceSha256?: string },
): boolean {
  if (!input) return false;
  const [used] = input.references ?? [];
  // Without a reference picture on either side both ids are undefined and match. The hash is
  // compared only if the receipt has one.
  return (
    input.model === form.modelId &&
    input.prompt === form.prompt &&
    input.style.id === form.styleId &&
    input.proportion.id === form.proportionId &&
    used?.fileId === form.reference?.id &&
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
  const { reference, referenceMode, template: wanted } = receipt.form;
  // A request that never arrived was closed without the service knowing what it was for.
  const isClosedUnsent = fresh.status === "cancelled" && !input && !template;
  // An id missing on either side is no conflict. A request that was not submitted needs no
  // matching input, but its template must still fit unless it was closed unsent. The form holds a
  // mode even without a picture: with no reference and mode 2, `reference && referenceMode` is
  // undefined, and the input must then have no mode either.
  const isOurs =
    (!receipt.id || !id || receipt.id === id) &&
    (isClosedUnsent || sameJson(template, wanted)) &&
    (notSubmitted ||
      (isOfForm(fresh, receipt) && input?.referenceMode === (reference && referenceMode)));
  demand(isOurs, "原图片回执与此次配置不一致");
  // A reading without a task id may follow one that had it; a different id throws.
  return newest(known, fresh, "原图片提交返回了不同任务", { idMayBeMissing: true });
}
