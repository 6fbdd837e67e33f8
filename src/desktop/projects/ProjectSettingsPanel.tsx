import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { ControlResult } from "./ControlResult";
import type { TeamPlace } from "./grantRecords";
import { ProjectPolicySheet } from "./ProjectPolicySheet";
import type { DonePolicy, PolicyIntent, PolicyResult } from "./policyRecords";
import { createProjectSettings, type ProjectSettings } from "./projectSettings";
import { StoredControl } from "./StoredControl";
import { Unreadable } from "./Unreadable";

const outcomes: Record<DonePolicy["outcome"], string> = {
  saved: "项目权限已保存",
  unchanged: "设置已一致，无需修改",
  conflict: "权限已有更新，本次未覆盖新设置",
  cancelled: "原项目设置已停止",
};

const changeNames = { members: "设置协作者", visibility: "设置可见范围" };

const currentNotes: Partial<Record<DonePolicy["current"], string>> = {
  changed: "这是原操作的结果，之后的项目权限已有变化。",
  not_checked: "已阻止迟到的原请求，未读取或变更当前项目权限。",
};

/** Who in the team reaches which project. */
export function ProjectSettingsPanel({ accountId, teamId }: TeamPlace) {
  const flow = useFlow(() => createProjectSettings({ accountId, teamId }));
  const { pending, unreadable, shown } = useStore(flow.store);
  const isOpen = useStore(flow.opened, ({ project }) => project !== undefined);
  const error = useStore(flow.steps.state, (state) => state.error);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [isHistory, setHistory] = useState(false);

  async function leave() {
    if (!(await flow.leave())) return;
    await flow.refresh();
    if (isHistory) await flow.steps.run(flow.history.load);
  }

  return (
    <View style={{ gap: 16 }}>
      <StoredControl
        unreadable={
          unreadable && (
            <Unreadable
              text={unreadable}
              history={flow.history}
              steps={flow.steps}
              onSetAside={flow.setAside}
            />
          )
        }
        pending={
          pending && {
            title: "有待核对的原项目设置",
            note: pending.projectName,
            check: "核对原项目设置",
          }
        }
        reload="重新读取本机原项目设置"
        disabled={busy}
        onCheck={flow.showPending}
        onReload={flow.readStored}
      />
      <Notice text={error} />
      {isHistory ? (
        <PolicyHistory flow={flow} onBack={() => setHistory(false)} />
      ) : (
        <Catalog
          flow={flow}
          onHistory={async () => setHistory(await flow.steps.run(flow.history.load))}
        />
      )}
      {isOpen && <ProjectPolicySheet flow={flow} />}
      {shown && <PolicyResultSheet flow={flow} {...shown} onLeave={leave} />}
    </View>
  );
}

function Catalog({ flow, onHistory }: { flow: ProjectSettings; onHistory(): void }) {
  const { rows, isRead, hasMore } = useStore(flow.catalog.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [search, setSearch] = useState("");
  const find = () => flow.steps.run(() => flow.catalog.load(search.trim()));
  return (
    <>
      <Field
        label="搜索管理项目"
        placeholder="搜索项目名称"
        maxLength={100}
        value={search}
        returnKeyType="search"
        onChangeText={setSearch}
        onSubmitEditing={find}
      />
      <Button title="搜索项目" disabled={busy} onPress={find} />
      {rows.length > 0 && (
        <Group>
          {rows.map(({ id, name, teamVisible, collaboratorCount }) => (
            <Row
              key={id}
              title={name}
              label={`管理项目权限 ${name}`}
              note={`${teamVisible ? "团队可见" : "指定协作者"} · ${collaboratorCount} 位协作者`}
              disabled={busy}
              onPress={() => flow.openProject(id)}
            />
          ))}
        </Group>
      )}
      {isRead && rows.length === 0 && (
        <Text kind="small" tone="muted">
          暂无可管理的已同步项目
        </Text>
      )}
      {hasMore && (
        <Button
          title="加载更多管理项目"
          disabled={busy}
          onPress={() => flow.steps.run(flow.catalog.more)}
        />
      )}
      <Button
        kind="link"
        title="重新读取项目列表"
        disabled={busy}
        onPress={() => flow.steps.run(flow.catalog.load)}
      />
      <Button kind="link" title="项目权限操作记录" disabled={busy} onPress={onHistory} />
    </>
  );
}

function PolicyHistory({ flow, onBack }: { flow: ProjectSettings; onBack(): void }) {
  const { rows, isRead, hasMore } = useStore(flow.history.store);
  const { pending, unreadable } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  return (
    <>
      <Button title="返回项目权限" disabled={busy} onPress={onBack} />
      <Text kind="section">项目权限操作记录</Text>
      {rows.map(({ requestId, intent, outcome }) => (
        <Group key={requestId} style={{ gap: 8, padding: 16 }}>
          <Text kind="entry">{intent.projectName}</Text>
          <Text kind="small">
            {changeNames[intent.action]} · {outcomes[outcome]}
          </Text>
          <Button
            title="查看结果"
            label={`查看项目权限结果 ${intent.projectName}`}
            disabled={busy}
            onPress={() => flow.show(intent)}
          />
          {requestId !== pending?.requestId && (
            <Button
              kind="link"
              title={unreadable ? "保留原记录并恢复此项目设置" : "恢复本机原项目设置"}
              disabled={busy}
              onPress={() => flow.restore(intent)}
            />
          )}
        </Group>
      ))}
      {isRead && rows.length === 0 && (
        <Text kind="small" tone="muted">
          暂无本人在此团队的项目权限操作记录
        </Text>
      )}
      {hasMore && (
        <Button
          title="加载更多项目权限记录"
          disabled={busy}
          onPress={() => flow.steps.run(flow.history.more)}
        />
      )}
      <Button
        kind="link"
        title="重新读取项目权限记录"
        disabled={busy}
        onPress={() => flow.steps.run(flow.history.load)}
      />
    </>
  );
}

interface PolicyResultProps {
  flow: ProjectSettings;
  intent: PolicyIntent;
  isReview: boolean;
  result?: PolicyResult;
  onLeave(): void;
}

function PolicyResultSheet({ flow, intent, isReview, result, onLeave }: PolicyResultProps) {
  const unreadable = useStore(flow.store, (state) => state.unreadable);
  const done = result?.status === "done" ? result : undefined;
  const note = done && currentNotes[done.current];
  return (
    <ControlResult
      title="项目权限操作结果"
      backLabel="返回项目权限操作"
      steps={flow.steps}
      isReview={isReview}
      status={result?.status}
      isLocked={unreadable !== ""}
      words={{
        unknown: "原项目设置结果待核对",
        notStarted: "尚未查到原项目设置受理",
        check: "核对原项目设置结果",
        resend: "重发原项目设置",
        stop: "停止原项目设置",
        question: {
          title: "确认停止原项目设置？",
          note: "未受理时阻止迟到请求；已保存的设置会返回真实结果，无法通过停止回滚。",
          confirm: "确认停止原项目设置",
          cancel: "暂不停止",
        },
        leave: "返回项目权限",
      }}
      about={
        <>
          <Text kind="heading">{intent.projectName}</Text>
          <Text kind="note">{changeNames[intent.action]}</Text>
        </>
      }
      outcome={
        done && (
          <>
            <Text kind="section">{outcomes[done.outcome]}</Text>
            {note && <Text kind="small">{note}</Text>}
          </>
        )
      }
      onCheck={flow.check}
      onResend={flow.resend}
      onStop={flow.stop}
      onLeave={onLeave}
      onClose={flow.hide}
    />
  );
}
