import type { ScrollViewProps } from "react-native";

/**
 * For a scroller that needn't tell of every frame. A phone then keeps the last events of a quick
 * movement to itself, so the end of each movement is told too.
 */
export const whileScrolling = (
  onScroll: NonNullable<ScrollViewProps["onScroll"]>,
): ScrollViewProps => ({
  scrollEventThrottle: 100,
  onScroll,
  onScrollEndDrag: onScroll,
  onMomentumScrollEnd: onScroll,
});
