/*
 * Puts the current form before the user next to the quote: template, style, ratio, number of
 * pictures and prompt. Changing the settings goes through flow.cancelQuote.
 */
import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { DrawingFlow } from "./drawingFlow";
import { drawingRatio, drawingStyle } from "./drawingTool";

/**
 * The spread comes first, so that the words below win over the common ones.
 */
const words = {
  ...quoteWords("图像"),
  title: "核对生成报价",
  consent: "同意图片生成报价",
  consentText: "我已核对本次生成与算力消耗",
  confirm: "确认报价并生成",
};

export function DrawingQuote({ flow }: { flow: DrawingFlow }) {
  const form = useStore(flow.store, (state) => state.form);
  const { styleId, proportionId, reference, prompt, template } = form;
  // A reference adds a fourth part to these three when they are joined.
  const parts = [drawingStyle(styleId).name, drawingRatio(proportionId).name, "1张"];
  return (
    <QuoteSheet
      flow={flow}
      words={words}
      notice="确认后提交生成并预占对应钱包。"
      addition={reference && "参考图片会交给生成服务处理。"}
      links={[{ title: "修改配置", onPress: flow.cancelQuote }]}
    >
      {template && <Text>{template.title}</Text>}
      <Text kind="note">{[...parts, ...(reference ? ["1张参考图"] : [])].join(" · ")}</Text>
      <Text numberOfLines={5}>{prompt}</Text>
    </QuoteSheet>
  );
}
