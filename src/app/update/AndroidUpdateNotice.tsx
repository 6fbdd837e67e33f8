import { useEffect, useState } from "react";
import { Modal, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { hasUpdate } from "@/account/update/androidUpdater";
import { lazyScreen } from "@/ui/lazyScreen";
import { orlim } from "@/ui/palettes";

const AndroidUpdatePanel = lazyScreen(
  async () => (await import("@/account/update/AndroidUpdatePanel")).AndroidUpdatePanel,
);

/** Offers a new release once, right after the start. */
export function AndroidUpdateNotice() {
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  useEffect(() => {
    let isShown = true;
    hasUpdate().then((has) => {
      if (isShown) setOpen(has);
    });
    return () => {
      isShown = false;
    };
  }, []);

  return (
    <Modal transparent visible={isOpen} animationType="fade" onRequestClose={close}>
      <View style={styles.shade}>
        <View style={styles.panel}>
          <ScrollView contentContainerStyle={styles.content}>
            <Text accessibilityRole="header" style={styles.title}>
              版本更新
            </Text>
            <AndroidUpdatePanel />
            <Pressable accessibilityRole="button" onPress={close} style={styles.later}>
              <Text style={styles.laterText}>稍后更新</Text>
            </Pressable>
          </ScrollView>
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
    padding: 22,
    backgroundColor: "#000000aa",
  },
  panel: {
    width: "100%",
    maxWidth: 390,
    maxHeight: "85%",
    borderRadius: orlim.cardRadius,
    backgroundColor: orlim.surface,
  },
  content: { padding: 20, paddingBottom: 8 },
  title: { color: orlim.ink, fontSize: 17, fontWeight: "600", textAlign: "center" },
  later: { minHeight: 48, alignItems: "center", justifyContent: "center" },
  laterText: { color: orlim.muted, fontSize: 14 },
});
