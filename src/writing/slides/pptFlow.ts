import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createNewest } from "@/core/flow/newest";
import { createSteps } from "@/core/flow/steps";
import { RequestError } from "@/core/net/accountClient";
import { demand, reader } from "@/core/records";
import { renewExpired } from "@/paid/renewExpired";
import { createTextOrder, type TextOrderState } from "@/paid/textOrder";
import { textService } from "@/paid/textRequests";
import { randomUuid } from "@/platform/random";
import { type PptScope, pptStores } from "./pptStores";
import {
  demandRoom,
  type PptChatEntry,
  type PptQuote,
  type PptReceipt,
  type PptResult,
  pptModel,
  pptProfileId,
  pptTopic,
  readPptQuote,
  readPptResult,
} from "./pptTask";

interface PptState extends TextOrderState<PptQuote, PptReceipt, PptResult> {
  /** The stored chat and receipt were read. */
  ready: boolean;
  /** The topic that is being written. */
  text: string;
  /** Finished requests, the oldest first. */
  chat: PptChatEntry[];
  /** The request that the quote is for, when the service never received it. */
  retried?: PptReceipt;
  /** The sheet with the price, or with the request under way. */
  isSheetOpen: boolean;
}

export interface PptOptions extends PptScope {
  initialText?: string;
}

/** From a topic to the outline of a presentation, for a price. */
export function createPptFlow({ initialText = "", ...scope }: PptOptions) {
  const { teamId } = scope;
  const profileId = pptProfileId;
  const service = textService({ ...scope, profileId, path: "mobile/ppt-outline" });
  const stores = pptStores(scope);
  const steps = createSteps("PPT原结果待核对");
  /** Moves with the topic, so that no price comes for one that was changed. */
  const wishes = createNewest();
  let isShown = false;
  const store = createStore<PptState>(() => ({
    ready: false,
    text: initialText,
    chat: [],
    consent: false,
    isSheetOpen: false,
  }));
  const order = createTextOrder(store, {
    steps,
    service: () => service,
    write: stores.writeReceipt,
    read: readPptResult,
    accept,
    notAgreed: "请重新核对PPT主题和算力报价",
  });

  /** Nobody asked for these reads, so whatever the user taps meanwhile comes after them. */
  async function open() {
    isShown = true;
    let notice = "";
    await steps.run(async () => {
      const { notice: said, ...stored } = await stores.read();
      notice = said;
      store.setState({ ...stored, ready: true });
    }, true);
    const { receipt } = store.getState();
    if (receipt) await steps.run(() => ask(receipt, "PPT原请求尚未查到，可用发送键核对原单"), true);
    if (notice) steps.setError(new Error(notice));
  }

  function close() {
    isShown = false;
    wishes.begin();
  }

  function dropQuote() {
    wishes.begin();
    order.dropQuote();
    store.setState({ retried: undefined });
  }

  function edit(text: string) {
    dropQuote();
    store.setState({ text });
    steps.clearError();
  }

  function closeSheet() {
    dropQuote();
    store.setState({ isSheetOpen: false });
  }

  /** With a request under way it asks for that instead of making a new one. */
  const send = (text = store.getState().text) =>
    steps.run(async () => {
      const { ready, receipt, chat } = store.getState();
      demand(ready, "请先读取原PPT对话与回执");
      if (receipt) {
        store.setState({ isSheetOpen: true });
        return ask(receipt, "原请求尚未查到，请核对后继续原请求");
      }
      demandRoom(chat);
      const topic = pptTopic(text);
      edit(topic);
      await getQuote(topic);
    });

  async function getQuote(topic: string, retried?: PptReceipt) {
    const isWanted = wishes.watch();
    const models = await service.models();
    if (!isWanted()) return;
    readModels(teamId)(models.value);
    const { value } = await service.quote({ model: pptModel, topic });
    const quote = readPptQuote(value, teamId, topic);
    if (isWanted()) store.setState({ quote, retried, consent: false, isSheetOpen: true });
  }

  const confirm = () =>
    steps.run(async () => {
      const quote = order.agreed();
      const { retried, receipt: pending } = store.getState();
      demand(pending?.requestId === retried?.requestId, "已有PPT原回执，请先核对");
      await renewExpired(quote, () => getQuote(quote.topic, retried));
      // It may have arrived while its new price was looked at.
      if (retried && (await order.find(retried))) return dropQuote();
      const receipt = { teamId, requestId: retried?.requestId ?? randomUuid(), quote };
      const isWanted = wishes.watch();
      await order.keep(receipt);
      if (!isWanted() || !store.getState().consent) return;
      // The price stays in view until there is an answer.
      await order.send(receipt).finally(dropQuote);
    });

  /** Asks what became of a request. */
  const ask = (receipt: PptReceipt, ifUnknown: string) =>
    order.ask(receipt).catch((error) => {
      const isUnknown = error instanceof RequestError && error.status === 404;
      throw isUnknown ? new Error(ifUnknown) : error;
    });

  /** The chat has the outcome before the receipt goes, so it is never lost; what comes twice is one entry. */
  async function accept(result: PptResult, receipt: PptReceipt) {
    // A page that was left asks again when it is next opened.
    if (!isShown) return;
    store.setState({ result });
    const { status, content, message } = result;
    if (status === "unconfirmed") return;
    const { requestId, quote } = receipt;
    const entry = { requestId, topic: quote.topic, content, message, status };
    const chat = await stores.addToChat(entry);
    const { text } = store.getState();
    // What has its answer needn't be sent again.
    const isAnswered = status === "completed" && text.trim() === quote.topic;
    store.setState({ chat, text: isAnswered ? "" : text });
    await stores.writeReceipt(receipt, undefined);
    store.setState({ receipt: undefined, isSheetOpen: false });
    if (status === "failed") steps.setError(new Error(message));
  }

  /** Sends the request once more under its own id. What never arrived needs a new price first. */
  const resume = order.forReceipt(async (receipt) => {
    if (!(await order.find(receipt))) {
      // The input may hold the next topic by now.
      dropQuote();
      return getQuote(receipt.quote.topic, receipt);
    }
    const { receipt: pending, result } = store.getState();
    if (pending && result?.retryable) await order.send(pending);
  });

  /** Makes room for another topic where the request never arrived. */
  const giveUp = order.forReceipt(async (receipt) => {
    if (await order.giveUp(receipt)) closeSheet();
  });

  /** Empties the chat. The request under way stays. */
  const clear = () =>
    steps.run(async () => {
      closeSheet();
      store.setState({ text: "" });
      await stores.clearChat();
      store.setState({ chat: [] });
      const isPending = store.getState().receipt !== undefined;
      if (isPending) steps.setError(new Error("原PPT请求仍保留，可用发送键核对原单"));
    });

  return {
    store,
    steps,
    open,
    close,
    edit,
    setConsent: order.setConsent,
    closeSheet,
    send,
    confirm,
    query: order.forReceipt(order.ask),
    resume,
    giveUp,
    clear,
  };
}

export type PptOutlineFlow = ReturnType<typeof createPptFlow>;

const readModels = (teamId: number) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      profileId: v.literal(pptProfileId),
      items: v.strictTuple([v.object({ id: v.literal(pptModel) })]),
    }),
    "当前没有可核验的PPT文字模型",
  );
