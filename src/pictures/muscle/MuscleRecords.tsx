import { useStore } from "zustand";
import { TaskRecords } from "@/paid/records/TaskRecords";
import { timeOf } from "@/paid/TaskCard";
import { remakeTaskWords } from "../remake/remakeWords";
import { muscleCatalog } from "./muscleCatalog";
import type { MuscleFlow } from "./muscleFlow";
import type { MusclePage } from "./musclePage";
import type { MuscleTask } from "./muscleReaders";

const { title } = muscleCatalog;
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
  task: remakeTaskWords("增肌"),
};

const statusWords: Partial<Record<MuscleTask["status"], string>> = {
  completed: "已完成",
  failed: "未完成",
  cancelled: "已关闭",
};

const nameOf = (task?: MuscleTask) => task?.input?.operation.strengthName ?? title;

/** The result keeps the photo's own shape. */
const shapeOf = (photo?: { width: number; height: number }) =>
  photo ? `${photo.width}:${photo.height}` : "3:4";

export function MuscleRecords({ flow, page }: { flow: MuscleFlow; page: MusclePage }) {
  const isShown = useStore(page.store, ({ isShowingRecords }) => isShowingRecords);
  const photo = useStore(flow.store, ({ receipt }) => receipt?.binding.source);
  return (
    <TaskRecords
      flow={flow}
      accountId={flow.accountId}
      words={words}
      visible={isShown}
      onClose={() => page.showRecords(false)}
      describe={(row) => ({
        title: nameOf(row),
        note: `${timeOf(row)} · ${statusWords[row.status] ?? "待核对"}`,
      })}
      nameOf={nameOf}
      ratioOf={({ input }) => shapeOf(input?.references[0])}
      pendingRatio={shapeOf(photo)}
    />
  );
}
