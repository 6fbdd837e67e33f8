import { useEffect, useState } from "react";
import { useStore } from "zustand";
import type { StoreApi } from "zustand/vanilla";
import { isUserBusy, type StepState } from "@/core/flow/steps";

/** A store as screens see it. */
export type Readable<State> = Pick<StoreApi<State>, "getState" | "getInitialState" | "subscribe">;

/** What the controls of a paid tool need to know of its flow. */
export interface ToolFlow {
  store: Readable<{ ready: boolean; receipt?: object }>;
  steps: { state: Readable<StepState> };
}

/** Whether the user waits for a step. All controls are off meanwhile. */
export const useWaiting = ({ steps }: Pick<ToolFlow, "steps">): boolean =>
  useStore(steps.state, isUserBusy);

/** Whether the form is closed to changes. Its short opening need not show. */
export function useLocked({ store, steps }: ToolFlow): boolean {
  const isPending = useStore(store, ({ receipt }) => receipt !== undefined);
  const isUnread = useStore(store, ({ ready }) => !ready);
  const hasFailed = useStore(steps.state, ({ failed }) => failed);
  return useWaiting({ steps }) || isPending || (isUnread && hasFailed);
}

/** The last value that there was, for what slides out while it is gone. */
export function useLastKnown<Value>(value: Value | undefined): Value | undefined {
  const [last, setLast] = useState(value);
  if (value !== undefined && value !== last) setLast(value);
  return value ?? last;
}

/** Whether something has gone on for so long that it is worth showing. */
export function useLasting(isOn: boolean, milliseconds: number): boolean {
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    if (!isOn) return;
    const timer = setTimeout(() => setLong(true), milliseconds);
    return () => {
      clearTimeout(timer);
      setLong(false);
    };
  }, [isOn, milliseconds]);
  return isOn && isLong;
}

/** Whether an order has only just gone out: most are answered before there is anything to say. */
export function useJustSent({ steps }: Pick<ToolFlow, "steps">, isAnswered: boolean): boolean {
  const isSending = useStore(steps.state, ({ failed }) => !failed) && !isAnswered;
  return !useLasting(isSending, 1000) && isSending;
}
