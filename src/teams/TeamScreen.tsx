/*
 * Holds the team area together: it creates one flow, keeps the current tab and gives the tab's
 * page a shared header, ids and that flow. The loaded team list carries the access flags that
 * decide which pages exist, so a page without access falls back to a plain one with a refusal.
 * Feedback sits in the header and therefore follows the user from tab to tab. The dialogs are
 * rendered beside the page and don't depend on which tab is open.
 */
import { type ReactNode, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { HeaderButton } from "@/ui/HeaderButton";
import { IconButton } from "@/ui/IconButton";
import { Page } from "@/ui/Page";
import { PageHeader } from "@/ui/PageHeader";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { InviteCodeDialog } from "./invites/InviteCodeDialog";
import { TeamInviteDialog } from "./invites/TeamInviteDialog";
import { TeamInvites } from "./invites/TeamInvites";
import { TeamList } from "./list/TeamList";
import { TeamMembers } from "./members/TeamMembers";
import { TeamFeedback } from "./TeamFeedback";
import { TeamLoad } from "./TeamLoad";
import { TeamProfile } from "./TeamProfile";
import { createTeamFlow, type TeamFlow, type TeamScope } from "./teamFlow";

interface TeamScreenProps extends TeamScope {
  initialTab?: "团队" | "成员";
  onBack(): void;
}

/** What each page of the screen is given. */
export interface TeamPageProps {
  accountId: string;
  teamId: number;
  flow: TeamFlow;
  header: ReactNode;
}

/**
 * The keys double as the type of a tab, so a new tab needs an entry here and one in `pages`.
 */
const titles = { 团队: "团队管理", 成员: "成员管理", 资料: "团队资料", 邀请: "邀请记录" };

/** The user's teams, and the members, invitations and settings of the current one. */
export function TeamScreen({ initialTab = "团队", onBack, ...scope }: TeamScreenProps) {
  const flow = useFlow(() => createTeamFlow(scope));
  const { accountId, teamId } = scope;
  const [tab, setTab] = useState<keyof typeof titles>(initialTab);
  const { muted } = useTheme();
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const { reading, dialog } = useStore(flow.store);
  const { value: teams, ...load } = useStore(flow.teams.store);
  // Until the teams are loaded both rights count as false, so no restricted page or button shows
  // too early.
  const { profile = false, members = false } = teams?.access ?? {};

  // Each change of tab passes through `flow.begin`, the way back to the first tab included.
  function open(next: typeof tab) {
    flow.begin();
    setTab(next);
  }
  // Back leaves the screen only from the tab it was opened on. Opened on 成员, going to 邀请 and back
  // leads to 成员, and the next back calls `onBack`.
  const isFirst = tab === initialTab;
  const header = (
    <View style={styles.header}>
      <PageHeader
        title={titles[tab]}
        backLabel={isFirst ? "返回我的" : "返回团队页面"}
        disabled={busy}
        onBack={isFirst ? onBack : () => open(initialTab)}
      >
        {busy && <ActivityIndicator accessibilityLabel="正在处理" color={muted} />}
        {!busy && tab === "团队" && profile && (
          <IconButton
            icon="settings"
            label="团队资料"
            disabled={busy}
            onPress={() => open("资料")}
          />
        )}
        {!busy && tab === "成员" && members && (
          <HeaderButton title="邀请记录" onPress={() => open("邀请")} />
        )}
      </PageHeader>
      <TeamFeedback flow={flow} />
      <TeamLoad {...load} loading={load.loading && !teams} reload={() => flow.teams.load()} />
    </View>
  );

  const page = { accountId, teamId, flow, header };
  // A missing list or right makes the entry falsy, which the `||` below turns into the fallback
  // page. A changed `reading` is a new key, so those pages mount again and drop their local state;
  // the team list has no such key and stays mounted.
  const pages = {
    团队: teams && <TeamList {...page} list={teams} />,
    成员: members && <TeamMembers key={reading} {...page} />,
    资料: profile && <TeamProfile key={reading} {...page} />,
    邀请: members && <TeamInvites key={reading} {...page} />,
  };
  return (
    <>
      {pages[tab] || (
        <Page header={header}>
          {teams && <Text style={styles.refusal}>当前团队套餐或成员管理权限不可用。</Text>}
        </Page>
      )}
      {dialog === "invite" && members && <TeamInviteDialog {...page} />}
      <InviteCodeDialog flow={flow} />
    </>
  );
}

const styles = StyleSheet.create({
  header: { gap: 8, paddingHorizontal: 12, paddingBottom: 8 },
  refusal: { padding: 32, textAlign: "center" },
});
