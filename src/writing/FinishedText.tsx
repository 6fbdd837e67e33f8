import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import type { WritingFlow } from "./writingFlow";

/** What became of the last request. */
export function FinishedText({ flow }: { flow: WritingFlow }) {
  const requestId = useStore(flow.store, ({ receipt }) => receipt?.requestId);
  const isCompleted = useStore(flow.store, ({ result }) => result?.status === "completed");
  const isNew = useStore(flow.store, (state) => state.isNew);
  if (!requestId) return null;
  const outcome = isCompleted ? <Content flow={flow} /> : <Outcome flow={flow} />;
  // The user has waited for this one.
  return isNew && isCompleted ? <Arrival key={requestId}>{outcome}</Arrival> : outcome;
}

function Content({ flow }: { flow: WritingFlow }) {
  const content = useStore(flow.store, ({ result }) => result?.content);
  const isCopied = useStore(flow.store, (state) => state.isCopied);
  const disabled = useWaiting(flow);
  return (
    <Panel>
      <Text kind="entry" selectable style={styles.text}>
        {content}
      </Text>
      <Text kind="note">已保存到本账号与团队的脚本草稿</Text>
      <Button title={isCopied ? "已复制" : "复制全文"} disabled={disabled} onPress={flow.copy} />
    </Panel>
  );
}

function Outcome({ flow }: { flow: WritingFlow }) {
  const { result, isKept } = useStore(flow.store);
  const disabled = useWaiting(flow);
  const unread = isKept ? "上一篇文案已保存在脚本草稿" : "原文字结果待核对，请保留原请求编号";
  if (disabled && !result && !isKept) {
    return (
      <Panel>
        <Text kind="small">文案正在创作，请稍候…</Text>
      </Panel>
    );
  }
  return (
    <Panel>
      <Text kind="small">{result?.message ?? unread}</Text>
      <Button title="核对原文字请求" disabled={disabled} onPress={flow.query} />
      {!isKept && (!result || result.retryable) && (
        <Button title="按原编号继续核对" disabled={disabled} onPress={flow.sendAgain} />
      )}
      {!isKept && !result && (
        <Button kind="link" title="放弃原请求" disabled={disabled} onPress={flow.giveUp} />
      )}
    </Panel>
  );
}

const Panel = ({ children }: { children: ReactNode }) => (
  <Group>
    <View style={styles.panel}>{children}</View>
  </Group>
);

const styles = StyleSheet.create({
  panel: { gap: 12, padding: 16 },
  text: { lineHeight: 25 },
});
