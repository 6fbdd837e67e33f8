import type { OrlimExampleCase } from "../profiles/orlimVideoProfiles";
import type { VideoEntry } from "../protocol/videoModels";
import { orlimExamplePatch } from "../rules/orlimForms";
import { freeForExample } from "./editVideoForm";
import { createGenericVideo } from "./genericVideo";
import { createHistoryFlow } from "./historyFlow";
import { createNextVideo } from "./nextVideo";
import { createPictureInputs } from "./pictureInputs";
import { createRecordsStore, type OpenedVideo } from "./recordsStore";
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

  async function open() {
    const listing = catalogue.fetchCatalogue();
    // A pending film needs no models, so then it does not matter whether they could be read.
    listing.catch(() => {});
    history.open();
    await order.open();
    const { ready, receipt } = store.getState();
    if (!ready || receipt) return;
    await listing.then(bindModel, (error) => {
      if (!catalogue.store.getState().isKnown)
        steps.setError(error, "模型目录读取失败，请稍后重新打开。");
    });
  }

  /** Not an edit: a price that is being fetched stays good. */
  function bindModel() {
    const { form, quote, receipt } = store.getState();
    if (!quote && !receipt) store.setState({ form: catalogue.bind(form) });
  }

  return {
    ...order,
    ...pictures,
    ...history,
    ...createNextVideo(order, records, pictures),
    ...createScriptEntry(order, pictures),
    ...createGenericVideo(order),
    records,
    open,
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
