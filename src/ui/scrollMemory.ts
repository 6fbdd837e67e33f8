/** Where a page was left, for when it is shown again. */
export interface ScrollPlace {
  current: number;
}

interface Heights {
  /** Of the part that is seen. */
  height?: number;
  contentHeight?: number;
}

/**
 * Brings a page back to where its reader left it. Pages load late and grow, so this waits until the
 * page is tall enough, or until the reader takes over.
 */
export function createScrollMemory(place: ScrollPlace) {
  const heights: Heights = {};
  let pending = place.current || undefined;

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
      if (pending === undefined) place.current = offset;
    },
  };
}
