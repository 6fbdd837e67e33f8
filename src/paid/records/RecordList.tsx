import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { OrlimCover } from "@/ui/OrlimCover";
import { orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import { type Readable, useHeld, useWaiting } from "../toolControls";

export interface ListWords {
  /** Stands before the request's id in the label of a row. */
  row: string;
  /** The same while rows are chosen. */
  choice: string;
  more: string;
}

export interface ListedFlow<Row> {
  steps: Steps;
  store: Readable<{ receipt?: { requestId: string } }>;
  history: Readable<{ rows: Row[]; ready: boolean; hasMore: boolean }>;
  moreHistory(): unknown;
}

interface RecordRow {
  requestId: string;
  /** Of the finished picture. */
  imageUrl: string | null;
}

interface RecordListProps<Row> {
  flow: ListedFlow<Row>;
  words: ListWords;
  describe(row: Row): { title: string; note: string };
  /** The ids of the chosen rows; none while nothing is to be chosen. */
  chosen?: string[];
  onPress(row: Row): void;
}

/** The earlier tasks of a tool. The pending one has a card of its own. */
export function RecordList<Row extends RecordRow>(props: RecordListProps<Row>) {
  const { flow, words, describe, chosen, onPress } = props;
  const { rows, ready, hasMore } = useStore(flow.history);
  const pendingId = useStore(flow.store, ({ receipt }) => receipt?.requestId);
  const isWaiting = useWaiting(flow);
  const held = useHeld(flow);
  const shown = rows.filter(({ requestId }) => requestId !== pendingId);
  if (shown.length === 0 && !hasMore)
    return !pendingId && <NoRows isRead={ready} isWaiting={isWaiting} />;
  return (
    <View style={styles.list}>
      {shown.map((row) => (
        <RecordLine
          key={row.requestId}
          row={row}
          label={(chosen ? words.choice : words.row) + row.requestId}
          isChosen={chosen?.includes(row.requestId)}
          {...describe(row)}
          onPress={() => onPress(row)}
        />
      ))}
      {hasMore && (
        <View style={styles.more}>
          <Button {...held} title="加载更多" label={words.more} onPress={flow.moreHistory} />
        </View>
      )}
    </View>
  );
}

const NoRows = ({ isRead, isWaiting }: { isRead: boolean; isWaiting: boolean }) => (
  <View style={styles.empty}>
    {isRead && <EmptyList text="暂无内容" width={76} height={76} />}
    {!isRead && isWaiting && <ActivityIndicator color={orlim.muted} />}
  </View>
);

interface RecordLineProps {
  row: RecordRow;
  label: string;
  title: string;
  note: string;
  /** Undefined while nothing is to be chosen. */
  isChosen?: boolean;
  onPress(): void;
}

const RecordLine = ({ row, label, title, note, isChosen, onPress }: RecordLineProps) => (
  <Pressable
    accessibilityRole={isChosen === undefined ? "button" : "checkbox"}
    accessibilityLabel={label}
    aria-checked={isChosen}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={onPress}
  >
    <View style={styles.cover}>
      {row.imageUrl ? (
        <OrlimCover url={row.imageUrl} height={72} />
      ) : (
        <UIIcon name="spark" size={20} color={orlim.muted} />
      )}
    </View>
    <View style={styles.texts}>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      <Text style={styles.note}>{note}</Text>
    </View>
    {isChosen === undefined ? (
      <UIIcon name="arrow" size={16} color={orlim.muted} />
    ) : (
      <View style={[styles.box, isChosen && styles.ticked]}>
        {isChosen && <UIIcon name="check" size={14} color={orlim.onPrimary} />}
      </View>
    )}
  </Pressable>
);

const styles = StyleSheet.create({
  list: { marginHorizontal: 12 },
  more: { marginTop: 12 },
  empty: { flex: 1, minHeight: 320, justifyContent: "center" },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingVertical: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: orlim.edge,
  },
  pressed: { opacity: 0.7 },
  cover: {
    width: 54,
    height: 72,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    backgroundColor: orlim.raised,
  },
  texts: { flex: 1, gap: 6 },
  title: { color: orlim.ink, fontSize: 15 },
  note: { color: orlim.muted, fontSize: 12 },
  box: {
    width: 22,
    height: 22,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 11,
    borderWidth: 1,
    borderColor: orlim.muted,
  },
  ticked: { borderColor: orlim.primary, backgroundColor: orlim.primary },
});
