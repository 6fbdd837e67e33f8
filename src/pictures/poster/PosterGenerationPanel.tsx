/*
 * Sums up what is about to be paid for, inside the shared quote sheet. Style, ratio, prompt and
 * picture come from the form, and the title of the template or example comes from the quote.
 */
import { View } from "react-native";
import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { PosterFlow } from "./posterFlow";
import { posterRatio, posterStyle, posterTool } from "./posterTool";

/**
 * The tool's own two labels come after the spread, so they win over general ones of the same name.
 */
const words = {
  ...quoteWords(posterTool.noun),
  chooseModel: "选择图像模型",
  backToPage: "返回海报配置",
};

export function PosterGenerationPanel({ flow }: { flow: PosterFlow }) {
  const { styleId, proportionId, prompt, reference } = useStore(flow.store, ({ form }) => form);
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const parts = [posterStyle(styleId).name, posterRatio(proportionId).name, "1张"];
  // A quote has at most one of the two, since readPosterForm refuses a form with both a template
  // and an example.
  const origin = quote?.template ?? quote?.example;
  return (
    <QuoteSheet
      flow={flow}
      words={words}
      notice="确认后提交生成并预占对应钱包。"
      addition={reference && "参考图片将交给生成服务处理。"}
      links={[{ title: "修改配置", label: words.backToPage, onPress: flow.cancelQuote }]}
    >
      <View style={{ gap: 2 }}>
        {origin && <Text>{origin.title}</Text>}
        <Text kind="note">{[...parts, ...(reference ? ["1张参考图"] : [])].join(" · ")}</Text>
      </View>
      <Text numberOfLines={5}>{prompt}</Text>
    </QuoteSheet>
  );
}
