import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import type { ServiceReply } from "@/core/net/accountClient";
import { videoCalls } from "@/films/videoCalls";
import type { VideoTask } from "@/films/videoTask";
import { creationReceipts } from "../creation/creationReceipts";
import { acceptLumoVideoRecord, readLumoVideoRecord } from "../lumoVideoTask";

export interface RecordScope {
  accountId: string;
  teamId: number;
  /** As the history knew it. */
  initialTask: VideoTask;
}

const goesOn = ({ status, archive }: VideoTask) =>
  status === "preparing" || status === "processing" || archive?.status === "copying";

/** One selling film that was ordered before, followed for as long as it moves. */
export function createRecordFlow({ accountId, teamId, initialTask }: RecordScope) {
  const { requestId } = initialTask;
  const calls = videoCalls(accountId, teamId);
  const steps = createSteps("原视频记录暂不可读");
  const store = createStore(() => ({ task: initialTask }));
  let stopReading = () => {};

  const load = (ask: () => Promise<ServiceReply>, isTimed = false) =>
    steps.run(async () => {
      const shown = readLumoVideoRecord(store.getState().task, teamId, requestId);
      const { value } = await ask();
      store.setState({ task: acceptLumoVideoRecord(shown, value) });
    }, isTimed);

  const read = () => calls.read(`mobile/video/requests/${requestId}?teamId=${teamId}`);

  /** The page that leads on would show the same film once more. What it can't read it tells itself. */
  async function release() {
    const { lumoEntry } = initialTask;
    if (!lumoEntry) return;
    const receipts = creationReceipts({ accountId, teamId, ...lumoEntry });
    const pending = await receipts.read().catch(() => undefined);
    if (pending?.requestId === requestId) await receipts.clear(pending);
  }

  function nextRead(): number | undefined {
    const { busy, failed } = steps.state.getState();
    return !busy && !failed && goesOn(store.getState().task) ? 4500 : undefined;
  }

  return {
    store,
    steps,
    open() {
      stopReading();
      stopReading = poll([store, steps.state], nextRead, () => load(read, true));
      return load(read, true);
    },
    close: () => stopReading(),
    query: () => load(read),
    /** Leaves the film behind, whose order is over. */
    leave: () => steps.run(release),
    archive: () => load(() => calls.archive(store.getState().task)),
  };
}
