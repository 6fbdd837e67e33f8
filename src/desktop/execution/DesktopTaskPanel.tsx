/*
 * Carries one plan from the start button to its result. A task flow made from the place holds the
 * receipt, the last reading of the task and the open preview. Without a receipt the panel offers
 * to start; with one it hands the flow to the parts that show status, progress, analysis and
 * files. Those parts read the flow's store themselves and call back into it, so they share one
 * state. Each reading also goes out to the computer news and to the parent.
 */
import { Fragment, use, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { MediaPreview } from "@/library/MediaPreview";
import { Arrival } from "@/ui/Arrival";
import { Button } from "@/ui/Button";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { ProgressBar } from "@/ui/ProgressBar";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { AnalysisContinuationControls } from "../analysis/AnalysisContinuationControls";
import { AnalysisRecoveryControls } from "../analysis/AnalysisRecoveryControls";
import { AnalysisResult } from "../analysis/AnalysisResult";
import { ComputerNews } from "../relay/ComputerNews";
import {
  canStop,
  type DesktopTask,
  type DesktopTaskState,
  desktopTaskStateLabels,
  isBroken,
  needsComputer,
} from "./desktopTask";
import { Panel } from "./Panel";
import { createTaskFlow, type TaskFlow, type TaskListeners, type TaskPlace } from "./taskFlow";

interface DesktopTaskPanelProps extends TaskPlace, TaskListeners {
  /** Under which a new task would run. */
  budgetId: string;
  /**
   * Holds back only the start button; a task that already has a receipt can still be read, stopped
   * and previewed. The task history passes false for this reason.
   */
  canStart: boolean;
  flat?: boolean;
}

/**
 * States without an entry here, such as `unconfirmed`, fall back to `usualNote`.
 */
const notes: Partial<Record<DesktopTaskState, string>> = {
  analysis_ready: "解析结果已保存，查看与复制不会重新调用解析。",
  awaiting_archive: "文件同步到团队素材库后才能在手机预览和保存；当前不显示为已同步。",
  ready: "成片已核验并保存，预览和重新打开不会再次计费。",
  removed: "原成片素材已移除，不会自动重新上传或生成。",
  cancelled: "已保留原任务回执。重新执行请重新生成方案并核对预算。",
};
const usualNote =
  "停止会先关闭新付费请求，再通知电脑；已经发出的服务请求仍须按原回执核对，未确认预占不会自动退款。";

/** Starts the task of a plan, follows it and shows what came of it. Another plan needs another panel. */
export function DesktopTaskPanel(props: DesktopTaskPanelProps) {
  const { budgetId, canStart, flat = false, onBudgetStopped, onTaskChanged, ...place } = props;
  // Context has to be read while rendering; the listener below keeps the function and calls it
  // later, when a task is read.
  const tellOfComputer = use(ComputerNews);
  const flow = useFlow(() =>
    createTaskFlow(place, {
      onBudgetStopped,
      // Wraps the parent's listener, so each reading is told in two places. The parent may leave
      // its own out, hence the optional call.
      onTaskChanged(task) {
        tellOfComputer(task.computerOnline);
        onTaskChanged?.(task);
      },
    }),
  );
  // Single fields are selected, so a new reading of the task or an opened preview does not by
  // itself render the whole panel again; the parts below subscribe for themselves.
  const receipt = useStore(flow.store, (state) => state.receipt);
  const isReady = useStore(flow.store, (state) => state.isReady);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Once a budget is agreed to, its next step comes into sight.
  const Step = isReady ? Arrival : Fragment;
  const isAnalysis = place.capabilityId === "intelligent_analysis";
  return (
    <Panel
      title={isAnalysis ? "解析任务" : "执行与结果"}
      steps={flow.steps}
      flat={flat || isAnalysis}
    >
      {receipt ? (
        <Task flow={flow} {...props} />
      ) : (
        <Step>
          <Text kind="note">
            确认后由已授权电脑按本方案执行，实际步骤使用已确认的预算。请保持电脑在线；提交前会保存原编号，断网后从同一回执恢复。
          </Text>
          <Button
            kind="main"
            title={isAnalysis ? "按已确认预算开始解析" : "按已确认预算开始成片"}
            disabled={busy || !canStart}
            onPress={() => flow.start(budgetId)}
          />
        </Step>
      )}
    </Panel>
  );
}

interface PartProps extends DesktopTaskPanelProps {
  /**
   * The flow made by the panel, handed down so that no part makes a second one with a store of its
   * own.
   */
  flow: TaskFlow;
}

/**
 * Shown from the moment a receipt exists, which can be before any task has been read. Buttons
 * follow from the status, and all that it renders acts on the one flow.
 */
function Task({ flow, ...props }: PartProps) {
  const { capabilityId, flat } = props;
  const { receipt, task } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // A receipt without a reading counts as unconfirmed. That brings up the button that submits
  // again under the same number, so an interrupted start need not become a second task.
  const status = task?.status ?? "unconfirmed";
  const isAnalysis = capabilityId === "intelligent_analysis";
  /** Where recovery and continuation lead on, reading the task again would say nothing new. */
  const isLedOn = isAnalysis && task?.job && isBroken(status);
  return (
    <>
      <Text kind="section">{desktopTaskStateLabels[status]}</Text>
      {!flat && !isAnalysis && (
        <Text kind="note" selectable>
          原执行编号：{receipt?.requestId}
        </Text>
      )}
      {task && <Progress task={task} />}
      {!isLedOn && (
        <Button
          kind={flat || isAnalysis ? "link" : "plain"}
          title="核对原任务状态"
          disabled={busy}
          onPress={flow.read}
        />
      )}
      {status === "unconfirmed" && (
        <Button title="按原编号核对提交" disabled={busy} onPress={flow.submitAgain} />
      )}
      {canStop(status) && <Button title="停止预算与后续处理" disabled={busy} onPress={flow.stop} />}
      {task && <Analysis flow={flow} task={task} {...props} />}
      {status === "awaiting_archive" && task?.job?.archiveSync?.message && (
        <Text kind="small">{task.job.archiveSync.message}</Text>
      )}
      <Films flow={flow} {...props} />
      <Text kind="note">{notes[status] ?? usualNote}</Text>
    </>
  );
}

/** What the desktop client says of its work. */
function Progress({ task }: { task: DesktopTask }) {
  // Each piece is optional and left out when absent. The offline hint needs an explicit false: a
  // task that says nothing of the computer does not count as offline.
  const { status, job, controlMessage, computerOnline } = task;
  // Checked by type further down, so that 0 still shows a bar. A value of 42.6 reads as 43% while
  // the bar gets a share of 0.426.
  const progress = job?.progress;
  return (
    <>
      {job?.message && <Text kind="small">{job.message}</Text>}
      {typeof progress === "number" && (
        <>
          <Text kind="small">进度 {Math.round(progress)}%</Text>
          <ProgressBar share={progress / 100} />
        </>
      )}
      {job?.error && (
        <Text kind="small" tone="error">
          {job.error}
        </Text>
      )}
      {controlMessage && <Text kind="small">{controlMessage}</Text>}
      {computerOnline === false && needsComputer(status) && (
        <Text kind="small">执行电脑当前离线，恢复在线后请核对原任务状态。</Text>
      )}
    </>
  );
}

/**
 * Shows the stored result of an analysis and the controls to recover or continue it. The result
 * appears only in `analysis_ready`, whereas the controls are there for any analysis that has a
 * job, and decide from the task what to offer.
 */
function Analysis({ flow, task, accountId, capabilityId }: PartProps & { task: DesktopTask }) {
  const receipt = useStore(flow.store, (state) => state.receipt);
  // Hooks stand before the early return below, because React needs the same hooks in the same
  // order on each render.
  const [isOpen, setOpen] = useState(false);
  const { job, teamId } = task;
  if (!job || !receipt) return null;
  const { analysis } = job;
  // The receipt's `requestId` serves as the task's id in the editor's scope, next to the plan and
  // the budget it was submitted with.
  const { requestId: taskId, draftRequestId, budgetId } = receipt;
  // A task that these controls get back goes through `flow.take`, so it enters the same flow as
  // the readings made here.
  const control = { accountId, task, onTask: flow.take };
  return (
    <>
      {analysis && task.status === "analysis_ready" && (
        <>
          <Button kind="main" title="查看分镜与口播" onPress={() => setOpen(true)} />
          {isOpen && (
            <AnalysisResult
              result={analysis}
              editor={{
                accountId,
                scope: {
                  teamId,
                  taskId,
                  draftRequestId,
                  budgetId,
                  jobId: String(job.id),
                  identity: analysis,
                },
                onTask: flow.take,
              }}
              onClose={() => setOpen(false)}
            />
          )}
        </>
      )}
      {capabilityId === "intelligent_analysis" && (
        <>
          <AnalysisRecoveryControls {...control} />
          <AnalysisContinuationControls {...control} />
        </>
      )}
    </>
  );
}

/**
 * One button for each file of the task, and a single overlay that they share. The flow owns the
 * preview: a button asks for it by file id, and closing clears it there.
 */
function Films({ flow, accountId }: PartProps) {
  const { task, preview } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  /** It stays in sight while its page slides away. */
  const [last, setLast] = useState(preview);
  // Setting state while rendering makes React render again at once, before the children. The
  // comparison ends that after one round, and an undefined preview is skipped so that the last
  // film remains during closing.
  if (preview && preview !== last) setLast(preview);
  return (
    <>
      {task?.files.map(({ id, name }) => (
        <Button
          key={id}
          kind="main"
          title={`预览 ${name}`}
          disabled={busy}
          onPress={() => flow.preview(id)}
        />
      ))}
      <PageOverlay
        visible={preview !== undefined}
        title={last?.file.name ?? ""}
        backLabel="关闭预览"
        onBack={flow.closePreview}
      >
        {last && (
          <View style={styles.preview}>
            <MediaPreview key={last.url} accountId={accountId} {...last} height={480} />
          </View>
        )}
      </PageOverlay>
    </>
  );
}

const styles = StyleSheet.create({ preview: { paddingHorizontal: 12 } });
