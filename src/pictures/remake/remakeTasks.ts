/*
 * Reads the tasks of a remake and brings their input into the shape of the receipt's binding, so
 * that the two can be compared as a whole. `readInput` does the reshaping and `isAsAgreed` the
 * comparison; `pictureTasks` gets both, along with the words for its refusals. The order of keys
 * is part of the agreement between these two functions.
 */
import * as v from "valibot";
import { absent, demand, label, reader, sameJson, wholeNumber } from "@/core/records";
import { photoFields } from "@/paid/photoFiles";
import { pictureTasks } from "@/paid/pictureTasks";
import { createRemakeBinding, quality, resolution } from "./remakeBinding";
import type { RemakeReceipt } from "./remakeOrders";
import type { RemakeForm, RemakeTool } from "./remakeTool";

/** Reads what becomes of a photo, and compares it with what was agreed to. */
export function createRemakeTasks<Form extends RemakeForm, Operation extends object>(
  tool: RemakeTool<Form, Operation>,
  teamId: number,
) {
  const { noun, readOperation, operationOf } = tool;
  const { fingerprint, exampleOf } = createRemakeBinding(tool);

  // Exactly two references are taken, the photo first and the example second; one or three are
  // refused.
  const readInputFields = reader(
    v.object({
      profileId: v.literal(tool.profileId),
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
  // What both references share. They differ in `source`: the photo must have none, the example
  // must name where it comes from.
  const reference = { fileId: wholeNumber(1), ...photoFields, ...fingerprint };

  /** What the service worked with, in the terms of its price. */
  function readInput(value: unknown) {
    const { model, references, ...input } = readInputFields(value);
    const operation = readOperation(input.operation);
    const photo = reader(v.object({ ...reference, source: absent }), badReference)(references[0]);
    const example = reader(
      v.object({
        ...reference,
        fileId: v.literal(tool.exampleOf(operation).id),
        source: exampleOf(operation),
      }),
      badReference,
    )(references[1]);
    // The photo is named twice, as `sourceId` and as the first reference, and both must be the
    // same file.
    demand(input.sourceId === photo.fileId, `${noun}任务原图编号不一致`);
    // `sameJson` minds the order of keys, so these stand as in `isAsAgreed`: model, operation and
    // bytes, then source, effect, quality and resolution as in the binding. Moving one would make
    // sound tasks look different from what was agreed.
    return {
      model,
      operation,
      bytes: photo.bytes,
      source: { fileId: photo.fileId, ...measuresOf(photo) },
      effect: { source: example.source, ...measuresOf(example) },
      quality: input.quality,
      resolution: input.resolution,
    };
  }

  return pictureTasks(
    {
      profileId: tool.profileId,
      readInput,
      isAsAgreed(input, { form, binding }: RemakeReceipt<Form, Operation>) {
        const wish = { model: form.modelId, operation: operationOf(form) };
        // The size comes from the form's photo, because the binding holds only fingerprint, width
        // and height.
        return sameJson(input, { ...wish, bytes: form.source?.size, ...binding });
      },
      words: {
        otherOwner: `${noun}任务不属于原功能、团队或提交`,
        badAddress: `${noun}结果地址无效`,
        unsound: `${noun}状态缺少对应回执`,
        early: `${noun}未完成，不能接受归档回执`,
        noInput: `原${noun}任务缺少输入绑定`,
        otherInput: `原${noun}任务与确认的原图或效果不一致`,
        otherTask: `原${noun}提交返回了不同任务`,
        otherRow: `原${noun}记录的任务或输入绑定已变化`,
      },
    },
    teamId,
  );
}

interface Measured {
  sha256: string;
  width: number;
  height: number;
}

/**
 * Leaves out the other fields of a reference, such as `bytes`, which the binding doesn't have and
 * which would spoil the comparison.
 */
const measuresOf = ({ sha256, width, height }: Measured) => ({ sha256, width, height });
