import { useStore } from "zustand";
import type { PosterFlow } from "./posterFlow";

/** Whether neither a price, nor the list of models, nor a pending poster takes the page over. */
export function useIsUncovered(flow: PosterFlow): boolean {
  const isEditing = useStore(flow.store, ({ quote, receipt }) => !quote && !receipt);
  const isChoosing = useStore(flow.choice, ({ needsModelChoice }) => needsModelChoice);
  return isEditing && !isChoosing;
}
