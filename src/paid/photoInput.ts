import { createStore } from "zustand/vanilla";
import { createNewest } from "@/core/flow/newest";
import type { Steps } from "@/core/flow/steps";
import { chooseReferenceImage, type ReferenceImage } from "@/library/chooseReferenceImage";
import type { CloudFile } from "@/library/cloudRecords";

interface PhotoState {
  /** Chosen on the phone, not yet in the form. */
  picked?: ReferenceImage;
  /** The page that brings it into the team's library is open. */
  isUploading: boolean;
  /** The phone's own copy of the photo in the form, which shows at once. */
  copy?: { fileId: number; address: string };
}

interface PhotoTask {
  steps: Steps;
  isOpen(): boolean;
  isLocked(): boolean;
  cancelQuote(): void;
}

/** Takes the photo into the form, for as long as the user still wants it. */
type Adopt = (file: CloudFile, isWanted: () => boolean) => Promise<unknown>;

/** The way of a photo of the phone into a form: chosen, uploaded, taken over. */
export function createPhotoInput(task: PhotoTask, adopt: Adopt) {
  const store = createStore<PhotoState>(() => ({ isUploading: false }));
  const { getState, setState } = store;
  let isPicking = false;
  /** Moves with each end of an upload, so that nothing late is taken over. */
  const newest = createNewest();
  let afterwards: () => unknown = () => {};

  /** Gives whether there is another photo now. */
  async function take(from: "camera" | "library"): Promise<boolean> {
    if (isPicking || task.isLocked()) return false;
    isPicking = true;
    try {
      const [picked] = (await chooseReferenceImage(from)).assets ?? [];
      if (!picked || !task.isOpen() || task.isLocked()) return false;
      task.cancelQuote();
      // What may be on its way up by now is the photo before.
      leave();
      setState({ picked });
      return true;
    } catch (error) {
      task.steps.setError(error, "暂时无法读取图片");
      return false;
    } finally {
      isPicking = false;
    }
  }

  /** `then` follows once the photo is in the form. A second quick tap changes nothing. */
  function upload(then: () => unknown = () => {}) {
    if (getState().isUploading) return;
    afterwards = then;
    setState({ isUploading: true });
  }

  /** The photo stays chosen, so that its upload can go on later. */
  function leave() {
    newest.begin();
    setState({ isUploading: false });
  }

  /** What the uploader needs, for as long as its page stays open this time. */
  function uploader() {
    const isNewest = newest.watch();
    const isWanted = () => isNewest() && getState().isUploading;
    return {
      isWanted,
      async take(file: CloudFile) {
        const { picked } = getState();
        await adopt(file, isWanted);
        setState({
          picked: undefined,
          copy: picked && { fileId: file.id, address: picked.uri },
        });
        leave();
        afterwards();
      },
    };
  }

  return {
    store,
    /** Of the tool that the photo is for. */
    steps: task.steps,
    choose: () => take("library"),
    photograph: () => take("camera"),
    upload,
    /** Goes on at once, or after the upload of a photo that is still on its way. */
    uploadBefore: <Next>(next: () => Next) => (getState().picked ? upload(next) : next()),
    leave,
    uploader,
    drop: () => setState({ picked: undefined }),
  };
}

export type PhotoInput = ReturnType<typeof createPhotoInput>;
