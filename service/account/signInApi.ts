import * as v from "valibot";
import { reader } from "@/core/records";
import type { Database } from "../database";
import { type Operations, tokenOf } from "../operations";
import { refuse } from "../refusal";
import type { Account, Accounts } from "./accounts";
import type { Codes } from "./codes";

const phone = v.pipe(v.string(), v.regex(/^1[3-9]\d{9}$/));
const readPhone = reader(v.object({ phone }), "请输入有效的中国大陆手机号");
const readCode = reader(
  v.object({ phone, code: v.pipe(v.string(), v.regex(/^\d{6}$/)) }),
  "请输入 6 位验证码",
);
const readNothing = () => undefined;

interface Parts {
  database: Database;
  accounts: Accounts;
  codes: Codes;
  /** Makes the account of a number that signs in for the first time. */
  welcome(phone: string): Account;
}

export function addSignIn(
  { openGet, openPost }: Operations,
  { database, accounts, codes, welcome }: Parts,
) {
  openPost("sms/send", readPhone, ({ phone }) => ({
    ok: true,
    retryAfterSeconds: codes.send(phone, "登录"),
  }));

  openPost("sms/verify", readCode, ({ phone, code }) => {
    codes.accept(phone, "登录", code);
    return database.whole(() => {
      const account = accounts.byPhone(phone) ?? welcome(phone);
      return { token: accounts.openSession(account), user: user(account) };
    });
  });

  openGet("session", readNothing, (_, context) => {
    const token = tokenOf(context);
    if (!token) return { user: null };
    const account = accounts.bySession(token);
    return { user: user(account ?? refuse(401, "登录已失效，请重新登录")) };
  });

  openPost("logout", readNothing, (_, context) => {
    accounts.closeSession(tokenOf(context));
    return { ok: true };
  });
}

const user = ({ id, name }: Account) => ({ id, name, avatar: "" });
