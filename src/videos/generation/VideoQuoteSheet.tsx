/*
 * Lays a quote out for consent: model, settings, what will be made, then the funds and the
 * agreement. It reads quote and form from the flow's store, the model's name from the catalogue
 * and failures from the steps. Agreeing is left to QuoteAgreement, while going back to the
 * settings cancels the quote.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PriceColumn, PriceFrame } from "@/paid/PriceSheet";
import { QuoteAgreement, QuoteProof } from "@/paid/QuoteAgreement";
import { useLastKnown, useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { Funds } from "../page/Funds";
import type { VideoFlow } from "./videoFlow";

const words = {
  consent: "同意视频生成报价",
  consentText: "我已核对本次生成与算力消耗",
  confirm: "确认报价并生成",
};

/** The price of a film, what it is for, and whether the team can pay it. */
export const VideoQuoteSheet = ({ flow }: { flow: VideoFlow }) => (
  <PriceFrame flow={flow}>
    <Quote flow={flow} />
  </PriceFrame>
);

function Quote({ flow }: { flow: VideoFlow }) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const form = useStore(flow.store, (state) => state.form);
  const catalogue = useStore(flow.catalogue.store);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on each render.
  if (!quote) return null;
  const { modelId, duration, resolution, ratio, prompt } = form;
  const model = catalogue.models.find(({ id }) => id === modelId);
  // Joined below into one line: 5 seconds, "720p", "9:16" and two references give "5秒 · 720p ·
  // 9:16 · 2份参考素材". With a referenceCount of 0 the last part is missing.
  const parts = [`${duration}秒`, resolution, ratio];
  const isPictured = quote.referenceCount > 0;
  if (isPictured) parts.push(`${quote.referenceCount}份参考素材`);
  // The agreement is open just when the shortfall is exactly 0. A quote without funds yields
  // undefined, which differs from 0, so it stays disabled too. The order shows the lines in
  // quote.told, and falls back to the prompt, cut to five lines, when there are none.
  return (
    <PriceColumn
      foot={
        <>
          <QuoteAgreement
            flow={flow}
            words={words}
            notice="确认后才提交本次生成并预占对应钱包。"
            addition={isPictured ? "所选参考素材会提供给生成服务处理。" : undefined}
            disabled={quote.funds?.shortfall !== 0}
          >
            <Funds flow={flow} quote={quote} />
            <Notice text={error} />
          </QuoteAgreement>
          <Button kind="link" title="修改配置" disabled={isWaiting} onPress={flow.cancelQuote} />
        </>
      }
    >
      <Text kind="section">核对生成报价</Text>
      <View style={styles.order}>
        <Text tone="ink">{model?.name ?? modelId}</Text>
        {quote.template && <Text>{quote.template.title}</Text>}
        <Text kind="note">{parts.join(" · ")}</Text>
        {quote.told.length > 0 ? (
          <Text selectable>{quote.told.join("\n")}</Text>
        ) : (
          <Text numberOfLines={5}>{prompt}</Text>
        )}
      </View>
      <QuoteProof flow={flow} kind="picture" />
    </PriceColumn>
  );
}

const styles = StyleSheet.create({ order: { gap: 4 } });
