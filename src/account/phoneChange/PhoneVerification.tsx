/*
 * Guides a change of number through verifying the old number and then the new one, and lets the
 * user query or close it at any time when the flow isn't busy. The receipt tells what the phone
 * has stored, and the change is the state last held for it; either may lack something. Which
 * heading, field and main button appear follows from the two together. Once closing has begun, the
 * code field and the main button are gone, and only querying and closing remain.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { serviceNow } from "@/core/net/accountClient";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { CodeField } from "../CodeField";
import { Headline } from "../Headline";
import { PhoneField } from "../PhoneField";
import { StepButton } from "../StepButton";
import { useSecondsUntil } from "../useSecondsUntil";
import { useSendWait } from "../verifiedSteps";
import { MaskedPhone } from "./MaskedPhone";
import type { PhoneChangeFlow } from "./phoneChangeFlow";
import { phoneNumber } from "./phoneChangeRecords";

interface PartProps {
  flow: PhoneChangeFlow;
  messages: ReactNode;
}

/** A change that is underway: its number is verified, or its state is yet to be found out. */
export function PhoneVerification({ flow, messages }: PartProps) {
  const { pending: receipt, outcome: change, phone } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isClosing = receipt?.closing === true;
  return (
    <View style={styles.page}>
      {change ? <NumberInTurn flow={flow} /> : <Unknown />}
      {change && !change.sessionMatches && (
        <Notice text="原验证属于其他登录，请关闭原操作后重新验证。" />
      )}
      {isClosing && <Notice kind="info" text="原关闭结果待核对，已暂停新的短信和验证。" />}
      {change && !isClosing && receipt?.phone && <CodeInput flow={flow} />}
      {change && !isClosing && !receipt?.phone && (
        <PhoneField
          label="原目标新手机号"
          placeholder="重新填写原目标新手机号"
          phone={phone}
          editable={!busy && change.sessionMatches}
          onChange={flow.setPhone}
        />
      )}
      {messages}
      <View style={styles.actions}>
        {!isClosing && <MainAction flow={flow} busy={busy} />}
        <StepButton title="核对原换绑状态" disabled={busy} onPress={flow.query} />
        <StepButton
          title={isClosing && change ? "重试关闭原操作" : "关闭原换绑操作"}
          disabled={busy}
          onPress={flow.closeChange}
        />
      </View>
    </View>
  );
}

const Unknown = () => (
  <Headline title="原换绑结果待核对" note="已保留目标号码与原操作，不会自动新建或发送短信。" />
);

function NumberInTurn({ flow }: { flow: PhoneChangeFlow }) {
  const change = useStore(flow.store, ({ outcome }) => outcome);
  // While the old number is verified, the new one is still named in the note, so the user sees
  // where the change leads.
  const isNew = change?.stage === "verify_new";
  return (
    <Headline title={isNew ? "2 · 验证新手机号" : "1 · 验证原手机号"}>
      <MaskedPhone phone={isNew ? change.newPhoneMasked : change?.oldPhoneMasked} />
      <Text kind="note" style={styles.centred}>
        {isNew
          ? "输入发送到新手机号的验证码后完成换绑；当前登录保留，其他同账号登录将失效。"
          : `将更换为 ${change?.newPhoneMasked}`}
      </Text>
    </Headline>
  );
}

/** What the code field and its button go by. */
function useCode(flow: PhoneChangeFlow) {
  const { outcome: change, isReady, code } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Every other stage, and no change at all, counts as the old number's turn.
  const phase = change?.stage === "verify_new" ? ("new" as const) : ("old" as const);
  // A code sent to the old number must not count for the new one. Once the stage moves on, the
  // earlier send is ignored, and verifying stays blocked until a code for the new phase is sent.
  const send = change?.send?.phase === phase ? change.send : undefined;
  // Measured by the service's clock, as the expiry is the service's time. Without a send it is 0,
  // which is long past.
  const isAlive = useSecondsUntil(send?.codeExpiresAt ?? 0, serviceNow) > 0;
  // A change that belongs to another session can't be verified from this one.
  const isLocked = busy || !isReady || !change?.sessionMatches;
  const hasAttempts = send !== undefined && send.attemptsLeft > 0;
  // With 1 attempt left, a live code and 6 characters typed, the button opens; with 0 attempts or
  // 5 characters it stays shut.
  const canVerify = !isLocked && hasAttempts && isAlive && code.length === 6;
  return { phase, send, isLocked, canVerify };
}

function CodeInput({ flow }: { flow: PhoneChangeFlow }) {
  const { options, pending, code, testCode } = useStore(flow.store);
  const { phase, send, isLocked } = useCode(flow);
  const wait = useSendWait(flow.steps, send?.retryAt);
  // A send still noted in the receipt is repeated, not replaced, and the button says so.
  const sendText = pending?.send ? "重试原短信请求" : "获取验证码";
  return (
    <View style={styles.code}>
      <CodeField
        label={phase === "new" ? "新手机号验证码" : "原手机号验证码"}
        placeholder="请输入6位验证码"
        code={code}
        editable={!isLocked}
        onChange={flow.setCode}
        send={{
          text: wait > 0 ? `${wait}秒后可重新获取` : sendText,
          disabled: isLocked || wait > 0 || !options?.available,
          onPress: () => flow.sendCode(phase),
        }}
      />
      {testCode && <Text kind="note">本地测试验证码：{testCode}</Text>}
    </View>
  );
}

/**
 * Picks the one step that fits what is known. With a state and a stored number the code is
 * verified; with a state alone the number has to be typed again; with a stored number alone the
 * registration is retried.
 */
function MainAction({ flow, busy }: { flow: PhoneChangeFlow; busy: boolean }) {
  const { pending: receipt, outcome: change, phone } = useStore(flow.store);
  const { phase, canVerify } = useCode(flow);
  // Being busy is already part of what blocks verifying, so this button doesn't test it again.
  if (change && receipt?.phone) {
    return (
      <StepButton
        kind="main"
        title={phase === "new" ? "验证新手机号并换绑" : "验证原手机号"}
        disabled={!canVerify}
        onPress={() => flow.verify(phase)}
      />
    );
  }
  if (change) {
    // Typing the number again helps only in the session that began the change, and the number must
    // be well formed.
    const isReady = change.sessionMatches && phoneNumber(phone);
    return (
      <StepButton
        kind="main"
        title="核对原目标号码"
        disabled={busy || !isReady}
        onPress={flow.begin}
      />
    );
  }
  // With neither a state nor a number there is nothing to repeat, which leaves querying and
  // closing.
  if (!receipt?.phone) return null;
  return <StepButton kind="main" title="按原配置重试登记" disabled={busy} onPress={flow.begin} />;
}

const styles = StyleSheet.create({
  page: { gap: 20, paddingTop: 16 },
  code: { gap: 8 },
  centred: { textAlign: "center" },
  actions: { gap: 8 },
});
