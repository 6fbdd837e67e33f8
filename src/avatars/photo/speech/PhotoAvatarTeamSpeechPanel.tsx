/*
 * Puts the price and the outcome of a team voice's speech in one sheet. The flow's store decides
 * which: a receipt means the speech is ordered, a quote alone means its price is still to be
 * agreed. A separate view store remembers which request the user closed, so that one stays hidden
 * while a new quote or another request opens the sheet again. The finished sound goes to the taker
 * in the props, or stays in the library.
 */
import { useStore } from "zustand";
import { FinishedMedia } from "@/paid/FinishedMedia";
import { QuoteAgreement } from "@/paid/QuoteAgreement";
import { useLastKnown, useWaiting } from "@/paid/toolControls";
import { OrderSheet } from "@/sounds/clones/request/OrderSheet";
import { RequestState } from "@/sounds/clones/request/RequestState";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { SpeechTaker } from "./speechTaker";
import { speechWords, tuningOf } from "./speechWords";
import type { TeamSpeechFlow } from "./teamSpeechFlow";

const agreement = {
  consent: "同意团队音色配音报价",
  consentText: "我已核对文案、团队音色和普通算力报价",
  confirm: speechWords.confirm,
};

const unknown = "原团队音色配音结果待核对";
const words = {
  titles: {
    ready: "配音已完成",
    failed: "配音未完成",
    save_pending: unknown,
    unconfirmed: unknown,
    not_submitted: unknown,
    cancelled: "未提交操作已关闭",
    removed: "原配音素材已移除",
  },
  unknown,
  query: "核对原配音结果",
  submit: "按原配音回执重试登记",
  close: "关闭未提交的配音操作",
  next: speechWords.next,
};
/**
 * With a file, the same button hands the sound over instead of going back to the script.
 */
const readyWords = { ...words, next: speechWords.use };

interface PhotoAvatarTeamSpeechPanelProps extends SpeechTaker {
  flow: TeamSpeechFlow;
}

/** The price of a script in a voice of the team, or what became of it. */
export function PhotoAvatarTeamSpeechPanel(props: PhotoAvatarTeamSpeechPanelProps) {
  const { flow } = props;
  // Just the ids are selected here, so other changes in the store don't render the whole sheet
  // again.
  const quoteId = useStore(flow.store, ({ quote }) => quote?.requestId);
  const requestId = useStore(flow.store, ({ receipt }) => receipt?.requestId);
  // The id of the request that was closed. While it equals the receipt's id and there is no quote,
  // the sheet is hidden.
  const left = useStore(flow.view, (state) => state.left);
  const isWaiting = useWaiting(flow);
  // While it slides out it looks as it did.
  const isOrdered = useLastKnown(quoteId || requestId ? requestId !== undefined : undefined);
  // Closing at the price gives the quote up, while closing an ordered request only hides it and
  // keeps its receipt. During a wait this does nothing, so a quote can't be dropped halfway
  // through a step.
  const dropPrice = () => !isWaiting && flow.cancelQuote();
  return (
    <OrderSheet
      flow={flow}
      visible={quoteId !== undefined || (requestId !== undefined && requestId !== left)}
      title={isOrdered ? "照片数字人配音" : speechWords.quote}
      back={isOrdered ? "返回照片数字人" : speechWords.backToForm}
      onClose={isOrdered ? flow.hide : dropPrice}
      price={
        !isOrdered && (
          <QuoteAgreement
            flow={flow}
            words={agreement}
            notice="使用当前团队音色生成完整人声；不足3秒仅在末尾补静音。配音后另行确认人物检测与口型视频报价，本次不自动提交视频。断网后核对原请求，不重复生成。"
          />
        )
      }
    >
      {isOrdered ? <Outcome {...props} /> : <Price flow={flow} />}
    </OrderSheet>
  );
}

function Price({ flow }: Pick<PhotoAvatarTeamSpeechPanelProps, "flow">) {
  // A cancelled quote leaves the store before the sheet has slid out, so the last one is kept for
  // display.
  const quote = useLastKnown(useStore(flow.store, (state) => state.quote));
  // If the voice isn't among the loaded options, a general word stands in for its name.
  const voices = useStore(flow.catalog, ({ options }) => options?.items);
  if (!quote) return null;
  const { voiceId, text, ...tuning } = quote.source;
  return (
    <>
      <Text kind="entry">
        {voices?.find(({ id }) => id === voiceId)?.name ?? "团队音色"} · {quote.characters}字
      </Text>
      <Text>
        {text}
        {tuningOf(tuning)}
      </Text>
    </>
  );
}

function Outcome({ flow, ...taker }: PhotoAvatarTeamSpeechPanelProps) {
  const receipt = useLastKnown(useStore(flow.store, (state) => state.receipt));
  const task = useStore(flow.store, (state) => state.task);
  const disabled = useWaiting(flow);
  // The file decides what both buttons do. With one, `next` is replaced by the handover and a
  // second button calls the flow's own `next`, which leaves the sound behind. Without one, `next`
  // keeps its meaning and there is no second button.
  const file = task?.file;
  return (
    <>
      <RequestState
        isPending
        flow={{ ...flow, next: file ? () => flow.handOver(taker) : flow.next }}
        task={task}
        words={file ? readyWords : words}
        onQuery={flow.query}
      >
        <Text>
          {receipt?.voiceName} · {receipt?.form.text}
        </Text>
        {task?.duration && <Text kind="note">完整声音 {task.duration.toFixed(1)}秒</Text>}
        {file && (
          <FinishedMedia flow={flow} file={file} title="播放配音" failure="原配音暂不可播放" />
        )}
      </RequestState>
      {file && <Button title={speechWords.leave} disabled={disabled} onPress={flow.next} />}
    </>
  );
}
