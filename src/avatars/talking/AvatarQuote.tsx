/*
 * Fills the shared price sheet for a talking film. The names of both files come from the form and
 * the seconds from the quote, so the names can stand while there is no quote, and the line of
 * seconds is then left out. Going back cancels the quote through the flow.
 */
import { useStore } from "zustand";
import { homeTools } from "@/home/tools";
import { PriceSheet } from "@/paid/PriceSheet";
import { useLastKnown } from "@/paid/toolControls";
import { quoteWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { VideoAvatarFlow } from "./videoAvatarFlow";

const words = {
  ...quoteWords(homeTools[327].title),
  consent: "同意口播数字人全部报价",
  consentText: "我已核对人物视频、完整声音和全部算力",
  confirm: "确认报价并制作口播数字人",
};

/** Comes up with the price of a film. */
export function AvatarQuote({ flow }: { flow: VideoAvatarFlow }) {
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  const { video, audio } = useStore(flow.store, ({ form }) => form);
  // With a voice of 10 seconds over a film of 8 the note shows 10.0 twice, because a quote is
  // accepted only if maxOutputSeconds is the longer of the two.
  return (
    <PriceSheet
      flow={flow}
      words={words}
      notice="报价包含本次完整声音和人物视频。声音较长时延展原视频，成片保留整段配音。中断后核对原任务，避免重复提交。"
      links={[{ title: "返回口播数字人配置", onPress: flow.cancelQuote }]}
    >
      <Text tone="ink" numberOfLines={2}>
        {video?.name} · {audio?.name}
      </Text>
      {quote && (
        <Text kind="note">
          标准模式 · 完整配音 {quote.source.voice.duration.toFixed(1)}秒 · 视频最长{" "}
          {quote.source.maxOutputSeconds.toFixed(1)}秒
        </Text>
      )}
    </PriceSheet>
  );
}
