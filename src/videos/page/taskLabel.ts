import type { VideoTask } from "@/films/videoTask";

const labels: Record<VideoTask["status"], string> = {
  preparing: "正在准备参考素材",
  processing: "视频生成中",
  completed: "生成完成",
  failed: "生成未完成",
  unconfirmed: "原提交结果待核对",
  cancelled: "未提交操作已关闭",
};

/** How a film stands, as far as is known. */
export const taskLabel = ({ status, providerStatusVerified }: VideoTask): string =>
  status === "processing" && !providerStatusVerified ? "已提交，最新状态待核对" : labels[status];
