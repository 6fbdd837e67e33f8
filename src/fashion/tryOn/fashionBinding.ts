/*
 * Reads what a price or a receipt is bound to. The operation is read first, its choices are lined
 * up as the model and then the garments, and `readSource` holds each picture against the choice in
 * the same place. A mismatch throws, so a returned binding has one source per choice, in order.
 */
import * as v from "valibot";
import { demand, reader, text, wholeNumber } from "@/core/records";
import { imageQuality } from "@/paid/imageModels";
import { pictureMeasures } from "@/paid/photoFiles";
import { type FashionSelection, readFashionOperation } from "./fashionOperation";

/**
 * `source` passes unread, because what it has to be depends on the choice.
 */
const readPicture = reader(
  v.strictObject({
    fileId: wholeNumber(1),
    ...pictureMeasures,
    source: v.optional(v.unknown()),
  }),
  "换装图片指纹或尺寸无效",
);

/** How the service names a picture of the catalog. */
export const catalogSource = (kind: "fashion-model" | "fashion-cloth", id: number) => ({
  kind,
  id,
  index: 0,
});

function readSource(value: unknown, choice: FashionSelection, index: number) {
  const { source, ...picture } = readPicture(value);
  if (choice.kind === "upload") {
    // An uploaded picture must come without a `source`.
    const isChosen = source === undefined && picture.fileId === choice.fileId;
    demand(isChosen, "报价绑定了其他模特或改变服装顺序");
    return picture;
  }
  // The place decides the kind: 0 is the model, later ones are garments. Row 91837 as a garment
  // needs file number 91837 and the source { kind: "fashion-cloth", id: 91837, index: 0 }.
  const own = catalogSource(index === 0 ? "fashion-model" : "fashion-cloth", choice.id);
  const fields = { kind: v.literal(own.kind), id: v.literal(own.id), index: v.literal(0) };
  const isChosen = picture.fileId === choice.id && v.is(v.strictObject(fields), source);
  demand(isChosen, "报价绑定了其他原模特或服装样例");
  return { ...picture, source: own };
}

const otherPictures = "换装原图绑定或报价规格无效";
/**
 * Not strict, since a whole price with further fields is read here too.
 */
const readFields = reader(
  v.object({
    operation: v.unknown(),
    sources: v.array(v.unknown()),
    quality: imageQuality,
    resolution: text(40),
    /** What the service tells the image model. Nobody edits or sees it. */
    instruction: v.pipe(text(10_000), v.minLength(1)),
  }),
  otherPictures,
);

/** What a price holds for: the pictures in their order, as the service measured them. */
export function readFashionBinding(value: unknown) {
  // `Object` lets null or undefined reach the reader instead of failing on the property.
  const operation = readFashionOperation(Object(value).operation);
  const { sources, quality, resolution, instruction } = readFields(value);
  const choices = [operation.modelSelection, ...operation.clothingSelections];
  demand(sources.length === choices.length, otherPictures);
  const pictures = choices.map((choice, index) => readSource(sources[index], choice, index));
  return { operation, sources: pictures, quality, resolution, instruction };
}
