import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { CharacterFlow } from "@/avatars/photo/character/characterFlow";
import { QuoteProof } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { Choice } from "@/ui/Choices";
import { Text } from "@/ui/Text";

interface ActorQuoteProps {
  flow: CharacterFlow;
  quote: { model: string; operation: { prompt: string } };
}

/** What an actor is drawn from, and by which model. The price stands below. */
export function ActorQuote({ flow, quote }: ActorQuoteProps) {
  const form = useStore(flow.store, (state) => state.form);
  const models = useStore(flow.models, ({ list }) => list);
  const isWaiting = useWaiting(flow);
  return (
    <>
      <Text kind="section">生成模型</Text>
      <View accessibilityRole="radiogroup" style={styles.models}>
        {flow.modelsFor(models, form).map(({ id, name }) => (
          <Choice
            key={id}
            title={name}
            isChosen={id === quote.model}
            disabled={isWaiting || id === quote.model}
            onPress={() => flow.chooseModel(id)}
          />
        ))}
      </View>
      <Text>{quote.operation.prompt}</Text>
      <QuoteProof flow={flow} kind="picture" />
    </>
  );
}

const styles = StyleSheet.create({
  models: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
