import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { createNewest } from "@/core/flow/newest";
import { createSteps } from "@/core/flow/steps";
import { RequestError } from "@/core/net/accountClient";
import { demand, reader } from "@/core/records";
import { renewExpired } from "@/paid/renewExpired";
import { demandVoid, neverArrived, textService } from "@/paid/textRequests";
import { randomUuid } from "@/platform/random";
import { type PptScope, pptStores } from "./pptStores";
import {
  mostPptEntries,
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

interface PptState {
  /** The stored chat and receipt were read. */
  ready: boolean;
  /** The topic that is being written. */
  text: string;
  /** Finished requests, the oldest first. */
  chat: PptChatEntry[];
  /** The request under way. No other can be made meanwhile. */
  receipt?: PptReceipt;
  result?: PptResult;
  quote?: PptQuote;
  /** The request that the quote is for, when the service never received it. */
  retried?: PptReceipt;
  consent: boolean;
  /** The sheet with the price, or with the request under way. */
  isSheetOpen: boolean;
}

export interface PptOptions extends PptScope {
  initialText?: string;
}

const isFull = "请先用清除全部整理原PPT对话";
const notAgreed = "请重新核对PPT主题和算力报价";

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
    store.setState({ quote: undefined, retried: undefined, consent: false });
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
      demand(chat.length < mostPptEntries, isFull);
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

  /** The receipt is stored before anything is sent. */
  const confirm = () =>
    steps.run(async () => {
      const { quote, retried, consent, receipt: pending } = store.getState();
      demand(quote && consent, notAgreed);
      demand(pending?.requestId === retried?.requestId, "已有PPT原回执，请先核对");
      await renewExpired(quote, () => getQuote(quote.topic, retried));
      const receipt = { teamId, requestId: retried?.requestId ?? randomUuid(), quote };
      const isWanted = wishes.watch();
      await stores.saveReceipt(receipt);
      store.setState({ receipt });
      if (!isWanted() || !store.getState().consent) return;
      store.setState({ result: undefined });
      // The price stays in view until there is an answer.
      await submit(receipt).finally(dropQuote);
    });

  const submit = async (receipt: PptReceipt) =>
    accept((await service.submit(receipt)).value, receipt);

  /** Asks what became of a request. */
  async function ask(receipt: PptReceipt, ifUnknown?: string) {
    const { value } = await service.query(receipt).catch((error) => {
      const isUnknown = error instanceof RequestError && error.status === 404;
      throw ifUnknown && isUnknown ? new Error(ifUnknown) : error;
    });
    await accept(value, receipt);
  }

  /** The chat has the outcome before the receipt goes, so it is never lost; what comes twice is one entry. */
  async function accept(reply: unknown, receipt: PptReceipt) {
    const result = readPptResult(reply, receipt);
    // A page that was left asks again when it is next opened.
    if (!isShown) return;
    store.setState({ result });
    const { status, content, message } = result;
    if (status === "unconfirmed") return;
    const { requestId, quote } = receipt;
    const others = store.getState().chat.filter((entry) => entry.requestId !== requestId);
    demand(others.length < mostPptEntries, isFull);
    const chat = [...others, { requestId, topic: quote.topic, content, message, status }];
    await stores.saveChat(chat);
    const { text } = store.getState();
    // What has its answer needn't be sent again.
    const isAnswered = status === "completed" && text.trim() === quote.topic;
    store.setState({ chat, text: isAnswered ? "" : text });
    await stores.clearReceipt();
    store.setState({ receipt: undefined, isSheetOpen: false });
    if (status === "failed") steps.setError(new Error(message));
  }

  /** A step for the request under way. */
  const forReceipt = (step: (receipt: PptReceipt) => Promise<void>) => () =>
    steps.run(async () => {
      const { receipt } = store.getState();
      if (receipt) await step(receipt);
    });

  /** Sends the request once more under its own id. What never arrived needs a new price first. */
  const resume = forReceipt(async (receipt) => {
    try {
      await ask(receipt);
    } catch (error) {
      if (!neverArrived(error)) throw error;
      // The input may hold the next topic by now.
      dropQuote();
      return getQuote(receipt.quote.topic, receipt);
    }
    const { receipt: pending, result } = store.getState();
    if (pending && result?.retryable) await submit(pending);
  });

  /** Makes room for another topic where the request never arrived. */
  const giveUp = forReceipt(async (receipt) => {
    const isKnown = await ask(receipt).then(
      () => true,
      (error) => demandVoid(error, receipt),
    );
    if (isKnown) return;
    await stores.clearReceipt();
    store.setState({ receipt: undefined, result: undefined });
    closeSheet();
  });

  /** Empties the chat. The request under way stays. */
  const clear = () =>
    steps.run(async () => {
      closeSheet();
      store.setState({ text: "" });
      await stores.saveChat([]);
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
    setConsent: (consent: boolean) => store.setState({ consent }),
    closeSheet,
    send,
    confirm,
    query: forReceipt((receipt) => ask(receipt)),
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
