import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PriceFrame } from "@/paid/PriceSheet";
import { QuoteAgreement } from "@/paid/QuoteAgreement";
import { useLastKnown, useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { WritingFlow } from "./writingFlow";
import { writingProfile } from "./writingTask";

const words = {
  consent: "同意文字创作报价",
  consentText: "我已核对本次文案与算力消耗",
  confirm: "确认报价并生成文案",
};

/** Comes up with the price of a text. */
export const WritingQuoteSheet = ({ flow }: { flow: WritingFlow }) => (
  <PriceFrame flow={flow} closeLabel="关闭文字报价">
    <Quote flow={flow} />
  </PriceFrame>
);

function Quote({ flow }: { flow: WritingFlow }) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const models = useStore(flow.store, (state) => state.models) ?? [];
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  return (
    <ScrollView style={styles.scroller} contentContainerStyle={styles.column}>
      <Text kind="section">核对文案报价</Text>
      <Notice text={error} />
      <Text>{writingProfile(flow.profileId).title}</Text>
      <View accessibilityRole="radiogroup" style={styles.models}>
        {models.map(({ id, name }) => (
          <ModelChip
            key={id}
            name={name}
            isChosen={id === quote?.model}
            disabled={isWaiting}
            onPress={() => flow.chooseModel(id)}
          />
        ))}
      </View>
      <Text kind="small" numberOfLines={6}>
        {quote?.topic}
      </Text>
      <QuoteAgreement
        flow={flow}
        words={words}
        proof="text"
        notice="本次仅生成文字内容。确认后才调用模型，费用以本次原回执为准。"
      />
      <Button kind="link" title="返回修改" disabled={isWaiting} onPress={flow.cancelQuote} />
    </ScrollView>
  );
}

interface ModelChipProps {
  name: string;
  isChosen: boolean;
  disabled: boolean;
  onPress(): void;
}

function ModelChip({ name, isChosen, disabled, onPress }: ModelChipProps) {
  const { primary, onPrimary, raised, body } = useTheme();
  return (
    <Touch
      accessibilityRole="radio"
      aria-checked={isChosen}
      label={`文案模型 ${name}`}
      disabled={disabled}
      style={[styles.chip, { backgroundColor: isChosen ? primary : raised }]}
      onPress={isChosen ? undefined : onPress}
    >
      <Text kind="small" style={{ color: isChosen ? onPrimary : body }}>
        {name}
      </Text>
    </Touch>
  );
}

const styles = StyleSheet.create({
  scroller: { flexShrink: 1 },
  column: { gap: 12, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 8 },
  models: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  chip: {
    minHeight: 40,
    justifyContent: "center",
    paddingHorizontal: 16,
    borderRadius: radii.round,
  },
});
