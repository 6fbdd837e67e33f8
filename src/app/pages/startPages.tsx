import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { finishLogin, leaveLogin } from "../shell/login";
import type { Shell } from "../shell/shell";
import { bootstrap } from "../shell/startUp";

/** While the phone's own records are read, or can't be. */
export function RestorePage({ shell }: { shell: Shell }) {
  const error = useStore(shell.store, ({ restoreError }) => restoreError);
  if (error === "") return <BusySign text="正在恢复本机账号状态…" />;
  return (
    <View style={styles.page}>
      <Text accessibilityRole="alert" style={styles.centred}>
        {error}
      </Text>
      <Button kind="main" title="重试恢复" onPress={() => bootstrap(shell)} />
    </View>
  );
}

/** Between a sign-in and the first look at the account. */
export function VerifyingPage({ shell }: { shell: Shell }) {
  const isReading = useStore(shell.store, ({ refreshing }) => refreshing);
  const error = useStore(shell.store, ({ bannerError }) => bannerError);
  const { muted } = useTheme();
  return (
    <View style={styles.page}>
      <Text kind="title">{isReading ? "正在读取团队权限" : "已登录，团队权限尚未读取"}</Text>
      {isReading ? (
        <ActivityIndicator color={muted} />
      ) : (
        <>
          <Text accessibilityRole="alert" style={styles.centred}>
            {error}
          </Text>
          <Button kind="main" title="重新读取团队权限" onPress={() => finishLogin(shell)} />
        </>
      )}
      <Button kind="link" title="返回" onPress={() => leaveLogin(shell)} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: "center", gap: 18, paddingTop: 180, paddingHorizontal: 24 },
  centred: { textAlign: "center" },
});
