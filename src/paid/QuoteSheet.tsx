import type { ReactNode } from "react";
import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { ModelList, ModelRow } from "./ModelChoice";
import { QuoteAgreement, type QuotingFlow } from "./QuoteAgreement";
import { type Readable, useWaiting } from "./toolControls";

export interface QuoteWords {
  title: string;
  consent: string;
  consentText: string;
  confirm: string;
  changeModel: string;
  chooseModel: string;
  /** Stands before the name of a model. */
  model: string;
  backToQuote: string;
  backToPage: string;
}

interface PricedFlow extends QuotingFlow {
  choice: Readable<{ needsModelChoice: boolean }>;
  cancelQuote(): void;
  chooseModel(modelId: string): unknown;
  showModels(): void;
  dismissModelChoice(): void;
}

export interface QuoteSheetProps {
  flow: PricedFlow;
  words: QuoteWords;
  models: { id: string; name: string }[];
  modelId: string;
  /** What the consent means, before the time until which the price holds, and after it. */
  notice: string;
  addition?: string;
  /** Stand above and below the model: what was ordered. */
  heading?: ReactNode;
  children: ReactNode;
  /** The ways back. */
  links: { title: string; label: string; onPress(): void }[];
}

/** Comes up with the price of an order, and gives way to the list of models. */
export function QuoteSheet(props: QuoteSheetProps) {
  const { flow } = props;
  const isQuoted = useStore(flow.store, ({ quote }) => quote !== undefined);
  const isChoosing = useStore(flow.choice, ({ needsModelChoice }) => needsModelChoice);
  const isWaiting = useWaiting(flow);
  const leave = () => {
    if (!isWaiting) flow.cancelQuote();
  };
  return (
    <Sheet
      name={isChoosing ? "models" : isQuoted ? "quote" : undefined}
      closeLabel={isChoosing ? "收起模型列表" : "收起报价"}
      onClose={isChoosing ? flow.dismissModelChoice : leave}
    >
      {isChoosing ? <Models {...props} /> : <Quote {...props} />}
    </Sheet>
  );
}

function Quote(props: QuoteSheetProps) {
  const { flow, words, models, modelId, notice, addition, heading, children, links } = props;
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  return (
    <ScrollView style={styles.scroller} contentContainerStyle={styles.column}>
      <Text accessibilityRole="header" style={sheet.sectionTitle}>
        {words.title}
      </Text>
      {heading}
      <ModelRow
        models={models}
        modelId={modelId}
        label={words.changeModel}
        disabled={isWaiting}
        onPress={flow.showModels}
      />
      {children}
      <QuoteAgreement
        flow={flow}
        notice={notice}
        addition={addition}
        consentLabel={words.consent}
        consentText={words.consentText}
        confirmTitle={words.confirm}
      >
        <Notice text={error} />
      </QuoteAgreement>
      <View style={styles.links}>
        {links.map((link) => (
          <Button key={link.title} kind="link" disabled={isWaiting} {...link} />
        ))}
      </View>
    </ScrollView>
  );
}

function Models({ flow, words, models, modelId }: QuoteSheetProps) {
  const isQuoted = useStore(flow.store, ({ quote }) => quote !== undefined);
  const isWaiting = useWaiting(flow);
  return (
    <>
      <ModelList
        flow={flow}
        title={words.chooseModel}
        models={models}
        modelId={modelId}
        kind={words.model}
        disabled={isWaiting}
        onChoose={flow.chooseModel}
      />
      <View style={styles.foot}>
        <Button
          title={isQuoted ? words.backToQuote : words.backToPage}
          onPress={flow.dismissModelChoice}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  scroller: { flexShrink: 1 },
  column: { gap: 12, paddingHorizontal: 16, paddingTop: 20, paddingBottom: 8 },
  foot: { padding: 16, paddingTop: 4 },
  links: { flexDirection: "row", justifyContent: "space-evenly" },
});
