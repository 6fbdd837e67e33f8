import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { isMissing } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { linkCalls } from "./linkCalls";
import type { LinkContext } from "./linkContext";
import { createLinkReceiptStorage } from "./linkReceiptStorage";
import {
  type LinkPaidResult,
  type LinkQuote,
  type LinkSourceTask,
  type LinkState,
  readLinkSourceTask,
} from "./linkRecords";

interface LinkFlowState {
  /** What the phone had kept was read. */
  ready: boolean;
  /** The link that is being read; it stays until its result was taken or given up. */
  link?: LinkState;
  /** How it stands, as far as the service has told this page. */
  task?: LinkSourceTask;
  result?: LinkPaidResult;
  quote?: LinkQuote;
  consent: boolean;
  /** The service knows nothing of the link, or of the order for its words. */
  isSourceMissing: boolean;
  isPaidMissing: boolean;
  /** The sheet that shows all this. */
  isOpen: boolean;
  /** The app is in the foreground. */
  isActive: boolean;
}

export const nothingKnown = {
  task: undefined,
  result: undefined,
  quote: undefined,
  consent: false,
  isSourceMissing: false,
  isPaidMissing: false,
};

export type LinkDesk = ReturnType<typeof createLinkDesk>;

/** What all steps for a link work on. */
export function createLinkDesk(accountId: string, context: LinkContext) {
  const calls = linkCalls(accountId, context);
  const stored = createLinkReceiptStorage(accountId, context);
  const store = createStore<LinkFlowState>(() => ({
    ...nothingKnown,
    ready: false,
    isOpen: false,
    isActive: true,
  }));

  function held(message = "请先核对原链接请求"): LinkState {
    const { link } = store.getState();
    demand(link, message);
    return link;
  }

  async function acceptTask(reply: unknown) {
    const { source } = held();
    const task = readLinkSourceTask(reply, source);
    const link = task.proof ? await stored.prove(source.requestId, task.proof) : held();
    store.setState({ link, task, isSourceMissing: false });
  }

  async function querySource() {
    const reply = await unlessUnknown(calls.querySource(held().source));
    if (reply) await acceptTask(reply.value);
    else store.setState({ isSourceMissing: true });
  }

  return {
    context,
    calls,
    stored,
    store,
    steps: createSteps("原链接结果待核对"),
    held,
    acceptTask,
    querySource,
  };
}

/** Nothing where the service knows nothing of what it is asked for. */
export const unlessUnknown = <Reply>(reply: Promise<Reply>): Promise<Reply | undefined> =>
  reply.catch((error) => {
    if (!isMissing(error)) throw error;
    return undefined;
  });
