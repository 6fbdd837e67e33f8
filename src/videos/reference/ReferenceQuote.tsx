/*
 * Shows the price of the film for confirmation, together with the settings, the prompt and the
 * funds of the team. Form and quote both come from the store of the flow, and going back cancels
 * the quote there.
 */
import { View } from "react-native";
import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import { Funds } from "../page/Funds";
import type { ReferenceFlow } from "./referenceFlow";
import { referenceProfile } from "./referenceForm";

/**
 * Keys after the spread replace the shared words of the same name, so the spread has to stay
 * first.
 */
const words = {
  ...quoteWords("参考视频"),
  title: "核对生成报价",
  consentText: "我已核对参考图、内容与算力消耗",
  chooseModel: "选择视频模型",
  backToQuote: "返回视频报价",
};

/** The price of a film, what it is for, and whether the team can pay it. */
export function ReferenceQuote({ flow }: { flow: ReferenceFlow }) {
  const form = useStore(flow.store, (state) => state.form);
  // Confirming stays disabled unless the shortfall is exactly 0. A missing quote or unknown funds
  // give undefined, which is not 0 and so blocks as well.
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const { template, duration, resolution, ratio, prompt } = form;
  const settings = [`${duration}秒`, resolution, ratio, `${quote?.referenceCount}张参考图`];
  return (
    <QuoteSheet
      flow={flow}
      words={words}
      notice="确认后提交本次生成并预占对应钱包，参考图将交给生成服务处理。"
      heading={<Text>{template?.title ?? referenceProfile(flow.profileId).title}</Text>}
      funds={quote && <Funds flow={flow} quote={quote} />}
      disabled={quote?.funds?.shortfall !== 0}
      links={[{ title: "返回修改", label: "返回参考视频修改", onPress: flow.cancelQuote }]}
    >
      <View style={{ gap: 4 }}>
        <Text kind="note">{settings.join(" · ")}</Text>
        <Text numberOfLines={5}>{prompt}</Text>
      </View>
    </QuoteSheet>
  );
}
