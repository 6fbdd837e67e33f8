import type { PipelineApproval } from "../pipelineDesk";
import type { PipelineOperation } from "../pipelineStage";

/** What is priced. */
export const kindNames: Record<PipelineApproval["kind"], string> = {
  plan: "角色与分镜拆解",
  characters: "角色绘制",
  scenes: "分镜绘制与配音",
  compose: "视频合成",
};

const states: Record<PipelineOperation["status"], string> = {
  quoted: "原阶段报价尚未确认",
  running: "正在生成，请保持原任务",
  awaiting_resume: "原任务待继续核对",
  partial_unavailable: "部分服务暂不可用",
  stopped: "已停止后续生成",
  ready: "本阶段已完成",
  stale: "设置已变化，请重新核对报价",
  accepted: "合成已受理",
  rendering: "视频合成中",
  interrupted: "原合成任务待继续",
  failed: "原任务未完成",
  removed: "原作品已移除",
};

export const stateWords = ({ status, current }: PipelineOperation) =>
  status === "ready" && !current ? "设置已变化，原结果仍保留" : states[status];
