import { useStore } from "zustand";
import type { RowWords } from "@/paid/records/RecordList";
import { TaskRecords } from "@/paid/records/TaskRecords";
import type { RecordsView } from "@/paid/records/useRecords";
import { TaskPicture } from "@/paid/TaskPicture";
import type { RecordWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import type { EditFlow } from "./editFlow";
import type { ImageEditTask } from "./editTask";
import { editTaskWords } from "./editWords";
import { ImageEditGenerationPanel } from "./ImageEditGenerationPanel";

interface PanelsProps {
  flow: EditFlow;
  view: RecordsView;
  words: RecordWords;
  /** What an opened record is called: "扩图结果". */
  result: string;
  /** What a row of the records says, where that isn't just what was asked for. */
  describe?(task: ImageEditTask): RowWords;
}

const outcomes: Partial<Record<ImageEditTask["status"], string>> = {
  completed: "已完成",
  failed: "未完成",
};

/** What comes over the page of a tool that changes a photo: the price, and what came of it. */
export function NativeImageServicePanels({ flow, view, words, result, ...props }: PanelsProps) {
  const { noun, title, isPage } = flow.tool;
  const describe = ({ status, input, message }: ImageEditTask) => ({
    title: `${title} · ${outcomes[status] ?? "待核对"}`,
    note: input?.prompt ?? message,
    noteLines: 2,
  });
  const receipt = useStore(flow.store, (state) => state.receipt);
  return (
    <>
      <ImageEditGenerationPanel flow={flow} />
      <TaskRecords
        flow={flow}
        words={words}
        taskWords={editTaskWords(noun)}
        view={view}
        nameOf={() => result}
        describe={props.describe ?? describe}
        show={(task) => {
          const { geometry, source } = task?.input ?? receipt?.binding ?? {};
          const { width = 3, height = 4 } = geometry ?? source ?? {};
          const prompt = task ? task.input?.prompt : receipt?.form.prompt;
          return (
            <>
              {prompt && (
                <Text selectable numberOfLines={4}>
                  {prompt}
                </Text>
              )}
              <TaskPicture
                flow={flow}
                accountId={flow.accountId}
                task={task}
                ratio={`${width}:${height}`}
                height={isPage ? 1200 : undefined}
                label={`${noun}生成结果`}
              />
            </>
          );
        }}
      />
    </>
  );
}
