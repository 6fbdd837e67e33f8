/*
 * Edits who may see one project: the whole team, and collaborators chosen by name. The flow's
 * opened store holds both the project as it was read and the choices made since, and comparing the
 * two decides whether there is something to save. ProjectPolicySheet and Collaborators only alter
 * those choices; saving opens Confirmation, which sends one of the two changes through flow.save.
 * A project that has gone stale must be read again before anything more can be changed.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { ProjectSheet } from "./ProjectSheet";
import { mostMembers, type PolicyMember } from "./policyRecords";
import { hasOtherMembers, type ProjectSettings } from "./projectSettings";

/**
 * The two parts are saved separately, each with its own button and confirmation, and this says
 * which of them is being confirmed.
 */
type Change = "visibility" | "members";

/**
 * The first part appears only for implicit access, the other two in either form. A member without
 * it who may create but not download reads "可创作 · 未开通下载".
 */
const rightsOf = ({ implicitAccess, creatorEnabled, downloadEnabled }: PolicyMember) =>
  [
    ...(implicitAccess ? ["已有项目管理权限"] : []),
    creatorEnabled ? "可创作" : "未开通创作",
    downloadEnabled ? "可下载" : "未开通下载",
  ].join(" · ");

/** The settings of one project. Nothing is changed before the user has confirmed it. */
export function ProjectPolicySheet({ flow }: { flow: ProjectSettings }) {
  // Here teamVisible is the choice on screen, while project.teamVisible is the value that was
  // read. The save button stays disabled as long as they are equal.
  const { project, isStale, teamVisible } = useStore(flow.opened);
  const { isReady, pending, unreadable, shown } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [change, setChange] = useState<Change>();
  // Closing the project leaves nothing to show. The check comes after the hooks, which have to run
  // in the same order on every render.
  if (!project) return null;
  // Doesn't include busy, which the controls add themselves. A pending or unreadable operation and
  // a stale project each block changes, but not reading the project again.
  const isLocked = !isReady || !!pending || unreadable !== "" || isStale;
  // Closing is also ignored while the flow has something in shown, not just while the user's step
  // is running.
  return (
    <ProjectSheet
      title="项目权限"
      backLabel="返回项目权限列表"
      steps={flow.steps}
      onClose={() => !busy && !shown && flow.closeProject()}
    >
      <Text kind="heading">{project.name}</Text>
      {isStale && !busy && <Notice text="请重新读取项目权限后继续保存。" />}
      <Group style={{ gap: 10, padding: 16 }}>
        <VoiceConsent
          label="团队成员可见"
          checked={teamVisible}
          disabled={busy || isLocked}
          onChange={() => flow.setVisible(!teamVisible)}
        />
        <Text kind="note">
          按成员的项目范围与团队权限访问。关闭后，项目创建者、具有管理权限的成员和指定协作者仍可访问。
        </Text>
        <Button
          kind="main"
          title="保存可见范围"
          disabled={busy || isLocked || teamVisible === project.teamVisible}
          onPress={() => setChange("visibility")}
        />
      </Group>
      <Collaborators flow={flow} isLocked={isLocked} onSave={() => setChange("members")} />
      <Text kind="note">已授权其他团队的共享不随此设置撤销，可在设置中的“工程共享授权”管理。</Text>
      <Button
        kind="link"
        title="重新读取项目权限"
        disabled={busy}
        onPress={() => flow.openProject(project.id)}
      />
      {pending && <Button title="核对原项目设置" disabled={busy} onPress={flow.showPending} />}
      {unreadable !== "" && <Notice text="本机原设置需要先在操作记录中核对，暂不能提交新设置。" />}
      {change && (
        <Confirmation
          flow={flow}
          change={change}
          isLocked={isLocked}
          onClose={() => setChange(undefined)}
        />
      )}
    </ProjectSheet>
  );
}

interface CollaboratorsProps {
  flow: ProjectSettings;
  isLocked: boolean;
  onSave(): void;
}

function Collaborators({ flow, isLocked, onSave }: CollaboratorsProps) {
  // Kept whole as well as taken apart, because hasOtherMembers needs the complete state to tell
  // whether the selection has changed.
  const opened = useStore(flow.opened);
  const { rows, isRead, hasMore } = useStore(flow.roster.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Typing only changes this text. The members are looked up when the user submits the field or
  // presses the button, with the spaces around it removed.
  const [search, setSearch] = useState("");
  const { project, memberIds } = opened;
  const find = (wanted: string) => flow.steps.run(() => flow.roster.load(wanted));
  // Chosen collaborators who are no longer available, listed apart so that they can be removed.
  // With 4 and 9 unavailable and 4 and 7 chosen, only 4 is left here; once it is toggled off it
  // drops out of this list too.
  const gone = project?.unavailableMemberIds.filter((id) => memberIds.includes(id)) ?? [];
  return (
    <Group style={{ gap: 10, padding: 16 }}>
      <Text kind="section">指定协作者 · 已选 {memberIds.length} 人</Text>
      <Text kind="note">
        添加项目协作者不会开通创作或下载权限。管理员原有的访问权限不受勾选影响。
      </Text>
      <Button
        title={isRead ? "收起成员列表" : "选择协作者"}
        disabled={busy}
        onPress={isRead ? flow.roster.clear : () => find("")}
      />
      {isRead && (
        <>
          <Field
            label="搜索项目协作者"
            placeholder="搜索昵称或成员备注"
            maxLength={100}
            value={search}
            returnKeyType="search"
            onChangeText={setSearch}
            onSubmitEditing={() => find(search.trim())}
          />
          <Button title="搜索成员" disabled={busy} onPress={() => find(search.trim())} />
          {rows.map((member) => {
            const isChosen = memberIds.includes(member.id);
            // The limit closes only the rows that aren't chosen. At exactly mostMembers the chosen
            // ones can still be unticked, which makes room for others.
            const isFull = !isChosen && memberIds.length >= mostMembers;
            return (
              <Row
                key={member.id}
                title={member.name}
                note={rightsOf(member)}
                isTicked
                selected={isChosen}
                disabled={busy || isLocked || isFull}
                onPress={() => flow.toggle(member.id)}
              />
            );
          })}
          {rows.length === 0 && (
            <Text kind="small" tone="muted">
              没有符合条件的有效团队成员
            </Text>
          )}
          {hasMore && (
            <Button
              title="加载更多项目成员"
              disabled={busy}
              onPress={() => flow.steps.run(flow.roster.more)}
            />
          )}
          {gone.map((id, index) => (
            <Row
              key={id}
              title={`失效协作者 ${index + 1}`}
              trailing={
                <Button
                  kind="link"
                  title="移除此失效协作者"
                  disabled={busy || isLocked}
                  onPress={() => flow.toggle(id)}
                />
              }
            />
          ))}
          <Button
            kind="main"
            title="保存协作者"
            disabled={busy || isLocked || !hasOtherMembers(opened)}
            onPress={onSave}
          />
        </>
      )}
    </Group>
  );
}

interface ConfirmationProps {
  flow: ProjectSettings;
  change: Change;
  /**
   * Passed down rather than fixed at opening, so the confirmation is barred as soon as the project
   * goes stale or an operation is pending.
   */
  isLocked: boolean;
  onClose(): void;
}

function Confirmation({ flow, change, isLocked, onClose }: ConfirmationProps) {
  // Reads the current choices, so the number of members and the visibility described here are
  // those in the store when the user confirms.
  const { project, teamVisible, memberIds } = useStore(flow.opened);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Describes the state that will result, so it goes by the new choice and not by the value that
  // was read.
  const visibility = teamVisible
    ? "允许团队成员在其权限与项目范围内访问。"
    : "关闭团队成员可见，保留项目管理者和指定协作者访问。";
  async function save() {
    // Closes when the save is done or has left a pending operation, which the sheet beneath offers
    // to check. If neither is so, the confirmation stays open for another try.
    const isDone = await flow.save(change);
    if (isDone || flow.store.getState().pending) onClose();
  }
  return (
    <ProjectSheet
      title={change === "members" ? "确认协作者" : "确认可见范围"}
      backLabel="返回项目权限配置"
      steps={flow.steps}
      onClose={() => !busy && onClose()}
    >
      <Text kind="heading">{project?.name}</Text>
      <Text>
        {change === "members"
          ? `将指定协作者保存为当前所选的 ${memberIds.length} 人。`
          : visibility}
      </Text>
      <Text kind="note">提交前若项目权限已有变化，本次将停止覆盖，请重新读取后确认。</Text>
      <Button kind="main" title="确认保存项目权限" disabled={busy || isLocked} onPress={save} />
      <Button kind="link" title="暂不保存" disabled={busy} onPress={onClose} />
    </ProjectSheet>
  );
}
