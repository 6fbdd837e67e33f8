/*
 * Shows one text from the history on a page over the list, and lets the user copy it. The given
 * row decides whether the page is open, while the history flow supplies the error, the waiting
 * state and the mark of what was copied. A text without content shows its message instead, and
 * only a completed one can be copied.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { useLastKnown, useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Text } from "@/ui/Text";
import type { WritingHistory } from "./writingHistory";
import type { WritingResult } from "./writingTask";

interface WrittenTextProps {
  history: WritingHistory;
  /** Of the tool. */
  title: string;
  /** None closes the page. */
  row?: WritingResult;
  onClose(): void;
}

/** One earlier text, over the list of all. */
export function WrittenText({ history, title, row, onClose }: WrittenTextProps) {
  // Visibility follows row, the content follows this value. It can be undefined, hence the guard
  // around the column.
  const shown = useLastKnown(row);
  const error = useStore(history.steps.state, (state) => state.error);
  // Compared by request, so a copy of another text doesn't mark this one as copied.
  const isCopied = useStore(history.store, ({ copiedId }) => copiedId === shown?.requestId);
  const isWaiting = useWaiting(history);
  return (
    <PageOverlay
      visible={row !== undefined}
      title={title}
      backLabel="返回文字记录"
      onBack={onClose}
    >
      {shown && (
        <View style={styles.column}>
          <BusyLine flow={history} />
          <Text kind="small" tone="muted">
            {shown.topic}
          </Text>
          <Text kind="entry" selectable accessibilityLabel="历史文字结果" style={styles.text}>
            {shown.content || shown.message}
          </Text>
          <Notice text={error} />
          {shown.status === "completed" && (
            <Button
              title={isCopied ? "已复制全文" : "复制全文"}
              disabled={isWaiting}
              onPress={() => history.copy(shown)}
            />
          )}
        </View>
      )}
    </PageOverlay>
  );
}

const styles = StyleSheet.create({
  column: { gap: 14, paddingHorizontal: 16 },
  text: { lineHeight: 25 },
});
