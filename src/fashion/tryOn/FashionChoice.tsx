import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { GarmentCount, MaterialKind } from "../catalog/fashionTool";
import type { FashionFlow } from "./fashionFlow";
import { SourceTile } from "./SourceTile";

interface FashionChoiceProps {
  flow: FashionFlow;
  onOpen(kind: MaterialKind, slot?: 0 | 1): void;
}

const gap = 8;
const margin = 12;

/** The garments beside the one who puts them on. */
export function FashionChoice({ flow, onOpen }: FashionChoiceProps) {
  const { subject, clothes, count } = useStore(flow.store, ({ form }) => form);
  const room = usePageWidth() - 2 * margin - gap;
  const left = Math.round(room * 0.43);
  const height = Math.round((room * 926) / 1080);
  const slots = ([0, 1] as const).slice(0, count);
  return (
    <View style={styles.row}>
      <View style={{ width: left, gap }}>
        <View style={styles.heading}>
          <Text kind="section">服装</Text>
          <CountChoice flow={flow} count={count} />
        </View>
        {slots.map((slot) => (
          <SourceTile
            key={slot}
            flow={flow}
            name={slot === 0 ? "服装" : "服装2"}
            invitation={slot === 0 ? "上传服装" : "上传服装2"}
            kind="cloth"
            chosen={clothes[slot]}
            height={(height - (count - 1) * gap) / count}
            onOpen={() => onOpen("cloth", slot)}
            onRemove={() => flow.selectCloth(slot, null)}
          />
        ))}
      </View>
      <View style={{ width: room - left, gap }}>
        <View style={styles.heading}>
          <Text kind="section">模特</Text>
        </View>
        <SourceTile
          flow={flow}
          name="模特"
          invitation="选择模特"
          kind="model"
          chosen={subject?.kind === "upload" ? subject.file : subject}
          height={height}
          onOpen={() => onOpen("model")}
          onRemove={() => flow.selectModel(null)}
        />
      </View>
    </View>
  );
}

const counts = [
  { count: 1, title: "一件" },
  { count: 2, title: "两件" },
] as const;

function CountChoice({ flow, count: chosen }: { flow: FashionFlow; count: GarmentCount }) {
  const isLocked = useLocked(flow);
  const { surface, raised } = useTheme();
  return (
    <View accessibilityRole="radiogroup" style={[styles.counts, { backgroundColor: surface }]}>
      {counts.map(({ count, title }) => (
        <Touch
          key={count}
          accessibilityRole="radio"
          aria-checked={count === chosen}
          label={title}
          disabled={isLocked}
          faded={false}
          hitSlop={8}
          style={[styles.count, count === chosen && { backgroundColor: raised }]}
          onPress={() => flow.edit({ count })}
        >
          <Text kind="note" tone={count === chosen ? "ink" : "muted"}>
            {title}
          </Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap, paddingHorizontal: margin },
  heading: {
    height: 32,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  counts: { flexDirection: "row", borderRadius: radii.round, padding: 2 },
  count: { paddingHorizontal: 9, paddingVertical: 5, borderRadius: radii.round },
});
