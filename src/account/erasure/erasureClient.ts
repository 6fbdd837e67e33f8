/*
 * Carries out the calls of an account erasure and keeps the stored receipt in step with them. A
 * call takes its receipt from the store, hands it to the transport and checks the answer against
 * it. Beginning, sending a code, confirming and cancelling change the store first, while reading
 * and verifying just demand that the caller's receipt is still the stored one. Answers are written
 * back when they acknowledge a message or report a submitted erasure.
 */
import { cameToNothing, type ServiceReply } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { ErasureReceiptStore } from "./erasureReceipts";
import {
  type ErasureReceipt,
  type ErasureResult,
  type ErasureState,
  erasureReceipt,
  erasureResult,
  erasureState,
  sameErasureReceipt,
} from "./erasureRecords";
import type { ErasureTransport } from "./erasureTransport";

/**
 * Pairs every call with the stored receipt: a step is written down before it is sent, so that after a
 * lost answer or a crash the same step can be sent again or its outcome read.
 */
export function createErasureClient(store: ErasureReceiptStore, transport: ErasureTransport) {
  /** The stored copy of the receipt that the caller holds. */
  async function stored(held: ErasureReceipt): Promise<ErasureReceipt> {
    const receipt = erasureReceipt(held);
    const copy = await store.read();
    // A missing copy and a differing one fail alike, before anything is sent.
    demand(copy && sameErasureReceipt(copy, receipt), "原注销回执无法读取，请先核对本机记录");
    return copy;
  }

  async function readState(reply: ServiceReply, receipt: ErasureReceipt): Promise<ErasureState> {
    const state = erasureState(reply.value, receipt.accountId, receipt);
    // The service can show in two ways that it knows the message: by the state's send or by
    // acknowledgedSendId. One match is enough. Without a sendRequestId nothing is acknowledged,
    // although a missing acknowledgedSendId would equal it.
    const { sendRequestId } = receipt;
    const isKnown =
      sendRequestId !== undefined &&
      (state.send?.requestId === sendRequestId || acknowledged(reply.value) === sendRequestId);
    if (isKnown) await store.acknowledgeSend(receipt, sendRequestId);
    return state;
  }

  async function readResult(reply: ServiceReply, receipt: ErasureReceipt): Promise<ErasureResult> {
    const result = erasureResult(reply.value, receipt);
    // Also runs for a result that was queried later, so a lost answer to the confirmation still
    // moves the receipt on to submitted.
    if (result.stage === "submitted") await store.action(receipt, "submitted");
    return result;
  }

  return {
    async register(held: ErasureReceipt) {
      const receipt = await store.create(held);
      // Other errors leave the receipt in place, since the service may have begun the erasure all
      // the same. The caller gets the error in either case.
      const reply = await transport("begin", receipt).catch(async (error) => {
        // Nothing was begun, so there is nothing to come back to.
        if (cameToNothing(error)) await store.discard(receipt);
        throw error;
      });
      return readState(reply, receipt);
    },
    async request(held: ErasureReceipt) {
      const receipt = await stored(held);
      return readState(await transport("request", receipt), receipt);
    },
    /** Also gives what the service says of the message. */
    async send(held: ErasureReceipt, sendRequestId: string) {
      const receipt = await store.send(held, sendRequestId);
      const reply = await transport("send-code", receipt);
      return { state: await readState(reply, receipt), message: field(reply.value, "message") };
    },
    async verify(held: ErasureReceipt, code: string) {
      // The code goes to the transport alone and isn't written to the store here.
      const receipt = await stored(held);
      return readState(await transport("verify-code", receipt, { code }), receipt);
    },
    async confirm(held: ErasureReceipt, consent: boolean) {
      // Stands before the store is touched, so that a missing consent leaves the receipt's action
      // as it was.
      demand(consent, "请先核对并同意账号注销后果");
      const receipt = await store.action(held, "confirm");
      return readResult(await transport("confirm", receipt, { consent }), receipt);
    },
    async cancel(held: ErasureReceipt) {
      const receipt = await store.action(held, "cancel");
      return readState(await transport("cancel", receipt), receipt);
    },
    async result(held: ErasureReceipt) {
      const receipt = await stored(held);
      return readResult(await transport("receipt", receipt), receipt);
    },
    forget: store.clear,
  };
}

/**
 * Lower-cased for the comparison, so an answer of AB12 matches a stored ab12.
 */
const acknowledged = (value: unknown) => field(value, "acknowledgedSendId")?.toLowerCase();

/**
 * Reads one text from an answer of unknown shape: null, a plain value or a field of another type
 * gives undefined instead of an error.
 */
function field(value: unknown, name: string): string | undefined {
  const found = typeof value === "object" && value !== null ? Reflect.get(value, name) : undefined;
  return typeof found === "string" ? found : undefined;
}
