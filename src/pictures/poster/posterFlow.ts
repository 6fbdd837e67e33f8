/*
 * Ties the general image task to posters: what a new form holds, which models fit, how a price is
 * asked for and checked, and what a receipt keeps. The task runs the steps and calls back into the
 * functions given here, which rely on posterForm and posterTask to check whatever comes from
 * storage or the service. Around it come the actions that only posters have, for templates,
 * examples and the reference picture.
 */
import type { CloudFile } from "@/library/cloudRecords";
import { imageModelsForRatios } from "@/paid/imageModels";
import { imageService } from "@/paid/imageService";
import { createImageTask } from "@/paid/imageTask";
import { createPhotoInput } from "@/paid/photoInput";
import { loadTemplateTexts } from "@/templates/templateTexts";
import {
  canMake,
  type PosterForm,
  type PosterTemplateOrigin,
  readPosterForm,
  readPosterQuote,
  unfitPoster,
  validatePosterForm,
} from "./posterForm";
import { posterStores, templatesPending } from "./posterStores";
import { acceptPosterTask, type PosterReceipt, readPosterTask } from "./posterTask";
import { posterProportionId, posterRatioNames, posterStyles, posterTool } from "./posterTool";

export interface PosterScope {
  accountId: string;
  teamId: number;
  /** What a new form says. */
  initialPrompt?: string;
  /** The template that the page was opened with. */
  initialTemplate?: PosterTemplateOrigin;
}

const { profileId, noun } = posterTool;

/**
 * The scope is fixed for the life of the flow. Another team or template needs a new flow, since
 * the service, the stores and the first form are all built from it here.
 */
export function createPosterFlow(scope: PosterScope) {
  const { accountId, teamId, initialPrompt = "", initialTemplate } = scope;
  const service = imageService(accountId, teamId, noun);

  const task = createImageTask({
    service,
    teamId,
    noun,
    words: {
      fileLate: "原海报页面已变化，请重新核对上传回执",
      unsaved: "原海报尚未保存，请先核对保存结果",
      modelGone: "所选模型目前不可用",
      noModel: "当前没有对应的可用图像模型，未提交生成或扣费",
      noneFits: unfitPoster,
    },
    // The form takes part in the choice, so the models on offer change with it: one that needs a
    // picture is left out while the form has no reference.
    modelsFor: (models, form) =>
      imageModelsForRatios(models, posterRatioNames).filter((model) => canMake(model, form)),
    submit: service.submit,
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
    // The form is checked before the service is asked, so an unfit one fails without a request.
    // The reply is then read against the same form and model, so a price for anything else is
    // refused.
    async quote(form: PosterForm, model) {
      const { modelId, prompt, styleId, proportionId, reference, exampleId } = validatePosterForm(
        form,
        model,
        teamId,
      );
      const { value } = await service.quote({
        profileId,
        model: modelId,
        prompt,
        styleId,
        proportionId,
        template: form.legacyTemplate,
        ...(reference && { referenceId: reference.id, referenceMode: 2 }),
        exampleId,
      });
      return readPosterQuote(value, teamId, form, model);
    },
    // The form goes into the receipt as it was priced, so the result can still name its template
    // after the editable form has changed.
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

  // Shared by direct selection and by the photo input below, so an uploaded picture reaches the
  // form the same way as one chosen from the files.
  const selectReference = (reference: CloudFile, isWanted?: () => boolean) =>
    task.adopt({ reference }, isWanted);

  // The task is spread first, so getQuote below replaces the task's own. Moved to the end, the
  // spread would put the plain version back, and an example's id would no longer bring in its
  // style.
  return {
    ...task,
    accountId,
    teamId,
    photo: createPhotoInput(task, selectReference),
    selectReference,
    /** The templates on whose pages a poster is pending. */
    async templateOrders(): Promise<PosterTemplateOrigin[]> {
      // Only the tool's own page lists other pages; a template page has nothing to offer here.
      if (initialTemplate) return [];
      const pending = await templatesPending(accountId, teamId);
      // Their pages begin with them.
      if (pending.length > 0) await loadTemplateTexts();
      return pending;
    },
    // An undefined reference counts as none: readPosterForm leaves the field out of the form it
    // returns.
    dropReference: () => task.edit({ reference: undefined }),
    /** Another text is no longer that of the example. */
    write: (prompt: string) => task.edit({ prompt, exampleId: undefined }),
    /** An example is a poster of the tool's own, also on the page of a template. */
    getQuote: (example?: { id: number; prompt: string }) =>
      task.getQuote(
        example && {
          prompt: example.prompt,
          exampleId: example.id,
          legacyTemplate: undefined,
          styleId: posterStyles.own.id,
        },
      ),
  };
}

export type PosterFlow = ReturnType<typeof createPosterFlow>;
