import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { PriceColumn } from "@/paid/PriceSheet";
import { QuoteAgreement, QuoteProof } from "@/paid/QuoteAgreement";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import type { VoiceWritingFlow } from "./voiceWritingFlow";
import { readVoiceWritingInput } from "./voiceWritingInput";

const words = {
  consent: "同意口播文案创作报价",
  consentText: "我已核对本次文案和算力报价",
  confirm: "确认报价并创作文案",
};

/** Comes up over the page that a script is written for. */
export function VoiceWritingPanel({ flow }: { flow: VoiceWritingFlow }) {
  const isOpen = useStore(flow.store, ({ open }) => open);
  return (
    <Sheet name={isOpen ? "writing" : undefined} closeLabel="收起文案创作" onClose={flow.dismiss}>
      <Panel flow={flow} />
    </Sheet>
  );
}

function Panel({ flow }: { flow: VoiceWritingFlow }) {
  const quote = useStore(flow.store, (state) => state.quote);
  const receipt = useStore(flow.store, (state) => state.receipt);
  const error = useStore(flow.steps.state, (state) => state.error);
  const order = receipt?.quote ?? quote;
  return (
    <PriceColumn
      foot={
        <>
          {!receipt && quote && (
            <QuoteAgreement
              flow={flow}
              words={words}
              notice="仅本次文案创作，不会自动提交配音或视频。中断后核对原请求，避免重复收费。"
            />
          )}
          <Notice text={error} />
          <Button kind="link" title="返回原口播页面" onPress={flow.dismiss} />
        </>
      }
    >
      <Text kind="section">{receipt ? "AI创作文案" : "确认文案创作报价"}</Text>
      <BusyLine flow={flow} />
      {order && <Topic {...order} />}
      {receipt ? <Outcome flow={flow} /> : quote && <Offer flow={flow} />}
    </PriceColumn>
  );
}

function Topic(order: { topic: string; profileId: number }) {
  const { topic, maxCharacters } = readVoiceWritingInput(order.topic, order.profileId);
  return (
    <View style={styles.topic}>
      <Text numberOfLines={4}>{topic}</Text>
      <Text kind="note">字数要求：小于{maxCharacters}字</Text>
    </View>
  );
}

/** How it would read, and who could write it. */
function Offer({ flow }: { flow: VoiceWritingFlow }) {
  const models = useStore(flow.store, (state) => state.models);
  const model = useStore(flow.store, ({ quote }) => quote?.model);
  const disabled = useWaiting(flow);
  const { raised } = useTheme();
  return (
    <>
      <QuoteProof flow={flow} kind="text" />
      <Group accessibilityRole="radiogroup" style={{ backgroundColor: raised }}>
        {models.map(({ id, name }) => (
          <Row
            key={id}
            title={name}
            label={`模型：${name}`}
            selected={id === model}
            disabled={disabled}
            onPress={() => flow.choose(id)}
          />
        ))}
      </Group>
    </>
  );
}

const titles = {
  completed: "文案已完成",
  failed: "文案创作未完成",
  unconfirmed: "原文案结果待核对",
};

/** What became of the script, with all that can be done about it. */
function Outcome({ flow }: { flow: VoiceWritingFlow }) {
  const result = useStore(flow.store, (state) => state.result);
  const disabled = useWaiting(flow);
  const { status = "unconfirmed", retryable = true, message, content } = result ?? {};
  const isOver = status !== "unconfirmed";
  return (
    <>
      <Text kind="title" accessibilityLiveRegion="polite">
        {titles[status]}
      </Text>
      {message && message !== titles[status] && <Text kind="small">{message}</Text>}
      {status === "completed" && (
        <>
          <Script>{content}</Script>
          <Button
            kind="main"
            title="使用此口播文案"
            disabled={disabled}
            onPress={flow.takeResult}
          />
          <Button title="复制口播文案" disabled={disabled} onPress={flow.copy} />
        </>
      )}
      {!isOver && retryable && (
        <Button kind="main" title="继续原口播文案请求" disabled={disabled} onPress={flow.resume} />
      )}
      <Button title="核对原口播文案结果" disabled={disabled} onPress={flow.query} />
      {isOver && <Button title="关闭本次文案结果" disabled={disabled} onPress={flow.clear} />}
      {!result && (
        <Button kind="link" title="放弃原请求" disabled={disabled} onPress={flow.giveUp} />
      )}
    </>
  );
}

const Script = ({ children }: { children: ReactNode }) => (
  <Text kind="entry" selectable accessibilityLabel="口播文案" style={styles.script}>
    {children}
  </Text>
);

const styles = StyleSheet.create({
  topic: { gap: 4 },
  script: { lineHeight: 25 },
});
