import type { CopyBinding } from "../copy/copyTask";
import { actorRoleKey, type CreationForm } from "./creationForm";
import type { CopyKind } from "./creationPage";
import type { CreationPlace } from "./creationPlace";

/** What a text is written from. */
export function copyInput(kind: CopyKind, place: CreationPlace, form: CreationForm): CopyBinding {
  if (kind === "copy") return linesInput(place, form);
  const imageIds = form.files.map(({ id }) => id);
  if (kind === "selling") return { imageIds };
  const { sellingPoint, sampleId, targetMarket, targetLang, nativeModelId, duration, ratio } = form;
  const script = { sellingPoint, styleId: sampleId, targetMarket, targetLang };
  return { imageIds, script: { ...script, nativeModelId, duration, ratio } };
}

/** Lines are written for those who are to be seen: pictures that are still missing take no part. */
function linesInput(place: CreationPlace, form: CreationForm): CopyBinding {
  const { imageFields, templateId = 0 } = place;
  const { slots, stockActor } = form;
  const role = actorRoleKey(place, form);
  const entries = imageFields.flatMap(({ ai_key: key }) => {
    const file = key === role ? slots.actor : slots[key];
    return file || (key === role && stockActor) ? [{ key, file }] : [];
  });
  const actor = stockActor &&
    role !== "" && {
      actorPreset: {
        kind: "lumo-actor" as const,
        id: stockActor.templateId,
        index: stockActor.fieldIndex,
      },
      actorRoleKey: role,
    };
  return {
    imageIds: entries.flatMap(({ file }) => file?.id ?? []),
    copy: { templateId, imageKeys: entries.map(({ key }) => key) },
    ...actor,
  };
}
