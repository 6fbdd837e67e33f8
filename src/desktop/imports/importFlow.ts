import { createStore } from "zustand/vanilla";
import { createPendingRequest } from "@/core/flow/pendingRequest";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { randomUuid } from "@/platform/random";
import { queryOf } from "../projects/projectFields";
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

interface ImportState {
  transfers: DesktopImport[];
  page: number;
  hasMore: boolean;
  /** Asked for, but the service has not confirmed it. */
  pending?: DesktopImportIntent;
  /** Only when it is known what is pending may something new begin. */
  isLoaded: boolean;
  isPicking: boolean;
}

const pause = 1500;
const readAtOnce = 3;

/** Brings files of the team into one project of the desktop client, and follows them there. */
export function createImportFlow(place: ImportPlace) {
  const { accountId, teamId, projectId, capabilityId } = place;
  const isUsual = capabilityId === "ai_compose";
  const store = createStore<ImportState>(() => ({
    transfers: [],
    page: 1,
    hasMore: false,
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

  /** What was heard of last stands first. */
  function accept(value: unknown) {
    const transfer = readTransfer(value);
    const others = getState().transfers.filter(({ requestId }) => requestId !== transfer.requestId);
    setState({ transfers: [transfer, ...others] });
  }

  async function list(page: number) {
    const query = queryOf({
      teamId,
      projectId,
      page,
      capabilityId: isUsual ? undefined : capabilityId,
    });
    const { items, hasMore } = readPage(await call(`?${query}`), page);
    const ids = new Set(items.map(({ requestId }) => requestId));
    const earlier = getState().transfers.filter(({ requestId }) => !ids.has(requestId));
    setState({ transfers: page === 1 ? items : [...earlier, ...items], page, hasMore });
  }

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
    await list(1);
    const { pending, transfers } = getState();
    const hasArrived = transfers.some(
      ({ requestId, fileId }) => requestId === pending?.requestId && fileId === pending.fileId,
    );
    if (pending && hasArrived) await journal.finish(pending);
    setState({ isLoaded: true });
    if (notice) steps.setError(new Error(notice));
  }

  async function readLive() {
    const due = getState().transfers.filter(isLive).slice(0, readAtOnce);
    for (const { requestId } of due) accept(await find(requestId));
  }

  return {
    store,
    steps,
    open() {
      const wait = () => {
        const { transfers, isPicking } = getState();
        const { busy, failed } = steps.state.getState();
        return transfers.some(isLive) && !busy && !failed && !isPicking ? pause : undefined;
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
    readMore: () => steps.run(() => list(getState().page + 1)),
  };
}
export type ImportFlow = ReturnType<typeof createImportFlow>;
