/*
 * Shows the speech order in one sheet whose content turns on the receipt. Before there is one, it
 * lists the voice and text that were priced and asks for agreement; afterwards the state of the
 * order takes their place, with a player once the task has a file. The file also decides how the
 * order ends: the sound is handed to the place that asked for it, or left so that the text can be
 * changed.
 */
import { useStore } from "zustand";
import { FinishedMedia } from "@/paid/FinishedMedia";
import { QuoteAgreement } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import type { DubbingPlace } from "../../dubbing/dubbingFlow";
import { OrderSheet, orderTitles } from "../request/OrderSheet";
import { RequestState } from "../request/RequestState";
import type { NativeCloneDubbingFlow } from "./phoneCloneFlow";

const agreement = {
  consent: "同意复刻音色配音报价",
  consentText: "我已核对本人音色、全部文案与普通算力报价",
  confirm: "确认报价并合成本人配音",
};

const words = {
  titles: orderTitles,
  unknown: "原本人配音结果待核对",
  query: "核对原本人配音结果",
  submit: "按原回执继续本人配音",
  close: "关闭未提交的本人配音操作",
  next: "关闭本次本人配音结果",
  /** For a speech that is in the library, but isn't what the user wants to hear. */
  another: "声音留在素材库，返回文案修改",
};
/**
 * Goes with a finished file only, when the same button hands the sound over instead of closing the
 * order.
 */
const readyWords = { ...words, next: "使用此本人音色配音" };

interface OwnSpeechSheetProps {
  flow: NativeCloneDubbingFlow;
  place: DubbingPlace;
}

/** The price of a text in the user's own voice, or what became of it. */
export function OwnSpeechSheet({ flow, place }: OwnSpeechSheetProps) {
  const { speech } = flow;
  const { quote, receipt, task } = useStore(speech.store);
  const isOpen = useStore(flow.view, ({ sheet }) => sheet === "speech");
  const disabled = useWaiting(speech);
  const file = task?.file;

  // One file decides both the label and the action of the next button, so the two can't disagree.
  // The copy of the speech flow gets its own next, because the sheet has to close as well once the
  // order is left.
  return (
    <OrderSheet
      flow={speech}
      visible={isOpen}
      title={receipt ? "复刻音色配音" : "确认复刻音色配音报价"}
      back="返回本人配音文本"
      onClose={flow.closeSheet}
      price={
        !receipt &&
        quote && (
          <QuoteAgreement
            flow={speech}
            words={agreement}
            notice="只生成这段完整文案配音，不自动提交口播视频。中断后查询原请求，避免重复收费。"
          />
        )
      }
    >
      {receipt ? (
        <>
          <RequestState
            isPending
            flow={{ ...speech, next: file ? () => flow.handOver(place) : flow.clearSpeech }}
            task={task}
            words={file ? readyWords : words}
            onQuery={speech.query}
          >
            {task?.duration && <Text kind="note">完整时长 {task.duration.toFixed(1)}秒</Text>}
            {file && (
              <FinishedMedia
                flow={{ ...flow, steps: speech.steps }}
                file={file}
                title="播放本人音色配音"
                failure="原本人音色配音暂不可播放"
              />
            )}
          </RequestState>
          {file && <Button title={words.another} disabled={disabled} onPress={flow.clearSpeech} />}
        </>
      ) : (
        <SpeechPrice flow={flow} />
      )}
    </OrderSheet>
  );
}

function SpeechPrice({ flow }: { flow: NativeCloneDubbingFlow }) {
  const { speech } = flow;
  const quote = useStore(speech.store, (state) => state.quote);
  const voices = useStore(speech.catalog, ({ options }) => options?.items);
  if (!quote) return null;
  // Taken from the price and not from the form, so the user agrees to exactly what was priced. A
  // form text of " 茶 " is shown as "茶", since the source of a price is trimmed.
  const { voiceId, text } = quote.source;
  // The general name stands in while the list is unread, or when the voice is no longer in it.
  const { name = "本人音色" } = voices?.find(({ id }) => id === voiceId) ?? {};
  return (
    <>
      <Text kind="entry">
        {name} · 中文 · {quote.characters}字
      </Text>
      <Text>{text}</Text>
    </>
  );
}
