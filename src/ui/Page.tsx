import { FlashList, type FlashListRef } from "@shopify/flash-list";
import { type ReactElement, type ReactNode, useRef, useState } from "react";
import { ScrollView, StyleSheet, View, type ViewStyle } from "react-native";
import { ScrollTo } from "./Arrival";
import { IsDrawnNear } from "./OrlimCover";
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
  /** Stays in the lower right corner of what scrolls. */
  floating?: ReactNode;
  /** Stays below what scrolls. */
  foot?: ReactNode;
  /** A picture behind all of it. */
  backdrop?: ReactNode;
  /** Keeps how far the page was scrolled, for when it is shown again. */
  place?: ScrollPlace;
  refresh?: Refresh;
}

type ScrollerProps = Pick<FrameProps, "place" | "refresh"> & { children: ReactNode };

/** A page that scrolls. With another place it begins anew, where that place says. */
export function Page({ place, refresh, children, ...frame }: FrameProps & ScrollerProps) {
  return (
    <Frame {...frame}>
      <Scroller key={useCount(place)} place={place} refresh={refresh}>
        {children}
      </Scroller>
    </Frame>
  );
}

function Scroller({ children, ...props }: ScrollerProps) {
  const scroller = useRef<ScrollView>(null);
  const scrollTo = useRef((y: number) => scroller.current?.scrollTo({ y, animated: false }));
  const scrolling = useScroller(scrollTo, props);
  return (
    <ScrollView {...scrolling} ref={scroller} style={steady} contentContainerStyle={styles.content}>
      <ScrollTo value={(y) => scroller.current?.scrollTo({ y })}>{children}</ScrollTo>
    </ScrollView>
  );
}

/** Counts the places that a page has shown. */
function useCount(place?: ScrollPlace): number {
  const [shown, setShown] = useState({ place, count: 0 });
  if (place !== shown.place) setShown({ place, count: shown.count + 1 });
  return shown.count;
}

interface ListProps<Entry> extends Pick<FrameProps, "place" | "refresh" | "floating"> {
  entries: Entry[];
  keyOf(entry: Entry): string;
  /** Entries that stay the same should be `memo`: each is asked for anew when the list changes. */
  show(entry: Entry): ReactElement | null;
  /** More than one stand side by side, with the usual gaps. */
  columns?: number;
  /** Above and below the entries, and in their place when there are none. */
  top?: ReactElement;
  end?: ReactElement;
  empty?: ReactElement;
  /** The reader comes near the end. */
  onNearEnd?(): void;
}

/**
 * A page with a list of any length: only what is near the window is drawn. Another place is another
 * list, which begins where that place says.
 */
export function ListPage<Entry>(props: FrameProps & ListProps<Entry>) {
  const { place, columns } = props;
  return (
    <Frame {...props}>
      <List key={`${useCount(place)} ${columns}`} {...props} />
    </Frame>
  );
}

function List<Entry>({ entries, keyOf, show, columns = 1, ...props }: ListProps<Entry>) {
  const { place, refresh, floating, top, end, empty, onNearEnd } = props;
  const list = useRef<FlashListRef<Entry>>(null);
  const scrollTo = useRef((offset: number) =>
    list.current?.scrollToOffset({ offset, animated: false }),
  );
  const scrolling = useScroller(scrollTo, { place, refresh });
  return (
    <FlashList
      {...scrolling}
      ref={list}
      // What is to be drawn follows from where the list is, so it has to hear of each frame.
      scrollEventThrottle={16}
      style={steady}
      contentContainerStyle={{
        flexGrow: 1,
        // The last of the list can be scrolled clear of what floats.
        paddingBottom: floating ? 96 : margin,
        paddingHorizontal: columns > 1 ? margin - halfGap : 0,
      }}
      data={entries}
      keyExtractor={keyOf}
      // Without a key an entry would come up with the state of one that has left the window.
      renderItem={({ item }) => (
        <View key={keyOf(item)} style={columns > 1 && styles.tile}>
          <IsDrawnNear value>{show(item)}</IsDrawnNear>
        </View>
      )}
      numColumns={columns}
      // New entries push nothing out of sight, neither what is read nor the top of the page.
      maintainVisibleContentPosition={{ disabled: place !== undefined && place.current < 50 }}
      ListHeaderComponent={
        top && (
          <ScrollTo value={(offset) => list.current?.scrollToOffset({ offset, animated: true })}>
            {top}
          </ScrollTo>
        )
      }
      ListFooterComponent={end}
      ListEmptyComponent={empty}
      onEndReachedThreshold={0.6}
      // Who brought the entries has yet to end that step, and would drop the next one.
      onEndReached={onNearEnd && (() => setTimeout(onNearEnd))}
    />
  );
}

function Frame({
  header,
  corner,
  floating,
  foot,
  backdrop,
  children,
  ...head
}: FrameProps & { children: ReactNode }) {
  const { page } = useTheme();
  const { title = "", onBack, backLabel, disabled } = head;
  const isHeaded = header === undefined && onBack !== undefined;
  return (
    <View style={[styles.page, { backgroundColor: page }]}>
      {backdrop}
      {header}
      {isHeaded && (
        <View style={styles.header}>
          <PageHeader title={title} backLabel={backLabel} disabled={disabled} onBack={onBack}>
            {corner}
          </PageHeader>
        </View>
      )}
      <View style={styles.scrolled}>
        {children}
        {floating && <View style={styles.floating}>{floating}</View>}
      </View>
      {foot}
    </View>
  );
}

// A browser would move the page when a message above what is read goes away.
const steady = { flex: 1, overflowAnchor: "none" } as ViewStyle;

const margin = 12;
const halfGap = 4;

const styles = StyleSheet.create({
  page: { flex: 1, ...pageWide },
  header: { paddingHorizontal: margin },
  content: { flexGrow: 1, gap: 20, paddingTop: 4, paddingBottom: margin },
  scrolled: { flex: 1 },
  floating: { position: "absolute", right: 18, bottom: 22 },
  tile: { paddingHorizontal: halfGap, paddingBottom: 2 * halfGap },
});
