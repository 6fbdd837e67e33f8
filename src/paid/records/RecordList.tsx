import type { ComponentProps, ReactElement, ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { OrlimCover } from "@/ui/OrlimCover";
import { ListOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { type Readable, useWaiting } from "../toolControls";
import type { RecordWords } from "../toolWords";

export interface ListedFlow<Task> {
  steps: Steps;
  store: Readable<{ receipt?: { requestId: string } }>;
  history: Readable<{ rows: Task[]; isRead: boolean; hasMore: boolean }>;
  moreHistory(): unknown;
}

export interface ListedTask {
  requestId: string;
  /** Of the finished picture, where it is one. */
  imageUrl?: string | null;
}

/** What a row says of itself, and how many lines of the note at most. */
export interface RowWords {
  title: string;
  note: string;
  noteLines?: number;
}

type Frame = Pick<
  ComponentProps<typeof ListOverlay>,
  "visible" | "title" | "backLabel" | "onBack" | "corner" | "foot" | "opened"
>;

interface RecordListProps<Task> extends Frame {
  flow: ListedFlow<Task>;
  words: RecordWords;
  /** The pending request, above the list. */
  pending: ReactElement;
  describe(task: Task): RowWords;
  /** What a row shows, where that isn't its finished picture. */
  cover?(task: Task): ReactNode;
  /** Of the button that reads the next page. */
  moreTitle?: string;
  /** The ids of the chosen rows; none while nothing is to be chosen. */
  chosen?: string[];
  onPress(task: Task): void;
  /** Reads the list again, where nothing else on the page does. */
  onRetry?(): void;
}

/** The page with the earlier tasks of a tool. The pending one has a card of its own. */
export function RecordList<Task extends ListedTask>(props: RecordListProps<Task>) {
  const { flow, words, pending, describe, cover, moreTitle = "加载更多", ...rest } = props;
  const { chosen, onPress, onRetry, ...frame } = rest;
  const { rows, isRead, hasMore } = useStore(flow.history);
  const pendingId = useStore(flow.store, ({ receipt }) => receipt?.requestId);
  return (
    <ListOverlay
      {...frame}
      top={pendingId ? <View style={styles.pending}>{pending}</View> : undefined}
      entries={rows.filter(({ requestId }) => requestId !== pendingId)}
      keyOf={({ requestId }) => requestId}
      show={(task) => (
        <Row
          {...describe(task)}
          label={(chosen ? words.choice : words.row) + task.requestId}
          leading={cover?.(task) ?? <Cover address={task.imageUrl} />}
          isTicked
          selected={chosen?.includes(task.requestId)}
          onPress={() => onPress(task)}
        />
      )}
      empty={
        pendingId || hasMore ? undefined : <NoRows flow={flow} isRead={isRead} onRetry={onRetry} />
      }
      end={hasMore ? <MoreRows flow={flow} title={moreTitle} label={words.more} /> : undefined}
    />
  );
}

interface NoRowsProps {
  flow: Pick<ListedFlow<unknown>, "steps">;
  isRead: boolean;
  text?: string;
  /** Reads the list again, where nothing else on the page does. */
  onRetry?(): void;
}

/** Stands in the place of a list that is empty, or not known yet. */
export function NoRows({ flow, isRead, text = "暂无内容", onRetry }: NoRowsProps) {
  const isBusy = useStore(flow.steps.state, ({ busy }) => busy);
  const { muted } = useTheme();
  return (
    <View style={styles.empty}>
      {isRead || !isBusy ? (
        <EmptyList text={isRead ? text : "记录尚未读取成功"} width={76} height={76} />
      ) : (
        <ActivityIndicator color={muted} />
      )}
      {!isRead && !isBusy && onRetry && (
        <Button kind="link" title="重新读取记录" onPress={onRetry} />
      )}
    </View>
  );
}

interface MoreRowsProps {
  flow: Pick<ListedFlow<unknown>, "steps" | "moreHistory">;
  title: string;
  label?: string;
}

/** Reads the next page of a list. */
export const MoreRows = ({ flow, ...words }: MoreRowsProps) => (
  <View style={styles.more}>
    <Button {...words} disabled={useWaiting(flow)} onPress={flow.moreHistory} />
  </View>
);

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
  pending: { gap: 20, paddingTop: 4, paddingBottom: 20 },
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
