/*
 * Feeds the shared UsableResult from the task in the flow's store: flow, view and onUse pass
 * through unchanged, while name and prompt come from the operation that the task was ordered with.
 */
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { taskWords } from "@/paid/toolWords";
import { UsableResult } from "@/paid/UsableResult";
import type { CharacterFlow } from "./characterFlow";
import { characterRatio, characterTool } from "./characterTool";

const { noun, title } = characterTool;
const usual = taskWords(noun);
const submit = "按原角色回执重试登记";
/**
 * The titles are merged one level down, because a plain titles key would replace the whole map and
 * lose the usual wording of the other statuses.
 */
const words = {
  ...usual,
  titles: { ...usual.titles, unconfirmed: "原角色结果待核对" },
  query: "核对原角色结果",
  retrySubmit: submit,
  resume: submit,
  close: "关闭未登记角色操作",
  next: "继续生成角色",
};

interface CharacterResultProps {
  flow: CharacterFlow;
  view: { isOpen: boolean; close(): void };
  onUse(file: CloudFile): Promise<unknown>;
}

/** The character that was paid for, until it speaks in a film. */
export function CharacterResult(props: CharacterResultProps) {
  const operation = useStore(props.flow.store, ({ task }) => task?.input?.operation);
  return (
    <UsableResult
      {...props}
      title={title}
      backLabel={`返回${title}`}
      words={words}
      name={operation?.example?.name ?? title}
      prompt={operation?.prompt}
      ratio={characterRatio}
      label="AI生成角色结果"
      inDoubt="原角色保存待核对"
    />
  );
}
