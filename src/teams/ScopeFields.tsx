/*
 * Lets the user pick a project scope and, for the specified scope, tick single projects. The
 * parent owns the value: a tap on a scope replaces only `scope`, and a tap on a project replaces
 * only `projectIds`. `isScopeComplete` is the check a parent makes before it sends the value.
 */
import { StyleSheet, View } from "react-native";
import { Choice } from "@/ui/Choices";
import { Text } from "@/ui/Text";
import { toggled } from "./PermissionFields";
import { TeamCheck } from "./TeamToggle";
import type { TeamOptions } from "./teamRecords";
import type { ProjectScope } from "./teamRights";

interface ScopeFieldsProps {
  value: ProjectScope;
  onChange(value: ProjectScope): void;
  projects: TeamOptions["projects"];
  busy: boolean;
}

/**
 * `as const` keeps the literal scope names, so a choice can be passed on as a `ProjectScope`
 * without a cast.
 */
const scopes = [
  { scope: "none", name: "不授予项目" },
  { scope: "all", name: "全部项目" },
  { scope: "specified", name: "指定项目" },
] as const;

/** Nothing can be saved that grants single projects and names none. */
export const isScopeComplete = ({ scope, projectIds }: ProjectScope) =>
  scope !== "specified" || projectIds.length > 0;

/** Which projects a member may work in. Single ones stay ticked while another scope is chosen. */
export function ScopeFields({ value, onChange, projects, busy }: ScopeFieldsProps) {
  const { scope: current, projectIds } = value;
  // With no projects the note appears and there is nothing to tick. If `projectIds` is empty as
  // well, `isScopeComplete` stays false until another scope is chosen; once project 7 is ticked,
  // [7] makes it true.
  return (
    <View style={styles.column}>
      <Text kind="section">项目范围</Text>
      <View style={styles.choices}>
        {scopes.map(({ scope, name }) => (
          <Choice
            key={scope}
            title={name}
            isChosen={scope === current}
            disabled={busy}
            style={styles.choice}
            onPress={() => onChange({ ...value, scope })}
          />
        ))}
      </View>
      {current === "specified" && projects.length === 0 && (
        <Text kind="note">暂无已同步的可授权项目。项目同步完成后可指定范围。</Text>
      )}
      {current === "specified" && (
        <View style={styles.choices}>
          {projects.map(({ id, name }) => (
            <TeamCheck
              key={id}
              label={name}
              checked={projectIds.includes(id)}
              disabled={busy}
              onPress={() => onChange({ ...value, projectIds: toggled(projectIds, id) })}
            />
          ))}
        </View>
      )}
      <Text kind="note">管理员仍拥有对应管理职责；普通成员按实际项目范围授权。</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  choices: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  choice: { flexGrow: 1, paddingHorizontal: 8 },
});
