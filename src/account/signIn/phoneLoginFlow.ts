import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { demand } from "@/core/records";
import { sendSmsCode, signInWithSms } from "@/core/session/signIn";
import { websiteOrigin } from "@/core/settings";
import { openLink } from "@/platform/links";
import { digits, phoneDigits } from "../digits";

interface PhoneLoginState {
  phone: string;
  code: string;
  consent: boolean;
  running?: "send" | "signIn";
  error: string;
  notice: string;
  /** When each number may be sent its next code, by the device's clock. */
  resendAt: Record<string, number | undefined>;
}

type Action = NonNullable<PhoneLoginState["running"]>;

export function createPhoneLoginFlow() {
  const store = createStore<PhoneLoginState>(() => ({
    phone: "",
    code: "",
    consent: false,
    error: "",
    notice: "",
    resendAt: {},
  }));
  const { getState, setState } = store;

  /** One action at a time; another one asked for meanwhile is dropped. */
  async function run(running: Action, fallback: string, step: () => Promise<unknown>) {
    if (getState().running) return;
    setState({ running, error: "", notice: "" });
    try {
      demand(getState().consent, "请先阅读并同意用户协议和隐私政策");
      await step();
    } catch (error) {
      setState({ error: errorText(error, fallback) });
    } finally {
      setState({ running: undefined });
    }
  }

  async function send() {
    const { phone, resendAt } = getState();
    if ((resendAt[phone] ?? 0) > Date.now()) return;
    await run("send", "发送失败，请重试", async () => {
      const wait = await sendSmsCode(phone);
      setState({
        resendAt: { ...resendAt, [phone]: Date.now() + wait * 1000 },
        notice: "验证码已发送，请注意查收",
      });
    });
  }

  const submit = (onSignedIn: () => unknown) =>
    run("signIn", "登录失败，请重试", async () => {
      const { phone, code } = getState();
      await signInWithSms(phone, code);
      setState({ code: "" });
      await onSignedIn();
    });

  const readPage = (page: string) =>
    openLink(websiteOrigin + page).catch(() => setState({ error: "无法打开链接，请稍后重试" }));

  return {
    store,
    send,
    submit,
    readPage,
    setPhone: (text: string) =>
      setState({ phone: phoneDigits(text), code: "", error: "", notice: "" }),
    setCode: (text: string) => setState({ code: digits(text, 6) }),
    toggleConsent: () => setState(({ consent }) => ({ consent: !consent, error: "" })),
  };
}
