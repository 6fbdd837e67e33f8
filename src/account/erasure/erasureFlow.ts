import { createStore } from "zustand/vanilla";
import { cameToNothing, request } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { digits } from "../digits";
import { createVerifiedSteps, isRefusal } from "../verifiedSteps";
import { clearErasedAccountLocalData } from "./erasedAccounts";
import { createErasureClient } from "./erasureClient";
import { erasureReceiptStore, prepareErasureReceipt, readErasureReceipt } from "./erasureReceipts";
import {
  type ErasureOptions,
  type ErasureReceipt,
  type ErasureResult,
  type ErasureState,
  erasureCanForget,
  erasureOptions,
  erasurePending,
  erasureResultForward,
  erasureState,
  erasureStateForward,
} from "./erasureRecords";
import { accountErasureTransport } from "./erasureTransport";

interface ErasureFlowState {
  options?: ErasureOptions;
  receipt?: ErasureReceipt;
  /** The newest known state of the receipt's request. */
  request?: ErasureState;
  result?: ErasureResult;
  /** The first reading has ended, well or not. */
  isLoaded: boolean;
  /** The service has never heard of the receipt's request. */
  isUnknown: boolean;
  /** The final consent was sent; until the request is read again, it can't be sent once more. */
  isConfirmSent: boolean;
  needsLogin: boolean;
  notice: string;
  code: string;
  consent: boolean;
}

interface Callbacks {
  /** The account is gone: the phone clears up all that it keeps of it. */
  onSubmitted(): Promise<unknown>;
  onDone(): unknown;
}

export type ErasureFlow = ReturnType<typeof createErasureFlow>;

const client = createErasureClient(erasureReceiptStore, accountErasureTransport);

/**
 * Leads through the erasure of an account. What is true stands in the phone's receipt and at the
 * service; both are read again at every opening.
 */
export function createErasureFlow(accountId: string, { onSubmitted, onDone }: Callbacks) {
  const store = createStore<ErasureFlowState>(() => ({
    isLoaded: false,
    isUnknown: false,
    isConfirmSent: false,
    needsLogin: false,
    notice: "",
    code: "",
    consent: false,
  }));
  const steps = createVerifiedSteps("原注销结果待核对，请保留本机回执");
  const { getState, setState } = store;
  /** The request after whose end this phone was cleared up. */
  let clearedUp = "";

  async function refreshSaved(): Promise<ErasureReceipt> {
    const receipt = await readErasureReceipt();
    demand(receipt?.accountId === accountId, "原注销回执已变化，请重新核对");
    setState({ receipt });
    return receipt;
  }

  async function loadOptions(): Promise<ErasureOptions> {
    const { value } = await accountErasureTransport("options");
    const options = erasureOptions(value, accountId);
    setState({ options, needsLogin: false });
    return options;
  }

  const isCurrent = ({ requestId }: { requestId: string }) =>
    steps.isOpen() && requestId === getState().receipt?.requestId;

  async function acceptState(next: ErasureState) {
    const { request: held } = getState();
    if (!isCurrent(next) || !erasureStateForward(held, next)) return;
    const isNewStage = next.stage !== held?.stage;
    const fresh = isNewStage && { code: "", consent: false, notice: "" };
    setState({ request: next, isUnknown: false, ...fresh });
    const receipt = await refreshSaved();
    if (!erasurePending(next.stage)) await acceptResult(await client.result(receipt));
  }

  async function acceptResult(next: ErasureResult) {
    if (!isCurrent(next) || !erasureResultForward(getState().result, next)) return;
    setState({ result: next, isUnknown: false, ...(finalResult(next) && { notice: "" }) });
    await refreshSaved();
    if (next.stage !== "submitted" || clearedUp === next.requestId) return;
    await onSubmitted();
    clearedUp = next.requestId;
  }

  /** The phone may hold the receipt of another account, whose request has to be over. */
  async function ownReceipt(): Promise<ErasureReceipt | undefined> {
    const receipt = await readErasureReceipt();
    if (!receipt || receipt.accountId === accountId) return receipt ?? undefined;
    const result = await ifKnown(client.result(receipt));
    const isOpen = result !== undefined && erasurePending(result.stage);
    setState({ needsLogin: isOpen });
    demand(!isOpen, "本机原注销回执属于另一账号，请先核对原结果");
  }

  /** The phone holds one receipt: that of an earlier account goes, with all else that is left of it. */
  async function makeWay() {
    if (await ownReceipt()) return;
    const earlier = await readErasureReceipt();
    if (!earlier) return;
    if (earlier.action === "submitted") await clearErasedAccountLocalData(earlier.accountId);
    await erasureReceiptStore.discard(earlier);
  }

  /** Asks how the request stands: by the receipt alone at first, since its session may be gone. */
  async function query() {
    const receipt = await ownReceipt();
    setState({ receipt });
    if (!receipt) return finalResult(getState().result) ?? loadOptions();
    const result = await ifKnown(client.result(receipt));
    setState({ isUnknown: !result });
    if (result) await acceptResult(result);
    if (finalResult(result)) return;
    const request = await ifKnown(client.request(receipt));
    // It is there, but not for whoever is signed in.
    if (!request && result) return setState({ needsLogin: true });
    if (!request) return loadOptions();
    await acceptState(request);
    setState({ needsLogin: false, isConfirmSent: false });
  }

  async function withLogin(step: () => Promise<unknown>) {
    try {
      await step();
    } catch (error) {
      if (!isRefusal(error, 401)) throw error;
      if (!(await isOver())) {
        setState({ needsLogin: true });
        throw error;
      }
    }
  }
  const run = (step: () => Promise<unknown>) => steps.run(() => withLogin(step));

  /** A session also ends with its account, which a lost answer may have hidden. */
  async function isOver(): Promise<boolean> {
    const { receipt } = getState();
    const result = receipt && (await client.result(receipt).catch(() => undefined));
    if (!result || !finalResult(result)) return false;
    await acceptResult(result);
    return true;
  }

  async function open() {
    steps.open(() => withLogin(query));
    await run(query);
    setState({ isLoaded: true });
  }

  const begin = () =>
    run(async () => {
      const { receipt: held } = getState();
      demand(!held || held.action === "review", "原确认或关闭结果待核对，请先查询原结果");
      const receipt = held ?? (await prepare());
      // The page stays as it is until the service has answered.
      const next = await client.register(receipt).catch((error) => {
        setState({ receipt: cameToNothing(error) ? undefined : receipt });
        throw error;
      });
      setState({ receipt });
      await acceptState(next);
    });

  async function prepare(): Promise<ErasureReceipt> {
    const { available, canVerifyPhone, plan, activeRequest } = await loadOptions();
    const isFree = available && canVerifyPhone && plan.eligible && !activeRequest;
    demand(isFree, "请先处理账号中未完成的业务或原注销申请");
    await makeWay();
    return prepareErasureReceipt(accountId, plan);
  }

  const sendCode = () =>
    run(async () => {
      const receipt = await refreshSaved();
      const id = receipt.sendRequestId ?? randomUuid();
      try {
        const { state, message } = await client.send(receipt, id);
        await acceptState(state);
        const isShown = getState().request?.send?.requestId === id;
        if (isShown) setState({ notice: message || "验证码请求已受理，请查看短信。" });
      } finally {
        await refreshSaved();
      }
    });

  const verify = () =>
    run(async () => {
      await acceptState(await client.verify(await refreshSaved(), getState().code));
      setState({ code: "" });
    });

  const confirm = () =>
    run(async () => {
      const receipt = await refreshSaved();
      try {
        await acceptResult(await client.confirm(receipt, getState().consent));
      } finally {
        setState({ isConfirmSent: true, consent: false });
        await refreshSaved();
      }
    });

  const cancel = () =>
    run(async () => {
      await client.cancel(await refreshSaved());
      await query();
    });

  /** Closes a request that was begun on another phone. */
  const cancelElsewhere = () =>
    run(async () => {
      const id = getState().options?.activeRequest?.requestId;
      const reply = await request(`mobile/account-erasure/requests/${id}/cancel`, {});
      const { stage } = erasureState(reply.value, accountId);
      demand(!erasurePending(stage), "原申请关闭结果尚未确认");
      await loadOptions();
    });

  const finish = () =>
    run(async () => {
      const { receipt, result } = getState();
      demand(result && erasureCanForget(result), "处理结果尚未结束，请保留原回执");
      const isClear = result.stage !== "submitted" || clearedUp === result.requestId;
      demand(isClear, "本机账号清理尚未确认，请先重试原结果查询");
      // Without a receipt an earlier try got as far as removing it.
      if (receipt) await client.forget(receipt, result);
      await onDone();
    });

  return {
    store,
    steps,
    open,
    close: steps.close,
    query: () => run(query),
    begin,
    sendCode,
    verify,
    confirm,
    cancel,
    cancelElsewhere,
    finish,
    setCode: (text: string) => setState({ code: digits(text, 6) }),
    toggleConsent: () => setState(({ consent }) => ({ consent: !consent })),
  };
}

/** The result, once nothing but the clean-up after it can change. */
export const finalResult = (result?: ErasureResult): ErasureResult | undefined =>
  result && !erasurePending(result.stage) ? result : undefined;

/** The final consent or the closing was sent, and its outcome isn't known. */
export const hasMovedOn = (receipt?: ErasureReceipt, result?: ErasureResult): boolean =>
  receipt !== undefined && receipt.action !== "review" && !finalResult(result);

/** Nothing, when the service doesn't know what it is asked for. */
async function ifKnown<T>(call: Promise<T>): Promise<T | undefined> {
  try {
    return await call;
  } catch (error) {
    if (isRefusal(error, 404)) return undefined;
    throw error;
  }
}
