import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ProgressBar } from "@/ui/ProgressBar";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { bytes } from "../bytes";
import type { LibraryFlow } from "./libraryFlow";

/** How much of its space the team has used. */
export function LibrarySpace({ flow }: { flow: LibraryFlow }) {
  const summary = useStore(flow.store, (state) => state.summary);
  const isTrash = useStore(flow.store, (state) => state.search.isTrash);
  const { surface } = useTheme();
  if (!summary) return null;
  const { storageBytes, storageQuotaBytes } = summary;
  const share = storageBytes / Math.max(1, storageQuotaBytes);
  return (
    <View style={[styles.card, { backgroundColor: surface }]}>
      <View style={styles.row}>
        <Text kind="small">团队云空间</Text>
        <Text kind="note">
          {bytes(storageBytes)} / {bytes(storageQuotaBytes)}
        </Text>
      </View>
      <ProgressBar share={share} isWarning={share > 0.95} />
      {isTrash && (
        <Text kind="note">
          回收站仍占用团队容量。先恢复上级文件夹，可再恢复其中单独移入的素材。
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 14, borderRadius: radii.card },
  row: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
});
