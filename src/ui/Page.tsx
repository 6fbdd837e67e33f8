import { createContext, type ReactElement, type ReactNode, use, useRef } from "react";
import { FlatList, ScrollView, StyleSheet, View, type ViewStyle } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { PageHeader, type PageHeaderProps } from "./PageHeader";
import { pageWide } from "./pageWidth";
import type { ScrollPlace } from "./scrollMemory";
import { useTheme } from "./theme";
import { type Refresh, useScroller } from "./useScroller";

interface FrameProps extends Partial<Omit<PageHeaderProps, "children">> {
  /** A control at the right end of the header. */
  corner?: ReactNode;
  /** Stands in the place of the usual header. */
  header?: ReactNode;
  /** Stays below what scrolls. */
  foot?: ReactNode;
  /** Keeps how far the page was scrolled, for when it is shown again. */
  place?: ScrollPlace;
  refresh?: Refresh;
}

const ScrollTo = createContext((_top: number) => {});

/** A page that scrolls. */
export function Page({ place, refresh, children, ...frame }: FrameProps & { children: ReactNode }) {
  const scroller = useRef<ScrollView>(null);
  const scrollTo = useRef((y: number) => scroller.current?.scrollTo({ y, animated: false }));
  const scrolling = useScroller(scrollTo, { place, refresh });
  return (
    <Frame {...frame}>
      <ScrollView
        {...scrolling}
        ref={scroller}
        style={steady}
        contentContainerStyle={styles.content}
      >
        <ScrollTo value={(y) => scroller.current?.scrollTo({ y })}>{children}</ScrollTo>
      </ScrollView>
    </Frame>
  );
}

interface ListPageProps<Entry> extends FrameProps {
  entries: Entry[];
  keyOf(entry: Entry): string;
  show(entry: Entry): ReactElement | null;
  /** More than one stand side by side. */
  columns?: number;
  /** Above and below the entries, and in their place when there are none. */
  top?: ReactElement;
  end?: ReactElement;
  empty?: ReactElement;
  /** The reader comes near the end. */
  onNearEnd?(): void;
}

/** A page with a list of any length: only what is near the window is drawn. */
export function ListPage<Entry>(props: ListPageProps<Entry>) {
  const { entries, keyOf, show, columns = 1, top, end, empty, onNearEnd, ...rest } = props;
  const { place, refresh, ...frame } = rest;
  const list = useRef<FlatList<Entry>>(null);
  const scrollTo = useRef((offset: number) =>
    list.current?.scrollToOffset({ offset, animated: false }),
  );
  const scrolling = useScroller(scrollTo, { place, refresh });
  return (
    <Frame {...frame}>
      <FlatList
        {...scrolling}
        ref={list}
        // Another number of columns is another list.
        key={columns}
        style={steady}
        contentContainerStyle={styles.list}
        data={entries}
        keyExtractor={keyOf}
        renderItem={({ item }) => show(item)}
        numColumns={columns}
        ListHeaderComponent={top}
        ListFooterComponent={end}
        ListEmptyComponent={empty}
        initialNumToRender={12}
        windowSize={7}
        onEndReachedThreshold={0.6}
        onEndReached={onNearEnd}
      />
    </Frame>
  );
}

function Frame({ header, corner, foot, children, ...head }: FrameProps & { children: ReactNode }) {
  const { page } = useTheme();
  const { title = "", onBack, backLabel, disabled } = head;
  const isHeaded = header === undefined && onBack !== undefined;
  return (
    <View style={[styles.page, { backgroundColor: page }]}>
      {header}
      {isHeaded && (
        <View style={styles.header}>
          <PageHeader title={title} backLabel={backLabel} disabled={disabled} onBack={onBack}>
            {corner}
          </PageHeader>
        </View>
      )}
      {children}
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
  const scrollTo = use(ScrollTo);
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
const steady = { flex: 1, overflowAnchor: "none" } as ViewStyle;

const headerHeight = 52;
const margin = 12;

const styles = StyleSheet.create({
  page: { flex: 1, ...pageWide },
  header: { paddingHorizontal: margin },
  arrival: { gap: 12 },
  content: { flexGrow: 1, gap: 20, paddingTop: 4, paddingBottom: margin },
  list: { flexGrow: 1, paddingBottom: margin },
});
