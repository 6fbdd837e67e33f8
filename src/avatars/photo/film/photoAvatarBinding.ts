import * as v from "valibot";
import { reader, wholeNumber } from "@/core/records";
import type { PhotoAvatarForm } from "./photoAvatarForm";
import { readPhotoAvatarSource } from "./photoAvatarSource";

const divided = v.object({ voice: v.object({ parts: v.array(v.unknown()) }) });

const readPlan = reader(
  v.pipe(
    v.object({
      source: v.unknown(),
      model: v.literal("wan2.2-s2v"),
      segmentsTotal: wholeNumber(1),
    }),
    v.check(
      ({ source, segmentsTotal }) =>
        v.is(divided, source) && source.voice.parts.length === segmentsTotal,
    ),
  ),
  "照片数字人模型或完整分段不同",
);

const points = v.pipe(v.number(), v.gtValue(0), v.maxValue(1_000_000_000));

/** One price for looking at the face, one for all that it says. */
const readTotals = reader(
  v.object({
    totals: v.strictTuple([
      v.object({ bucket: v.literal("basic"), points }),
      v.object({ bucket: v.literal("aigc"), points }),
    ]),
  }),
  "人物检测与口型分段算力报价不完整",
);

/** What is bought, and for how much. With a form it has to be exactly that form. */
export function binding(value: unknown, form?: PhotoAvatarForm) {
  const plan = readPlan(value);
  const source = readPhotoAvatarSource(plan.source, form);
  const { totals } = readTotals(value);
  return { source, model: plan.model, totals, segmentsTotal: plan.segmentsTotal };
}
