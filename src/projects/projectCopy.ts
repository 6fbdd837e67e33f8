import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { type CopyIntent, copyHistory, copyIntent, copyPreflight, copyResult } from "./copyRecords";
import { operationJournal } from "./operationJournal";
import { copying } from "./operationKinds";
import type { CapabilityPlace } from "./projectFields";
import { createProjectOperation } from "./projectOperation";
import { createRecordList, keepCurrent } from "./recordList";
import { type ProjectName, reloadProjectNames } from "./reloadProjectNames";

interface Copied extends CapabilityPlace {
  /** Of the operation by which the project was received. */
  receiveRequestId: string;
}

const longestName = 60;

/** What a copy is called unless the user says otherwise. No sign is cut in half. */
export function copyName(source: string): string {
  const cut = `${source} 副本`.slice(0, longestName);
  return cut.replace(/[\ud800-\udbff]$/, "");
}

/** Has the desktop client make a project of the team's own from one that it has received. */
export function createProjectCopy(place: Copied, reviewed?: CopyIntent) {
  const { accountId, teamId, capabilityId, receiveRequestId } = place;
  const filter = `&receiveRequestId=${receiveRequestId}`;
  const slot = reviewed ? ["record", reviewed.requestId] : ["source", receiveRequestId];
  const operation = createProjectOperation(place, {
    kind: copying,
    journal: operationJournal(
      copying.journal,
      [accountId, teamId, capabilityId, ...slot],
      (value) => copyIntent(value, place),
      reviewed,
    ),
    readResult: copyResult,
    bodyOf: ({ receiveRequestId, name }) => ({ receiveRequestId, name }),
    readSource: (value) => copyPreflight(value, place),
    filter,
  });
  const { store, steps } = operation;
  const { getState } = store;
  const history = createRecordList(
    place,
    copying.path,
    (value) => copyHistory(value, place),
    filter,
  );
  keepCurrent(history, store);

  /** Whoever shows the projects gets their list with the copy in it, before the copy is forgotten. */
  async function tell(onNames: (names: ProjectName[]) => unknown) {
    const { status, made } = getState().outcome ?? {};
    if (status !== "ready") return;
    const names = await reloadProjectNames(place, "原副本已保存");
    const isListed = names.some(({ id }) => id === made?.project.id);
    demand(isListed, "原副本已保存，项目列表尚未确认，请重试");
    if (operation.isOpen()) await onNames(names);
  }

  return {
    ...operation,
    history,
    open: () =>
      operation.open(async () => {
        if (reviewed) return;
        await history.load();
        const { pending, unreadable } = getState();
        if (!pending && !unreadable) await operation.readSource();
      }),
    readList: () => steps.run(history.load),
    look: () => steps.run(operation.readSource),
    copy: (name: string) =>
      steps.run(async () => {
        const { pending, unreadable, source } = getState();
        demand(!pending && !unreadable && source, "请先核对原副本记录和来源");
        const wish = { version: 1, teamId, capabilityId, requestId: randomUuid() };
        await operation.send(copyIntent({ ...wish, receiveRequestId, name: name.trim() }, place));
      }),
    leave: (onClose: () => unknown, onNames?: (names: ProjectName[]) => unknown) =>
      steps.run(async () => {
        await operation.ask();
        operation.demandEnd("请先核对原副本");
        if (onNames) await tell(onNames);
        await operation.handOver(onClose);
      }),
    restore: (intent: CopyIntent) =>
      steps.run(async () => {
        await operation.makeRoom("请先核对当前原副本");
        await operation.take(intent);
      }),
  };
}
export type ProjectCopy = ReturnType<typeof createProjectCopy>;
