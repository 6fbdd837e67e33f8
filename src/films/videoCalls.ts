/*
 * Binds an account and a team to the requests that a film needs after its price is known: submit,
 * query, cancel and archive. The receipt supplies the ids, and posts carry the team's id.
 */
import { demand } from "@/core/records";
import type { Accept } from "@/paid/paidTool";
import type { VideoReceipt } from "./videoReceipt";
import { queryOriginalVideo, requestVideo } from "./videoRequests";
import type { VideoTask } from "./videoTask";

/** What the service is asked about a film that was ordered. */
export function videoCalls(accountId: string, teamId: number) {
  const read = (path: string) => requestVideo(accountId, path);
  const post = (operation: string, fields = {}) =>
    requestVideo(accountId, `mobile/video/${operation}`, { teamId, ...fields });

  return {
    read,
    post,
    // Only the request and its quote token are sent; the form and the binding in the receipt are
    // not.
    submit: ({ requestId, quoteToken }: VideoReceipt) => post("submit", { requestId, quoteToken }),
    async query(receipt: VideoReceipt, accept: Accept<VideoTask>) {
      await queryOriginalVideo(receipt, read, accept);
      return undefined;
    },
    /** Closes a request that was never taken up. */
    cancel: ({ requestId, entryProfileId }: VideoReceipt) =>
      post(`requests/${requestId}/cancel`, { entryProfileId }),
    // Refuses before any request is made unless the task has an id and is completed.
    async archive(task?: VideoTask) {
      demand(task?.id && task.status === "completed", "原视频尚未完成");
      return post(`tasks/${task.id}/archive`);
    },
  };
}
