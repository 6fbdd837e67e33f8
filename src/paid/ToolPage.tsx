import { createContext, type ReactNode, type RefObject, use, useEffect, useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { mediaViewport } from "@/ui/mediaViewport";
import { PageHeader } from "@/ui/PageHeader";
import { pageWide } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import { whileScrolling } from "@/ui/whileScrolling";

const Scroller = createContext((_top: number) => {});

interface ToolPageProps {
  title: string;
  backLabel?: string;
  onBack(): void;
  /** A control at the right end of the header. */
  corner?: ReactNode;
  /** Stands in the place of the usual header. */
  header?: ReactNode;
  /** Keeps how far the page was scrolled, for when it is shown again. */
  place?: RefObject<number>;
  /** Stays below what scrolls. */
  foot?: ReactNode;
  children: ReactNode;
}

/** The frame of a creation tool. */
export function ToolPage({ header, foot, place, children, ...props }: ToolPageProps) {
  const { title, backLabel, onBack, corner } = props;
  const scroller = useRef<ScrollView>(null);
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      if (place?.current) scroller.current?.scrollTo({ y: place.current, animated: false });
    });
    return () => cancelAnimationFrame(frame);
  }, [place]);
  return (
    <View style={styles.page}>
      {header ?? (
        <View style={styles.header}>
          <PageHeader title={title} backLabel={backLabel} onBack={onBack}>
            {corner}
          </PageHeader>
        </View>
      )}
      <ScrollView
        ref={scroller}
        style={steady}
        contentContainerStyle={styles.content}
        keyboardShouldPersistTaps="handled"
        {...whileScrolling(({ nativeEvent }) => {
          if (place) place.current = nativeEvent.contentOffset.y;
          mediaViewport.notify();
        })}
      >
        <Scroller value={(y) => scroller.current?.scrollTo({ y })}>{children}</Scroller>
      </ScrollView>
      {foot}
    </View>
  );
}

interface ArrivalProps {
  /** Keeps its place at the top while it grows. */
  isTall?: boolean;
  children: ReactNode;
}

/** A part of the page that comes up during use: the page scrolls to it once. */
export function Arrival({ isTall = false, children }: ArrivalProps) {
  const scrollTo = use(Scroller);
  const { height } = useWindowSize();
  const hasArrived = useRef(false);
  return (
    <View
      style={[styles.arrival, isTall && { minHeight: height - headerHeight - 2 * margin }]}
      onLayout={({ nativeEvent }) => {
        if (!hasArrived.current) scrollTo(nativeEvent.layout.y - margin);
        hasArrived.current = true;
      }}
    >
      {children}
    </View>
  );
}

// A browser would move the page when a message above what is read goes away.
const steady = { flex: 1, overflowAnchor: "none" };

const headerHeight = 52;
const margin = 12;

const styles = StyleSheet.create({
  page: {
    flex: 1,
    ...pageWide,
    backgroundColor: orlim.page,
  },
  header: { paddingHorizontal: 12 },
  arrival: { gap: 12 },
  content: { flexGrow: 1, gap: 20, paddingTop: 4, paddingBottom: margin },
});
