/*
 * Lists the earlier operations and decides what a press on one does. Where words.fills is set, a
 * press puts the record in the pending place, after a question if the stored one can't be read.
 * Otherwise it opens the review page, if there is one. The rows come from the flow's history, and
 * the pending operation from its store.
 */
import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { ListFoot } from "./ListFoot";
import type { OperationPageProps } from "./OperationPage";
import { QuestionSheet } from "./Question";
import type { OperationRecord } from "./recordList";

/** What the user has had done earlier. */
export function OperationRecords<Record extends OperationRecord, Status extends string>(
  props: OperationPageProps<Record, Status>,
) {
  const { flow, words, row, review, reviewOnly } = props;
  const { pending, unreadable } = useStore(flow.store);
  const rows = useStore(flow.history.store, (state) => state.rows);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Only the intent is kept: it is what the review page, the question and flow.restore take.
  const [opened, setOpened] = useState<Record["intent"]>();
  const { noun, fills, records, restoring } = words;
  const reload = flow.readList ?? flow.open;
  const close = () => setOpened(undefined);

  // With "failed" among restoring.states, a failed record can be restored, unless it is the
  // pending one or the page is only for review. A record without a state is looked up as "".
  const canRestore = ({ intent, state = "" }: Record) =>
    !reviewOnly && restoring?.states.includes(state) && intent.requestId !== pending?.requestId;

  return (
    <Section title={records.title}>
      {records.note && rows.length > 0 && <Text kind="note">{records.note}</Text>}
      {rows.length > 0 && (
        <Group>
          {rows.map((record) => (
            <View key={record.intent.requestId}>
              <Row
                {...row(record)}
                disabled={busy}
                onPress={() =>
                  fills && !unreadable ? flow.restore(record.intent) : setOpened(record.intent)
                }
              />
              {restoring && canRestore(record) && (
                <Button
                  kind="link"
                  title={unreadable ? `保留原记录并恢复此${noun}` : restoring.title}
                  disabled={busy}
                  onPress={() => flow.restore(record.intent)}
                />
              )}
            </View>
          ))}
        </Group>
      )}
      <ListFoot
        list={flow.history}
        steps={flow.steps}
        words={{
          // One that was begun just now isn't listed yet.
          empty: pending ? "" : records.empty,
          more: `加载更多${noun}记录`,
          reload: `重新读取${fills ? "原" : ""}${noun}记录`,
        }}
        onReload={reload}
      />
      {opened &&
        review?.({
          initialIntent: opened,
          reviewOnly: true,
          // The review page may have changed the operation, so the records are read again once it
          // is closed.
          onClose() {
            close();
            reload();
          },
        })}
      {opened && fills && (
        <QuestionSheet
          {...fills.replacing(opened)}
          confirm="保留原记录并核对"
          backLabel={`返回原${noun}记录`}
          steps={flow.steps}
          disabled={busy}
          onConfirm={() => {
            // The question goes away before restoring begins. This closure keeps its own opened,
            // so the intent is still there after close has cleared the state.
            close();
            flow.restore(opened);
          }}
          onCancel={close}
        />
      )}
    </Section>
  );
}
