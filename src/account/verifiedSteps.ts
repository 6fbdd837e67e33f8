import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { createSteps } from "@/core/flow/steps";
import { RequestError, serviceNow } from "@/core/net/accountClient";
import { onForegroundChange } from "@/platform/foreground";
import { useSecondsUntil } from "./useSecondsUntil";

type VerifiedSteps = ReturnType<typeof createVerifiedSteps>;

/** How long no code is asked for after the service has said that it was too much. */
const pause = 60_000;

export const isRefusal = (error: unknown, status: number) =>
  error instanceof RequestError && error.status === status;

/**
 * The steps of a request that is verified by SMS: one at a time, and the request is asked about again
 * whenever the user comes back into the app. That is mostly with a code from a message, so it must lock
 * no field.
 */
export function createVerifiedSteps(fallback: string) {
  const { state, run: runStep, setError } = createSteps(fallback);
  const sending = createStore(() => ({ pausedUntil: 0 }));
  let isOpen = false;
  let stopListening = () => {};

  const run = (step: () => Promise<unknown>, timed = false) =>
    runStep(async () => {
      try {
        await step();
      } catch (error) {
        if (isRefusal(error, 429)) sending.setState({ pausedUntil: serviceNow() + pause });
        throw error;
      }
    }, timed);

  function open(askAgain: () => Promise<unknown>) {
    isOpen = true;
    stopListening = onForegroundChange((isForeground) => {
      if (isForeground) run(askAgain, true);
    });
  }

  function close() {
    isOpen = false;
    stopListening();
  }

  return { state, sending, run, setError, open, close, isOpen: () => isOpen };
}

/** The whole seconds until another code may be asked for. */
export function useSendWait({ sending }: VerifiedSteps, retryAt = 0): number {
  const pausedUntil = useStore(sending, (state) => state.pausedUntil);
  return useSecondsUntil(Math.max(retryAt, pausedUntil), serviceNow);
}
