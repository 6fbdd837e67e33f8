import { demand, sameJson } from "@/core/records";
import type { VideoReceipt as ReceiptOf } from "@/films/videoReceipt";
import { createVideoReceiptStorage } from "@/films/videoReceipts";
import { acceptVideoTask, type VideoTask } from "@/films/videoTask";
import { readVideoForm, type VideoForm } from "./videoForm";
import { assertVideoInputMatchesForm } from "./videoWish";

/** Of a film that was ordered with a form of these tools. */
export type VideoReceipt = ReceiptOf<VideoForm>;

export const videoReceipts = createVideoReceiptStorage(readVideoForm);

const filledSlots = ({ frames = [] }: VideoForm) =>
  frames.flatMap((slot, index) => (slot === null ? [] : [index]));

/** The task to keep. Refuses one that is not of exactly the form that was agreed to. */
export function acceptFormVideo(
  known: VideoTask | undefined,
  fresh: VideoTask,
  receipt: VideoReceipt,
  isTimed = false,
): VideoTask {
  const { input, frameSlots } = fresh;
  const { form } = receipt;
  const isPlaced = !frameSlots || !form || sameJson(filledSlots(form), frameSlots);
  demand(isPlaced, "原视频任务的参考图位置与确认表单不一致");
  if (input && form) assertVideoInputMatchesForm(input, form);
  return acceptVideoTask(known, fresh, receipt, { keepPreview: isTimed });
}
