import { useState } from "react";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import type { CloudFile } from "@/library/cloudRecords";
import type { Readable } from "@/paid/toolControls";
import { useDeleted } from "@/paid/useDeleted";

interface PreviewedFlow {
  accountId: string;
  steps: Steps;
  preview: Readable<{ fileId?: number; url: string }>;
  readPreview(): Promise<void>;
  losePreview(): void;
  /** What is said of a photo that the library has no more. */
  deletedPhoto: string;
}

/** What a page shows of the photo in its form. A deleted one counts as missing, so that another can follow. */
export function usePhotoOnShow(flow: PreviewedFlow, file?: CloudFile) {
  const { steps, preview, readPreview, losePreview, deletedPhoto } = flow;
  const { fileId, url } = useStore(preview);
  const isGone = useDeleted(flow, flow.accountId, file);
  const error = useStore(steps.state, (state) => state.error);
  // The message goes with the next step, and what it said stays true.
  const [trouble, setTrouble] = useState<{ fileId: number; isDeleted: boolean }>();
  const isRead = file !== undefined && fileId === file.id && url !== "";
  const isDeleted = error === deletedPhoto;
  const isNews = trouble?.fileId !== file?.id || (isDeleted && !trouble?.isDeleted);
  if (file && !isRead && error !== "" && isNews) setTrouble({ fileId: file.id, isDeleted });
  const known = !isRead && trouble?.fileId === file?.id ? trouble : undefined;
  return {
    url: isRead ? url : "",
    isMissing: !file || isGone || known?.isDeleted === true,
    isUnreadable: known !== undefined,
    onLost: losePreview,
    readAgain() {
      steps.clearError();
      setTrouble(undefined);
      readPreview();
    },
  };
}
