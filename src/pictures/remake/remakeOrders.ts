/*
 * Reads the price of a remake and the receipt kept once it is ordered, both against the form. In
 * each case the operation is worked out anew from the form with `operationOf`, and that decides
 * which example picture is accepted. `readQuote` also needs the chosen model, since the price must
 * be for its defaults; `readReceipt` has only the stored text and what it contains.
 */
import * as v from "valibot";
import { absent, demand, reader, sameJson } from "@/core/records";
import type { ImageModel } from "@/paid/imageModels";
import { priceFields, receiptFields, receiptReader, taskId } from "@/paid/receiptReader";
import { createRemakeBinding, quality } from "./remakeBinding";
import { type RemakeForm, type RemakeTool, remakeModels } from "./remakeTool";

/** Reads the price of a photo that is to be made anew, and the receipt of one that was ordered. */
export function createRemakeOrders<Form extends RemakeForm, Operation extends object>(
  tool: RemakeTool<Form, Operation>,
  teamId: number,
) {
  const { noun, readOperation, operationOf } = tool;
  const owner = { profileId: v.literal(tool.profileId), teamId: v.literal(teamId) };
  const { readSource, readEffect, readBinding } = createRemakeBinding(tool);

  const readForm = (value: unknown) => tool.readForm(value, teamId);

  /** The price of exactly this form. */
  function readQuote(reply: unknown, form: Form, model: ImageModel) {
    const photo = form.source;
    // `remakeModels` is asked about this one model, so a list of length 1 means that it can take
    // the photo. This comes before the reply is read: without a photo there is nothing to hold a
    // price against.
    const fits = photo && form.modelId === model.id && remakeModels([model], photo).length === 1;
    demand(fits, "当前模型无法接收原图、效果示例和自动画幅");
    // The four fields pulled out here must be absent from the reply; naming them keeps them out of
    // `quote`. Quality and resolution must be the model's defaults, so a model that defaults to
    // "high" refuses a price for "low".
    const { styleId, proportionId, template, example, ...quote } = reader(
      v.object({
        ...owner,
        model: v.literal(form.modelId),
        operation: v.unknown(),
        aspect_ratio: v.literal("auto"),
        referenceCount: v.literal(2),
        ...priceFields,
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
    // The effect is checked against the operation that the form wants, not against the one in the
    // reply, which is compared only at the end.
    const effect = readEffect(quote.effect, wanted);
    demand(source.fileId === photo.id, "报价绑定了其他原图");
    const operation = readOperation(quote.operation);
    demand(sameJson(operation, wanted), tool.otherOperation);
    return { ...quote, operation, source, effect };
  }

  const readReceiptFields = receiptReader(
    {
      ...owner,
      ...receiptFields(teamId),
      form: v.unknown(),
      binding: v.unknown(),
      id: taskId,
    },
    `原${noun}回执无效，已暂停新提交`,
  );

  // The form is read first, because its operation determines which example the binding must name.
  function readReceipt(stored: string) {
    const receipt = readReceiptFields(stored);
    const form = readForm(receipt.form);
    const binding = readBinding(receipt.binding, operationOf(form));
    // A form without a photo fails too: its id is undefined, while `fileId` is at least 1.
    const isBound = form.modelId !== "" && binding.source.fileId === form.source?.id;
    demand(isBound, `原${noun}回执未绑定原图与模型`);
    return { ...receipt, form, binding };
  }

  return { readForm, readQuote, readReceipt };
}

export type RemakeReceipt<Form extends RemakeForm, Operation extends object> = ReturnType<
  ReturnType<typeof createRemakeOrders<Form, Operation>>["readReceipt"]
>;
