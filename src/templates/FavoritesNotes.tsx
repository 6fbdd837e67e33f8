import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import type { FavoritesFlow } from "./favoritesFlow";

/** Where the favourites are kept. */
export function SyncLine({ favorites }: { favorites: FavoritesFlow }) {
  const { loaded, localOnly } = useStore(favorites.store);
  if (!loaded) return null;
  return (
    <Text kind="note" style={styles.sync}>
      {localOnly ? "仅保存在此设备，按账号和团队分别管理" : "已同步到当前账号的团队收藏"}
    </Text>
  );
}

/** What went wrong with the favourites, and what became of those that could not be read. */
export function FavoritesNotice({ favorites }: { favorites: FavoritesFlow }) {
  const { error, notice } = useStore(favorites.store);
  if (error === "" && notice === "") return null;
  return (
    <View style={styles.notice}>
      <Notice text={error} action={{ title: "重试读取收藏", onPress: favorites.read }} />
      <Notice kind="info" text={notice} />
    </View>
  );
}

/** In the place of the favourites while there are none to show. */
export function EmptyCollection({ favorites }: { favorites: FavoritesFlow }) {
  const { loaded, error } = useStore(favorites.store);
  const hint = "点开喜欢的同款，点一下 ♡ 就会留在这里";
  if (loaded) return <LibraryEmptyState title="还没有收藏同款" description={hint} />;
  return (
    <Text tone="muted" style={styles.empty}>
      {error ? "收藏暂时无法读取" : "正在读取收藏…"}
    </Text>
  );
}

const styles = StyleSheet.create({
  sync: { paddingHorizontal: 14 },
  notice: { gap: 8, paddingHorizontal: 12 },
  empty: { paddingTop: 96, textAlign: "center" },
});
