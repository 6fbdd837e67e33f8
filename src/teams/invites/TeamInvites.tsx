import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { serviceNow } from "@/core/net/accountClient";
import { timeText } from "@/core/timeText";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Page } from "@/ui/Page";
import { Row } from "@/ui/Row";
import { Pager } from "../Pager";
import { TeamLoad } from "../TeamLoad";
import { TeamQuestion } from "../TeamQuestion";
import type { TeamPageProps } from "../TeamScreen";
import { useTeamData } from "../teamData";
import type { TeamFlow } from "../teamFlow";
import { readTeamInvites, type TeamInvite } from "../teamRecords";
import { useBlocked } from "../useBlocked";
import { InviteBar } from "./InviteBar";

const states: Record<string, string | undefined> = {
  pending: "待加入",
  accepted: "已加入",
  cancelled: "已撤销",
  rejected: "已拒绝",
  expired: "已过期",
};

const shortestPause = 1_800_000;

/** Prolonging an invitation tells its recipient, who should not hear of it all the time. */
const canProlong = ({ lastResendAt }: TeamInvite, now: number) =>
  now - lastResendAt >= shortestPause;

/** Each page of the list begins at its top. */
const firstPage = () => ({ page: 1, place: { current: 0 } });

/** Who was invited into the current team, and what became of it. */
export function TeamInvites({ accountId, teamId, flow, header }: TeamPageProps) {
  const [{ page, place }, setPage] = useState(firstPage);
  const isBlocked = useBlocked(flow);
  const path = `mobile/teams/invites?teamId=${teamId}&page=${page}`;
  const { value: list, ...load } = useTeamData(accountId, path, readTeamInvites(teamId));
  const isWaiting = isBlocked || load.loading;
  return (
    <Page header={header} place={place} foot={list?.canInvite && <InviteBar flow={flow} />}>
      <View style={styles.content}>
        <TeamLoad {...load} />
        {list?.items.map((invite) => (
          <Group key={invite.id}>
            <Row
              title={invite.recipient}
              note={`${invite.roleName} · 有效至 ${timeText(invite.expiresAt) ?? "—"}`}
              value={states[invite.status] ?? invite.status}
            />
            {invite.status === "pending" && <Actions teamId={teamId} flow={flow} invite={invite} />}
          </Group>
        ))}
        {list?.items.length === 0 && (
          <LibraryEmptyState title="暂无邀请记录" description="发出的邀请会保存在这里" />
        )}
        {list && (page > 1 || list.hasMore) && (
          <Pager
            page={page}
            hasMore={list.hasMore}
            disabled={isWaiting}
            onPage={(next) => setPage({ ...firstPage(), page: next })}
          />
        )}
        <Button kind="link" title="重新读取邀请" disabled={isWaiting} onPress={load.reload} />
      </View>
    </Page>
  );
}

interface ActionsProps {
  teamId: number;
  flow: TeamFlow;
  invite: TeamInvite;
}

/** What can be done about an invitation that wasn't answered. */
function Actions({ teamId, flow, invite }: ActionsProps) {
  const { id: inviteId, requestId, direct } = invite;
  const isBlocked = useBlocked(flow);
  return (
    <View style={styles.actions}>
      {requestId && (
        <Button
          kind="link"
          title="查看原邀请码"
          disabled={isBlocked}
          onPress={() => flow.recover(requestId)}
        />
      )}
      {direct && (
        <Button
          kind="link"
          title="延长有效期"
          disabled={isBlocked || !canProlong(invite, serviceNow())}
          onPress={() => flow.execute("resendInvite", { teamId, inviteId })}
        />
      )}
      <TeamQuestion
        flow={flow}
        kind="link"
        title="撤销邀请"
        warning="撤销后，原邀请码或定向邀请将立即失效。"
        confirmLabel="确认撤销"
        onConfirm={() => flow.execute("cancelInvite", { teamId, inviteId })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: 12 },
  actions: { flexDirection: "row", flexWrap: "wrap", marginTop: -4, marginLeft: -4 },
});
