import type { StoreApi } from "zustand/vanilla";
import { RequestError } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import type { RelayedRequest, RelayPlace } from "@/desktop/relay/relayRecords";
import { randomUuid } from "@/platform/random";
import { matrixCalls } from "./matrixCalls";
import type { MatrixInput } from "./matrixInput";
import { type MatrixSaved, readMatrixSaved } from "./matrixRecords";
import { type MatrixTask, matrixCanLeave, matrixLatestTask, readMatrixTask } from "./matrixTask";

export interface PublishingState {
  /** What was stored has been read: nothing is planned before. */
  isLoaded: boolean;
  /** The plan that was asked for and, once agreed to, the publishing. It is stored before it is sent. */
  saved?: MatrixSaved;
  task?: MatrixTask;
}

/** Carries out one plan, once: whatever gets lost, it is sent and asked about under the same id. */
export function createPublishing(place: RelayPlace, store: StoreApi<PublishingState>) {
  const { accountId, teamId } = place;
  const { getState, setState } = store;
  const calls = matrixCalls(place);
  const record = storedRecord(
    `tarvo.mobile.matrix.v1:${accountId}:${teamId}`,
    (value) => readMatrixSaved(value, teamId),
    { name: "矩阵方案记录", unsaved: "矩阵方案记录尚未保存，未提交" },
  );

  async function save(saved?: MatrixSaved) {
    await record.change(() => saved);
    setState({ saved });
  }

  /** The only door for what the service says of the publishing. */
  async function accept({ value }: { value: unknown }): Promise<MatrixTask> {
    const { saved } = getState();
    demand(saved?.intent, "原发布确认未保存");
    const { draft, intent } = saved;
    const expected = { draftRequestId: draft.requestId, input: draft.input };
    const task = readMatrixTask(value, teamId, expected);
    const { requestId } = task;
    if (requestId !== intent.requestId) await save({ ...saved, intent: { ...intent, requestId } });
    show(task);
    return task;
  }

  const show = (fresh: MatrixTask) =>
    setState(({ task }) => ({ task: matrixLatestTask(task, fresh) }));

  return {
    /** Where the request for a plan is kept. What comes of the plan is noted beside it. */
    planRecord: {
      async readOrSetAside() {
        const { record: saved, notice } = await record.readOrSetAside();
        setState({ saved, isLoaded: true });
        return { record: saved?.draft, notice };
      },
      write: (draft: RelayedRequest<MatrixInput>) => save(readMatrixSaved({ draft }, teamId)),
      remove: () => save(),
    },
    show,
    async query() {
      const { saved } = getState();
      if (!saved?.intent) return;
      const reply = await calls.ofDraft(saved.draft.requestId).catch((error: unknown) => {
        if (!(error instanceof RequestError) || error.status !== 404) throw error;
        setState({ task: undefined });
        throw new Error("尚未查到原确认。可继续查询、按原编号确认，或先停止原确认。");
      });
      await accept(reply);
    },
    /** The agreement is stored before it is sent; sent again, it is the same one. */
    async submit() {
      const { saved } = getState();
      demand(saved, "请先核对方案");
      const draftRequestId = saved.draft.requestId;
      const { intent = { teamId, requestId: randomUuid(), draftRequestId } } = saved;
      if (!saved.intent) await save({ ...saved, intent });
      await accept(await calls.submit(intent));
    },
    async stop() {
      const { intent } = getState().saved ?? {};
      if (intent) await accept(await calls.cancel(intent));
    },
    /** Asks to confirm the same batch once more, always under the same id. */
    async confirmAgain() {
      const { saved, task } = getState();
      const isOpen =
        task && !task.notSubmitted && task.batchId === undefined && !task.stopRequested;
      demand(saved?.intent && isOpen, "请核对原任务");
      const { retryId = randomUuid() } = saved.intent;
      await save({ ...saved, intent: { ...saved.intent, retryId } });
      await accept(await calls.confirmAgain(task.requestId, retryId));
    },
    /** Another plan may take its place only once nothing more can come of it. */
    async demandOver() {
      const { intent } = getState().saved ?? {};
      if (!intent) return;
      const task = await accept(await calls.read(intent.requestId));
      demand(matrixCanLeave(task), "原确认尚未停止，请先核对原继续发布记录");
    },
  };
}
