import { type RefObject, useState } from "react";
import { RefreshControl, type ScrollViewProps } from "react-native";
import { mediaViewport } from "./mediaViewport";
import { createScrollMemory, type ScrollPlace } from "./scrollMemory";
import { useTheme } from "./theme";
import { whileScrolling } from "./whileScrolling";

export interface Refresh {
  isOn: boolean;
  onRefresh(): void;
}

interface Scrolling {
  place?: ScrollPlace;
  refresh?: Refresh;
  onScroll?: ScrollViewProps["onScroll"];
}

/** What every scroller of the app does: it finds its place again, tells covers, and can be pulled. */
export function useScroller(
  scrollTo: RefObject<(y: number) => void>,
  { place = { current: 0 }, refresh, onScroll }: Scrolling,
): ScrollViewProps {
  const { ink, raised } = useTheme();
  const [memory] = useState(() => createScrollMemory(place));
  const measured = (heights: Parameters<typeof memory.measured>[0]) => {
    const y = memory.measured(heights);
    if (y !== undefined) scrollTo.current(y);
  };
  // A browser tells of fingers and wheels, not of drags.
  const browserDrags = { onTouchMove: memory.dragged, onWheel: memory.dragged };
  return {
    ...browserDrags,
    keyboardShouldPersistTaps: "handled",
    showsVerticalScrollIndicator: false,
    refreshControl: refresh && (
      <RefreshControl
        refreshing={refresh.isOn}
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
      onScroll?.(event);
    }),
  };
}
