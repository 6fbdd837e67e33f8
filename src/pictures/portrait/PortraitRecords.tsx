import { useStore } from "zustand";
import { TaskRecords } from "@/paid/records/TaskRecords";
import { timeOf } from "@/paid/TaskCard";
import { remakeTaskWords } from "../remake/remakeWords";
import { portraitCatalog } from "./portraitCatalog";
import type { PortraitFlow } from "./portraitFlow";
import type { PortraitPage } from "./portraitPage";
import type { PortraitTask } from "./portraitReaders";

const words = {
  title: "创作记录",
  backLabel: "返回写真页面",
  manage: "管理写真记录",
  row: "写真记录 ",
  choice: "选择写真记录 ",
  more: "更多写真记录",
  hide: { title: "删除选中记录", label: "删除选中写真记录" },
  back: "返回写真记录",
  task: remakeTaskWords("写真"),
};

const nameOf = (task?: PortraitTask) =>
  task?.input?.operation.originalTitle ?? portraitCatalog.title;

export function PortraitRecords({ flow, page }: { flow: PortraitFlow; page: PortraitPage }) {
  const isShown = useStore(page.store, ({ isShowingRecords }) => isShowingRecords);
  return (
    <TaskRecords
      flow={flow}
      accountId={flow.accountId}
      words={words}
      visible={isShown}
      onClose={() => page.showRecords(false)}
      describe={(row) => ({
        title: `${nameOf(row)} · ${row.status === "completed" ? "已完成" : "待核对"}`,
        note: timeOf(row),
      })}
      nameOf={nameOf}
      ratioOf={() => "3:4"}
      pendingRatio="3:4"
    />
  );
}
