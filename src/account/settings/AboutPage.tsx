import { Pressable, StyleSheet, Text, View } from "react-native";
import { appVersion } from "@/core/products";
import { websiteOrigin } from "@/core/settings";
import { ShippedPicture } from "@/platform/ShippedPicture";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";
import { orlimAccount } from "@/ui/palettes";

const brandMark = require("../../../assets/brand-day.png");

export const AboutPage = ({ onOpenPage }: { onOpenPage(address: string): void }) => (
  <View style={styles.page}>
    <ShippedPicture picture={brandMark} style={styles.mark} />
    <Text style={styles.name}>Tarvo AI</Text>
    <Text style={styles.line}>AI 视频创作工作室</Text>
    <Text style={styles.version}>版本 {appVersion}</Text>
    <Pressable
      accessibilityRole="button"
      style={sheet.textButton}
      onPress={() => onOpenPage(`${websiteOrigin}/`)}
    >
      <Text style={sheet.blue}>官方网站 ›</Text>
    </Pressable>
  </View>
);

const styles = StyleSheet.create({
  page: { alignItems: "center", paddingTop: 56 },
  mark: { width: 64, height: 64 },
  name: { marginTop: 18, color: orlimAccount.ink, fontSize: 22, fontWeight: "700" },
  line: { marginTop: 8, color: orlimAccount.body, fontSize: 14 },
  version: { marginTop: 8, marginBottom: 20, color: orlimAccount.muted, fontSize: 13 },
});
