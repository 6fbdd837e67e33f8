import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { cameToNothing, isMissing, serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { videoCalls } from "@/films/videoCalls";
import { keepText } from "@/paid/keepText";
import { operationReceipts } from "@/paid/operationReceipts";
import { createTextOrder, type TextOrderState } from "@/paid/textOrder";
import { failAsUnreceived } from "@/paid/textRequests";
import { randomUuid } from "@/platform/random";
import { templateTool } from "../catalog/commerceTools";
import { legible } from "./copyLines";
import {
  type CopyQuote,
  type CopyReceipt,
  type CopyResult,
  type CopyScope,
  copyFits,
  copyKind,
  copyModel,
  copyReceiptKey,
  readCopyBinding,
  readCopyQuote,
  readCopyReceipt,
  readCopyResult,
  withCopyRule,
} from "./copyTask";

/** The request has its id from the price on, so that a repeated consent stays the same request. */
type PricedCopy = CopyQuote & Pick<CopyReceipt, "requestId">;

interface CopyState extends TextOrderState<PricedCopy, CopyReceipt, CopyResult> {
  /** The service doesn't know the request. It may still be on its way. */
  isUnregistered: boolean;
}

interface CopyActions {
  /** Takes the text into the form, or fails with the reason. */
  onUse(content: string): unknown;
  onClose(): void;
}

const titles = { selling: "商品卖点", script: "带货脚本", copy: "带货台词" };

/** Has a model look at pictures and write what a selling film says. Each form has one text at a time. */
export function createCopyFlow(scope: CopyScope, { onUse, onClose }: CopyActions) {
  const { accountId, teamId, toolId, templateId, input, applyKey = "" } = scope;
  const service = videoCalls(accountId, teamId);
  const receipts = operationReceipts(copyReceiptKey(scope), "电商文案", readCopyReceipt);
  const steps = createSteps("读取电商文案失败");
  const store = createStore<CopyState>(() => ({ consent: false, isUnregistered: false }));
  const { getState, setState } = store;
  const order = createTextOrder(store, {
    steps,
    service: () => ({ query, submit }),
    write,
    read: (reply, receipt) => readCopyResult(reply, scope, receipt),
    async accept(result, { requestId }) {
      setState({ result });
      const isWhole = result.status !== "completed" || result.content.trim() !== "";
      demand(isWhole, "模型未返回有效文案");
      const content = legible(result.content, scope);
      await keepText(scope, titles[copyKind(input)], { ...result, requestId, content });
    },
    notAgreed: "请重新获取报价",
  });

  const call = (action: "quote" | "submit", operation: string, fields = {}) =>
    service.post(action, {
      operation: `creation-script-${operation}`,
      profileId: toolId,
      ...fields,
    });

  async function write(known?: CopyReceipt, next?: CopyReceipt) {
    if (next) await receipts.create(next);
    else if (known) await receipts.clear(known);
  }

  async function query({ requestId }: CopyReceipt) {
    setState({ isUnregistered: false });
    return call("submit", "query", { requestId }).catch((error) => {
      if (isMissing(error)) setState({ isUnregistered: true });
      return failAsUnreceived(error);
    });
  }

  async function submit({ requestId, quoteToken }: CopyReceipt) {
    setState({ isUnregistered: false });
    return call("submit", "submit", { requestId, quoteToken }).catch(async (error) => {
      // Where nothing was done for certain, there is nothing to keep.
      if (cameToNothing(error)) await order.forget();
      throw error;
    });
  }

  async function askPrice() {
    const { copy, script, imageIds, actorPreset } = input;
    const isOfTemplate = toolId === templateTool.id;
    const isFitting = copy ? isOfTemplate && copy.templateId === templateId : !isOfTemplate;
    demand(isFitting, "台词生成与当前带货模版不一致");
    demand(imageIds.length > 0 || actorPreset, "请先选择商品或店铺图片");
    demand(script?.sellingPoint.trim() !== "", "请先填写或识别商品卖点");
    const ruled = copy ? input : withCopyRule((await call("quote", "models")).value, scope, input);
    const binding = readCopyBinding(ruled);
    const { value } = await call("quote", "quote", { model: copyModel.id, lumo: binding });
    const quote = { ...readCopyQuote(value, scope, binding), requestId: randomUuid() };
    setState({ quote, consent: false });
  }

  const open = () =>
    steps.run(async () => {
      const receipt = await receipts.read();
      if (!receipt) return askPrice();
      setState({ receipt });
      return order.ask(receipt);
    });

  const confirm = () =>
    steps.run(async () => {
      // The button stands beside the price: to press it is to agree.
      order.setConsent(true);
      const { requestId, binding, quoteToken, expiresAt } = order.agreed();
      if (expiresAt <= serviceNow()) {
        order.dropQuote();
        throw new Error("报价已到期，请重新获取报价");
      }
      const receipt = {
        requestId,
        quoteToken,
        binding: JSON.stringify(binding),
        applyKey,
        quote: { expiresAt },
      };
      await order.keep(receipt);
      order.dropQuote();
      await order.send(receipt);
    });

  const use = order.forReceipt(async (receipt) => {
    const { content = "" } = getState().result ?? {};
    const isUsable = copyFits(receipt, scope) && content.trim() !== "";
    demand(isUsable, "当前表单已变化，请保留原文案后重新核对");
    await onUse(content);
    await order.forget();
  });

  /** Leaves the text behind. A request that may still arrive, and cost something, has to stay. */
  const discard = order.forReceipt(async (receipt) => {
    const { status = "unconfirmed" } = getState().result ?? {};
    if (status !== "unconfirmed") await order.forget();
    else if (!(await order.giveUp(receipt))) return;
    onClose();
  });

  return {
    scope,
    store,
    steps,
    open,
    // What has begun goes on, and the next opening finds it.
    close() {},
    getQuote: () => steps.run(askPrice),
    confirm,
    query: order.forReceipt(order.ask),
    retrySubmit: order.forReceipt(order.send),
    use,
    discard,
  };
}

export type CopyFlow = ReturnType<typeof createCopyFlow>;
