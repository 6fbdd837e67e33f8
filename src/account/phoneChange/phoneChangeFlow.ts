import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { RequestError, requestForAccount } from "@/core/net/accountClient";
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

interface PhoneChangeFlowState extends OperationState<PhoneChangeReceipt, PhoneChangeState> {
  options?: PhoneChangeOptions;
  phone: string;
  code: string;
  /** Only a test environment tells its codes. */
  testCode?: string;
  notice: string;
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

  const call = (path = "", body?: object) =>
    requestForAccount(accountId, `mobile/phone-change${path}`, body, 30_000);

  /** Asks about a change, or goes on with it. */
  async function callFor(receipt: PhoneChangeReceipt, path = "", body?: object) {
    const { value } = await call(`/requests/${receipt.requestId}${path}`, body);
    return phoneChangeState(value, accountId, receipt);
  }

  const change = createJournaledOperation(store, {
    record: storedPhoneReceipt(accountId),
    words: { other: "已有换绑待核对，请先查看原操作", changed: "换绑记录已更新，请重新进入核对" },
    query: callFor,
    isNewer: phoneChangeForward,
    isOver: phoneChangeTerminal,
    show: ({ stage }, known) => stage !== known?.stage && setState(noCode),
    onAnswer: (state, receipt) =>
      phoneChangeTerminal(state) ? report(state) : forgetSend(state, receipt),
    isOpen: steps.isOpen,
  });

  async function report({ stage }: PhoneChangeState) {
    if (stage !== "changed") return;
    await onChanged().catch(() => {
      throw new Error("换绑已完成，账号资料刷新暂未成功，可返回时重试。");
    });
  }

  /** A code that the service knows of needn't be asked for again. */
  async function forgetSend(state: PhoneChangeState, receipt: PhoneChangeReceipt) {
    const { send } = receipt;
    if (!send || !knowsSend(state, send)) return;
    await change.note(receipt, (stored) =>
      stored.send?.requestId === send.requestId ? { ...stored, send: undefined } : stored,
    );
  }

  async function readOptions() {
    const options = phoneChangeOptions((await call()).value, accountId);
    setState({ options });
    const { activeRequest } = options;
    const { pending, outcome } = getState();
    if (!steps.isOpen() || pending || outcome || !activeRequest) return;
    // A change that another phone began is followed here as well, once its number is given again.
    setState({ phone: "" });
    await change.adopt({ accountId, requestId: activeRequest.requestId }, activeRequest);
  }

  async function restore() {
    const notice = await change.restore();
    setState(({ pending }) => ({ phone: pending?.phone ?? "", notice }));
    const outcomes = await Promise.allSettled([readOptions(), change.ask()]);
    const failures = outcomes.flatMap((outcome) =>
      outcome.status === "rejected" ? [errorText(outcome.reason, "原换绑待核对")] : [],
    );
    demand(failures.length === 0, [...new Set(failures)].join("；"));
  }

  const readAgain = () => (getState().isReady ? readOptions() : restore());
  const reload = () => run(readAgain);

  async function open() {
    steps.open(() => (getState().pending ? change.ask() : readAgain()));
    await run(restore);
    setState({ isLoaded: true });
  }

  /** Begins the change; also sends the same request again, or tells its number anew. */
  const begin = () =>
    run(async () => {
      const { phone: typed, pending, isReady } = getState();
      demand(isReady && phoneNumber(typed), "请输入有效的新手机号");
      const receipt = pending ?? { accountId, requestId: randomUuid(), phone: typed };
      const { requestId, phone = typed } = receipt;
      await change.send(receipt, async () => {
        const { value } = await call("", { requestId, phone });
        return phoneChangeState(value, accountId, { requestId, phone });
      });
      const { pending: begun } = getState();
      if (begun && !begun.phone) await change.note(begun, (stored) => ({ ...stored, phone }));
    });

  const sendCode = (phase: PhonePhase) =>
    run(async () => {
      const { pending } = getState();
      demand(pending?.phone && !pending.closing, "请先核对原目标手机号");
      if (pending.send && pending.send.phase !== phase) {
        await change.ask();
        throw new Error("原短信请求待核对，请核对后再继续");
      }
      const send = pending.send ?? { requestId: randomUuid(), phase };
      const receipt = await change.note(pending, (stored) => ({ send, ...stored }));
      const target = phase === "new" && { phone: receipt.phone };
      const body = { requestId: send.requestId, ...target };
      const path = `/requests/${receipt.requestId}/send-${phase}`;
      const { value, environment } = await call(path, body);
      await change.accept(phoneChangeState(value, accountId, receipt), receipt);
      const { outcome } = getState();
      const isShown =
        outcome?.stage === `verify_${phase}` && outcome.send?.requestId === send.requestId;
      if (!isShown) return;
      const { message, devCode } = readExtras(value);
      const usual =
        outcome.send?.delivery === "accepted"
          ? "验证码请求已受理，请查看短信。"
          : "短信发送结果待核对，收到后可继续验证。";
      const testCode = environment === "isolated-fixture" ? devCode : undefined;
      setState({ notice: message || usual, testCode });
    });

  const verify = (phase: PhonePhase) =>
    run(async () => {
      const { pending, code } = getState();
      demand(pending?.phone && !pending.closing, "请先核对原换绑配置");
      demand(/^\d{6}$/.test(code), "请输入6位验证码");
      const body = { code, ...(phase === "new" && { phone: pending.phone }) };
      try {
        await change.tell((receipt) => callFor(receipt, `/verify-${phase}`, body));
      } catch (error) {
        // After a refusal the service knows how many attempts are left.
        if (error instanceof RequestError && error.status !== 401)
          await change.ask().catch(() => {});
        throw error;
      }
    });

  /** Gives the change up, unless the service has carried it out already. */
  const closeChange = () =>
    run(() =>
      change.tell(
        (receipt) => callFor(receipt, "/cancel", {}),
        (stored) => ({ ...stored, closing: true }),
      ),
    );

  function again() {
    setState({ ...noCode, phone: "", outcome: undefined });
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
    query: () => run(change.ask),
    again,
    /** Leaves the result behind; true once the rest of the app knows of it. */
    backToProfile: async () => (await run(onChanged)) && steps.isOpen(),
    setPhone: (text: string) => setState({ phone: phoneDigits(text) }),
    setCode: (text: string) => setState({ code: digits(text, 6) }),
  };
}

/** The service may know of a code that its state doesn't show. */
const knowsSend = (
  state: PhoneChangeState,
  { requestId, phase }: { requestId: string; phase: PhonePhase },
) =>
  (phase === "old" && state.stage === "verify_new") ||
  state.send?.requestId === requestId ||
  (state.acknowledgedSendId === requestId && state.acknowledgedSendPhase === phase);

const extras = v.object({
  message: v.fallback(v.optional(v.string()), undefined),
  devCode: v.fallback(v.optional(v.pipe(v.string(), v.regex(/^\d{6}$/))), undefined),
});
const readExtras = (value: unknown) => v.parse(extras, value);
