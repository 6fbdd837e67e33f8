import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { reader } from "@/core/records";
import { readVideoModels, type VideoModel } from "@/films/videoModels";
import { requestVideo } from "@/films/videoRequests";
import { UNBOUND_ORLIM_MODEL } from "../videoForm";
import type { ReferenceForm } from "./referenceForm";
import { matchingNativeReferenceModels, nativeReferenceModels } from "./referenceModels";
import type { ReferenceScope } from "./referenceStores";

const readOrigins = reader(
  v.object({ nativeTemplateOrigins: v.fallback(v.boolean(), false) }),
  "视频模型目录不属于当前团队",
);

interface CatalogueState {
  /** Those that can serve the tool. */
  list: VideoModel[];
  /** The service takes note of the template that a film is made after. */
  notesTemplates: boolean;
}

/** What the films of a tool can be made with. */
export function createReferenceCatalogue({ accountId, teamId, profileId }: ReferenceScope) {
  const none: CatalogueState = { list: [], notesTemplates: false };
  const models = createStore(() => none);
  let reading: Promise<void> | undefined;

  async function fetch() {
    const { value } = await requestVideo(accountId, `mobile/video/models?teamId=${teamId}`);
    models.setState({
      list: nativeReferenceModels(readVideoModels(value, teamId), profileId),
      notesTemplates: readOrigins(value).nativeTemplateOrigins,
    });
  }

  /** Whoever asks meanwhile waits for the same list. */
  function load(): Promise<void> {
    reading ??= fetch().finally(() => {
      reading = undefined;
    });
    return reading;
  }

  const modelsFor = (list: VideoModel[], form: ReferenceForm) =>
    matchingNativeReferenceModels(list, profileId, form);

  /** Gives a form that has none yet the first model that can make it. */
  function bind(form: ReferenceForm): ReferenceForm {
    const [model] =
      form.modelId === UNBOUND_ORLIM_MODEL ? modelsFor(models.getState().list, form) : [];
    return model ? withModel(form, model) : form;
  }

  return { models, load, modelsFor, bind, forget: () => models.setState(none) };
}

/** The user's quality stays where the model has it. */
export function withModel(form: ReferenceForm, model: VideoModel): ReferenceForm {
  const { id: modelId, resolutions, defaultResolution = resolutions[0] ?? "" } = model;
  const isKept = resolutions.includes(form.resolution);
  return { ...form, modelId, resolution: isKept ? form.resolution : defaultResolution };
}

export type ReferenceCatalogue = ReturnType<typeof createReferenceCatalogue>;
