import { useStore } from "zustand";
import { PendingCard } from "@/paid/PendingCard";
import type { RecordsView } from "@/paid/records/useRecords";
import { TaskCard, timeOf } from "@/paid/TaskCard";
import { TaskPicture } from "@/paid/TaskPicture";
import { useWaiting } from "@/paid/toolControls";
import { recordWords, taskWords } from "@/paid/toolWords";
import { FilmRecords } from "../page/FilmRecords";
import { outcomeOf } from "../page/outcomeOf";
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

/** What was made with the tool, films and pictures. */
export function DanceRecords({ flow, view }: { flow: DanceFlow; view: RecordsView }) {
  const { film, still, accountId } = flow;
  const busy = useWaiting(flow);
  return (
    <FilmRecords
      flow={flow}
      view={view}
      words={words}
      titleOf={nameOf}
      retryTitle="重试读取生成记录"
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
      show={(task) =>
        isPicture(task) ? (
          <PictureCard flow={still} task={task} />
        ) : (
          <VideoTaskView
            accountId={accountId}
            task={task}
            busy={busy}
            onQuery={() => film.queryHistory(task)}
            onArchive={() => film.queryHistory(task, true)}
          />
        )
      }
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
