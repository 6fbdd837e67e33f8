import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import type { NovelPipeline } from "../novelPipeline";

/** Leads back to the form for another story, whenever nothing that is paid for is left open. */
export function NewCreation({ flow }: { flow: NovelPipeline }) {
  const isFree = useStore(flow.store, () => flow.canStartAnew());
  const isWaiting = useWaiting(flow);
  if (!isFree) return null;
  return (
    <Button kind="link" title="继续创作新视频" disabled={isWaiting} onPress={flow.newCreation} />
  );
}
