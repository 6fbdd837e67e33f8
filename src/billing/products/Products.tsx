/*
 * Shows the products of the current section and, once one is selected, the card that confirms its
 * purchase. The flow's store supplies section, catalogue and selection; a press on a product goes
 * to flow.select, and the new selection comes back through the store.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Notice } from "@/ui/Notice";
import { Page } from "@/ui/Page";
import type { BillingFlow, BillingSection } from "../billingFlow";
import type { BillingProduct } from "../billingRecords";
import { SectionTop } from "../SectionTop";
import { ConfirmPurchase } from "./ConfirmPurchase";
import { ProductCard } from "./ProductCard";

/**
 * A section without an entry here matches no product, so its page shows no cards.
 */
const belongs: Partial<Record<BillingSection, (product: BillingProduct) => boolean>> = {
  套餐: ({ kind }) => kind === "plan",
  算力充值: ({ bucket }) => bucket === "basic" || bucket === "aigc",
  空间与席位: ({ bucket }) => bucket === "seats" || bucket === "storage",
};

/** What can be bought in one part of the page. */
export function Products({ flow }: { flow: BillingFlow }) {
  const { section, context, selected, pending } = useStore(flow.store);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  // Before the context has arrived this is an empty list, which also holds back the notice for
  // people who may not buy.
  const products = context?.catalog.products.filter((product) => belongs[section]?.(product)) ?? [];
  // Busy blocks choosing but is absent from isOffered below, so a running step disables the cards
  // without fading them.
  const canChoose = context?.canPurchase === true && !pending && !busy;
  // Tests for anything but true, so an absent right to purchase counts as none.
  const isForOthers = products.length > 0 && context?.canPurchase !== true;
  return (
    <Page>
      <View style={styles.column}>
        <SectionTop flow={flow} />
        <Notice
          kind="info"
          text={isForOthers ? "仅主团队创建者可以购买套餐、算力、空间与席位。" : ""}
        />
        {products.map((product) => (
          <ProductCard
            key={product.id}
            product={product}
            isSelected={product.id === selected?.id}
            disabled={!canChoose || product.purchaseRestriction !== ""}
            isOffered={context?.canPurchase === true && !pending && !product.purchaseRestriction}
            onPress={() => flow.select(product)}
          />
        ))}
        {selected && context && (
          <ConfirmPurchase
            key={selected.id}
            flow={flow}
            product={selected}
            rules={context.catalog.rules}
            paymentReady={context.paymentReady}
          />
        )}
      </View>
    </Page>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12, paddingHorizontal: 12 },
});
