import { demand } from "@/core/records";
import type { CloudFile } from "@/library/cloudRecords";
import { createImageModels, imageModelsForRatios } from "@/paid/imageModels";
import { type ImageRequest, imageRequest } from "@/paid/imageRequests";
import { createImageTask } from "@/paid/imageTask";
import { posterProportionId, posterRatioNames, posterStyles, posterTool } from "./posterCatalog";
import {
  type PosterForm,
  type PosterTemplateOrigin,
  readPosterForm,
  readPosterQuote,
  validatePosterForm,
} from "./posterForm";
import { posterStores } from "./posterStores";
import { acceptPosterTask, type PosterReceipt, readPosterTask } from "./posterTask";

export interface PosterScope {
  accountId: string;
  teamId: number;
  /** What a new form says. */
  initialPrompt?: string;
  /** The template that the page was opened with. */
  initialTemplate?: PosterTemplateOrigin;
}

const { profileId, noun } = posterTool;

export function createPosterFlow(scope: PosterScope) {
  const { accountId, teamId, initialPrompt = "", initialTemplate } = scope;
  const request: ImageRequest = (operation, fields) =>
    imageRequest(accountId, teamId, operation, fields);
  const { models, load, fitting } = createImageModels(request, teamId, (list) =>
    imageModelsForRatios(list, posterRatioNames),
  );

  /** Posters need no picture, so the models that want none come first. */
  function modelsFor() {
    const { list } = models.getState();
    const best = list.find(({ ratios, minImages }) => ratios.includes("3:4") && minImages === 0);
    return best ? [best, ...list.filter((model) => model !== best)] : list;
  }

  function modelOf({ modelId }: PosterForm) {
    const model = models.getState().list.find(({ id }) => id === modelId);
    demand(model, "当前没有对应的可用图像模型，未提交生成或扣费");
    return model;
  }

  const task = createImageTask({
    profileId,
    noun,
    words: {
      fileLate: "原海报页面已变化，请重新核对上传回执",
      unsaved: "原海报尚未保存，请先核对保存结果",
      modelGone: "所选模型目前不可用",
    },
    request,
    loadModels: load,
    modelsFor,
    firstForm: {
      profileId,
      modelId: "",
      prompt: initialPrompt,
      styleId: (initialTemplate ? posterStyles.template : posterStyles.own).id,
      proportionId: posterProportionId,
      ...(initialTemplate && { legacyTemplate: initialTemplate }),
    },
    readForm: (value) => readPosterForm(value, teamId),
    ...posterStores(scope),
    async prepare(form: PosterForm) {
      await fitting();
      const chosen = { ...form, modelId: form.modelId || (modelsFor()[0]?.id ?? "") };
      return validatePosterForm(chosen, modelOf(chosen), teamId);
    },
    async quote(form) {
      const { modelId: model, prompt, styleId, proportionId, reference, exampleId } = form;
      const { value } = await request("quote", {
        profileId,
        model,
        prompt,
        styleId,
        proportionId,
        template: form.legacyTemplate,
        ...(reference && { referenceId: reference.id, referenceMode: 2 }),
        exampleId,
      });
      return readPosterQuote(value, teamId, form, modelOf(form));
    },
    receipt: ({ referenceSha256, requestId, quoteToken }, form): PosterReceipt => ({
      ...(referenceSha256 && { referenceSha256 }),
      profileId,
      teamId,
      requestId,
      quoteToken,
      form,
    }),
    readTask: (record, requestId) => readPosterTask(record, teamId, requestId),
    acceptTask: acceptPosterTask,
  });

  return {
    ...task,
    models,
    /** Another text is no longer that of the example. */
    edit: (change: Partial<PosterForm>) =>
      task.edit("prompt" in change ? { exampleId: undefined, ...change } : change),
    /** An example is a poster of the tool's own, also on the page of a template. */
    getQuote: (prompt?: string, exampleId?: number) =>
      task.getQuote({
        ...(prompt !== undefined && { prompt }),
        ...(exampleId !== undefined && {
          exampleId,
          legacyTemplate: undefined,
          styleId: posterStyles.own.id,
        }),
      }),
    selectReference: (reference: CloudFile, isWanted?: () => boolean) =>
      task.adopt({ reference }, isWanted),
  };
}

export type PosterFlow = ReturnType<typeof createPosterFlow>;
