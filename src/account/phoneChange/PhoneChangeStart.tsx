/*
 * Asks for the new phone number and begins the change. The flow's store supplies the current
 * number, what the account may do and the text typed so far, and the field and button hand their
 * input back to the flow.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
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
  const busy = useStore(flow.steps.state, isUserBusy);
  // Falsy until the options have been read, which keeps the button disabled.
  const isOpen = isReady && options?.available && options.canChangePhone;
  // The two notices below test for exactly false: while the options are unread the values are
  // undefined, and neither notice may appear yet.
  return (
    <View style={{ gap: 20 }}>
      <Text>先验证原手机号，再验证新手机号。换绑后仍使用同一个账号。</Text>
      <Group>
        <Row title="当前手机号" value={options?.phoneMasked || "正在读取"} />
      </Group>
      <View style={{ gap: 8 }}>
        <Text tone="ink">新手机号</Text>
        <PhoneField
          label="换绑新手机号"
          placeholder="请输入新的11位手机号"
          phone={phone}
          editable={!busy && isReady}
          onChange={flow.setPhone}
        />
      </View>
      {options?.canChangePhone === false && (
        <Notice kind="info" text="当前账号未绑定手机号，需要先完成手机绑定。" />
      )}
      {options?.available === false && <Notice text="短信验证服务暂不可用，请稍后重试。" />}
      {messages}
      <StepButton
        kind="main"
        title="下一步，验证原手机号"
        disabled={busy || !isOpen || !phoneNumber(phone)}
        onPress={flow.begin}
      />
    </View>
  );
}
