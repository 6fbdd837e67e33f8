import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { chooseReferenceImage, type ReferenceImage } from "@/library/chooseReferenceImage";
import type { CloudFile } from "@/library/cloudRecords";
import type { PosterExample } from "./poster";
import type { PosterFlow } from "./posterFlow";

interface PosterPageState {
  /** The user writes the prompt. A quote or another sheet may cover the editor meanwhile. */
  isComposing: boolean;
  isShowingRules: boolean;
  example?: PosterExample;
  /** Chosen on the phone, not yet in the team's library. */
  picked?: ReferenceImage;
  /** The chosen picture is looked at first, then uploaded. */
  isUploading: boolean;
  error: string;
}

/** What lies over the poster page, and the way of a picture from the phone into the form. */
export function createPosterPage(flow: PosterFlow) {
  const store = createStore<PosterPageState>(() => ({
    isComposing: false,
    isShowingRules: false,
    isUploading: false,
    error: "",
  }));
  const { getState, setState } = store;

  // A request that was just sent is what the user wants to see.
  flow.store.subscribe(({ receipt }, before) => {
    if (receipt && receipt.requestId !== before.receipt?.requestId)
      setState({ isComposing: false, example: undefined });
  });

  function show(change: Partial<PosterPageState>) {
    flow.steps.clearError();
    setState({ error: "", ...change });
  }

  async function pickImage() {
    try {
      const [picked] = (await chooseReferenceImage("library")).assets ?? [];
      if (picked) show({ picked, isUploading: false, isComposing: false });
    } catch (error) {
      setState({ error: errorText(error, "暂时无法读取图片") });
    }
  }

  /** Takes the uploaded picture over, unless the user has turned to something else meanwhile. */
  async function takePicture(picked: ReferenceImage | undefined, file: CloudFile) {
    await flow.selectReference(file, () => getState().isUploading && getState().picked === picked);
    leaveUpload();
  }

  const leaveUpload = () => show({ picked: undefined, isUploading: false, isComposing: true });

  return {
    store,
    compose: (isComposing: boolean) => show({ isComposing }),
    showExample: (example?: PosterExample) => show({ example }),
    showRules: (isShowingRules: boolean) => setState({ isShowingRules }),
    clearError: () => show({}),
    pickImage,
    dropPicked: () => show({ picked: undefined }),
    upload: () => show({ isUploading: true }),
    takePicture,
    leaveUpload,
    write(prompt: string) {
      setState({ error: "" });
      flow.edit({ prompt });
    },
    generate(example?: PosterExample) {
      setState({ error: "" });
      return flow.getQuote(example?.prompt, example?.id);
    },
  };
}

export type PosterPage = ReturnType<typeof createPosterPage>;
