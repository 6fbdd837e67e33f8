import { AccountConnectionError } from "@/core/net/accountClient";
import { ambiguousMediaSubmission } from "@/core/net/mediaFailures";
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
    submit: ({ requestId, quoteToken }: VideoReceipt) =>
      post("submit", { requestId, quoteToken }).catch((error: unknown) => {
        if (!ambiguousMediaSubmission(error)) throw error;
        throw new AccountConnectionError("原提交结果待核对，将按原请求编号查询");
      }),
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
  const isPictured = form?.frames || form?.preset || form?.scriptImage;
  demand(!isPictured || input || notSubmitted, "原任务参考图与原提交不一致");
  // A request that never arrived was closed without the service knowing what it was for.
  const isClosedUnsent = status === "cancelled" && id === null && !input && !template;
  const isOfTemplate = !form?.template || isClosedUnsent || sameJson(template, form.template);
  demand(isOfTemplate, "原提交返回的模板来源不一致");
  return task;
}
