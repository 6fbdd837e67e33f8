import * as v from "valibot";
import { send } from "@/platform/requests";
import { request, sendAndRead } from "../net/accountClient";
import { withRequestDeadline } from "../net/deadline";
import { demand, reader } from "../records";
import { accountOrigin } from "../settings";
import { adoptMobileSession, clearOriginalSession, session } from "./session";

const readSignIn = reader(
  v.object({ token: v.string(), user: v.looseObject({ id: v.pipe(v.string(), v.minLength(1)) }) }),
  "登录状态未建立，请重试",
);

const readSent = reader(
  v.looseObject({ ok: v.literal(true), retryAfterSeconds: v.optional(v.unknown()) }),
  "验证码发送未确认，请稍后重试",
);

function mainlandPhone(text: string): string {
  const phone = text.trim();
  demand(/^1[3-9]\d{9}$/.test(phone), "请输入有效的中国大陆手机号");
  return phone;
}

/** Gives the seconds to wait before another code may be asked for. */
export async function sendSmsCode(phone: string): Promise<number> {
  const { value } = await request("sms/send", { phone: mainlandPhone(phone) });
  const sent = readSent(value);
  // A service that tells the code did not send it.
  demand(!("devCode" in sent), "正式短信接口未确认真实发送，请稍后重试");
  const { retryAfterSeconds } = sent;
  return typeof retryAfterSeconds === "number" ? Math.max(60, retryAfterSeconds) : 60;
}

export async function signInWithSms(phone: string, code: string) {
  const body = { phone: mainlandPhone(phone), code: code.trim() };
  demand(/^\d{6}$/.test(body.code), "请输入 6 位验证码");
  session.revision += 1;
  const { revision } = session;
  const reply = readSignIn((await request("sms/verify", body)).value);
  await adoptMobileSession(reply, revision);
  return reply.user;
}

/** Signs the phone out before the service hears of it: whoever closes the app at once stays signed out. */
export async function signOut(): Promise<void> {
  const { token } = session;
  session.revision += 1;
  await clearOriginalSession(token);
  const { reply } = await sendAndRead("logout", {}, token, 15_000);
  const isEnded = reply.status === 401 || (reply.status >= 200 && reply.status < 300);
  demand(isEnded, "本机已退出，服务端退出请求未确认");
}

const readOwner = reader(
  v.object({ user: v.nullable(v.object({ id: v.string() })) }),
  "会话归属无法核对",
);

/** After an erasure: ends the session unless it belongs to another account by now. */
export async function clearSessionForErasure(erasedAccountId: string): Promise<void> {
  const { token } = session;
  if (!token) return;
  try {
    const { status, text } = await withRequestDeadline(async (signal) => {
      const headers = { Authorization: `Bearer ${token}` };
      const reply = await send(`${accountOrigin}/api/account/session`, { headers, signal });
      return { status: reply.status, text: await reply.text() };
    }, 15_000);
    if (session.token !== token) return;
    if (status === 401) return void (await clearOriginalSession(token));
    demand(status >= 200 && status < 300, "会话归属无法核对");
    const { user } = readOwner(JSON.parse(text));
    if (user === null || user.id === erasedAccountId) await clearOriginalSession(token);
    else session.accountId = user.id;
  } catch {
    throw new Error("账号已注销，本机登录清理尚待核对，请重试原结果查询");
  }
}
