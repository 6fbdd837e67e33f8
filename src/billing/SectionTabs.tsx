import { useEffect, useEffectEvent, useRef } from "react";
import { type LayoutRectangle, ScrollView, StyleSheet, View } from "react-native";
import { Choice } from "@/ui/Choices";
import { usePageWidth } from "@/ui/pageWidth";
import type { BillingSection } from "./billingFlow";

const sections: BillingSection[] = ["套餐", "算力充值", "空间与席位", "算力明细", "订单"];

interface SectionTabsProps {
  section: BillingSection;
  disabled: boolean;
  onChoose(section: BillingSection): void;
}

/** The parts of the page. There is more of them than room, so the chosen one comes to the middle. */
export function SectionTabs({ section, disabled, onChoose }: SectionTabsProps) {
  const strip = useRef<ScrollView>(null);
  const places = useRef<Partial<Record<BillingSection, LayoutRectangle>>>({});
  const width = usePageWidth();

  function centerTab(chosen: BillingSection) {
    const place = places.current[chosen];
    if (!place) return;
    const x = Math.max(0, place.x - (width - place.width) / 2);
    strip.current?.scrollTo({ x, animated: false });
  }
  const center = useEffectEvent(centerTab);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another width moves the middle
  useEffect(() => center(section), [section, width]);

  return (
    <ScrollView
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.tabs}
    >
      {sections.map((title) => (
        <View
          key={title}
          onLayout={({ nativeEvent }) => {
            places.current[title] = nativeEvent.layout;
            if (title === section) centerTab(title);
          }}
        >
          <Choice
            role="tab"
            title={title}
            isChosen={title === section}
            disabled={disabled}
            onPress={() => onChoose(title)}
          />
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0 },
  tabs: { gap: 8, paddingHorizontal: 12, paddingBottom: 10 },
});
