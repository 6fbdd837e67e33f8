import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Popup } from "@/ui/overlays/Popup";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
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
  const { raised } = useTheme();
  return (
    <Popup
      place="foot"
      visible={isOpen}
      closeLabel="关闭附件选择"
      onClose={() => page.show({ isMenuOpen: false })}
    >
      <View style={[styles.place, { width: usePageWidth() }]}>
        <View style={[styles.menu, { backgroundColor: raised }]}>
          {sources.map(({ source, title, picture }) => (
            <Touch
              key={source}
              label={title}
              style={styles.row}
              onPress={() => page.attach(source)}
            >
              <ShippedPicture picture={picture} style={styles.picture} />
              <Text kind="entry">{title}</Text>
            </Touch>
          ))}
        </View>
      </View>
    </Popup>
  );
}

const styles = StyleSheet.create({
  // Above the button that opens it.
  place: { paddingLeft: 14, paddingBottom: 64, pointerEvents: "box-none" },
  menu: { width: 170, borderRadius: 16 },
  row: { height: 52, flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 16 },
  picture: { width: 22, height: 22 },
});
