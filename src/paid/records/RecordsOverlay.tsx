import { type ReactElement, type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { useWaiting } from "../toolControls";
import type { RecordWords } from "../toolWords";
import { HideBar, type HidingFlow } from "./HideBar";
import { type ListedFlow, type ListedTask, RecordList, type RowWords } from "./RecordList";
import { type RecordsView, useFreshRows } from "./useRecords";

export interface RecordsFlow<Task> extends ListedFlow<Task>, HidingFlow {
  refreshHistory(): unknown;
  queryHistory(task: Task): unknown;
}

interface RecordsOverlayProps<Task> {
  flow: RecordsFlow<Task>;
  words: RecordWords;
  view: RecordsView;
  /** What the page is called while a row is open. */
  titleOf?(task: Task): string;
  /** What a row says of itself. */
  describe(task: Task): RowWords;
  /** What a row shows, where that isn't its finished picture. */
  cover?(task: Task): ReactNode;
  /** The pending request, above the list. */
  pending: ReactElement;
  /** A row that was opened. */
  show(task: Task): ReactNode;
}

/** What was made with a tool: opened one by one, or chosen to be hidden. */
export function RecordsOverlay<Task extends ListedTask>(props: RecordsOverlayProps<Task>) {
  const { flow, words, view, titleOf, describe, cover, pending, show } = props;
  const [openedId, setOpened] = useState<string>();
  const [chosen, choose] = useState<string[]>();
  const opened = useStore(flow.history, ({ rows }) =>
    rows.find(({ requestId }) => requestId === openedId),
  );
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  useFreshRows(flow, view.isShown);
  const back = () => setOpened(undefined);

  function close() {
    back();
    choose(undefined);
    view.close();
  }

  function press(task: Task) {
    const { requestId } = task;
    if (!chosen) {
      setOpened(requestId);
      flow.queryHistory(task);
    } else if (chosen.includes(requestId)) choose(chosen.filter((id) => id !== requestId));
    else choose([...chosen, requestId]);
  }

  return (
    <RecordList
      flow={flow}
      words={words}
      visible={view.isShown}
      title={(opened && titleOf?.(opened)) ?? words.title}
      backLabel={opened ? words.back : (view.leaving?.label ?? words.backLabel)}
      onBack={opened ? back : (view.leaving?.leave ?? close)}
      corner={
        !opened &&
        words.manage !== "" && (
          <HeaderButton
            title={chosen ? "× 取消" : "♢ 管理"}
            label={chosen ? (words.stopManaging ?? "取消管理") : words.manage}
            disabled={isWaiting}
            onPress={() => choose(chosen ? undefined : [])}
          />
        )
      }
      foot={
        <View style={styles.foot}>
          <Notice text={error} />
          {words.refresh && !opened && !chosen && (
            <Button
              kind="link"
              title="刷新"
              label={words.refresh}
              disabled={isWaiting}
              onPress={flow.refreshHistory}
            />
          )}
          {chosen && (
            <HideBar flow={flow} words={words} chosen={chosen} onDone={() => choose(undefined)} />
          )}
        </View>
      }
      opened={opened && show(opened)}
      pending={pending}
      describe={describe}
      cover={cover}
      chosen={chosen}
      onPress={press}
      onRetry={words.refresh ? undefined : flow.refreshHistory}
    />
  );
}

const styles = StyleSheet.create({
  foot: { gap: 12, marginHorizontal: 12, marginBottom: 12 },
});
