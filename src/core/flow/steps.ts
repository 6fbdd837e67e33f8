import { createStore } from "zustand/vanilla";
import { errorText } from "../errorText";
import { demand } from "../records";

export interface StepState {
  /** A step runs, or one of the user's waits for a timed read to end. */
  busy: boolean;
  /** The step is a timed read: no spinner, and controls stay in use. */
  timed: boolean;
  /** The last step failed; timed reads wait for the user. */
  failed: boolean;
  error: string;
}

/** Whether the user waits for a step. A timed read is nothing to wait for. */
export const isUserBusy = ({ busy, timed }: StepState) => busy && !timed;

/**
 * Runs the steps of one tool, one at a time. A user's step that is asked for during a timed read
 * begins once that has ended; during another of the user's steps it is dropped.
 */
export function createSteps(fallback: string) {
  const state = createStore<StepState>(() => ({
    busy: false,
    timed: false,
    failed: false,
    error: "",
  }));
  let reading: Promise<unknown> = Promise.resolve();

  const clearError = () => state.setState({ error: "" });
  const setError = (error: unknown, otherwise = fallback) =>
    state.setState({ error: errorText(error, otherwise) });

  const isTaken = () => isUserBusy(state.getState());

  /** Takes the state for a step of the user at once, and begins it after the timed read. */
  async function asUser<T>(step: () => Promise<T>, change: Partial<StepState> = {}): Promise<T> {
    const { busy: isReading } = state.getState();
    state.setState({ busy: true, timed: false, ...change });
    if (isReading) await reading;
    return step();
  }

  /**
   * What went wrong before stays readable until a timed read has brought better news. Where no step had
   * failed there is none: what the user was only told stays until their next step.
   */
  async function readTimed(step: () => Promise<unknown>): Promise<boolean> {
    const { failed: hadFailed } = state.getState();
    state.setState({ busy: true, timed: true });
    const failure = await step().then(
      () => undefined,
      (error: unknown) => ({ error: errorText(error, fallback) }),
    );
    // A step of the user that waits has taken the state.
    if (isTaken()) return !failure;
    if (hadFailed) clearError();
    state.setState({ busy: false, failed: !!failure, ...failure });
    return !failure;
  }

  /** True when the step was done; its failure is shown, not thrown. */
  async function run(step: () => Promise<unknown>, timed = false): Promise<boolean> {
    if (timed && state.getState().busy) return false;
    if (timed) {
      const read = readTimed(step);
      reading = read;
      return read;
    }
    if (isTaken()) return false;
    try {
      await asUser(step, { failed: false, error: "" });
      state.setState({ busy: false });
      return true;
    } catch (error) {
      state.setState({ busy: false, failed: true, error: errorText(error, fallback) });
      return false;
    }
  }

  /** Like a step of the user, but its failure goes to the caller. */
  async function hold<T>(action: () => Promise<T>): Promise<T> {
    demand(!isTaken(), "上一步操作尚未完成，请稍后再试");
    try {
      return await asUser(action);
    } finally {
      state.setState({ busy: false });
    }
  }

  return { state, run, hold, setError, clearError };
}

export type Steps = ReturnType<typeof createSteps>;
