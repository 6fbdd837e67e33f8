import { useEffect, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { HeaderButton } from "@/ui/HeaderButton";
import { Notice } from "@/ui/Notice";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import {
  PendingCard,
  type PendingFlow,
  type ShownTask,
  TaskCard,
  type TaskWords,
} from "../TaskCard";
import { type Readable, useHeld } from "../toolControls";
import { HideBar, type HideWords, type HidingFlow } from "./HideBar";
import { type ListedFlow, type ListWords, RecordList } from "./RecordList";

interface RecordsWords extends ListWords, HideWords {
  title: string;
  backLabel: string;
  manage: string;
  /** Leads from one record back to all. */
  back: string;
  /** Heads a record that has a page of its own. Without a title it opens within the list. */
  opened?: string;
  task: TaskWords;
}

interface RecordsFlow<Row> extends Omit<PendingFlow, "store">, HidingFlow {
  store: Readable<{ receipt?: { requestId: string; id?: string }; task?: Row }>;
  history: ListedFlow<Row>["history"];
  refreshHistory(): unknown;
  moreHistory(): unknown;
  queryHistory(row: Row, archive?: boolean): unknown;
}

interface TaskRecordsProps<Row> {
  flow: RecordsFlow<Row>;
  accountId: string;
  words: RecordsWords;
  visible: boolean;
  onClose(): void;
  /** What a row says of itself. */
  describe(row: Row): { title: string; note: string };
  /** What was made, also before the service has said so. */
  nameOf(task?: Row): string;
  /** The shape of a picture, as in "3:4", and of the one that is being made. */
  ratioOf(row: Row): string;
  pendingRatio: string;
}

/** What was made with a tool: opened one by one, or chosen to be hidden. */
export function TaskRecords<Row extends ShownTask>(props: TaskRecordsProps<Row>) {
  const { flow, accountId, words, visible, onClose, describe, nameOf, ratioOf } = props;
  const [openedId, setOpened] = useState<string>();
  const [chosen, choose] = useState<string[]>();
  const opened = useStore(flow.history, ({ rows }) =>
    rows.find(({ requestId }) => requestId === openedId),
  );
  const pending = useStore(flow.store, ({ task }) => task);
  const error = useStore(flow.steps.state, (state) => state.error);
  useFreshRows(flow, visible);

  function close() {
    setOpened(undefined);
    choose(undefined);
    onClose();
  }

  function press(row: Row) {
    const { requestId } = row;
    if (!chosen) {
      setOpened(requestId);
      flow.queryHistory(row);
    } else if (chosen.includes(requestId)) choose(chosen.filter((id) => id !== requestId));
    else choose([...chosen, requestId]);
  }

  const isApart = opened !== undefined && words.opened !== undefined;
  const header = isApart
    ? { title: words.opened ?? "", backLabel: words.back, onBack: () => setOpened(undefined) }
    : { title: words.title, backLabel: words.backLabel, onBack: close };

  const card = { flow, accountId, words: words.task };
  return (
    <PageOverlay
      {...header}
      visible={visible}
      corner={
        !opened && (
          <ManageToggle flow={flow} label={words.manage} chosen={chosen} onChange={choose} />
        )
      }
      foot={
        <View style={styles.foot}>
          <Notice text={error} />
          {chosen && (
            <HideBar
              flow={flow}
              words={words}
              chosen={chosen}
              onDone={() => choose(words.question ? undefined : [])}
            />
          )}
        </View>
      }
    >
      {opened ? (
        <>
          <TaskCard
            {...card}
            task={opened}
            name={nameOf(opened)}
            ratio={ratioOf(opened)}
            onQuery={() => flow.queryHistory(opened)}
            onArchive={() => flow.queryHistory(opened, true)}
          />
          {!isApart && (
            <View style={styles.margin}>
              <Button title={words.back} onPress={() => setOpened(undefined)} />
            </View>
          )}
        </>
      ) : (
        <>
          <PendingCard {...card} name={nameOf(pending)} ratio={props.pendingRatio} />
          <RecordList
            flow={flow}
            words={words}
            describe={describe}
            chosen={chosen}
            onPress={press}
          />
        </>
      )}
    </PageOverlay>
  );
}

/** Reads the list once for each opening, as soon as nothing else runs or has just gone wrong. */
function useFreshRows(
  { steps, refreshHistory }: Pick<RecordsFlow<ShownTask>, "steps" | "refreshHistory">,
  visible: boolean,
) {
  const isFree = useStore(steps.state, ({ busy, failed }) => !busy && !failed);
  const isDue = useRef(false);
  useEffect(() => {
    isDue.current = visible;
  }, [visible]);
  useEffect(() => {
    if (!visible || !isFree || !isDue.current) return;
    isDue.current = false;
    refreshHistory();
  }, [visible, isFree, refreshHistory]);
}

interface ManageToggleProps {
  flow: { steps: Steps };
  label: string;
  chosen?: string[];
  onChange(chosen?: string[]): void;
}

const ManageToggle = ({ flow, label, chosen, onChange }: ManageToggleProps) => (
  <HeaderButton
    {...useHeld(flow)}
    title={chosen ? "× 取消" : "♢ 管理"}
    label={chosen ? "取消管理" : label}
    onPress={() => onChange(chosen ? undefined : [])}
  />
);

const styles = StyleSheet.create({
  margin: { marginHorizontal: 12 },
  foot: { gap: 12, marginHorizontal: 12, marginBottom: 12 },
});
