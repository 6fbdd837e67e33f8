import type { ReactNode } from "react";
import { useStore } from "zustand";
import { Text } from "@/ui/Text";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { MainButton } from "./MainButton";
import { Proof, type ProofKind } from "./Proof";
import { type Readable, type ToolFlow, useLastKnown, useWaiting } from "./toolControls";
import type { QuoteWords } from "./toolWords";

interface Price {
  points: number;
  bucket: "basic" | "aigc";
}

/** Some work is paid from both kinds of points. */
export type QuotedPrice = (Price | { totals: Price[] }) & {
  /** By the service's clock, in milliseconds. */
  expiresAt: number;
  quoteToken?: string;
};

export interface QuotingFlow extends Pick<ToolFlow, "steps"> {
  store: Readable<{ quote?: QuotedPrice; consent: boolean }>;
  setConsent(consent: boolean): void;
  confirm(): unknown;
}

interface QuoteAgreementProps {
  flow: QuotingFlow;
  words: Pick<QuoteWords, "consent" | "consentText" | "confirm">;
  /** What is said before the time until which the price holds, and after it. */
  notice: string;
  addition?: string;
  /** The team can't pay it at the moment. */
  disabled?: boolean;
  /** Between the consent and the button. */
  children?: ReactNode;
}

const useShownQuote = (flow: Pick<QuotingFlow, "store">) =>
  useLastKnown(useStore(flow.store, (state) => state.quote));

/** What users see of the result beforehand, where there is a way to show it. */
export function QuoteProof({ flow, kind }: { flow: Pick<QuotingFlow, "store">; kind?: ProofKind }) {
  const { quoteToken } = useShownQuote(flow) ?? {};
  return kind && quoteToken && <Proof key={quoteToken} quoteToken={quoteToken} kind={kind} />;
}

/** What stands between a price and a charge: the price, its terms, the consent and the button. */
export function QuoteAgreement(props: QuoteAgreementProps) {
  const { flow, words, notice, addition = "", disabled, children } = props;
  const quote = useShownQuote(flow);
  const consent = useStore(flow.store, (state) => state.consent);
  const isHeld = useWaiting(flow) || disabled;
  if (!quote) return null;
  const until = new Date(quote.expiresAt).toLocaleTimeString("zh-CN");
  const prices = "totals" in quote ? quote.totals : [quote];
  return (
    <>
      {prices.map(({ points, bucket }) => (
        <Text key={bucket} kind="price">
          {points}{" "}
          <Text style={{ fontWeight: "400" }}>{bucket === "aigc" ? "AIGC" : "普通"}算力</Text>
        </Text>
      ))}
      <Text kind="note">
        {notice}报价有效至 {until}。{addition}
      </Text>
      <VoiceConsent
        checked={consent}
        label={words.consent}
        text={words.consentText}
        disabled={isHeld}
        onChange={() => flow.setConsent(!consent)}
      />
      {children}
      <MainButton
        flow={flow}
        title={words.confirm}
        disabled={disabled || !consent}
        onPress={flow.confirm}
      />
    </>
  );
}
