import { useStore } from "zustand";
import { QuoteSheet } from "@/paid/QuoteSheet";
import { useLastKnown } from "@/paid/toolControls";
import { Text } from "@/ui/Text";
import type { EditFlow } from "./editFlow";
import { editQuoteWords } from "./editWords";

/** The price of a photo that is changed. */
export function ImageEditGenerationPanel({ flow }: { flow: EditFlow }) {
  const { prompt, source } = useStore(flow.store, ({ form }) => form);
  const canvas = useLastKnown(useStore(flow.store, ({ quote }) => quote))?.geometry;
  const words = editQuoteWords(flow.tool.noun);
  const usual = !flow.tool.isPage && "保持原图画幅";
  const shape = canvas ? `${canvas.width}×${canvas.height}，保留原图区域` : usual;
  return (
    <QuoteSheet
      flow={flow}
      words={words}
      notice="确认后提交处理并预占本次算力。"
      links={[{ title: words.backToPage, onPress: flow.cancelQuote }]}
    >
      <Text kind="note" numberOfLines={2}>
        原图：{[source?.name, shape].filter(Boolean).join(" · ")}
      </Text>
      <Text selectable numberOfLines={4}>
        {prompt}
      </Text>
    </QuoteSheet>
  );
}
