import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { orlim } from "@/ui/palettes";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import type { FavoritesFlow } from "./favoritesFlow";
import { orlimStyles } from "./orlimStyles";

/** Where the favourites are kept. */
export function SyncLine({ favorites }: { favorites: FavoritesFlow }) {
  const { loaded, localOnly } = useStore(favorites.store);
  if (!loaded) return null;
  return (
    <Text style={styles.sync}>
      {localOnly ? "仅保存在此设备，按账号和团队分别管理" : "已同步到当前账号的团队收藏"}
    </Text>
  );
}

export function FavoritesError({ favorites }: { favorites: FavoritesFlow }) {
  const error = useStore(favorites.store, (state) => state.error);
  if (error === "") return null;
  return (
    <View style={styles.problem}>
      <Text accessibilityRole="alert" style={styles.problemText}>
        {error}
      </Text>
      <Pressable accessibilityRole="button" style={styles.retry} onPress={favorites.read}>
        <Text style={sheet.blue}>重试读取收藏</Text>
      </Pressable>
    </View>
  );
}

/** In the place of the favourites while there are none to show. */
export function EmptyCollection({ favorites }: { favorites: FavoritesFlow }) {
  const { loaded, error } = useStore(favorites.store);
  const hint = "点开喜欢的同款，点一下 ♡ 就会留在这里";
  if (loaded) return <LibraryEmptyState title="还没有收藏同款" description={hint} />;
  return <Text style={styles.empty}>{error ? "收藏暂时无法读取" : "正在读取收藏…"}</Text>;
}

const styles = StyleSheet.create({
  sync: { paddingHorizontal: 14, color: orlimStyles.muted, fontSize: 12 },
  problem: { flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 14 },
  problemText: { flex: 1, color: orlim.error, fontSize: 13 },
  retry: { minHeight: 44, justifyContent: "center" },
  empty: { paddingTop: 96, color: orlimStyles.muted, fontSize: 14, textAlign: "center" },
});
