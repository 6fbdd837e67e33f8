import * as v from "valibot";
import { label, type RecordOf, reader } from "@/core/records";
import { ownerFields } from "@/paid/receiptReader";
import { scriptModelsOf } from "./scriptTask";

const isTrue = v.fallback(v.optional(v.boolean(), false), false);

/** What scripts can be written with, and what the service lets them depend on. */
export const catalogueReader = (teamId: number, profileId: number) =>
  reader(
    v.object({
      ...ownerFields({ teamId, profileId }),
      items: v.pipe(
        v.array(v.object({ id: v.picklist(scriptModelsOf(profileId)), name: label() })),
        v.check((items) => new Set(items.map(({ id }) => id)).size === items.length),
      ),
      videoContextSupported: isTrue,
      templateIdSupported: isTrue,
    }),
    "文案模型目录无法核验",
  );

export type ScriptCatalogue = RecordOf<ReturnType<typeof catalogueReader>>;
