/*
 * Decides from the receipt, the request and the last result which buttons an erasure offers. One
 * main action follows the stage, with querying, closing and signing in again placed around it. A
 * running user step disables them all.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { serviceNow } from "@/core/net/accountClient";
import { StepButton } from "../StepButton";
import { useSecondsUntil } from "../useSecondsUntil";
import { type ErasureFlow, finalResult, hasMovedOn } from "./erasureFlow";
import { erasureCanForget } from "./erasureRecords";

interface ErasureActionsProps {
  flow: ErasureFlow;
  onLogin(): void;
}

export function ErasureActions({ flow, onLogin }: ErasureActionsProps) {
  const { options, receipt, result, needsLogin } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isEnded = finalResult(result) !== undefined;
  // The query button stands in one of two places: as a main button on top while waiting, otherwise
  // at the end with a title that depends on the receipt.
  const isWaiting = hasMovedOn(receipt, result);
  // A submitted erasure can't be cancelled any more. A receipt already at cancel still can, and
  // the button then repeats the closing under another title.
  const mayCancel = !isEnded && receipt && receipt.action !== "submitted";
  return (
    <View style={styles.actions}>
      {isWaiting && (
        <StepButton kind="main" title="查询原处理结果" disabled={busy} onPress={flow.query} />
      )}
      <MainAction flow={flow} busy={busy} />
      {!isEnded && !receipt && options?.activeRequest && (
        <StepButton title="关闭原注销申请" disabled={busy} onPress={flow.cancelElsewhere} />
      )}
      {mayCancel && (
        <StepButton
          title={receipt.action === "cancel" ? "核对关闭原申请" : "暂不注销，关闭申请"}
          disabled={busy || needsLogin}
          onPress={flow.cancel}
        />
      )}
      {!isEnded && needsLogin && (
        <StepButton kind="main" title="登录原账号继续核对" disabled={busy} onPress={onLogin} />
      )}
      {!isWaiting && (
        <StepButton
          title={receipt ? "查询原处理结果" : "重新核对账号状态"}
          disabled={busy}
          onPress={flow.query}
        />
      )}
    </View>
  );
}

/** The one button that leads on from here, if there is one. */
function MainAction({ flow, busy }: { flow: ErasureFlow; busy: boolean }) {
  const state = useStore(flow.store);
  const { options, receipt, request, result, code, consent, isUnknown, isConfirmSent } = state;
  // A missing time becomes 0, which lies in the past, so the phone counts as unverified.
  const isVerified = useSecondsUntil(request?.verifiedUntil ?? 0, serviceNow) > 0;
  const isReview = receipt?.action === "review";
  if (result && finalResult(result)) {
    // A final result that can't be forgotten yet has no finishing button; the query button remains
    // for it.
    if (!erasureCanForget(result)) return null;
    return <StepButton kind="main" title="完成" disabled={busy} onPress={flow.finish} />;
  }
  if (request?.stage === "verify_phone") {
    // The code 12345 keeps the button disabled; 123456 enables it if the receipt is in review and
    // the request belongs to this sign-in.
    const isReady = isReview && request.sessionMatches && code.length === 6;
    return (
      <StepButton
        kind="main"
        title="验证并继续核对"
        disabled={busy || !isReady}
        onPress={flow.verify}
      />
    );
  }
  if (request?.stage === "confirm") {
    // The client stores confirm before it sends it, so a receipt with that action may stem from a
    // confirmation that never went out. It may be tried again as long as isConfirmSent is false.
    const isOpen = isReview || receipt?.action === "confirm";
    const isReady = isOpen && request.sessionMatches && isVerified && consent && !isConfirmSent;
    return (
      <StepButton
        kind="main"
        title="确认注销账号"
        disabled={busy || !isReady}
        onPress={flow.confirm}
      />
    );
  }
  // From here on it is about beginning. A request at another stage has no main action, nor has a
  // receipt without a request, unless isUnknown is set.
  if (request || (receipt && !isUnknown)) return null;
  const isFree = options?.available && options.canVerifyPhone && !options.activeRequest;
  // If options are missing, isFree is undefined and the plan isn't read, which leaves the button
  // disabled.
  const isReady = isFree && options.plan.eligible && (!receipt || isReview);
  return (
    <StepButton
      kind="main"
      title={receipt ? "核对原申请并继续" : "已核对，验证本人手机"}
      disabled={busy || !isReady}
      onPress={flow.begin}
    />
  );
}

const styles = StyleSheet.create({ actions: { gap: 8 } });
