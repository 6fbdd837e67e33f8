import { demand, sameJson } from "@/core/records";
import type { VideoTask } from "@/films/videoTask";
import { acceptFormVideo, type VideoReceipt } from "../videoReceipts";

/** The task to keep. Refuses one that is not of exactly the film that was agreed to. */
export function acceptOrderedVideo(
  known: VideoTask | undefined,
  fresh: VideoTask,
  receipt: VideoReceipt,
  isTimed = false,
): VideoTask {
  const task = acceptFormVideo(known, fresh, receipt, isTimed);
  const { form } = receipt;
  const { id, input, notSubmitted, status, template } = task;
  const isKnown = input || notSubmitted;
  demand(isKnown || !form?.frames, "原任务与参考图顺序或模式不一致");
  demand(isKnown || !form?.scriptImage, "原任务与AI剧本商品图不一致");
  demand(isKnown || !form?.preset, "原任务参考图与原提交不一致");
  // A request that never arrived was closed without the service knowing what it was for.
  const isClosedUnsent = status === "cancelled" && id === null && !input && !template;
  const isOfTemplate = !form?.template || isClosedUnsent || sameJson(template, form.template);
  demand(isOfTemplate, "原提交返回的模板来源不一致");
  return task;
}
