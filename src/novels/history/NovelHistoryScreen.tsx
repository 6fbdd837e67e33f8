/*
 * Lists the stories of a member in a team, opens the film of a finished one and lets rows be
 * chosen and deleted. One flow holds all of the state; the screen and its parts read its store and
 * call its methods. Whether selected is set decides the mode: it turns the corner button into
 * cancel, makes a tap choose a row instead of opening its film, and brings up the delete button.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { MediaPreview } from "@/library/MediaPreview";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { ListPage } from "@/ui/Page";
import { Row } from "@/ui/Row";
import { useTheme } from "@/ui/theme";
import { useFlow } from "@/ui/useFlow";
import { createNovelHistory, type NovelHistoryFlow } from "./historyFlow";
import { type NovelHistoryItem, novelHistoryStatusText } from "./novelHistory";

interface NovelHistoryScreenProps {
  accountId: string;
  teamId: number;
  onBack(): void;
}

/** The stories that films were made of, or still can be. */
export function NovelHistoryScreen({ accountId, teamId, onBack }: NovelHistoryScreenProps) {
  const flow = useFlow(() => createNovelHistory({ accountId, teamId }));
  const { rows, selected, isActing, isLoading, error, film } = useStore(flow.store);
  // An empty list has three meanings. While reading it shows the spinner, after a good read the
  // words for no stories, and after an error neither, as it isn't known then whether there are
  // any; Foot tells of the error.
  return (
    <>
      <ListPage
        title="生成记录"
        backLabel="返回故事创作"
        onBack={onBack}
        corner={
          <HeaderButton
            title={selected ? "× 取消" : "管理"}
            label={selected ? "取消记录管理" : "管理生成记录"}
            disabled={isActing}
            onPress={flow.manage}
          />
        }
        foot={<Foot flow={flow} />}
        entries={rows}
        keyOf={({ workflowId }) => workflowId}
        show={(item) => <Story flow={flow} item={item} />}
        empty={isLoading ? <Reading /> : error === "" ? <NoStories /> : undefined}
        end={<More flow={flow} />}
      />
      <PageOverlay
        visible={film !== undefined}
        title="成片预览"
        backLabel="关闭预览"
        onBack={flow.closeFilm}
      >
        {film && (
          <View style={styles.film}>
            <MediaPreview accountId={accountId} {...film} height={320} />
          </View>
        )}
      </PageOverlay>
    </>
  );
}

const NoStories = () => (
  <View style={styles.empty}>
    <EmptyList text="暂无内容" width={76} height={76} />
  </View>
);

function Reading() {
  const { link } = useTheme();
  return (
    <View style={styles.reading}>
      <ActivityIndicator color={link} />
    </View>
  );
}

function Story({ flow, item }: { flow: NovelHistoryFlow; item: NovelHistoryItem }) {
  const { workflowId, title, textPreview, status, updatedAt } = item;
  const selected = useStore(flow.store, (state) => state.selected);
  const isActing = useStore(flow.store, (state) => state.isActing);
  const state = novelHistoryStatusText(item);
  const date = new Date(updatedAt).toLocaleDateString("zh-CN");
  // While choosing, a row of whatever status can be pressed. Otherwise it takes a completed one,
  // since openFilm does nothing for the rest.
  const canPress = selected !== undefined || status === "completed";
  // Line breaks and runs of spaces become one space, so "Rain.\n\nShe ran" reads "Rain. She ran"
  // in the row. Without a preview the title takes its place.
  const opening = textPreview.replace(/\s+/g, " ");
  // An empty array counts as true, so the first tap after the list is put in choosing mode already
  // selects. A test of its length would open the film instead.
  const press = () => (selected ? flow.select(workflowId) : flow.openFilm(item));
  return (
    <Row
      icon={status === "completed" ? "play" : "film"}
      title={opening || title}
      label={`${title} ${state}`}
      note={`${title} · ${state} · ${date}`}
      isTicked
      selected={selected?.includes(workflowId)}
      disabled={isActing}
      onPress={canPress ? press : undefined}
    />
  );
}

/**
 * The flow's read doesn't look at isActing, so it is this button's disabled state that keeps
 * another page from being asked for while rows are being hidden or a film is opened.
 */
function More({ flow }: { flow: NovelHistoryFlow }) {
  const { hasMore, isLoading, isActing } = useStore(flow.store);
  if (!hasMore) return null;
  return (
    <View style={styles.more}>
      <Button
        title={isLoading ? "读取中…" : "加载更多"}
        label="加载更多生成记录"
        disabled={isLoading || isActing}
        onPress={flow.more}
      />
    </View>
  );
}

/**
 * Reading again is not offered while rows are being chosen, as it could replace the list under the
 * choice. After an unconfirmed deletion the way on is the delete button, which repeats the
 * request. That button is there with nothing chosen too; pressing it then ends in an error and
 * sends nothing.
 */
function Foot({ flow }: { flow: NovelHistoryFlow }) {
  const { error, selected, isActing } = useStore(flow.store);
  return (
    <View style={styles.foot}>
      <Notice
        text={error}
        action={selected ? undefined : { title: "重新读取", onPress: flow.load }}
      />
      {selected && (
        <Button
          kind="grave"
          icon="trash"
          title={isActing ? "删除中…" : "删除"}
          label="删除所选生成记录"
          disabled={isActing}
          onPress={flow.hide}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  film: { padding: 16 },
  reading: { minHeight: 320, justifyContent: "center" },
  empty: { height: 420 },
  more: { margin: 12 },
  foot: { gap: 8, marginHorizontal: 12, marginBottom: 12 },
});
