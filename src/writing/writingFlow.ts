import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createSteps, isUserBusy } from "@/core/flow/steps";
import { cameToNothing } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { renewExpired } from "@/paid/renewExpired";
import { createTextOrder, type TextOrderState } from "@/paid/textOrder";
import { clipboard } from "@/platform/clipboard";
import { randomUuid } from "@/platform/random";
import { type WritingScope, writingRequest } from "./writingRequest";
import { writingStores } from "./writingStores";
import {
  readWritingModels,
  readWritingQuote,
  readWritingResult,
  type WritingModel,
  type WritingQuote,
  type WritingReceipt,
  type WritingResult,
  writingProfile,
  writingSupported,
} from "./writingTask";

interface WritingState extends TextOrderState<WritingQuote, WritingReceipt, WritingResult> {
  /** The stored receipt and draft were read. */
  ready: boolean;
  topic: string;
  /** The id of the chosen model; empty until there is one to choose. */
  model: string;
  /** None while they are still being read. */
  models?: WritingModel[];
  /** That text is among the saved scripts, so its request is over. */
  isKept: boolean;
  /** It was ordered since the page was opened. */
  isNew: boolean;
  isCopied: boolean;
}

/** Whether the outcome of the last request is open. No other text can be ordered meanwhile. */
export const isPending = ({ receipt, result, isKept }: WritingState) =>
  receipt !== undefined && !isKept && (!result || result.status === "unconfirmed");

/** Kinds of tools that write no texts yet, with what their users are told. */
const closedTools: Record<number, string | undefined> = {
  1: "原版故事成片的后续配置与生成流程仍在接入，本次未提交生成或扣费。",
  3: "PPT创作服务暂未接通，当前主题已保留。",
};
const noModel = "文字创作服务暂未接通，当前内容已保留。";

interface WritingOptions extends WritingScope {
  /** What the input holds when nothing was written before. */
  initialTopic?: string;
}

/** One paid text at a time, from its topic to the saved script. */
export function createWritingFlow({ initialTopic = "", ...scope }: WritingOptions) {
  const { teamId, profileId } = scope;
  const { title, otherSupport, maxToken } = writingProfile(profileId);
  const isOpenTool = writingSupported(profileId);
  const request = writingRequest(scope);
  const stores = writingStores(scope);
  const steps = createSteps("原文字操作尚待核对");
  const store = createStore<WritingState>(() => ({
    ready: false,
    topic: "",
    model: "",
    consent: false,
    isKept: false,
    isNew: false,
    isCopied: false,
  }));
  const order = createTextOrder(store, {
    steps,
    service: () => ({ query: request.query, submit }),
    write: stores.writeReceipt,
    read: readWritingResult,
    accept,
    notAgreed: "请先核对并同意本次文案与算力消耗",
  });

  /** Gives why the form starts afresh, if it does. */
  async function readStored(): Promise<string> {
    const { record: receipt, notice } = await stores.readReceipt();
    const { form, notice: other } = await stores.drafts.read();
    store.setState({
      receipt,
      isKept: receipt !== undefined && (await stores.hasScript(receipt)),
      topic: form?.topic || receipt?.quote.topic || initialTopic,
      model: form?.model ?? receipt?.quote.model ?? "",
      ready: true,
    });
    return notice || other;
  }

  /** Nobody asked for these reads, so whatever the user taps meanwhile comes after them. */
  async function open() {
    let notice = "";
    const isRead = await steps.run(async () => {
      notice = await readStored();
    }, true);
    if (isRead && isOpenTool) await readService();
    if (notice) steps.setError(new Error(notice));
  }

  /** The models don't keep anybody from writing. */
  async function readService() {
    const { receipt } = store.getState();
    loadModels().catch(() => {
      store.setState({ models: [] });
      if (receipt) steps.setError(new Error("文字模型目录暂不可用，仍可核对原回执"));
    });
    if (receipt) await steps.run(() => order.ask(receipt), true);
  }

  /** A model that was withdrawn gives way to the first that there is. */
  async function loadModels() {
    const { value } = await request.models();
    const models = readWritingModels(value, teamId, profileId);
    const { model } = store.getState();
    const isListed = models.some(({ id }) => id === model);
    store.setState({ models, model: isListed ? model : (models[0]?.id ?? "") });
  }

  function isLocked() {
    const state = store.getState();
    return !state.ready || isPending(state) || isUserBusy(steps.state.getState());
  }

  /** A price holds for one topic and one model. */
  function change(part: { topic: string } | { model: WritingModel["id"] }) {
    order.dropQuote();
    store.setState(part);
    const { topic, model, models = [] } = store.getState();
    const chosen = models.find(({ id }) => id === model);
    stores.drafts
      .save({ profileId, topic, ...(chosen && { model: chosen.id }) })
      .catch((error) => steps.setError(error, "原文字草稿尚待核对"));
  }

  function edit(topic: string) {
    if (!isLocked()) change({ topic });
  }

  const getQuote = () =>
    steps.run(async () => {
      demand(!closedTools[otherSupport], closedTools[otherSupport] ?? "");
      demand(isOpenTool, noModel);
      demand(store.getState().models, "正在读取文字模型，当前内容已保留，请稍后再试。");
      // The list may only have been out of reach when the page was opened.
      if (store.getState().models?.length === 0) await loadModels().catch(() => {});
      const { topic, model, models = [] } = store.getState();
      const isListed = models.some(({ id }) => id === model);
      demand(isListed, noModel);
      const isFitting = topic.trim() !== "" && topic.length <= maxToken;
      demand(isFitting, `请输入${maxToken}字以内的内容`);
      await askPrice(model, topic);
    });

  async function askPrice(model: string, topic: string) {
    const { value } = await request.quote({ model, topic });
    const quote = readWritingQuote(value, teamId, profileId, model, topic);
    store.setState({ quote, consent: false });
  }

  function cancelQuote() {
    order.dropQuote();
    steps.clearError();
  }

  const confirm = () =>
    steps.run(async () => {
      const quote = order.agreed();
      await renewExpired(quote, () => askPrice(quote.model, quote.topic));
      const receipt = { teamId, profileId, requestId: randomUuid(), quote };
      await order.keep(receipt);
      order.dropQuote();
      store.setState({ isKept: false, isNew: true, isCopied: false });
      await order.send(receipt);
    });

  /** A plain refusal is the end of the request: the next visit has nothing to ask about. */
  const submit = (receipt: WritingReceipt) =>
    request.submit(receipt).catch(async (error) => {
      if (!cameToNothing(error)) throw error;
      await stores.writeReceipt(receipt, undefined);
      return { value: refused(receipt, errorText(error)) };
    });

  /** A finished text is kept as a script before it shows, also when the page was left meanwhile. */
  async function accept(result: WritingResult, receipt: WritingReceipt) {
    const isKept = result.status === "completed";
    if (isKept) await stores.keepScript(receipt, title, result.content);
    const isKnown = store.getState().result?.status === "completed";
    if (isKept || !isKnown) store.setState({ result, isKept });
  }

  const copy = () =>
    steps.run(async () => {
      const { result } = store.getState();
      demand(result?.status === "completed", "原文字结果尚未完成");
      demand(await clipboard.write(result.content), "复制未完成，请长按文字选择复制");
      store.setState({ isCopied: true });
    });

  return {
    profileId,
    store,
    steps,
    open,
    /** What was sent runs to its end, and its text still becomes a script. */
    close() {},
    edit,
    chooseModel: (model: WritingModel["id"]) => change({ model }),
    getQuote,
    cancelQuote,
    setConsent: order.setConsent,
    confirm,
    query: order.forReceipt(order.ask),
    sendAgain: order.forReceipt(order.send),
    giveUp: order.forReceipt(order.giveUp),
    copy,
  };
}

export type WritingFlow = ReturnType<typeof createWritingFlow>;

/** The outcome of a request that the service will never carry out. */
function refused({ requestId, quote }: WritingReceipt, message: string): WritingResult {
  const { pricingVersion, expiresAt, quoteToken, ...ordered } = quote;
  return { ...ordered, requestId, status: "failed", content: "", retryable: false, message };
}
