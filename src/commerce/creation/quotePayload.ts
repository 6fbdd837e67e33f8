import { actorRoleKey, type CreationForm } from "./creationForm";
import type { CreationPlace, CreationScope } from "./creationPlace";

const idsOf = (files: CreationForm["files"]) => files.map(({ id }) => id);

const actorOf = ({ stockActor, slots }: CreationForm) => ({
  ...(stockActor && {
    actorPreset: {
      kind: "lumo-actor",
      id: stockActor.templateId,
      index: stockActor.fieldIndex,
    },
  }),
  ...(slots.actor && { actorId: slots.actor.id }),
});

/** What the template's fields hold. The part of the actor and whatever is still empty are left out. */
function fieldsOf({ fields }: CreationPlace, { slots, fieldTexts }: CreationForm, role: string) {
  const entries = fields.flatMap(({ type, ai_key }): [string, string | number][] => {
    const value = type === "image" ? slots[ai_key]?.id : fieldTexts[ai_key];
    return ai_key === role || value === undefined ? [] : [[ai_key, value]];
  });
  return Object.fromEntries(entries);
}

/** What a film is ordered with. The service returns it word for word, so its order stays as it is. */
export function quotePayload(place: CreationPlace, form: CreationForm) {
  const { toolId, templateId, samples, isTemplateTool } = place;
  const { asks, asksMarket } = place.tool;
  const { model, slots, sampleId, nativeModelId, targetMarket, targetLang } = form;
  const role = actorRoleKey(place, form);
  const head = {
    toolId,
    ...(templateId !== undefined && { templateId }),
    ...(model !== "" && { model }),
    ...actorOf(form),
  };
  if (isTemplateTool)
    return {
      ...head,
      resolution: form.resolution,
      ...(role !== "" && { actorRoleKey: role }),
      fields: fieldsOf(place, form, role),
    };
  return {
    ...head,
    images: idsOf(form.files),
    nativeModelId,
    duration: form.duration,
    ratio: form.ratio,
    ...(asksMarket.length > 0 && { targetMarket, targetLang }),
    ...(asks.includes("reference") && { referenceId: slots.reference?.id }),
    ...(asks.includes("sellingPoint") && { sellingPoint: form.sellingPoint }),
    ...(samples.length > 0 && { sampleId }),
    ...(asks.includes("script") && { confirmedScript: form.confirmedScript }),
  };
}

type LumoQuotePayload = ReturnType<typeof quotePayload>;

const ownerOf = ({ accountId, teamId, toolId, templateId = 0 }: CreationScope) => [
  accountId,
  teamId,
  toolId,
  templateId,
];

/** Each tells whether something was made for the form as it is now. They are only compared with each other. */
export const formKeys = {
  form: ({ accountId, teamId }: CreationScope, payload: LumoQuotePayload, link: string) =>
    JSON.stringify([accountId, teamId, payload, link]),
  selling: (scope: CreationScope, { files }: CreationForm) =>
    JSON.stringify([...ownerOf(scope), idsOf(files)]),
  script: (scope: CreationScope, form: CreationForm) =>
    JSON.stringify([
      ...ownerOf(scope),
      idsOf(form.files),
      form.sellingPoint,
      form.sampleId,
      form.targetMarket,
      form.targetLang,
      form.nativeModelId,
      form.duration,
      form.ratio,
      form.stockActor?.taskId,
      form.slots.actor?.id,
    ]),
  /** Of all that is on the page, for texts that are written while it may change. */
  apply: (scope: CreationScope, form: CreationForm, page: readonly unknown[]) => {
    const { files, slots, stockActor, ...fields } = form;
    const slotIds = Object.entries(slots).map(([slot, file]) => [slot, file?.id]);
    return JSON.stringify([
      ...ownerOf(scope),
      ...page,
      idsOf(files),
      slotIds,
      stockActor?.taskId,
      fields,
    ]);
  },
};
