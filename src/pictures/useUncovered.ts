import { useStore } from "zustand";
import type { PhotoInput } from "@/paid/photoInput";
import type { Readable } from "@/paid/toolControls";

interface CoveredFlow {
  store: Readable<{ quote?: object; receipt?: object }>;
  choice: Readable<{ needsModelChoice: boolean }>;
  photo: PhotoInput;
}

/**
 * Whether what the user works with is in sight: no price, no list of models, no picture on its way
 * and no pending order lies over it.
 */
export function useUncovered({ store, choice, photo }: CoveredFlow): boolean {
  const isEditing = useStore(store, ({ quote, receipt }) => !quote && !receipt);
  const isChoosing = useStore(choice, ({ needsModelChoice }) => needsModelChoice);
  const isUploading = useStore(photo.store, (state) => state.isUploading);
  return isEditing && !isChoosing && !isUploading;
}
