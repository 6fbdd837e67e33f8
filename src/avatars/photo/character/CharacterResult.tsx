import { View } from "react-native";
import { useStore } from "zustand";
import type { CloudFile } from "@/library/cloudRecords";
import { BusyLine } from "@/paid/BusyLine";
import { ToolNotice } from "@/paid/ToolNotice";
import { taskWords } from "@/paid/toolWords";
import { UsablePicture } from "@/paid/UsablePicture";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import type { CharacterFlow } from "./characterFlow";
import { characterRatio, characterTool } from "./characterTool";

const { noun, title } = characterTool;
const usual = taskWords(noun);
const submit = "按原角色回执重试登记";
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

/** The character that was paid for, from its submission until someone makes use of it. */
export function CharacterResult({ flow, view, onUse }: CharacterResultProps) {
  const isPending = useStore(flow.store, ({ receipt }) => receipt !== undefined);
  const task = useStore(flow.store, (state) => state.task);

  return (
    <PageOverlay
      visible={view.isOpen && isPending}
      title={title}
      backLabel={`返回${title}`}
      onBack={view.close}
    >
      <View style={{ gap: 12, marginHorizontal: 12 }}>
        <BusyLine flow={flow} />
        <ToolNotice flow={flow} />
      </View>
      <UsablePicture
        flow={flow}
        words={words}
        name={task?.input?.operation.example?.name ?? title}
        prompt={task?.input?.operation.prompt}
        ratio={characterRatio}
        label="AI生成角色结果"
        inDoubt="原角色保存待核对"
        onUse={onUse}
      />
    </PageOverlay>
  );
}
