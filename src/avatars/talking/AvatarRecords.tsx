/*
 * Lists the talking films of a team by giving the shared SavedRecords its words, notes and covers.
 * Each function here turns a task into what one part of the list shows, and closing an order that
 * was not sent goes to flow.finish.
 */
import { homeTools } from "@/home/tools";
import type { RecordsView } from "@/paid/records/useRecords";
import { SavedRecords } from "@/paid/saved/SavedRecords";
import type { SavedStatus } from "@/paid/saved/savedStates";
import { savedRecordWords } from "@/paid/saved/savedWords";
import { RecordFilm } from "./RecordFilm";
import type { VideoAvatarFlow } from "./videoAvatarFlow";
import type { VideoAvatarTask } from "./videoAvatarTask";

const videoAvatarStatusLabels: Record<SavedStatus, string> = {
  processing: "数字人制作中",
  awaiting_resume: "原数字人待继续",
  unconfirmed: "原数字人提交结果待核对",
  save_pending: "数字人成片保存待核对",
  blocked: "原数字人任务待核对",
  failed: "数字人制作未完成",
  ready: "数字人制作已完成",
  removed: "原数字人成片已移除",
  cancelled: "未提交操作已关闭",
};

const words = {
  ...savedRecordWords("口播", homeTools[327].title),
  titles: videoAvatarStatusLabels,
  play: "播放口播数字人成片",
  unplayable: "原数字人成片暂不可播放",
  resume: "继续原口播任务",
  retry: "按原回执核对口播提交",
};

/**
 * The length is left out while the task has none; a duration of 5 adds "5.0秒" to the note.
 */
const describe = ({ status, duration }: VideoAvatarTask) => ({
  title: videoAvatarStatusLabels[status],
  note: `标准模式${duration === undefined ? "" : ` · ${duration.toFixed(1)}秒`}`,
});

/**
 * An order can be shown only with its source, as the ratio comes from the measured film: 720 by
 * 1280 gives "720:1280".
 */
function orderOf({ source, fullAudioSeconds = 0, points }: VideoAvatarTask) {
  if (!source) return undefined;
  const { width, height } = source.video;
  const note = `标准模式 · 完整配音 ${fullAudioSeconds.toFixed(1)}秒 · ${points} AIGC算力`;
  return { note, ratio: `${width}:${height}` };
}

const coverOf =
  (place: Pick<VideoAvatarFlow, "accountId" | "teamId">) => (task: VideoAvatarTask) => {
    // A ready task shows its finished film and the others show the film of the person they were
    // made from. A ready task without a file gets no cover rather than falling back to that
    // source.
    const fileId = task.status === "ready" ? task.file?.id : task.source?.video.fileId;
    return fileId && <RecordFilm {...place} fileId={fileId} />;
  };

/** The films on which someone speaks. */
export const AvatarRecords = ({ flow, view }: { flow: VideoAvatarFlow; view: RecordsView }) => (
  <SavedRecords
    flow={flow}
    view={view}
    words={words}
    describe={describe}
    cover={coverOf(flow)}
    orderOf={orderOf}
    onCloseUnsent={flow.finish}
  />
);
