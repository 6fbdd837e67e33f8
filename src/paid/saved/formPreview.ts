import { createStore } from "zustand/vanilla";
import type { Steps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile } from "@/library/cloudRecords";
import { unlessGone } from "@/library/upload/knownUploads";

interface Task<Form> {
  steps: Steps;
  store: {
    getState(): { form: Form };
    subscribe(listener: (state: { form: Form }) => void): () => void;
  };
  isOpen(): boolean;
}

export interface ShownFile<Form> {
  fileOf(form: Form): CloudFile | undefined;
  /** Said of a file that can't be shown, and of one that the library has no more. */
  unreadable: string;
  deleted: string;
}

/** Where a file of the form can be seen. */
export function createFormPreview<Form>(
  { steps, store, isOpen }: Task<Form>,
  { accountId, teamId, fileOf, ...words }: ShownFile<Form> & { accountId: string; teamId: number },
) {
  /** No address until that was asked. */
  const preview = createStore<{ fileId?: number; url: string }>(() => ({ url: "" }));

  /** Asks once for each file, and again when the user wants to see one that could not be read. */
  async function readPreview() {
    const fileId = fileOf(store.getState().form)?.id;
    preview.setState({ fileId, url: "" });
    if (fileId === undefined) return;
    const isCurrent = () => isOpen() && preview.getState().fileId === fileId;
    try {
      const found = await cloudPreview(teamId, fileId, accountId).catch(unlessGone);
      demand(found, words.deleted);
      if (isCurrent()) preview.setState({ url: found.url });
    } catch (error) {
      if (isCurrent()) steps.setError(error, words.unreadable);
    }
  }

  /** For an address that leads to nothing, most likely since it ran out. */
  function losePreview() {
    preview.setState({ url: "" });
    steps.setError(new Error(words.unreadable));
  }

  let leave = () => {};

  /** Keeps to the form from now on. */
  function follow() {
    leave();
    leave = store.subscribe(({ form }) => {
      if (fileOf(form)?.id !== preview.getState().fileId) readPreview();
    });
  }

  return { preview, readPreview, losePreview, follow, leave: () => leave() };
}
