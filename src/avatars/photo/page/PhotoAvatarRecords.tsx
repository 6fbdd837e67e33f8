/*
 * Fits the shared list of saved records to films of a speaking photo. It supplies the words, a
 * title and note for each task, the cover and a summary of the order, all worked out from the task
 * alone. Opening and closing belong to the view that the caller passes in.
 */
import { homeTools } from "@/home/tools";
import type { RecordsView } from "@/paid/records/useRecords";
import { SavedRecords } from "@/paid/saved/SavedRecords";
import type { SavedStatus } from "@/paid/saved/savedStates";
import { savedRecordWords } from "@/paid/saved/savedWords";
import type { PhotoAvatarFlow } from "../film/photoAvatarFlow";
import type { PhotoAvatarTask } from "../film/photoAvatarTask";
import { RecordFace } from "./RecordFace";

/**
 * Typed by status, so a status added to the union must get a label here before this compiles.
 */
const photoAvatarStatusLabels: Record<SavedStatus, string> = {
  processing: "数字人制作中",
  awaiting_resume: "原数字人还有分段待继续",
  unconfirmed: "原数字人结果待核对",
  save_pending: "原数字人成片保存待核对",
  blocked: "原数字人任务待核对",
  failed: "数字人制作未完成",
  ready: "数字人制作已完成",
  removed: "原数字人成片已移除",
  cancelled: "未提交操作已关闭",
};

const words = {
  ...savedRecordWords("数字人", homeTools[346].title),
  titles: photoAvatarStatusLabels,
  play: "播放数字人成片",
  unplayable: "原数字人成片暂不可播放",
  resume: "继续原数字人剩余任务",
  retry: "按原数字人回执重试登记",
};

/**
 * One decimal: 12.34 becomes 12.3秒. Only a missing duration gives an empty string; zero is still
 * written out as 0.0秒.
 */
const lengthOf = ({ duration }: PhotoAvatarTask) =>
  duration === undefined ? "" : `${duration.toFixed(1)}秒`;

const describe = (task: PhotoAvatarTask) => ({
  title: `${task.source?.originalCharacter?.name ?? homeTools[346].title} · ${photoAvatarStatusLabels[task.status]}`,
  note: lengthOf(task),
});

/**
 * A task without a source has no order to show. Otherwise two of five finished segments read as
 * 2/5段, and an image of 720 by 1280 gives the ratio 720:1280, which isn't reduced.
 */
function orderOf(task: PhotoAvatarTask) {
  const { source, segmentsReady, segmentsTotal } = task;
  if (!source) return undefined;
  const name = source.originalCharacter?.name ?? "自己的角色照片";
  const { width, height } = source.image;
  const note = `${name} · ${segmentsReady}/${segmentsTotal}段 · ${lengthOf(task)}`;
  return { note, ratio: `${width}:${height}` };
}

interface PhotoAvatarRecordsProps {
  flow: PhotoAvatarFlow;
  view: RecordsView;
}

/** The films on which a photo speaks. */
export const PhotoAvatarRecords = ({ flow, view }: PhotoAvatarRecordsProps) => (
  <SavedRecords
    flow={flow}
    view={view}
    words={words}
    describe={describe}
    cover={(task) => task.source && <RecordFace {...flow} source={task.source} />}
    orderOf={orderOf}
    onCloseUnsent={flow.cancel}
  />
);
