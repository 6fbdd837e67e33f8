import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import type { CloneResult } from "../records/voiceRequests";
import { RequestState } from "../request/RequestState";
import type { CloneFlow } from "./cloneFlow";

export const cloneTitles: Record<CloneResult["status"], string> = {
  ready: "音色已可用",
  processing: "音色处理中",
  failed: "音色创建失败",
  unconfirmed: "创建结果待核对",
  not_submitted: "创建尚未提交",
  cancelled: "创建操作已关闭",
  removed: "音色已移出团队",
};

const words = {
  titles: cloneTitles,
  unknown: cloneTitles.unconfirmed,
  query: "查询原创建结果",
  submit: "核对原报价并提交",
  close: "关闭未提交操作",
  next: "创建另一个音色",
  note: "审核通过后才成为团队可用音色。结果待核对时保留原创建，不自动重新创建或扣费。",
};

interface CloneCardProps {
  flow: CloneFlow;
  task?: CloneResult;
  /** For a request that nothing more is known of. */
  name?: string;
  isPending?: boolean;
  onQuery(): void;
  onSpeak(voiceId: string): void;
}

export function CloneCard({ flow, task, name = "原声音创建", ...props }: CloneCardProps) {
  const { isPending = false, onQuery, onSpeak } = props;
  const disabled = useWaiting(flow);
  const voice = task?.voice;
  return (
    <Group style={{ padding: 16 }}>
      <RequestState
        flow={flow}
        task={task}
        words={words}
        isPending={isPending}
        isNextPlain={voice !== undefined}
        onQuery={onQuery}
      >
        <Text kind="entry">{task?.name || voice?.name || name}</Text>
        {task?.language && <Text kind="note">{task.language}</Text>}
        {task?.status === "failed" && <Text>本次创建失败，预占普通算力已退回原钱包。</Text>}
        {voice && (
          <Button
            kind="main"
            title="试听与配音"
            disabled={disabled}
            onPress={() => onSpeak(voice.id)}
          />
        )}
      </RequestState>
    </Group>
  );
}
