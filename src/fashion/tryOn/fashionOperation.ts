import * as v from "valibot";
import { demand, type RecordOf, reader, wholeNumber } from "@/core/records";
import { clothes, models } from "../catalog/fashionRows";
import { fashionTool, protection } from "../catalog/fashionTool";

const { profileId, title } = fashionTool;

const selectionReader = (rows: { id: number }[], refusal: string) =>
  reader(
    v.variant("kind", [
      v.strictObject({ kind: v.literal("system"), id: v.picklist(rows.map(({ id }) => id)) }),
      v.strictObject({ kind: v.literal("upload"), fileId: wholeNumber(1) }),
    ]),
    refusal,
  );

/** Read who is dressed, and what they put on: a row of the catalog or a picture of the team. */
export const readModelSelection = selectionReader(models, "原模特身份无效");
export const readClothingSelection = selectionReader(clothes, "原服装来源无效");

export type FashionSelection = RecordOf<typeof readModelSelection>;

export const readModeList = reader(
  v.optional(
    v.pipe(
      v.array(v.picklist(protection.map(({ id }) => id))),
      v.check((ids) => new Set(ids).size === ids.length),
    ),
    [],
  ),
  "原模特保护选项无效",
);

const numberOf = (selection: FashionSelection) =>
  selection.kind === "system" ? selection.id : selection.fileId;

/** Rows of the catalog and files of a team may share a number. */
const nameOf = (selection: FashionSelection) => `${selection.kind}:${numberOf(selection)}`;

const badOrder = "原服装件数或顺序无效";

/** What the service is to do. Both sides compare it as text, so the order of its fields counts. */
export function fashionOperation(
  modelSelection: FashionSelection,
  clothingSelections: FashionSelection[],
  modeList: RecordOf<typeof readModeList>,
) {
  const garmentCount = clothingSelections.length;
  demand(garmentCount === 1 || garmentCount === 2, badOrder);
  const names = clothingSelections.map(nameOf);
  const isModel = modelSelection.kind === "upload" && names.includes(nameOf(modelSelection));
  const isOnce = new Set(names).size === garmentCount;
  demand(isOnce && !isModel, "原服装来源重复、顺序变化或把模特图作为服装");
  return {
    profileId,
    title,
    garmentCount,
    modelSelection,
    clothingIds: clothingSelections.map(numberOf),
    clothingSelections,
    modeList,
  };
}

type FashionOperation = ReturnType<typeof fashionOperation>;

const readFields = reader(
  v.strictObject({
    profileId: v.literal(profileId),
    title: v.literal(title),
    garmentCount: v.picklist([1, 2]),
    modelSelection: v.optional(v.unknown()),
    clothingIds: v.array(wholeNumber(1)),
    clothingSelections: v.optional(v.array(v.unknown())),
    modeList: v.optional(v.unknown()),
  }),
  badOrder,
);

/** The oldest ones name files of the team only. */
export function readFashionOperation(value: unknown): FashionOperation {
  const { garmentCount, clothingIds, ...fields } = readFields(value);
  demand(clothingIds.length === garmentCount, badOrder);
  const usual = clothingIds.map((fileId) => ({ kind: "upload", fileId }));
  const operation = fashionOperation(
    readModelSelection(fields.modelSelection),
    (fields.clothingSelections ?? usual).map(readClothingSelection),
    readModeList(fields.modeList),
  );
  const isSame =
    operation.garmentCount === garmentCount &&
    operation.clothingIds.every((id, index) => id === clothingIds[index]);
  demand(isSame, "原服装来源重复、顺序变化或把模特图作为服装");
  return operation;
}
