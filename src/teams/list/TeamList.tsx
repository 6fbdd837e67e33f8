import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Choice } from "@/ui/Choices";
import { Group } from "@/ui/Group";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Page } from "@/ui/Page";
import { Row } from "@/ui/Row";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { TeamQuestion } from "../TeamQuestion";
import type { TeamPageProps } from "../TeamScreen";
import type { TeamFlow } from "../teamFlow";
import type { TeamList as TeamListRecord } from "../teamRecords";
import { useBlocked } from "../useBlocked";
import { CreateTeam } from "./CreateTeam";
import { JoinTeam } from "./JoinTeam";

const lists = [
  {
    name: "created",
    title: "我创建的团队",
    empty: { title: "还没有创建团队", description: "创建团队，开始协作创作" },
  },
  {
    name: "joined",
    title: "我加入的团队",
    empty: { title: "还没有加入团队", description: "使用邀请码，加入协作团队" },
  },
] as const;

/** The user's teams, one of which is the current. Another one becomes it by a tap. */
export function TeamList({ teamId, flow, header, list }: TeamPageProps & { list: TeamListRecord }) {
  const { list: shown, dialog } = useStore(flow.store);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const isBlocked = useBlocked(flow);
  const teams = list.teams.filter(({ owned }) => owned === (shown === "created"));
  const foot = (
    <View style={styles.foot}>
      <ButtonRow>
        <Button title="加入团队" disabled={isBlocked} onPress={() => flow.openDialog("join")} />
        <Button
          kind="main"
          title="创建团队"
          disabled={isBlocked}
          onPress={() => flow.openDialog("create")}
        />
      </ButtonRow>
    </View>
  );
  return (
    <Page header={header} foot={foot}>
      <View style={styles.content}>
        <View accessibilityRole="tablist" style={styles.tabs}>
          {lists.map(({ name, title }) => (
            <Choice
              key={name}
              role="tab"
              title={title}
              isChosen={name === shown}
              disabled={busy}
              style={styles.tab}
              onPress={() => flow.showList(name)}
            />
          ))}
        </View>
        {teams.length > 0 && (
          <Group>
            {teams.map((team) => (
              <TeamRow key={team.id} flow={flow} team={team} isCurrent={team.id === teamId} />
            ))}
          </Group>
        )}
        {lists.map(
          ({ name, empty }) =>
            name === shown && teams.length === 0 && <LibraryEmptyState key={name} {...empty} />,
        )}
      </View>
      {dialog === "create" && <CreateTeam flow={flow} />}
      {dialog === "join" && <JoinTeam flow={flow} received={list.received} />}
    </Page>
  );
}

interface TeamRowProps {
  flow: TeamFlow;
  team: TeamListRecord["teams"][number];
  isCurrent: boolean;
}

function TeamRow({ flow, team, isCurrent }: TeamRowProps) {
  const { id: teamId, name, owned } = team;
  const isBlocked = useBlocked(flow);
  const { link } = useTheme();
  const change = () => flow.execute("switch", { teamId });
  if (!isCurrent)
    return <Row title={name} label={`切换到${name}`} disabled={isBlocked} onPress={change} />;
  return (
    <View>
      <Row title={name} note="当前团队" trailing={<UIIcon name="check" size={18} color={link} />} />
      {!owned && (
        <View style={styles.leave}>
          <TeamQuestion
            flow={flow}
            kind="link"
            title="退出团队"
            warning="退出后，将失去此团队的项目和素材访问资格。"
            confirmLabel="确认退出"
            onConfirm={() => flow.execute("leave", { teamId })}
          />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16, paddingHorizontal: 12 },
  tabs: { flexDirection: "row", gap: 8 },
  tab: { flex: 1 },
  leave: { alignItems: "flex-start", marginTop: -8 },
  foot: { padding: 12 },
});
