/*
 * Leads a film from the user's consent to an address that plays. `prepare` stores a wish and then
 * sends it; the answer, like that to a query, goes through `accept`, which brings the stored wish
 * and the state up to date and fetches the address once the copy is ready. While the copy is under
 * way, a poll repeats the query. The stored wish outlives the flow, so a request that got lost can
 * be sent again under its own number.
 */
import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { cloudPreview } from "@/library/cloudCalls";
import { randomUuid } from "@/platform/random";
import type { AnalysisTaskScope } from "./analysisTask";
import {
  type AnalysisPreviewIntent,
  readPreviewIntent,
  readSourcePreview,
  type SourcePreview,
} from "./sourcePreview";

interface PreviewState {
  /** As the service last told it. */
  preview?: SourcePreview;
  /** What was asked for, until the film can be played. */
  intent?: AnalysisPreviewIntent;
  /** A signed address of the film. */
  url: string;
}

const pause = 2000;
const working = ["preparing", "uploading"];

/** What leads on when no copy is there, and none is on its way. */
export function nextPreparation({ preview, intent }: PreviewState) {
  // A removed copy hands on no intent, so `prepare` draws a new number. For "retry" the stored
  // intent is handed on, and its own kind, "resume", is what gets sent, not the "start" given
  // here.
  if (preview?.status === "removed")
    return { title: "重新准备原视频预览", kind: "rebuild" } as const;
  if (preview?.status === "retry")
    return { title: "继续准备原预览", kind: "start", intent } as const;
  if (preview?.status !== "not_started") return undefined;
  const title = intent ? "按原编号核对准备" : "准备原视频预览";
  return { title, kind: "start", intent } as const;
}

/**
 * Has the desktop client bring the film of an analysis into the team's library, from where phones play it.
 * The service tells how that stands for the task, whoever has asked for it.
 */
export function createSourcePreviewFlow(accountId: string, scope: AnalysisTaskScope) {
  const { teamId, taskId } = scope;
  const path = `mobile/desktop/tasks/${taskId}/source-preview`;
  const record = storedRecord(
    `tarvo.mobile.analysis-preview.v1:${accountId}:${teamId}:${taskId}`,
    (value) => readPreviewIntent(value, scope),
    { name: "原视频预览准备记录", unsaved: "原视频预览准备记录尚未保存，未提交" },
  );
  const steps = createSteps("原视频预览待核对");
  const store = createStore<PreviewState>(() => ({ url: "" }));
  const { getState, setState } = store;
  let isOpen = false;
  let stopReading = () => {};

  async function persist(intent?: AnalysisPreviewIntent) {
    // Storage comes before the state: if writing throws, the state stays as it was and `prepare`
    // sends nothing.
    if (intent) await record.write(intent);
    else await record.remove();
    setState({ intent });
  }

  async function accept({ value }: { value: unknown }) {
    const preview = readSourcePreview(value, scope);
    const { status, requestId } = preview;
    // Once the film is ready the wish is done with. Any other answer with a number turns the wish
    // into one that resumes that number. "not_started" without a number leaves a stored wish
    // alone, so that it can be sent again.
    if (status === "ready") await persist();
    else if (requestId)
      await persist({ teamId, taskId, requestId, kind: "resume", storageConsent: true });
    setState({ preview });
    // An answer that comes after `close` is still kept, but fetches no address.
    if (status === "ready" && isOpen) await readLink();
  }

  async function readLink() {
    const { file } = getState().preview ?? {};
    if (!file) return;
    const { url, file: found } = await cloudPreview(teamId, file.id, accountId);
    demand(found.id === file.id, "原视频播放文件不匹配");
    setState({ url });
  }

  const query = async () => accept(await requestForAccount(accountId, `${path}?teamId=${teamId}`));

  async function submit({ requestId, kind }: AnalysisPreviewIntent) {
    // "start" adds nothing to the request, while "resume" adds `{ resume: true }`.
    const way = kind === "start" ? {} : { [kind]: true };
    const wish = { teamId, requestId, storageConsent: true, ...way };
    await accept(await requestForAccount(accountId, path, wish));
  }

  async function prepare() {
    const next = nextPreparation(getState());
    if (!next) return;
    const { kind } = next;
    // A known wish goes out again under its old number, so that a repeat does not become a second
    // copy.
    const known = "intent" in next ? next.intent : undefined;
    const intent = known ?? {
      teamId,
      taskId,
      requestId: randomUuid(),
      kind,
      storageConsent: true as const,
    };
    await persist(intent);
    await submit(intent);
  }

  return {
    store,
    steps,
    async open() {
      isOpen = true;
      // Nothing is due while a step runs, after one has failed, or while the computer is offline.
      const isDue = () => {
        const { preview } = getState();
        const { busy, failed } = steps.state.getState();
        const isMoving = preview?.computerOnline && working.includes(preview.status);
        return isMoving && !busy && !failed ? pause : undefined;
      };
      // Polling can be set up before the first answer, since nothing is due without a preview.
      stopReading = poll([store, steps.state], isDue, () => steps.run(query, true));
      let notice = "";
      await steps.run(async () => {
        const stored = await record.readOrSetAside();
        notice = stored.notice;
        setState({ intent: stored.record });
        await query();
      });
      if (notice) steps.setError(new Error(notice));
    },
    close() {
      isOpen = false;
      stopReading();
    },
    prepare: () => steps.run(prepare),
    query: () => steps.run(query),
    readLink: () => steps.run(readLink),
  };
}
export type SourcePreviewFlow = ReturnType<typeof createSourcePreviewFlow>;
