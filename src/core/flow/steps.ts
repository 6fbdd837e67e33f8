import { createStore } from "zustand/vanilla";
import { errorText } from "../errorText";

export interface StepState {
  /** A step runs; controls are disabled. */
  busy: boolean;
  /** The step that runs is a timed read, which shows no spinner. */
  timed: boolean;
  /** The last step failed; timed reads wait for the user. */
  failed: boolean;
  error: string;
}

/** Runs the steps of one tool, one at a time. A step asked for while another runs is dropped. */
export function createSteps(fallback: string) {
  const state = createStore<StepState>(() => ({
    busy: false,
    timed: false,
    failed: false,
    error: "",
  }));

  const clearError = () => state.setState({ error: "" });
  const setError = (error: unknown, otherwise = fallback) =>
    state.setState({ error: errorText(error, otherwise) });

  /** True when the step was done; its failure is shown, not thrown. */
  async function run(step: () => Promise<unknown>, timed = false): Promise<boolean> {
    if (state.getState().busy) return false;
    // What went wrong before stays readable until a timed read has brought better news.
    state.setState(timed ? { busy: true, timed } : { busy: true, timed, failed: false, error: "" });
    try {
      await step();
      state.setState({ busy: false, failed: false, ...(timed && { error: "" }) });
      return true;
    } catch (error) {
      state.setState({ busy: false, failed: true, error: errorText(error, fallback) });
      return false;
    }
  }

  /** Like a step, but its failure goes to the caller. */
  async function hold<T>(action: () => Promise<T>): Promise<T> {
    state.setState({ busy: true, timed: false });
    try {
      return await action();
    } finally {
      state.setState({ busy: false });
    }
  }

  return { state, run, hold, setError, clearError };
}

export type Steps = ReturnType<typeof createSteps>;
