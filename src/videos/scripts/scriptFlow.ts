import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { cameToNothing } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { readVideoDraft, saveVideoDraft } from "@/core/storage/drafts";
import { keepText } from "@/paid/keepText";
import { renewExpired } from "@/paid/renewExpired";
import { taskService } from "@/paid/taskService";
import { createTextOrder } from "@/paid/textOrder";
import { failAsUnreceived, neverArrived } from "@/paid/textRequests";
import { randomUuid } from "@/platform/random";
import { catalogueReader } from "./scriptCatalogue";
import { isScriptPending, type ScriptScope, type ScriptState, scriptFits } from "./scriptState";
import {
  readScriptQuote,
  readScriptReceipt,
  readScriptResult,
  readScriptVideoContext,
  type ScriptImage,
  type ScriptQuote,
  type ScriptReceipt,
  scriptReceiptKey,
  scriptSourceInput,
  scriptUsesImage,
} from "./scriptTask";

/** Takes the finished text into the form. */
type Apply = (content: string, reference?: ScriptImage) => Promise<unknown>;

/** Has a model write the words of a film. Its receipt stays until the next script is ordered. */
export function createScriptFlow(scope: ScriptScope, onApply: Apply) {
  const { accountId, teamId, profileId, templateId, source } = scope;
  const service = taskService({
    accountId,
    teamId,
    path: "mobile/creation-script",
    noun: "文案",
    deadline: 30_000,
  });
  const key = scriptReceiptKey(accountId, teamId, profileId, templateId);
  const usesImage = scriptUsesImage(profileId);
  const steps = createSteps("文案结果待核对，请保留原请求");
  const store = createStore<ScriptState>(() => ({
    ready: false,
    topic: "",
    consent: false,
    isUnsent: false,
  }));
  const { getState, setState } = store;
  const order = createTextOrder(store, {
    steps,
    service: () => ({
      query: (receipt) => service.query(receipt).catch(failAsUnreceived),
      submit,
    }),
    write: (_, receipt) => write(receipt),
    read: readScriptResult,
    async accept(result) {
      setState({ result });
      await keepText(scope, result.topic || "创意描述", result);
    },
    notAgreed: "请重新核对当前文案报价",
  });
  /** What lies under the key, so that another sheet's order is never overwritten. */
  let stored: string | null = null;

  async function loadCatalogue() {
    const { value } = await service.models({ profileId });
    const catalogue = catalogueReader(teamId, profileId)(value);
    setState({ catalogue });
    return catalogue;
  }

  const ask = (receipt: ScriptReceipt) =>
    order.ask(receipt).catch((error) => {
      throw neverArrived(error) ? new Error("尚未查到原文案请求，请按原编号重试。") : error;
    });

  /** Takes up the order that is stored, where the sheet doesn't know it yet. */
  async function readStored() {
    const text = await readVideoDraft(key);
    if (text === null || text === stored) return;
    const receipt = readScriptReceipt(text, teamId, profileId, templateId);
    stored = text;
    const { topic } = receipt.quote;
    setState({ receipt, topic, result: undefined, quote: undefined, isUnsent: false });
  }

  /** Nobody asked for these reads, so whatever the user taps meanwhile comes after them. */
  const open = () =>
    steps.run(async () => {
      await readStored();
      setState({ ready: true });
      const { receipt } = getState();
      const reads = await Promise.allSettled([loadCatalogue(), receipt && ask(receipt)]);
      for (const read of reads) if (read.status === "rejected") throw read.reason;
    }, true);

  async function askPrice() {
    const known = getState().catalogue;
    const catalogue = known?.items.length ? known : await loadCatalogue();
    const [model] = catalogue.items;
    demand(model, "当前没有对应的现有模型，已跳过文案生成");
    demand(!isScriptPending(getState()), "请先核对原文案请求，未发起新的生成");
    const topic = usesImage ? "" : getState().topic;
    const asked = {
      templateId: catalogue.templateIdSupported ? templateId : undefined,
      videoContext: catalogue.videoContextSupported
        ? readScriptVideoContext(scope.videoContext)
        : undefined,
    };
    const { value } = await service.quote({
      profileId,
      model: model.id,
      ...(usesImage ? scriptSourceInput(source) : { topic }),
      ...asked,
    });
    const wish = { ...asked, model: model.id, topic, profileId, source };
    setState({ quote: readScriptQuote(value, teamId, wish), consent: false });
  }

  /** Refuses a price that was for something else than the form asks for now. */
  function demandAgreed(): ScriptQuote {
    const quote = order.agreed();
    const { topic } = getState();
    const fits = scriptFits(scope, getState());
    const isOfTopic = usesImage || quote.topic === topic.trim();
    demand(isOfTopic, "短剧主题已变化，请重新核对文案报价");
    demand(fits.context, "视频参数已变化，请重新核对剧本报价");
    demand(fits.picture, "商品图已变化，请重新核对剧本报价");
    const isOfTemplate = quote.templateId === undefined || quote.templateId === templateId;
    demand(isOfTemplate, "模板已变化，请核对原文案");
    return quote;
  }

  const submit = ({ requestId, quote: { quoteToken } }: ScriptReceipt) =>
    service.post("submit", { profileId, requestId, quoteToken }, 120_000).catch((error) => {
      // Whoever knows that nothing was done is free to ask for another script.
      if (cameToNothing(error)) setState({ isUnsent: true });
      throw error;
    });

  async function write(receipt?: ScriptReceipt) {
    const text = receipt ? JSON.stringify(receipt) : null;
    await saveVideoDraft(key, text, stored).catch(async (error) => {
      // It may be there all the same, or another sheet was first.
      await readStored();
      throw error;
    });
    stored = text;
  }

  const confirm = () =>
    steps.run(async () => {
      const quote = demandAgreed();
      await renewExpired(quote, askPrice);
      const receipt: ScriptReceipt = {
        teamId,
        profileId,
        ...(templateId !== undefined && { templateId }),
        requestId: randomUuid(),
        quote,
      };
      await order.keep(receipt);
      order.dropQuote();
      setState({ isUnsent: false });
      await order.send(receipt);
    });

  const apply = () =>
    steps.run(async () => {
      const { result } = getState();
      const fits = scriptFits(scope, getState());
      demand(fits.topic, "当前主题与原文案不同，请核对后使用");
      demand(fits.picture, "原剧本对应另一张商品图，请按当前参考图重新生成");
      demand(fits.context, "视频参数已变化，请按当前参数重新生成剧本");
      if (result) await onApply(result.content, result.reference);
    });

  return {
    scope,
    store,
    steps,
    open,
    // What has begun goes on, and the next opening finds it.
    close() {},
    quoteScript: () => steps.run(askPrice),
    confirm,
    query: order.forReceipt(ask),
    retrySubmit: order.forReceipt(order.send),
    giveUp: order.forReceipt(order.giveUp),
    apply,
    setConsent: order.setConsent,
    cancelQuote: order.dropQuote,
    /** Another topic has another price. */
    setTopic: (topic: string) => setState({ topic, quote: undefined, consent: false }),
  };
}

export type ScriptFlow = ReturnType<typeof createScriptFlow>;
