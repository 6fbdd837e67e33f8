import { isRootPage } from "./layout";
import type { Shell } from "./shell";

interface Heights {
  /** Of the part that is seen. */
  height?: number;
  contentHeight?: number;
}

/**
 * Brings a page back to where its reader left it. Pages load late and grow, so this waits until the
 * page is tall enough, or until the reader takes over.
 */
export function createScrollMemory(offsets: Map<string, number>, page: string) {
  const heights: Heights = {};
  let pending = offsets.get(page);

  return {
    /** Gives where to scroll to, if that is still open. */
    measured(change: Heights): number | undefined {
      Object.assign(heights, change);
      const offset = pending;
      if (offset === undefined) return undefined;
      const { height, contentHeight } = heights;
      const isKnown = height !== undefined && contentHeight !== undefined;
      if (isKnown && contentHeight >= offset + height - 2) pending = undefined;
      return offset;
    },
    dragged() {
      pending = undefined;
    },
    scrolled(offset: number) {
      if (pending === undefined) offsets.set(page, offset);
    },
  };
}

/** Asks the templates for one more page near the end, once for each height of the page. */
export function pageTemplates({ store }: Shell, bottom: number, contentHeight: number) {
  const state = store.getState();
  const { selectedTab, commerceEdition, pagedAtHeight, loadEpoch } = state;
  const isShown = isRootPage(state) && selectedTab === "同款" && !commerceEdition;
  const isNearEnd = bottom >= contentHeight - 280 && contentHeight !== pagedAtHeight;
  if (!isShown || !isNearEnd) return;
  store.setState({ loadEpoch: loadEpoch + 1, pagedAtHeight: contentHeight });
}
