import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Page } from "@/ui/Page";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { InviteBar } from "../invites/InviteBar";
import { Pager } from "../Pager";
import { TeamLoad } from "../TeamLoad";
import type { TeamPageProps } from "../TeamScreen";
import { useTeamData } from "../teamData";
import { memberName, readTeamMembers, readTeamOptions, type TeamMember } from "../teamRecords";
import { useBlocked } from "../useBlocked";
import { MemberDialog } from "./MemberDialog";

const pageSize = 30;

/** Who is in the current team. Those whom the user may change open a dialog. */
export function TeamMembers({ accountId, teamId, flow, header }: TeamPageProps) {
  const [{ page, query, place }, show] = useState(firstPage);
  const [typed, type] = useState<string>();
  const [member, setMember] = useState<TeamMember>();
  const isBlocked = useBlocked(flow);
  const path = `mobile/teams/members?teamId=${teamId}&page=${page}&query=${encodeURIComponent(query)}`;
  const list = useTeamData(accountId, path, readTeamMembers(teamId));
  const options = useTeamData(
    accountId,
    `mobile/teams/options?teamId=${teamId}`,
    readTeamOptions(teamId),
  );
  const { items = [], total = 0 } = list.value ?? {};

  function search() {
    const text = typed ?? "";
    if (text === query && page === 1) list.reload();
    show({ ...firstPage(), query: text });
  }
  function open(chosen: TeamMember) {
    flow.begin();
    setMember(chosen);
  }

  return (
    <Page
      header={header}
      place={place}
      foot={options.value?.canInvite && <InviteBar flow={flow} />}
    >
      <View style={styles.content}>
        <Search
          text={typed}
          searched={query}
          onText={type}
          disabled={isBlocked}
          loading={list.loading}
          onSearch={search}
        />
        <TeamLoad {...list} />
        <TeamLoad {...options} loading={options.loading && !list.loading} />
        {items.length > 0 && (
          <Group>
            {items.map((item) => (
              <MemberRow
                key={item.uid}
                member={item}
                // A page that comes late would take the dialog away.
                disabled={isBlocked || list.loading || !options.value}
                onPress={() => open(item)}
              />
            ))}
          </Group>
        )}
        {list.value && items.length === 0 && <LibraryEmptyState {...emptyState(query)} />}
        {total > pageSize && (
          <Pager
            page={page}
            hasMore={page * pageSize < total}
            disabled={isBlocked || list.loading}
            text={`第 ${page} 页 · 共 ${total} 人`}
            onPage={(next) => show({ ...firstPage(), page: next, query })}
          />
        )}
      </View>
      {member && options.value && (
        <MemberDialog
          key={member.uid}
          teamId={teamId}
          flow={flow}
          member={member}
          options={options.value}
          onClose={() => setMember(undefined)}
        />
      )}
    </Page>
  );
}

/** Each page of the list begins at its top. */
const firstPage = () => ({ page: 1, query: "", place: { current: 0 } });

const emptyState = (query: string) =>
  query
    ? { title: "没有找到相关成员", description: "换个关键词试试" }
    : { title: "暂无成员", description: "邀请成员，一起开始创作" };

interface SearchProps {
  /** What is typed; nothing while the field is closed. */
  text?: string;
  /** What the list was searched for. The field opens with it again. */
  searched: string;
  onText(text?: string): void;
  disabled: boolean;
  loading: boolean;
  onSearch(): void;
}

function Search({ text, searched, onText, disabled, loading, onSearch }: SearchProps) {
  const isOpen = text !== undefined;
  return (
    <View>
      <View style={styles.opener}>
        <Button
          kind="link"
          title="搜索成员"
          disabled={disabled}
          onPress={() => onText(isOpen ? undefined : searched)}
        />
      </View>
      {isOpen && (
        <View style={styles.search}>
          <View style={styles.field}>
            <Field
              label="成员搜索词"
              placeholder="成员昵称或备注"
              maxLength={100}
              editable={!disabled}
              returnKeyType="search"
              value={text}
              onChangeText={onText}
              onSubmitEditing={onSearch}
            />
          </View>
          <Button title="查找" disabled={disabled || loading} onPress={onSearch} />
        </View>
      )}
    </View>
  );
}

interface MemberRowProps {
  member: TeamMember;
  disabled: boolean;
  onPress(): void;
}

function MemberRow({ member, disabled, onPress }: MemberRowProps) {
  const name = memberName(member);
  const roles = member.roles.map((role) => role.name).join("、") || "团队成员";
  const entry = {
    title: name,
    note: [member.remark, roles].filter(Boolean).join("\n"),
    leading: <Initial name={name} />,
  };
  if (!member.canEdit) return <Row {...entry} />;
  return <Row {...entry} label={`管理成员${name}`} disabled={disabled} onPress={onPress} />;
}

function Initial({ name }: { name: string }) {
  const { raised } = useTheme();
  const [letter = "T"] = name;
  return (
    <View style={[styles.initial, { backgroundColor: raised }]}>
      <Text kind="section" accessibilityRole="text">
        {letter}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: 12 },
  opener: { alignItems: "flex-end", marginVertical: -6, marginRight: -12 },
  search: { flexDirection: "row", alignItems: "flex-end", gap: 8 },
  field: { flex: 1 },
  initial: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 20,
  },
});
