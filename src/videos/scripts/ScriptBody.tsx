import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { QuoteAgreement, QuoteProof } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { UnsentNote } from "@/paid/UnsentNote";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { Text } from "@/ui/Text";
import type { ScriptFlow } from "./scriptFlow";
import { isScriptPending, scriptFits } from "./scriptState";
import type { ScriptQuote } from "./scriptTask";

/** The price of a script, the last one that was ordered, or what there is to do first. */
export function ScriptBody({ flow }: { flow: ScriptFlow }) {
  const { quote, receipt } = useStore(flow.store);
  if (quote) return <Quote flow={flow} quote={quote} />;
  return receipt ? <Ordered flow={flow} /> : <Nothing flow={flow} />;
}

const words = {
  consent: "同意创意描述报价",
  consentText: "我已核对本次文案与算力消耗",
  confirm: "确认报价并生成文案",
};

function Quote({ flow, quote }: { flow: ScriptFlow; quote: ScriptQuote }) {
  const state = useStore(flow.store);
  const isWaiting = useWaiting(flow);
  const fits = scriptFits(flow.scope, state);
  const { model, videoContext: film } = quote;
  const name = state.catalogue?.items.find(({ id }) => id === model)?.name ?? model;
  const context = film ? `${film.duration}秒 · ${film.ratio} · ${film.resolution}。` : "";
  return (
    <View style={styles.column}>
      <Text tone="ink">{name}</Text>
      <QuoteProof flow={flow} kind="text" />
      <QuoteAgreement
        flow={flow}
        words={words}
        notice={`${context}本次只生成创意描述，视频生成另外核对报价。`}
        disabled={!fits.picture || !fits.context}
      />
      <Button kind="link" title="返回修改" disabled={isWaiting} onPress={flow.cancelQuote} />
    </View>
  );
}

function Ordered({ flow }: { flow: ScriptFlow }) {
  const state = useStore(flow.store);
  const isWaiting = useWaiting(flow);
  const { receipt, result, isUnsent } = state;
  if (isUnsent) return <UnsentNote />;
  if (result?.status === "completed") return <Text selectable>{result.content}</Text>;
  const asked = isWaiting ? "正在撰写文案，请耐心等待" : "原文案结果待核对，请保留原请求编号";
  return (
    <View style={styles.column}>
      <Text>{result?.message ?? asked}</Text>
      {isScriptPending(state) && !isWaiting && (
        <>
          <Text kind="note" selectable>
            请求编号 {receipt?.requestId}
          </Text>
          <Button title="核对原文案请求" onPress={flow.query} />
          {(!result || result.retryable) && (
            <Button title="按原编号重试文案" onPress={flow.retrySubmit} />
          )}
          {!result && <Button kind="link" title="放弃原请求" onPress={flow.giveUp} />}
        </>
      )}
    </View>
  );
}

function Nothing({ flow }: { flow: ScriptFlow }) {
  const catalogue = useStore(flow.store, (state) => state.catalogue);
  const hasFailed = useStore(flow.steps.state, ({ error }) => error !== "");
  const todo =
    hasFailed && !catalogue ? "模型目录尚未读取成功，请稍后重新打开" : "赶快输入你的视频要求吧";
  const isWithout = catalogue?.items.length === 0;
  return (
    <EmptyList
      text={`暂无生成内容\n${isWithout ? "当前没有对应的现有模型，已跳过文案生成" : todo}`}
      width={76}
      height={76}
    />
  );
}

const styles = StyleSheet.create({ column: { gap: 12 } });
