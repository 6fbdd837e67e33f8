import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { OperationRecords } from "./OperationRecords";
import { OperationSheet } from "./OperationSheet";
import { OperationSteps } from "./OperationSteps";
import { renaming } from "./operationKinds";
import type { CapabilityPlace } from "./projectFields";
import { commandsFor } from "./projectOperation";
import { createProjectRename, type ProjectRename } from "./projectRename";
import { QuestionSheet } from "./Question";
import type { ProjectName } from "./reloadProjectNames";
import type { RenameIntent, renameResult } from "./renameRecords";

interface ProjectRenameSheetProps extends CapabilityPlace {
  project: ProjectName;
  onClose(): void;
  /** The project may have another name now. */
  onChanged?(): unknown;
  /** Only looks at earlier renames, and may stop them. */
  reviewOnly?: boolean;
  initialIntent?: RenameIntent;
}

const unknown = "原改名结果待核对";
const states: Record<ReturnType<typeof renameResult>["status"], string> = {
  not_started: "尚未查到原改名记录",
  pending: "正在核对原电脑上的改名进度",
  retry: "原改名中断，等待明确继续",
  conflict: "原项目名称或版本已有变化",
  unconfirmed: unknown,
  ready: "项目名称和工程版本已保存",
  completed: "原改名已提交，请回项目列表核对当前名称",
  stopped: "本次改名已停止",
};

const notes: Partial<typeof states> = {
  stopped: "停止不会删除工程或已上传文件；已提交的新名称不会回滚。",
  conflict: "保留原工程和上传。请核对原项目，或停止本次操作后重新修改。",
};

const stopQuestion = {
  title: "停止本次改名",
  note: "确认停止本次改名？未提交的新名称将被拦住；已经提交的名称和工程不会回滚，已上传文件会保留。",
  confirm: "确认停止改名",
};

/** Renames a project on the user's computer. */
export function ProjectRenameSheet(props: ProjectRenameSheetProps) {
  const { accountId, teamId, capabilityId, project, reviewOnly = false, initialIntent } = props;
  const flow = useFlow(() => {
    const place = { accountId, teamId, capabilityId, projectId: project.id };
    return createProjectRename(place, initialIntent, reviewOnly);
  });
  const pending = useStore(flow.store, (state) => state.pending);
  const title = reviewOnly ? "项目改名记录" : "修改项目名称";
  return (
    <OperationSheet
      flow={flow}
      title={pending ? "项目改名结果" : title}
      backLabel="返回项目选择"
      onClose={props.onClose}
    >
      {pending ? <Rename flow={flow} {...props} /> : <NewName flow={flow} {...props} />}
    </OperationSheet>
  );
}

type PartProps = ProjectRenameSheetProps & { flow: ProjectRename };

function Rename({ flow, reviewOnly = false, onChanged, onClose }: PartProps) {
  const { pending, outcome } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const status = outcome?.status;
  const { canContinue, canStop } = commandsFor(renaming, status, pending?.command);
  const hasEnded = !!status && renaming.ends.includes(status);
  async function tell() {
    await onChanged?.();
    onClose();
  }
  return (
    <>
      <Text kind="heading">
        {pending?.from} → {pending?.to}
      </Text>
      <Text kind="section">{status ? states[status] : unknown}</Text>
      <Text kind="small">
        {(status && notes[status]) ?? "查询不另发改名，不覆盖原工程中的创意和编辑。"}
      </Text>
      {hasEnded ? (
        <Button kind="main" title="返回项目列表" disabled={busy} onPress={() => flow.leave(tell)} />
      ) : (
        <OperationSteps
          command={pending?.command}
          canContinue={canContinue && !reviewOnly}
          canStop={canStop}
          disabled={busy}
          words={{
            check: "核对原改名结果",
            continue: "继续原改名",
            resend: "重新提交原继续请求",
            stop: "停止本次改名",
            resendStop: "重新提交原停止请求",
            question: stopQuestion,
          }}
          page={{ backLabel: "返回原改名结果", steps: flow.steps }}
          onCheck={flow.check}
          onCommand={flow.control}
        />
      )}
    </>
  );
}

function NewName({ flow, project, reviewOnly = false }: PartProps) {
  const { unreadable, source } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isReading = useStore(flow.steps.state, (state) => state.busy);
  const [typed, setTyped] = useState<string>();
  const [candidate, setCandidate] = useState<RenameIntent>();
  const current = source?.project.name ?? project.name;
  const name = (typed ?? current).trim();
  const isBlocked = source?.blocked === true;
  return (
    <>
      {!reviewOnly && !unreadable && (
        <>
          <Text kind="note">当前项目名称</Text>
          <Text kind="section">{current}</Text>
          <Field
            label="新的项目名称"
            placeholder="输入新的项目名称"
            maxLength={60}
            value={typed ?? current}
            editable={!busy && !isBlocked}
            onChangeText={setTyped}
          />
          <Text kind="note">
            由本人已授权的在线电脑保存新名称和工程版本，保留子创意标题、轨道和素材，不生成视频或扣算力。
          </Text>
          {isBlocked && <Text kind="small">此项目已有待核对改名，请先处理原操作。</Text>}
          <Button
            kind="main"
            title="保存项目名称"
            disabled={busy || !source || isBlocked || name === "" || name === current}
            onPress={() => flow.rename(name)}
          />
          {!source && !isReading && (
            <Button kind="link" title="重新核对当前项目" disabled={busy} onPress={flow.open} />
          )}
        </>
      )}
      <OperationRecords
        title="原改名记录"
        list={flow.history}
        steps={flow.steps}
        words={{
          empty: "暂无本人在此项目的已登记改名。",
          more: "加载更多改名记录",
          reload: "重新读取原改名记录",
        }}
        row={({ intent: { from, to } }) => ({
          title: `${from} → ${to}`,
          label: `核对原改名 ${to}`,
        })}
        onOpen={({ intent }) => (unreadable ? setCandidate(intent) : flow.restore(intent))}
        onReload={flow.open}
      />
      {candidate && (
        <QuestionSheet
          title="核对已登记改名"
          note={`保留无法核验的本机原记录，再核对“${candidate.to}”的原进度，不会重新改名或自动继续。`}
          confirm="保留原记录并核对"
          backLabel="返回原改名记录"
          steps={flow.steps}
          disabled={busy}
          onConfirm={() => {
            setCandidate(undefined);
            flow.restore(candidate);
          }}
          onCancel={() => setCandidate(undefined)}
        />
      )}
    </>
  );
}
