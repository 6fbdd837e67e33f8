import { useStore } from "zustand";
import type { CharacterFlow } from "@/avatars/photo/character/characterFlow";
import { characterRatio } from "@/avatars/photo/character/characterTool";
import type { CloudFile } from "@/library/cloudRecords";
import { PendingCard } from "@/paid/PendingCard";
import { TaskPicture } from "@/paid/TaskPicture";
import { useWaiting } from "@/paid/toolControls";
import { taskWords } from "@/paid/toolWords";
import { Button } from "@/ui/Button";

const making = "模特生成任务";
const words = {
  ...taskWords("模特"),
  titles: {
    preparing: making,
    processing: making,
    unconfirmed: making,
    completed: "模特已生成",
    failed: "模特生成失败",
    cancelled: "已关闭本次操作",
  },
  query: "刷新生成结果",
  retryArchive: "重试保存模特",
  retrySubmit: "继续原任务",
  resume: "继续原任务",
  close: "关闭未提交操作",
  next: "重新选择模特特征",
};

interface ActorResultProps {
  flow: CharacterFlow;
  onUse(file: CloudFile): unknown;
}

/** The actor that was paid for, until a form has taken the picture. */
export function ActorResult({ flow, onUse }: ActorResultProps) {
  const { steps, store } = flow;
  const task = useStore(store, (state) => state.task);
  const disabled = useWaiting(flow);
  const file = task?.archive?.file;

  async function use(picture: CloudFile) {
    try {
      await steps.hold(async () => onUse(picture));
      await flow.next();
    } catch (error) {
      steps.setError(error, "模特照片暂时无法使用");
    }
  }

  return (
    <PendingCard
      flow={flow}
      words={words}
      name="自定义模特"
      prompt={task?.input?.operation.prompt}
      result={
        <TaskPicture
          flow={flow}
          accountId={flow.accountId}
          task={task}
          ratio={characterRatio}
          label="模特照片"
        />
      }
      onward={
        file && (
          <Button kind="main" title="使用此模特" disabled={disabled} onPress={() => use(file)} />
        )
      }
    />
  );
}
