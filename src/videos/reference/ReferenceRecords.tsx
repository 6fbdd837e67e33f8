/*
 * Lists the films made with the tool and opens one of them as a ReferenceRecord. The shared
 * FilmRecords does the listing; here it gets the words, the pending film and the functions that
 * turn a task into a title, a cover and a detail view.
 */
import type { RecordsView } from "@/paid/records/useRecords";
import { timeOf } from "@/paid/TaskCard";
import { recordWords } from "@/paid/toolWords";
import { FilmRecords } from "../page/FilmRecords";
import { outcomeOf } from "../page/outcomeOf";
import { PendingFilm } from "../page/PendingFilm";
import { RecordCover } from "../page/RecordCover";
import { ReferenceRecord } from "./ReferenceRecord";
import type { ReferenceFlow } from "./referenceFlow";
import { referenceProfile } from "./referenceForm";

const words = { ...recordWords("参考视频"), backLabel: "返回创作页面" };

/** The films that were made with the tool. */
export function ReferenceRecords({ flow, view }: { flow: ReferenceFlow; view: RecordsView }) {
  // updateHistory is taken off the flow and passed on by itself, so it must work without this.
  // Through it a record that changed while open reports back to the list.
  const { accountId, profileId, updateHistory } = flow;
  const { title } = referenceProfile(profileId);
  return (
    <FilmRecords
      flow={flow}
      view={view}
      words={words}
      titleOf={() => title}
      retryTitle="重试读取参考视频记录"
      pending={
        <PendingFilm flow={flow} resend="按原编号提交参考视频" onArchive={flow.saveOriginal} />
      }
      describe={(task) => ({
        title: task.input?.prompt ?? title,
        note: `${task.template?.title ?? title} · ${outcomeOf(task)}\n${timeOf(task)}`,
      })}
      cover={(task) => <RecordCover accountId={accountId} task={task} />}
      show={(task) => (
        <ReferenceRecord
          accountId={accountId}
          profileId={profileId}
          original={task}
          onUpdated={updateHistory}
        />
      )}
    />
  );
}
