/*
 * Shows the films of a tool as a list, or one of them in its place. The rows come from the flow's
 * history and the error from its steps, while the only state kept here is the id of the opened
 * row. That id decides the title, the way back, and what stands at the foot.
 */
import { type ComponentProps, type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { type ListedFlow, type ListedTask, RecordList } from "@/paid/records/RecordList";
import { type RecordsView, useFreshRows } from "@/paid/records/useRecords";
import { useWaiting } from "@/paid/toolControls";
import { Notice } from "@/ui/Notice";

/**
 * These props are taken from RecordList itself, so their types stay in step with it.
 */
interface FilmRecordsProps<Task extends ListedTask>
  extends Pick<
    ComponentProps<typeof RecordList<Task>>,
    "words" | "pending" | "describe" | "cover" | "moreTitle" | "corner"
  > {
  flow: ListedFlow<Task> & { refreshHistory(): unknown };
  view: RecordsView;
  /** What the page is called while a row is open. */
  titleOf(task: Task): string;
  /** Reads a list again that couldn't be read. */
  retryTitle: string;
  /** A row that was opened. */
  show(task: Task): ReactNode;
  /**
   * Told of a press on a row, in addition to the opening that happens here.
   */
  onOpen?(task: Task): unknown;
  /** Below the list. */
  tools?: ReactNode;
}

/** What was made with a tool for films: the pending work, all others, or one of them. */
export function FilmRecords<Task extends ListedTask>(props: FilmRecordsProps<Task>) {
  const { flow, view, titleOf, retryTitle, show, onOpen, corner, tools, ...list } = props;
  const { words } = list;
  // The id is kept rather than the film, so an opened row shows each change in the history. If it
  // drops out of the rows, the list comes back by itself.
  const [openedId, setOpened] = useState<string>();
  const opened = useStore(flow.history, ({ rows }) =>
    rows.find(({ requestId }) => requestId === openedId),
  );
  const error = useStore(flow.steps.state, (state) => state.error);
  const disabled = useWaiting(flow);
  useFreshRows(flow, view.isShown);
  // Offered beside an error only in the list, and not while work is pending.
  const retry = { title: retryTitle, disabled, onPress: flow.refreshHistory };
  return (
    <RecordList
      {...list}
      flow={flow}
      visible={view.isShown}
      title={opened ? titleOf(opened) : words.title}
      backLabel={opened ? words.back : words.backLabel}
      onBack={opened ? () => setOpened(undefined) : view.close}
      corner={!opened && corner}
      foot={
        <View style={styles.foot}>
          {!opened && <BusyLine flow={flow} />}
          <Notice text={error} action={view.isPending || opened ? undefined : retry} />
          {!opened && tools}
        </View>
      }
      opened={opened && show(opened)}
      onPress={(task) => {
        // The row is opened first; the result of onOpen isn't awaited and can't hold it back.
        setOpened(task.requestId);
        onOpen?.(task);
      }}
    />
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, marginHorizontal: 12, marginBottom: 12 },
});
