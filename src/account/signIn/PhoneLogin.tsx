import { useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Button } from "@/ui/Button";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlim } from "@/ui/palettes";
import { useAndroidBack } from "@/ui/useAndroidBack";
import { CodeField } from "../CodeField";
import { PhoneField } from "../PhoneField";
import { StepMessages } from "../StepMessages";
import { useSecondsUntil } from "../useSecondsUntil";
import { createPhoneLoginFlow } from "./phoneLoginFlow";

const brandMark = require("../../../assets/brand-day.png");

interface PhoneLoginProps {
  onBack(): void;
  onSignedIn(): unknown;
}

export function PhoneLogin({ onBack, onSignedIn }: PhoneLoginProps) {
  const [flow] = useState(createPhoneLoginFlow);
  const { phone, code, running, error, notice, resendAt } = useStore(flow.store);
  const wait = useSecondsUntil(resendAt[phone] ?? 0);
  const isBusy = running !== undefined;
  const submit = () => flow.submit(onSignedIn);

  useAndroidBack(() => {
    if (!isBusy) onBack();
    return true;
  });

  return (
    <View style={styles.page}>
      <Pressable
        accessibilityRole="button"
        disabled={isBusy}
        onPress={onBack}
        style={[styles.back, isBusy && styles.dimmed]}
      >
        <Text style={styles.backText}>‹ 返回</Text>
      </Pressable>
      <View style={styles.heading}>
        <ShippedPicture picture={brandMark} style={styles.mark} />
        <Text style={styles.name}>Tarvo AI</Text>
        <Text style={styles.way}>
          <Text style={[sheet.blue, styles.highlight]}>手机验证码</Text>登录
        </Text>
        <Text style={styles.hint}>未注册手机号将自动创建账号</Text>
      </View>
      <PhoneField
        label="手机号"
        placeholder="请输入手机号"
        prefix="+86"
        phone={phone}
        editable={!isBusy}
        onChange={flow.setPhone}
      />
      <CodeField
        label="短信验证码"
        placeholder="请输入验证码"
        code={code}
        editable={running !== "signIn"}
        onChange={flow.setCode}
        onSubmit={submit}
        send={{
          label: "获取验证码",
          text: running === "send" ? "发送中…" : wait > 0 ? `${wait}秒后重发` : "获取验证码",
          disabled: isBusy || wait > 0,
          onPress: flow.send,
        }}
      />
      <StepMessages error={error} notice={notice} />
      <Button
        kind="main"
        title={running === "signIn" ? "登录中…" : "登录"}
        disabled={isBusy}
        onPress={submit}
      />
      <Consent flow={flow} disabled={isBusy} />
    </View>
  );
}

interface ConsentProps {
  flow: ReturnType<typeof createPhoneLoginFlow>;
  disabled: boolean;
}

function Consent({ flow, disabled }: ConsentProps) {
  const checked = useStore(flow.store, ({ consent }) => consent);
  return (
    <View style={styles.consent}>
      <Pressable
        accessibilityRole="checkbox"
        accessibilityLabel="同意用户协议和隐私政策"
        aria-checked={checked}
        disabled={disabled}
        hitSlop={12}
        onPress={flow.toggleConsent}
        style={[styles.checkbox, checked && styles.checked]}
      >
        {checked && <Text style={styles.tick}>✓</Text>}
      </Pressable>
      <Text style={sheet.note}>我已阅读并同意</Text>
      <PageLink title="《用户协议》" onPress={() => flow.readPage("/terms.html")} />
      <Text style={sheet.note}>与</Text>
      <PageLink title="《隐私政策》" onPress={() => flow.readPage("/privacy.html")} />
    </View>
  );
}

const PageLink = ({ title, onPress }: { title: string; onPress(): void }) => (
  <Pressable accessibilityRole="link" hitSlop={8} onPress={onPress}>
    <Text style={[sheet.blue, styles.small]}>{title}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  page: { gap: 14, paddingBottom: 32 },
  back: { alignSelf: "flex-start", minHeight: 44, justifyContent: "center" },
  backText: { color: orlim.secondary, fontSize: 15 },
  dimmed: { opacity: 0.5 },
  heading: { alignItems: "center", marginTop: 28, marginBottom: 30 },
  mark: { width: 64, height: 64 },
  name: { marginTop: 16, color: orlim.ink, fontSize: 24, fontWeight: "700" },
  way: { marginTop: 10, color: orlim.secondary, fontSize: 16 },
  highlight: { fontSize: 16, fontWeight: "600" },
  hint: { marginTop: 8, color: orlim.muted, fontSize: 13 },
  consent: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "center",
  },
  checkbox: {
    width: 18,
    height: 18,
    marginRight: 8,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: 9,
    borderColor: orlim.muted,
  },
  checked: { borderColor: orlim.primary, backgroundColor: orlim.primary },
  tick: { color: orlim.onPrimary, fontSize: 11, lineHeight: 14 },
  small: { fontSize: 12, lineHeight: 18 },
});
