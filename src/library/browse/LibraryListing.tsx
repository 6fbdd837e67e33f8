import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { mobile } from "@/ui/palettes";
import { LibraryEntry } from "./LibraryEntry";
import { isOffered } from "./libraryChoice";
import type { LibraryFlow, Selection } from "./libraryFlow";

interface LibraryListingProps {
  flow: LibraryFlow;
  selection: Selection;
  disabled: boolean;
}

/** What the open folder or the trash holds, as far as it is of use. */
export function LibraryListing({ flow, selection, disabled }: LibraryListingProps) {
  const items = useStore(flow.store, (state) => state.items);
  const total = useStore(flow.store, (state) => state.total);
  const loading = useStore(flow.store, (state) => state.loading);
  const isKnown = useStore(flow.store, ({ summary, error }) => summary !== undefined && !error);
  const isTrash = useStore(flow.store, (state) => state.isTrash);
  const managedId = useStore(flow.store, (state) => state.managed?.id);
  const canEdit = useStore(flow.store, ({ summary }) => summary?.canEdit === true);
  const isSelection = selection.onSelect !== undefined;
  const offered = items.filter((file) => isOffered(file, selection));
  const hint = isSelection ? "点击选择" : "点击预览";
  return (
    <View>
      {loading && (
        <ActivityIndicator
          accessibilityLabel="正在读取素材"
          color={mobile.primary}
          style={offered.length > 0 ? styles.reading : styles.firstReading}
        />
      )}
      {!loading && isKnown && offered.length === 0 && <Empty flow={flow} />}
      {offered.length > 0 && (
        <View style={[styles.list, disabled && styles.faded]}>
          {offered.map((file, index) => (
            <View key={file.id} style={index > 0 && styles.line}>
              <LibraryEntry
                file={file}
                hint={isTrash ? undefined : hint}
                disabled={disabled}
                canManage={!isSelection && canEdit}
                isManaged={managedId === file.id}
                onPress={() => flow.view(file, selection)}
                onManage={() => flow.manage(file)}
                onAction={(action) => flow.openEdit({ action, file })}
              />
            </View>
          ))}
        </View>
      )}
      {items.length < total && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="加载更多"
          disabled={disabled}
          style={styles.more}
          onPress={flow.loadMore}
        >
          {loading ? (
            <ActivityIndicator color={mobile.primary} />
          ) : (
            <Text style={styles.moreTitle}>加载更多</Text>
          )}
        </Pressable>
      )}
    </View>
  );
}

function Empty({ flow }: { flow: LibraryFlow }) {
  const isTrash = useStore(flow.store, (state) => state.isTrash);
  const isSearch = useStore(flow.store, (state) => state.activeSearch !== "");
  return <LibraryEmptyState kind="material" {...emptyTexts(isTrash, isSearch)} />;
}

function emptyTexts(isTrash: boolean, isSearch: boolean) {
  if (isSearch) return { title: "没有找到相关素材", description: "换个关键词再试试" };
  return isTrash
    ? { title: "回收站暂无素材", description: "移入回收站的素材会显示在这里" }
    : { title: "还没有素材哦", description: "点击右下角，添加创作素材" };
}

const styles = StyleSheet.create({
  firstReading: { marginVertical: 56 },
  reading: {
    position: "absolute",
    top: 16,
    alignSelf: "center",
    zIndex: 1,
    padding: 8,
    borderRadius: 18,
    backgroundColor: mobile.surface,
    boxShadow: "0 2px 8px rgba(41, 47, 58, 0.18)",
  },
  list: { paddingHorizontal: 14, borderRadius: mobile.cardRadius, backgroundColor: mobile.surface },
  faded: { opacity: 0.6 },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: mobile.line },
  more: { minHeight: 48, alignItems: "center", justifyContent: "center" },
  moreTitle: { color: mobile.primary, fontSize: 14 },
});
