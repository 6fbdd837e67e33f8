/*
 * Shows the price of a text in a sheet, with a radio group of models and the quoted topic inside
 * the shared price layout. Quote and models are read from the flow's store, and each action goes
 * back into the flow. The chips keep no choice of their own: a tap calls chooseModel, and the mark
 * moves only when the quote in the store names the new model.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Price, PriceFrame } from "@/paid/PriceSheet";
import { useLastKnown, useWaiting } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { WritingFlow } from "./writingFlow";
import { writingProfile } from "./writingTask";

/**
 * The consent line stands after the spread, so it wins over one that quoteWords may bring.
 */
const words = { ...quoteWords("文案"), consent: "同意文字创作报价" };

/** Comes up with the price of a text. */
export const WritingQuoteSheet = ({ flow }: { flow: WritingFlow }) => (
  <PriceFrame flow={flow} closeLabel="关闭文字报价">
    <Quote flow={flow} />
  </PriceFrame>
);

function Quote({ flow }: { flow: WritingFlow }) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  // The fallback stays outside the selector: a selector that returned a new array each time would
  // look like a change to zustand at every check.
  const models = useStore(flow.store, (state) => state.models) ?? [];
  const isWaiting = useWaiting(flow);
  return (
    <Price
      flow={flow}
      words={words}
      proof="text"
      notice="本次仅生成文字内容。确认后才调用模型，费用以本次原回执为准。"
      links={[{ title: "返回修改", onPress: flow.cancelQuote }]}
    >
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
    </Price>
  );
}

interface ModelChipProps {
  name: string;
  isChosen: boolean;
  disabled: boolean;
  onPress(): void;
}

/**
 * The chosen chip gets no onPress, so a second tap doesn't ask for the same model again. It isn't
 * marked as disabled for that; only waiting does so, for all chips at once.
 */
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
  models: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  chip: {
    minHeight: 40,
    justifyContent: "center",
    paddingHorizontal: 16,
    borderRadius: radii.round,
  },
});
