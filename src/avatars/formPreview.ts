import { createStore } from "zustand/vanilla";
import type { Steps } from "@/core/flow/steps";
import { cloudPreview } from "@/library/cloudCalls";
import type { CloudFile } from "@/library/cloudRecords";

interface Task<Form> {
  steps: Steps;
  store: {
    getState(): { form: Form };
    subscribe(listener: (state: { form: Form }) => void): () => void;
  };
  isOpen(): boolean;
}

interface Shown<Form> {
  accountId: string;
  teamId: number;
  fileOf(form: Form): CloudFile | undefined;
  /** Said when the file can't be shown. */
  unreadable: string;
}

/** Where a file of the form can be seen. */
export function createFormPreview<Form>(
  { steps, store, isOpen }: Task<Form>,
  { accountId, teamId, fileOf, unreadable }: Shown<Form>,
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
      const { url } = await cloudPreview(teamId, fileId, accountId);
      if (isCurrent()) preview.setState({ url });
    } catch (error) {
      if (isCurrent()) steps.setError(error, unreadable);
    }
  }

  /** Keeps to the form. Gives what stops that. */
  const follow = () =>
    store.subscribe(({ form }) => {
      if (fileOf(form)?.id !== preview.getState().fileId) readPreview();
    });

  return { preview, readPreview, follow };
}
