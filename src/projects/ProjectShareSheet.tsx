/*
 * Lets a user generate a code for sharing a project, follow its preparation and copy it.
 * ProjectShareSheet creates the flow and gives OperationPage the views on it: ShareCode once the
 * outcome has a made part, and NewCode for a first or a replacing code. A confirmed question in
 * NewCode calls flow.share, and what comes of it is read back from flow.store. An earlier record
 * is reviewed in another instance of the same sheet; with reviewOnly set, the button to the grants
 * is left out.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { timeText } from "@/core/timeText";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { OperationPage, type OperationPlace } from "./OperationPage";
import { sharing } from "./operationKinds";
import type { OperationWords } from "./operationWords";
import { ProjectGrantsButton } from "./ProjectGrantsButton";
import { createProjectShare, type ProjectShare } from "./projectShare";
import { AskingButton } from "./Question";
import type { ProjectName } from "./reloadProjectNames";
import type { ShareIntent, shareResult } from "./shareRecords";

interface ProjectShareSheetProps extends OperationPlace<ShareIntent> {
  project: ProjectName;
}

/**
 * The stop step has a general text under steps and one of its own for ready under stepsIn, since
 * by then there is a code to revoke and not just a preparation to stop.
 */
const words: OperationWords<ShareIntent, ReturnType<typeof shareResult>["status"]> = {
  kind: sharing,
  noun: "共享",
  title: "工程共享",
  backLabel: "返回项目列表",
  backToRecords: "返回共享记录",
  states: {
    not_started: "尚未开始",
    pending: "原电脑正在准备",
    retry: "准备中断，可核对后继续",
    unconfirmed: "原结果待核对",
    ready: "共享码已生成",
    stopped: "共享码已撤销或准备已停止",
    expired: "共享码已过期",
    superseded: "已被新的共享码替换",
    completed: "原共享已结束，当前不可读取共享码",
  },
  steps: {
    check: "核对原共享进度",
    continue: "继续原共享准备",
    resend: "重发原继续请求",
    stop: "停止共享码准备",
  },
  stepsIn: { ready: { stop: "撤销共享码" } },
  stopping: {
    title: "确认停止或撤销？",
    note: "停止后不再发码；已同步的工程和素材会保留。撤销共享码不撤销已经导入的团队授权。",
    confirm: "确认停止或撤销",
  },
  records: { title: "本人的共享记录", empty: "暂无工程共享记录" },
  restoring: { title: "恢复此共享准备", states: ["accepted"] },
};

/**
 * Listed records have a smaller set of states than the operation itself, so they get their own
 * short words.
 */
const recordStates = { accepted: "待核对", ready: "已生成", stopped: "已停止" };

/** Has a code made with which other teams can receive a project. */
export function ProjectShareSheet(props: ProjectShareSheetProps) {
  const { accountId, teamId, project, initialIntent, reviewOnly } = props;
  const flow = useFlow(() =>
    createProjectShare({ ...props, projectId: project.id }, initialIntent, reviewOnly),
  );
  const { outcome, source } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Missing until a code has been made. ShareCode is rendered only with it, so that component can
  // rely on its fields.
  const made = outcome?.made;
  // The heading prefers the name stored with the code, then the one just read, then the one the
  // caller passed. Rows use || instead of ??, so a record with an empty name also falls back to
  // the project's name.
  return (
    <OperationPage
      {...props}
      flow={flow}
      words={words}
      intro={
        <>
          <Text kind="heading">{made?.project.name ?? source?.project.name ?? project.name}</Text>
          <Text kind="small">
            共享包含工程轨道和素材。原电脑在线完成同步后生成共享码，接收方读取导入时的已同步版本。
          </Text>
          <Text kind="small">接收的原工程为只读工程。</Text>
        </>
      }
      result={made && <ShareCode flow={flow} {...made} />}
      form={<NewCode flow={flow} />}
      row={({ name, state }) => ({
        title: name || project.name,
        label: `核对工程共享 ${name || project.name}`,
        value: recordStates[state],
      })}
      review={(earlier) => <ProjectShareSheet {...props} {...earlier} />}
      foot={
        !reviewOnly && (
          <ProjectGrantsButton
            accountId={accountId}
            teamId={teamId}
            direction="outgoing"
            project={project}
            disabled={busy}
          />
        )
      }
    />
  );
}

/**
 * All but flow is spread in from outcome.made, so these names have to match its fields.
 */
interface ShareCodeProps {
  flow: ProjectShare;
  code: string;
  expiresAt: number;
  preparedRevision: number;
  project: { revision: number };
}

function ShareCode({ flow, code, expiresAt, preparedRevision, project }: ShareCodeProps) {
  const busy = useStore(flow.steps.state, isUserBusy);
  // Takes whatever flow.copy resolves to, so the confirmation appears only after a copy that
  // reported success, and a later one resolving to false removes it.
  const [isCopied, setCopied] = useState(false);
  // With preparedRevision 3 and project.revision 5 the text names both, which shows that the
  // project has moved on since the code was prepared.
  const versions = `准备时同步版本 ${preparedRevision}，当前已同步版本 ${project.revision}。`;
  return (
    <Group style={{ gap: 10, padding: 16 }}>
      <Text kind="title" tone="link" selectable accessibilityRole="text">
        {code}
      </Text>
      <Text kind="note">
        有效期至 {timeText(expiresAt)}。{versions}
      </Text>
      <Button
        kind="main"
        title="复制共享码"
        disabled={busy}
        onPress={async () => setCopied(await flow.copy())}
      />
      {isCopied && (
        <Text kind="small" aria-live="polite">
          共享码已复制
        </Text>
      )}
    </Group>
  );
}

function NewCode({ flow }: { flow: ProjectShare }) {
  const { pending, outcome, source, isReady } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // A missing outcome counts as not ended, so a pending share whose state hasn't been read yet
  // still holds the form back.
  const hasEnded = !!outcome && sharing.ends.includes(outcome.status);
  // Keeps a second code from being asked for beside a running share. Pending without an ended
  // outcome gives null; pending with an ended one shows the button, now worded as a replacement;
  // no pending share at all shows it as the main button for a first code.
  if (!isReady || (pending && !hasEnded)) return null;
  return (
    <>
      <AskingButton
        kind={pending ? "plain" : "main"}
        title={pending ? "重新生成并替换共享码" : "生成工程共享码"}
        question={{
          title: "确认生成共享码？",
          note: "新码将替换该项目之前的共享码。已有团队授权不受影响。",
          confirm: "确认生成共享码",
        }}
        disabled={busy || source?.blocked === true}
        onConfirm={flow.share}
      />
      {source?.blocked && <Text kind="small">此项目有待核对共享，请先在记录中处理原操作</Text>}
    </>
  );
}
