import { View } from "react-native";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { BusyLine } from "@/paid/BusyLine";
import { ToolNotice } from "@/paid/ToolNotice";
import { taskWords } from "@/paid/toolWords";
import { UsablePicture } from "@/paid/UsablePicture";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import type { ModelFlow } from "./modelFlow";
import { modelRatio, modelTool } from "./modelTool";

const { noun, title } = modelTool;
const usual = taskWords(noun);
const submit = "按原模特回执重试登记";
const words = {
  ...usual,
  titles: {
    ...usual.titles,
    failed: "模特生成未完成",
    unconfirmed: "原模特生成结果待核对",
  },
  query: "核对原模特结果",
  retrySubmit: submit,
  resume: submit,
  next: "继续生成模特",
};

interface ModelResultProps {
  flow: ModelFlow;
  view: { isOpen: boolean; close(): void };
  onUse(file: CloudFile): Promise<unknown>;
}

/** The model that was paid for, from its submission until someone dresses it. */
export function ModelResult({ flow, view, onUse }: ModelResultProps) {
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const task = useStore(flow.store, (state) => state.task);

  return (
    <PageOverlay
      visible={view.isOpen && isPending}
      title={title}
      backLabel="返回选择模特"
      onBack={view.close}
    >
      <View style={{ gap: 12, marginHorizontal: 12 }}>
        <BusyLine flow={flow} />
        <ToolNotice flow={flow} />
      </View>
      <UsablePicture
        flow={flow}
        words={words}
        name={task?.input?.operation.preset?.name ?? title}
        prompt={task?.input?.operation.prompt}
        ratio={modelRatio}
        label="AI生成模特结果"
        inDoubt="原模特使用待核对"
        onUse={onUse}
      />
    </PageOverlay>
  );
}
