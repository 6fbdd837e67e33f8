/*
 * Turns a reference form into one that can be priced, then asks for its price. prepare settles the
 * ratio and the model and validates the form; quote sends such a form and reads the reply against
 * it. Both work on the catalogue's shared model store, which prepare loads when it is empty, so
 * prepare has to come before quote.
 */
import { withRequestDeadline } from "@/core/net/deadline";
import { demand } from "@/core/records";
import { withFunds } from "@/films/videoFunds";
import { requestVideo } from "@/films/videoRequests";
import { cloudPreview } from "@/library/cloudCalls";
import { pictureSize } from "@/platform/pictureSize";
import { orlimPresetUrl } from "../profiles/orlimPreset";
import { frameIsFile } from "../videoForm";
import type { PricedVideo } from "../videoQuote";
import { wishOf } from "../videoWish";
import { type ReferenceCatalogue, withModel } from "./referenceCatalogue";
import { type ReferenceForm, referenceProfile } from "./referenceForm";
import { legacyImageVideoRatio, validateNativeReferenceForm } from "./referenceModels";
import type { ReferenceScope } from "./referenceStores";
import { readNativeReferenceQuote } from "./referenceTask";

/** From a form to its price. */
export function createReferencePrices(
  { accountId, teamId, profileId }: ReferenceScope,
  catalogue: ReferenceCatalogue,
) {
  const { models, load, modelsFor, forget } = catalogue;
  const { sourceAspect } = referenceProfile(profileId);

  async function measure({ frames: [picture] = [], sourceDimensions }: ReferenceForm) {
    demand(picture, "请先上传图片");
    const isFile = frameIsFile(picture);
    // A size measured earlier for this same file is reused, which saves fetching the preview.
    // After a change of picture the ids differ and the new one is measured. Presets are measured
    // on each call.
    if (isFile && sourceDimensions?.fileId === picture.id) return sourceDimensions;
    const { url } = isFile
      ? await cloudPreview(teamId, picture.id, accountId)
      : { url: orlimPresetUrl(picture) };
    const { width, height } = await withRequestDeadline(() => pictureSize(url), 30_000);
    return { fileId: picture.id, width, height };
  }

  /** The film takes the shape of its picture. */
  async function shaped(form: ReferenceForm): Promise<ReferenceForm> {
    const size = await measure(form);
    return {
      ...form,
      ratio: legacyImageVideoRatio(size, models.getState().list, profileId, form),
      sourceDimensions: frameIsFile(form.frames?.[0]) ? size : undefined,
    };
  }

  const noModel = `当前没有支持${sourceAspect ? "所选Seedance模式、时长和图片比例" : "本次参考图、创意描述、时长及画幅"}的Tarvo模型`;

  return {
    /** The form as it can be priced, or the reason why it can't. A model that the user chose stays. */
    async prepare(wanted: ReferenceForm, chosenId?: string): Promise<ReferenceForm> {
      demand(!wanted.pendingFrameUploads, "请先继续或取消待确认的参考图上传");
      demand(wanted.frames?.some(Boolean), "请先上传图片");
      if (models.getState().list.length === 0) await load();
      const form = sourceAspect ? await shaped(wanted) : wanted;
      // The picture's ratio is put into the form first, because modelsFor has to match models
      // against the shape that the film will have.
      const candidates = modelsFor(models.getState().list, form);
      const own = candidates.find(({ id }) => id === form.modelId);
      // When form.modelId is not among the candidates, a set chosenId leaves model undefined and
      // the demand below fails, so the user's choice is not swapped for another. Without a choice
      // the first candidate is taken.
      const model = own ?? (chosenId ? undefined : candidates[0]);
      demand(model, noModel);
      return validateNativeReferenceForm(withModel(form, model), model, teamId, profileId);
    },

    async quote(form: ReferenceForm): Promise<PricedVideo> {
      const { list, notesTemplates } = models.getState();
      const model = list.find(({ id }) => id === form.modelId);
      // quote doesn't load the list itself. An empty list or an unlisted model fails here, before
      // the try, so forget is not called.
      demand(model, noModel);
      // If the list came without notesTemplates, the template is left out of the wish. The reply
      // is read against this same trimmed form, so the request and its check agree.
      const priced = notesTemplates ? form : { ...form, template: undefined };
      try {
        const wish = { teamId, profileId, ...wishOf(priced) };
        const { value } = await requestVideo(accountId, "mobile/video/quote", wish);
        const quote = readNativeReferenceQuote(value, teamId, profileId, priced, model);
        return await withFunds(accountId, quote, value);
      } catch (error) {
        // A model may have been withdrawn: the next price begins with a new list.
        forget();
        throw error;
      }
    },
  };
}
