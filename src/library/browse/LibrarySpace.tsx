import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { mobile } from "@/ui/palettes";
import { bytes } from "../cloudRecords";
import type { LibraryFlow } from "./libraryFlow";

/** How much of its space the team has used. */
export function LibrarySpace({ flow }: { flow: LibraryFlow }) {
  const summary = useStore(flow.store, (state) => state.summary);
  const isTrash = useStore(flow.store, (state) => state.isTrash);
  if (!summary) return null;
  const { storageBytes, storageQuotaBytes } = summary;
  const share = Math.min(100, (storageBytes / Math.max(1, storageQuotaBytes)) * 100);
  const isShort = share > 95;
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <Text style={styles.title}>团队云空间</Text>
        <Text style={styles.note}>
          {bytes(storageBytes)} / {bytes(storageQuotaBytes)}
        </Text>
      </View>
      <View style={styles.track}>
        <View style={[styles.used, isShort && styles.short, { width: `${share}%` }]} />
      </View>
      {isTrash && (
        <Text style={styles.note}>
          回收站仍占用团队容量。先恢复上级文件夹，可再恢复其中单独移入的素材。
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 14, borderRadius: mobile.cardRadius, backgroundColor: mobile.surface },
  row: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  title: { color: mobile.body, fontSize: 13 },
  note: { color: mobile.muted, fontSize: 12, lineHeight: 18 },
  track: { height: 4, overflow: "hidden", borderRadius: 2, backgroundColor: mobile.line },
  used: { minWidth: 4, height: 4, borderRadius: 2, backgroundColor: mobile.primary },
  short: { backgroundColor: "#d8453e" },
});
