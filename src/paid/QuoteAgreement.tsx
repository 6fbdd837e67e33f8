import type { ReactNode } from "react";
import { StyleSheet, Text } from "react-native";
import { useStore } from "zustand";
import type { StoreApi } from "zustand/vanilla";
import { Button } from "@/ui/Button";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { type ToolFlow, useLastKnown, useWaiting } from "./toolControls";

interface Price {
  points: number;
  bucket: "basic" | "aigc";
  /** By the service's clock, in milliseconds. */
  expiresAt: number;
}

export interface QuotingFlow extends Pick<ToolFlow, "steps"> {
  store: Pick<
    StoreApi<{ quote?: Price; consent: boolean }>,
    "getState" | "getInitialState" | "subscribe"
  >;
  setConsent(consent: boolean): void;
  confirm(): unknown;
}

interface QuoteAgreementProps {
  flow: QuotingFlow;
  /** What is said before the time until which the price holds, and after it. */
  notice: string;
  addition?: string;
  consentLabel: string;
  consentText: string;
  confirmTitle: string;
  /** Between the consent and the button. */
  children?: ReactNode;
}

/** What stands between a price and a charge: the price, its terms, the consent and the button. */
export function QuoteAgreement({ flow, notice, addition = "", ...props }: QuoteAgreementProps) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const consent = useStore(flow.store, (state) => state.consent);
  const isWaiting = useWaiting(flow);
  if (!quote) return null;
  const until = new Date(quote.expiresAt).toLocaleTimeString("zh-CN");
  const bucket = quote.bucket === "aigc" ? "AIGC" : "普通";
  return (
    <>
      <Text style={styles.points}>
        {quote.points} <Text style={styles.unit}>{bucket}算力</Text>
      </Text>
      <Text style={sheet.note}>
        {notice}报价有效至 {until}。{addition}
      </Text>
      <VoiceConsent
        checked={consent}
        label={props.consentLabel}
        text={props.consentText}
        disabled={isWaiting}
        onChange={() => flow.setConsent(!consent)}
      />
      {props.children}
      <Button
        kind="main"
        title={props.confirmTitle}
        disabled={isWaiting || !consent}
        onPress={flow.confirm}
      />
    </>
  );
}

const styles = StyleSheet.create({
  points: { color: orlim.ink, fontSize: 34, fontWeight: "700", lineHeight: 42 },
  unit: { color: orlim.secondary, fontSize: 14, fontWeight: "400" },
});
