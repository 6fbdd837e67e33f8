/*
 * Shows what a quote is for before the user agrees to its price: the template, the model and the
 * settings. It reads them from the quote's binding rather than from the form, so the sheet
 * describes what was quoted. The way back to editing cancels the quote.
 */
import type { ComponentProps } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { PriceSheet } from "@/paid/PriceSheet";
import { type Readable, useLastKnown } from "@/paid/toolControls";
import { Text } from "@/ui/Text";
import { sampleQuoteWords } from "./effectWords";
import type { SampleQuote as Quote } from "./sampleRecords";

interface SampleQuoteProps {
  flow: Omit<ComponentProps<typeof PriceSheet>["flow"], "store"> & {
    store: Readable<{ quote?: Quote; consent: boolean }>;
  };
  words?: ReturnType<typeof sampleQuoteWords>;
  /** Finds the name of a template. */
  titleOf(id: number): string | undefined;
}

/** The price of a film after a sample. */
export function SampleQuote({ flow, words = sampleQuoteWords(), titleOf }: SampleQuoteProps) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const { duration, resolution, aspect_ratio, references = [] } = quote?.binding ?? {};
  // The last reference is the sample and the rest are the user's photos. Three references and a
  // duration of 5 thus read as 5秒 and 2张照片.
  const settings = [`${duration}秒`, resolution, aspect_ratio, `${references.length - 1}张照片`];
  return (
    <PriceSheet
      flow={flow}
      words={words}
      proof="picture"
      notice="确认后提交本次生成并预占对应算力，照片与样片将交给生成服务处理。中断后查询原任务，不重复提交。"
      links={[{ title: words.edit, onPress: flow.cancelQuote }]}
    >
      <Text>{titleOf(references.at(-1)?.fileId ?? 0)}</Text>
      <View style={{ gap: 4 }}>
        <Text kind="note">{quote?.modelName}</Text>
        <Text kind="note">{settings.join(" · ")}</Text>
        <Text kind="note">按所选完整样片参考生成，实际效果可能与原版有差异。</Text>
      </View>
    </PriceSheet>
  );
}
