/*
 * Shows the order for the user's own voice: first its price with the consent to it, then, once
 * there is a receipt, what became of it. The content comes from the store of the voice request,
 * the visibility from the view of the flow. Until there is a receipt, the recording can still be
 * replaced from here.
 */
import { useStore } from "zustand";
import { QuoteAgreement } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { OrderSheet, orderTitles } from "../request/OrderSheet";
import { RequestState } from "../request/RequestState";
import type { NativeCloneDubbingFlow } from "./phoneCloneFlow";

const agreement = {
  consent: "同意本人录音授权与音色创建报价",
  consentText: "我确认已获得录音本人授权，并同意本次音色创建报价",
  confirm: "确认授权并创建本人音色",
};

const words = {
  titles: orderTitles,
  unknown: "原音色创建结果待核对",
  query: "核对原本人音色结果",
  submit: "按原回执继续音色创建",
  close: "关闭未提交的本人音色操作",
  next: "关闭本次音色结果",
};
const readyWords = { ...words, next: "使用此本人音色" };

/** The price of the user's own voice, or what became of it. */
export function OwnVoiceSheet({ flow }: { flow: NativeCloneDubbingFlow }) {
  const { voice } = flow;
  const { quote, receipt, task } = useStore(voice.store);
  const isOpen = useStore(flow.view, ({ sheet }) => sheet === "voice");
  // Chooses label and action together. A ready voice is put into the speech form as the order is
  // left; otherwise the order is only cleared, which the flow refuses until the task is final.
  const isReady = task?.status === "ready";
  return (
    <OrderSheet
      flow={voice}
      visible={isOpen}
      title={receipt ? "本人音色创建" : "确认本人音色创建报价"}
      back="返回原复刻配音页面"
      onClose={flow.closeSheet}
      price={
        !receipt &&
        quote && (
          <QuoteAgreement
            flow={voice}
            words={agreement}
            notice="确认后使用本次本人录音创建Tarvo团队音色。审核成功后才可用于配音；不会自动合成文案或视频。"
          />
        )
      }
    >
      {receipt ? (
        <RequestState
          isPending
          flow={{ ...voice, next: isReady ? flow.takeVoice : flow.clearVoice }}
          task={task}
          words={isReady ? readyWords : words}
          onQuery={voice.query}
        >
          <Text kind="entry">{task?.voice?.name ?? receipt.name}</Text>
        </RequestState>
      ) : (
        <VoicePrice flow={flow} />
      )}
    </OrderSheet>
  );
}

function VoicePrice({ flow }: { flow: NativeCloneDubbingFlow }) {
  const quote = useStore(flow.voice.store, (state) => state.quote);
  const hasSample = useStore(flow.voice.store, ({ form }) => form.sample !== null);
  const hasFailed = useStore(flow.voice.steps.state, ({ failed }) => failed);
  const disabled = useWaiting(flow.voice);
  // Another try at the price is offered only if a step failed and the recording is still there. A
  // refusal that blames the recording has already removed it: after a sample of 5 seconds only a
  // new recording is left, while after a 409 the same one can be priced again.
  return (
    <>
      {!quote && hasFailed && hasSample && (
        <Button kind="main" title="重新获取报价" onPress={flow.openCreation} />
      )}
      {quote && (
        <>
          <Text kind="entry">{quote.source.name} · 中文</Text>
          <Text>本次完整录音 {quote.duration.toFixed(1)}秒 · 原手机版10–30秒要求</Text>
        </>
      )}
      <Button title="重新录制本人声音" disabled={disabled} onPress={flow.recordAgain} />
    </>
  );
}
