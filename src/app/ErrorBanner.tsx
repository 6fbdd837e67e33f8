import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { reconnect } from "./shell/refresh";
import type { Shell, ShellState } from "./shell/shell";

/** Tells above the page what went wrong around it, mostly that the account could not be read. */
export function ErrorBanner({ shell }: { shell: Shell }) {
  const { store } = shell;
  const text = useStore(store, bannerText);
  const isUnread = useStore(store, ({ hasSession, workspace }) => hasSession && !workspace);
  const { errorFill } = useTheme();
  if (text === "") return null;
  return (
    <View style={[styles.banner, { backgroundColor: errorFill }]}>
      <Text kind="small" accessibilityRole="alert" tone="error" style={styles.text}>
        {text}
      </Text>
      {isUnread ? (
        <Button kind="link" title="重新连接" onPress={() => reconnect(shell)} />
      ) : (
        <Button kind="link" title="知道了" onPress={() => store.setState({ bannerError: "" })} />
      )}
    </View>
  );
}

function bannerText(state: ShellState): string {
  const { restored, loginState, erasureAccountId, bannerError } = state;
  if (!restored || loginState === "verifying" || erasureAccountId) return "";
  return bannerError || (isLeftUnread(state) ? "账号信息尚未读取" : "");
}

/** Someone is signed in, and nothing is under way that would tell who. */
const isLeftUnread = ({ hasSession, workspace, refreshing, switchingTeam }: ShellState) =>
  hasSession && !workspace && !refreshing && !switchingTeam;

const styles = StyleSheet.create({
  banner: {
    flexDirection: "row",
    alignItems: "center",
    marginVertical: 8,
    paddingLeft: 14,
    borderRadius: radii.card,
  },
  text: { flex: 1, paddingVertical: 10 },
});
