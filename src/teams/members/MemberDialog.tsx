import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Choice } from "@/ui/Choices";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { Disclosure } from "../Disclosure";
import { PermissionFields } from "../PermissionFields";
import { isScopeComplete, ScopeFields } from "../ScopeFields";
import { TeamDialog } from "../TeamDialog";
import { TeamFeedback } from "../TeamFeedback";
import { TeamQuestion } from "../TeamQuestion";
import type { TeamFlow } from "../teamFlow";
import { memberName, permissionsOf, type TeamMember, type TeamOptions } from "../teamRecords";
import { awaitsFunctions, withRole } from "../teamRights";
import { useBlocked } from "../useBlocked";

interface MemberDialogProps {
  teamId: number;
  flow: TeamFlow;
  member: TeamMember;
  options: TeamOptions;
  onClose(): void;
}

/** Changes one member. Rights, projects and the place in the team are saved each by itself. */
export function MemberDialog({ teamId, flow, member, options, onClose }: MemberDialogProps) {
  const { uid } = member;
  const [remark, setRemark] = useState(member.remark);
  const [rights, setRights] = useState(permissionsOf(member));
  const [scope, setScope] = useState(member.projectScope);
  const [showsRights, showRights] = useState(false);
  const busy = useStore(flow.steps.state, (state) => state.busy);
  const isBlocked = useBlocked(flow);

  function chooseRole(roleId: number) {
    if (awaitsFunctions(rights, roleId)) showRights(true);
    setRights(withRole(rights, roleId));
  }

  return (
    <TeamDialog title="管理成员" busy={busy} onClose={onClose}>
      <TeamFeedback flow={flow} />
      <Text kind="section">{memberName(member)}</Text>
      <Field
        label="成员备注"
        placeholder="备注（选填）"
        maxLength={100}
        editable={!isBlocked}
        value={remark}
        onChangeText={setRemark}
      />
      <Text kind="section">成员角色</Text>
      <View style={{ flexDirection: "row", flexWrap: "wrap", gap: 8 }}>
        {options.roles.map(({ id, name }) => (
          <Choice
            key={id}
            title={name}
            isChosen={id === rights.roleId}
            disabled={isBlocked}
            onPress={() => chooseRole(id)}
          />
        ))}
      </View>
      <Disclosure
        title="功能与页面权限"
        label="编辑成员功能与页面权限"
        isOpen={showsRights}
        disabled={isBlocked}
        onPress={() => showRights(!showsRights)}
      >
        <PermissionFields value={rights} onChange={setRights} options={options} busy={isBlocked} />
      </Disclosure>
      <Button
        kind="main"
        title="保存角色与权限"
        disabled={isBlocked}
        onPress={() => flow.execute("memberUpdate", { teamId, uid, remark, ...rights })}
      />
      <ScopeFields value={scope} onChange={setScope} projects={options.projects} busy={isBlocked} />
      <Button
        title="保存项目范围"
        disabled={isBlocked || !isScopeComplete(scope)}
        onPress={() => flow.execute("memberScope", { teamId, uid, ...scope })}
      />
      <TeamQuestion
        flow={flow}
        title="移出团队"
        warning="移出后，此成员将失去本团队的项目与素材访问资格。"
        confirmLabel={`确认移出 ${memberName(member)}`}
        onConfirm={() => flow.execute("removeMember", { teamId, uid })}
      />
    </TeamDialog>
  );
}
