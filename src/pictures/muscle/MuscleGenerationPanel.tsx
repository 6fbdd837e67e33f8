import { useStore } from "zustand";
import { RemakeQuote } from "../remake/RemakeQuote";
import { muscleOperation } from "./muscleCatalog";
import type { MuscleFlow } from "./muscleFlow";

interface MuscleGenerationPanelProps {
  flow: MuscleFlow;
  /** Lets the user choose another photo. */
  onReplace(): void;
}

export function MuscleGenerationPanel({ flow, onReplace }: MuscleGenerationPanelProps) {
  const { sex, strengthId } = useStore(flow.store, ({ form }) => form);
  return (
    <RemakeQuote
      flow={flow}
      noun="增肌"
      title={muscleOperation(sex, strengthId).strengthName}
      notice="确认后提交生成并预占对应钱包。原图片将交给增肌服务处理。"
      onReplace={onReplace}
    />
  );
}
