/*
 * Lists the tasks of one tool and gives the shared list its names, notes and actions. The song
 * tool differs from the others in several ways: its outcome stands in the note instead of the
 * title, a failure keeps its usual wording, and its records have no action on opening. The flow
 * does the querying and archiving; only the managing mode is kept here.
 */
import { useState } from "react";
import type { RecordsView } from "@/paid/records/useRecords";
import { timeOf } from "@/paid/TaskCard";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Text } from "@/ui/Text";
import { FilmRecords } from "../page/FilmRecords";
import { outcomeOf } from "../page/outcomeOf";
import { PendingFilm } from "../page/PendingFilm";
import { RecordCover } from "../page/RecordCover";
import { VideoTaskView } from "../page/VideoTaskView";
import type { EffectFlow } from "./effectFlow";
import { effectTool, findEffect } from "./effectTools";
import { effectWords } from "./effectWords";
import type { SampleTask } from "./sampleRecords";

/** The films that were made with the tool. */
export function EffectRecords({ flow, view }: { flow: EffectFlow; view: RecordsView }) {
  const { accountId, profileId, queryHistory } = flow;
  const { title, startsEmpty: isSong } = effectTool(profileId);
  const { records: words, resend } = effectWords[profileId];
  const busy = useWaiting(flow);
  const managing = useManaging(view, words.manage);
  // The sample is the last of a task's references, after the user's photos, so its fileId is the
  // template's id. If that finds no template, the song tool falls back on its own wording and the
  // others on the tool's title.
  const nameOf = ({ input }: SampleTask) =>
    findEffect(input?.references?.at(-1)?.fileId ?? 0, profileId)?.title ??
    (isSong ? words.title : title);
  const describe = (task: SampleTask) => {
    const outcome = task.status === "failed" && !isSong ? "未完成" : outcomeOf(task);
    return isSong
      ? { title: nameOf(task), note: `${outcome} · ${timeOf(task)}` }
      : { title: `${nameOf(task)} · ${outcome}`, note: timeOf(task) };
  };
  return (
    <FilmRecords
      {...managing}
      flow={flow}
      words={words}
      titleOf={nameOf}
      retryTitle={words.retry}
      moreTitle={words.more}
      pending={<PendingFilm flow={flow} resend={resend} onArchive={flow.retryArchive} />}
      describe={describe}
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
      onOpen={isSong ? undefined : queryHistory}
    />
  );
}

/** With songs there is a place to manage the records, but none of them can be taken away. */
function useManaging(view: RecordsView, label: string) {
  const [isOn, turn] = useState(false);
  // An empty label means that the tool has no managing, so the view goes back as it came. The
  // state above has to be created first, as hooks must run in the same order on each render.
  if (label === "") return { view };
  return {
    view: {
      ...view,
      // Closing the records also ends the managing, so they don't open in that mode the next time.
      close() {
        turn(false);
        view.close();
      },
    },
    corner: (
      <HeaderButton
        title={isOn ? "× 取消" : "♢ 管理"}
        label={isOn ? "取消管理" : label}
        onPress={() => turn(!isOn)}
      />
    ),
    tools: isOn && (
      <>
        <Text kind="note">创作记录暂不支持删除。</Text>
        <Button icon="trash" title="删除" label="删除选中记录" disabled onPress={() => {}} />
      </>
    ),
  };
}
