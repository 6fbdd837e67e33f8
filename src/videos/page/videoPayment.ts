import { serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { createPaidTask } from "@/paid/paidTask";
import type { Offered } from "@/paid/paidTool";
import type { VideoForm } from "../protocol/videoForm";
import type { VideoReceipt } from "../protocol/videoReceipt";
import type { VideoTask } from "../protocol/videoTask";
import { type PricedVideo, readFunds } from "./videoFunds";

type PaidVideo = ReturnType<typeof createPaidTask<VideoForm, PricedVideo, VideoReceipt, VideoTask>>;

/** A film is ordered only while the team has the points for it. */
export function createVideoPayment(
  { store, steps, words, ...task }: PaidVideo,
  accountId: string,
  receiptOf: (quote: Offered<PricedVideo>, form: VideoForm) => VideoReceipt,
) {
  const refreshFunds = () =>
    steps.run(async () => {
      const { quote } = store.getState();
      if (!quote) return;
      store.setState({ quote: { ...quote, funds: undefined }, consent: false });
      const funds = await readFunds(accountId, quote);
      store.setState({ quote: { ...quote, funds } });
    });

  /** The team's points are looked at once more before anything is stored or sent. */
  async function orderAgreed() {
    const { quote, form } = task.agreed();
    demand(quote.funds?.shortfall === 0, "请先核对本次报价对应的钱包余额");
    const funds = await readFunds(accountId, quote);
    if (!task.isOpen()) return;
    store.setState({ quote: { ...quote, funds } });
    demand(funds.shortfall === 0, "当前可用算力不足，请核对报价余额");
    demand(quote.expiresAt > serviceNow(), words.expired);
    await task.order(receiptOf(quote, form));
  }

  return {
    refreshFunds,
    async confirm() {
      await steps.run(orderAgreed);
      // A consent is good for one attempt, and a price that has run out makes way for a new one.
      task.setConsent(false);
      const { quote } = store.getState();
      if (quote && quote.expiresAt <= serviceNow()) store.setState({ quote: undefined });
    },
  };
}
