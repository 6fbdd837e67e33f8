/*
 * Loads the profile of one team and shows its facts, a form for its name, its settings and, where
 * allowed, a way to leave. `TeamProfile` does the reading, and `Profile` is mounted only once
 * there is a record, so the local edits can start from real values. Nothing is written while the
 * user types or toggles; the buttons send changes through `flow.execute`. Rights in the record
 * decide which controls appear or can be edited.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { timeText } from "@/core/timeText";
import { bytes } from "@/library/bytes";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Page } from "@/ui/Page";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { TeamLoad } from "./TeamLoad";
import { TeamQuestion } from "./TeamQuestion";
import type { TeamPageProps } from "./TeamScreen";
import { TeamToggle } from "./TeamToggle";
import { useTeamData } from "./teamData";
import type { TeamFlow } from "./teamFlow";
import { readTeamProfile, type TeamProfileRecord } from "./teamRecords";
import { teamSettings } from "./teamRights";
import { useBlocked } from "./useBlocked";

/** What the current team is and has, and what its members may do at all. */
export function TeamProfile({ accountId, teamId, flow, header }: TeamPageProps) {
  const path = `mobile/teams/profile?teamId=${teamId}`;
  // `load` is what remains beside the value, and `TeamLoad` uses it to show progress, an error and
  // the button to read again.
  const { value: team, ...load } = useTeamData(accountId, path, readTeamProfile(teamId));
  return (
    <Page header={header}>
      <View style={styles.content}>
        <TeamLoad {...load} />
        {team && <Profile team={team} teamId={teamId} flow={flow} />}
      </View>
    </Page>
  );
}

interface ProfileProps {
  team: TeamProfileRecord;
  teamId: number;
  flow: TeamFlow;
}

function Profile({ team, teamId, flow }: ProfileProps) {
  // The record only gives the first value; a later `team` prop doesn't replace what was typed.
  // `TeamScreen` gives the page a new key when `reading` changes, and that remount starts the
  // field from the fresh record.
  const [name, setName] = useState(team.name);
  const isBlocked = useBlocked(flow);
  // Used when `timeText` has no text for the expiry, so the line never ends in a blank.
  const end = timeText(team.membershipExpiresAt) ?? "有效期以团队权益为准";
  // The name is trimmed both for the check and for the request: " A " is sent as "A", and a name
  // of spaces alone keeps the button disabled.
  return (
    <>
      <Section title="团队资料">
        <Text selectable>{`团队编号：${team.number}`}</Text>
        <Text>{`${team.membershipTitle || "团队套餐"} · ${end}`}</Text>
        <Text>
          {`成员 ${team.memberCount} / ${team.memberLimit} · 云空间 ${bytes(team.storageQuotaBytes)}`}
        </Text>
        <Field
          label="团队名称"
          maxLength={100}
          editable={!isBlocked && team.canManage}
          value={name}
          onChangeText={setName}
        />
        {team.canManage && (
          <Button
            kind="main"
            title="保存团队名称"
            disabled={isBlocked || name.trim() === ""}
            onPress={() => flow.execute("rename", { teamId, name: name.trim() })}
          />
        )}
      </Section>
      <Settings team={team} teamId={teamId} flow={flow} />
      {team.canLeave && (
        <TeamQuestion
          flow={flow}
          title="退出当前团队"
          warning="退出后将失去此团队的项目和素材访问资格。"
          confirmLabel="确认退出团队"
          onConfirm={() => flow.execute("leave", { teamId })}
        />
      )}
    </>
  );
}

function Settings({ team, teamId, flow }: ProfileProps) {
  // A local copy of the settings, seeded once like the name. The switches change this copy only,
  // and saving sends the whole copy, including entries that have no switch here.
  const [settings, setSettings] = useState(team.settings);
  const isBlocked = useBlocked(flow);
  // Only a strict true counts as on. A setting that is missing shows as off, and the first tap
  // stores true for it.
  return (
    <Section title="团队设置">
      <View>
        {teamSettings.map(({ name, label }) => (
          <TeamToggle
            key={name}
            label={label}
            checked={settings[name] === true}
            disabled={isBlocked || !team.canEditSettings}
            onPress={() => setSettings({ ...settings, [name]: settings[name] !== true })}
          />
        ))}
      </View>
      {team.canEditSettings && (
        <Button
          kind="main"
          title="保存团队设置"
          disabled={isBlocked}
          onPress={() => flow.execute("settings", { teamId, settings })}
        />
      )}
      <Text kind="note">具体成员仍受各自权限约束。</Text>
    </Section>
  );
}

const styles = StyleSheet.create({
  content: { gap: 28, paddingHorizontal: 12 },
});
