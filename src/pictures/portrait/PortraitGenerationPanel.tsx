import { useStore } from "zustand";
import { RemakeQuote } from "../remake/RemakeQuote";
import { portraitCatalog, portraitOperation } from "./portraitCatalog";
import type { PortraitFlow } from "./portraitFlow";

interface PortraitGenerationPanelProps {
  flow: PortraitFlow;
  /** Lets the user choose another photo. */
  onReplace(): void;
}

const notice =
  "确认后提交生成并预占对应钱包。使用本人照片与所选原效果示例重建写真；未取得原厂私有提示词，不创建或冒充已训练人脸档案。";

export function PortraitGenerationPanel({ flow, onReplace }: PortraitGenerationPanelProps) {
  const templateId = useStore(flow.store, ({ form }) => form.templateId);
  const title = templateId ? portraitOperation(templateId).originalTitle : portraitCatalog.title;
  return (
    <RemakeQuote flow={flow} noun="写真" title={title} notice={notice} onReplace={onReplace} />
  );
}
