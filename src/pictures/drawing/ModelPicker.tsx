/*
 * Lists the flow's models with the form's choice marked, and writes a new choice back to the form.
 */
import { useStore } from "zustand";
import { ModelList } from "@/paid/ModelChoice";
import { useLocked } from "@/paid/toolControls";
import type { DrawingFlow } from "./drawingFlow";

export function ModelPicker({ flow }: { flow: DrawingFlow }) {
  const models = useStore(flow.models, ({ list }) => list);
  const modelId = useStore(flow.store, ({ form }) => form.modelId);
  return (
    <ModelList
      flow={flow}
      title="选择图像模型"
      models={models}
      modelId={modelId}
      disabled={useLocked(flow)}
      onChoose={(id) => {
        // The composer returns only if the edit was accepted; otherwise the list stays open.
        if (flow.edit({ modelId: id })) flow.show("composer");
      }}
    />
  );
}
