import { createStore } from "zustand/vanilla";
import { createPagedList, type ListState, unread } from "@/core/flow/pagedList";
import { createPendingRequest } from "@/core/flow/pendingRequest";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { randomUuid } from "@/platform/random";
import { queryOf } from "@/projects/projectFields";
import { canImport, importProfiles } from "./importProfiles";
import {
  type DesktopImport,
  type DesktopImportIntent,
  type ImportPlace,
  importIntentReader,
  importPageReader,
  importReader,
  isLive,
  readKnownImport,
} from "./importRecords";

/** The rows are the transfers into this project. */
interface ImportState extends ListState<DesktopImport> {
  /** Asked for, but the service has not confirmed it. */
  pending?: DesktopImportIntent;
  /** Only when it is known what is pending may something new begin. */
  isLoaded: boolean;
  isPicking: boolean;
}

const pause = 1500;
const readAtOnce = 3;

/**
 * Brings files of the team into one project of the desktop client, and follows them there. `onComputer` gets
 * what each answer tells of the client.
 */
export function createImportFlow(
  place: ImportPlace,
  onComputer: (isOnline?: boolean | null) => void = () => {},
) {
  const { accountId, teamId, projectId, capabilityId } = place;
  const isUsual = capabilityId === "ai_compose";
  const store = createStore<ImportState>(() => ({
    ...unread,
    isLoaded: false,
    isPicking: false,
  }));
  const { getState, setState } = store;
  const steps = createSteps("原素材传输结果待确认");
  const readTransfer = importReader(place);
  const readPage = importPageReader(place);
  const key = `tarvo.mobile.desktop-import.v1:${accountId}:${teamId}:${projectId}`;
  const record = storedRecord(isUsual ? key : `${key}:${capabilityId}`, importIntentReader(place), {
    name: "素材提交记录",
    unsaved: "原素材提交记录保存尚未确认，未发送新传输",
  });
  const journal = createPendingRequest(
    record,
    {
      other: "已有原素材提交待核对，请先核对原提交",
      changed: "原素材提交记录已变化，请重新进入核对",
    },
    (pending) => setState({ pending }),
  );
  let stop = () => {};

  const call = async (path: string, body?: object) =>
    (await requestForAccount(accountId, `mobile/desktop/imports${path}`, body)).value;

  const find = (requestId: string) => call(`/${requestId}?${queryOf({ teamId })}`);

  /** A new one stands first. The others keep their places, or a tap would meet another one. */
  function accept(value: unknown) {
    const transfer = readTransfer(value);
    onComputer(transfer.computerOnline);
    const { rows } = getState();
    const isKnown = rows.some(({ requestId }) => requestId === transfer.requestId);
    if (isKnown) list.replace(transfer);
    else setState({ rows: [transfer, ...rows] });
  }

  const named = isUsual ? {} : { capabilityId };
  const list = createPagedList<DesktopImport>(
    {
      idOf: ({ requestId }) => requestId,
      read: async (page) =>
        readPage(await call(`?${queryOf({ teamId, projectId, page, ...named })}`), page),
    },
    store,
  );

  async function submit(intent: DesktopImportIntent) {
    const answer = await journal.send(intent, async ({ fileId, requestId }) => {
      const wish = { teamId, projectId, fileId, requestId, capabilityId };
      const value = await call("", wish);
      const isKnown = Reflect.get(Object(value), "status") === "existing";
      return isKnown ? find(readKnownImport(value, intent).requestId) : value;
    });
    accept(answer);
    await journal.finish(intent);
  }

  /** Until this has worked, nobody knows what is pending, and nothing new begins. */
  async function load() {
    const notice = await journal.restore();
    await list.load();
    const { pending, rows } = getState();
    const hasArrived = rows.some(
      ({ requestId, fileId }) => requestId === pending?.requestId && fileId === pending.fileId,
    );
    if (pending && hasArrived) await journal.finish(pending);
    setState({ isLoaded: true });
    if (notice) steps.setError(new Error(notice));
  }

  async function readLive() {
    const due = getState().rows.filter(isLive).slice(0, readAtOnce);
    for (const { requestId } of due) accept(await find(requestId));
  }

  return {
    store,
    steps,
    open() {
      const wait = () => {
        const { rows, isPicking } = getState();
        const { busy, failed } = steps.state.getState();
        return rows.some(isLive) && !busy && !failed && !isPicking ? pause : undefined;
      };
      stop = poll([store, steps.state], wait, () => steps.run(readLive, true));
      return steps.run(load);
    },
    close: () => stop(),
    showPicker: (isPicking: boolean) => setState({ isPicking }),
    async pick(file: CloudFile) {
      const { isLoaded, pending } = getState();
      if (!isLoaded || pending) return;
      await steps.run(async () => {
        const { id: fileId, name } = readCloudFile(file, teamId);
        const profile = importProfiles[capabilityId];
        demand(canImport(profile, file), profile.refusal);
        setState({ isPicking: false });
        await submit({ teamId, projectId, fileId, name, requestId: randomUuid() });
      });
    },
    submitAgain: () =>
      steps.run(async () => {
        const { pending } = getState();
        if (pending) await submit(pending);
      }),
    read: ({ requestId }: DesktopImport) => steps.run(async () => accept(await find(requestId))),
    resume: ({ requestId }: DesktopImport) =>
      steps.run(async () => accept(await call(`/${requestId}/retry`, { teamId }))),
    stop: ({ requestId, fileId }: Pick<DesktopImport, "requestId" | "fileId">) =>
      steps.run(async () => {
        const wish = { teamId, projectId, fileId, capabilityId };
        accept(await call(`/${requestId}/cancel`, wish));
        const { pending } = getState();
        if (pending?.requestId === requestId) await journal.finish(pending);
      }),
    readList: () => steps.run(load),
    readMore: () => steps.run(list.more),
  };
}
export type ImportFlow = ReturnType<typeof createImportFlow>;
