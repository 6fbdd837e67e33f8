import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { OrlimCover } from "@/ui/OrlimCover";
import { Row } from "@/ui/Row";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { type Readable, useWaiting } from "../toolControls";
import type { RecordWords } from "../toolWords";

export interface ListedFlow<Task> {
  steps: Steps;
  store: Readable<{ receipt?: { requestId: string } }>;
  history: Readable<{ rows: Task[]; ready: boolean; hasMore: boolean }>;
  refreshHistory(): unknown;
  moreHistory(): unknown;
}

export interface ListedTask {
  requestId: string;
  /** Of the finished picture, where it is one. */
  imageUrl?: string | null;
}

interface RecordListProps<Task> {
  flow: ListedFlow<Task>;
  words: RecordWords;
  describe(task: Task): { title: string; note: string };
  /** What a row shows, where that isn't its finished picture. */
  cover?(task: Task): ReactNode;
  /** The ids of the chosen rows; none while nothing is to be chosen. */
  chosen?: string[];
  onPress(task: Task): void;
}

/** The earlier tasks of a tool. The pending one has a card of its own. */
export function RecordList<Task extends ListedTask>(props: RecordListProps<Task>) {
  const { flow, words, describe, cover, chosen, onPress } = props;
  const { rows, ready, hasMore } = useStore(flow.history);
  const pendingId = useStore(flow.store, ({ receipt }) => receipt?.requestId);
  const isWaiting = useWaiting(flow);
  const shown = rows.filter(({ requestId }) => requestId !== pendingId);
  if (shown.length === 0 && !hasMore) return !pendingId && <NoRows flow={flow} isRead={ready} />;
  return (
    <View>
      {shown.map((task) => (
        <Row
          key={task.requestId}
          {...describe(task)}
          label={(chosen ? words.choice : words.row) + task.requestId}
          leading={cover?.(task) ?? <Cover address={task.imageUrl} />}
          isTicked
          selected={chosen?.includes(task.requestId)}
          onPress={() => onPress(task)}
        />
      ))}
      {hasMore && (
        <View style={styles.more}>
          <Button
            title="加载更多"
            label={words.more}
            disabled={isWaiting}
            onPress={flow.moreHistory}
          />
        </View>
      )}
    </View>
  );
}

interface NoRowsProps {
  flow: Pick<ListedFlow<unknown>, "steps" | "refreshHistory">;
  isRead: boolean;
}

function NoRows({ flow, isRead }: NoRowsProps) {
  const isBusy = useStore(flow.steps.state, ({ busy }) => busy);
  const { muted } = useTheme();
  return (
    <View style={styles.empty}>
      {isRead && <EmptyList text="暂无内容" width={76} height={76} />}
      {!isRead && isBusy && <ActivityIndicator color={muted} />}
      {!isRead && !isBusy && (
        <Button kind="link" title="重新读取记录" onPress={flow.refreshHistory} />
      )}
    </View>
  );
}

function Cover({ address }: { address?: string | null }) {
  const { raised, muted } = useTheme();
  return (
    <View style={[styles.cover, { backgroundColor: raised }]}>
      {address ? (
        <OrlimCover url={address} height={72} />
      ) : (
        <UIIcon name="spark" size={20} color={muted} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  more: { margin: 12 },
  empty: { flex: 1, minHeight: 320, justifyContent: "center" },
  cover: {
    width: 54,
    height: 72,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    overflow: "hidden",
  },
});
