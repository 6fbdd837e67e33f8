/*
 * Frames the whole course of an account erasure. It creates a flow for one account and picks what
 * to show from the flow's store: a loading note at first, then either the request or the final
 * outcome, with messages and buttons beneath. The way back is held shut while an earlier step
 * still waits for its result.
 */
import { useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { PageHeader } from "@/ui/PageHeader";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { BrandMark } from "../BrandMark";
import { Headline } from "../Headline";
import { StepMessages } from "../StepMessages";
import { ErasureActions } from "./ErasureActions";
import { ErasureOutcome } from "./ErasureOutcome";
import { ErasureRequest } from "./ErasureRequest";
import { createErasureFlow, finalResult, hasMovedOn } from "./erasureFlow";

interface AccountErasureScreenProps {
  accountId: string;
  onSubmitted(): Promise<unknown>;
  onDone(): unknown;
  onBack(): void;
  onLogin(): void;
}

export function AccountErasureScreen(props: AccountErasureScreenProps) {
  const { accountId, onBack, onLogin, ...callbacks } = props;
  // The rest of the props, onSubmitted and onDone, go to the flow, which calls them; leaving and
  // signing in stay with the screen.
  const flow = useFlow(() => createErasureFlow(accountId, callbacks));
  const { isLoaded, receipt, request, result, notice, needsLogin } = useStore(flow.store);
  const { error } = useStore(flow.steps.state);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Undefined until the result counts as final. This one value swaps the request for the outcome
  // and changes the heading.
  const outcome = finalResult(result);
  // Whoever is signed in instead of the account may go on using the app.
  const mustStay = hasMovedOn(receipt, result) && !needsLogin;
  const { muted } = useTheme();
  // Set by a blocked tap on back. The warning depends on mustStay as well, so it goes away by
  // itself once leaving is allowed.
  const [hasTriedToLeave, setTriedToLeave] = useState(false);
  return (
    <View style={styles.page}>
      <PageHeader
        title="注销账号"
        backLabel="返回设置"
        disabled={busy}
        onBack={() => (mustStay ? setTriedToLeave(true) : onBack())}
      />
      {mustStay && hasTriedToLeave && (
        <StepMessages error="原确认或关闭结果尚未核对，请先查询处理结果" />
      )}
      <Headline
        picture={<BrandMark size={56} />}
        title={outcome ? "注销处理结果" : (headings[request?.stage ?? ""] ?? "核对账号与数据")}
      />
      {!isLoaded && (
        <View style={styles.loading}>
          <ActivityIndicator color={muted} />
          <Text kind="note">正在读取本机回执与账号状态…</Text>
        </View>
      )}
      {outcome && <ErasureOutcome result={outcome} />}
      {isLoaded && !outcome && <ErasureRequest flow={flow} />}
      <StepMessages error={error} notice={notice} />
      {isLoaded && <ErasureActions flow={flow} onLogin={onLogin} />}
    </View>
  );
}

/**
 * A stage without an entry, or no request at all, falls back to the general heading.
 */
const headings: Record<string, string | undefined> = {
  confirm: "确认注销",
  verify_phone: "验证本人手机",
};

const styles = StyleSheet.create({
  page: { gap: 20, paddingBottom: 40 },
  loading: { alignItems: "center", gap: 14, paddingTop: 60 },
});
