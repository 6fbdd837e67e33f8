import { useStore } from "zustand";
import type { CharacterFlow } from "@/avatars/photo/character/characterFlow";
import { characterRatio } from "@/avatars/photo/character/characterTool";
import type { CloudFile } from "@/library/cloudRecords";
import { taskWords } from "@/paid/toolWords";
import { UsablePicture } from "@/paid/UsablePicture";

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
  const task = useStore(flow.store, (state) => state.task);
  return (
    <UsablePicture
      flow={flow}
      words={words}
      name="自定义模特"
      prompt={task?.input?.operation.prompt}
      ratio={characterRatio}
      label="模特照片"
      useTitle="使用此模特"
      inDoubt="模特照片暂时无法使用"
      onUse={onUse}
    />
  );
}
