import type { Context } from "hono";
import * as v from "valibot";
import {
  type ErasureOptions,
  type ErasureState,
  erasurePending,
} from "@/account/erasure/erasureRecords";
import { maskedPhone } from "@/account/phoneChange/phoneChangeRecords";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { reader, sha256 } from "@/core/records";
import type { Database } from "../../database";
import type { Library } from "../../library/library";
import type { MediaStore } from "../../mediaStore";
import { type Operations, tokenOf } from "../../operations";
import { refuse } from "../../refusal";
import type { Teams } from "../../teams/teams";
import type { Account, Accounts } from "../accounts";
import type { CodeRequests } from "../codeRequests";
import type { Codes } from "../codes";
import type { Avatars } from "../profilePictures";
import { createAccountEnd } from "./accountEnd";
import { createErasurePlans } from "./erasurePlans";
import { createErasures, type Erasure, secretHash } from "./erasures";

interface Parts {
  database: Database;
  accounts: Accounts;
  codes: Codes;
  codeRequests: CodeRequests;
  avatars: Avatars;
  library: Library;
  media: MediaStore;
  teams: Teams;
  now(): number;
}

const verificationLife = 10 * 60_000;
const purpose = "注销账号";
const unknown = "注销申请不存在，请重新核对";

const requestId = v.pipe(v.custom<string>(cacheUuid), v.toLowerCase());
const reviewed = { snapshot: sha256, policyVersion: v.string() };
const readNothing = () => undefined;
const readId = reader(v.object({ erasureId: requestId }), "注销请求编号无效");
const readBegin = reader(v.object({ requestId, ...reviewed }), "注销请求无法读取，请重新核对");
const readSend = reader(v.object({ erasureId: requestId, requestId }), "短信请求编号无效");
const readCode = reader(
  v.object({ erasureId: requestId, code: v.pipe(v.string(), v.regex(/^\d{6}$/)) }),
  "请输入6位验证码",
);
const readConsent = reader(
  v.object({ erasureId: requestId, ...reviewed, consent: v.literal(true) }),
  "请先核对并同意账号注销后果",
);

const secretOf = ({ req }: Context) => req.header("X-Tarvo-Erasure-Receipt") ?? "";

/** Erases accounts: after a review, a code to the owner's number and a last consent. */
export function addErasure({ get, post, openGet }: Operations, parts: Parts) {
  const { database, accounts, codes, codeRequests, now } = parts;
  const planFor = createErasurePlans(parts);
  const erasures = createErasures(database, planFor, now);
  const accountEnd = createAccountEnd(parts);

  /** Whoever shows a receipt finds only the request that it belongs to. */
  function find(account: Account, id: string, context: Context): Erasure | undefined {
    const erasure = erasures.find(account, id);
    const secret = secretOf(context);
    return erasure && secret && erasure.secretHash !== secretHash(secret)
      ? refuse(404, unknown)
      : erasure;
  }
  const known = (account: Account, id: string, context: Context) =>
    find(account, id, context) ?? refuse(404, unknown);

  function add(
    account: Account,
    context: Context,
    given: Pick<Erasure, "requestId" | "snapshot" | "stage">,
  ): Erasure {
    const secret = secretOf(context) || refuse(400, "注销请求缺少回执凭据");
    const session = accounts.sessionName(tokenOf(context));
    erasures.add({ ...given, accountId: account.id, secretHash: secretHash(secret), session });
    return known(account, given.requestId, context);
  }

  const isOwnSession = ({ session }: Erasure, context: Context) =>
    session === accounts.sessionName(tokenOf(context));

  const demandSession = (erasure: Erasure, context: Context) =>
    isOwnSession(erasure, context) || refuse(409, "这次验证来自另一个登录，请关闭原申请后重新核对");

  function tell(erasure: Erasure, account: Account, context: Context): ErasureState {
    const { accountId, requestId, stage, expiresAt, verifiedUntil } = erasure;
    const state = { accountId, requestId, stage, expiresAt, verifiedUntil };
    const sessionMatches = isOwnSession(erasure, context);
    const last = codeRequests.last(requestId)?.send;
    const acknowledged = last && { acknowledgedSendId: last.requestId };
    if (!erasurePending(stage)) return { ...state, sessionMatches, ...acknowledged };
    const codeExpiresAt = Math.min(last?.codeExpiresAt ?? 0, expiresAt);
    return {
      ...state,
      sessionMatches,
      phoneMasked: maskedPhone(account.phone),
      plan: planFor(account),
      ...(last && { send: { ...last, codeExpiresAt } }),
      ...acknowledged,
    };
  }

  get("mobile/account-erasure", readNothing, (_, account, context): ErasureOptions => {
    const erasure = erasures.active(account);
    return {
      accountId: account.id,
      available: true,
      canVerifyPhone: true,
      phoneMasked: maskedPhone(account.phone),
      plan: planFor(account),
      ...(erasure && { activeRequest: tell(erasure, account, context) }),
    };
  });

  post("mobile/account-erasure", readBegin, ({ requestId, ...agreed }, account, context) => {
    const erasure = find(account, requestId, context);
    if (erasure) return tell(erasure, account, context);
    if (erasures.active(account)) refuse(409, "已有另一项注销申请，请先核对或关闭", "not_applied");
    const { snapshot, policyVersion, eligible } = planFor(account);
    const isCurrent = snapshot === agreed.snapshot && policyVersion === agreed.policyVersion;
    if (isCurrent && !eligible) refuse(409, "请先处理账号中未完成的业务", "not_applied");
    const stage = isCurrent ? "verify_phone" : "superseded";
    const begun = add(account, context, { requestId, snapshot: agreed.snapshot, stage });
    return tell(begun, account, context);
  });

  const path = "mobile/account-erasure/requests/:erasureId";

  get(path, readId, ({ erasureId }, account, context) =>
    tell(known(account, erasureId, context), account, context),
  );

  // What comes again after it was done, or too late, is told how the request stands.
  post(`${path}/send-code`, readSend, ({ erasureId, requestId }, account, context) => {
    const erasure = known(account, erasureId, context);
    if (erasure.stage === "verify_phone") {
      demandSession(erasure, context);
      codeRequests.send(erasureId, requestId, account.phone, purpose);
    }
    return tell(erasure, account, context);
  });

  post(`${path}/verify-code`, readCode, ({ erasureId, code }, account, context) => {
    const erasure = known(account, erasureId, context);
    if (erasure.stage !== "verify_phone") return tell(erasure, account, context);
    demandSession(erasure, context);
    codes.accept(account.phone, purpose, code);
    const verifiedUntil = Math.min(now() + verificationLife, erasure.expiresAt);
    const verified = erasures.change(erasure, { stage: "confirm", verifiedUntil });
    return tell(verified, account, context);
  });

  post(`${path}/confirm`, readConsent, ({ erasureId, ...agreed }, account, context) => {
    const erasure = known(account, erasureId, context);
    if (erasure.stage !== "confirm") return erasures.resultOf(erasure);
    demandSession(erasure, context);
    if (agreed.snapshot !== erasure.snapshot) refuse(409, "注销范围已变化，请重新核对");
    if (erasure.verifiedUntil <= now()) refuse(409, "本人验证已过期，请关闭这次申请后重新核对");
    const submitted = database.whole(() => {
      accountEnd.end(account.id);
      return erasures.change(erasure, { stage: "submitted", startedAt: now() });
    });
    parts.library.finishDeleting();
    accountEnd.removeWorks();
    return erasures.resultOf(submitted);
  });

  /** With its secret, a request that never arrived is closed as well, so that it can't begin later. */
  post(`${path}/cancel`, readId, ({ erasureId: requestId }, account, context) => {
    const erasure = find(account, requestId, context);
    if (!erasure && !secretOf(context)) refuse(404, unknown);
    if (!erasure) {
      const closed = add(account, context, { requestId, snapshot: "", stage: "cancelled" });
      return tell(closed, account, context);
    }
    const isOpen = erasurePending(erasure.stage);
    const closed = isOpen ? erasures.change(erasure, { stage: "cancelled" }) : erasure;
    return tell(closed, account, context);
  });

  openGet("mobile/account-erasure/receipts/:erasureId", readId, ({ erasureId }, context) =>
    erasures.resultOf(
      erasures.bySecret(erasureId, secretOf(context)) ?? refuse(404, "未找到该注销回执"),
    ),
  );
}
