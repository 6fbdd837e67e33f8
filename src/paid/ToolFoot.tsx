import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { CostRules, type Rules } from "./CostRules";
import { MainButton } from "./MainButton";
import type { ToolFlow } from "./toolControls";
import { pendingTitle } from "./toolWords";

interface ToolFootProps {
  flow: ToolFlow;
  /** What went wrong last. */
  notice: ReactNode;
  /** Of the button that asks for a price. */
  title: string;
  /** Whether something is still missing. */
  disabled?: boolean;
  /** How the work is paid for, where that isn't said in the usual words. */
  rules?: Rules;
  onGenerate(): unknown;
  onBilling(): void;
}

/** Stays below the form of a tool. An open order closes the form, and the button leads to it. */
export function ToolFoot({ flow, notice, title, disabled, ...props }: ToolFootProps) {
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  return (
    <View style={styles.foot}>
      {notice}
      <CostRules {...props.rules} onBilling={props.onBilling} />
      <MainButton
        flow={flow}
        title={isPending ? pendingTitle : title}
        disabled={disabled}
        onPress={props.onGenerate}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 12, paddingBottom: 12 },
});
