import { createPagedList } from "@/core/flow/pagedList";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { operationJournal } from "./operationJournal";
import { creating } from "./operationKinds";
import type { CapabilityPlace } from "./projectFields";
import { createProjectOperation } from "./projectOperation";
import {
  type CreatedProject,
  type ProjectIntent,
  projectHistory,
  projectIntent,
  projectResult,
} from "./projectRecords";

const pause = 350;
const mostReads = 5;

/** Has the desktop client create a project, once. */
export function createProjectCreation(place: CapabilityPlace) {
  const { accountId, teamId, capabilityId } = place;
  const operation = createProjectOperation(place, {
    kind: creating,
    journal: operationJournal(creating.journal, [accountId, teamId, capabilityId], (value) =>
      projectIntent(value, place),
    ),
    readResult: projectResult,
    bodyOf: ({ name }) => ({ name }),
  });
  const { store, steps } = operation;
  const { getState, setState } = store;

  let cursor = "";
  const history = createPagedList<{ intent: ProjectIntent }>({
    idOf: ({ intent }) => intent.requestId,
    async read(page) {
      const from = page === 1 ? "" : `&cursor=${encodeURIComponent(cursor)}`;
      const path = `mobile/desktop/projects?teamId=${teamId}&capabilityId=${capabilityId}${from}`;
      const { value } = await requestForAccount(accountId, path);
      const { items, nextCursor } = projectHistory(value, place);
      cursor = nextCursor ?? "";
      return { items: items.map((intent) => ({ intent })), hasMore: nextCursor !== null };
    },
  });

  /** The project, once it is sure that it can be used. */
  async function readyProject(): Promise<CreatedProject> {
    for (let reads = 0; reads < mostReads; reads += 1) {
      if (reads > 0) await new Promise((resolve) => setTimeout(resolve, pause));
      await operation.ask();
      const { outcome } = getState();
      if (outcome?.made) return outcome.made.project;
      if (outcome?.status !== "creating") break;
    }
    throw new Error("工程尚未确认可用，请继续核对原结果");
  }

  return {
    ...operation,
    history,
    open: () =>
      operation.open(async () => {
        if (!getState().pending) await history.load();
      }),
    create: (name: string) =>
      steps.run(async () => {
        demand(getState().isReady && !getState().unreadable, "当前仅可核对原创建记录");
        const intent = { version: 1, teamId, capabilityId, requestId: randomUuid() };
        await operation.send(projectIntent({ ...intent, name: name.trim() }, place));
      }),
    /** Gives the project to whoever wants to work in it. */
    hand: (onCreated: (project: CreatedProject) => unknown) =>
      steps.run(async () => {
        const project = await readyProject();
        try {
          await operation.handOver(() => onCreated(project));
        } catch (error) {
          // It stands among the projects now, and another one can be created.
          setState({ pending: undefined, outcome: undefined });
          throw error;
        }
      }),
    leave: () => steps.run(() => operation.finish()),
    /** Makes room for the next project. This one stands among the others. */
    another: () =>
      steps.run(async () => {
        await operation.finish();
        await history.load();
      }),
    restore: (intent: ProjectIntent) => steps.run(() => operation.take(intent)),
  };
}
export type ProjectCreation = ReturnType<typeof createProjectCreation>;
