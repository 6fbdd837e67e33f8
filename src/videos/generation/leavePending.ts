/*
 * Settles the receipt of a waiting film before another is ordered. The service is asked about it;
 * a finished film has its receipt cleared, and an unfinished one with an id moves to the history.
 * If the query fails, the receipt stays as it was.
 */
import { missingOriginalSubmission } from "@/core/net/mediaFailures";
import { demand } from "@/core/records";
import type { videoCalls } from "@/films/videoCalls";
import type { VideoReceiptScope } from "@/films/videoReceiptScope";
import { readVideoTask, type VideoTask } from "@/films/videoTask";
import { isFinal } from "@/paid/taskStates";
import { videoReceipts } from "../videoReceipts";
import { acceptOrderedVideo } from "./acceptOrderedVideo";

const unsettled = "此功能还有一笔视频待核对，请从首页打开该功能处理后再生成。";

/** Leaves the film that waits where another is to be ordered to the records. */
export async function leavePending(
  scope: VideoReceiptScope,
  { query }: Pick<ReturnType<typeof videoCalls>, "query">,
) {
  const receipt = await videoReceipts.read(scope);
  if (!receipt) return;
  const { teamId, requestId } = receipt;
  const heard: VideoTask[] = [];
  // Each answer is checked against the one before it, and the last one decides what happens.
  const accept = async (record: unknown) => {
    const fresh = readVideoTask(record, teamId, requestId);
    const task = acceptOrderedVideo(heard.at(-1), fresh, receipt);
    heard.push(task);
    return task;
  };
  await query(receipt, accept).catch((error: unknown) => {
    throw missingOriginalSubmission(error) ? new Error(unsettled) : error;
  });
  const task = heard.at(-1);
  if (task && isFinal(task)) return videoReceipts.clear(scope, requestId);
  // A film that is not final needs an id to be left in the history; without one this throws and
  // the receipt is kept.
  demand(task?.id, unsettled);
  await videoReceipts.remember(scope, receipt, task.id);
  await videoReceipts.leaveInHistory(scope, task);
}
