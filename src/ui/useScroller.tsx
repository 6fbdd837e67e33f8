import { type RefObject, useState } from "react";
import { RefreshControl, type ScrollViewProps } from "react-native";
import { mediaViewport } from "./mediaViewport";
import { createScrollMemory, type ScrollPlace } from "./scrollMemory";
import { useTheme } from "./theme";
import { whileScrolling } from "./whileScrolling";

export interface Refresh {
  isOn: boolean;
  /** Whether it can be pulled now. */
  enabled?: boolean;
  onRefresh(): void;
}

interface Scrolling {
  place?: ScrollPlace;
  refresh?: Refresh;
}

/** What every scroller of the app does: it finds its place again, tells covers, and can be pulled. */
export function useScroller(
  scrollTo: RefObject<(y: number) => void>,
  { place = { current: 0 }, refresh }: Scrolling,
): Omit<ScrollViewProps, "maintainVisibleContentPosition"> {
  const { ink, raised } = useTheme();
  const [memory] = useState(() => createScrollMemory(place));
  const measured = (heights: Parameters<typeof memory.measured>[0]) => {
    const y = memory.measured(heights);
    if (y !== undefined) scrollTo.current(y);
  };
  // Whoever taps something that makes the page grow wants to see that, not where the page was left. And a
  // browser tells of fingers and wheels only, not of drags.
  const { dragged } = memory;
  const hands = { onTouchStart: dragged, onPointerDown: dragged, onWheel: dragged };
  return {
    ...hands,
    keyboardShouldPersistTaps: "handled",
    showsVerticalScrollIndicator: false,
    refreshControl: refresh && (
      <RefreshControl
        refreshing={refresh.isOn}
        enabled={refresh.enabled}
        colors={[ink]}
        progressBackgroundColor={raised}
        onRefresh={refresh.onRefresh}
      />
    ),
    onLayout: ({ nativeEvent }) => measured({ height: nativeEvent.layout.height }),
    onContentSizeChange: (_, contentHeight) => measured({ contentHeight }),
    onScrollBeginDrag: memory.dragged,
    ...whileScrolling((event) => {
      memory.scrolled(event.nativeEvent.contentOffset.y);
      mediaViewport.notify();
    }),
  };
}
