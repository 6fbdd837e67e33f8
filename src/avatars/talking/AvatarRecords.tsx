import { useStore } from "zustand";
import { RecordsOverlay } from "@/paid/records/RecordsOverlay";
import type { RecordsView } from "@/paid/records/useRecords";
import { useLasting, useWaiting } from "@/paid/toolControls";
import { isOver } from "@/sounds/synthesis/synthesisTask";
import { Button } from "@/ui/Button";
import { AvatarTaskCard, videoAvatarStatusLabels } from "./AvatarTaskCard";
import type { VideoAvatarFlow } from "./videoAvatarFlow";
import type { VideoAvatarTask } from "./videoAvatarTask";

interface AvatarRecordsProps {
  flow: VideoAvatarFlow;
  view: RecordsView;
}

const words = {
  title: "生成记录",
  backLabel: "返回口播数字人",
  back: "返回口播记录",
  manage: "管理生成记录",
  row: "口播数字人记录 ",
  choice: "选择口播数字人记录 ",
  more: "加载更多口播记录",
  hide: { title: "删除选中记录", label: "删除选中记录" },
};

const describe = ({ status, duration }: VideoAvatarTask) => ({
  title: videoAvatarStatusLabels[status],
  note: `标准模式${duration === undefined ? "" : ` · ${duration.toFixed(1)}秒`}`,
});

/** The films that were made: opened one by one, or chosen to be taken off the list. */
export function AvatarRecords({ flow, view }: AvatarRecordsProps) {
  const disabled = useWaiting(flow);
  return (
    <RecordsOverlay
      flow={flow}
      words={words}
      view={view}
      describe={describe}
      pending={<Pending flow={flow} />}
      show={(task) => (
        <AvatarTaskCard flow={flow} task={task} title={videoAvatarStatusLabels[task.status]}>
          <Button
            title="核对原口播记录"
            disabled={disabled}
            onPress={() => flow.queryHistory(task)}
          />
        </AvatarTaskCard>
      )}
    />
  );
}

/** The request that the page waits for. */
function Pending({ flow }: { flow: VideoAvatarFlow }) {
  const { receipt, task } = useStore(flow.store);
  const hasFailed = useStore(flow.steps.state, ({ failed }) => failed);
  const disabled = useWaiting(flow);
  // Mostly the first answer is there before anyone could want something else.
  const isUnheard = useLasting(!task, 5000) || (!task && hasFailed);
  if (!receipt) return null;
  const asked = isUnheard ? "原口播提交结果待核对" : "正在核对，请稍候";
  const isResting = task?.status === "awaiting_resume" || task?.status === "blocked";
  const actions = [
    { title: "核对原口播结果", run: flow.query, on: true },
    { title: "继续原口播任务", run: flow.resume, on: isResting },
    { title: "按原回执核对口播提交", run: flow.resume, on: isUnheard },
    { title: "关闭未提交的口播操作", run: flow.finish, on: isUnheard },
  ];
  return (
    <AvatarTaskCard
      flow={flow}
      task={task}
      title={task ? videoAvatarStatusLabels[task.status] : asked}
    >
      {actions.map(
        ({ title, run, on }) =>
          on && <Button key={title} title={title} disabled={disabled} onPress={run} />,
      )}
      {task && isOver(task) && !task.inFlight && (
        <Button
          kind={task.file ? "plain" : "main"}
          title="继续口播数字人"
          disabled={disabled}
          onPress={flow.finish}
        />
      )}
    </AvatarTaskCard>
  );
}
