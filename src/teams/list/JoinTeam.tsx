import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Button, ButtonRow } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { ChangeDialog } from "../ChangeDialog";
import { typedTeamCode } from "../teamCode";
import type { TeamFlow } from "../teamFlow";
import type { TeamList } from "../teamRecords";
import { useBlocked } from "../useBlocked";

type Received = TeamList["received"][number];

interface JoinTeamProps {
  flow: TeamFlow;
  received: Received[];
}

/** By a code, or by an invitation that names the user. */
export function JoinTeam({ flow, received }: JoinTeamProps) {
  const [text, setText] = useState("");
  const isBlocked = useBlocked(flow);
  const code = typedTeamCode(text);
  return (
    <ChangeDialog
      flow={flow}
      title="加入团队"
      action={{
        title: "验证并加入",
        disabled: !code,
        onPress: () => code && flow.execute("join", { code }),
      }}
    >
      <Field
        label="团队邀请码"
        placeholder="团队邀请码或Tarvo邀请链接"
        maxLength={512}
        autoCapitalize="none"
        autoCorrect={false}
        editable={!isBlocked}
        value={text}
        onChangeText={setText}
      />
      {text !== "" && !code && (
        <Text kind="small" tone="error">
          请输入有效的团队邀请码或Tarvo邀请链接。
        </Text>
      )}
      {received.length > 0 && <Text kind="section">收到的邀请</Text>}
      {received.map((invitation) => (
        <Invitation key={invitation.id} flow={flow} invitation={invitation} />
      ))}
    </ChangeDialog>
  );
}

function Invitation({ flow, invitation }: { flow: TeamFlow; invitation: Received }) {
  const { id: inviteId, team_name, inviter_nickname, role_name } = invitation;
  const isBlocked = useBlocked(flow);
  const { raised } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: raised }]}>
      <Text kind="entry">{team_name}</Text>
      <Text kind="note">{`${inviter_nickname} 邀请加入 · ${role_name}`}</Text>
      <ButtonRow>
        <Button
          title="拒绝"
          disabled={isBlocked}
          onPress={() => flow.execute("reject", { inviteId })}
        />
        <Button
          kind="main"
          title="接受"
          disabled={isBlocked}
          onPress={() => flow.execute("join", { inviteId })}
        />
      </ButtonRow>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 14, borderRadius: radii.card },
});
