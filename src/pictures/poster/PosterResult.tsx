/*
 * Fills the shared card for a pending order with the poster's wording and with the name, prompt
 * and ratio of what was ordered.
 */
import { useStore } from "zustand";
import { PendingCard, type TaskWords } from "@/paid/TaskCard";
import { posterTool } from "./posterCatalog";
import type { PosterFlow } from "./posterFlow";

const words: TaskWords = {
  titles: {
    preparing: "正在准备海报",
    processing: "海报生成中",
    completed: "海报已生成",
    failed: "海报生成未完成",
    unconfirmed: "海报结果待核对",
    cancelled: "已关闭未提交操作",
  },
  unverified: "已提交，最新状态待核对",
  picture: "生成的海报",
  query: "核对海报结果",
  retryArchive: "重试保存原海报",
  retrySubmit: "按原编号提交海报",
  close: "关闭未登记的海报操作",
  unregistered: "查询原提交的结果后，可按原编号核对，或关闭尚未登记的操作。",
  next: "继续创作海报",
};

/** The poster that was paid for, from its submission to its place in the library. */
export function PosterResult({ flow, accountId }: { flow: PosterFlow; accountId: string }) {
  // The title is taken from the form inside the receipt and not from the editable one, so later
  // edits can't rename a poster already ordered. Without a template, the example's title is next,
  // then the tool's.
  const template = useStore(flow.store, ({ receipt }) => receipt?.form.legacyTemplate);
  const input = useStore(flow.store, ({ task }) => task?.input);
  return (
    <PendingCard
      flow={flow}
      accountId={accountId}
      words={words}
      name={template?.title ?? input?.example?.title ?? posterTool.title}
      prompt={input?.prompt}
      ratio="3:4"
    />
  );
}
