/*
 * Heads a section with the team's plan and, while a purchase is unsettled, a card with the ways to
 * settle it. Both parts come from the flow's store and appear or vanish with its context and
 * pending values. The card keeps no state of its own; its buttons call the flow.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { timeText } from "@/core/timeText";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import type { BillingFlow } from "./billingFlow";
import type { BillingContext } from "./billingRecords";

/** For which team the page is, and a purchase of which nobody knows yet what came of it. */
export function SectionTop({ flow }: { flow: BillingFlow }) {
  const { context, pending } = useStore(flow.store);
  return (
    <>
      {context && <TeamPlan workspace={context.workspace} />}
      {pending && (
        <Arrival>
          <PendingCheckout flow={flow} requestId={pending.requestId} />
        </Arrival>
      )}
    </>
  );
}

/**
 * An empty title reads as having no plan, and the line with the end is left out when timeText
 * gives nothing to show.
 */
function TeamPlan({ workspace }: Pick<BillingContext, "workspace">) {
  const { name, membershipTitle, membershipExpiresAt } = workspace;
  const end = timeText(membershipExpiresAt);
  return (
    <View>
      <Text>{`${name} · ${membershipTitle || "未开通套餐"}`}</Text>
      {end && <Text kind="note">{`到期时间 ${end}`}</Text>}
    </View>
  );
}

/**
 * The three buttons are three ways out of the same doubt: ask what became of the request, send it
 * again under its old number, or give it up and look at the orders. All are disabled during a
 * step, so a second one can't be started from here meanwhile. The number can be selected, so that
 * the user can copy it.
 */
function PendingCheckout({ flow, requestId }: { flow: BillingFlow; requestId: string }) {
  // Read here and not in SectionTop, so a change of busy redraws only this card.
  const busy = useStore(flow.steps.state, (state) => state.busy);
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
  card: { gap: 10, padding: 14, borderRadius: radii.card },
});
