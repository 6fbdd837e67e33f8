import { demand } from "@/core/records";
import { randomUuid, sha256 } from "@/platform/random";
import { operationJournal } from "./operationJournal";
import { receiving } from "./operationKinds";
import type { CapabilityPlace } from "./projectFields";
import { createProjectOperation } from "./projectOperation";
import {
  type ReceiveIntent,
  receiveHistory,
  receiveIntent,
  receivePreflight,
  receiveResult,
  teamProjectShareCode,
} from "./receiveRecords";
import { createRecordList, keepCurrent } from "./recordList";

/** Has the desktop client receive a project of another team. What it gets can only be read. */
export function createProjectReceive(place: CapabilityPlace, reviewed?: ReceiveIntent) {
  const { accountId, teamId, capabilityId } = place;
  const key = [accountId, teamId, capabilityId];
  /** The digest of the code whose project was asked for last. */
  let lookedAt = "";
  const operation = createProjectOperation(place, {
    kind: receiving,
    journal: operationJournal(
      receiving.journal,
      reviewed ? [...key, "record", reviewed.requestId] : key,
      (value) => receiveIntent(value, place),
      reviewed,
    ),
    readResult: receiveResult,
    bodyOf: ({ codeHash }) => ({ codeHash }),
    readSource: (value) => receivePreflight(value, place, lookedAt),
  });
  const { store, steps } = operation;
  const { getState, setState } = store;
  const history = createRecordList(place, receiving.path, (value) => receiveHistory(value, place));
  keepCurrent(history, store);

  async function codeIn(pasted: string) {
    const code = teamProjectShareCode(pasted);
    return { code, codeHash: await sha256(code) };
  }

  return {
    ...operation,
    history,
    open: () =>
      operation.open(async () => {
        if (!reviewed) await history.load();
      }),
    readList: () => steps.run(history.load),
    /** Reads what a code would bring. */
    look: (pasted: string) =>
      steps.run(async () => {
        const { code, codeHash } = await codeIn(pasted);
        lookedAt = codeHash;
        await operation.readSource({ code });
      }),
    /** Another code was typed: what is known belongs to the one before. */
    forgetSource: () => setState({ source: undefined }),
    receive: (pasted: string) =>
      steps.run(async () => {
        const { isReady, unreadable, pending, source } = getState();
        demand(isReady && !unreadable, "请先核对原接收记录");
        const { code, codeHash } = await codeIn(pasted);
        if (pending) demand(codeHash === pending.codeHash, "请粘贴这一次登记的原共享码，不能更换");
        else {
          const isSeen = source?.codeHash === codeHash && !source.blocked;
          demand(isSeen, "请先核对当前共享工程，或恢复已有原接收");
        }
        const wish = { version: 1, teamId, capabilityId, requestId: randomUuid(), codeHash };
        setState({ source: undefined });
        await operation.send(pending ?? receiveIntent(wish, place), { code });
      }),
    another: () =>
      steps.run(async () => {
        await operation.makeRoom("请先核对原接收");
        await history.load();
      }),
    restore: (intent: ReceiveIntent) =>
      steps.run(async () => {
        await operation.makeRoom("请先核对或停止当前原接收");
        await operation.take(intent);
      }),
  };
}
export type ProjectReceive = ReturnType<typeof createProjectReceive>;
