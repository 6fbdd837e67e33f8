import type { ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import type { ProofKind } from "./Proof";
import { QuoteAgreement, QuoteProof, type QuotingFlow } from "./QuoteAgreement";
import { useWaiting } from "./toolControls";
import type { QuoteWords } from "./toolWords";

export interface PriceProps {
  flow: QuotingFlow & { cancelQuote(): void };
  words: QuoteWords;
  /** What the consent means, before the time until which the price holds, and after it. */
  notice: string;
  addition?: string;
  /** What was ordered. */
  children: ReactNode;
  /** What there is to pay it with, and whether that is too little. */
  funds?: ReactNode;
  disabled?: boolean;
  /** What users see of the result beforehand. */
  proof?: ProofKind;
  /** The ways back. */
  links: { title: string; label?: string; onPress(): void }[];
}

/** Comes up with the price of an order. */
export const PriceSheet = (props: PriceProps) => (
  <PriceFrame flow={props.flow}>
    <Price {...props} />
  </PriceFrame>
);

interface PriceFrameProps extends Pick<PriceProps, "flow"> {
  closeLabel?: string;
  children: ReactNode;
}

/** Stands over the page for as long as there is a price. */
export function PriceFrame({ flow, closeLabel = "收起报价", children }: PriceFrameProps) {
  const isQuoted = useStore(flow.store, ({ quote }) => quote !== undefined);
  const leave = useLeave(flow);
  return (
    <Sheet name={isQuoted ? "quote" : undefined} closeLabel={closeLabel} onClose={leave}>
      {children}
    </Sheet>
  );
}

/** Drops the price, unless it is just being paid. */
export function useLeave(flow: PriceProps["flow"]) {
  const isWaiting = useWaiting(flow);
  return () => {
    if (!isWaiting) flow.cancelQuote();
  };
}

/** What was ordered scrolls; the price and the ways on and back stay in sight below it. */
export const PriceColumn = ({ foot, children }: { foot: ReactNode; children: ReactNode }) => (
  <View style={styles.sheet}>
    <ScrollView style={styles.sheet} contentContainerStyle={styles.order}>
      {children}
    </ScrollView>
    <View style={styles.foot}>{foot}</View>
  </View>
);

export function Price({ flow, words, children, proof, funds, links, ...terms }: PriceProps) {
  const error = useStore(flow.steps.state, (state) => state.error);
  // What goes wrong later is said on the page.
  const isOpen = useStore(flow.store, ({ quote }) => quote !== undefined);
  const isWaiting = useWaiting(flow);
  return (
    <PriceColumn
      foot={
        <>
          <QuoteAgreement {...terms} flow={flow} words={words}>
            {funds}
            <Notice text={isOpen ? error : ""} />
          </QuoteAgreement>
          <View style={styles.links}>
            {links.map((link) => (
              <Button key={link.title} kind="link" disabled={isWaiting} {...link} />
            ))}
          </View>
        </>
      }
    >
      <Text kind="section">{words.title}</Text>
      {children}
      <QuoteProof flow={flow} kind={proof} />
    </PriceColumn>
  );
}

const styles = StyleSheet.create({
  sheet: { flexShrink: 1 },
  order: { gap: 12, paddingHorizontal: 16, paddingTop: 20 },
  foot: { gap: 12, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 8 },
  links: { flexDirection: "row", justifyContent: "space-evenly" },
});
