/*
 * Fills the shared price sheet for a film with its own words, the name of the character and sound,
 * and the length and number of segments from the quote. Cancelling goes back to the flow, which
 * also holds the quote.
 */
import { useStore } from "zustand";
import { homeTools } from "@/home/tools";
import { PriceSheet } from "@/paid/PriceSheet";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { PhotoAvatarFlow } from "../film/photoAvatarFlow";

/**
 * The shared words are spread first, so the entries below them win where both have the same key.
 */
const words = {
  ...quoteWords(homeTools[346].title),
  consent: "同意照片数字人全部报价",
  consentText: "我已核对角色、完整声音和本次全部算力",
  confirm: "确认报价并制作数字人",
};

/** Comes up with the price of a film. */
export function PhotoAvatarQuote({ flow }: { flow: PhotoAvatarFlow }) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const { characterFile, audio } = useStore(flow.store, ({ form }) => form);
  // The quote's source comes first, as that is what was priced; the form's file and then fixed
  // words fill in.
  const name = quote?.source.originalCharacter?.name ?? characterFile?.name ?? "自己的角色照片";
  return (
    <PriceSheet
      flow={flow}
      words={words}
      notice="普通算力用于本次人物检测，AIGC算力用于全部口型分段。人物检测不通过也会结算检测费用，不会开始视频生成。中断后核对原任务，避免重复提交。"
      links={[{ title: "返回照片数字人配置", onPress: flow.cancelQuote }]}
    >
      <Text tone="ink" numberOfLines={2}>
        {name} · {audio?.name}
      </Text>
      {quote && (
        <Text kind="note">
          完整声音 {quote.source.voice.duration.toFixed(1)}秒 · 全部 {quote.segmentsTotal}段
        </Text>
      )}
    </PriceSheet>
  );
}
