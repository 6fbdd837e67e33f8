/*
 * Lays out a tool as a header, a scrolling middle and a foot that stays in place. The page hands
 * its scroller down through a context, so that an `Arrival` among its children can bring itself
 * into view when it is first laid out. Scrolling also notifies `mediaViewport`, at most about
 * every 100 ms.
 */
import { createContext, type ReactNode, use, useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { mediaViewport } from "../mediaViewport";
import { PageHeader } from "../PageHeader";
import { orlim } from "../palettes";

/**
 * Outside a `ToolPage` an `Arrival` scrolls nothing.
 */
const Scroller = createContext((_top: number) => {});

interface ToolPageProps {
  title: string;
  backLabel?: string;
  onBack(): void;
  /** A control at the right end of the header. */
  corner?: ReactNode;
  /** Stays below what scrolls. */
  foot?: ReactNode;
  children: ReactNode;
}

/** The frame of a creation tool. */
export function ToolPage({ title, backLabel, onBack, corner, foot, children }: ToolPageProps) {
  const scroller = useRef<ScrollView>(null);
  return (
    <View style={styles.page}>
      <View style={styles.header}>
        <PageHeader title={title} backLabel={backLabel} onBack={onBack}>
          {corner}
        </PageHeader>
      </View>
      <ScrollView
        ref={scroller}
        style={styles.scroller}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={100}
        onScroll={mediaViewport.notify}
      >
        <Scroller value={(y) => scroller.current?.scrollTo({ y })}>{children}</Scroller>
      </ScrollView>
      {foot}
    </View>
  );
}

/** A part of the page that comes up during use: the page scrolls to it once. */
export function Arrival({ children }: { children: ReactNode }) {
  const scrollTo = use(Scroller);
  const hasArrived = useRef(false);
  return (
    <View
      onLayout={({ nativeEvent }) => {
        // `y` counts from the parent, so it is a scroll position only for a direct child of the
        // scrolled content. A part at 300 scrolls the page to 288, which leaves 12 above it.
        if (!hasArrived.current) scrollTo(nativeEvent.layout.y - 12);
        // Layout is reported again whenever the part changes its size or place. Without this mark
        // the page would jump back to it under the user's hands.
        hasArrived.current = true;
      }}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    width: "100%",
    maxWidth: 430,
    alignSelf: "center",
    backgroundColor: orlim.page,
  },
  header: { paddingHorizontal: 12 },
  scroller: { flex: 1 },
  content: { flexGrow: 1, gap: 20, paddingTop: 4, paddingBottom: 28 },
});
