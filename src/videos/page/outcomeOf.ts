import type { TaskState } from "@/paid/taskStates";

const outcomes: Partial<Record<TaskState["status"], string>> = {
  completed: "已完成",
  cancelled: "已关闭",
};

/** How an earlier work ended, as its row says it. */
export const outcomeOf = ({ status, message }: { status: TaskState["status"]; message: string }) =>
  status === "failed" ? message || "生成失败" : (outcomes[status] ?? "待核对");
