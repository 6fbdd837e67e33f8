import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Arrival } from "@/ui/Arrival";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import type { TeamFlow } from "./teamFlow";

/** How the last change went, wherever the user is looking: on the page and in each dialog over it. */
export function TeamFeedback({ flow }: { flow: TeamFlow }) {
  const { busy, error } = useStore(flow.steps.state);
  const { notice, pending, isReady, isUnreadable } = useStore(flow.store);
  const isEmpty = !error && !notice && (busy || !pending);
  if (isEmpty) return null;
  return (
    // In a long dialog the button that was tapped may be far below.
    <Arrival>
      <Notice text={error} />
      <Notice kind="info" text={notice} />
      {!busy && !isReady && <Unread flow={flow} isUnreadable={isUnreadable} />}
      {!busy && pending && <Pending flow={flow} />}
    </Arrival>
  );
}

/** Nobody knows whether an earlier change is pending, so the user has to decide before the next one. */
function Unread({ flow, isUnreadable }: { flow: TeamFlow; isUnreadable: boolean }) {
  const { surface } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: surface }]}>
      {isUnreadable && (
        <Text kind="note">
          原回执可能属于一项结果未知的操作。请先核对团队与成员，再另存原回执并继续。
        </Text>
      )}
      <ButtonRow>
        <Button title="重新读取回执" onPress={flow.readAgain} />
        {isUnreadable && <Button title="另存并继续" onPress={flow.setAside} />}
      </ButtonRow>
    </View>
  );
}

function Pending({ flow }: { flow: TeamFlow }) {
  const canResend = useStore(
    flow.store,
    ({ pending, sent }) => pending !== undefined && sent?.requestId === pending.requestId,
  );
  const { surface } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: surface }]}>
      <Text kind="section">操作结果待确认</Text>
      <Text kind="note">请先核对结果，再发起新的操作。</Text>
      <Button title="核对操作结果" onPress={flow.check} />
      <ButtonRow>
        {canResend && <Button title="重试原操作" onPress={flow.resend} />}
        <Button title="停止待确认操作" onPress={flow.stop} />
      </ButtonRow>
      <Text kind="note">停止不会撤销已完成修改。</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 14, borderRadius: radii.card },
});
