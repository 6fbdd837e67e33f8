import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import type { CopyIntent, CopyIssue, copyResult } from "./copyRecords";
import { megabytes } from "./megabytes";
import { OperationRecords } from "./OperationRecords";
import { OperationSheet } from "./OperationSheet";
import { OperationSteps } from "./OperationSteps";
import { copying } from "./operationKinds";
import { copyName, createProjectCopy, type ProjectCopy } from "./projectCopy";
import type { CapabilityPlace } from "./projectFields";
import { commandsFor } from "./projectOperation";
import { Question } from "./Question";
import type { ProjectName } from "./reloadProjectNames";

interface ProjectCopySheetProps extends CapabilityPlace {
  /** Of the operation by which the project was received. */
  receiveRequestId: string;
  onClose(): void;
  /** Gets the user's projects once the copy is among them. */
  onNames?(names: ProjectName[]): unknown;
  /** Only looks at one earlier copy. What is archived can still be installed. */
  reviewOnly?: boolean;
  initialIntent?: CopyIntent;
}

const states: Record<ReturnType<typeof copyResult>["status"], string> = {
  not_started: "尚未查到原副本登记",
  pending: "原电脑正在创建可编辑副本",
  retry: "副本中断，请核对后继续",
  unconfirmed: "原副本结果待核对",
  conflict: "本机工程有变化，请核对后处理",
  archived: "副本已归档，电脑安装待确认",
  ready: "可编辑副本已保存到原电脑",
  stopped: "本次副本创建已停止",
  completed: "原副本操作已结束，请核对当前项目",
};

const issues: Record<CopyIssue, string> = {
  local_conflict: "本机已有编辑、回收站记录或暂存文件需核对，原内容保留。",
  quota: "当前可用容量不足，请处理容量后继续原操作。",
  source_unavailable: "原工程授权当前不可用，请核对来源。",
  interrupted: "上次电脑操作中断，核对后可继续原操作。",
  computer_offline: "原授权电脑当前不可用，请恢复在线后继续安装。",
};

const recordStates = {
  accepted: "待核对",
  published: "已归档，待安装",
  ready: "已安装",
  stopped: "已停止",
};

const stopQuestion = {
  title: "确认停止本次副本创建？",
  note: "发布前将阻止新副本提交。若副本已发布，自有归档和已落盘文件会保留，不会删除或回滚。",
  confirm: "确认停止副本创建",
};

/** Makes a project of the team's own from one that it has received. */
export function ProjectCopySheet(props: ProjectCopySheetProps) {
  const { accountId, teamId, capabilityId, receiveRequestId } = props;
  const { reviewOnly = false, initialIntent } = props;
  const place = { accountId, teamId, capabilityId };
  const flow = useFlow(() => createProjectCopy({ ...place, receiveRequestId }, initialIntent));
  const { pending, unreadable } = useStore(flow.store);
  const [reviewed, setReviewed] = useState<CopyIntent>();
  return (
    <OperationSheet
      flow={flow}
      title="可编辑副本"
      backLabel={reviewOnly ? "返回副本记录" : "返回共享工程"}
      keep={
        initialIntent && {
          title: "保留原记录并核对此副本",
          onPress: () => flow.restore(initialIntent),
        }
      }
      onClose={props.onClose}
    >
      <Text kind="small">
        将已接收工程的完整轨道和素材另存为当前团队的独立工程。由本人已授权的在线电脑完成，副本归档占用当前团队容量。
      </Text>
      {pending && <Copy flow={flow} {...props} />}
      {!pending && !reviewOnly && !unreadable && <NewCopy flow={flow} />}
      {!initialIntent && (
        <OperationRecords
          title="此工程的副本记录"
          list={flow.history}
          current={pending}
          steps={flow.steps}
          words={{
            empty: "暂无本人创建的副本记录",
            more: "加载更多副本记录",
            reload: "重新读取副本记录",
          }}
          row={({ intent: { name }, state }) => ({
            title: name,
            label: `核对副本 ${name}`,
            value: recordStates[state],
          })}
          restore={({ intent, state }) =>
            !reviewOnly && (state === "accepted" || state === "published")
              ? {
                  title: unreadable ? "保留原记录并恢复此副本" : "恢复此副本记录",
                  onPress: () => flow.restore(intent),
                }
              : undefined
          }
          onOpen={({ intent }) => setReviewed(intent)}
          onReload={flow.readList}
        />
      )}
      {reviewed && (
        <ProjectCopySheet
          {...place}
          receiveRequestId={reviewed.receiveRequestId}
          initialIntent={reviewed}
          reviewOnly
          onClose={() => {
            setReviewed(undefined);
            flow.readList();
          }}
        />
      )}
    </OperationSheet>
  );
}

function Copy({
  flow,
  reviewOnly,
  onNames,
  onClose,
}: ProjectCopySheetProps & { flow: ProjectCopy }) {
  const { pending, outcome, unreadable } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const status = outcome?.status;
  const project = outcome?.made?.project;
  const { canContinue, canStop } = commandsFor(copying, status, pending?.command);
  const isArchived = status === "archived";
  const hasEnded = !!status && copying.ends.includes(status);
  const isLocked = busy || unreadable !== "";
  return (
    <>
      <Text kind="heading">{pending?.name}</Text>
      {status && <Text kind="section">{states[status]}</Text>}
      {outcome?.issue && <Text kind="small">{issues[outcome.issue]}</Text>}
      {project && (
        <Text kind="small">
          当前项目：{project.name} · 同步版本 {project.revision}
        </Text>
      )}
      {isArchived && (
        <Text kind="note">
          自有归档已保存；继续安装不再依赖源团队授权。该归档及已落盘文件会保留。
        </Text>
      )}
      {hasEnded && (
        <Button
          kind="main"
          title={onNames ? "返回项目列表" : "返回副本记录"}
          disabled={isLocked}
          onPress={() => flow.leave(onClose, onNames)}
        />
      )}
      <OperationSteps
        command={pending?.command}
        canContinue={canContinue && (!reviewOnly || isArchived)}
        canStop={canStop}
        disabled={isLocked}
        isAside={hasEnded}
        words={{
          check: "核对原副本进度",
          continue: isArchived ? "继续安装自有副本" : "继续原副本",
          resend: "重发原副本继续请求",
          stop: "停止本次副本创建",
          question: stopQuestion,
        }}
        onCheck={flow.check}
        onCommand={flow.control}
      />
    </>
  );
}

function NewCopy({ flow }: { flow: ProjectCopy }) {
  const { source, isReady } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const isReading = useStore(flow.steps.state, (state) => state.busy);
  const [typed, setTyped] = useState<string>();
  const [isAsking, setAsking] = useState(false);
  if (!source) {
    if (isReading) return null;
    return <Button title="重新核对副本来源" disabled={busy || !isReady} onPress={flow.look} />;
  }
  const name = typed ?? copyName(source.name);
  return (
    <>
      <Text kind="title">{source.name}</Text>
      <Text kind="small">
        来源版本 {source.revision} · {megabytes(source.bytes)} MB
      </Text>
      <Field
        label="可编辑副本名称"
        placeholder="输入副本名称"
        maxLength={60}
        value={name}
        editable={!busy}
        onChangeText={setTyped}
      />
      {isAsking ? (
        <Question
          title="确认创建可编辑副本？"
          note="保留原只读工程，另存完整工程及素材。不生成视频或扣算力，归档时会再次检查权限和可用容量。"
          confirm="确认创建可编辑副本"
          disabled={busy}
          onConfirm={async () => {
            await flow.copy(name);
            setAsking(false);
          }}
          onCancel={() => setAsking(false)}
        />
      ) : (
        <Button
          kind="main"
          title="创建可编辑副本"
          disabled={busy || name.trim() === ""}
          onPress={() => setAsking(true)}
        />
      )}
    </>
  );
}
