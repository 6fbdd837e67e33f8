import type { VideoEntry } from "@/films/videoEntry";
import { bindModels } from "../bindModels";
import type { OrlimExampleCase } from "../profiles/exampleCase";
import { freeForExample } from "./editVideoForm";
import { createGenericVideo } from "./genericVideo";
import { createNextVideo } from "./nextVideo";
import { createPictureInputs } from "./pictureInputs";
import { createHistoryFlow } from "./records/historyFlow";
import { createRecordsStore, type OpenedVideo } from "./records/recordsStore";
import { orlimExamplePatch } from "./rules/orlimForms";
import { createScriptEntry } from "./scriptEntry";
import { createVideoOrder } from "./videoOrder";
import type { VideoScope } from "./videoStores";

/** One film at a time, from the form to the library, beside all that were made on the page before. */
export function createVideoFlow(scope: VideoScope & OpenedVideo) {
  const { profileId } = scope;
  const records = createRecordsStore(scope);
  const order = createVideoOrder(scope, records);
  const { catalogue, steps, store } = order;
  const pictures = createPictureInputs(order);
  const history = createHistoryFlow(order, records);

  const { open, bindModel } = bindModels(order, {
    load: catalogue.fetchCatalogue,
    bind: catalogue.bind,
    onFailure(error) {
      if (!catalogue.store.getState().isKnown)
        steps.setError(error, "模型目录读取失败，请稍后重新打开。");
    },
  });

  return {
    ...order,
    ...pictures,
    ...history,
    ...createNextVideo(order, records, pictures),
    ...createScriptEntry(order, pictures),
    ...createGenericVideo(order),
    records,
    open() {
      history.open();
      return open();
    },
    close() {
      history.close();
      order.close();
    },
    /** Pictures that are still on their way go up first. */
    generate: () => pictures.withPictures(order.getQuote),
    loadModelChoices: () =>
      steps.run(async () => {
        await catalogue.loadModelChoices(store.getState().form);
        bindModel();
      }),
    /** Reads the list of models again, for a page that has none. */
    refreshCatalogue: () =>
      steps.run(async () => {
        await catalogue.fetchCatalogue();
        bindModel();
      }),
    /** Starts from an example, which leaves the template behind. */
    tryExample(example: OrlimExampleCase) {
      if (!profileId) return;
      const patch = orlimExamplePatch(profileId, example);
      const form = { ...store.getState().form, ...patch };
      const modelId = freeForExample(form, profileId, catalogue);
      const hasPictures = "references" in patch || "frames" in patch;
      if (order.edit({ ...patch, modelId }) && hasPictures) pictures.dropPhotos();
    },
  };
}

export type VideoFlow = ReturnType<typeof createVideoFlow>;

/** What every part of a tool's form is given. */
export interface VideoFormPartProps {
  flow: VideoFlow;
  profileId: VideoEntry;
}
