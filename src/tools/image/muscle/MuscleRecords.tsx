/*
 * Fits the muscle tool to the shared TaskRecords list by supplying its wording, the line that
 * describes each row and the cards for pending and earlier tasks. The page store decides whether
 * the list is visible, and the flow supplies the tasks.
 */
import { useStore } from "zustand";
import { remakeTaskWords } from "../remakeWords";
import { PendingCard, TaskCard, timeOf } from "../TaskCard";
import { TaskRecords } from "../TaskRecords";
import { muscleCatalog } from "./muscleCatalog";
import type { MuscleFlow } from "./muscleFlow";
import type { MusclePage } from "./musclePage";
import type { MuscleTask } from "./muscleRecords";

const { title } = muscleCatalog;
const taskWords = remakeTaskWords("增肌");
/**
 * Having a question makes hiding ask first, and having an opened title gives a record its own
 * page.
 */
const words = {
  title: "生成记录",
  backLabel: "返回创作页面",
  manage: "管理生成记录",
  row: "增肌记录 ",
  choice: "增肌记录 ",
  more: "更多增肌记录",
  hide: { title: "删除", label: "删除选中记录" },
  question: {
    title: "删除所选生成记录？",
    note: "已保存的图片仍可在素材中查看。",
    cancelLabel: "取消删除增肌记录",
    confirmLabel: "确认删除增肌记录",
  },
  back: "返回增肌记录",
  opened: title,
};

/**
 * Any other status falls back to "待核对" in the row's note.
 */
const statusWords: Partial<Record<MuscleTask["status"], string>> = {
  completed: "已完成",
  failed: "未完成",
  cancelled: "已关闭",
};

/**
 * Falls back to the tool's title when there is no task or its input is missing.
 */
const nameOf = (task?: MuscleTask) => task?.input?.operation.strengthName ?? title;

/** The result keeps the photo's own shape. */
const ratioOf = (photo?: { width: number; height: number }) =>
  photo ? `${photo.width}:${photo.height}` : "3:4";

/**
 * A pending card takes its ratio from the receipt's source photo, an earlier one from the first
 * reference of its input. A photo of 1080 by 1440 gives "1080:1440", and a missing one "3:4".
 * Querying and archiving share queryHistory, where the second argument makes the difference.
 */
export function MuscleRecords({ flow, page }: { flow: MuscleFlow; page: MusclePage }) {
  const isShown = useStore(page.store, ({ isShowingRecords }) => isShowingRecords);
  const { task, receipt } = useStore(flow.store);
  const card = { flow, accountId: flow.accountId, words: taskWords };
  return (
    <TaskRecords
      flow={flow}
      words={words}
      visible={isShown}
      onClose={() => page.showRecords(false)}
      describe={(row) => ({
        title: nameOf(row),
        note: `${timeOf(row)} · ${statusWords[row.status] ?? "待核对"}`,
      })}
      pending={
        <PendingCard {...card} name={nameOf(task)} ratio={ratioOf(receipt?.binding.source)} />
      }
      showTask={(row) => (
        <TaskCard
          {...card}
          task={row}
          name={nameOf(row)}
          ratio={ratioOf(row.input?.references[0])}
          onQuery={() => flow.queryHistory(row)}
          onArchive={() => flow.queryHistory(row, true)}
        />
      )}
    />
  );
}
