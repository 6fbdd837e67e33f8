import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { useAndroidBack } from "@/ui/useAndroidBack";
import { BrandMark } from "../BrandMark";
import { CodeField } from "../CodeField";
import { Headline } from "../Headline";
import { PhoneField } from "../PhoneField";
import { StepMessages } from "../StepMessages";
import { useSecondsUntil } from "../useSecondsUntil";
import { createPhoneLoginFlow } from "./phoneLoginFlow";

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
      <View style={styles.back}>
        <HeaderButton title="‹ 返回" disabled={isBusy} onPress={onBack} />
      </View>
      <View style={styles.heading}>
        <Headline picture={<BrandMark />} title="Tarvo AI">
          <Text kind="entry" tone="body">
            <Text kind="entry" tone="link" style={styles.highlight}>
              手机验证码
            </Text>
            登录
          </Text>
          <Text kind="small" tone="muted">
            未注册手机号将自动创建账号
          </Text>
        </Headline>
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
  const { primary, muted } = useTheme();
  return (
    <View style={styles.consent}>
      <Touch
        accessibilityRole="checkbox"
        label="同意用户协议和隐私政策"
        aria-checked={checked}
        disabled={disabled}
        hitSlop={12}
        onPress={flow.toggleConsent}
        style={[
          styles.checkbox,
          checked ? { borderColor: primary, backgroundColor: primary } : { borderColor: muted },
        ]}
      >
        {checked && (
          <Text kind="tiny" tone="onPrimary" style={styles.tick}>
            ✓
          </Text>
        )}
      </Touch>
      <Text kind="note">我已阅读并同意</Text>
      <PageLink title="《用户协议》" onPress={() => flow.readPage("/terms.html")} />
      <Text kind="note">与</Text>
      <PageLink title="《隐私政策》" onPress={() => flow.readPage("/privacy.html")} />
    </View>
  );
}

const PageLink = ({ title, onPress }: { title: string; onPress(): void }) => (
  <Touch accessibilityRole="link" hitSlop={8} onPress={onPress}>
    <Text kind="note" tone="link">
      {title}
    </Text>
  </Touch>
);

const styles = StyleSheet.create({
  page: { gap: 14, paddingBottom: 32 },
  back: { alignSelf: "flex-start" },
  heading: { marginTop: 28, marginBottom: 30 },
  highlight: { fontWeight: "600" },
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
  },
  tick: { lineHeight: 14 },
});
