import { isRootPage } from "./layout";
import type { Shell } from "./shell";

/** Asks the templates for one more page near the end, once for each height of the page. */
export function pageTemplates({ store }: Shell, bottom: number, contentHeight: number) {
  const state = store.getState();
  const { selectedTab, commerceEdition, pagedAtHeight, loadEpoch } = state;
  const isShown = isRootPage(state) && selectedTab === "同款" && !commerceEdition;
  const isNearEnd = bottom >= contentHeight - 280 && contentHeight !== pagedAtHeight;
  if (!isShown || !isNearEnd) return;
  store.setState({ loadEpoch: loadEpoch + 1, pagedAtHeight: contentHeight });
}
