/*
 * Slides a task panel in from the right over the assistant page, with a notice in place of tasks
 * and a foot for creating a task or opening the settings. Whether it is open is held in the page's
 * store; AssistantOverlay turns that into an openness from 0 to 1, which moves the panel. Closing
 * writes to the store, and the overlay then follows.
 */
import { Animated, Pressable, StyleSheet, Text, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { useStore } from "zustand";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { orlim } from "@/ui/palettes";
import { AssistantOverlay } from "./AssistantOverlay";
import type { AssistantPage } from "./assistantPage";
import { IconButton } from "./IconButton";

const empty = require("../../../assets/orlim-apk/video/ic_empty.png");
const settings = require("../../../assets/orlim-apk/agent/setting.png");
/**
 * Both the panel's greatest width and the distance it slides. The two must stay equal or the slide
 * must be longer, else a strip of the panel would remain in view when closed.
 */
const widest = 336;

/**
 * Creating a task and opening the settings do not close the drawer from here; that is left to the
 * page's functions. They are passed on detached from page, so they must work without `this`.
 */
export function TaskDrawer({ page }: { page: AssistantPage }) {
  const isOpen = useStore(page.store, (state) => state.isDrawerOpen);
  // Shared by the shade, the system's back request and the × button, so each way of closing goes
  // through the store.
  const close = () => page.show({ isDrawerOpen: false });
  return (
    <AssistantOverlay visible={isOpen} closeLabel="关闭任务列表" onClose={close}>
      {(openness) => (
        <View style={styles.place}>
          <Animated.View style={[styles.drawer, { transform: slideFromRight(openness) }]}>
            <SafeAreaView style={styles.content}>
              <View style={styles.heading}>
                <Text accessibilityRole="header" style={styles.title}>
                  任务列表
                </Text>
                <Pressable
                  accessibilityRole="button"
                  accessibilityLabel="收起助手任务"
                  style={styles.close}
                  onPress={close}
                >
                  <Text style={styles.closeMark}>×</Text>
                </Pressable>
              </View>
              <View style={styles.emptiness}>
                <ShippedPicture picture={empty} style={styles.picture} />
                <Text style={styles.note}>任务记录读取服务暂不可用，请稍后再试</Text>
              </View>
              <View style={styles.foot}>
                <Pressable
                  accessibilityRole="button"
                  accessibilityLabel="创建新任务"
                  style={({ pressed }) => [styles.create, pressed && styles.pressed]}
                  onPress={page.startTask}
                >
                  <Text style={styles.createText}>⊕ 创建新任务</Text>
                </Pressable>
                <IconButton
                  picture={settings}
                  label="助手设置"
                  style={styles.settings}
                  onPress={page.openSettings}
                />
              </View>
            </SafeAreaView>
          </Animated.View>
        </View>
      )}
    </AssistantOverlay>
  );
}

/**
 * At openness 0 the panel stands 336 points to the right, at 0.5 it stands 168, and at 1 it is in
 * place. On a 390 point window the panel is about 304 wide, so the full distance still hides it.
 */
const slideFromRight = (openness: Animated.Value) => [
  { translateX: openness.interpolate({ inputRange: [0, 1], outputRange: [widest, 0] }) },
];

/**
 * The place is a centred column no wider than 430, and its hidden overflow cuts off the panel
 * while it is outside on wider windows. With box-none the column itself takes no touches, so a
 * press beside the panel reaches the shade and closes the drawer.
 */
const styles = StyleSheet.create({
  place: {
    flex: 1,
    width: "100%",
    maxWidth: 430,
    alignSelf: "center",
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
    backgroundColor: orlim.surface,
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
  title: { color: orlim.ink, fontSize: 17, fontWeight: "600" },
  close: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
  closeMark: { color: orlim.secondary, fontSize: 24, lineHeight: 28 },
  emptiness: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 16 },
  picture: { width: 90, height: 80 },
  note: { color: orlim.muted, fontSize: 13, lineHeight: 20, textAlign: "center" },
  foot: { flexDirection: "row", gap: 10, padding: 16 },
  create: {
    flex: 1,
    height: 46,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 23,
    backgroundColor: orlim.primary,
  },
  pressed: { opacity: 0.7 },
  createText: { color: orlim.onPrimary, fontSize: 15, fontWeight: "600" },
  settings: { width: 46, height: 46, borderRadius: 23, backgroundColor: orlim.raised },
});
