import { demand, sameJson } from "@/core/records";
import type { Accept } from "@/paid/paidTool";
import type { VideoReceipt } from "../protocol/videoReceipt";
import { queryOriginalVideo, requestVideo } from "../protocol/videoRequests";
import { acceptVideoTask, type VideoTask } from "../protocol/videoTask";

/** What the service is asked about a film that was ordered. */
export function videoCalls(accountId: string, teamId: number) {
  const read = (path: string) => requestVideo(accountId, path);
  const post = (operation: string, fields = {}) =>
    requestVideo(accountId, `mobile/video/${operation}`, { teamId, ...fields });

  return {
    read,
    post,
    submit: ({ requestId, quoteToken }: VideoReceipt) => post("submit", { requestId, quoteToken }),
    async query(receipt: VideoReceipt, accept: Accept<VideoTask>) {
      await queryOriginalVideo(receipt, read, accept);
      return undefined;
    },
    /** Closes a request that was never taken up. */
    cancel: ({ requestId, entryProfileId }: VideoReceipt) =>
      post(`requests/${requestId}/cancel`, { entryProfileId }),
    async archive(task?: VideoTask) {
      demand(task?.id && task.status === "completed", "原视频尚未完成");
      return post(`tasks/${task.id}/archive`);
    },
  };
}

/** The task to keep. Refuses one that is not of exactly the film that was agreed to. */
export function acceptOrderedVideo(
  known: VideoTask | undefined,
  fresh: VideoTask,
  receipt: VideoReceipt,
  isTimed: boolean,
): VideoTask {
  const task = acceptVideoTask(known, fresh, receipt, { keepPreview: isTimed });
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
