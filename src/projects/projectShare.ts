import { serviceNow } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { clipboard } from "@/platform/clipboard";
import { randomUuid } from "@/platform/random";
import { operationJournal } from "./operationJournal";
import { sharing } from "./operationKinds";
import type { CapabilityPlace } from "./projectFields";
import { createProjectOperation } from "./projectOperation";
import { createRecordList, keepCurrent } from "./recordList";
import {
  type ShareIntent,
  shareHistory,
  shareIntent,
  sharePreflight,
  shareResult,
} from "./shareRecords";

interface Shared extends CapabilityPlace {
  projectId: string;
}

/**
 * Has a code made with which other teams can receive a project. The code is never stored on the phone:
 * it is read again whenever it is needed.
 */
export function createProjectShare(place: Shared, reviewed?: ShareIntent, isReview = false) {
  const { accountId, teamId, capabilityId, projectId } = place;
  const filter = `&projectId=${encodeURIComponent(projectId)}`;
  const key = [accountId, teamId, capabilityId, projectId];
  const operation = createProjectOperation(place, {
    kind: sharing,
    keepsCommands: reviewed !== undefined,
    journal: operationJournal(
      sharing.journal,
      reviewed ? [...key, "record", reviewed.requestId] : key,
      (value) => shareIntent(value, place),
      reviewed,
    ),
    readResult: shareResult,
    bodyOf: ({ projectId }) => ({ projectId }),
    readSource: (value) => sharePreflight(value, place),
    filter,
  });
  const { store, steps } = operation;
  const { getState } = store;
  const history = createRecordList(
    place,
    sharing.path,
    (value) => shareHistory(value, place),
    filter,
  );
  keepCurrent(history, store);

  async function readList() {
    if (reviewed) return;
    await history.load();
    if (!isReview) await operation.readSource();
  }

  return {
    ...operation,
    history,
    open: () => operation.open(readList),
    readList: () => steps.run(readList),
    /** A new code takes the place of the project's earlier one. */
    share: () =>
      steps.run(async () => {
        const { isReady, unreadable } = getState();
        demand(isReady && !unreadable && !isReview, "请先核对原工程共享记录");
        await operation.readSource();
        demand(!getState().source?.blocked, "此项目有待核对共享，请先在记录中处理原操作");
        await operation.makeRoom("请先核对或停止原共享");
        const wish = { version: 1, teamId, capabilityId, projectId, requestId: randomUuid() };
        await operation.send(shareIntent(wish, place));
      }),
    restore: (intent: ShareIntent) =>
      steps.run(async () => {
        await operation.makeRoom("请先处理当前原共享");
        await operation.take(intent);
      }),
    /** Gives whether the code is on the clipboard. */
    copy: () =>
      steps.run(async () => {
        await operation.ask();
        const made = getState().outcome?.made;
        demand(made && made.expiresAt > serviceNow(), "共享码已失效，请重新核对");
        const isCopied = await clipboard.write(made.code).catch(() => false);
        demand(isCopied, "系统未确认复制，请长按上方共享码复制");
      }),
  };
}
export type ProjectShare = ReturnType<typeof createProjectShare>;
