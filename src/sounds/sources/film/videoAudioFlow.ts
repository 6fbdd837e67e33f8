import { createStore } from "zustand/vanilla";
import { poll } from "@/core/flow/poll";
import { createSteps } from "@/core/flow/steps";
import { RequestError, type ServiceReply } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import type { CloudFile } from "@/library/cloudRecords";
import { filmWords, type UploadEntry } from "@/library/upload/directUploadSource";
import { taskService } from "@/paid/taskService";
import { randomUuid } from "@/platform/random";
import type { SelectSound, SoundPlace } from "../soundPlace";
import {
  readVideoAudioReceipt,
  readVideoAudioTask,
  type VideoAudioReceipt,
  type VideoAudioStatus,
  type VideoAudioTask,
} from "./videoAudioTask";

interface VideoAudioState {
  /** What lies over the page: the choice of a film, or what becomes of its sound. */
  shown?: "picker" | "result";
  receipt?: VideoAudioReceipt;
  task?: VideoAudioTask;
}

const pause = 1500;
const moving: (VideoAudioStatus | undefined)[] = ["processing", "save_pending"];
export const isOver = (task?: { status: VideoAudioStatus }) =>
  task !== undefined && ["failed", "blocked", "cancelled", "removed"].includes(task.status);

/** Where a film of the phone gets into the team's library. */
const filmEntry = (profileId: SoundPlace["profileId"]): UploadEntry => ({
  ...filmWords,
  mark: { audioExtractProfile: profileId },
  allowedMediaKinds: ["video"],
  foreign: "原视频取音频上传不属于当前入口，请保留原回执核对",
  limit: { type: "video/", most: 300 * 1024 * 1024, refusal: "请选择300MB以内的完整视频文件" },
});

/** Takes the sound out of a film that the user brings, one film at a time. It costs nothing. */
export function createVideoAudio(place: SoundPlace) {
  const { accountId, teamId, profileId } = place;
  const service = taskService({ accountId, teamId, path: "mobile/video-audio", noun: "音频" });
  const stored = storedRecord(
    `tarvo.mobile.video-audio-receipt.v1:${accountId}:${teamId}:${profileId}`,
    (receipt) => readVideoAudioReceipt(receipt, place),
    { name: "取音频回执", unsaved: "原取音频回执尚未保存" },
  );
  const store = createStore<VideoAudioState>(() => ({}));
  const steps = createSteps("原取音频结果待核对");
  let stopReading = () => {};

  /** Gives what to tell the user when the stored receipt can't be read. */
  async function restore(): Promise<string> {
    const { record: receipt, notice } = await stored.readOrSetAside();
    const isSame = receipt?.requestId === store.getState().receipt?.requestId;
    store.setState({ receipt, ...(!isSame && { task: undefined }) });
    return notice;
  }

  function held(): VideoAudioReceipt {
    const { receipt } = store.getState();
    demand(receipt, "原取音频回执已变化");
    return receipt;
  }

  const change = (edit: (receipt: VideoAudioReceipt) => VideoAudioReceipt | undefined) =>
    stored.change((receipt) => {
      demand(receipt?.requestId === held().requestId, "原取音频回执已更新，未清理其他操作");
      return edit(receipt);
    });

  async function accept({ value }: ServiceReply) {
    const task = readVideoAudioTask(value, held());
    const { source } = task;
    if (source && !held().sourceSha256) {
      const receipt = await change((known) => ({ ...known, sourceSha256: source.sha256 }));
      store.setState({ receipt });
    }
    store.setState({ task });
  }

  async function forget() {
    await change(() => undefined);
    store.setState({ receipt: undefined, task: undefined });
  }

  const query = async () => accept(await service.query(held()));

  /** What the service refuses to begin with leaves room for another film. */
  async function submit() {
    const { requestId, file } = held();
    try {
      await accept(await service.post("submit", { profileId, requestId, fileId: file.id }));
    } catch (error) {
      const isRefused = error instanceof RequestError && error.requestState === "not_applied";
      if (isRefused) await forget();
      throw error;
    }
  }

  const delay = () => {
    const { shown, task } = store.getState();
    const { busy, failed } = steps.state.getState();
    const isAwaited = shown === "result" && moving.includes(task?.status);
    return isAwaited && !busy && !failed ? pause : undefined;
  };

  /** Shows what becomes of the last film, or asks for one. */
  async function begin() {
    let notice = "";
    const isRead = await steps.run(async () => {
      notice = await restore();
    });
    const isPending = store.getState().receipt !== undefined;
    store.setState({ shown: isPending || !isRead ? "result" : "picker" });
    if (isPending) await steps.run(query);
    else if (notice) steps.setError(new Error(notice));
  }

  /** Takes the film once it is in the library. From then on its receipt is here, not with the upload. */
  async function take(file: CloudFile) {
    const receipt = await stored.change((known) => {
      demand(!known || known.file.id === file.id, "已有原取音频操作待核对");
      return known ?? { teamId, profileId, requestId: randomUuid(), file };
    });
    store.setState({ receipt, task: undefined, shown: "result" });
    steps.run(submit);
  }

  return {
    accountId,
    teamId,
    entry: filmEntry(profileId),
    store,
    steps,
    begin,
    take,
    leave: () => store.setState({ shown: undefined }),
    /** A sound that is there already stays in the library. */
    chooseAnother: () =>
      steps.run(async () => {
        const { receipt, task } = store.getState();
        if (receipt) {
          demand(task?.status === "ready", "请先核对原视频取音频请求");
          await forget();
        }
        store.setState({ shown: "picker" });
      }),
    query: () => steps.run(query),
    submit: () => steps.run(submit),
    /** Ends what came to nothing, or never arrived. A sound that is there after all stays. */
    finish: () =>
      steps.run(async () => {
        const { requestId, file } = held();
        const order = { profileId, fileId: file.id };
        await accept(await service.post(`requests/${requestId}/cancel`, order));
        if (!isOver(store.getState().task)) return;
        await forget();
        store.setState({ shown: undefined });
      }),
    /** The receipt goes only once the sound was taken, whether or not the page is still there. */
    use: (onSelect: SelectSound) =>
      steps.run(async () => {
        const { task } = store.getState();
        demand(task && "file" in task, "原完整音轨尚未归档");
        await onSelect(task.file);
        await forget();
        store.setState({ shown: undefined });
      }),
    open() {
      stopReading = poll([store, steps.state], delay, () => steps.run(query, true));
    },
    close: () => stopReading(),
  };
}

export type VideoAudioFlow = ReturnType<typeof createVideoAudio>;
