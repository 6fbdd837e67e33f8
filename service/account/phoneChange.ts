import type { Context } from "hono";
import * as v from "valibot";
import {
  maskedPhone,
  type PhoneChangeOptions,
  type PhoneChangeState,
  type PhonePhase,
  phoneChangeTerminal,
  phoneNumber,
} from "@/account/phoneChange/phoneChangeRecords";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { reader } from "@/core/records";
import type { Database } from "../database";
import { type Operations, tokenOf } from "../operations";
import { refuse } from "../refusal";
import type { Account, Accounts } from "./accounts";
import type { CodeRequests } from "./codeRequests";
import type { Codes } from "./codes";

interface Parts {
  database: Database;
  accounts: Accounts;
  codes: Codes;
  codeRequests: CodeRequests;
  now(): number;
}

interface Change {
  accountId: string;
  requestId: string;
  /** The sign-in under which it was begun. */
  session: string;
  oldPhone: string;
  /** Empty for a change that was closed before it arrived. */
  newPhone: string;
  stage: PhoneChangeState["stage"];
  expiresAt: number;
}

const life = 30 * 60_000;
const purposes: Record<PhonePhase, string> = { old: "验证原手机号", new: "验证新手机号" };

const requestId = v.custom<string>(cacheUuid);
const phone = v.custom<string>(phoneNumber);
const readNothing = () => undefined;
const readId = reader(v.object({ changeId: requestId }), "换绑请求编号无效");
const readBegin = reader(v.object({ requestId, phone }), "请输入有效的新手机号");
const readSend = reader(v.object({ changeId: requestId, requestId }), "短信请求编号无效");
const readCode = reader(
  v.object({ changeId: requestId, code: v.pipe(v.string(), v.regex(/^\d{6}$/)) }),
  "请输入6位验证码",
);

/** Moves an account to another number, after a code to the old one and a code to the new one. */
export function addPhoneChange({ get, post }: Operations, parts: Parts) {
  const { database, accounts, codes, codeRequests, now } = parts;
  database.define(`create table if not exists phone_changes (
    account_id text not null references accounts, request_id text not null, session text not null,
    old_phone text not null, new_phone text not null, stage text not null,
    expires_at integer not null, primary key (account_id, request_id)
  )`);

  function move(change: Change, stage: Change["stage"]): Change {
    const { accountId, requestId } = change;
    database.update("phone_changes", { accountId, requestId }, { stage });
    return { ...change, stage };
  }

  /** An open change ends by itself: with its time, or once the account has another number. */
  function settle(change: Change, account: Account): Change {
    if (phoneChangeTerminal(change)) return change;
    if (change.oldPhone !== account.phone) return move(change, "superseded");
    return change.expiresAt <= now() ? move(change, "expired") : change;
  }

  function find(account: Account, id: string): Change | undefined {
    const change = database.find<Change>("phone_changes", { accountId: account.id, requestId: id });
    return change && settle(change, account);
  }

  const known = (account: Account, id: string) =>
    find(account, id) ?? refuse(404, "换绑请求尚未送达，可按原配置重试，或关闭后重新开始");

  const active = (account: Account) =>
    database
      .rows<Change>(
        `select * from phone_changes
         where account_id = ? and stage in ('verify_old', 'verify_new')`,
        account.id,
      )
      .map((change) => settle(change, account))
      .find((change) => !phoneChangeTerminal(change));

  function add(
    account: Account,
    token: string,
    given: Pick<Change, "requestId" | "newPhone" | "stage">,
  ) {
    database.insert("phone_changes", {
      accountId: account.id,
      requestId: given.requestId,
      session: accounts.sessionName(token),
      oldPhone: account.phone,
      newPhone: given.newPhone,
      stage: given.stage,
      expiresAt: now() + life,
    });
    return known(account, given.requestId);
  }

  const isOwnSession = ({ session }: Change, context: Context) =>
    session === accounts.sessionName(tokenOf(context));

  function tell(change: Change, { phone }: Account, context: Context): PhoneChangeState {
    const { accountId, requestId, oldPhone, newPhone, stage, expiresAt } = change;
    const last = codeRequests.last(requestId);
    const phase = last?.purpose === purposes.new ? "new" : "old";
    return {
      accountId,
      requestId,
      stage,
      sessionMatches: isOwnSession(change, context),
      oldPhoneMasked: maskedPhone(oldPhone),
      newPhoneMasked: newPhone && maskedPhone(newPhone),
      phoneMatchesCurrent: phone === newPhone,
      expiresAt,
      ...(last && {
        send: { phase, ...last.send },
        acknowledgedSendId: last.send.requestId,
        acknowledgedSendPhase: phase,
      }),
    };
  }

  get("mobile/phone-change", readNothing, (_, account, context): PhoneChangeOptions => {
    const change = active(account);
    return {
      accountId: account.id,
      available: true,
      canChangePhone: true,
      phoneMasked: maskedPhone(account.phone),
      ...(change && { activeRequest: tell(change, account, context) }),
    };
  });

  post("mobile/phone-change", readBegin, ({ requestId, phone }, account, context) => {
    const change = find(account, requestId);
    const isOther = change?.newPhone && change.newPhone !== phone;
    if (isOther) refuse(409, "新手机号与原换绑操作不一致，请核对后重试");
    if (change) return tell(change, account, context);
    if (phone === account.phone) refuse(400, "新手机号与当前手机号相同", "not_applied");
    if (accounts.byPhone(phone)) refuse(409, "该手机号已绑定其他账号", "not_applied");
    if (active(account)) refuse(409, "已有另一项换绑操作，请先核对或关闭", "not_applied");
    const begun = { requestId, newPhone: phone, stage: "verify_old" as const };
    return tell(add(account, tokenOf(context), begun), account, context);
  });

  get("mobile/phone-change/requests/:changeId", readId, ({ changeId }, account, context) =>
    tell(known(account, changeId), account, context),
  );

  const demandSession = (change: Change, context: Context) =>
    isOwnSession(change, context) || refuse(409, "原验证属于其他登录，请关闭原操作后重新验证");

  for (const phase of ["old", "new"] as const) {
    const path = `mobile/phone-change/requests/:changeId`;
    const stage = `verify_${phase}` as const;

    post(`${path}/send-${phase}`, readSend, ({ changeId, requestId }, account, context) => {
      const change = known(account, changeId);
      if (change.stage === stage) {
        demandSession(change, context);
        const number = phase === "old" ? change.oldPhone : change.newPhone;
        codeRequests.send(changeId, requestId, number, purposes[phase]);
      }
      return tell(change, account, context);
    });

    // What comes again after it was done, or too late, is told how the change stands.
    post(`${path}/verify-${phase}`, readCode, ({ changeId, code }, account, context) => {
      const change = known(account, changeId);
      if (change.stage !== stage) return tell(change, account, context);
      demandSession(change, context);
      if (phase === "old") {
        codes.accept(change.oldPhone, purposes.old, code);
        return tell(move(change, "verify_new"), account, context);
      }
      codes.accept(change.newPhone, purposes.new, code);
      return tell(...carryOut(change, account, tokenOf(context)), context);
    });
  }

  const carryOut = (change: Change, account: Account, token: string): [Change, Account] =>
    database.whole(() => {
      if (accounts.byPhone(change.newPhone)) return [move(change, "superseded"), account];
      accounts.setPhone(account.id, change.newPhone);
      accounts.closeSessions(account.id, token);
      return [move(change, "changed"), { ...account, phone: change.newPhone }];
    });

  /** A change that never arrived is closed as well, so that it can't begin later. */
  post(
    "mobile/phone-change/requests/:changeId/cancel",
    readId,
    ({ changeId }, account, context) => {
      const change = find(account, changeId);
      const closed = { requestId: changeId, newPhone: "", stage: "cancelled" as const };
      if (!change) return tell(add(account, tokenOf(context), closed), account, context);
      const isOver = phoneChangeTerminal(change);
      return tell(isOver ? change : move(change, "cancelled"), account, context);
    },
  );
}
