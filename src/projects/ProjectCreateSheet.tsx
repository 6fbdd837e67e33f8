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
import { creating } from "./operationKinds";
import { createProjectCreation, type ProjectCreation } from "./projectCreation";
import type { CapabilityPlace } from "./projectFields";
import { commandsFor } from "./projectOperation";
import type { CreatedProject, ProjectIntent, ProjectResult } from "./projectRecords";
import { QuestionSheet } from "./Question";

interface ProjectCreateSheetProps extends CapabilityPlace {
  onClose(): void;
  /** Gets a project that is sure to be there. */
  onCreated?(project: CreatedProject): unknown;
  /** Only looks at earlier creations, and may stop them. */
  reviewOnly?: boolean;
}

const untouched = "查询不会另建项目，也不会覆盖电脑上已有的编辑。";
const unknown = { title: "原项目结果待核对", note: untouched };
const states: Record<ProjectResult["status"], { title: string; note: string }> = {
  ready: {
    title: "项目已创建，工程归档已核验",
    note: "沿用原项目和工程，可继续添加素材与配置创作。",
  },
  cancelled: {
    title: "本次创建已停止",
    note: "停止不删除已经写入的工程；迟到请求不能继续后续创建。",
  },
  removed: { title: "原工程已移除，未重新创建", note: untouched },
  retry: { title: "原创建中断，等待明确继续", note: untouched },
  not_started: {
    title: "尚未查到原创建记录",
    note: "保留同一创建编号。可明确继续原创建，或停止本次操作。",
  },
  creating: { title: "正在核对电脑上的原项目", note: untouched },
  unconfirmed: unknown,
};

const stopQuestion = {
  title: "停止创建项目",
  note: "确认停止本次创建？后续步骤将被拦住；电脑和团队中已写入的工程会保留，不会删除。",
  confirm: "确认停止创建",
};

/** Creates a project on the user's computer. */
export function ProjectCreateSheet(props: ProjectCreateSheetProps) {
  const { accountId, teamId, capabilityId, onClose, reviewOnly = false } = props;
  const flow = useFlow(() => createProjectCreation({ accountId, teamId, capabilityId }));
  const pending = useStore(flow.store, (state) => state.pending);
  const title = reviewOnly ? "项目创建记录" : "新建项目";
  return (
    <OperationSheet
      flow={flow}
      title={pending ? "项目创建结果" : title}
      backLabel="返回项目选择"
      onClose={onClose}
    >
      {pending ? <Creation flow={flow} {...props} /> : <NewProject flow={flow} {...props} />}
    </OperationSheet>
  );
}

type PartProps = ProjectCreateSheetProps & { flow: ProjectCreation };

function Creation({ flow, reviewOnly = false, onCreated, onClose }: PartProps) {
  const { pending, outcome } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const status = outcome?.status;
  const { title, note } = status ? states[status] : unknown;
  const { canContinue, canStop } = commandsFor(creating, status, pending?.command);
  const hasEnded = !!status && creating.ends.includes(status);
  const canUse = status === "ready" && !reviewOnly && onCreated;
  return (
    <>
      <Text kind="heading">{pending?.name}</Text>
      <Text kind="section">{title}</Text>
      <Text kind="small">{note}</Text>
      {canUse && (
        <Button
          kind="main"
          title="使用这个项目"
          disabled={busy}
          onPress={() => flow.hand(onCreated)}
        />
      )}
      {hasEnded && !canUse && (
        <Button
          kind="main"
          title="返回项目列表"
          disabled={busy}
          onPress={async () => (await flow.leave()) && onClose()}
        />
      )}
      {!hasEnded && (
        <OperationSteps
          command={pending?.command}
          canContinue={canContinue && !reviewOnly}
          canStop={canStop}
          disabled={busy}
          words={{
            check: "核对原项目结果",
            continue: "继续原项目创建",
            resend: "重新提交原继续请求",
            stop: "停止本次创建",
            resendStop: "重新提交原停止请求",
            question: stopQuestion,
          }}
          page={{ backLabel: "返回原项目结果", steps: flow.steps }}
          onCheck={flow.check}
          onCommand={flow.control}
        />
      )}
    </>
  );
}

function NewProject({ flow, reviewOnly = false }: PartProps) {
  const { unreadable } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [name, setName] = useState("");
  const [candidate, setCandidate] = useState<ProjectIntent>();
  return (
    <>
      {reviewOnly && (
        <Text kind="small">
          这里可核对本人在当前团队的原创建记录，或停止未完成创建；不新建、继续或选用工程。
        </Text>
      )}
      {!reviewOnly && !unreadable && (
        <>
          <Text kind="section">项目名称</Text>
          <Field
            label="手机新建项目名称"
            placeholder="输入项目名称"
            maxLength={60}
            value={name}
            editable={!busy}
            onChangeText={setName}
          />
          <Text kind="note">
            在本人已授权的在线电脑创建可编辑工程，并保存到当前团队。工程归档占用团队云空间，不生成视频或扣算力。
          </Text>
          <Button
            kind="main"
            title="创建项目"
            disabled={busy || name.trim() === ""}
            onPress={() => flow.create(name)}
          />
        </>
      )}
      <OperationRecords
        title="原创建记录"
        note="选择记录核对原进度，不会新建或自动继续工程。"
        list={flow.history}
        steps={flow.steps}
        words={{
          empty: "暂无可核对的已登记创建记录。",
          more: "加载更多创建记录",
          reload: "重新读取原创建记录",
        }}
        row={({ intent: { name } }) => ({ title: name, label: `恢复创建项目 ${name}` })}
        onOpen={({ intent }) => (unreadable ? setCandidate(intent) : flow.restore(intent))}
        onReload={flow.open}
      />
      {candidate && (
        <QuestionSheet
          title="核对已登记项目"
          note={`保留无法核验的本机原记录，再核对“${candidate.name}”的已登记进度。不会重新创建或自动继续。`}
          confirm="保留原记录并核对"
          backLabel="返回原创建记录"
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
