import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { timeText } from "@/core/timeText";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { OperationRecords } from "./OperationRecords";
import { OperationSheet } from "./OperationSheet";
import { OperationSteps } from "./OperationSteps";
import { sharing } from "./operationKinds";
import { ProjectGrantsSheet } from "./ProjectGrantsSheet";
import type { CapabilityPlace } from "./projectFields";
import { commandsFor } from "./projectOperation";
import { createProjectShare, type ProjectShare } from "./projectShare";
import { Question } from "./Question";
import type { ProjectName } from "./reloadProjectNames";
import type { ShareIntent, shareResult } from "./shareRecords";

interface ProjectShareSheetProps extends CapabilityPlace {
  project: ProjectName;
  onClose(): void;
  /** One earlier share that is to be looked at. */
  initialIntent?: ShareIntent;
  /** Only looks at earlier shares, and may end them. */
  reviewOnly?: boolean;
}

type Status = ReturnType<typeof shareResult>["status"];
const states: Record<Status, string> = {
  not_started: "尚未开始",
  pending: "原电脑正在准备",
  retry: "准备中断，可核对后继续",
  unconfirmed: "原结果待核对",
  ready: "共享码已生成",
  stopped: "共享码已撤销或准备已停止",
  expired: "共享码已过期",
  superseded: "已被新的共享码替换",
  completed: "原共享已结束，当前不可读取共享码",
};

const recordStates = { accepted: "待核对", ready: "已生成", stopped: "已停止" };

const stopQuestion = {
  title: "确认停止或撤销？",
  note: "停止后不再发码；已同步的工程和素材会保留。撤销共享码不撤销已经导入的团队授权。",
  confirm: "确认停止或撤销",
};

/** Has a code made with which other teams can receive a project. */
export function ProjectShareSheet(props: ProjectShareSheetProps) {
  const { accountId, teamId, capabilityId, project, initialIntent, reviewOnly = false } = props;
  const place = { accountId, teamId, capabilityId };
  const flow = useFlow(() =>
    createProjectShare({ ...place, projectId: project.id }, initialIntent, reviewOnly),
  );
  const { pending, outcome, source, unreadable } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [reviewed, setReviewed] = useState<ShareIntent>();
  const [showsGrants, setShowsGrants] = useState(false);
  const name = outcome?.made?.project.name ?? source?.project.name ?? project.name;
  return (
    <OperationSheet
      flow={flow}
      title="工程共享"
      backLabel={initialIntent ? "返回共享记录" : "返回项目列表"}
      keep={
        initialIntent && {
          title: "保留原记录并核对此共享",
          onPress: () => flow.restore(initialIntent),
        }
      }
      onClose={props.onClose}
    >
      <Text kind="heading">{name}</Text>
      <Text kind="small">
        共享包含工程轨道和素材。原电脑在线完成同步后生成共享码，接收方读取导入时的已同步版本。
      </Text>
      <Text kind="small">接收的原工程为只读工程。</Text>
      {pending && <Share flow={flow} reviewOnly={reviewOnly} />}
      {!reviewOnly && !unreadable && <NewCode flow={flow} />}
      {!initialIntent && (
        <OperationRecords
          title="本人的共享记录"
          list={flow.history}
          current={pending}
          steps={flow.steps}
          words={{
            empty: "暂无工程共享记录",
            more: "加载更多共享记录",
            reload: "重新读取共享记录",
          }}
          row={(record) => ({
            title: record.name || project.name,
            label: `核对工程共享 ${record.name || project.name}`,
            value: recordStates[record.state],
          })}
          restore={({ intent, state }) =>
            !reviewOnly && state === "accepted"
              ? {
                  title: unreadable ? "保留原记录并恢复此共享" : "恢复此共享准备",
                  onPress: () => flow.restore(intent),
                }
              : undefined
          }
          onOpen={({ intent }) => setReviewed(intent)}
          onReload={flow.readList}
        />
      )}
      {!reviewOnly && (
        <Button title="管理已授权团队" disabled={busy} onPress={() => setShowsGrants(true)} />
      )}
      {reviewed && (
        <ProjectShareSheet
          {...place}
          project={project}
          initialIntent={reviewed}
          reviewOnly
          onClose={() => {
            setReviewed(undefined);
            flow.readList();
          }}
        />
      )}
      {showsGrants && (
        <ProjectGrantsSheet
          accountId={accountId}
          teamId={teamId}
          direction="outgoing"
          project={project}
          onClose={() => setShowsGrants(false)}
        />
      )}
    </OperationSheet>
  );
}

function Share({ flow, reviewOnly }: { flow: ProjectShare; reviewOnly: boolean }) {
  const { pending, outcome, unreadable } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const status = outcome?.status;
  const made = outcome?.made;
  const { canContinue, canStop } = commandsFor(sharing, status, pending?.command);
  return (
    <>
      {status && <Text kind="section">{states[status]}</Text>}
      {made && <ShareCode flow={flow} {...made} />}
      <OperationSteps
        // A question about the preparation isn't one about the code.
        key={status === "ready" ? "code" : "preparation"}
        command={pending?.command}
        canContinue={canContinue && !reviewOnly}
        canStop={canStop}
        disabled={busy || unreadable !== ""}
        isAside={!!status && sharing.ends.includes(status)}
        words={{
          check: "核对原共享进度",
          continue: "继续原共享准备",
          resend: "重发原继续请求",
          stop: status === "ready" ? "撤销共享码" : "停止共享码准备",
          question: stopQuestion,
        }}
        onCheck={flow.check}
        onCommand={flow.control}
      />
    </>
  );
}

interface ShareCodeProps {
  flow: ProjectShare;
  code: string;
  expiresAt: number;
  preparedRevision: number;
  project: { revision: number };
}

function ShareCode({ flow, code, expiresAt, preparedRevision, project }: ShareCodeProps) {
  const busy = useStore(flow.steps.state, isUserBusy);
  const [isCopied, setCopied] = useState(false);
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
  const [isAsking, setAsking] = useState(false);
  const hasEnded = !!outcome && sharing.ends.includes(outcome.status);
  if (!isReady || (pending && !hasEnded)) return null;
  if (!isAsking)
    return (
      <>
        <Button
          kind={pending ? "plain" : "main"}
          title={pending ? "重新生成并替换共享码" : "生成工程共享码"}
          disabled={busy || source?.blocked === true}
          onPress={() => setAsking(true)}
        />
        {source?.blocked && <Text kind="small">此项目有待核对共享，请先在记录中处理原操作</Text>}
      </>
    );
  return (
    <Question
      title="确认生成共享码？"
      note="新码将替换该项目之前的共享码。已有团队授权不受影响。"
      confirm="确认生成共享码"
      disabled={busy}
      onConfirm={async () => {
        await flow.share();
        setAsking(false);
      }}
      onCancel={() => setAsking(false)}
    />
  );
}
