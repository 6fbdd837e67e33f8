import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { isUserBusy, type StepState, type Steps } from "@/core/flow/steps";
import { cameToNothing } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import type { StoredRecord } from "@/core/storage/storedRecord";
import { randomUuid } from "@/platform/random";
import type { RelayAnswer, RelayClient } from "./relayClient";
import type { RelayedRequest } from "./relayRecords";

/**
 * What is known of a request. "expired" has ended without anything to use, "unconfirmed" may still have
 * been heard. It is "" until something was heard of one that was stored.
 */
export type RelayedState = "" | "pending" | "completed" | "expired" | "unconfirmed";

interface CurrentRequest<Input extends object, Selection extends object> {
  request?: RelayedRequest<Input, Selection>;
  state: RelayedState;
  /** The desktop client has answered, but with something that can't be used any more. */
  isRefused?: boolean;
  /** What was stored has been read: nothing is sent before. */
  isLoaded: boolean;
}

type Kept = "readOrSetAside" | "write" | "remove";

interface Rules<Input extends object, Selection extends object> {
  relay: RelayClient;
  /** Where it outlasts the app. Without one it is forgotten with the page. */
  record?: Pick<StoredRecord<RelayedRequest<Input, Selection>>, Kept>;
  /** Uses what the desktop client has answered, or refuses it. */
  take(request: RelayedRequest<Input, Selection>, value: unknown): void;
}

/** The one request that a page has sent to the desktop client. Another one takes its place. */
export function createRelayedRequest<
  Input extends object = object,
  Selection extends object = object,
>(rules: Rules<Input, Selection>) {
  type Request = RelayedRequest<Input, Selection>;
  const { relay, record, take } = rules;
  const store = createStore<CurrentRequest<Input, Selection>>(() => ({
    state: "",
    isLoaded: !record,
  }));
  const { getState, setState } = store;
  const isCurrent = ({ requestId }: Request) => getState().request?.requestId === requestId;

  async function ask(request: Request, call: (request: Request) => Promise<RelayAnswer>) {
    const show = (state: RelayedState, isRefused = false) =>
      isCurrent(request) && setState({ state, isRefused });
    const { status, value } = await call(request).catch((error: unknown) => {
      show(cameToNothing(error) ? "expired" : "unconfirmed");
      throw error;
    });
    if (!isCurrent(request)) return;
    try {
      if (status === "completed") take(request, value);
      show(status);
    } catch (error) {
      // An answer that can't be used is an answer all the same: asked again, it would be the same.
      show("expired", true);
      throw error;
    }
  }

  function current(): Request {
    const { request } = getState();
    demand(request, "没有待核对的电脑操作");
    return request;
  }

  /** Asks again. Whoever has to wait on learns whether the desktop client is there at all. */
  async function waitOn() {
    await ask(current(), relay.query);
    if (getState().state === "pending") await relay.connect();
  }

  /** What is due by itself, if anything. */
  const next = () => (getState().state === "pending" ? waitOn : undefined);

  return {
    store,
    next,
    /** Reads what was stored, and gives what to tell the user when that makes no sense. */
    async restore(): Promise<string> {
      if (!record) return "";
      const { record: request, notice } = await record.readOrSetAside();
      setState({ request, state: "", isLoaded: true });
      return notice;
    },
    async send(wish: Omit<Request, "requestId" | "teamId">) {
      demand(getState().isLoaded, "原操作回执尚未读取");
      const { teamId } = relay.place;
      const request: Request = { teamId, requestId: randomUuid(), ...wish };
      await record?.write(request);
      setState({ request, state: "pending" });
      await ask(request, relay.send);
    },
    /** Sends the same again: the service knows it by its id. */
    resend: () => ask(current(), relay.send),
    query: () => ask(current(), relay.query),
    waitOn,
    /** It is never sent again. What the desktop client has made of it stays there. */
    async forget() {
      await record?.remove();
      setState({ request: undefined, state: "" });
    },
    /** Asks again for as long as the desktop client is at it. Gives how to stop that. */
    follow: (steps: Steps, pause: number) =>
      poll(
        [store, steps.state],
        () => (next() && !steps.state.getState().busy ? pause : undefined),
        () => steps.run(waitOn, true),
      ),
  };
}
export type RelayedRequestFlow<Input extends object = object> = ReturnType<
  typeof createRelayedRequest<Input>
>;

/** Whether the computer may still answer what it was asked last. */
export const isOpenQuestion = ({ state }: { state: RelayedState }) =>
  state === "pending" || state === "unconfirmed";

/** Nothing else is begun while the last request may still bring something. */
export const isLocked = (
  steps: StepState,
  request: Pick<CurrentRequest<object, object>, "isLoaded" | "state">,
) => isUserBusy(steps) || !request.isLoaded || isOpenQuestion(request);
