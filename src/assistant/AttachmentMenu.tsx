import { Animated, Pressable, StyleSheet, Text } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { useStore } from "zustand";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Overlay } from "@/ui/overlays/Overlay";
import { pageWide } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import type { AssistantPage } from "./assistantPage";

const sources = [
  {
    source: "camera",
    title: "拍照",
    picture: require("../../assets/orlim-apk/agent/camera.png"),
  },
  {
    source: "library",
    title: "相册",
    picture: require("../../assets/orlim-apk/agent/gallery.png"),
  },
] as const;

export function AttachmentMenu({ page }: { page: AssistantPage }) {
  const isOpen = useStore(page.store, (state) => state.isMenuOpen);
  return (
    <Overlay
      visible={isOpen}
      closeLabel="关闭附件选择"
      onClose={() => page.show({ isMenuOpen: false })}
    >
      {(openness) => (
        <SafeAreaView edges={["bottom"]} style={styles.place}>
          <Animated.View style={[styles.menu, { opacity: openness }]}>
            {sources.map(({ source, title, picture }) => (
              <Pressable
                key={source}
                accessibilityRole="button"
                accessibilityLabel={title}
                style={({ pressed }) => [styles.row, pressed && styles.pressed]}
                onPress={() => page.attach(source)}
              >
                <ShippedPicture picture={picture} style={styles.picture} />
                <Text style={styles.title}>{title}</Text>
              </Pressable>
            ))}
          </Animated.View>
        </SafeAreaView>
      )}
    </Overlay>
  );
}

const styles = StyleSheet.create({
  place: {
    flex: 1,
    ...pageWide,
    justifyContent: "flex-end",
    pointerEvents: "box-none",
  },
  menu: {
    width: 170,
    marginLeft: 14,
    marginBottom: 76,
    borderRadius: 16,
    overflow: "hidden",
    backgroundColor: orlim.raised,
    boxShadow: "0 8px 28px #00000080",
  },
  row: { height: 52, flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 16 },
  pressed: { backgroundColor: orlim.edge },
  picture: { width: 22, height: 22 },
  title: { color: orlim.ink, fontSize: 15 },
});
