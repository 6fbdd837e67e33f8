import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { createOwnWriter, storedRecord } from "@/core/storage/storedRecord";
import { keepText } from "@/paid/keepText";
import { priceRenewed, renewExpired } from "@/paid/renewExpired";
import { createTextOrder, type TextOrderState } from "@/paid/textOrder";
import { mayArrive, textService } from "@/paid/textRequests";
import { clipboard } from "@/platform/clipboard";
import { randomUuid } from "@/platform/random";
import { type VoiceWritingProfile, voiceWritingTopic } from "./voiceWritingInput";
import {
  readVoiceWritingModels,
  readVoiceWritingQuote,
  readVoiceWritingReceipt,
  readVoiceWritingResult,
  type VoiceWritingModel,
  type VoiceWritingQuote,
  type VoiceWritingReceipt,
  type VoiceWritingResult,
} from "./voiceWritingTask";

interface VoiceWritingState
  extends TextOrderState<VoiceWritingQuote, VoiceWritingReceipt, VoiceWritingResult> {
  /** The stored receipt was looked for. */
  ready: boolean;
  /** The panel is shown. */
  open: boolean;
  models: VoiceWritingModel[];
  /** Of the request that the price is for. */
  requestId: string;
}

/** The text field that a script is written for. */
export interface ScriptField {
  content: string;
  /** Puts a script in the place of the text that it was written for. False when that has changed. */
  apply(script: string, contentBefore: string): Promise<boolean>;
}

export interface VoiceWritingOptions {
  accountId: string;
  teamId: number;
  profileId: VoiceWritingProfile;
  /** The field as it is now. */
  field(): ScriptField;
  /** Work that was begun from a template has receipts of its own. */
  template?: { id: number; editor: "dubbing" | "clone" | "photo-avatar" };
}

/** One paid script at a time, from what it is to be about to the text field that it is for. */
export function createVoiceWritingFlow({ field, template, ...scope }: VoiceWritingOptions) {
  const { accountId, teamId, profileId } = scope;
  const service = textService({ ...scope, path: "mobile/voice-writing" });
  const place = [accountId, teamId, profileId];
  if (template) place.push(`template-${template.id}`, template.editor);
  const stored = storedRecord(
    `tarvo.mobile.voice-writing-receipt.v1:${place.join(":")}`,
    (value) => readVoiceWritingReceipt(value, scope),
    { name: "口播创作回执", unsaved: "原口播创作回执保存未确认，未发起创作" },
  );
  const write = createOwnWriter(stored, (receipt) => receipt?.requestId);
  const steps = createSteps("原口播创作结果待核对");
  const store = createStore<VoiceWritingState>(() => ({
    ready: false,
    open: false,
    models: [],
    requestId: "",
    consent: false,
  }));
  const order = createTextOrder(store, {
    steps,
    service: () => service,
    write,
    read: readVoiceWritingResult,
    async accept(result) {
      store.setState({ result });
      await keepText(scope, "口播文案", result);
    },
    notAgreed: "请重新核对口播文案报价",
  });

  /** Nobody asked for these reads, so whatever the user taps meanwhile comes after them. */
  async function open() {
    let said = "";
    await steps.run(async () => {
      const { record: receipt, notice } = await stored.readOrSetAside();
      said = notice;
      store.setState({ receipt, ready: true });
      if (receipt) await order.ask(receipt).catch(unlessUnknown);
    }, true);
    if (said) steps.setError(new Error(said));
  }

  async function readModels() {
    const models = readVoiceWritingModels((await service.models()).value, scope);
    store.setState({ models });
    return models;
  }

  async function priceOf(order: { topic: string; model: string }) {
    const { value } = await service.quote(order);
    return readVoiceWritingQuote(value, scope, order);
  }

  const offer = (quote: VoiceWritingQuote, requestId: string) =>
    store.setState({ quote, requestId, consent: false });

  async function makeQuote(topic: string, wanted?: string) {
    const models = await readModels();
    demand(models.length > 0, "当前没有已配置的文字模型，已跳过文案创作");
    const model = models.find(({ id }) => id === (wanted ?? models[0]?.id));
    demand(model, "原文字模型当前不可用");
    offer(await priceOf({ topic, model: model.id }), store.getState().requestId || randomUuid());
  }

  /** The panel shows what goes wrong on the way to a price too. */
  function generate(requirement: string, limit: number) {
    store.setState({ open: true });
    return steps.run(async () => {
      const { ready, receipt } = store.getState();
      demand(ready, "请先读取原口播创作回执");
      if (receipt) return order.find(receipt);
      store.setState({ quote: undefined, requestId: "", consent: false });
      await makeQuote(voiceWritingTopic(profileId, requirement, limit));
    });
  }

  /** Shows the script that was ordered last: it comes before another. False where there is none. */
  function showPending(): boolean {
    const { receipt, result } = store.getState();
    if (!receipt) return false;
    store.setState({ open: true });
    if (!result) steps.run(() => order.find(receipt));
    return true;
  }

  const choose = (model: string) =>
    steps.run(async () => {
      const { quote } = store.getState();
      if (quote) await makeQuote(quote.topic, model);
    });

  async function keep(receipt: VoiceWritingReceipt) {
    await order.keep(receipt);
    order.dropQuote();
    store.setState({ requestId: "" });
  }

  const submit = () =>
    steps.run(async () => {
      const quote = order.agreed();
      const { requestId } = store.getState();
      await renewExpired(quote, () => makeQuote(quote.topic, quote.model));
      const receipt = { teamId, profileId, requestId, quote, contentBefore: field().content };
      await keep(receipt);
      await order.send(receipt);
    });

  const resume = order.forReceipt(async (receipt) => {
    await order.send((await order.find(receipt)) ? receipt : await priceAgain(receipt));
  });

  /** A price that was never paid may have run out. One that is higher needs a consent of its own. */
  async function priceAgain(receipt: VoiceWritingReceipt) {
    const { model, topic, points } = receipt.quote;
    const models = await readModels();
    demand(
      models.some(({ id }) => id === model),
      "原文字模型不可用，未重新生成",
    );
    const quote = await priceOf({ topic, model });
    // What was agreed to still holds, and may be on its way: nobody could read its script at another price.
    if (quote.points !== points && mayArrive(receipt)) return receipt;
    if (quote.points > points) {
      await order.forget();
      offer(quote, receipt.requestId);
      throw new Error(priceRenewed);
    }
    const renewed = { ...receipt, quote };
    await keep(renewed);
    return renewed;
  }

  async function end() {
    await order.forget();
    store.setState({ open: false });
  }

  const takeResult = order.forReceipt(async ({ contentBefore }) => {
    const { result } = store.getState();
    demand(result?.status === "completed", "原口播文案尚未完成");
    const isTaken = await field().apply(result.content, contentBefore);
    demand(isTaken, "原文案已被手动修改，保留当前内容；可复制此结果");
    await end();
  });

  const clear = order.forReceipt(async () => {
    const { status = "unconfirmed" } = store.getState().result ?? {};
    demand(status !== "unconfirmed", "请先核对原创作结果");
    await end();
  });

  /** Makes room for another script where the request never arrived. */
  const giveUp = order.forReceipt(async (receipt) => {
    if (await order.giveUp(receipt)) store.setState({ open: false });
  });

  const copy = () =>
    steps.run(async () => {
      const { content = "" } = store.getState().result ?? {};
      demand(await clipboard.write(content), "复制未完成，请长按文字选择复制");
    });

  function dismiss() {
    store.setState({ open: false });
    steps.clearError();
  }

  return {
    store,
    steps,
    open,
    /** What was sent runs to its end, and its receipt stays. */
    close() {},
    dismiss,
    setConsent: order.setConsent,
    generate,
    showPending,
    choose,
    confirm: submit,
    query: order.forReceipt(order.ask),
    resume,
    takeResult,
    clear,
    giveUp,
    copy,
  };
}

export type VoiceWritingFlow = ReturnType<typeof createVoiceWritingFlow>;

/** Nobody asked yet, so it is soon enough to say why nothing was found when somebody does. */
function unlessUnknown(error: unknown) {
  if (!(error instanceof RequestError && error.status === 404)) throw error;
}
