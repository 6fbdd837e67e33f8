import { demand } from "@/core/records";
import { readFunds } from "@/films/videoFunds";
import type { VideoTask } from "@/films/videoTask";
import type { createPaidTask } from "@/paid/paidTask";
import type { Offered } from "@/paid/paidTool";
import type { VideoForm } from "./videoForm";
import type { PricedVideo } from "./videoQuote";
import type { VideoReceipt } from "./videoReceipts";

type PaidVideo = ReturnType<typeof createPaidTask<VideoForm, PricedVideo, VideoReceipt, VideoTask>>;

/** A film is ordered only while the team has the points for it. */
export function createVideoPayment(
  { store, steps, ...task }: PaidVideo,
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
    await task.renewPrice();
    const { quote, form } = task.agreed();
    demand(quote.funds?.shortfall === 0, "请先核对本次报价对应的钱包余额");
    const funds = await readFunds(accountId, quote);
    if (!task.isOpen()) return;
    store.setState({ quote: { ...quote, funds } });
    demand(funds.shortfall === 0, "当前可用算力不足，请核对报价余额");
    // It may have run out meanwhile.
    await task.renewPrice();
    await task.order(receiptOf(quote, form));
  }

  return {
    refreshFunds,
    /** A consent is good for one attempt. */
    confirm: () => steps.run(() => orderAgreed().finally(() => task.setConsent(false))),
  };
}
