/*
 * Renders one switch per team function and one checkbox per mobile page that the team's options
 * include. It holds no state: each tap hands a complete copy of `value` with one change to
 * `onChange`, and the parent passes the result back in.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { TeamCheck, TeamToggle } from "./TeamToggle";
import type { TeamOptions } from "./teamRecords";
import { mobileTeamPages, type TeamPermissions, teamFunctions, viewerRole } from "./teamRights";

interface PermissionFieldsProps {
  value: TeamPermissions;
  onChange(value: TeamPermissions): void;
  options: TeamOptions;
  busy: boolean;
}

/** What a member may do, and which pages they may open. Whatever else the record holds stays in it. */
export function PermissionFields({ value, onChange, options, busy }: PermissionFieldsProps) {
  // A switch is locked for the viewer role and for a function the team's own options don't set to
  // 1, yet it still shows what `value` holds. Page ids without a checkbox here stay in `pages`,
  // since `toggled` touches only the tapped id.
  const { page_access_permission: pages, roleId } = value;
  return (
    <View style={styles.column}>
      <Text kind="section">功能权限</Text>
      <View>
        {teamFunctions.map(({ name, label }) => (
          <TeamToggle
            key={name}
            label={label}
            checked={value[name] === 1}
            disabled={busy || roleId === viewerRole || options.permissions[name] !== 1}
            onPress={() => onChange({ ...value, [name]: value[name] === 1 ? 0 : 1 })}
          />
        ))}
      </View>
      <Text kind="section">页面权限</Text>
      <View style={styles.pages}>
        {mobileTeamPages
          .filter(({ id }) => options.pages.includes(id))
          .map(({ id, name }) => (
            <TeamCheck
              key={id}
              label={name}
              checked={pages.includes(id)}
              disabled={busy}
              onPress={() => onChange({ ...value, page_access_permission: toggled(pages, id) })}
            />
          ))}
      </View>
      <Text kind="note">
        页面权限只控制访问，创作、下载和发布还会分别检查。原有电脑版页面权限保留。
      </Text>
    </View>
  );
}

/**
 * Returns a new array and leaves the given one alone, so React sees the change. With ids [3, 5],
 * toggling 5 gives [3] and toggling 8 gives [3, 5, 8].
 */
export const toggled = <Id,>(ids: Id[], id: Id): Id[] =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];

const styles = StyleSheet.create({
  column: { gap: 10 },
  pages: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
