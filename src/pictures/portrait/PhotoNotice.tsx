import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Button, ButtonRow } from "@/ui/Button";
import { Sheet } from "@/ui/overlays/Sheet";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { UIIcon } from "@/ui/UIIcon";
import type { PortraitFlow } from "./portraitFlow";
import type { PortraitPage } from "./portraitPage";

const good = require("../../../assets/orlim-apk/portrait/validate.png");
const bad = require("../../../assets/orlim-apk/portrait/invalidate.png");

/** What a photo should be like and what becomes of it, before one is chosen. */
export function PhotoNotice({ flow, page }: { flow: PortraitFlow; page: PortraitPage }) {
  const isOpen = useStore(page.store, ({ sheet }) => sheet === "notice");
  const isLocked = useLocked(flow);
  const close = () => page.showSheet();
  return (
    <Sheet name={isOpen ? "notice" : undefined} closeLabel="关闭照片上传说明" onClose={close}>
      <View style={styles.column}>
        <Text accessibilityRole="header" style={sheet.sectionTitle}>
          请选择一张面部清晰的照片
        </Text>
        <View style={styles.row}>
          <View style={styles.example}>
            <ShippedPicture picture={good} fit="cover" style={styles.picture} />
            <View style={[styles.mark, styles.good]}>
              <UIIcon name="check" size={14} color="#ffffff" />
            </View>
          </View>
          <View style={styles.example}>
            <ShippedPicture picture={bad} fit="cover" style={styles.picture} />
            <View style={[styles.mark, styles.bad]}>
              <Text style={styles.cross}>×</Text>
            </View>
          </View>
        </View>
        <Text style={sheet.note}>
          所选照片将上传至当前团队素材空间，用于所选图片的合成。确认生成前会核对本次模型和算力费用。
        </Text>
        <ButtonRow>
          <Button title="不同意" onPress={close} />
          <Button kind="main" title="同意上传照片" disabled={isLocked} onPress={page.choosePhoto} />
        </ButtonRow>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  column: { gap: 16, padding: 16, paddingTop: 20 },
  row: { flexDirection: "row", gap: 10 },
  example: { flex: 1, height: 145, borderRadius: 12, overflow: "hidden" },
  picture: { width: "100%", height: "100%" },
  mark: {
    position: "absolute",
    right: 8,
    bottom: 8,
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
  },
  good: { backgroundColor: "#1fa463" },
  bad: { backgroundColor: "#d8453e" },
  cross: { color: orlim.onPrimary, fontSize: 17, lineHeight: 20 },
});
