/*
 * Shows how a change of phone number ended and offers the one way on. A change that succeeded or
 * was superseded leads back to the profile, and the other endings start over with a new number.
 * The new number appears only if it still matches the account's current one; otherwise the text
 * points to the profile instead.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Text } from "@/ui/Text";
import { Headline, RoundIcon } from "../Headline";
import { StepButton } from "../StepButton";
import { MaskedPhone } from "./MaskedPhone";
import type { PhoneChangeFlow } from "./phoneChangeFlow";
import type { PhoneChangeState } from "./phoneChangeRecords";

interface PhoneChangeEndProps {
  flow: PhoneChangeFlow;
  change: PhoneChangeState;
  messages: ReactNode;
  onBack(): void;
}

export function PhoneChangeEnd({ flow, change, messages, onBack }: PhoneChangeEndProps) {
  const busy = useStore(flow.steps.state, isUserBusy);
  const { stage, phoneMatchesCurrent, newPhoneMasked } = change;
  const isChanged = stage === "changed";
  // Leaves the screen only if the flow agrees; otherwise the user stays here with the messages.
  const leave = async () => {
    if (await flow.backToProfile()) onBack();
  };
  return (
    <View style={{ gap: 20, paddingTop: 40 }}>
      <Headline
        picture={<RoundIcon name={isChanged ? "check" : "phone"} isBright={isChanged} />}
        title={titles[stage] ?? ""}
      >
        {isChanged && phoneMatchesCurrent && <MaskedPhone phone={newPhoneMasked} />}
        {isChanged && !phoneMatchesCurrent && (
          <Text style={centred}>原换绑已完成，请以当前账号资料为准。</Text>
        )}
        <Text style={centred}>
          {isChanged
            ? "仍是同一个账号，团队和权益保持不变。同一账号的其他登录会话已失效。"
            : "本次操作没有继续更改手机号。"}
        </Text>
      </Headline>
      {messages}
      {isChanged || stage === "superseded" ? (
        <StepButton kind="main" title="返回账号资料" disabled={busy} onPress={leave} />
      ) : (
        <StepButton kind="main" title="重新填写新手机号" disabled={busy} onPress={flow.again} />
      )}
    </View>
  );
}

const centred = { textAlign: "center" } as const;

/**
 * A stage without an entry gets an empty title.
 */
const titles: Partial<Record<PhoneChangeState["stage"], string>> = {
  changed: "手机号已更换",
  expired: "验证已过期",
  superseded: "手机号状态已变化",
  cancelled: "换绑操作已关闭",
};
