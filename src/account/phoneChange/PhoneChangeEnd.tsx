import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlimAccount } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import { StepButton } from "../StepButton";
import type { PhoneChangeFlow } from "./phoneChangeFlow";
import type { PhoneChangeState } from "./phoneChangeRecords";

interface PhoneChangeEndProps {
  flow: PhoneChangeFlow;
  change: PhoneChangeState;
  messages: ReactNode;
  onBack(): void;
}

export function PhoneChangeEnd({ flow, change, messages, onBack }: PhoneChangeEndProps) {
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const { stage, phoneMatchesCurrent, newPhoneMasked } = change;
  const isChanged = stage === "changed";
  const leave = async () => {
    if (await flow.backToProfile()) onBack();
  };
  return (
    <View style={styles.page}>
      <View style={[styles.badge, isChanged && styles.changed]}>
        <UIIcon name={isChanged ? "check" : "phone"} size={28} color={orlimAccount.ink} />
      </View>
      <Text accessibilityRole="header" style={styles.title}>
        {titles[stage]}
      </Text>
      {isChanged && phoneMatchesCurrent && <Text style={styles.number}>{newPhoneMasked}</Text>}
      {isChanged && !phoneMatchesCurrent && (
        <Text style={[sheet.body, styles.centred]}>原换绑已完成，请以当前账号资料为准。</Text>
      )}
      <Text style={[sheet.body, styles.centred]}>
        {isChanged
          ? "仍是同一个账号，团队和权益保持不变。同一账号的其他登录会话已失效。"
          : "本次操作没有继续更改手机号。"}
      </Text>
      {messages}
      <View style={styles.action}>
        {isChanged || stage === "superseded" ? (
          <StepButton primary text="返回账号资料" disabled={busy} onPress={leave} />
        ) : (
          <StepButton primary text="重新填写新手机号" disabled={busy} onPress={flow.again} />
        )}
      </View>
    </View>
  );
}

const titles: Partial<Record<PhoneChangeState["stage"], string>> = {
  changed: "手机号已更换",
  expired: "验证已过期",
  superseded: "手机号状态已变化",
  cancelled: "换绑操作已关闭",
};

const styles = StyleSheet.create({
  page: { alignItems: "center", gap: 14, paddingTop: 40 },
  badge: {
    width: 64,
    height: 64,
    marginBottom: 6,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 32,
    backgroundColor: orlimAccount.line,
  },
  changed: { backgroundColor: orlimAccount.primary },
  title: { color: orlimAccount.ink, fontSize: 20, fontWeight: "700" },
  number: { color: orlimAccount.ink, fontSize: 22, fontWeight: "600", letterSpacing: 1 },
  centred: { textAlign: "center" },
  action: { alignSelf: "stretch", marginTop: 14 },
});
