import * as v from "valibot";
import {
  amount,
  bucket,
  demand,
  label,
  quoteToken,
  readBy,
  reader,
  sameJson,
  secureAddress,
  sha256,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { readImageArchive } from "@/paid/imageFiles";
import type { ImageModel } from "@/paid/imageModels";
import { isConsistent, newest, taskFields } from "@/paid/taskStates";

export interface RemakeForm {
  /** Empty until one is chosen. */
  modelId: string;
  source?: CloudFile;
}

/** A tool that makes one photo anew after an example of its catalog. */
export interface RemakeTool<Form extends RemakeForm, Operation extends object> {
  profileId: number;
  /** What the tool does, as its messages call it. */
  noun: string;
  readForm(value: unknown, teamId: number): Form;
  /** What the service is to do with the photo. */
  operationOf(form: Form): Operation;
  /** Reads what the service says it does. */
  readOperation(value: unknown): Operation;
  /** The example that belongs to an operation. */
  exampleOf(operation: Operation): { kind: string; id: number; index: number };
  /** Said of an example, and of an operation, that is not the chosen one. */
  otherExample: string;
  otherOperation: string;
}

const mostBytes = 10_485_760;
const quality = v.picklist(["auto", "low", "medium", "high"]);
const resolution = text(40);
const absent = v.optional(v.undefined());
const picture = ["image/png", "image/jpeg"];

/** A photo of the team that can be made anew: the very record that the library gave. */
export function remakeFile(value: unknown, teamId: number, noun: string): CloudFile {
  const file = readCloudFile(value, teamId);
  const { kind, status, mime, size } = file;
  const isReady = kind === "file" && status === "ready" && picture.includes(mime);
  const fits = isReady && size >= 1 && size <= mostBytes;
  demand(fits, `${noun}原图须为本团队已核验的10M以内PNG/JPEG图片`);
  return file;
}

/** The models that take a photo beside an example and keep the photo's own shape. */
export const remakeModels = (models: ImageModel[], photo?: { size: number }) =>
  models.filter(
    ({ ratios, minImages, maxImages, maxImageBytes }) =>
      ratios.includes("auto") &&
      maxImages >= 2 &&
      minImages <= 2 &&
      maxImageBytes >= (photo?.size ?? 1),
  );

/** Reads and compares all that a tool and the service tell each other of a photo that is made anew. */
export function createRemakeRecords<Form extends RemakeForm, Operation extends object>(
  tool: RemakeTool<Form, Operation>,
  teamId: number,
) {
  const { noun, readOperation, operationOf } = tool;
  const profileId = v.literal(tool.profileId);
  const owner = { profileId, teamId: v.literal(teamId) };

  const badFingerprint = `${noun}图片指纹或尺寸无效`;
  const side = readBy(reader(wholeNumber(1, 65_536), badFingerprint));
  const fingerprint = { sha256: readBy(reader(sha256, badFingerprint)), width: side, height: side };

  const readSource = reader(
    v.strictObject({ fileId: wholeNumber(1), ...fingerprint }),
    `${noun}原图绑定无效`,
  );

  function exampleOf(operation: Operation) {
    const { kind, id, index } = tool.exampleOf(operation);
    const fields = { kind: v.literal(kind), id: v.literal(id), index: v.literal(index) };
    return readBy(reader(v.strictObject(fields), tool.otherExample));
  }

  const readEffect = (value: unknown, operation: Operation) =>
    reader(
      v.strictObject({ source: exampleOf(operation), ...fingerprint }),
      `${noun}效果绑定无效`,
    )(value);

  const readBindingFields = reader(
    v.strictObject({ source: v.unknown(), effect: v.unknown(), quality, resolution }),
    `${noun}报价绑定无效`,
  );

  function readBinding(value: unknown, operation: Operation) {
    const binding = readBindingFields(value);
    const source = readSource(binding.source);
    return { ...binding, source, effect: readEffect(binding.effect, operation) };
  }

  const readForm = (value: unknown) => tool.readForm(value, teamId);

  /** The price of exactly this form. */
  function readQuote(reply: unknown, form: Form, model: ImageModel) {
    const photo = form.source;
    const fits = photo && form.modelId === model.id && remakeModels([model], photo).length === 1;
    demand(fits, "当前模型无法接收原图、效果示例和自动画幅");
    const { styleId, proportionId, template, example, ...quote } = reader(
      v.object({
        ...owner,
        model: v.literal(form.modelId),
        operation: v.unknown(),
        aspect_ratio: v.literal("auto"),
        referenceCount: v.literal(2),
        points: amount,
        bucket,
        expiresAt: v.pipe(v.number(), v.finite()),
        quoteToken,
        source: v.unknown(),
        effect: v.unknown(),
        quality: v.pipe(quality, v.literal(model.defaultQuality)),
        resolution: v.literal(model.defaultResolution),
        styleId: absent,
        proportionId: absent,
        template: absent,
        example: absent,
      }),
      `${noun}报价与当前原图或模型不一致`,
    )(reply);
    const wanted = operationOf(form);
    const source = readSource(quote.source);
    const effect = readEffect(quote.effect, wanted);
    demand(source.fileId === photo.id, "报价绑定了其他原图");
    const operation = readOperation(quote.operation);
    demand(sameJson(operation, wanted), tool.otherOperation);
    return { ...quote, operation, source, effect };
  }

  const readReceiptFields = reader(
    v.object({
      ...owner,
      requestId: uuid,
      quoteToken,
      form: v.unknown(),
      binding: v.unknown(),
      id: v.optional(uuid),
    }),
    `原${noun}回执无效，已暂停新提交`,
  );

  function readReceipt(stored: string) {
    const receipt = readReceiptFields(JSON.parse(stored));
    const form = readForm(receipt.form);
    const binding = readBinding(receipt.binding, operationOf(form));
    const isBound = form.modelId !== "" && binding.source.fileId === form.source?.id;
    demand(isBound, `原${noun}回执未绑定原图与模型`);
    return { ...receipt, form, binding };
  }

  const readInputFields = reader(
    v.object({
      profileId,
      model: label(),
      operation: v.unknown(),
      sourceId: v.unknown(),
      prompt: v.literal(""),
      aspect_ratio: v.literal("auto"),
      count: v.literal(1),
      quality,
      resolution,
      references: v.tuple([v.unknown(), v.unknown()]),
      style: absent,
      proportion: absent,
      template: absent,
      example: absent,
      referenceMode: absent,
    }),
    `原${noun}任务配置无效`,
  );

  const badReference = `${noun}参考图片回执无效`;
  const reference = {
    fileId: wholeNumber(1),
    kind: v.literal("image"),
    mime: v.picklist(picture),
    bytes: wholeNumber(1, mostBytes),
    ...fingerprint,
  };

  function readInput(value: unknown) {
    const { model, sourceId, aspect_ratio, references, ...fields } = readInputFields(value);
    const operation = readOperation(fields.operation);
    const photo = reader(v.object({ ...reference, source: absent }), badReference)(references[0]);
    const example = reader(
      v.object({
        ...reference,
        fileId: v.literal(tool.exampleOf(operation).id),
        source: exampleOf(operation),
      }),
      badReference,
    )(references[1]);
    demand(sourceId === photo.fileId, `${noun}任务原图编号不一致`);
    return {
      model,
      operation,
      sourceId: photo.fileId,
      aspect_ratio,
      quality: fields.quality,
      resolution: fields.resolution,
      references: [measured(photo), { ...measured(example), source: example.source }] as const,
    };
  }

  const readTaskFields = (requestId?: string) =>
    reader(
      v.object({
        ...owner,
        ...taskFields(teamId, requestId),
        template: absent,
        imageUrl: readBy(reader(v.nullish(secureAddress, null), `${noun}结果地址无效`)),
        archive: v.nullish(v.unknown()),
        input: v.optional(v.unknown()),
      }),
      `${noun}任务不属于原功能、团队或提交`,
    );

  function readTask(value: unknown, requestId?: string) {
    const { template, archive: saved, input: used, ...task } = readTaskFields(requestId)(value);
    const archive = saved ? readImageArchive(saved, teamId) : undefined;
    demand(isConsistent({ ...task, archive }, task.imageUrl !== null), `${noun}状态缺少对应回执`);
    demand(!archive || task.status === "completed", `${noun}未完成，不能接受归档回执`);
    demand(used !== undefined || task.notSubmitted, `原${noun}任务缺少输入绑定`);
    const input = used === undefined ? undefined : readInput(used);
    return { ...task, ...(archive && { archive }), ...(input && { input }) };
  }

  type Task = ReturnType<typeof readTask>;
  type Receipt = ReturnType<typeof readReceipt>;

  function isAsAgreed({ input }: Task, { form, binding }: Receipt): boolean {
    if (!input) return false;
    const { source, effect } = binding;
    const [photo, example] = input.references;
    return sameJson(
      [input.model, input.operation, input.quality, input.resolution, photo, pictureOf(example)],
      [
        form.modelId,
        operationOf(form),
        binding.quality,
        binding.resolution,
        measured({ ...source, bytes: form.source?.size ?? 0 }),
        pictureOf(effect),
      ],
    );
  }

  /** Takes a newer reading of the pending request if it is of what the user agreed to. */
  function acceptTask(known: Task | undefined, fresh: Task, receipt: Receipt): Task {
    const isOurs =
      fresh.requestId === receipt.requestId && (!receipt.id || fresh.id === receipt.id);
    const isAgreed = isOurs && (fresh.notSubmitted || isAsAgreed(fresh, receipt));
    demand(isAgreed, `原${noun}任务与确认的原图或效果不一致`);
    return newest(known, fresh, `原${noun}提交返回了不同任务`);
  }

  /** Takes a newer reading of an earlier request into the history. */
  function acceptRow(known: Task, fresh: Task): Task {
    const changed = `原${noun}记录的任务或输入绑定已变化`;
    demand(sameJson(known.input, fresh.input), changed);
    return newest(known, fresh, changed);
  }

  return { readForm, readQuote, readReceipt, readTask, acceptTask, acceptRow };
}

interface Measured {
  fileId: number;
  bytes: number;
  sha256: string;
  width: number;
  height: number;
}

const measured = ({ fileId, bytes, sha256, width, height }: Measured): Measured => ({
  fileId,
  bytes,
  sha256,
  width,
  height,
});

const pictureOf = ({
  source,
  sha256,
  width,
  height,
}: Omit<Measured, "fileId" | "bytes"> & { source: object }) => [source, sha256, width, height];

type Records<Form extends RemakeForm, Operation extends object> = ReturnType<
  typeof createRemakeRecords<Form, Operation>
>;
export type RemakeReceipt<Form extends RemakeForm, Operation extends object> = ReturnType<
  Records<Form, Operation>["readReceipt"]
>;
export type RemakeTask<Operation extends object> = ReturnType<
  Records<RemakeForm, Operation>["readTask"]
>;
