/*
 * Reads the receipts and tasks of posters and decides whether a task is the one that was paid for.
 * Both readers add the poster's own rules to shared ones: `readPosterReceipt` ties the form to its
 * picture's fingerprint, and `readPosterTask` settles whether the task comes from a template
 * before `readImageTask` reads the rest through `profile`. `acceptPosterTask` then holds a task
 * read this way against the receipt, and only a match reaches `newest`.
 */
import * as v from "valibot";
import { absent, demand, reader, sameJson, sha256 } from "@/core/records";
import { receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { isOfReceipt, newest } from "@/paid/taskStates";
import { type ImageProfile, isOfForm, readImageTask } from "../drawing/drawingTask";
import { type PosterForm, readPosterForm, readPosterOrigin } from "./posterForm";
import {
  posterExample,
  posterProportionId,
  posterRatio,
  posterStyle,
  posterStyles,
  posterTool,
} from "./posterTool";

const { profileId } = posterTool;

/** The local record of one paid poster. */
export interface PosterReceipt {
  /** Of the reference picture as it was priced. */
  referenceSha256?: string;
  profileId: number;
  teamId: number;
  requestId: string;
  quoteToken: string;
  form: PosterForm;
  id?: string;
}

/**
 * Fingerprint and form stay unknown at this stage. `readPosterReceipt` checks them afterwards, so
 * a bad fingerprint is reported as an unverified picture and not as an invalid receipt.
 */
const readReceiptFields = (teamId: number) =>
  receiptReader(
    {
      referenceSha256: v.optional(v.unknown()),
      profileId: v.literal(profileId),
      ...receiptFields(teamId),
      form: v.unknown(),
      id: taskId,
    },
    "原海报回执无效，已暂停新提交",
  );

export function readPosterReceipt(stored: string, teamId: number): PosterReceipt {
  const { referenceSha256, id, ...fields } = readReceiptFields(teamId)(stored);
  const form = readPosterForm(fields.form, teamId);
  const fingerprint = v.is(sha256, referenceSha256) ? referenceSha256 : undefined;
  // A malformed fingerprint such as "a" becomes undefined above and then differs from the stored
  // value, so it is refused rather than dropped. With a picture, the fingerprint may be missing
  // only if there is no template; without a picture there must be none.
  const isBound =
    form.modelId !== "" &&
    referenceSha256 === fingerprint &&
    (form.reference ? fingerprint || !form.legacyTemplate : !fingerprint);
  demand(isBound, "原海报提交的模型或参考素材未核验");
  return {
    ...(fingerprint && { referenceSha256: fingerprint }),
    ...fields,
    form,
    ...(id && { id }),
  };
}

const readInputFields = reader(
  v.object({
    profileId: v.literal(profileId),
    proportion: v.object({ id: v.unknown(), width: v.unknown(), height: v.unknown() }),
    example: v.optional(v.unknown()),
  }),
  "原海报任务的功能不一致",
);

/** The poster's own part of what the service made the picture from. */
function readInput(value: unknown) {
  const { proportion, example } = readInputFields(value);
  const { width, height } = posterRatio(proportion.id);
  // The size must be that of the known proportion: for 1049 that is 960×1280, so a width of 768 is
  // refused.
  const isOfSize = proportion.width === width && proportion.height === height;
  demand(isOfSize, "原海报比例尺寸不一致");
  if (example === undefined) return { profileId };
  const { id } = readExampleId(example);
  const known = posterExample(id);
  // The id finds the known example, then the whole record is compared, so a changed title, an
  // extra key or another order of keys is refused.
  demand(sameJson(example, known), "原海报示例身份不一致");
  return { profileId, example: known };
}

const readExampleId = reader(v.object({ id: v.unknown() }), "原海报示例身份不一致");

const profile: ImageProfile<ReturnType<typeof readInput>> = {
  id: profileId,
  style: posterStyle,
  ratio: posterRatio,
  readInput,
};

const otherTemplate = "原海报模板与任务风格或画幅不一致";
/**
 * `looseObject` keeps the fields it doesn't name; they make up the `task` that `readImageTask`
 * gets.
 */
const readTaskParts = reader(
  v.looseObject({ template: v.optional(v.unknown()), input: v.optional(v.unknown()) }),
  otherTemplate,
);
/**
 * A template fixes style and proportion and rules out an example. Other keys of the input are
 * ignored here.
 */
const ofTemplate = v.object({
  style: v.object({ id: v.literal(posterStyles.template.id) }),
  proportion: v.object({ id: v.literal(posterProportionId) }),
  example: absent,
});
const ofOwn = v.object({ style: v.object({ id: v.literal(posterStyles.own.id) }) });

export function readPosterTask(reply: unknown, teamId: number, requestId?: string) {
  const { template, ...task } = readTaskParts(reply);
  const posterTemplate = template === undefined ? undefined : readPosterOrigin(template);
  // A reply without input has no style to compare and passes, as for a request that was never
  // submitted.
  const isOfKind =
    task.input === undefined || v.is(posterTemplate ? ofTemplate : ofOwn, task.input);
  demand(isOfKind, otherTemplate);
  return {
    ...readImageTask(task, teamId, requestId, profile),
    ...(posterTemplate && { posterTemplate }),
  };
}

type PosterTask = ReturnType<typeof readPosterTask>;

/**
 * Where neither side has an example or a template, undefined equals undefined and the comparison
 * holds.
 */
const isAsAgreed = (task: PosterTask, receipt: PosterReceipt): boolean =>
  isOfForm(task, receipt) &&
  task.input?.example?.id === receipt.form.exampleId &&
  sameJson(task.posterTemplate, receipt.form.legacyTemplate);

/** The task to keep. Refuses a reading that cannot be of the poster that the user agreed to. */
export function acceptPosterTask(
  known: PosterTask | undefined,
  fresh: PosterTask,
  receipt: PosterReceipt,
): PosterTask {
  // The receipt and the team must match in any case. Only the comparison with the form is skipped
  // for a task that was not submitted, since it may have no input.
  const isOurs =
    isOfReceipt(fresh, receipt) &&
    fresh.teamId === receipt.teamId &&
    (fresh.notSubmitted || isAsAgreed(fresh, receipt));
  demand(isOurs, "原海报回执与此次配置不一致");
  return newest(known, fresh, "原海报返回了不同任务");
}
