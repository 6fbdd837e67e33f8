import { useEffect, useEffectEvent, useRef } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { mediaViewport } from "@/ui/mediaViewport";
import { usePageWidth } from "@/ui/pageWidth";
import { orlimStyles } from "./orlimStyles";

interface TemplateChannelsProps {
  channels: { id: number; name: string }[];
  chosen: number;
  /** What the control is called that shows all channels. */
  sheetLabel: string;
  isSheetOpen: boolean;
  onChoose(id: number): void;
  onOpenSheet(): void;
}

const buttonWidth = 52;

/** The chosen channel stands in the middle, as far as the row allows. */
export function TemplateChannels(props: TemplateChannelsProps) {
  const { channels, chosen, sheetLabel, isSheetOpen, onChoose, onOpenSheet } = props;
  const rowWidth = usePageWidth() - buttonWidth;
  const row = useRef<ScrollView>(null);
  const places = useRef(new Map<number, { x: number; width: number }>());

  const centre = useEffectEvent((id: number, available: number) => {
    const { x, width } = places.current.get(id) ?? { x: 0, width: 0 };
    row.current?.scrollTo({ x: Math.max(0, x - (available - width) / 2), animated: false });
  });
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
              if (id === chosen) centre(id, rowWidth);
            }}
          />
        ))}
      </ScrollView>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={sheetLabel}
        aria-expanded={isSheetOpen}
        style={styles.more}
        onPress={onOpenSheet}
      >
        <Text style={styles.moreMark}>⌄</Text>
      </Pressable>
    </View>
  );
}

interface ChannelTabProps {
  name: string;
  isChosen: boolean;
  onChoose(): void;
  onPlace(place: { x: number; width: number }): void;
}

const ChannelTab = ({ name, isChosen, onChoose, onPlace }: ChannelTabProps) => (
  <Pressable
    accessibilityRole="tab"
    accessibilityLabel={name}
    aria-selected={isChosen}
    style={styles.tab}
    onPress={onChoose}
    onLayout={({ nativeEvent }) => onPlace(nativeEvent.layout)}
  >
    <Text style={[styles.name, isChosen && styles.chosenName]}>{name}</Text>
    <View style={[styles.underline, isChosen && styles.chosenUnderline]} />
  </Pressable>
);

const styles = StyleSheet.create({
  bar: { flexDirection: "row", alignItems: "center" },
  row: { flex: 1 },
  tab: { height: 44, alignItems: "center", justifyContent: "center", paddingHorizontal: 11 },
  name: { color: orlimStyles.muted, fontSize: 14 },
  chosenName: { color: orlimStyles.text, fontWeight: "600" },
  underline: { width: 16, height: 2, marginTop: 5, borderRadius: 1 },
  chosenUnderline: { backgroundColor: orlimStyles.accent },
  more: { width: buttonWidth, height: 44, alignItems: "center", justifyContent: "center" },
  moreMark: { marginTop: -8, color: orlimStyles.text, fontSize: 20 },
});
