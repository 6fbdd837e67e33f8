import { useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { PageHeader } from "@/ui/PageHeader";
import { orlimAccount } from "@/ui/palettes";
import { useFlow } from "@/ui/useFlow";
import { StepMessages } from "../StepMessages";
import { ErasureActions } from "./ErasureActions";
import { ErasureOutcome } from "./ErasureOutcome";
import { ErasureRequest } from "./ErasureRequest";
import { createErasureFlow, finalResult, hasMovedOn } from "./erasureFlow";

const brandMark = require("../../../assets/brand-day.png");

interface AccountErasureScreenProps {
  accountId: string;
  onSubmitted(): Promise<unknown>;
  onDone(): unknown;
  onBack(): void;
  onLogin(): void;
}

export function AccountErasureScreen(props: AccountErasureScreenProps) {
  const { accountId, onBack, onLogin, ...callbacks } = props;
  const flow = useFlow(() => createErasureFlow(accountId, callbacks));
  const { isLoaded, receipt, request, result, notice } = useStore(flow.store);
  const { busy, error } = useStore(flow.steps.state);
  const outcome = finalResult(result);
  const mustStay = hasMovedOn(receipt, result);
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
      <View style={styles.heading}>
        <ShippedPicture picture={brandMark} style={styles.mark} />
        <Text accessibilityRole="header" style={styles.title}>
          {outcome ? "注销处理结果" : (headings[request?.stage ?? ""] ?? "核对账号与数据")}
        </Text>
      </View>
      {!isLoaded && (
        <View style={styles.loading}>
          <ActivityIndicator color={orlimAccount.muted} />
          <Text style={sheet.note}>正在读取本机回执与账号状态…</Text>
        </View>
      )}
      {outcome && <ErasureOutcome result={outcome} />}
      {isLoaded && !outcome && <ErasureRequest flow={flow} />}
      <StepMessages error={error} notice={notice} />
      {isLoaded && <ErasureActions flow={flow} onLogin={onLogin} />}
    </View>
  );
}

const headings: Record<string, string | undefined> = {
  confirm: "确认注销",
  verify_phone: "验证本人手机",
};

const styles = StyleSheet.create({
  page: { gap: 20, paddingBottom: 40 },
  heading: { alignItems: "center", gap: 14, paddingTop: 4 },
  mark: { width: 56, height: 56 },
  title: { color: orlimAccount.ink, fontSize: 20, fontWeight: "700" },
  loading: { alignItems: "center", gap: 14, paddingTop: 60 },
});
