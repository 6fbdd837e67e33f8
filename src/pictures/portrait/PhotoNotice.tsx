import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { Button, ButtonRow } from "@/ui/Button";
import { Sheet } from "@/ui/overlays/Sheet";
import { verdicts } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { PortraitViewProps } from "./portraitPage";

const examples = [
  { verdict: "good", picture: require("../../../assets/orlim-apk/portrait/validate.png") },
  { verdict: "bad", picture: require("../../../assets/orlim-apk/portrait/invalidate.png") },
] as const;

/** What a photo should be like and what becomes of it, before one is chosen. */
export function PhotoNotice({ flow, page }: Pick<PortraitViewProps, "flow" | "page">) {
  const isOpen = useStore(page.store, ({ sheet }) => sheet === "notice");
  const isWaiting = useWaiting(flow);
  const { onPrimary } = useTheme();
  const close = () => page.showSheet();
  async function choose() {
    close();
    if (await flow.photo.choose()) flow.photo.upload();
  }
  return (
    <Sheet name={isOpen ? "notice" : undefined} closeLabel="关闭照片上传说明" onClose={close}>
      <View style={styles.column}>
        <Text kind="section">请选择一张面部清晰的照片</Text>
        <View style={styles.row}>
          {examples.map(({ verdict, picture }) => (
            <View key={verdict} style={styles.example}>
              <ShippedPicture picture={picture} fit="cover" style={styles.picture} />
              <View style={[styles.mark, { backgroundColor: verdicts[verdict] }]}>
                {verdict === "good" ? (
                  <UIIcon name="check" size={14} color={onPrimary} />
                ) : (
                  <Text tone="onPrimary">×</Text>
                )}
              </View>
            </View>
          ))}
        </View>
        <Text kind="note">
          所选照片将上传至当前团队素材空间，用于所选图片的合成。确认生成前会核对本次模型和算力费用。
        </Text>
        <ButtonRow>
          <Button title="不同意" onPress={close} />
          <Button kind="main" title="同意上传照片" disabled={isWaiting} onPress={choose} />
        </ButtonRow>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  column: { gap: 16, padding: 16, paddingTop: 20 },
  row: { flexDirection: "row", gap: 10 },
  example: { flex: 1, height: 145, borderRadius: radii.card, overflow: "hidden" },
  picture: { width: "100%", height: "100%" },
  mark: {
    position: "absolute",
    right: 8,
    bottom: 8,
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.round,
  },
});
