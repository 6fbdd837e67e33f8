import { useState } from "react";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { ConfirmDialog } from "@/ui/overlays/ConfirmDialog";
import type { NovelPipeline } from "../novelPipeline";
import { isCurrentFilm } from "../pipelineStage";

/**
 * Leads back to the form for another story, unless something that was paid for is left open. Pictures
 * without a film can't be worked on later, so they are left only after a question.
 */
export function NewCreation({ flow }: { flow: NovelPipeline }) {
  const isFree = useStore(flow.store, () => flow.canStartAnew());
  const isUnfinished = useStore(flow.store, ({ state, workflow }) =>
    workflow
      ? workflow.imageRequests.length > 0 && !workflow.compositionRequests.some(isCurrentFilm)
      : state?.workflowId !== undefined,
  );
  const isWaiting = useWaiting(flow);
  const [isAsking, setAsking] = useState(false);
  if (!isFree) return null;
  function start() {
    setAsking(false);
    flow.newCreation();
  }
  return (
    <>
      <Button
        kind="link"
        title="继续创作新视频"
        disabled={isWaiting}
        onPress={isUnfinished ? () => setAsking(true) : flow.newCreation}
      />
      <ConfirmDialog
        visible={isAsking}
        title="结束当前故事？"
        note="已生成的图片和视频仍在团队素材里，但不能再接着做这个故事。"
        confirmLabel="开始新创作"
        onConfirm={start}
        onCancel={() => setAsking(false)}
      />
    </>
  );
}
