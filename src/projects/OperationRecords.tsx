import { View } from "react-native";
import { useStore } from "zustand";
import type { PagedList } from "@/core/flow/pagedList";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { ListFoot } from "./ListFoot";
import type { OperationRecord } from "./recordList";

interface OperationRecordsProps<Record extends OperationRecord> {
  title: string;
  note?: string;
  list: PagedList<Record>;
  /** The one that is shown above them. */
  current?: { requestId: string };
  steps: Steps;
  words: { empty: string; more: string; reload: string };
  row(record: Record): { title: string; label: string; value?: string };
  onOpen(record: Record): void;
  /** Takes a record up again that isn't over. Nothing for those that can't be. */
  restore?(record: Record): { title: string; onPress(): void } | undefined;
  onReload(): void;
}

/** What the user has had done earlier. */
export function OperationRecords<Record extends OperationRecord>(
  props: OperationRecordsProps<Record>,
) {
  const { list, current, steps, words, row, onOpen, restore, onReload } = props;
  const { rows: all, isRead } = useStore(list.store);
  const rows = all.filter(({ intent }) => intent.requestId !== current?.requestId);
  const busy = useStore(steps.state, isUserBusy);
  if (current && isRead && rows.length === 0) return null;
  return (
    <Section title={props.title}>
      {props.note && rows.length > 0 && <Text kind="note">{props.note}</Text>}
      {rows.length > 0 && (
        <Group>
          {rows.map((record) => {
            const again = restore?.(record);
            return (
              <View key={record.intent.requestId}>
                <Row {...row(record)} disabled={busy} onPress={() => onOpen(record)} />
                {again && <Button kind="link" disabled={busy} {...again} />}
              </View>
            );
          })}
        </Group>
      )}
      <ListFoot list={list} steps={steps} words={words} onReload={onReload} />
    </Section>
  );
}
