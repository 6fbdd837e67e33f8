import { View } from "react-native";
import { useStore } from "zustand";
import type { VideoInput } from "@/films/videoInput";
import type { VideoTask } from "@/films/videoTask";
import { isMoving } from "@/paid/taskStates";
import { type Readable, type ToolFlow, useLasting, useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { VideoTaskView } from "./VideoTaskView";

interface PendingFilmProps {
  flow: ToolFlow & {
    accountId: string;
    store: Readable<{
      receipt?: { requestId: string; id?: string; binding?: VideoInput };
      task?: VideoTask;
      isUnsent: boolean;
    }>;
    query(): unknown;
    cancel(): unknown;
    next(): unknown;
    retrySubmit(): unknown;
  };
  /** What sends the same order again. */
  resend?: string;
  onArchive(): unknown;
}

/** The film that the page waits for, with the ways on from there. */
export function PendingFilm({ flow, resend = "按原编号继续提交", onArchive }: PendingFilmProps) {
  const { receipt, task, isUnsent } = useStore(flow.store);
  const { busy: isAsked, failed: hasFailed } = useStore(flow.steps.state);
  const busy = useWaiting(flow);
  const isUnregistered = !receipt?.id && (!task || task.status === "preparing");
  // Mostly a request is registered before anyone could want to send it again.
  const isSlow = useLasting(isUnregistered, 5000);
  if (!receipt) return null;
  return (
    <>
      <VideoTaskView
        accountId={flow.accountId}
        task={task ?? null}
        receiptRequestId={receipt.requestId}
        binding={receipt.binding}
        busy={busy}
        isAsked={isAsked}
        queryUnavailable={hasFailed}
        isUnsent={isUnsent}
        onQuery={flow.query}
        onCancel={receipt.id ? undefined : flow.cancel}
        // Until it is saved, the next film can't begin.
        onNext={task && isMoving(task) ? undefined : flow.next}
        onArchive={task && onArchive}
      />
      {isUnregistered && (isUnsent || hasFailed || isSlow) && (
        <View style={{ marginHorizontal: 12 }}>
          <Button title={resend} disabled={busy} onPress={flow.retrySubmit} />
        </View>
      )}
    </>
  );
}
