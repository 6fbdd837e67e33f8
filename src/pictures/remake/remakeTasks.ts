import * as v from "valibot";
import {
  demand,
  label,
  readBy,
  reader,
  sameJson,
  secureAddress,
  wholeNumber,
} from "@/core/records";
import { readImageArchive } from "@/paid/imageFiles";
import { mostPhotoBytes, photoTypes } from "@/paid/photoFiles";
import { isConsistent, newest, taskFields } from "@/paid/taskStates";
import { absent, createRemakeBinding, quality, resolution } from "./remakeBinding";
import type { RemakeReceipt } from "./remakeOrders";
import type { RemakeForm, RemakeTool } from "./remakeTool";

/** Reads what becomes of a photo, and compares it with what was agreed to. */
export function createRemakeTasks<Form extends RemakeForm, Operation extends object>(
  tool: RemakeTool<Form, Operation>,
  teamId: number,
) {
  const { noun, readOperation, operationOf } = tool;
  const profileId = v.literal(tool.profileId);
  const { fingerprint, exampleOf } = createRemakeBinding(tool);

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
      references: v.strictTuple([v.unknown(), v.unknown()]),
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
    mime: v.picklist(photoTypes),
    bytes: wholeNumber(1, mostPhotoBytes),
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
        profileId,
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
  type Receipt = RemakeReceipt<Form, Operation>;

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

  return { readTask, acceptTask, acceptRow };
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
