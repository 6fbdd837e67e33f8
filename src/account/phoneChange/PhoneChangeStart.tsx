import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlimAccount } from "@/ui/palettes";
import { PhoneField } from "../PhoneField";
import { StepButton } from "../StepButton";
import type { PhoneChangeFlow } from "./phoneChangeFlow";
import { phoneNumber } from "./phoneChangeRecords";

interface PartProps {
  flow: PhoneChangeFlow;
  messages: ReactNode;
}

export function PhoneChangeStart({ flow, messages }: PartProps) {
  const { options, phone, isReady } = useStore(flow.store);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const isOpen = isReady && options?.available && options.canChangePhone;
  return (
    <View style={sheet.page}>
      <Text style={sheet.body}>先验证原手机号，再验证新手机号。换绑后仍使用同一个账号。</Text>
      <View style={styles.current}>
        <Text style={sheet.label}>当前手机号</Text>
        <Text style={sheet.value}>{options?.phoneMasked || "正在读取"}</Text>
      </View>
      <View style={sheet.field}>
        <Text style={sheet.label}>新手机号</Text>
        <PhoneField
          label="换绑新手机号"
          placeholder="请输入新的11位手机号"
          phone={phone}
          editable={!busy && isReady}
          onChange={flow.setPhone}
        />
      </View>
      {options?.canChangePhone === false && (
        <Text style={sheet.note}>当前账号未绑定手机号，需要先完成手机绑定。</Text>
      )}
      {options?.available === false && (
        <Text style={sheet.error}>短信验证服务暂不可用，请稍后重试。</Text>
      )}
      {messages}
      <StepButton
        primary
        text="下一步，验证原手机号"
        disabled={busy || !isOpen || !phoneNumber(phone)}
        onPress={flow.begin}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  current: {
    flexDirection: "row",
    alignItems: "center",
    height: 54,
    paddingHorizontal: 16,
    borderRadius: orlimAccount.groupRadius,
    backgroundColor: orlimAccount.surface,
  },
});
