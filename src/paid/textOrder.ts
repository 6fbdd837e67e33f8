import type { StoreApi } from "zustand/vanilla";
import type { Steps } from "@/core/flow/steps";
import { demand } from "@/core/records";
import { demandVoid, neverArrived, type PricedRequest } from "./textRequests";

/** What the store of a flow holds of its text. */
export interface TextOrderState<Quote, Receipt, Result> {
  /** Waits for consent. */
  quote?: Quote;
  consent: boolean;
  /** Of the last text that was agreed to. */
  receipt?: Receipt;
  result?: Result;
}

type Call<Receipt> = (receipt: Receipt) => Promise<{ value: unknown }>;

interface TextOrderRules<Receipt, Result> {
  steps: Steps;
  service(receipt: Receipt): { query: Call<Receipt>; submit: Call<Receipt> };
  /** Writes the next receipt down in place of the known one; without a next one that is forgotten. */
  write(known: Receipt | undefined, next: Receipt | undefined): Promise<unknown>;
  read(reply: unknown, receipt: Receipt): Result;
  /** Takes what became of the text to where it belongs. */
  accept(result: Result, receipt: Receipt): unknown;
  notAgreed: string;
}

/**
 * The road of a text with a price, from consent to its end. Where the price comes from and where the text
 * goes is the flow's own affair. What fails goes to whoever runs the step.
 */
export function createTextOrder<Quote, Receipt extends PricedRequest, Result>(
  store: StoreApi<TextOrderState<Quote, Receipt, Result>>,
  rules: TextOrderRules<NoInfer<Receipt>, NoInfer<Result>>,
) {
  const { steps, service, write, read, accept, notAgreed } = rules;
  const { getState, setState } = store;

  async function take({ value }: { value: unknown }, receipt: Receipt) {
    await accept(read(value, receipt), receipt);
  }

  const ask = async (receipt: Receipt) => take(await service(receipt).query(receipt), receipt);

  async function forget() {
    await write(getState().receipt, undefined);
    setState({ receipt: undefined, result: undefined });
  }

  return {
    setConsent: (consent: boolean) => setState({ consent }),
    dropQuote: () => setState({ quote: undefined, consent: false }),

    /** The price that the user has agreed to. */
    agreed(): Quote {
      const { quote, consent } = getState();
      demand(quote && consent, notAgreed);
      return quote;
    },

    /** The receipt is written down before anything is sent. */
    async keep(receipt: Receipt) {
      await write(getState().receipt, receipt);
      setState({ receipt, result: undefined });
    },

    forget,

    send: async (receipt: Receipt) => take(await service(receipt).submit(receipt), receipt),
    ask,

    /** The same for a request that may never have arrived. Gives whether it has. */
    find: (receipt: Receipt): Promise<boolean> =>
      ask(receipt).then(
        () => true,
        (error) => {
          if (!neverArrived(error)) throw error;
          return false;
        },
      ),

    /** Whether there is room for another text now: only where the request can't arrive any more. */
    async giveUp(receipt: Receipt): Promise<boolean> {
      const reply = await service(receipt)
        .query(receipt)
        .catch((error) => demandVoid(error, receipt));
      if (reply) await take(reply, receipt);
      else await forget();
      return !reply;
    },

    /** A step for the last text, if there is one. */
    forReceipt: (step: (receipt: Receipt) => Promise<unknown>) => () =>
      steps.run(async () => {
        const { receipt } = getState();
        if (receipt) await step(receipt);
      }),
  };
}
