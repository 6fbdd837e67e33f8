/*
 * Puts the billing page together around one flow, which the tabs, the feedback and each section
 * share. A tap on a tab goes to the flow, the flow's store names the section, and the page draws
 * the matching one. While a step is busy, both the way back and the tabs are disabled, so the user
 * can't leave halfway through it.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { PageHeader } from "@/ui/PageHeader";
import { pageWide } from "@/ui/pageWidth";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { BillingFeedback } from "./BillingFeedback";
import { type BillingScope, createBillingFlow } from "./billingFlow";
import { Orders } from "./orders/Orders";
import { PointsLedger } from "./orders/PointsLedger";
import { Products } from "./products/Products";
import { SectionTabs } from "./SectionTabs";

interface BillingScreenProps extends BillingScope {
  onBack(): void;
}

/** What a team can buy, what it has bought, and where its points went. */
export function BillingScreen({ onBack, ...scope }: BillingScreenProps) {
  const flow = useFlow(() => createBillingFlow(scope));
  const { page, muted } = useTheme();
  // Selecting single values keeps the page from being drawn again for every other change in the
  // flow.
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const section = useStore(flow.store, (state) => state.section);
  const leave = () => {
    onBack();
    // Someone may have paid while nobody asked.
    scope.onChanged();
  };
  // These are only elements; React mounts just the one that is returned below. Three of them are
  // the same component in the same place, so without the different keys React would keep one
  // instance and carry its local state from tab to tab.
  const sections = {
    订单: <Orders flow={flow} />,
    算力明细: <PointsLedger flow={flow} />,
    套餐: <Products key="plans" flow={flow} />,
    算力充值: <Products key="points" flow={flow} />,
    空间与席位: <Products key="space" flow={flow} />,
  };
  return (
    <View style={[styles.page, { backgroundColor: page }]}>
      <View style={styles.header}>
        <PageHeader title="套餐与账单" backLabel="返回我的" disabled={busy} onBack={leave}>
          {busy && <ActivityIndicator accessibilityLabel="正在处理" color={muted} />}
        </PageHeader>
      </View>
      <SectionTabs section={section} disabled={busy} onChoose={flow.chooseSection} />
      <BillingFeedback flow={flow} />
      {sections[section]}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, ...pageWide },
  header: { paddingHorizontal: 12 },
});
