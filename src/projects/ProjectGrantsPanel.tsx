/*
 * Lists the grants by which teams read each other's projects, and ends one after the user has
 * confirmed it. ProjectGrantsPanel makes the flow and wraps the list in ControlPanel, which gets
 * the texts for pending and earlier operations from pages. Grants loads one direction at a time
 * through the flow's list and keeps the grant that the user wants to end; EndGrant asks about it
 * and calls flow.end. The flow's store and its steps are shared by all of them, so a pending or
 * unreadable operation locks the ending of further grants.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { ControlPanel } from "./ControlPanel";
import type { ControlPages } from "./controlPages";
import type {
  DoneGrantControl,
  GrantControlIntent,
  GrantControlResult,
  GrantDirection,
  ShareGrant,
} from "./grantRecords";
import { ListFoot } from "./ListFoot";
import { ProjectSheet } from "./ProjectSheet";
import type { ProjectName } from "./reloadProjectNames";
import { createShareGrants, type ShareGrants } from "./shareGrants";

interface ProjectGrantsPanelProps {
  accountId: string;
  teamId: number;
  /**
   * Without it the user first picks a direction, and gets a button that leads back to that choice.
   */
  initialDirection?: GrantDirection;
  /** Only the grants of this project are shown, among the outgoing ones. */
  project?: ProjectName;
}

const directions: Record<GrantDirection, string> = {
  outgoing: "发出的授权",
  incoming: "收到的共享",
};

/**
 * Stands under the question for either direction, since ending a grant has the same effect on
 * files from both sides.
 */
const kept = "已下载文件和已创建的独立副本保留。重新接收需要源团队提供新的有效共享码。";
/**
 * By direction. The title serves twice: on the sheet that asks, and as the name of the operation
 * in pages.about.
 */
const questions = {
  outgoing: {
    title: "撤销团队授权",
    row: "撤销授权",
    note: "确认撤销对该团队的这次共享授权？对方团队将无法继续读取这项共享工程。",
    confirm: "确认撤销这次授权",
  },
  incoming: {
    title: "退出团队共享",
    row: "退出共享",
    note: "确认让当前团队退出这次共享？此团队成员将无法继续读取源工程。",
    confirm: "确认退出这次共享",
  },
};
/**
 * Revoking is done by the team that gave the grant, so it belongs to the outgoing ones. The other
 * action, quitting, is done by the team that received it.
 */
const directionOf = ({ action }: GrantControlIntent) =>
  action === "revoke" ? "outgoing" : "incoming";

const outcomes: Record<DoneGrantControl["outcome"], string> = {
  revoked: "已撤销这次团队授权",
  already_revoked: "原授权此前已结束",
  stale: "授权已更新，本次没有撤销新授权",
  cancelled: "原授权操作已停止",
};

/**
 * Partial on purpose: a state without an entry adds no note to the result.
 */
const currentNotes: Partial<Record<DoneGrantControl["current"], string>> = {
  replaced: "此后已有新的授权，本次原操作不会影响它。",
  not_checked: "已阻止迟到的原请求；未读取或变更当前共享授权。",
};

/**
 * A peer without a number, or with an empty one, is shown by its name alone.
 */
const peerLine = ({ peer }: Pick<ShareGrant, "peer">) =>
  peer.no ? `${peer.name} · 团队号 ${peer.no}` : peer.name;

const pages: ControlPages<GrantControlIntent, GrantControlResult> = {
  words: {
    pending: "有待核对的原共享授权操作",
    check: "核对原共享授权操作",
    reloadStored: "重新读取本机原操作",
    history: "授权操作记录",
    historyNote: "这里核对本人原操作，不重新撤权或退出。",
    leaveHistory: "返回共享授权",
    view: "查看授权操作",
    restore: "恢复本机原授权操作",
    keepAndRestore: "保留原记录并恢复此授权操作",
    empty: "暂无本人在此团队的授权操作记录",
    more: "加载更多授权操作记录",
    reload: "重新读取授权操作记录",
    result: {
      title: "共享授权操作结果",
      backLabel: "返回共享授权列表",
      unknown: "原授权操作结果待核对",
      notStarted: "尚未查到原授权操作受理",
      check: "核对原授权操作结果",
      resend: "重发原授权操作",
      stop: "停止原授权操作",
      question: {
        title: "确认停止原授权操作？",
        note: "未受理时会阻止迟到请求；已经提交的撤权或退出将返回真实结果，无法回滚。",
        confirm: "确认停止原授权操作",
        cancel: "暂不停止",
      },
      leave: "返回授权列表",
    },
  },
  about: (intent) => [peerLine(intent), questions[directionOf(intent)].title],
  // Gives words only to a result that is done. For the rest it returns undefined, as there is no
  // outcome to name yet.
  outcome(result) {
    if (result.status !== "done") return undefined;
    const { outcome, current, intent } = result;
    // Quitting and revoking both end as revoked, so the action has to tell them apart. Without
    // this a team that quit would read that it had revoked another team's grant.
    const hasQuit = outcome === "revoked" && intent.action === "quit";
    // Hides the outer constant of the same name within this function. That one is worded for
    // before the confirmation, this one for after it.
    const kept = "此处记录本次结果。归档、已下载工程和独立副本会保留。";
    // Empty notes are filtered out. A cancelled operation whose grant was not_checked keeps just
    // the first note; a revoked one whose current state has no entry keeps just the second.
    return {
      title: hasQuit ? "当前团队已退出这次共享" : outcomes[outcome],
      notes: [currentNotes[current] ?? "", outcome === "cancelled" ? "" : kept].filter(Boolean),
    };
  },
};

/** Which teams read whose projects. Either side can end that, without any computer. */
export function ProjectGrantsPanel(props: ProjectGrantsPanelProps) {
  const { accountId, teamId, initialDirection, project } = props;
  // The flow gets only the project's id. The name is used further down, as the heading over the
  // list.
  const flow = useFlow(() =>
    createShareGrants({ accountId, teamId }, initialDirection, project?.id),
  );
  // When an operation is done the list is loaded again, but only if a direction was loaded before.
  // Otherwise search is empty and there is no list to refresh.
  return (
    <ControlPanel
      flow={flow}
      pages={pages}
      onDone={() => flow.list.store.getState().search && flow.steps.run(flow.list.load)}
    >
      <Grants flow={flow} initialDirection={initialDirection} project={project} />
    </ControlPanel>
  );
}

const listWords = {
  empty: "暂无当前范围的共享授权",
  more: "加载更多共享授权",
  reload: "重新读取共享授权",
};

interface GrantsProps extends Pick<ProjectGrantsPanelProps, "initialDirection" | "project"> {
  flow: ShareGrants;
}

function Grants({ flow, initialDirection, project }: GrantsProps) {
  const { rows, isRead, search } = useStore(flow.list.store);
  const { isReady, pending, unreadable } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  // The grant being asked about. Undefined means that no question is open.
  const [ending, setEnding] = useState<ShareGrant>();
  // Covers the buttons that end a grant. Going back, choosing a direction and declining depend on
  // busy alone, so the user can still read and leave while an earlier operation is unsettled.
  const isLocked = busy || !isReady || !!pending || unreadable !== "";
  // Once the list has been read, the direction is the one it was read for; before that it is the
  // one the caller asked for. With neither, the two groups are offered instead of a list.
  const direction = isRead ? search : initialDirection;
  const load = (wanted?: GrantDirection) => flow.steps.run(() => flow.list.load(wanted));
  if (!direction)
    return (
      <Group>
        <Row title={directions.outgoing} disabled={busy} onPress={() => load("outgoing")} />
        <Row title={directions.incoming} disabled={busy} onPress={() => load("incoming")} />
      </Group>
    );
  const { row } = questions[direction];
  return (
    <>
      {!initialDirection && (
        <Button title="返回授权分组" disabled={busy} onPress={flow.list.clear} />
      )}
      <Text kind="section">{project?.name ?? directions[direction]}</Text>
      <Text kind="note">授权由团队后台直接管理，无需电脑在线。已下载工程和独立副本会保留。</Text>
      {rows.map((grant) => (
        <Group key={grant.grantId} style={{ gap: 8, padding: 16 }}>
          <Text kind="entry">{grant.projectName}</Text>
          <Text kind="note">{peerLine(grant)}</Text>
          {!grant.available && <Text kind="note">原工程当前不可读取，已有授权仍可管理。</Text>}
          {grant.canControl ? (
            <Button
              title={row}
              label={`${row} ${grant.projectName} · ${grant.peer.name}`}
              disabled={isLocked}
              onPress={() => setEnding(grant)}
            />
          ) : (
            <Text kind="note">退出共享需由当前团队管理员操作。</Text>
          )}
        </Group>
      ))}
      <ListFoot
        list={flow.list}
        steps={flow.steps}
        words={listWords}
        onReload={() => load(direction)}
      />
      {ending && (
        <EndGrant
          flow={flow}
          grant={ending}
          direction={direction}
          disabled={isLocked}
          onClose={() => setEnding(undefined)}
        />
      )}
    </>
  );
}

interface EndGrantProps {
  flow: ShareGrants;
  grant: ShareGrant;
  direction: GrantDirection;
  /**
   * Bars the confirmation only. Declining goes by busy, so a question that became locked can still
   * be closed.
   */
  disabled: boolean;
  onClose(): void;
}

function EndGrant({ flow, grant, direction, disabled, onClose }: EndGrantProps) {
  const busy = useStore(flow.steps.state, isUserBusy);
  const { title, note, confirm } = questions[direction];
  async function end() {
    // The store is read after the wait, because what was rendered before it can't show a pending
    // operation that this call left behind.
    const isDone = await flow.end(grant);
    // What was sent is shown with what became of it. What was refused can be tried again here.
    if (isDone || flow.store.getState().pending) onClose();
  }
  // The sheet's own way back is ignored while the user's step is running, in line with the
  // disabled buttons.
  return (
    <ProjectSheet
      title={title}
      backLabel="返回共享授权列表"
      steps={flow.steps}
      onClose={() => !busy && onClose()}
    >
      <Text kind="heading">{grant.projectName}</Text>
      <Text kind="small">{peerLine(grant)}</Text>
      <Text>{note}</Text>
      <Text kind="note">{kept}</Text>
      <Button kind="main" title={confirm} disabled={disabled} onPress={end} />
      <Button kind="link" title="暂不操作" disabled={busy} onPress={onClose} />
    </ProjectSheet>
  );
}
