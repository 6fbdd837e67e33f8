import * as v from "valibot";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { demand, type RecordOf, reader, wholeNumber } from "@/core/records";

const requestId = v.custom<string>(cacheUuid);
const time = wholeNumber(1);
const phone = v.pipe(v.string(), v.regex(/^1[3-9]\d{9}$/));
const mask = v.pipe(v.string(), v.regex(/^1\d{2}\*{4}\d{4}$/));
const maskOrNone = v.union([v.literal(""), mask]);
const phase = v.picklist(["old", "new"]);

/** Which of the two numbers a code goes to. */
export type PhonePhase = v.InferOutput<typeof phase>;

export const phoneNumber = (value: unknown): value is string => v.is(phone, value);

export const maskedPhone = (number: string) => `${number.slice(0, 3)}****${number.slice(-4)}`;

const notOwnState = "原换绑状态不属于当前账号或配置";
const readState = reader(
  v.object({
    accountId: v.string(),
    requestId,
    stage: v.picklist([
      "verify_old",
      "verify_new",
      "changed",
      "cancelled",
      "expired",
      "superseded",
    ]),
    /** The change was begun under the sign-in that asks. */
    sessionMatches: v.boolean(),
    oldPhoneMasked: maskOrNone,
    newPhoneMasked: maskOrNone,
    /** The account's present number is the new one. */
    phoneMatchesCurrent: v.boolean(),
    expiresAt: time,
    /** A code that the service has heard of. */
    acknowledgedSendId: v.optional(v.unknown()),
    acknowledgedSendPhase: v.optional(v.unknown()),
  }),
  notOwnState,
);

const readSend = reader(
  v.object({
    phase,
    requestId,
    delivery: v.picklist(["sending", "accepted", "unknown"]),
    retryAt: time,
    codeExpiresAt: time,
    attemptsLeft: wholeNumber(0, 5),
  }),
  "短信受理状态无法核验",
);

export type PhoneSendState = RecordOf<typeof readSend>;

/** How one change of the number stands at the service. */
export interface PhoneChangeState extends RecordOf<typeof readState> {
  /** The last code that was sent for it. */
  send?: PhoneSendState;
}

export const phoneChangeTerminal = ({ stage }: Pick<PhoneChangeState, "stage">) =>
  stage !== "verify_old" && stage !== "verify_new";

export function phoneChangeState(
  value: unknown,
  accountId: string,
  receipt?: Pick<PhoneChangeReceipt, "requestId" | "phone">,
): PhoneChangeState {
  const state = readState(value);
  const { oldPhoneMasked, newPhoneMasked } = state;
  const isNamed = phoneChangeTerminal(state) || (oldPhoneMasked !== "" && newPhoneMasked !== "");
  const isOfReceipt = !receipt || state.requestId === receipt.requestId;
  const target = receipt?.phone;
  const isTarget = !target || newPhoneMasked === "" || newPhoneMasked === maskedPhone(target);
  const isOwn = state.accountId === accountId;
  demand(isOwn && isNamed && isOfReceipt && isTarget, notOwnState);
  if (!v.is(v.looseObject({ send: v.unknown() }), value)) return state;
  return { ...state, send: readSend(value.send) };
}

const badOptions = "账号手机号状态无法核验";
const readOptions = reader(
  v.object({
    accountId: v.string(),
    /** Codes can be sent at the moment. */
    available: v.boolean(),
    /** A number is bound that can be changed. */
    canChangePhone: v.boolean(),
    phoneMasked: maskOrNone,
    activeRequest: v.optional(v.unknown()),
  }),
  badOptions,
);

export interface PhoneChangeOptions extends Omit<RecordOf<typeof readOptions>, "activeRequest"> {
  activeRequest?: PhoneChangeState;
}

export function phoneChangeOptions(value: unknown, accountId: string): PhoneChangeOptions {
  const { activeRequest, ...options } = readOptions(value);
  const isComplete = !options.canChangePhone || options.phoneMasked !== "";
  demand(options.accountId === accountId && isComplete, badOptions);
  if (activeRequest === undefined) return options;
  return { ...options, activeRequest: phoneChangeState(activeRequest, accountId) };
}

const badReceipt = "原换绑回执无法核验，已暂停新请求";
const readReceipt = reader(
  v.object({
    accountId: v.string(),
    requestId,
    /** The new number. It is missing while the change was begun on another phone. */
    phone: v.optional(phone),
    /** A code that was asked for; the service has not said yet that it knows. */
    send: v.optional(v.object({ requestId, phase })),
    /** The user asked to close the change. */
    closing: v.optional(v.literal(true)),
  }),
  badReceipt,
);

/** What the phone keeps of the one change underway. */
export type PhoneChangeReceipt = RecordOf<typeof readReceipt>;

export function phoneChangeReceipt(value: unknown, accountId: string): PhoneChangeReceipt {
  const receipt = readReceipt(value);
  demand(receipt.accountId === accountId, badReceipt);
  return receipt;
}

/** Whether a state just read may take the place of the one held. */
export function phoneChangeForward(
  held: PhoneChangeState | undefined,
  next: PhoneChangeState,
): boolean {
  if (held?.requestId !== next.requestId) return true;
  if (held.stage !== next.stage) return !phoneChangeTerminal(held) && next.stage !== "verify_old";
  if (!held.send) return true;
  if (!next.send) return false;
  if (next.send.phase !== held.send.phase) return true;
  if (next.send.retryAt < held.send.retryAt) return false;
  if (next.send.requestId !== held.send.requestId) return true;
  const isUnsent = next.send.delivery === "sending" && held.send.delivery !== "sending";
  return !isUnsent && next.send.attemptsLeft <= held.send.attemptsLeft;
}
