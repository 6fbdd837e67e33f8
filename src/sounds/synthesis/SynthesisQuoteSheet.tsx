/*
 * Shows the price of a speech with the voice, music, length and number of segments it covers. The
 * quote comes from the flow's store, and going back to the settings cancels it there.
 */
import { useStore } from "zustand";
import { PriceSheet } from "@/paid/PriceSheet";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { SynthesisFlow } from "./synthesisFlow";
import type { SpeechConfig } from "./synthesisForm";

export interface SynthesisSheetProps {
  flow: SynthesisFlow;
  /** Who speaks, and over which music. */
  nameOf(config: SpeechConfig): string;
}

const usual = quoteWords("文案配音");
/**
 * The spread comes first, so these three replace the usual words. The title is added at rendering,
 * as each caller brings its own.
 */
const words = {
  ...usual,
  consent: "同意全部文案配音报价",
  consentText: "我已核对全文、配音员、背景音乐与全部分段算力消耗",
  confirm: "确认报价并开始配音",
};

interface SynthesisQuoteSheetProps extends SynthesisSheetProps {
  title: string;
  /** What else there is to know of the sound. */
  soundNote?: string;
  /** What the points are for. */
  notice?: string;
}

/** Comes up with the price of a speech. */
export function SynthesisQuoteSheet({
  flow,
  nameOf,
  title,
  soundNote = "",
  notice = "以上为全文算力预占上限，按实际回执结算。中断后核对原任务；剩余段需明确继续，避免重复生成。",
}: SynthesisQuoteSheetProps) {
  // What is described is the quote's own source, not the form. Its length is counted in UTF-16
  // units, so most emoji count as 2.
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  return (
    <PriceSheet
      flow={flow}
      words={{ ...words, title }}
      notice={notice}
      links={[{ title: "返回配音配置", onPress: flow.cancelQuote }]}
    >
      {quote && (
        <>
          <Text tone="ink">{nameOf(quote.source)}</Text>
          <Text kind="note">按所选原音色样片参考生成，实际音色可能与原版有差异。{soundNote}</Text>
          <Text kind="note">
            {quote.source.text.length}字 · 全部 {quote.segmentsTotal} 段
          </Text>
        </>
      )}
    </PriceSheet>
  );
}
