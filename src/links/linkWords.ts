import * as v from "valibot";
import { demand, reader } from "@/core/records";
import { renewExpired } from "@/paid/renewExpired";
import { randomUuid } from "@/platform/random";
import { type LinkDesk, unlessUnknown } from "./linkDesk";
import { type LinkPaid, readLinkPaid, readLinkPaidResult, readLinkQuote } from "./linkRecords";

const readFound = reader(
  v.object({
    requestId: v.unknown(),
    id: v.nullish(v.string()),
    recoveryQuote: v.unknown(),
  }),
  "原识别回执已变化",
);

const notAgreed = "请重新核对并同意原识别报价";

/** The steps that buy the words of a video. No order goes out before it was asked whether there is one. */
export function createLinkWords({ calls, stored, store, held, context }: LinkDesk) {
  function heldPaid(message: string): LinkPaid {
    const { paid } = held(message);
    demand(paid, message);
    return paid;
  }

  async function accept(reply: unknown) {
    const { source } = held();
    const paid = heldPaid("原识别报价回执尚未保存");
    const result = readLinkPaidResult(reply, source, paid);
    const link = result.id ? await stored.confirmPaid(source.requestId, paid, result.id) : held();
    store.setState({ link, result, isPaidMissing: false });
  }

  /** Takes over what was ordered for the source, also from another phone; gives whether there is such. */
  async function find(canReplace = false): Promise<boolean> {
    const { source, paid } = held();
    if (!source.proof || context.purpose !== "text") return false;
    const reply = await unlessUnknown(calls.findPaid(source));
    if (!reply) return false;
    const { requestId, id, recoveryQuote: quote } = readFound(reply.value);
    const given = { requestId, quote, contentBefore: null, ...(id && { id }) };
    const found = readLinkPaid(given, source);
    readLinkPaidResult(reply.value, source, found);
    if (paid?.requestId === found.requestId) {
      demand(paid.quote.quoteToken === found.quote.quoteToken, "原识别报价已变化");
    } else {
      demand(!paid || canReplace, "原付费请求与本机不同，请先核对原识别回执");
      const link = await stored.replaceLinkPaid(source.requestId, found, paid?.requestId);
      store.setState({ link, quote: undefined, consent: false });
    }
    await accept(reply.value);
    return true;
  }

  async function query() {
    const paid = heldPaid("原识别报价回执尚未保存");
    const reply = await unlessUnknown(calls.queryPaid(paid));
    if (reply) return accept(reply.value);
    demand(!paid.id, "已确认识别任务暂未查到，保留原付费编号，不重新调用");
    store.setState({ isPaidMissing: true });
    await find(true);
  }

  async function getQuote() {
    const { source } = held("请先核对原链接完整音轨");
    demand(context.purpose === "text" && source.proof, "请先核对原链接完整音轨");
    const { value } = await calls.quote(source);
    store.setState({ quote: readLinkQuote(value, source), consent: false });
  }

  /** The receipt is stored before anything is sent. A price that ran out gives way to a new one. */
  async function confirm() {
    const { quote, consent, task } = store.getState();
    demand(quote && consent && task?.status === "prepared", notAgreed);
    await renewExpired(quote, getQuote);
    const { source, paid: earlier } = held();
    if (!earlier && (await find())) return;
    const paid = {
      requestId: earlier?.requestId ?? randomUuid(),
      quote,
      contentBefore: earlier?.contentBefore ?? source.contentBefore,
    };
    const link = await stored.replaceLinkPaid(source.requestId, paid, earlier?.requestId);
    store.setState({ link, quote: undefined, consent: false, result: undefined });
    await submit();
  }

  /** What never arrived is sent under its own id; once its price has run out, at a new one. */
  async function submit() {
    const paid = heldPaid("原识别报价回执尚未保存");
    const reply = await unlessUnknown(calls.queryPaid(paid));
    if (reply) {
      await accept(reply.value);
      if (store.getState().result?.status !== "not_submitted") return;
    } else {
      demand(!paid.id, "原已确认识别任务暂未查到，未重新收费");
      if (await find(true)) return;
      await renewExpired(paid.quote, () => {
        store.setState({ isPaidMissing: true });
        return getQuote();
      });
    }
    const { value } = await calls.submitPaid(heldPaid("原识别回执已变化"));
    await accept(value);
  }

  async function cancel(paid: LinkPaid) {
    await accept((await calls.cancelPaid(paid)).value);
    const isCancelled = store.getState().result?.status === "cancelled";
    demand(isCancelled, "原识别已提交，保留原任务与收费回执");
  }

  return { find, query, getQuote, confirm, submit, cancel };
}
