import * as v from "valibot";
import { reader, sha256 } from "@/core/records";
import type { ImageModel } from "@/paid/imageModels";

/** What a picture is made from, as models and prices see it. */
interface PictureOrder {
  prompt: string;
  /** Width and height, as in "3:4". */
  ratio: string;
  /** The one picture that it may go by, and how. */
  reference?: { id: number; size: number };
  referenceMode: number;
}

/** Whether a model can make the picture, as far as its order is filled in. */
export function takesOrder(model: ImageModel, { prompt, ratio, reference }: PictureOrder): boolean {
  const references = reference ? 1 : 0;
  return (
    model.ratios.includes(ratio) &&
    prompt.length <= model.maxPromptLength &&
    references >= model.minImages &&
    references <= model.maxImages &&
    (!reference || reference.size <= model.maxImageBytes)
  );
}

const pricedInput = v.object({
  prompt: v.unknown(),
  ratio: v.unknown(),
  fileId: v.optional(v.unknown()),
  mode: v.optional(v.unknown()),
  sha256: v.optional(sha256),
});

/** Reads what the service priced: whether it is this order, and the fingerprint of its picture. */
export function readPriced(value: unknown, order: PictureOrder, refusal: string) {
  const priced = reader(pricedInput, refusal)(value);
  const { prompt, ratio, reference, referenceMode } = order;
  const isSame =
    priced.prompt === prompt &&
    priced.ratio === ratio &&
    priced.fileId === reference?.id &&
    priced.mode === (reference && referenceMode) &&
    (priced.sha256 !== undefined) === (reference !== undefined);
  return { isSame, referenceSha256: priced.sha256 };
}
