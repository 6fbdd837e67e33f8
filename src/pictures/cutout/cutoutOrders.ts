import * as v from "valibot";
import { demand, type RecordOf, reader, sha256, wholeNumber } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { mostPhotoBytes, photoTypes } from "@/paid/photoFiles";
import { readPhoto } from "@/paid/readPhoto";
import { isPriced, savedOrders } from "@/paid/saved/savedOrders";
import { type CutoutMode, cutoutMode, cutoutTool } from "./cutoutTool";

const mode = v.picklist(["human", "product", "general"]);

export interface CutoutForm {
  mode: CutoutMode;
  file?: CloudFile;
}

export const defaultCutoutForm = (): CutoutForm => ({ mode: "human" });

const readFields = reader(
  v.strictObject({ mode, file: v.optional(v.unknown()) }),
  "原抠图草稿无效",
);

export function readCutoutForm(value: unknown, teamId: number): CutoutForm {
  const { mode, file } = readFields(value);
  if (file === undefined) return { mode };
  return { mode, file: readPhoto(file, teamId, "请选择当前团队10MB以内的原PNG/JPEG照片") };
}

const source = v.pipe(
  v.object({
    kind: v.literal("image"),
    fileId: wholeNumber(1),
    sha256,
    mime: v.picklist(photoTypes),
    bytes: wholeNumber(1, mostPhotoBytes),
    width: wholeNumber(1),
    height: wholeNumber(1),
    source: v.optional(v.never()),
  }),
  v.check(({ width, height }) => width * height <= 32_000_000),
);
type Source = v.InferOutput<typeof source>;

const otherWork = "原抠图照片、模式或本机处理确认不同";
const readBinding = reader(
  v.object({
    // The very record that came: later ones are compared with it as text.
    source: v.custom<Source>((value) => v.is(source, value)),
    mode,
    runtime: v.object({ model: v.string(), fingerprint: sha256 }),
    points: v.literal(0),
    bucket: v.literal("basic"),
    billing: v.literal("own-local-tool"),
  }),
  otherWork,
);

/** What is made from which photo, and by whom. It costs nothing. */
export function cutoutBinding(value: unknown, form?: CutoutForm) {
  const binding = readBinding(value);
  const models: readonly string[] = cutoutMode(binding.mode).models;
  demand(models.includes(binding.runtime.model), otherWork);
  const isOfForm = !form || (isPriced(binding.source, form.file) && form.mode === binding.mode);
  demand(isOfForm, "本次确认使用了其他照片或模式");
  return binding;
}

export const cutoutOrders = savedOrders({
  profileId: cutoutTool.profileId,
  readForm: readCutoutForm,
  binding: cutoutBinding,
  refusals: {
    quote: "原抠图确认不属于当前团队和请求",
    receipt: "原抠图回执无效，已暂停新提交",
  },
});

export const { readQuote: readCutoutQuote, readReceipt: readCutoutReceipt } = cutoutOrders;

export type CutoutReceipt = RecordOf<typeof readCutoutReceipt>;
