import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { taskWords } from "@/paid/toolWords";
import { UsableResult } from "@/paid/UsableResult";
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

/** The model that was paid for, until someone dresses it. */
export function ModelResult(props: ModelResultProps) {
  const operation = useStore(props.flow.store, ({ task }) => task?.input?.operation);
  return (
    <UsableResult
      {...props}
      title={title}
      backLabel="返回选择模特"
      words={words}
      name={operation?.preset?.name ?? title}
      prompt={operation?.prompt}
      ratio={modelRatio}
      label="AI生成模特结果"
      inDoubt="原模特使用待核对"
    />
  );
}
