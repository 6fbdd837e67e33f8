import { StyleSheet, Text, View } from "react-native";
import { Button } from "@/ui/Button";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { askLogin } from "../shell/login";
import type { Shell } from "../shell/shell";

interface GuestLibraryProps {
  shell: Shell;
  title: string;
  description: string;
  color: string;
}

/** In the place of works or files while nobody is signed in. */
export const GuestLibrary = ({ shell, title, description, color }: GuestLibraryProps) => (
  <View style={styles.page}>
    <Text accessibilityRole="header" style={[styles.title, { color }]}>
      {title}
    </Text>
    <LibraryEmptyState title="登录后查看你的创作内容" description={description} />
    <Button kind="main" title="手机验证码登录" onPress={() => askLogin(shell)} />
  </View>
);

const styles = StyleSheet.create({
  page: { alignItems: "center", paddingTop: 12 },
  title: { alignSelf: "flex-start", fontSize: 22, fontWeight: "700" },
});
