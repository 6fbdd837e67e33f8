/*
 * Lists a team's orders page by page, with the opened order and the section controls above them.
 * The rows come from the flow's paged list, while the opened order and the rights come from its
 * main store. A tap on a row has the flow read that order afresh, and the result appears in the
 * card at the top.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { timeText } from "@/core/timeText";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { ListPage } from "@/ui/Page";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { BillingFlow } from "../billingFlow";
import type { BillingOrder } from "../billingRecords";
import { priceText } from "../priceText";
import { SectionTop } from "../SectionTop";
import { CurrentOrder } from "./CurrentOrder";
import { statusText } from "./orderStatus";

/** What the team has ordered, the newest first, below the order that is being seen to. */
export function Orders({ flow }: { flow: BillingFlow }) {
  const { order, context } = useStore(flow.store);
  const { rows, isRead, hasMore } = useStore(flow.orders);
  const { busy, error } = useStore(flow.steps.state);
  // Until the catalog is read there is no context, and the user counts as someone who can't manage
  // orders.
  const canManage = context?.canManage === true;
  // An empty list is announced only after a completed read, with nothing running and no error
  // standing, so a failed or unfinished load isn't taken for a team without orders.
  const isEmpty = isRead && rows.length === 0 && !busy && error === "";
  // Serves as the key of Arrival. Going from 0 to 1 makes React mount it anew, even when the same
  // order is opened twice.
  const [looks, countLooks] = useState(0);
  async function look(entry: BillingOrder) {
    // Counts only when openOrder gives a truthy result, so a tap that brought no order doesn't
    // move the user.
    if (await flow.openOrder(entry)) countLooks(looks + 1);
  }
  return (
    <ListPage
      entries={rows}
      keyOf={({ id }) => id}
      show={(entry) => <OrderRow order={entry} disabled={busy} onPress={() => look(entry)} />}
      top={
        <View style={styles.top}>
          <SectionTop flow={flow} />
          {order && (
            // Whoever taps an order far down the list is led to it.
            <Arrival key={looks}>
              <CurrentOrder flow={flow} order={order} />
            </Arrival>
          )}
          {canManage && (
            <Button title="刷新订单列表" disabled={busy} faded={false} onPress={flow.loadOrders} />
          )}
          {isEmpty && (
            <Text tone="muted" style={styles.empty}>
              {canManage ? "当前团队暂无订单。" : "当前成员没有订单管理权限。"}
            </Text>
          )}
        </View>
      }
      end={
        hasMore ? (
          <View style={styles.end}>
            <Button title="加载更多" disabled={busy} faded={false} onPress={flow.moreOrders} />
          </View>
        ) : undefined
      }
    />
  );
}

interface OrderRowProps {
  order: BillingOrder;
  disabled: boolean;
  onPress(): void;
}

/**
 * The titles of all items are joined into one heading, so an order of A and B reads "A、B". The row
 * does nothing with the order itself and leaves the tap to its parent.
 */
function OrderRow({ order, disabled, onPress }: OrderRowProps) {
  const { surface } = useTheme();
  const { id, items, amountFen, status, createdAt } = order;
  return (
    <Touch
      label={`查看订单 ${id}`}
      disabled={disabled}
      faded={false}
      style={[styles.row, { backgroundColor: surface }]}
      onPress={onPress}
    >
      <View style={styles.head}>
        <Text kind="entry" style={styles.title}>
          {items.map(({ title }) => title).join("、")}
        </Text>
        <Text kind="entry">{priceText(amountFen)}</Text>
      </View>
      <Text kind="note">{`${statusText(status)} · ${timeText(createdAt) ?? "—"}`}</Text>
    </Touch>
  );
}

/**
 * Rows have a side margin of 12 to line up with the top and end blocks, which are padded by the
 * same 12.
 */
const styles = StyleSheet.create({
  top: { gap: 12, paddingHorizontal: 12, paddingBottom: 12 },
  empty: { paddingVertical: 32, textAlign: "center" },
  end: { paddingHorizontal: 12 },
  row: { gap: 4, marginHorizontal: 12, marginBottom: 10, padding: 14, borderRadius: radii.card },
  head: { flexDirection: "row", gap: 12 },
  title: { flex: 1 },
});
