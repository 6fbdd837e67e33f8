/*
 * Joins the budget of one plan to the task that runs under it. The budget flow feeds the form, and
 * as soon as it holds a budget the task panel appears below. That panel reports back to the same
 * flow, so a stopped budget or a fresh reading of the task reaches the form.
 */
import { useStore } from "zustand";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { BudgetForm } from "./BudgetForm";
import { createBudgetFlow } from "./budgetFlow";
import { DesktopTaskPanel } from "./DesktopTaskPanel";
import type { TaskPlace } from "./taskFlow";

interface DesktopBudgetPanelProps extends TaskPlace {
  /** The desktop client can carry out what phones start. */
  executionReady: boolean;
  flat?: boolean;
}

/** Sets how much a plan may cost, and below it starts and follows its task. Another plan needs another panel. */
export function DesktopBudgetPanel(props: DesktopBudgetPanelProps) {
  // What is left in `place` goes to both the budget flow and the task panel, so a new prop of this
  // panel alone must be taken out here.
  const { executionReady, flat = false, ...place } = props;
  const flow = useFlow(() => createBudgetFlow(place));
  const { budget, isIsolated } = useStore(flow.store);
  // Chooses wording only; whether a task can start depends on the budget's state and
  // `executionReady`.
  const isAnalysis = place.capabilityId === "intelligent_analysis";
  return (
    <>
      <BudgetForm flow={flow} title={isAnalysis ? "解析算力预算" : "成片算力预算"} flat={flat} />
      {budget && (
        <DesktopTaskPanel
          {...place}
          flat={flat}
          budgetId={budget.id}
          canStart={budget.state === "active" && executionReady}
          onBudgetStopped={flow.noteStopped}
          onTaskChanged={flow.follow}
        />
      )}
      {!executionReady && (
        <Notice text="当前执行电脑需更新手机版任务协议，更新后重新核对方案即可继续。" />
      )}
      <Text kind="note">
        {isAnalysis
          ? "确认预算不会自动开始解析。解析完成后，可在手机查看分镜与口播结果。"
          : "确认预算不会自动开始生成。电脑完成后会同步到团队素材，文件核验后可预览。"}
      </Text>
      {isIsolated && (
        <Text kind="note">隔离电脑仅验证任务和测试文件流转，未调用真实人物或AI生成。</Text>
      )}
    </>
  );
}
