/*
 * Shows one order in full, with its payment code while it can be paid, and offers to ask for its
 * state or close it. The order comes in as a prop, but both buttons act through the flow, which
 * works on the order in its own store. The two must therefore be the same order.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { timeText } from "@/core/timeText";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import type { BillingFlow } from "../billingFlow";
import type { BillingOrder } from "../billingRecords";
import { PaymentCode } from "../PaymentCode";
import { priceText } from "../priceText";
import { canClose, statusText } from "./orderStatus";

interface CurrentOrderProps {
  flow: BillingFlow;
  order: BillingOrder;
}

/** The order that the user pays, asks about or closes. */
export function CurrentOrder({ flow, order }: CurrentOrderProps) {
  // The flow has one busy state for all its steps, so loading a list disables these buttons too.
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const { surface } = useTheme();
  const { id, status, items, amountFen, codeUrl } = order;
  // Both times may be missing from an order, and the dash keeps their lines readable.
  const created = timeText(order.createdAt) ?? "—";
  const deadline = timeText(order.expiresAt) ?? "—";
  // Has no dash to fall back on: without a time the line about the grant is left out.
  const fulfilled = timeText(order.fulfilledAt);
  return (
    <View style={[styles.card, { backgroundColor: surface }]}>
      <Text kind="section">{`订单详情 · ${statusText(status)}`}</Text>
      <Text kind="note" selectable>
        {id}
      </Text>
      {items.map((item) => (
        <Text key={item.id}>{`${item.title} × ${item.quantity}`}</Text>
      ))}
      <Text kind="title">{priceText(amountFen)}</Text>
      <Text kind="note">{`创建于 ${created}\n支付截止 ${deadline}`}</Text>
      {status === "pending" && codeUrl !== "" && (
        <>
          <PaymentCode url={codeUrl} />
          <Text kind="note">
            请用另一台设备的微信扫码。支付成功后点击查询，以服务端核验到账为准。
          </Text>
        </>
      )}
      {fulfilled && <Text kind="small">{`权益发放于 ${fulfilled}`}</Text>}
      <Button
        kind="main"
        title="查询支付与权益状态"
        disabled={busy}
        faded={false}
        isAtWork={busy}
        onPress={flow.refreshOrder}
      />
      {canClose(status) && (
        <Button title="关闭此订单" disabled={busy} faded={false} onPress={flow.closeOrder} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 14, borderRadius: radii.card },
});
