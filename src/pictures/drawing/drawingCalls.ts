/*
 * Wraps the calls for one pending image request and decides when it is read again unasked. The
 * calls share a count of failures: `submit` and `query` set it, a step begun by the user clears
 * it, and `nextRead` turns it into a delay. Through `missing`, the view learns which request id
 * could not be found.
 */
import type { Steps } from "@/core/flow/steps";
import {
  ambiguousMediaSubmission,
  mediaReadDelay,
  missingOriginalSubmission,
  transientMediaRequest,
} from "@/core/net/mediaFailures";
import { type ImageRequest, imageTaskCalls } from "@/paid/imageRequests";
import type { TaskCall } from "@/paid/paidTask";
import { isMoving } from "@/paid/taskStates";
import type { ImageReceipt, ImageTask } from "./drawingTask";
import type { DrawingView } from "./drawingView";

type DrawingCall = TaskCall<ImageReceipt, ImageTask>;

/** What the drawing asks about its pending request, and when it asks again by itself. */
export function createDrawingCalls(request: ImageRequest, view: DrawingView) {
  const calls = imageTaskCalls<ImageReceipt, ImageTask>(request);
  /** How many reads failed in a row. */
  let failures = 0;

  const submit: DrawingCall = async (receipt, accept, isOpen) => {
    view.setState({ missing: undefined });
    await calls.submit(receipt, accept, isOpen).catch((error: unknown) => {
      if (!ambiguousMediaSubmission(error)) throw error;
      // The order may have arrived, so this counts as a first failure and the next read waits
      // `mediaReadDelay(1)`.
      failures = 1;
      throw new Error("原提交结果待核对，将按原请求编号查询");
    });
  };

  const query: DrawingCall = async (receipt, accept, isOpen) => {
    view.setState({ missing: undefined });
    try {
      await calls.query(receipt, accept, isOpen);
      failures = 0;
    } catch (error) {
      // A receipt that already has an id is never reported missing, whatever the error says.
      const isMissing = !receipt.id && missingOriginalSubmission(error);
      if (isMissing) view.setState({ missing: receipt.requestId });
      // Two transient failures after a good read give 2; any other kind of error gives infinity at
      // once.
      failures = transientMediaRequest(error) ? failures + 1 : Number.POSITIVE_INFINITY;
      throw error;
    }
  };

  const cancel: DrawingCall = async (receipt, accept, isOpen) => {
    await calls.cancel(receipt, accept, isOpen);
    view.setState({ missing: undefined });
  };

  /** The user's own steps begin the count anew. */
  const countFor = ({ state }: Steps) =>
    state.subscribe(({ busy, timed }, before) => {
      if (busy && !before.busy && !timed) failures = 0;
    });

  function nextRead(task: ImageTask | undefined, failed: boolean): number | undefined {
    // Without a task, a failure is the one reason to ask again; a task has to be moving, with its
    // archive not pending.
    const isWaiting = task ? isMoving(task) && task.archive?.status !== "pending" : failed;
    if (!isWaiting) return undefined;
    return failed ? mediaReadDelay(failures) : 1800;
  }

  return { submit, query, cancel, archive: calls.archive, countFor, nextRead };
}
