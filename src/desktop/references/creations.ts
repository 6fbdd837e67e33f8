import type { StoreApi } from "zustand/vanilla";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createPagedList } from "@/core/flow/pagedList";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { queryOf } from "@/projects/projectFields";
import type { RelayClient } from "../relay/relayClient";
import {
  type ReferenceReceipt,
  type ReferenceTarget,
  type ReferenceTask,
  referenceHistory,
  referenceReceipt,
  referenceTask,
  referenceTerminal,
} from "./referenceRecords";

export interface CreationState extends OperationState<ReferenceReceipt, ReferenceTask> {
  /** Whose earlier creations are listed. */
  projectId: string;
  /** One of them, where the user looks at it. */
  opened?: ReferenceTask;
}

/** What the desktop client was asked to keep: the one that is stored until its user goes on, and the earlier ones. */
export function createCreations(relay: RelayClient, store: StoreApi<CreationState>) {
  const { accountId, teamId } = relay.place;
  const { getState, setState } = store;
  const making = createJournaledOperation<ReferenceReceipt, ReferenceTask>(store, {
    record: storedRecord(
      `tarvo.mobile.avatar-reference.v1:${accountId}:${teamId}`,
      (value) => referenceReceipt(value, teamId),
      { name: "形象创建记录", unsaved: "原形象创建记录保存尚未确认，未发送新创建" },
    ),
    words: {
      other: "已有形象创建待核对，请重新进入原任务",
      changed: "形象回执已变化，请重新进入核对",
    },
    query: (pending) => ask(pending),
    onAnswer: show,
  });
  const history = createPagedList<ReferenceTask>({
    idOf: ({ requestId }) => requestId,
    async read(page) {
      const { projectId } = getState();
      const value = await call(`?${queryOf({ teamId, projectId, page })}`);
      return referenceHistory(value, teamId, projectId, page);
    },
  });

  const call = async (path: string, body?: object) =>
    (await requestForAccount(accountId, `mobile/avatar-references${path}`, body)).value;

  function show(task: ReferenceTask) {
    history.replace(task);
    if (getState().opened?.requestId === task.requestId) setState({ opened: task });
  }

  /** Asks how a creation stands, or first has it go on or stop. */
  async function ask(target: ReferenceTarget, wish?: "retry" | "cancel") {
    const { requestId, projectId, fileId } = target;
    const value = wish
      ? await call(`/${requestId}/${wish}`, { teamId, fileId, projectId })
      : await call(`/${requestId}?${queryOf({ teamId })}`);
    const task = referenceTask(value, teamId, target);
    relay.hear(task.computerOnline);
    return task;
  }

  return {
    history,
    restore: making.restore,
    ask: making.ask,
    follow: making.follow,
    /** It may be an earlier one or the one that is stored. */
    async tell(target: ReferenceTarget, wish?: "retry" | "cancel") {
      const task = await ask(target, wish);
      const { pending } = getState();
      if (pending?.requestId === task.requestId) await making.accept(task, pending);
      else show(task);
    },
    /** What was stored goes out again as it is. */
    submit: (newReceipt: () => ReferenceReceipt) =>
      making.send(getState().pending ?? newReceipt(), async (receipt) => {
        const { requestId, projectId, fileId, name, consent } = receipt;
        const wish = { teamId, requestId, projectId, fileId, name, consent };
        return referenceTask(await call("", wish), teamId, receipt);
      }),
    /** Makes room for another one. */
    async finish() {
      const { pending, outcome } = getState();
      demand(pending && outcome && referenceTerminal(outcome), "请先核对原形象结果");
      await making.finish(pending);
      setState({ outcome: undefined });
    },
  };
}
