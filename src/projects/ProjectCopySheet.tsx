/*
 * Lets the user turn a received, read-only project into an independent one, and follows that
 * operation to its end. ProjectCopySheet creates the flow and hands OperationPage the words, the
 * form for a new copy, the result and the rows of earlier copies. NewCopy needs a source from the
 * flow before it can offer a name and send it with flow.copy; once an operation is pending it
 * gives way. An earlier record opens this same sheet again without onNames, so that its last
 * button leads back to the records and not to the projects.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import type { CopyIntent, CopyIssue, copyResult } from "./copyRecords";
import { megabytes } from "./megabytes";
import { OperationPage, type OperationPlace } from "./OperationPage";
import { copying } from "./operationKinds";
import type { OperationWords } from "./operationWords";
import { copyName, createProjectCopy, type ProjectCopy } from "./projectCopy";
import { AskingButton } from "./Question";
import type { ProjectName } from "./reloadProjectNames";

interface ProjectCopySheetProps extends OperationPlace<CopyIntent> {
  /** Of the operation by which the project was received. */
  receiveRequestId: string;
  /** Gets the user's projects once the copy is among them. */
  onNames?(names: ProjectName[]): unknown;
}

/**
 * The archived status is set apart twice: continuing has a title of its own there, since what
 * remains is the installation, and it is the one status that a review may continue.
 */
const words: OperationWords<CopyIntent, ReturnType<typeof copyResult>["status"]> = {
  kind: copying,
  noun: "副本",
  title: "可编辑副本",
  backLabel: "返回共享工程",
  backToRecords: "返回副本记录",
  heading: ({ name }) => name,
  states: {
    not_started: "尚未查到原副本登记",
    pending: "原电脑正在创建可编辑副本",
    retry: "副本中断，请核对后继续",
    unconfirmed: "原副本结果待核对",
    conflict: "本机工程有变化，请核对后处理",
    archived: "副本已归档，电脑安装待确认",
    ready: "可编辑副本已保存到原电脑",
    stopped: "本次副本创建已停止",
    completed: "原副本操作已结束，请核对当前项目",
  },
  steps: {
    check: "核对原副本进度",
    continue: "继续原副本",
    resend: "重发原副本继续请求",
    stop: "停止本次副本创建",
  },
  stepsIn: { archived: { continue: "继续安装自有副本" } },
  stopping: {
    title: "确认停止本次副本创建？",
    note: "发布前将阻止新副本提交。若副本已发布，自有归档和已落盘文件会保留，不会删除或回滚。",
    confirm: "确认停止副本创建",
  },
  goesOnInReview: ["archived"],
  records: { title: "此工程的副本记录", empty: "暂无本人创建的副本记录" },
  restoring: { title: "恢复此副本记录", states: ["accepted", "published"] },
};

/**
 * Keyed by the whole CopyIssue type, so an issue added there fails the type check until it has a
 * text here.
 */
const issues: Record<CopyIssue, string> = {
  local_conflict: "本机已有编辑、回收站记录或暂存文件需核对，原内容保留。",
  quota: "当前可用容量不足，请处理容量后继续原操作。",
  source_unavailable: "原工程授权当前不可用，请核对来源。",
  interrupted: "上次电脑操作中断，核对后可继续原操作。",
  computer_offline: "原授权电脑当前不可用，请恢复在线后继续安装。",
};

/**
 * States of the rows in the list of records, which are fewer than the statuses of a running
 * operation. Here published stands for archived but not yet installed.
 */
const recordStates = {
  accepted: "待核对",
  published: "已归档，待安装",
  ready: "已安装",
  stopped: "已停止",
};

/** Makes a project of the team's own from one that it has received. */
export function ProjectCopySheet(props: ProjectCopySheetProps) {
  const flow = useFlow(() => createProjectCopy(props, props.initialIntent));
  return (
    <OperationPage
      {...props}
      flow={flow}
      words={words}
      intro={
        <Text kind="small">
          将已接收工程的完整轨道和素材另存为当前团队的独立工程。由本人已授权的在线电脑完成，副本归档占用当前团队容量。
        </Text>
      }
      result={<Copy {...props} flow={flow} />}
      form={<NewCopy flow={flow} />}
      row={({ intent: { name }, state }) => ({
        title: name,
        label: `核对副本 ${name}`,
        value: recordStates[state],
      })}
      review={(earlier) => <ProjectCopySheet {...props} {...earlier} onNames={undefined} />}
    />
  );
}

function Copy({ flow, onNames, onClose }: ProjectCopySheetProps & { flow: ProjectCopy }) {
  const { outcome, unreadable } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Without an outcome there is nothing to tell about the copy, and the destructuring below relies
  // on having one.
  if (!outcome) return null;
  // The issue and the project made are shown whenever they are present, whatever the status. Only
  // the archive note and the way out depend on it.
  const { status, issue, made } = outcome;
  return (
    <>
      {issue && <Text kind="small">{issues[issue]}</Text>}
      {made && (
        <Text kind="small">
          当前项目：{made.project.name} · 同步版本 {made.project.revision}
        </Text>
      )}
      {status === "archived" && (
        <Text kind="note">
          自有归档已保存；继续安装不再依赖源团队授权。该归档及已落盘文件会保留。
        </Text>
      )}
      {copying.ends.includes(status) && (
        <Button
          kind="main"
          title={onNames ? "返回项目列表" : "返回副本记录"}
          disabled={busy || unreadable !== ""}
          onPress={() => flow.leave(onClose, onNames)}
        />
      )}
    </>
  );
}

function NewCopy({ flow }: { flow: ProjectCopy }) {
  const { pending, source, isReady } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // This is the plain busy flag, read beside isUserBusy. While it is set and no source is there,
  // the form stays empty instead of offering to look again.
  const isReading = useStore(flow.steps.state, (state) => state.busy);
  // Undefined means that the user hasn't touched the field, which is different from having emptied
  // it.
  const [typed, setTyped] = useState<string>();
  if (pending) return null;
  // No source and nothing running means that the source still has to be looked up, so the only
  // thing offered is to do that again.
  if (!source) {
    if (isReading) return null;
    return <Button title="重新核对副本来源" disabled={busy || !isReady} onPress={flow.look} />;
  }
  // The proposed name applies only until the first edit. Clearing the field gives an empty string,
  // which ?? keeps, so the proposal doesn't come back and the button is disabled until something
  // is typed.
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
      <AskingButton
        title="创建可编辑副本"
        question={{
          title: "确认创建可编辑副本？",
          note: "保留原只读工程，另存完整工程及素材。不生成视频或扣算力，归档时会再次检查权限和可用容量。",
          confirm: "确认创建可编辑副本",
        }}
        disabled={busy || name.trim() === ""}
        onConfirm={() => flow.copy(name)}
      />
    </>
  );
}
