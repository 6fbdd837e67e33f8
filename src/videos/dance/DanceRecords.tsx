import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { PendingCard } from "@/paid/PendingCard";
import { RecordList } from "@/paid/records/RecordList";
import { type RecordsView, useFreshRows } from "@/paid/records/useRecords";
import { TaskCard, timeOf } from "@/paid/TaskCard";
import { TaskPicture } from "@/paid/TaskPicture";
import { useWaiting } from "@/paid/toolControls";
import { recordWords, taskWords } from "@/paid/toolWords";
import { Notice } from "@/ui/Notice";
import { outcomeOf } from "../effects/outcomeOf";
import { PendingFilm } from "../page/PendingFilm";
import { RecordCover } from "../page/RecordCover";
import { VideoTaskView } from "../page/VideoTaskView";
import type { DanceFlow, DanceTask } from "./danceFlow";
import type { DanceImageFlow } from "./danceImageFlow";
import type { DanceImageTask } from "./danceImageRecords";
import { danceTool, findDance } from "./danceTool";

const words = { ...recordWords("生成"), title: "生成记录", backLabel: "返回创作页面" };
const pictureWords = taskWords("图片效果");

const isPicture = (task: DanceTask): task is DanceImageTask => "imageUrl" in task;

/** The template stands last among what a work was made from. */
const nameOf = ({ input }: DanceTask) =>
  findDance(input?.references?.at(-1)?.fileId ?? 0)?.title ?? danceTool.title;

/** What was made with the tool: the pending work, all others, or one of them. */
export function DanceRecords({ flow, view }: { flow: DanceFlow; view: RecordsView }) {
  const { film, still, accountId } = flow;
  const [opened, setOpened] = useState<string>();
  const shown = useStore(flow.history, ({ rows }) =>
    rows.find(({ requestId }) => requestId === opened),
  );
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  useFreshRows(flow, view.isShown);
  const retry = { title: "重试读取生成记录", disabled, onPress: flow.refreshHistory };
  return (
    <RecordList
      flow={flow}
      words={words}
      visible={view.isShown}
      title={shown ? nameOf(shown) : words.title}
      backLabel={shown ? words.back : words.backLabel}
      onBack={shown ? () => setOpened(undefined) : view.close}
      foot={
        <View style={{ gap: 8, marginHorizontal: 12, marginBottom: 12 }}>
          {!shown && <BusyLine flow={flow} />}
          <Notice text={error} action={view.isPending || shown ? undefined : retry} />
        </View>
      }
      opened={
        shown &&
        (isPicture(shown) ? (
          <PictureCard flow={still} task={shown} />
        ) : (
          <VideoTaskView
            accountId={accountId}
            task={shown}
            busy={disabled}
            onQuery={() => film.queryHistory(shown)}
            onArchive={() => film.queryHistory(shown, true)}
          />
        ))
      }
      pending={
        <>
          <PendingFilm flow={film} onArchive={film.retryArchive} />
          <PendingPicture flow={still} />
        </>
      }
      describe={(task) => ({ title: nameOf(task), note: `${outcomeOf(task)} · ${timeOf(task)}` })}
      cover={(task) =>
        isPicture(task) ? undefined : <RecordCover accountId={accountId} task={task} />
      }
      onPress={({ requestId }) => setOpened(requestId)}
    />
  );
}

function PendingPicture({ flow }: { flow: DanceImageFlow }) {
  const { receipt, task } = useStore(flow.store);
  const title = receipt?.binding.operation.originalTitle ?? danceTool.title;
  return (
    <PendingCard
      flow={flow}
      words={pictureWords}
      name={title}
      result={<Result flow={flow} task={task} />}
    />
  );
}

const PictureCard = ({ flow, task }: { flow: DanceImageFlow; task: DanceImageTask }) => (
  <TaskCard
    flow={flow}
    words={pictureWords}
    task={task}
    name={nameOf(task)}
    result={<Result flow={flow} task={task} />}
    onQuery={() => flow.queryHistory(task)}
    onArchive={() => flow.queryHistory(task, true)}
  />
);

function Result({ flow, task }: { flow: DanceImageFlow; task?: DanceImageTask }) {
  const receipt = useStore(flow.store, (state) => state.receipt);
  const [photo] = (task?.input ?? receipt?.binding)?.references ?? [];
  return (
    <TaskPicture
      flow={flow}
      accountId={flow.accountId}
      task={task}
      ratio={photo ? `${photo.width}:${photo.height}` : "3:4"}
      label="图片效果生成结果"
    />
  );
}
