/*
 * Collects what an invitation needs and sends it as one `invite` request through the flow. The
 * team's options are loaded first; they say whether the member may invite at all and which roles,
 * projects, functions and pages can be offered. `TeamInviteDialog` owns the mode, account, grant
 * and scope, while `GrantPanels` edits grant and scope through setters and keeps only which panel
 * is open. The send button stays disabled until the parts fit together.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Choice } from "@/ui/Choices";
import { Field } from "@/ui/Field";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { ChangeDialog } from "../ChangeDialog";
import { Disclosure } from "../Disclosure";
import { PermissionFields } from "../PermissionFields";
import { isScopeComplete, ScopeFields } from "../ScopeFields";
import { TeamLoad } from "../TeamLoad";
import type { TeamPageProps } from "../TeamScreen";
import { useTeamData } from "../teamData";
import { readTeamOptions, type TeamOptions } from "../teamRecords";
import {
  awaitsFunctions,
  memberRole,
  mobileTeamPages,
  noProjects,
  type ProjectScope,
  type TeamPermissions,
  withRole,
} from "../teamRights";
import { useBlocked } from "../useBlocked";

/**
 * `name` is the value kept in state, `title` labels the tab and `send` labels the button that
 * makes the invitation. `notes` is looked up by the same names, so a new mode needs a text there
 * too.
 */
const modes = [
  { name: "code", title: "邀请码", send: "生成邀请码" },
  { name: "direct", title: "指定账号", send: "发送邀请" },
] as const;

const notes = {
  code: "邀请码仅分享给认可的成员，可在邀请记录中撤销。",
  direct: "对方确认后加入团队。",
};

/** What someone is given who is invited without another choice: all that the team lets anyone have. */
const firstGrant = ({ permissions, pages }: TeamOptions): TeamPermissions => ({
  roleId: memberRole,
  ...permissions,
  page_access_permission: mobileTeamPages.map(({ id }) => id).filter((id) => pages.includes(id)),
});

/** Invites someone into the current team, by their account or by a code to be handed on. */
export function TeamInviteDialog({ accountId, teamId, flow }: Omit<TeamPageProps, "header">) {
  const [mode, setMode] = useState<(typeof modes)[number]["name"]>("code");
  const [account, setAccount] = useState("");
  // Stays undefined until the user changes something. Till then the grant is derived from the
  // loaded options, so no effect is needed to copy them into state.
  const [grant, setGrant] = useState<TeamPermissions>();
  const [scope, setScope] = useState(noProjects);
  const isBlocked = useBlocked(flow);
  const path = `mobile/teams/options?teamId=${teamId}`;
  const { value: options, ...load } = useTeamData(accountId, path, readTeamOptions(teamId));
  const chosen = grant ?? (options && firstGrant(options));
  // Looked up among the roles the team offers. If the grant's role isn't one of them, `role` is
  // undefined and the invitation can't be sent.
  const role = options?.roles.find(({ id }) => id === chosen?.roleId);
  // The typed account stays in state when the mode changes, but in code mode an empty recipient is
  // sent. Switching back to the direct mode shows the text again.
  const recipient = mode === "direct" ? account.trim() : "";
  // In direct mode an account of "  " trims to "" and blocks the button, while code mode needs no
  // account. In both modes the specified scope with no project blocks it too.
  const isComplete =
    options?.canInvite && role && (mode === "code" || recipient) && isScopeComplete(scope);

  return (
    <ChangeDialog
      flow={flow}
      title="邀请成员"
      action={{
        title: modes.find(({ name }) => name === mode)?.send ?? "",
        disabled: !isComplete,
        // Grant and scope are spread flat into the request, beside the team and the account.
        // `chosen` is checked again because its type allows undefined until the options are there.
        onPress: () =>
          chosen && flow.execute("invite", { teamId, account: recipient, ...chosen, ...scope }),
      }}
    >
      <TeamLoad {...load} />
      {options && !options.canInvite && <Text tone="error">当前成员没有邀请权限。</Text>}
      {options?.canInvite && chosen && (
        <>
          <View accessibilityRole="tablist" style={styles.tabs}>
            {modes.map(({ name, title }) => (
              <Choice
                key={name}
                role="tab"
                title={title}
                isChosen={name === mode}
                disabled={isBlocked}
                style={styles.tab}
                onPress={() => setMode(name)}
              />
            ))}
          </View>
          {mode === "direct" && (
            <Field
              label="受邀账号"
              placeholder="已注册手机号或邮箱"
              maxLength={180}
              autoCapitalize="none"
              autoCorrect={false}
              editable={!isBlocked}
              value={account}
              onChangeText={setAccount}
            />
          )}
          <GrantPanels
            options={options}
            grant={chosen}
            setGrant={setGrant}
            scope={scope}
            setScope={setScope}
            disabled={isBlocked}
          />
          <Text kind="note">{`${notes[mode]}加入后按所选角色、权限及项目范围访问。`}</Text>
        </>
      )}
    </ChangeDialog>
  );
}

interface GrantPanelsProps {
  options: TeamOptions;
  grant: TeamPermissions;
  setGrant(grant: TeamPermissions): void;
  scope: ProjectScope;
  setScope(scope: ProjectScope): void;
  disabled: boolean;
}

/**
 * Builds the three texts and picks one by scope. With two ids the specified scope reads 已选 2 个项目;
 * the other scopes ignore ids that are still ticked.
 */
const scopeText = ({ scope, projectIds }: ProjectScope) =>
  ({ all: "全部项目", none: "不授予项目", specified: `已选 ${projectIds.length} 个项目` })[scope];

/** Role, projects and rights, of which one is open at a time. */
function GrantPanels({ options, grant, setGrant, scope, setScope, disabled }: GrantPanelsProps) {
  // One name for the three panels, so opening one closes another. The empty string matches no
  // panel and means that none is open.
  const [open, setOpen] = useState("");
  // Makes the props the three panels share. Pressing the open panel's row sets the empty name
  // again, and pressing another row replaces the name.
  const panel = (name: string) => ({
    disabled,
    isOpen: open === name,
    onPress: () => setOpen(open === name ? "" : name),
  });
  const role = options.roles.find(({ id }) => id === grant.roleId);
  return (
    <>
      <Disclosure
        {...panel("role")}
        title="成员角色"
        label="选择邀请角色"
        value={role?.name ?? "请选择"}
      >
        {options.roles.map(({ id, name }) => (
          <Row
            key={id}
            title={name}
            selected={id === grant.roleId}
            disabled={disabled}
            onPress={() => {
              // `grant` is a prop and keeps its old value for the rest of this handler, so
              // `awaitsFunctions` below compares the new role with the grant as it was before.
              // When it says yes, the rights panel opens next; otherwise the panels close.
              setGrant(withRole(grant, id));
              setOpen(awaitsFunctions(grant, id) ? "rights" : "");
            }}
          />
        ))}
      </Disclosure>
      <Disclosure
        {...panel("scope")}
        title="参与项目"
        label="选择邀请项目范围"
        value={scopeText(scope)}
      >
        <ScopeFields
          value={scope}
          onChange={setScope}
          projects={options.projects}
          busy={disabled}
        />
      </Disclosure>
      <Disclosure {...panel("rights")} title="功能与页面权限" label="功能与页面权限">
        <PermissionFields value={grant} onChange={setGrant} options={options} busy={disabled} />
      </Disclosure>
    </>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: "row", gap: 8 },
  tab: { flex: 1 },
});
