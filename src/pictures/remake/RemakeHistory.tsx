/*
 * Lists the photos made anew by handing `TaskRecords` the words, a name and a picture for each
 * task. The flow serves as the source of the records and also supplies the pending receipt, whose
 * photo gives a task its shape while the task's own input is absent. `words`, `view` and
 * `describe` pass through unchanged.
 */
import { useStore } from "zustand";
import { TaskRecords } from "@/paid/records/TaskRecords";
import type { RecordsView } from "@/paid/records/useRecords";
import { TaskPicture } from "@/paid/TaskPicture";
import type { RecordWords } from "@/paid/toolWords";
import type { RemakeFlow } from "./remakeFlow";
import type { RemakeTask } from "./remakeRecords";
import type { RemakeForm } from "./remakeTool";
import { remakeTaskWords } from "./remakeWords";

interface RemakeHistoryProps<Form extends RemakeForm, Operation extends object> {
  flow: RemakeFlow<Form, Operation>;
  noun: string;
  words: RecordWords;
  view: RecordsView;
  /** Of what is made, where it isn't that of the photo. */
  ratio?: string;
  /** What was made, also before the service has said so. */
  nameOf(operation?: Operation): string;
  describe?(task: RemakeTask<Operation>): { title: string; note: string };
}

/** The photos that were made anew. */
export function RemakeHistory<Form extends RemakeForm, Operation extends object>({
  flow,
  noun,
  nameOf,
  ratio,
  ...props
}: RemakeHistoryProps<Form, Operation>) {
  const pending = useStore(flow.store, ({ receipt }) => receipt?.binding.source);
  return (
    <TaskRecords
      {...props}
      flow={flow}
      taskWords={remakeTaskWords(noun)}
      nameOf={(task) => nameOf(task?.input?.operation)}
      show={(task) => {
        // The shape comes from the task's photo, else from the pending receipt, else it is 3:4. A
        // photo of 1200×1600 gives "1200:1600", unless the `ratio` prop overrides it.
        const { width = 3, height = 4 } = task?.input?.source ?? pending ?? {};
        return (
          <TaskPicture
            flow={flow}
            accountId={flow.accountId}
            task={task}
            ratio={ratio ?? `${width}:${height}`}
            label={`${noun}生成结果`}
          />
        );
      }}
    />
  );
}
