/*
 * Holds the form of a try-on, reads it from unknown data and works out what follows from it: the
 * operation, the files in use and the image models that fit. Reading accepts a half-filled draft;
 * `fashionOperationForForm` is the step that demands a complete choice. `count` says how many of
 * the two places take part, and both the operation and the files go through `worn` to respect it.
 */
import * as v from "valibot";
import { demand, label, type RecordOf, reader } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import type { ImageModel } from "@/paid/imageModels";
import { readPhoto } from "@/paid/readPhoto";
import { fashionTool, type PhotoSlot } from "../catalog/fashionTool";
import {
  type FashionSelection,
  fashionOperation,
  readClothingSelection,
  readModeList,
  readModelSelection,
} from "./fashionOperation";

type CatalogChoice = Extract<FashionSelection, { kind: "system" }>;
/**
 * An upload carries the whole file, not just its number, because its size helps to decide which
 * image models fit.
 */
type Subject = CatalogChoice | { kind: "upload"; file: CloudFile } | null;
/** A file of the team has the kind "file". */
export type Garment = CatalogChoice | CloudFile | null;

/** A picture of the team that shows a model or a garment. */
export const fashionFile = (value: unknown, teamId: number): CloudFile =>
  readPhoto(value, teamId, "请选择当前团队10M以内PNG/JPEG图片");

/**
 * There are two places for garments even when `count` is 1, and an empty one is null. The parts
 * taken as unknown are read by their own readers afterwards, which refuse with their own messages.
 */
const readFields = reader(
  v.strictObject({
    profileId: v.literal(fashionTool.profileId),
    /** Of the image model; empty until one is chosen. */
    modelId: v.union([v.literal(""), label()]),
    count: v.picklist([1, 2]),
    subject: v.optional(v.unknown()),
    clothes: v.pipe(v.array(v.unknown()), v.length(2)),
    modeList: v.optional(v.unknown()),
  }),
  "原服装商拍草稿无效",
);

const isUpload = (value: unknown) =>
  v.is(v.strictObject({ kind: v.literal("upload"), file: v.unknown() }), value);
/**
 * Loose about other fields: a catalog row with an extra one still counts as a choice and is
 * refused by the strict reader, instead of being taken for a file.
 */
const isChoice = (value: unknown) => v.is(v.object({ kind: v.literal("system") }), value);

function readSubject(value: unknown, teamId: number): Subject {
  if (value == null) return null;
  if (isUpload(value)) return { kind: "upload", file: fashionFile(Object(value).file, teamId) };
  // { kind: "upload", fileId: 5 } gets through this reader, as it is valid in an operation. A form
  // needs the file itself, so the next step refuses it.
  const choice = readModelSelection(value);
  demand(choice.kind === "system", "原模特图记录无效");
  return choice;
}

function readGarment(value: unknown, teamId: number): Garment {
  if (value == null) return null;
  if (!isChoice(value)) return fashionFile(value, teamId);
  const choice = readClothingSelection(value);
  // Only the kind "system" gets this far; the test narrows the type.
  return choice.kind === "system" ? choice : null;
}

/** What the user has chosen, which the phone also keeps as a draft. */
export function readFashionForm(value: unknown, teamId: number) {
  const { profileId, modelId, count, subject, clothes, modeList } = readFields(value);
  const [first, second] = clothes;
  const slots: [Garment, Garment] = [readGarment(first, teamId), readGarment(second, teamId)];
  return {
    profileId,
    modelId,
    count,
    subject: readSubject(subject, teamId),
    clothes: slots,
    modeList: readModeList(modeList),
  };
}

export type FashionForm = RecordOf<typeof readFashionForm>;

export const firstForm: FashionForm = {
  profileId: fashionTool.profileId,
  modelId: "",
  count: 1,
  subject: null,
  clothes: [null, null],
  modeList: [],
};

/** The garments that are put on. One that waits in the second place stays there. */
const worn = ({ count, clothes }: FashionForm) => clothes.slice(0, count);

/**
 * A file has the kind "file" in the form, but is named as an "upload" by its number in the
 * operation.
 */
const selectionOf = (garment: CatalogChoice | CloudFile): FashionSelection =>
  garment.kind === "system" ? garment : { kind: "upload", fileId: garment.id };

export function fashionOperationForForm(form: FashionForm) {
  const { subject, count, modeList } = form;
  // Empty places drop out, which leaves fewer garments than `count`: 2 with [shirt, null] gives
  // one and is refused. With a count of 1 the empty second place doesn't matter.
  const garments = worn(form).flatMap((garment) => garment ?? []);
  demand(subject && garments.length === count, "请选择每件服装并选择模特");
  const model = subject.kind === "system" ? subject : selectionOf(subject.file);
  return fashionOperation(model, garments.map(selectionOf), modeList);
}

/**
 * The model's file comes first. Catalog rows have no file and are left out.
 */
export const filesOf = (form: FashionForm): CloudFile[] => [
  ...(form.subject?.kind === "upload" ? [form.subject.file] : []),
  ...worn(form).flatMap((garment) => (garment && garment.kind !== "system" ? [garment] : [])),
];

/** The models that can dress anyone at all. */
const compatibleFashionModels = (models: ImageModel[]) =>
  models.filter(
    ({ ratios, minImages, maxImages, maxPromptLength }) =>
      ratios.includes("auto") && maxImages >= 2 && minImages <= 3 && maxPromptLength >= 1000,
  );

/** Those of them that take the model's picture beside so many garments. */
export function modelsForForm(models: ImageModel[], form: FashionForm): ImageModel[] {
  // The model's picture counts too, so two garments need an image model that takes 3.
  const pictures = form.count + 1;
  // The 0 is the result when only catalog rows are chosen. A file of 2000 bytes still fits a limit
  // of 2000, but not one of 1999.
  const largest = Math.max(0, ...filesOf(form).map(({ size }) => size));
  return compatibleFashionModels(models).filter(
    ({ minImages, maxImages, maxImageBytes }) =>
      minImages <= pictures && pictures <= maxImages && largest <= maxImageBytes,
  );
}

export function validateFashionForm(form: FashionForm, model: ImageModel, teamId: number) {
  // Called for its refusals only: reading checks the shape and the team's files, building the
  // operation checks that the choice is complete.
  fashionOperationForForm(readFashionForm(form, teamId));
  // Uses the same filter as the list of models, on a list of one, so the two can't disagree.
  const isFit = form.modelId === model.id && modelsForForm([model], form).length === 1;
  demand(isFit, "当前模型不能完整接收所选模特及全部服装");
}

/** The form with another picture in one of its places. */
export function withFile({ clothes }: FashionForm, slot: PhotoSlot, file: CloudFile) {
  // Slot 2 is the model, 0 and 1 are the garments. Just the changed part is returned, not a whole
  // form.
  if (slot === 2) return { subject: { kind: "upload" as const, file } };
  return { clothes: withGarment(clothes, slot, file) };
}

/**
 * Makes a new pair and leaves the given one as it was.
 */
export const withGarment = (
  [first, second]: FashionForm["clothes"],
  slot: 0 | 1,
  garment: Garment,
): FashionForm["clothes"] => (slot === 0 ? [garment, second] : [first, garment]);
