/*
 * Follows one film that was ordered earlier. Each reading, timed or asked for, ends in accept,
 * which checks the answer, merges it into the store and passes it to onUpdated; archive ends there
 * too. The task in the store and the busy and failed flags of the steps decide together whether
 * another reading is due. open starts the polling and close ends it.
 */
import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { demand, sameJson } from "@/core/records";
import { videoCalls } from "@/films/videoCalls";
import { queryOriginalVideo } from "@/films/videoRequests";
import { latestVideoTask, type VideoTask } from "@/films/videoTask";
import { isFinal, isMoving } from "@/paid/taskStates";
import { readNativeReferenceTask } from "./referenceTask";

export interface RecordScope {
  accountId: string;
  profileId: number;
  /** As the history knew it. */
  original: VideoTask;
  /** Told of all that is heard of it. */
  onUpdated?(task: VideoTask): void;
}

/** One film that was ordered before, followed for as long as it moves. It costs nothing to look. */
export function createRecordFlow({ accountId, profileId, original, onUpdated }: RecordScope) {
  const { teamId, requestId } = original;
  const calls = videoCalls(accountId, teamId);
  const steps = createSteps("原视频记录暂时无法读取");
  const store = createStore(() => ({ task: original }));
  let stopReading = () => {};

  async function accept(value: unknown, isTimed = false): Promise<VideoTask> {
    const { task: known } = store.getState();
    const fresh = readNativeReferenceTask(value, teamId, profileId, requestId);
    // An id or input that isn't known yet can't disagree, so the first answer may fill it in.
    // After that a different one is refused before the store changes.
    const isSame =
      (!known.id || fresh.id === known.id) && (!known.input || sameJson(fresh.input, known.input));
    demand(isSame, "原视频记录的编号或输入已变化");
    const task = latestVideoTask(known, fresh, { keepPreview: isTimed });
    store.setState({ task });
    onUpdated?.(task);
    return task;
  }

  const read = (isTimed = false) =>
    steps.run(
      () =>
        queryOriginalVideo(store.getState().task, calls.read, (value) => accept(value, isTimed)),
      isTimed,
    );

  // Undefined means that no reading is due: while a step runs, after a failure, or once the film
  // no longer moves. Without the check for failure, a lost connection would be tried again every
  // 5000 ms.
  function nextRead(): number | undefined {
    const { busy, failed } = steps.state.getState();
    return !busy && !failed && isMoving(store.getState().task) ? 5000 : undefined;
  }

  return {
    store,
    steps,
    open() {
      // Opening twice would otherwise leave the earlier poll running beside the new one.
      stopReading();
      stopReading = poll([store, steps.state], nextRead, () => read(true));
      if (!isFinal(original)) return read(true);
    },
    close: () => stopReading(),
    query: () => read(),
    archive: () =>
      steps.run(async () => accept((await calls.archive(store.getState().task)).value)),
  };
}
