/*
 * Draws the purchase card of one product: its price, the numbered rules, a consent box and the
 * order button. Consent and the pending order live in the flow's store, and both controls call
 * back into the flow, so this card holds no state that could drift from it.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { VoiceConsent } from "@/ui/VoiceConsent";
import type { BillingFlow } from "../billingFlow";
import type { BillingProduct } from "../billingRecords";
import { priceText } from "../priceText";

interface ConfirmPurchaseProps {
  flow: BillingFlow;
  product: BillingProduct;
  /**
   * Each text is also its React key, so two equal rules in one list would clash.
   */
  rules: string[];
  paymentReady: boolean;
}

/** The rules are read and agreed to before anything is ordered. */
export function ConfirmPurchase({ flow, product, rules, paymentReady }: ConfirmPurchaseProps) {
  const { consent, pending } = useStore(flow.store);
  // Selects one field, so a change of the steps' error alone does not redraw the card.
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const { surface } = useTheme();
  const price = priceText(product.priceFen);
  // Leaves busy out because fading follows this value: during a step the button is disabled and
  // shown at work, yet not faded.
  const isReady = consent && paymentReady && !pending;
  return (
    <Arrival>
      <View style={[styles.card, { backgroundColor: surface }]}>
        <Text kind="section">{`确认购买：${product.title}`}</Text>
        <Text kind="title">{price}</Text>
        {rules.map((rule, index) => (
          <Text key={rule} kind="small">
            {`${index + 1}. ${rule}`}
          </Text>
        ))}
        <VoiceConsent
          checked={consent}
          label="同意购买规则"
          text="我已阅读并同意上述购买规则"
          disabled={busy}
          onChange={flow.toggleConsent}
        />
        <Button
          kind="main"
          title={`确认订单 ${price}`}
          label="确认购买订单"
          disabled={!isReady || busy}
          faded={!isReady}
          isAtWork={busy}
          onPress={flow.purchase}
        />
        <Text kind="note">
          {paymentReady
            ? "当前使用微信扫码支付，请用另一台设备扫码；手机内直接调起微信支付尚待接入。"
            : "微信支付尚未完成服务器配置，暂不能下单。"}
        </Text>
      </View>
    </Arrival>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 14, borderRadius: radii.card },
});
