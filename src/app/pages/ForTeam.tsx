import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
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

/** Where reading it has failed, the banner above the page says why and offers to try again. */
export function TeamWait({ shell }: { shell: Shell }) {
  const isReading = useStore(
    shell.store,
    ({ refreshing, switchingTeam }) => refreshing || switchingTeam,
  );
  const { muted } = useTheme();
  return (
    <View style={styles.wait}>
      {isReading && <ActivityIndicator color={muted} />}
      <Text tone="muted">{isReading ? "正在读取账号与团队…" : "账号与团队尚未读取"}</Text>
    </View>
  );
}

/** What belongs to a team. Guests are asked to sign in; who is signed in waits for the team to be read. */
export function ForTeam({ shell, title, description, children }: ForTeamProps) {
  const { accountId, teamId } = useStore(shell.store, ({ scope }) => scope);
  const isAwaited = useStore(shell.store, awaitsTeam);
  if (accountId && teamId) return children({ accountId, teamId });
  if (isAwaited) return <TeamWait shell={shell} />;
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
  wait: { alignItems: "center", gap: 16, paddingVertical: 160 },
  guest: { alignItems: "center", paddingTop: 12, paddingHorizontal: 16 },
  title: { alignSelf: "flex-start" },
});
