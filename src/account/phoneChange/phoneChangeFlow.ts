import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createPendingRequest } from "@/core/flow/pendingRequest";
import { RequestError, request } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { digits, phoneDigits } from "../digits";
import { createVerifiedSteps } from "../verifiedSteps";
import { storedPhoneReceipt } from "./phoneChangeReceipts";
import {
  type PhoneChangeOptions,
  type PhoneChangeReceipt,
  type PhoneChangeState,
  type PhonePhase,
  phoneChangeForward,
  phoneChangeOptions,
  phoneChangeState,
  phoneChangeTerminal,
  phoneNumber,
} from "./phoneChangeRecords";

interface PhoneChangeFlowState {
  options?: PhoneChangeOptions;
  /** The change underway; it is stored before it is sent. */
  receipt?: PhoneChangeReceipt;
  /** The newest known state of that change, or of the one that has just ended. */
  change?: PhoneChangeState;
  phone: string;
  code: string;
  /** Only a test environment tells its codes. */
  testCode?: string;
  notice: string;
  /** The stored receipt was read: only then is it known that no change is underway. */
  isReady: boolean;
  /** The first reading has ended, well or not. */
  isLoaded: boolean;
}

export type PhoneChangeFlow = ReturnType<typeof createPhoneChangeFlow>;

const noCode = { code: "", testCode: undefined, notice: "" };

/**
 * Moves an account to another number by one journaled request, with a code to the old number and then
 * one to the new. After a lost answer or a restart nothing is begun or sent by itself.
 */
export function createPhoneChangeFlow(accountId: string, onChanged: () => Promise<unknown>) {
  const store = createStore<PhoneChangeFlowState>(() => ({
    ...noCode,
    phone: "",
    isReady: false,
    isLoaded: false,
  }));
  const steps = createVerifiedSteps("原换绑结果待核对，请保留原操作");
  const { getState, setState } = store;
  const { run } = steps;
  let reported = "";

  const call = (path = "", body?: object) => request(`mobile/phone-change${path}`, body, 30_000);
  const pathOf = ({ requestId }: PhoneChangeReceipt) => `/requests/${requestId}`;

  const pending = createPendingRequest(
    storedPhoneReceipt(accountId),
    { other: "已有换绑待核对，请先查看原操作", changed: "换绑记录已更新，请重新进入核对" },
    (receipt) => setState({ receipt }),
  );

  /** Takes a state that the service gave, unless it is late or steps back. */
  async function accept(value: unknown, receipt: PhoneChangeReceipt) {
    const next = phoneChangeState(value, accountId, receipt);
    const { receipt: held, change } = getState();
    if (!steps.isOpen() || held?.requestId !== receipt.requestId) return;
    const isForward = phoneChangeForward(change, next);
    if (isForward) {
      const isNewStage = next.stage !== change?.stage;
      setState({ change: next, ...(isNewStage && noCode) });
      if (phoneChangeTerminal(next)) return conclude(next, receipt);
    }
    const { send } = receipt;
    if (!send) return;
    const isPast = isForward && send.phase === "old" && next.stage === "verify_new";
    const isShown = isForward && next.send?.requestId === send.requestId;
    if (isPast || isShown || isAcknowledged(value, send)) {
      // The service knows of this code now.
      await pending.note(receipt, (stored) =>
        stored.send?.requestId === send.requestId ? { ...stored, send: undefined } : stored,
      );
    }
  }

  async function conclude({ stage, requestId }: PhoneChangeState, receipt: PhoneChangeReceipt) {
    await pending.finish(receipt);
    if (stage !== "changed" || reported === requestId) return;
    reported = requestId;
    try {
      await onChanged();
    } catch {
      throw new Error("换绑已完成，账号资料刷新暂未成功，可返回时重试。");
    }
  }

  async function readOptions() {
    const options = phoneChangeOptions((await call()).value, accountId);
    setState({ options });
    const { activeRequest } = options;
    const { receipt, change } = getState();
    if (!steps.isOpen() || receipt || change || !activeRequest) return;
    // A change that another phone began is followed here as well, once its number is given again.
    const { requestId } = activeRequest;
    const adopted = await pending.adopt({ accountId, requestId });
    setState({ ...noCode, phone: "" });
    await accept(activeRequest, adopted);
  }

  async function query() {
    const { receipt } = getState();
    if (receipt) await accept((await call(pathOf(receipt))).value, receipt);
  }

  async function restore() {
    const notice = await pending.restore();
    setState(({ receipt }) => ({ isReady: true, phone: receipt?.phone ?? "", notice }));
    const outcomes = await Promise.allSettled([readOptions(), query()]);
    const failures = outcomes.flatMap((outcome) =>
      outcome.status === "rejected" ? [errorText(outcome.reason, "原换绑待核对")] : [],
    );
    demand(failures.length === 0, [...new Set(failures)].join("；"));
  }

  const readAgain = () => (getState().isReady ? readOptions() : restore());
  const reload = () => run(readAgain);

  async function open() {
    steps.open(() => (getState().receipt ? query() : readAgain()));
    await run(restore);
    setState({ isLoaded: true });
  }

  /** Begins the change; also sends the same request again, or tells its number anew. */
  const begin = () =>
    run(async () => {
      const { phone: typed, receipt: held, isReady } = getState();
      demand(isReady && phoneNumber(typed), "请输入有效的新手机号");
      const receipt = held ?? { accountId, requestId: randomUuid(), phone: typed };
      const { requestId, phone = typed } = receipt;
      const { value } = await pending.send(receipt, () => call("", { requestId, phone }));
      phoneChangeState(value, accountId, { requestId, phone });
      const named = receipt.phone
        ? receipt
        : await pending.note(receipt, (stored) => ({ ...stored, phone }));
      await accept(value, named);
    });

  const sendCode = (phase: PhonePhase) =>
    run(async () => {
      const { receipt: held } = getState();
      demand(held?.phone && !held.closing, "请先核对原目标手机号");
      if (held.send && held.send.phase !== phase) {
        await query();
        throw new Error("原短信请求待核对，请核对后再继续");
      }
      const send = held.send ?? { requestId: randomUuid(), phase };
      const receipt = await pending.note(held, (stored) => ({ send, ...stored }));
      const target = phase === "new" && { phone: receipt.phone };
      const body = { requestId: send.requestId, ...target };
      const { value, environment } = await call(`${pathOf(receipt)}/send-${phase}`, body);
      await accept(value, receipt);
      const { change } = getState();
      const isShown =
        change?.stage === `verify_${phase}` && change.send?.requestId === send.requestId;
      if (!isShown) return;
      const { message, devCode } = readExtras(value);
      const usual =
        change.send?.delivery === "accepted"
          ? "验证码请求已受理，请查看短信。"
          : "短信发送结果待核对，收到后可继续验证。";
      const testCode = environment === "isolated-fixture" ? devCode : undefined;
      setState({ notice: message || usual, testCode });
    });

  const verify = (phase: PhonePhase) =>
    run(async () => {
      const { receipt, code } = getState();
      demand(receipt?.phone && !receipt.closing, "请先核对原换绑配置");
      demand(/^\d{6}$/.test(code), "请输入6位验证码");
      const body = { code, ...(phase === "new" && { phone: receipt.phone }) };
      try {
        await accept((await call(`${pathOf(receipt)}/verify-${phase}`, body)).value, receipt);
      } catch (error) {
        // After a refusal the service knows how many attempts are left.
        if (error instanceof RequestError && error.status !== 401) await query().catch(() => {});
        throw error;
      }
    });

  /** Gives the change up, unless the service has carried it out already. */
  const closeChange = () =>
    run(async () => {
      const { receipt } = getState();
      if (!receipt) return;
      const closing = await pending.note(receipt, (stored) => ({ ...stored, closing: true }));
      await accept((await call(`${pathOf(closing)}/cancel`, {})).value, closing);
    });

  function again() {
    setState({ ...noCode, phone: "", change: undefined });
    return reload();
  }

  return {
    store,
    steps,
    open,
    close: steps.close,
    reload,
    begin,
    sendCode,
    verify,
    closeChange,
    query: () => run(query),
    again,
    /** Leaves the result behind; true once the rest of the app knows of it. */
    backToProfile: async () => (await run(onChanged)) && steps.isOpen(),
    setPhone: (text: string) => setState({ phone: phoneDigits(text) }),
    setCode: (text: string) => setState({ code: digits(text, 6) }),
  };
}

/** The service may know of a code that its state doesn't show. */
const isAcknowledged = (
  value: unknown,
  { requestId, phase }: { requestId: string; phase: string },
) =>
  v.is(
    v.object({
      acknowledgedSendId: v.literal(requestId),
      acknowledgedSendPhase: v.literal(phase),
    }),
    value,
  );

const extras = v.object({
  message: v.fallback(v.optional(v.string()), undefined),
  devCode: v.fallback(v.optional(v.pipe(v.string(), v.regex(/^\d{6}$/))), undefined),
});
const readExtras = (value: unknown) => v.parse(extras, value);
