/*
 * Lists the projects a team can manage, opens the one that is tapped and words the results of
 * changes to its access. ControlPanel gets the flow and the texts, with the catalog as its
 * content; tapping a row calls openProject, and the policy sheet is mounted for as long as
 * flow.opened holds a project. Searches and reloads go through flow.steps, whose state also
 * disables the search button and the rows.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { useFlow } from "@/ui/useFlow";
import { ControlPanel } from "./ControlPanel";
import type { ControlPages } from "./controlPages";
import type { TeamPlace } from "./grantRecords";
import { ListFoot } from "./ListFoot";
import { ProjectPolicySheet } from "./ProjectPolicySheet";
import type { DonePolicy, PolicyIntent, PolicyResult } from "./policyRecords";
import { createProjectSettings, type ProjectSettings } from "./projectSettings";

/**
 * A full Record, so an outcome added to DonePolicy doesn't compile until it has a title here.
 */
const outcomes: Record<DonePolicy["outcome"], string> = {
  saved: "项目权限已保存",
  unchanged: "设置已一致，无需修改",
  conflict: "权限已有更新，本次未覆盖新设置",
  cancelled: "原项目设置已停止",
};

const changeNames = { members: "设置协作者", visibility: "设置可见范围" };

/**
 * Partial on purpose: a current state without an entry simply adds no note to the result.
 */
const currentNotes: Partial<Record<DonePolicy["current"], string>> = {
  changed: "这是原操作的结果，之后的项目权限已有变化。",
  not_checked: "已阻止迟到的原请求，未读取或变更当前项目权限。",
};

const pages: ControlPages<PolicyIntent, PolicyResult> = {
  words: {
    pending: "有待核对的原项目设置",
    check: "核对原项目设置",
    reloadStored: "重新读取本机原项目设置",
    history: "项目权限操作记录",
    leaveHistory: "返回项目权限",
    view: "查看项目权限结果",
    restore: "恢复本机原项目设置",
    keepAndRestore: "保留原记录并恢复此项目设置",
    empty: "暂无本人在此团队的项目权限操作记录",
    more: "加载更多项目权限记录",
    reload: "重新读取项目权限记录",
    result: {
      title: "项目权限操作结果",
      backLabel: "返回项目权限操作",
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
    },
  },
  // Gives a single line, for example 设置协作者 for the action "members".
  about: ({ action }) => [changeNames[action]],
  // Undefined for any status but "done" says that the result isn't known yet. A conflict whose
  // current state is "changed" gets the conflict title and one note; a current state missing from
  // currentNotes gets an empty list, not a list holding undefined.
  outcome(result) {
    if (result.status !== "done") return undefined;
    const note = currentNotes[result.current];
    return { title: outcomes[result.outcome], notes: note ? [note] : [] };
  },
};

/** Who in the team reaches which project. */
export function ProjectSettingsPanel({ accountId, teamId }: TeamPlace) {
  const flow = useFlow(() => createProjectSettings({ accountId, teamId }));
  // Selects a boolean, so the panel renders again when a project is opened or closed, but not for
  // other changes in the opened state.
  const isOpen = useStore(flow.opened, ({ project }) => project !== undefined);
  return (
    <ControlPanel flow={flow} pages={pages} onDone={flow.refresh}>
      <Catalog flow={flow} />
      {isOpen && <ProjectPolicySheet flow={flow} />}
    </ControlPanel>
  );
}

const listWords = {
  empty: "暂无可管理的已同步项目",
  more: "加载更多管理项目",
  reload: "重新读取项目列表",
};

function Catalog({ flow }: { flow: ProjectSettings }) {
  const rows = useStore(flow.catalog.store, (state) => state.rows);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Kept apart from the catalog store, so the text in the field can differ from the search that
  // gave the rows on show.
  const [search, setSearch] = useState("");
  // Typing alone loads nothing; the button and the search key of the keyboard both come here. The
  // text is trimmed only now, so the user can still type spaces between words.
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
      <ListFoot
        list={flow.catalog}
        steps={flow.steps}
        words={listWords}
        onReload={() => flow.steps.run(flow.catalog.load)}
      />
    </>
  );
}
