/*
 * Fills the common pending card with the words and the picture of a drawing. The card gets a copy
 * of the flow whose next is the page's, while the picture gets the flow as it is.
 */
import { useStore } from "zustand";
import { PendingCard } from "@/paid/PendingCard";
import { TaskPicture } from "@/paid/TaskPicture";
import { isFinal } from "@/paid/taskStates";
import { taskWords } from "@/paid/toolWords";
import type { DrawingPartProps } from "./drawingPage";
import { drawingRatio, drawingTool } from "./drawingTool";

/**
 * The titles replace those of taskWords as a whole, not one by one, so a status left out here has
 * no title.
 */
const words = {
  ...taskWords("图片"),
  titles: {
    preparing: "正在准备参考图片",
    processing: "图片生成中",
    completed: "生成完成",
    failed: "生成未完成",
    unconfirmed: "原提交结果待核对",
    cancelled: "未提交操作已关闭",
  },
  query: "核对原图片任务",
  retryArchive: "核对并重试保存",
  retrySubmit: "按原编号重新提交",
  close: "关闭未提交操作",
  next: "继续创作",
};

/** The drawing that was paid for, from its submission to its place in the library. */
export function DrawingResult({ flow, page }: DrawingPartProps) {
  const task = useStore(flow.store, (state) => state.task);
  const proportionId = useStore(flow.store, ({ form }) => form.proportionId);
  // Until there is a task, input is undefined and the card bears the tool's title and no prompt.
  const { input } = task ?? {};
  return (
    <PendingCard
      flow={{ ...flow, next: page.next }}
      words={words}
      isDone={isFinal}
      name={input ? `${input.style.name} · ${input.aspect_ratio}` : drawingTool.title}
      prompt={input?.prompt}
      result={
        <TaskPicture
          flow={flow}
          accountId={flow.accountId}
          task={task}
          ratio={drawingRatio(proportionId).name}
          label="原生成图片"
          savedLabel="已生成图片"
        />
      }
    />
  );
}
