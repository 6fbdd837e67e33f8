import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Text } from "@/ui/Text";
import { askLogin } from "../shell/login";
import type { Shell, ShellState } from "../shell/shell";

interface ForTeamProps {
  shell: Shell;
  /** What guests read. */
  title: string;
  description: string;
  children(team: { accountId: string; teamId: number }): ReactNode;
}

/** Someone is signed in, but the team is not read yet. */
export const awaitsTeam = ({ hasSession, scope }: ShellState) =>
  hasSession && scope.teamId === undefined;

export const TeamWait = () => <Text style={styles.wait}>正在等待账号与团队信息…</Text>;

/** What belongs to a team. Guests are asked to sign in; who is signed in waits for the team to be read. */
export function ForTeam({ shell, title, description, children }: ForTeamProps) {
  const { accountId, teamId } = useStore(shell.store, ({ scope }) => scope);
  const isAwaited = useStore(shell.store, awaitsTeam);
  if (accountId && teamId) return children({ accountId, teamId });
  if (isAwaited) return <TeamWait />;
  return (
    <View style={styles.guest}>
      <Text kind="heading" style={styles.title}>
        {title}
      </Text>
      <LibraryEmptyState title="登录后查看你的创作内容" description={description} />
      <Button kind="main" title="手机验证码登录" onPress={() => askLogin(shell)} />
    </View>
  );
}

const styles = StyleSheet.create({
  wait: { paddingVertical: 96, textAlign: "center" },
  guest: { alignItems: "center", paddingTop: 12, paddingHorizontal: 16 },
  title: { alignSelf: "flex-start" },
});
