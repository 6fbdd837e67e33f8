import { demand, sameJson } from "@/core/records";
import type { OperationReceipt } from "../operationReceipts";
import { createTaskHistory } from "../taskHistory";
import { createFormPreview, type ShownFile } from "./formPreview";
import type { SavedStatus } from "./savedStates";
import { createSavedTask, type SavedPlace, type SavedTool } from "./savedTask";
import { savedHistoryWords } from "./savedWords";

interface RecordedTool<Form, Quote, Receipt, Task> extends SavedTool<Form, Quote, Receipt, Task> {
  historyWords?: Partial<ReturnType<typeof savedHistoryWords>>;
  /** What can be seen of the form. */
  shown: ShownFile<Form>;
}

/** A saved task with a page of the earlier ones, and a look at the file that it is made from. */
export function createRecordedTask<
  Form extends object,
  Quote extends { expiresAt: number },
  Receipt extends OperationReceipt & { form: Form },
  Task extends { requestId: string; status: SavedStatus; source?: object },
>(scope: SavedPlace, tool: RecordedTool<Form, Quote, Receipt, Task>) {
  const { accountId, teamId } = scope;
  const task = createSavedTask(scope, tool);
  const { service, readTask } = task;
  const words = { ...savedHistoryWords(tool.noun), ...tool.historyWords };
  const history = createTaskHistory(task, {
    // The service has one tool only, so no call names it.
    service: {
      ...service,
      list: (page) => service.list(page),
      hide: (requestIds) => service.hide([...requestIds].sort()),
    },
    owner: { teamId, profileId: tool.orders.profileId },
    readTask,
    acceptRow(known, fresh) {
      demand(sameJson(known.source, fresh.source), words.changed);
      return fresh;
    },
    words,
  });
  const { follow, leave, ...preview } = createFormPreview(task, {
    accountId,
    teamId,
    ...tool.shown,
  });

  return {
    ...task,
    ...history,
    ...preview,
    open() {
      follow();
      return task.open();
    },
    close() {
      leave();
      task.close();
    },
  };
}
