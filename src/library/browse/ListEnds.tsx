import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { LibraryEmptyState } from "@/ui/LibraryEmptyState";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { LibrarySpace } from "./LibrarySpace";
import { LibraryTrail } from "./LibraryTrail";
import { isOffered } from "./libraryChoice";
import type { LibraryFlow, LibraryState, Selection } from "./libraryFlow";

interface ListEndProps {
  flow: LibraryFlow;
  selection: Selection;
  disabled: boolean;
}

/** Whether there is anything to choose from. */
const useHasItems = ({ flow, selection }: ListEndProps) =>
  useStore(flow.store, ({ rows }) => rows.some((file) => isOffered(file, selection)));

/** What scrolls away above the entries. */
export function ListTop(props: ListEndProps) {
  const { flow, disabled } = props;
  const hasItems = useHasItems(props);
  return (
    <>
      <View style={styles.top}>
        <LibrarySpace flow={flow} />
        <LibraryTrail flow={flow} disabled={disabled} />
      </View>
      {hasItems && <Edge style={styles.upper} />}
    </>
  );
}

export function ListEnd(props: ListEndProps) {
  const { flow, selection, disabled } = props;
  const hasItems = useHasItems(props);
  const hasMore = useStore(flow.store, (state) => state.hasMore);
  const loading = useStore(flow.store, (state) => state.loading);
  return (
    <>
      {hasItems && <Edge style={styles.lower} />}
      {hasMore && (
        <Button
          kind="link"
          title="加载更多"
          disabled={disabled || loading}
          isAtWork={loading}
          onPress={flow.loadMore}
        />
      )}
      {selection.voiceSample && (
        <Text kind="note" style={styles.note}>
          选择或上传10–60秒清晰人声，音频/视频源文件最多50 MB。
        </Text>
      )}
    </>
  );
}

/** Rounds the card that the entries make up. */
function Edge({ style }: { style: object }) {
  const { surface } = useTheme();
  return <View style={[styles.edge, { backgroundColor: surface }, style]} />;
}

export function ListEmpty({ flow }: ListEndProps) {
  const words = useStore(flow.store, emptyWords);
  return (
    words && <LibraryEmptyState kind="material" title={words.title} description={words.note} />
  );
}

const words = {
  search: { title: "没有找到相关素材", note: "换个关键词再试试" },
  trash: { title: "回收站暂无素材", note: "移入回收站的素材会显示在这里" },
  uploader: { title: "还没有素材哦", note: "点击右下角，添加创作素材" },
  viewer: { title: "还没有素材哦", note: "团队成员上传的素材会显示在这里" },
};

/** Nothing while it is not known whether there is anything. */
function emptyWords({ loading, error, summary, isRead, search }: LibraryState) {
  if (loading || error !== "" || !isRead) return undefined;
  if (search.words !== "") return words.search;
  if (search.isTrash) return words.trash;
  return summary?.canUpload ? words.uploader : words.viewer;
}

const styles = StyleSheet.create({
  top: { gap: 8, paddingHorizontal: 16, paddingBottom: 12 },
  edge: { height: 8, marginHorizontal: 16 },
  upper: { borderTopLeftRadius: radii.card, borderTopRightRadius: radii.card },
  // Covers the line under the last entry.
  lower: {
    marginTop: -1,
    borderBottomLeftRadius: radii.card,
    borderBottomRightRadius: radii.card,
  },
  note: { paddingHorizontal: 16, paddingTop: 12 },
});
