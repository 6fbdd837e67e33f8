import { Modal, Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { orlim } from "@/ui/palettes";
import type { Shell } from "./shell/shell";

/** Says why a feature did not open. */
export function EntryNotice({ shell }: { shell: Shell }) {
  const { store } = shell;
  const notice = useStore(store, (state) => state.notice);
  const close = () => store.setState({ notice: undefined });
  // It comes when it is needed, so that it lies above whatever else covers the page.
  if (notice === undefined) return null;
  return (
    <Modal transparent animationType="fade" onRequestClose={close}>
      <View style={styles.shade}>
        <View style={styles.panel}>
          <Text accessibilityRole="header" style={styles.title}>
            暂时无法进入
          </Text>
          <Text accessibilityRole="alert" style={styles.text}>
            {notice}
          </Text>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="关闭功能访问提示"
            onPress={close}
            style={styles.button}
          >
            <Text style={styles.buttonText}>我知道了</Text>
          </Pressable>
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  shade: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    padding: 32,
    backgroundColor: "#000000a8",
  },
  panel: {
    width: "100%",
    maxWidth: 320,
    padding: 20,
    borderRadius: orlim.cardRadius,
    backgroundColor: orlim.surface,
  },
  title: { color: orlim.ink, fontSize: 17, fontWeight: "600", textAlign: "center" },
  text: {
    marginTop: 10,
    marginBottom: 22,
    color: orlim.secondary,
    fontSize: 14,
    lineHeight: 22,
    textAlign: "center",
  },
  button: {
    height: 46,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 23,
    backgroundColor: orlim.primary,
  },
  buttonText: { color: orlim.onPrimary, fontSize: 15, fontWeight: "600" },
});
