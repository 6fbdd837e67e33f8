import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { chooseReferenceImage, type ReferenceImage } from "@/library/chooseReferenceImage";
import type { CloudFile } from "@/library/cloudRecords";
import type { MuscleFlow } from "./muscleFlow";

interface MusclePageState {
  /** Chosen on the phone. It is in the team's library once the form has a photo too. */
  picked?: ReferenceImage;
  isUploading: boolean;
  isShowingRecords: boolean;
  error: string;
}

/** The way of a photo from the phone into the form, and from there to a price. */
export function createMusclePage(flow: MuscleFlow) {
  const store = createStore<MusclePageState>(() => ({
    isUploading: false,
    isShowingRecords: false,
    error: "",
  }));
  const { getState, setState } = store;
  let isPicking = false;

  // A request that is pending, new or found again, brings its card.
  flow.store.subscribe(({ receipt }, before) => {
    if (receipt && receipt.requestId !== before.receipt?.requestId)
      setState({ isShowingRecords: true, isUploading: false });
  });

  async function choosePhoto() {
    if (isPicking || flow.isLocked()) return;
    isPicking = true;
    setState({ error: "" });
    try {
      const [picked] = (await chooseReferenceImage("library")).assets ?? [];
      if (picked && flow.edit({ source: undefined })) setState({ picked, error: "" });
    } catch (error) {
      setState({ error: errorText(error, "暂时无法读取图片") });
    } finally {
      isPicking = false;
    }
  }

  /** Goes on with whatever is missing before there can be a price. */
  function generate() {
    setState({ error: "" });
    const { receipt, form } = flow.store.getState();
    if (receipt) return setState({ isShowingRecords: true });
    if (!form.source && !getState().picked) return setState({ error: "请添加照片" });
    const hasModels = flow.models.getState().list.length > 0;
    // Without a model the price is refused, with the reason.
    if (form.source || !hasModels) return flow.getQuote();
    setState({ isUploading: true });
  }

  /** What is refused here stays with the uploader, and so does its photo. */
  async function takePhoto(file: CloudFile) {
    const { picked } = getState();
    await flow.selectSource(file, () => getState().isUploading && getState().picked === picked);
    setState({ isUploading: false });
    flow.getQuote();
  }

  return {
    store,
    choosePhoto,
    generate,
    takePhoto,
    clearError: () => setState({ error: "" }),
    leaveUpload: () => setState({ isUploading: false }),
    showRecords: (isShowingRecords: boolean) => setState({ isShowingRecords }),
  };
}

export type MusclePage = ReturnType<typeof createMusclePage>;
