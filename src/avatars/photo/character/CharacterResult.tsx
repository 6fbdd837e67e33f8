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
  const { steps, store } = flow;
  const isPending = useStore(store, ({ receipt }) => receipt !== undefined);
  const task = useStore(store, (state) => state.task);
  const disabled = useWaiting(flow);
  const file = task?.archive?.file;

  async function use(picture: CloudFile) {
    try {
      await steps.hold(() => onUse(picture));
      await flow.next();
    } catch (error) {
      steps.setError(error, "原角色保存待核对");
    }
  }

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
      <PendingCard
        flow={flow}
        words={words}
        name={task?.input?.operation.example?.name ?? title}
        prompt={task?.input?.operation.prompt}
        result={
          <TaskPicture
            flow={flow}
            accountId={flow.accountId}
            task={task}
            ratio={characterRatio}
            label="AI生成角色结果"
          />
        }
        onward={
          file && (
            <Button kind="main" title="去使用" disabled={disabled} onPress={() => use(file)} />
          )
        }
      />
    </PageOverlay>
  );
}
