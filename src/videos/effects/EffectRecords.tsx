import type { VideoTask } from "@/films/videoTask";
import type { RecordsView } from "@/paid/records/useRecords";
import { timeOf } from "@/paid/TaskCard";
import { useWaiting } from "@/paid/toolControls";
import { recordWords } from "@/paid/toolWords";
import { FilmRecords } from "../page/FilmRecords";
import { outcomeOf } from "../page/outcomeOf";
import { PendingFilm } from "../page/PendingFilm";
import { RecordCover } from "../page/RecordCover";
import { VideoTaskView } from "../page/VideoTaskView";
import type { EffectFlow } from "./effectFlow";
import { effectTool, findEffect } from "./effectTools";

const words = { ...recordWords("生成"), backLabel: "返回创作页面" };

/** The films that were made with the tool. */
export function EffectRecords({ flow, view }: { flow: EffectFlow; view: RecordsView }) {
  const { accountId, profileId, queryHistory } = flow;
  const busy = useWaiting(flow);
  const nameOf = ({ input }: VideoTask) =>
    findEffect(input?.references?.at(-1)?.fileId ?? 0, profileId)?.title ??
    effectTool(profileId).title;
  return (
    <FilmRecords
      flow={flow}
      view={view}
      words={words}
      titleOf={nameOf}
      retryTitle="重试读取生成记录"
      pending={<PendingFilm flow={flow} onArchive={flow.retryArchive} />}
      describe={(task) => ({ title: nameOf(task), note: `${outcomeOf(task)} · ${timeOf(task)}` })}
      cover={(task) => <RecordCover accountId={accountId} task={task} />}
      show={(task) => (
        <VideoTaskView
          accountId={accountId}
          task={task}
          busy={busy}
          onQuery={() => queryHistory(task)}
          onArchive={() => queryHistory(task, true)}
        />
      )}
    />
  );
}
