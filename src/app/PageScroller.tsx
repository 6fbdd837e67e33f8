import { type ReactNode, useRef, useState } from "react";
import { RefreshControl, ScrollView, StyleSheet } from "react-native";
import { useStore } from "zustand";
import { mediaViewport } from "@/ui/mediaViewport";
import { orlim } from "@/ui/palettes";
import { whileScrolling } from "@/ui/whileScrolling";
import { isRootPage } from "./shell/layout";
import { pullToRefresh } from "./shell/navigation";
import { createScrollMemory, pageTemplates } from "./shell/scrollMemory";
import type { Shell } from "./shell/shell";

interface PageScrollerProps {
  shell: Shell;
  /** Names the page. The scroller of another page is another one. */
  page: string;
  children: ReactNode;
}

/** Scrolls the pages that don't do so themselves, and finds again where each was left. */
export function PageScroller({ shell, page, children }: PageScrollerProps) {
  const isRoot = useStore(shell.store, isRootPage);
  const isRefreshing = useStore(shell.store, ({ refreshing }) => refreshing);
  const scroller = useRef<ScrollView>(null);
  const [memory] = useState(() => createScrollMemory(shell.offsets, page));
  const measured = (heights: Parameters<typeof memory.measured>[0]) => {
    const y = memory.measured(heights);
    if (y !== undefined) scroller.current?.scrollTo({ y, animated: false });
  };
  // A browser tells of fingers and wheels, not of drags.
  const browserDrags = { onTouchMove: memory.dragged, onWheel: memory.dragged };

  return (
    <ScrollView
      {...browserDrags}
      ref={scroller}
      style={styles.scroller}
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      refreshControl={
        isRoot ? (
          <RefreshControl
            refreshing={isRefreshing}
            colors={[orlim.ink]}
            progressBackgroundColor={orlim.raised}
            onRefresh={() => pullToRefresh(shell)}
          />
        ) : undefined
      }
      onLayout={({ nativeEvent }) => measured({ height: nativeEvent.layout.height })}
      onContentSizeChange={(_, contentHeight) => measured({ contentHeight })}
      onScrollBeginDrag={memory.dragged}
      {...whileScrolling(({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) => {
        memory.scrolled(contentOffset.y);
        mediaViewport.notify();
        pageTemplates(shell, contentOffset.y + layoutMeasurement.height, contentSize.height);
      })}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroller: { flex: 1 },
  content: { flexGrow: 1, paddingHorizontal: 16 },
});
