/*
 * Shows the past works of the tool in one list, films and pictures mixed, with the orders still
 * under way above or beside them. FilmRecords gets functions that name, cover and open a task, and
 * isPicture decides in them which view a task goes to. A film is asked about through flow.film and
 * a picture through flow.still, so a task has to reach the half that made it. The pending card and
 * the history card of a picture share Result, which draws from the task where there is one and
 * from the receipt otherwise.
 */
import { useStore } from "zustand";
import { MakingPicture } from "@/paid/MakingPicture";
import { PendingCard } from "@/paid/PendingCard";
import type { RecordsView } from "@/paid/records/useRecords";
import { TaskCard, timeOf } from "@/paid/TaskCard";
import { TaskPicture } from "@/paid/TaskPicture";
import { isMoving, isSaved } from "@/paid/taskStates";
import { useWaiting } from "@/paid/toolControls";
import { recordWords, taskWords } from "@/paid/toolWords";
import { Text } from "@/ui/Text";
import { FilmRecords } from "../page/FilmRecords";
import { outcomeOf } from "../page/outcomeOf";
import { PendingFilm } from "../page/PendingFilm";
import { RecordCover } from "../page/RecordCover";
import { VideoTaskView } from "../page/VideoTaskView";
import type { DanceFlow, DanceTask } from "./danceFlow";
import type { DanceImageFlow } from "./danceImageFlow";
import type { DanceImageTask } from "./danceImageRecords";
import { findDance } from "./danceTool";

/**
 * The title doubles as the name of a work whose template cannot be found, see nameOf.
 */
const words = { ...recordWords("生成"), title: "生成记录", backLabel: "返回创作页面" };
const usual = taskWords("图片");
const resend = "按原编号继续提交图片";
/**
 * Later keys win over the spread ones. The titles are spread a second time because a bare object
 * here would replace the whole set of usual titles, not just these three.
 */
const pictureWords = {
  ...usual,
  titles: {
    ...usual.titles,
    completed: "生成完成",
    failed: "生成失败",
    unconfirmed: "生成结果待核对",
  },
  query: "核对原图片效果任务",
  retryArchive: "重试保存原图片效果",
  retrySubmit: resend,
  resume: resend,
};

/**
 * Tests for the key, not its value: a picture's imageUrl is there even when null, and a test for
 * truth would send such a task to the film view.
 */
const isPicture = (task: DanceTask): task is DanceImageTask => "imageUrl" in task;

/** The template stands last among what a work was made from. */
const nameOf = ({ input }: DanceTask) =>
  findDance(input?.references?.at(-1)?.fileId ?? 0)?.title ?? words.title;

/** What was made with the tool, films and pictures. */
export function DanceRecords({ flow, view }: { flow: DanceFlow; view: RecordsView }) {
  const { film, still, accountId } = flow;
  // Asked of the joined flow, whose steps are busy as soon as either half is.
  const busy = useWaiting(flow);
  return (
    <FilmRecords
      flow={flow}
      view={view}
      words={words}
      titleOf={nameOf}
      retryTitle="重试读取生成记录"
      moreTitle={words.more}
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
          <DanceImageResult flow={still} task={task} />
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
  // Until a receipt has been read there is no operation to take a name from, so a general one
  // stands in.
  const title = receipt?.binding.operation.originalTitle ?? "图片效果";
  return (
    <PendingCard
      flow={flow}
      words={pictureWords}
      name={title}
      result={<Result flow={flow} task={task} />}
    />
  );
}

/**
 * A card for an earlier task. Its name comes from the task's own input, since the receipt in the
 * store may belong to another order; a task without input gets the general name.
 */
const DanceImageResult = ({ flow, task }: { flow: DanceImageFlow; task: DanceImageTask }) => (
  <TaskCard
    flow={flow}
    words={pictureWords}
    task={task}
    name={task.input?.operation.originalTitle ?? "图片效果"}
    result={<Result flow={flow} task={task} />}
    onQuery={() => flow.queryHistory(task)}
    onArchive={() => flow.queryHistory(task, true)}
  />
);

/** It is seen once it lies in the library, never where it came from. */
function Result({ flow, task }: { flow: DanceImageFlow; task?: DanceImageTask }) {
  const receipt = useStore(flow.store, (state) => state.receipt);
  // The first reference is the user's photo, the second the example. Without a task input the
  // receipt's binding serves, and with neither the empty list leaves photo undefined.
  const [photo] = (task?.input ?? receipt?.binding)?.references ?? [];
  // A photo of 600 by 800 gives "600:800"; with no photo known the frame is 3:4.
  const ratio = photo ? `${photo.width}:${photo.height}` : "3:4";
  if (task && !isSaved(task))
    return (
      <>
        <MakingPicture ratio={ratio} height={360} isMoving={isMoving(task)} />
        <Text kind="note">{task.archive?.message}</Text>
      </>
    );
  // Reached with a saved task or with none. The address is blanked on a copy, so the task in the
  // store keeps its own.
  return (
    <TaskPicture
      flow={flow}
      accountId={flow.accountId}
      task={task && { ...task, imageUrl: null }}
      ratio={ratio}
      label="图片效果生成结果"
    />
  );
}
