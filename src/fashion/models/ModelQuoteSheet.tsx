import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { ModelFlow } from "./modelFlow";
import { modelTool } from "./modelTool";

const words = {
  ...quoteWords(modelTool.noun),
  title: "确认模特生成报价",
  consentText: "我已核对形象描述、所选模型与本次算力消耗",
  changeModel: "更换模特生成模型",
  chooseModel: "选择模特生成模型",
  backToPage: "返回模特描述",
};

/** Comes up with the price of a new model. */
export function ModelQuoteSheet({ flow }: { flow: ModelFlow }) {
  const operation = useLastKnown(useStore(flow.store, ({ quote }) => quote?.operation));
  return (
    <QuoteSheet
      flow={flow}
      words={words}
      notice="确认后提交并预占本次算力。"
      links={[{ title: words.backToPage, onPress: flow.cancelQuote }]}
    >
      <Text kind="note">{operation?.preset?.name ?? "模特形象描述"} · 3:4</Text>
      <Text numberOfLines={5}>{operation?.prompt}</Text>
    </QuoteSheet>
  );
}
