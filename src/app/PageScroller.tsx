import { type ReactNode, useRef } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { useStore } from "zustand";
import { ScrollTo } from "@/ui/Arrival";
import { useScroller } from "@/ui/useScroller";
import { isRootPage } from "./pages/pages";
import { pullToRefresh } from "./shell/navigation";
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
  const isOn = useStore(shell.store, ({ refreshing }) => refreshing);
  const scroller = useRef<ScrollView>(null);
  const scrollTo = useRef((y: number) => scroller.current?.scrollTo({ y, animated: false }));
  const scrolling = useScroller(scrollTo, {
    place: shell.placeOf(page),
    // Without one the scroller would be built anew, and lose the tap of a finger on it.
    refresh: { isOn: isOn && isRoot, enabled: isRoot, onRefresh: () => pullToRefresh(shell) },
  });
  return (
    <ScrollView
      {...scrolling}
      ref={scroller}
      style={styles.scroller}
      contentContainerStyle={styles.content}
    >
      <ScrollTo value={(y) => scroller.current?.scrollTo({ y })}>{children}</ScrollTo>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroller: { flex: 1 },
  content: { flexGrow: 1, paddingHorizontal: 16 },
});
