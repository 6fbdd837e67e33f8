import { View } from "react-native";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { BusyLine } from "@/paid/BusyLine";
import { PendingCard } from "@/paid/PendingCard";
import { TaskPicture } from "@/paid/TaskPicture";
import { ToolNotice } from "@/paid/ToolNotice";
import { useWaiting } from "@/paid/toolControls";
import { taskWords } from "@/paid/toolWords";
import { Button } from "@/ui/Button";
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
  const { steps, store } = flow;
  const isPending = useStore(store, ({ receipt }) => receipt !== undefined);
  const task = useStore(store, (state) => state.task);
  const isWaiting = useWaiting(flow);
  const file = task?.archive?.file;

  async function use(picture: CloudFile) {
    try {
      await steps.hold(() => onUse(picture));
      await flow.next();
    } catch (error) {
      steps.setError(error, "原模特使用待核对");
    }
  }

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
      <PendingCard
        flow={flow}
        words={words}
        name={task?.input?.operation.preset?.name ?? title}
        prompt={task?.input?.operation.prompt}
        result={
          <TaskPicture
            flow={flow}
            accountId={flow.accountId}
            task={task}
            ratio={modelRatio}
            label="AI生成模特结果"
          />
        }
        onward={
          file && (
            <Button kind="main" title="去使用" disabled={isWaiting} onPress={() => use(file)} />
          )
        }
      />
    </PageOverlay>
  );
}
