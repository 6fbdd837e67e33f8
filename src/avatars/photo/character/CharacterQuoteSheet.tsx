/*
 * Shows the quote held in the flow's store inside the shared QuoteSheet, which also gets the flow
 * itself; added here are the wording, the number of reference pictures and up to five lines of the
 * prompt.
 */
import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { CharacterFlow } from "./characterFlow";
import { characterTool } from "./characterTool";

const words = {
  ...quoteWords(characterTool.noun),
  title: "确认角色生成报价",
  consent: "同意角色生成报价",
  consentText: "我已核对角色描述、参考图及本次算力",
  changeModel: "更换角色生成模型",
  chooseModel: "选择角色生成模型",
  backToPage: "返回角色描述",
};

/** Comes up with the price of a character. */
export function CharacterQuoteSheet({ flow }: { flow: CharacterFlow }) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  // Without a quote the empty object keeps the destructuring from throwing; prompt and example are
  // then undefined, and the name falls back to 角色描述词.
  const { prompt, example } = quote?.operation ?? {};
  return (
    <QuoteSheet
      flow={flow}
      words={words}
      notice="按当前描述和所选参考图，使用Tarvo图片模型生成角色。保留原文，不做原厂私有人脸训练；完成后由你选择使用，不自动配音或制作视频。网络中断核对原请求，不重复生成。"
      links={[{ title: words.backToPage, onPress: flow.cancelQuote }]}
    >
      <Text kind="note">
        {example?.name ?? "角色描述词"} · 参考图 {quote?.references.length}张 · 竖版3:4
      </Text>
      <Text numberOfLines={5}>{prompt}</Text>
    </QuoteSheet>
  );
}
