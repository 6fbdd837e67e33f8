/*
 * Shows the middle of an erasure: the warning, the plan, notices about a conflicting request and,
 * depending on the stage, the phone check or the last consent. The parts read the flow's store and
 * hand input back to the flow, so they keep no copy of the code or the consent.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { serviceNow } from "@/core/net/accountClient";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { CodeField } from "../CodeField";
import { useSecondsUntil } from "../useSecondsUntil";
import { useSendWait } from "../verifiedSteps";
import { ErasurePlanDetails } from "./ErasurePlanDetails";
import type { ErasureFlow } from "./erasureFlow";
import { erasurePending } from "./erasureRecords";

/** What the user reads and fills in before the last step. */
export function ErasureRequest({ flow }: { flow: ErasureFlow }) {
  const { options, receipt, request, isConfirmSent } = useStore(flow.store);
  const isPending = request !== undefined && erasurePending(request.stage);
  // A pending request brings its own plan, which takes precedence; without one, the plan from the
  // options is shown.
  const plan = isPending ? request.plan : options?.plan;
  // The plan is hidden during the phone check and after the confirmation is sent. At the confirm
  // stage it stands above the consent that refers to it.
  return (
    <View style={styles.page}>
      <Text>
        注销后，账号的登录身份及个人创作数据将按说明删除，无法恢复。已转交给其他团队的数据和必要交易记录按各自规则处理。
      </Text>
      {isPending && !request.sessionMatches && (
        <Notice text="这次验证来自另一个登录，不能继续使用。可关闭原申请后重新核对。" />
      )}
      {plan && request?.stage !== "verify_phone" && !isConfirmSent && (
        <ErasurePlanDetails plan={plan} isBegun={isPending} />
      )}
      {!receipt && options?.activeRequest && (
        <Notice
          kind="info"
          text="已有另一项注销申请待核对。可回到原设备查看，或关闭原申请后重新验证。"
        />
      )}
      {request?.stage === "verify_phone" && <PhoneCheck flow={flow} />}
      {request?.stage === "confirm" && !isConfirmSent && <LastConsent flow={flow} />}
    </View>
  );
}

function PhoneCheck({ flow }: { flow: ErasureFlow }) {
  const { receipt, request, code } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Above 0 this locks the send button and turns its text into a countdown, so a wait of 42 reads
  // "42 秒后可重新获取".
  const wait = useSendWait(flow.steps, request?.send?.retryAt);
  // Locks the code field and the send button together: during a running step, for a request of
  // another sign-in, and once the receipt has left review.
  const isLocked = busy || !request?.sessionMatches || receipt?.action !== "review";
  // A sendRequestId in the receipt stands for a message already asked for, so the button offers to
  // check that request instead of asking for a new one.
  const sendText = receipt?.sendRequestId ? "核对原短信请求" : "获取验证码";
  return (
    <View style={styles.section}>
      <Text tone="ink">验证手机号 {request?.phoneMasked}</Text>
      <CodeField
        label="注销验证码"
        placeholder="请输入6位验证码"
        code={code}
        editable={!isLocked}
        onChange={flow.setCode}
        send={{
          text: wait > 0 ? `${wait} 秒后可重新获取` : sendText,
          disabled: isLocked || wait > 0,
          onPress: flow.sendCode,
        }}
      />
      <Text kind="note">验证码仅用于本次注销验证。</Text>
    </View>
  );
}

function LastConsent({ flow }: { flow: ErasureFlow }) {
  const { receipt, request, consent } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Running out of time changes the text but doesn't lock the checkbox. The confirm button tests
  // the same time and stays disabled, so a tick given too late leads nowhere.
  const isVerified = useSecondsUntil(request?.verifiedUntil ?? 0, serviceNow) > 0;
  return (
    <View style={styles.section}>
      <Text tone={isVerified ? "body" : "error"}>
        {isVerified
          ? "本人手机已验证，请最后核对以上说明。"
          : "本人验证已过期，请关闭这次申请后重新核对。"}
      </Text>
      <VoiceConsent
        label="我已阅读数据处置说明，确认注销本账号，并知晓无法恢复。"
        checked={consent}
        disabled={busy || receipt?.action === "cancel"}
        onChange={flow.toggleConsent}
      />
    </View>
  );
}

const styles = StyleSheet.create({ page: { gap: 20 }, section: { gap: 12 } });
