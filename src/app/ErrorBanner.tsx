import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { reconnect } from "./shell/navigation";
import type { Shell } from "./shell/shell";

/** Tells above the page that the account could not be read. */
export function ErrorBanner({ shell }: { shell: Shell }) {
  const error = useStore(shell.store, (state) => {
    const isElsewhere = state.loginState === "verifying" || state.erasureAccountId;
    return state.restored && !isElsewhere ? state.bannerError : "";
  });
  if (!error) return null;
  return (
    <View style={styles.banner}>
      <Text accessibilityRole="alert" style={styles.text}>
        {error}
      </Text>
      <Pressable accessibilityRole="button" onPress={() => reconnect(shell)} style={styles.link}>
        <Text style={styles.linkText}>重新连接</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    marginVertical: 8,
    paddingLeft: 14,
    borderRadius: 12,
    backgroundColor: "#4a2b26",
  },
  text: { flex: 1, paddingVertical: 10, color: "#ffd9cf", fontSize: 13, lineHeight: 19 },
  link: { minHeight: 44, justifyContent: "center", paddingHorizontal: 14 },
  linkText: { color: "#ffffff", fontSize: 13, fontWeight: "600" },
});
