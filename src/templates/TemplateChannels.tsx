/*
 * Draws the channels as a row of tabs that scrolls, with a fixed button at its end that opens the
 * sheet of all channels. Each tab reports its place when it is laid out, and the row scrolls to
 * the chosen one from these places. Centring is tried both when the choice or width changes and
 * when the chosen tab reports, since either can come first.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { mediaViewport } from "@/ui/mediaViewport";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";

interface TemplateChannelsProps {
  channels: { id: number; name: string }[];
  chosen: number;
  /** What the control is called that shows all channels. */
  sheetLabel: string;
  isSheetOpen: boolean;
  onChoose(id: number): void;
  onOpenSheet(): void;
}

/**
 * Used for the button's style and for the width left to the row; the two must agree, or the centre
 * is off.
 */
const buttonWidth = 52;

/** The chosen channel stands in the middle, as far as the row allows. */
export function TemplateChannels(props: TemplateChannelsProps) {
  const { channels, chosen, sheetLabel, isSheetOpen, onChoose, onOpenSheet } = props;
  const rowWidth = usePageWidth() - buttonWidth;
  const row = useRef<ScrollView>(null);
  // A ref and not state: a measured tab need not draw the row again.
  const places = useRef(new Map<number, { x: number; width: number }>());

  // With 308 available, a tab 60 wide at x 400 scrolls the row to 400 - (308 - 60) / 2 = 276. One
  // at x 50 would give -74, which becomes 0. A tab not measured yet counts as 0 and 0 and so leads
  // to the start.
  const centre = useEffectEvent((id: number, available: number) => {
    const { x, width } = places.current.get(id) ?? { x: 0, width: 0 };
    row.current?.scrollTo({ x: Math.max(0, x - (available - width) / 2), animated: false });
  });
  // The jump is not animated, so a row that opens on a far channel stands there directly.
  useEffect(() => centre(chosen, rowWidth), [chosen, rowWidth]);

  return (
    <View style={styles.bar}>
      <ScrollView
        ref={row}
        horizontal
        accessibilityRole="tablist"
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        style={styles.row}
        onScroll={mediaViewport.notify}
      >
        {channels.map(({ id, name }) => (
          <ChannelTab
            key={id}
            name={name}
            isChosen={id === chosen}
            onChoose={() => onChoose(id)}
            onPlace={(place) => {
              places.current.set(id, place);
              // On the first render the effect can run before this tab has a place, so the row is
              // centred again once it has one.
              if (id === chosen) centre(id, rowWidth);
            }}
          />
        ))}
      </ScrollView>
      <Touch
        label={sheetLabel}
        aria-expanded={isSheetOpen}
        style={styles.more}
        onPress={onOpenSheet}
      >
        <Text tone="ink" style={styles.moreMark}>
          ⌄
        </Text>
      </Touch>
    </View>
  );
}

interface ChannelTabProps {
  name: string;
  isChosen: boolean;
  onChoose(): void;
  onPlace(place: { x: number; width: number }): void;
}

function ChannelTab({ name, isChosen, onChoose, onPlace }: ChannelTabProps) {
  const { primary } = useTheme();
  // The underline is there for every tab and only coloured for the chosen one, so the name doesn't
  // shift when the choice changes.
  return (
    <Touch
      accessibilityRole="tab"
      label={name}
      aria-selected={isChosen}
      style={styles.tab}
      onPress={onChoose}
      onLayout={({ nativeEvent }) => onPlace(nativeEvent.layout)}
    >
      <Text tone={isChosen ? "ink" : "muted"} style={isChosen && styles.chosen}>
        {name}
      </Text>
      <View style={[styles.underline, isChosen && { backgroundColor: primary }]} />
    </Touch>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: "row", alignItems: "center" },
  row: { flex: 1 },
  tab: { height: 44, alignItems: "center", justifyContent: "center", paddingHorizontal: 11 },
  chosen: { fontWeight: "600" },
  underline: { width: 16, height: 2, marginTop: 3, borderRadius: 1 },
  more: { width: buttonWidth, height: 44, alignItems: "center", justifyContent: "center" },
  moreMark: { marginTop: -8, fontSize: 20 },
});
