/*
 * Shows the team's name, its plan and, if there is one, the plan's end. Before the context has
 * been read it draws nothing, so callers can pass it on unchecked.
 */
import { View } from "react-native";
import { timeText } from "@/core/timeText";
import { Text } from "@/ui/Text";
import type { BillingContext } from "./billingRecords";

/** For which team the page is, and what it has. */
export function TeamPlan({ context }: { context?: BillingContext }) {
  if (!context) return null;
  const { name, membershipTitle, membershipExpiresAt } = context.workspace;
  const end = timeText(membershipExpiresAt);
  return (
    <View>
      <Text>{`${name} · ${membershipTitle || "未开通套餐"}`}</Text>
      {end && <Text kind="note">{`到期时间 ${end}`}</Text>}
    </View>
  );
}
