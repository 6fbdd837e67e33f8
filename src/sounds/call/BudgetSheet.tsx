/*
 * Shows the quote that the call flow holds and lets the user confirm it once consent is ticked.
 * All that it shows comes from the flow's store and the taps go back to the flow, so the sheet
 * keeps no state. Closing and cancelling both run `onLeave`.
 */
import { ScrollView, StyleSheet } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { VoiceConsent } from "@/ui/VoiceConsent";
import type { CallFlow } from "./callFlow";

interface BudgetSheetProps {
  /**
   * `confirm` is handed to the button as a bare function, so it mustn't rely on `this`.
   */
  flow: CallFlow;
  onLeave(): void;
}

/** What a call may cost, before it is dialled. */
export function BudgetSheet({ flow, onLeave }: BudgetSheetProps) {
  // The contents are built even while there is no quote, hence each `quote?.`. While `busy`, both
  // the consent and the confirm button are locked.
  const { quote, consent, busy, error } = useStore(flow.store);
  return (
    <Sheet name={quote && "budget"} closeLabel="收起通话报价" onClose={onLeave}>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.column}>
        <Text kind="title">核对语音通话报价</Text>
        <Text>通义千问实时语音 · {quote?.region === "cn-beijing" ? "北京" : "新加坡"}</Text>
        <Text kind="heading">预占预算 {quote?.points} 普通算力</Text>
        <Text kind="note">
          按供应商已核实的实际用量结算，多余预占退回原团队。预算不是供应商的 Token
          封顶；中断、用量缺失或超出预算时保留原预占待核对，不自动追加扣费。
        </Text>
        <Text kind="note">
          单次前台通话最长5分钟。离开页面、切后台或网络中断时结束原会话，不会自动重新拨号。
        </Text>
        <VoiceConsent
          checked={consent}
          label="同意语音通话预算"
          text="我已核对普通算力预算"
          disabled={busy}
          onChange={() => flow.setConsent(!consent)}
        />
        <Button
          kind="main"
          title="确认并开始通话"
          label="确认预算并开始语音通话"
          disabled={busy || !consent}
          isAtWork={busy}
          onPress={flow.confirm}
        />
        <Button kind="link" title="取消" label="取消本次语音通话" onPress={onLeave} />
        <Notice text={error} />
      </ScrollView>
    </Sheet>
  );
}

/**
 * Shrinking lets long text scroll within the sheet.
 */
const styles = StyleSheet.create({
  scroller: { flexShrink: 1 },
  column: { gap: spaces.medium, padding: spaces.large, paddingTop: 20 },
});
