import { createService } from "../service";
import { caller, control, signIn } from "../testing/signIn";

const phone = "13655550123";
const minute = 60_000;
const newService = () => createService({ now: Date.now });

test("a new number gets an account with a team of its own, and finds it again", async () => {
  const service = newService();
  const first = (await (await signIn(service, phone))("commerce/workspace")).value;
  expect(first).toMatchObject({ isOwner: true, canUseAI: true, membershipActive: true });
  expect(first.basicBalance).toBeGreaterThan(0);
  jest.advanceTimersByTime(minute);
  const again = (await (await signIn(service, phone))("commerce/workspace")).value;
  expect(again).toEqual(first);
});

test("a code is sent once a minute, works once, and not after five wrong guesses or five minutes", async () => {
  const service = newService();
  const call = caller(service);
  const sendCode = async () => {
    const { status, value } = await call("sms/send", { phone });
    if (status !== 200) return value.error;
    expect(value).toEqual({ ok: true, retryAfterSeconds: 60 });
    return (await control(service, `codes?phone=${phone}`)).code;
  };
  const enter = async (code: string) => (await call("sms/verify", { phone, code })).value.error;

  const first = await sendCode();
  expect(await sendCode()).toBe("验证码发送过于频繁，请 60 秒后再试");
  expect(await enter(first)).toBeUndefined();
  expect(await enter(first)).toBe("验证码已失效，请重新获取");

  jest.advanceTimersByTime(minute);
  const second = await sendCode();
  const wrong = second === "111111" ? "222222" : "111111";
  for (let guess = 0; guess < 5; guess += 1) {
    expect(await enter(wrong)).toBe("验证码不正确，请核对后重试");
  }
  expect(await enter(second)).toBe("验证码已失效，请重新获取");

  jest.advanceTimersByTime(minute);
  const third = await sendCode();
  await control(service, "clock", { advanceMs: 5 * minute });
  expect(await enter(third)).toBe("验证码已失效，请重新获取");
});

test("a session ends with its sign-out, with age and with a reset", async () => {
  const service = newService();
  const ended = { status: 401, value: { error: "登录已失效，请重新登录" } };
  const endings = [
    (call: ReturnType<typeof caller>) => call("logout", {}),
    () => control(service, "clock", { advanceMs: 91 * 24 * 60 * minute }),
    () => control(service, "reset", {}),
  ];
  for (const end of endings) {
    const call = await signIn(service);
    expect((await call("session")).value.user.name).toBe("林小满");
    await end(call);
    expect(await call("session")).toEqual(ended);
    expect(await call("commerce/workspace")).toEqual(ended);
    jest.advanceTimersByTime(minute);
  }
  expect((await caller(service)("session")).value).toEqual({ user: null });
});
