/*
 * Turns quotes, stored receipts and task records of pictures from unknown values into typed ones,
 * and throws when one does not fit. All three have their input read by readDanceImageInput, which
 * holds it against the sample of the template it names. Quotes and receipts are then compared with
 * the form, and tasks with the receipt, so that price, order and result concern the same photo and
 * template. The readers keep no state beyond the team they were made for.
 */
import * as v from "valibot";
import {
  amount,
  bucket,
  demand,
  exactly,
  label,
  quoteToken,
  readBy,
  reader,
  sameJson,
  text,
  wholeNumber,
} from "@/core/records";
import { readVideoTask } from "@/films/videoTask";
import { readImageArchive } from "@/paid/imageFiles";
import { type ImageModel, imageQuality } from "@/paid/imageModels";
import { photoFields, pictureMeasures } from "@/paid/photoFiles";
import { receiptFields, receiptReader, refusing, taskId } from "@/paid/receiptReader";
import { isOfReceipt, newest } from "@/paid/taskStates";
import { type DanceForm, readDanceForm } from "./danceForm";
import { danceImageSource, danceTool, orlimPlayImageSample } from "./danceTool";

const { profileId } = danceTool;

/**
 * Shared by photo and example. Both are read strictly, so the example, which also has a source,
 * needs a schema of its own.
 */
const reference = { fileId: wholeNumber(1), ...photoFields, ...pictureMeasures };
const otherPicture = "原图片效果的图片指纹或尺寸不同";
const readPhoto = reader(v.strictObject(reference), otherPicture);

/**
 * The example's file number must be the template number itself. A wrong number or source has its
 * own message, apart from the one for fingerprint or size.
 */
function readExample(value: unknown, id: number) {
  const refusal = "原效果示例来源不同";
  const fileId = refusing(v.literal(id), refusal);
  const source = refusing(exactly(danceImageSource(id)), refusal);
  return reader(v.strictObject({ ...reference, fileId, source }), otherPicture)(value);
}

/**
 * A first pass that reads just the template number, because the sample it leads to supplies the
 * values for the second, strict pass.
 */
const readOperation = reader(
  v.object({ operation: v.object({ originalModelId: v.number() }) }),
  "原图片效果的身份或生成规格不同",
);

/** Reads what the service priced or made: the user's photo, and the example that it is made anew after. */
function readDanceImageInput(value: unknown) {
  const { originalModelId: id } = readOperation(value).operation;
  const { operation, instruction } = orlimPlayImageSample(id);
  // The references stay unknown here, though there must be two, so that a wrong photo or example
  // is refused with its own message below.
  const { references, ...input } = reader(
    v.strictObject({
      profileId: v.literal(profileId),
      operation: exactly(operation),
      model: label(200),
      prompt: v.literal(""),
      modelPrompt: v.literal(instruction),
      sourceId: wholeNumber(1),
      aspect_ratio: v.literal("auto"),
      quality: imageQuality,
      resolution: text(40),
      count: v.literal(1),
      references: v.strictTuple([v.unknown(), v.unknown()]),
    }),
    "原图片效果的身份或生成规格不同",
  )(value);
  const photo = readPhoto(references[0]);
  const example = readExample(references[1], id);
  // The photo is named twice, and both must agree: sourceId 8 beside a first reference with fileId
  // 9 is refused.
  demand(input.sourceId === photo.fileId, "原图片效果的主体照片不同");
  return { ...input, references: [photo, example] as const };
}

type DanceImageInput = ReturnType<typeof readDanceImageInput>;

/** The models that take the photo beside an example and keep its shape. */
export const compatibleDanceImageModels = (models: ImageModel[], least = 1) =>
  models.filter(
    ({ ratios, minImages, maxImages, maxImageBytes }) =>
      ratios.includes("auto") && minImages <= 2 && maxImages >= 2 && maxImageBytes >= least,
  );

/** The photo that is to be made anew. */
export function sourceIn({ photos: [photo] }: DanceForm) {
  // Pictures use the first slot alone; a photo in the second is not looked at.
  demand(photo, "请选择原图片效果并上传原图");
  return photo;
}

/**
 * Compares the template number and the photo's id, type and size in bytes. The reader before it
 * has checked that the input agrees with itself, but not that it belongs to this form.
 */
function assertForm({ operation, references: [used] }: DanceImageInput, form: DanceForm) {
  const { id, mime, size } = sourceIn(form);
  const isOfPhoto = used.fileId === id && used.mime === mime && used.bytes === size;
  const isSame = operation.originalModelId === form.templateId && isOfPhoto;
  demand(isSame, "原图片报价或回执与当前原图不同");
}

/** Reads and compares all that the phone and the service tell each other of a photo that is made anew. */
export function createDanceImageRecords(teamId: number) {
  const price = { points: amount, bucket };

  /** The price of exactly this form, from this model in its usual manner. */
  function readQuote(reply: unknown, form: DanceForm, model: ImageModel) {
    const other = "原图片效果报价与当前原图、示例或模型不同";
    const quote = reader(
      v.object({
        profileId: v.literal(profileId),
        teamId: v.literal(teamId),
        model: v.literal(model.id),
        ...price,
        expiresAt: wholeNumber(1),
        quoteToken,
        referenceCount: v.literal(2),
        /** Of photos for papers, which have a shape of their own. */
        size: v.optional(v.object({ width: wholeNumber(1), height: wholeNumber(1) })),
        quality: v.literal(model.defaultQuality),
        resolution: v.literal(model.defaultResolution),
        binding: readBy(readDanceImageInput),
      }),
      other,
    )(reply);
    const { binding, quality, resolution } = quote;
    assertForm(binding, form);
    // The binding's reader accepts any model and quality, so they are compared here with the quote
    // around it: a quote at "high" with a binding at "low" is refused. The example's size and the
    // prompt's length are held to the model's limits as well; the photo's size was weighed when
    // the model was picked.
    const isGood =
      sameJson(
        [binding.model, binding.quality, binding.resolution],
        [model.id, quality, resolution],
      ) &&
      binding.modelPrompt.length <= model.maxPromptLength &&
      binding.references[1].bytes <= model.maxImageBytes;
    demand(isGood, other);
    return { ...quote, modelName: model.name };
  }

  const readStored = receiptReader(
    {
      ...receiptFields(teamId),
      profileId: v.literal(profileId),
      id: taskId,
      form: readBy((form) => readDanceForm(form, teamId)),
      binding: readBy(readDanceImageInput),
      ...price,
    },
    "原图片效果付费回执无效",
  );

  function readReceipt(stored: string) {
    const receipt = readStored(stored);
    // Form and binding may each read well and still belong to different orders, so they are
    // compared again at every load.
    assertForm(receipt.binding, receipt.form);
    return receipt;
  }

  // The key may be missing or null, but may hold no value.
  const absent = v.nullish(v.never());
  // A loose object keeps the keys not named here, which readVideoTask needs in the next step; a
  // plain one would drop them.
  const readOwner = reader(
    v.looseObject({
      profileId: v.literal(profileId),
      template: absent,
      entryProfileId: absent,
      videoUrl: absent,
      imageUrl: v.nullish(v.unknown()),
      input: v.optional(v.unknown()),
      archive: v.nullish(v.unknown()),
    }),
    "原任务不属于347图片效果",
  );

  /** Pictures and films stand alike, but for what comes of them. */
  function readTask(record: unknown, requestId?: string) {
    const { imageUrl, input: used, archive: saved, ...state } = readOwner(record);
    // The picture's address travels as videoUrl so that the film reader can check it with the
    // other shared fields.
    const task = readVideoTask({ ...state, videoUrl: imageUrl }, teamId, requestId);
    // The address gets its own name back below. The result has an imageUrl key even without an
    // address, and the records view knows pictures by that key.
    const { videoUrl, input: _, archive: _archive, ...known } = task;
    const input = used === undefined ? undefined : readDanceImageInput(used);
    const archive = saved ? readImageArchive(saved, teamId) : undefined;
    // Input may be lacking just while the task has no id, and an archive may stand just beside the
    // status "completed".
    const isWhole = (input || task.id === null) && (!archive || task.status === "completed");
    demand(isWhole, "原图片效果缺少确认输入或归档状态不同");
    return {
      ...known,
      profileId,
      imageUrl: videoUrl,
      ...(input && { input }),
      ...(archive && { archive }),
    };
  }

  type Task = ReturnType<typeof readTask>;

  /** The task to keep. Refuses one that is not of exactly what was agreed to. */
  function acceptTask(
    known: Task | undefined,
    fresh: Task,
    receipt: ReturnType<typeof readReceipt>,
  ): Task {
    const { binding, points, bucket } = receipt;
    // A task without input passes this part, and the receipt check below still has to hold. With
    // input, the points and bucket must match the receipt too.
    const isAgreed =
      !fresh.input ||
      sameJson([fresh.input, fresh.points, fresh.bucket], [binding, points, bucket]);
    demand(isOfReceipt(fresh, receipt) && isAgreed, "原图片效果回执编号或确认内容不同");
    return newest(known, fresh, "原图片效果返回了不同任务");
  }

  /** Takes a newer reading of an earlier picture into the history. */
  function acceptRow(known: Task, fresh: Task): Task {
    const changed = "原图片效果记录编号或输入已变化";
    // There is no receipt to hold an earlier picture against, so the row already known is the
    // measure.
    demand(sameJson(known.input, fresh.input), changed);
    return newest(known, fresh, changed);
  }

  return { readQuote, readReceipt, readTask, acceptTask, acceptRow };
}

type Records = ReturnType<typeof createDanceImageRecords>;
export type DanceImageReceipt = ReturnType<Records["readReceipt"]>;
export type DanceImageTask = ReturnType<Records["readTask"]>;
