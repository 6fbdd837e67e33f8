import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { keepScript } from "@/core/storage/scriptDrafts";
import { createOwnWriter, storedRecord } from "@/core/storage/storedRecord";
import { renewExpired } from "@/paid/renewExpired";
import { createTextOrder, type TextOrderState } from "@/paid/textOrder";
import { textService } from "@/paid/textRequests";
import { randomUuid } from "@/platform/random";
import { type NovelForm, type NovelRoot, novelTab } from "../novelForm";
import { novelStorageSuffix } from "../storyTemplates";
import {
  readStoryInput,
  readStoryModels,
  readStoryQuote,
  readStoryReceipt,
  readStoryResult,
  type StoryModel,
  type StoryQuote,
  type StoryReceipt,
  type StoryTextResult,
  storyCanFill,
  storyTopic,
} from "./storyTask";

export interface StoryScope {
  accountId: string;
  teamId: number;
  root: NovelRoot;
  templateId?: number;
}

/** The form that the story is for. */
interface StoryHost {
  form(): NovelForm;
  /** Puts a story into its field if the form, as it then is, still wants it; gives whether it did. */
  adopt(story: string, isWanted: (form: NovelForm) => boolean): Promise<boolean>;
  /** Tells where a story went that the field didn't take, also while the writer isn't shown. */
  say(message: string): void;
}

interface StoryState extends TextOrderState<StoryQuote, StoryReceipt, StoryTextResult> {
  /** The stored receipt was read. */
  ready: boolean;
  models: StoryModel[];
  model: string;
  /** The earlier request that the quote is for. */
  repaired?: StoryReceipt;
  /** Where the last story went. */
  notice: string;
}

/** Whether the outcome of the last request is open. No other story can be ordered meanwhile. */
export const isStoryPending = ({ receipt, result }: Pick<StoryState, "receipt" | "result">) =>
  receipt !== undefined && !receipt.applied && (!result || result.status === "unconfirmed");

const changed = "故事输入已变化，请重新核对报价";
const withdrawn = "原故事模型当前不可用，未重发或扣费";

/** One paid story at a time, from its theme to the field of the form and the saved scripts. */
export function createStoryFlow(scope: StoryScope, host: StoryHost) {
  const { accountId, teamId, root, templateId } = scope;
  const team = `${accountId}:${teamId}`;
  const record = storedRecord(
    `tarvo.mobile.novel-story-receipt.v1:${team}:${novelStorageSuffix(root, templateId)}`,
    (stored) => readStoryReceipt(stored, teamId, root),
    { name: "故事回执", unsaved: "原故事回执保存未确认，未发起新调用" },
  );
  const write = createOwnWriter(record, (receipt) =>
    receipt?.applied ? undefined : receipt?.requestId,
  );
  const steps = createSteps("原故事结果待核对，请保留原回执");
  const store = createStore<StoryState>(() => ({
    ready: false,
    models: [],
    model: "",
    consent: false,
    notice: "",
  }));
  let isOpen = false;
  const order = createTextOrder(store, {
    steps,
    service: ({ profileId }) => serviceOf(profileId),
    write,
    read: readStoryResult,
    accept,
    notAgreed: changed,
  });

  const serviceOf = (profileId: number) =>
    textService({ accountId, teamId, profileId, path: "mobile/novel-story" });

  /** Nobody asked for these reads, so whatever the user taps meanwhile comes after them. */
  async function open() {
    isOpen = true;
    let notice = "";
    await steps.run(async () => {
      const stored = await record.readOrSetAside();
      notice = stored.notice;
      store.setState({ receipt: stored.record, ready: true });
    }, true);
    const { receipt } = store.getState();
    if (receipt && !receipt.applied) await steps.run(() => order.ask(receipt), true);
    if (notice) steps.setError(new Error(notice));
  }

  function dropQuote() {
    order.dropQuote();
    store.setState({ repaired: undefined });
  }

  async function loadModels(profileId: number) {
    const { value } = await serviceOf(profileId).models();
    const models = readStoryModels(value, teamId, profileId);
    store.setState({ models });
    return models;
  }

  async function getQuote(topic: string, model: string, repaired?: StoryReceipt) {
    const { insId } = readStoryInput(topic, root);
    const { value } = await serviceOf(insId).quote({ model, topic });
    const quote = readStoryQuote(value, teamId, root, model, topic);
    store.setState({ quote, model, repaired, consent: false });
  }

  /** With a request under way it goes on with that instead of making a new one. */
  const generate = () =>
    steps.run(async () => {
      const state = store.getState();
      demand(state.ready, "原故事回执尚未核对，请重新进入后继续");
      if (state.receipt && isStoryPending(state)) return resume(state.receipt);
      const topic = storyTopic(host.form());
      const models = await loadModels(host.form().insId);
      const model = models.find(({ id }) => id === state.model) ?? models[0];
      demand(model, "当前没有对应的现有文字模型，已跳过故事生成");
      await getQuote(topic, model.id);
    });

  async function resume(receipt: StoryReceipt) {
    const { quote, profileId } = receipt;
    const isKnown = await order.find(receipt);
    const { result } = store.getState();
    if (isKnown && !(result?.status === "unconfirmed" && result.retryable)) return;
    const isOffered = (await loadModels(profileId)).some(({ id }) => id === quote.model);
    demand(isOffered, withdrawn);
    if (isKnown) store.setState({ quote, model: quote.model, repaired: receipt, consent: false });
    else await getQuote(quote.topic, quote.model, receipt);
  }

  /** Makes room for another story where the request never arrived. */
  const giveUp = order.forReceipt(async (receipt) => {
    if (await order.giveUp(receipt)) dropQuote();
  });

  const chooseModel = (model: string) =>
    steps.run(async () => {
      const { repaired, models } = store.getState();
      demand(!repaired, "继续原故事请求不能更换模型");
      const isListed = models.some(({ id }) => id === model);
      demand(isListed, "故事模型不在当前目录");
      await getQuote(storyTopic(host.form()), model);
    });

  const confirm = () =>
    steps.run(async () => {
      const quote = order.agreed();
      const { repaired } = store.getState();
      const form = host.form();
      // What was ordered before stays as it was, whatever the form says now.
      const isSame = repaired !== undefined || quote.topic === storyTopic(form);
      demand(isSame, changed);
      const isKnown = repaired?.quote.quoteToken === quote.quoteToken;
      const renew = () => getQuote(quote.topic, quote.model, repaired);
      if (!isKnown) await renewExpired(quote, renew);
      // It may have arrived while its new price was looked at.
      if (repaired && !isKnown && (await order.find(repaired))) return dropQuote();
      const fresh = {
        teamId,
        profileId: quote.profileId,
        requestId: randomUuid(),
        contentBefore: form.content,
        applied: false,
      };
      const receipt = { ...(repaired ?? fresh), quote };
      await order.keep(receipt);
      store.setState({ notice: "" });
      // The price stays in view until there is an answer.
      await order.send(receipt).finally(dropQuote);
    });

  async function accept(result: StoryTextResult, receipt: StoryReceipt) {
    if (result.status === "completed") await deliver(receipt, result.content);
    const known = store.getState().result;
    const isOver = known?.requestId === result.requestId && known.status === "completed";
    if (!isOver || result.status === "completed") store.setState({ result });
  }

  /** The story is kept as a script first, also when the page was left; it is offered to the field once. */
  async function deliver(receipt: StoryReceipt, body: string) {
    const { insId, title } = readStoryInput(receipt.quote.topic, root);
    await keepScript(scope, {
      id: `novel-story-${receipt.requestId}`,
      title: `${novelTab(root, insId).name}｜${title}`,
      body,
    });
    if (receipt.applied || !isOpen) return;
    const isFilled = await host.adopt(body, (form) => storyCanFill(form, receipt));
    const applied = { ...receipt, applied: true };
    await write(receipt, applied);
    const notice = isFilled
      ? "故事已填入正文，并保存到脚本草稿"
      : "故事已保存到脚本草稿，保留当前手动修改的正文或设置";
    store.setState({ receipt: applied, notice });
    if (!isFilled) host.say(notice);
  }

  return {
    store,
    steps,
    open,
    close() {
      isOpen = false;
    },
    generate,
    chooseModel,
    setConsent: order.setConsent,
    cancelQuote() {
      dropQuote();
      steps.clearError();
    },
    confirm,
    giveUp,
    query: order.forReceipt(order.ask),
  };
}

export type StoryFlow = ReturnType<typeof createStoryFlow>;
