import { useStore } from "zustand";
import { remakeTaskWords } from "../remakeWords";
import { PendingCard, TaskCard, timeOf } from "../TaskCard";
import { TaskRecords } from "../TaskRecords";
import { portraitCatalog } from "./portraitCatalog";
import type { PortraitFlow } from "./portraitFlow";
import type { PortraitPage } from "./portraitPage";
import type { PortraitTask } from "./portraitRecords";

interface PortraitRecordsProps {
  flow: PortraitFlow;
  page: PortraitPage;
  accountId: string;
}

const taskWords = remakeTaskWords("写真");
const words = {
  title: "创作记录",
  backLabel: "返回写真页面",
  manage: "管理写真记录",
  row: "写真记录 ",
  choice: "选择写真记录 ",
  more: "更多写真记录",
  hide: { title: "删除选中记录", label: "删除选中写真记录" },
  back: "返回写真记录",
};

const nameOf = (task?: PortraitTask) =>
  task?.input?.operation.originalTitle ?? portraitCatalog.title;

export function PortraitRecords({ flow, page, accountId }: PortraitRecordsProps) {
  const isShown = useStore(page.store, ({ isShowingRecords }) => isShowingRecords);
  const task = useStore(flow.store, (state) => state.task);
  const card = { flow, accountId, words: taskWords, ratio: "3:4" };
  return (
    <TaskRecords
      flow={flow}
      words={words}
      visible={isShown}
      onClose={() => page.showRecords(false)}
      describe={(row) => ({
        title: `${nameOf(row)} · ${row.status === "completed" ? "已完成" : "待核对"}`,
        note: timeOf(row),
      })}
      pending={<PendingCard {...card} name={nameOf(task)} />}
      showTask={(row) => (
        <TaskCard
          {...card}
          task={row}
          name={nameOf(row)}
          onQuery={() => flow.queryHistory(row)}
          onArchive={() => flow.queryHistory(row, true)}
        />
      )}
    />
  );
}
