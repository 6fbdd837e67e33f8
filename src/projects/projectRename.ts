import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { operationJournal } from "./operationJournal";
import { renaming } from "./operationKinds";
import type { CapabilityPlace } from "./projectFields";
import { createProjectOperation } from "./projectOperation";
import { createRecordList } from "./recordList";
import {
  type RenameIntent,
  renameHistory,
  renameIntent,
  renamePreflight,
  renameResult,
} from "./renameRecords";

interface Renamed extends CapabilityPlace {
  projectId: string;
}

/** Has the desktop client rename a project, unless somebody else has changed it meanwhile. */
export function createProjectRename(place: Renamed, reviewed?: RenameIntent, isReview = false) {
  const { accountId, teamId, capabilityId, projectId } = place;
  const filter = `&projectId=${encodeURIComponent(projectId)}`;
  const key = [accountId, teamId, capabilityId, projectId];
  const operation = createProjectOperation(place, {
    kind: renaming,
    journal: operationJournal(renaming.journal, key, (value) => renameIntent(value, place)),
    readResult: renameResult,
    bodyOf: ({ projectId, from, to, expectedRevision }) => ({
      projectId,
      from,
      to,
      expectedRevision,
    }),
    readSource: (value) => renamePreflight(value, place),
    filter,
  });
  const { store, steps } = operation;
  const { getState } = store;
  const history = createRecordList(
    place,
    renaming.path,
    (value) => renameHistory(value, place),
    filter,
  );

  return {
    ...operation,
    history,
    open: () =>
      operation.open(async () => {
        if (getState().pending) return;
        await history.load();
        if (getState().unreadable) return;
        if (reviewed) await operation.take(reviewed);
        else if (!isReview) await operation.readSource();
      }),
    rename: (name: string) =>
      steps.run(async () => {
        const { source } = getState();
        demand(source && !source.blocked, "请先核对原改名记录");
        const { name: from, revision: expectedRevision } = source.project;
        const intent = { version: 1, teamId, capabilityId, requestId: randomUuid(), projectId };
        const wish = { ...intent, from, to: name.trim(), expectedRevision };
        await operation.send(renameIntent(wish, place));
      }),
    leave: (tell: () => unknown) => steps.run(() => operation.handOver(tell)),
    restore: (intent: RenameIntent) => steps.run(() => operation.take(intent)),
  };
}
export type ProjectRename = ReturnType<typeof createProjectRename>;
