import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import type { BillingFlow } from "./billingFlow";

/** How the last step went, and a purchase whose end is not known. It stays while the page scrolls. */
export function BillingFeedback({ flow }: { flow: BillingFlow }) {
  const { busy, error } = useStore(flow.steps.state);
  const { notice, pending, isReady, isUnreadable, context } = useStore(flow.store);
  const isIncomplete = !busy && (!isReady || !context);
  const isEmpty = !error && !notice && !pending && !isIncomplete;
  if (isEmpty) return null;
  return (
    <View style={styles.column}>
      <Notice text={error} />
      <Notice kind="info" text={notice} />
      {isIncomplete && (
        <ButtonRow>
          <Button title="重新读取" onPress={flow.readAgain} />
          {isUnreadable && <Button title="另存回执并继续" onPress={flow.setAside} />}
        </ButtonRow>
      )}
      {pending && <PendingCheckout flow={flow} requestId={pending.requestId} busy={busy} />}
    </View>
  );
}

interface PendingCheckoutProps {
  flow: BillingFlow;
  requestId: string;
  busy: boolean;
}

function PendingCheckout({ flow, requestId, busy }: PendingCheckoutProps) {
  const { surface } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: surface }]}>
      <Text kind="section">上一次订单请求尚需核对</Text>
      <Text kind="note" selectable>
        {`沿用原请求编号查询或重试创建，避免重复下单。请求编号：${requestId}`}
      </Text>
      <Button kind="main" title="核对原订单请求" disabled={busy} onPress={flow.lookup} />
      <Button title="按原编号重试创建订单" disabled={busy} onPress={flow.resend} />
      <Button title="停止重试并核对已有订单" disabled={busy} onPress={flow.stop} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10, paddingHorizontal: 12, paddingBottom: 10 },
  card: { gap: 10, padding: 14, borderRadius: radii.card },
});
