/*
 * Shows the task list as a drawer that slides in from the right over the assistant's page. Whether
 * it is open lives in the page store, and the overlay supplies the animated openness that drives
 * the slide. The list itself is a fixed empty message. The two buttons at the foot call page
 * methods that also set isDrawerOpen to false, so neither needs to call close.
 */
import { Animated, StyleSheet, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { IconButton } from "@/ui/IconButton";
import { Overlay } from "@/ui/overlays/Overlay";
import { pageWide } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import type { AssistantPage } from "./assistantPage";

const settings = require("../../assets/orlim-apk/agent/setting.png");
/**
 * Serves both as the drawer's greatest width and as the distance it slides. The two must agree, or
 * a drawer at full width would still show an edge when closed.
 */
const widest = 336;

export function TaskDrawer({ page }: { page: AssistantPage }) {
  const isOpen = useStore(page.store, (state) => state.isDrawerOpen);
  // The store merges this into its state, so the instruction and the attachment survive closing.
  const close = () => page.show({ isDrawerOpen: false });
  const { surface, raised } = useTheme();
  return (
    <Overlay visible={isOpen} closeLabel="关闭任务列表" onClose={close}>
      {(openness) => (
        <View style={styles.place}>
          <Animated.View
            style={[
              styles.drawer,
              { backgroundColor: surface, transform: slideFromRight(openness) },
            ]}
          >
            <SafeAreaView style={styles.content}>
              <View style={styles.heading}>
                <Text kind="title">任务列表</Text>
                <Touch label="收起助手任务" style={styles.close} onPress={close}>
                  <Text style={styles.closeMark}>×</Text>
                </Touch>
              </View>
              <EmptyList text="任务记录读取服务暂不可用，请稍后再试" width={90} height={80} />
              <View style={styles.foot}>
                <View style={styles.create}>
                  <Button
                    kind="main"
                    title="⊕ 创建新任务"
                    label="创建新任务"
                    onPress={page.startTask}
                  />
                </View>
                <View style={[styles.settings, { backgroundColor: raised }]}>
                  <IconButton
                    picture={settings}
                    size={24}
                    label="助手设置"
                    onPress={page.openSettings}
                  />
                </View>
              </View>
            </SafeAreaView>
          </Animated.View>
        </View>
      )}
    </Overlay>
  );
}

/**
 * Openness 0 moves the drawer 336 to the right, 0.5 moves it 168, and 1 leaves it in place. A
 * narrower drawer is moved by the same 336, which still takes it wholly out of sight.
 */
const slideFromRight = (openness: Animated.Value) => [
  { translateX: openness.interpolate({ inputRange: [0, 1], outputRange: [widest, 0] }) },
];

/**
 * In a place 400 wide the drawer takes 78%, which is 312; at 500 it would be 390 and is held to
 * 336. The place clips the drawer while it is outside, and box-none lets touches beside it reach
 * what lies beneath.
 */
const styles = StyleSheet.create({
  place: {
    flex: 1,
    ...pageWide,
    alignItems: "flex-end",
    overflow: "hidden",
    pointerEvents: "box-none",
  },
  drawer: {
    flex: 1,
    width: "78%",
    maxWidth: widest,
    borderTopLeftRadius: 24,
    borderBottomLeftRadius: 24,
  },
  content: { flex: 1 },
  heading: {
    height: 56,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingLeft: 20,
    paddingRight: 8,
  },
  close: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
  closeMark: { fontSize: 24, lineHeight: 28 },
  foot: { flexDirection: "row", gap: 10, padding: 16 },
  create: { flex: 1 },
  settings: { padding: 2, borderRadius: 24 },
});
