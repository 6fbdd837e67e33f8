/*
 * Lists earlier requests from the flow's `records` store and lets one be looked at or more be
 * loaded. What appears is settled by the order of the early returns: nothing while the first rows
 * are awaited, then a button to read again, then the empty note, and the rows last.
 */
import { useStore } from "zustand";
import type { StepState } from "@/core/flow/steps";
import type { Readable } from "@/paid/toolControls";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { EmptyList } from "@/ui/EmptyList";
import { Group } from "@/ui/Group";
import { Row } from "@/ui/Row";
import type { RecordsState } from "./voiceRecords";
import type { VoiceTask } from "./voiceRequest";

interface RecordRowsProps<Task extends VoiceTask> {
  flow: {
    steps: { state: Readable<StepState> };
    records: Readable<RecordsState<Task>>;
    openRecords(): unknown;
    look(row: Task): unknown;
    moreRecords(): unknown;
  };
  /**
   * Looked up by the row's status; a status without an entry leaves the row's value undefined.
   */
  titles: Record<string, string>;
  empty: string;
  nameOf(row: Task): string;
  noteOf(row: Task): string | undefined;
}

/** The earlier requests, each with how it stood when it was last heard of. */
export function RecordRows<Task extends VoiceTask>({ flow, ...props }: RecordRowsProps<Task>) {
  const { titles, empty, nameOf, noteOf } = props;
  const { rows, isRead, hasMore } = useStore(flow.records);
  const disabled = useWaiting(flow);
  if (rows.length === 0 && disabled) return null;
  // Must stand before the empty note: zero rows mean "no records" only once a reading has
  // succeeded.
  if (!isRead) return <Button title="重新读取记录" onPress={flow.openRecords} />;
  if (rows.length === 0) return <EmptyList text={empty} width={120} height={96} />;
  return (
    <>
      <Group>
        {rows.map((row) => (
          <Row
            key={row.requestId}
            title={nameOf(row)}
            note={noteOf(row)}
            value={titles[row.status]}
            disabled={disabled}
            onPress={() => flow.look(row)}
          />
        ))}
      </Group>
      {hasMore && <Button title="加载更多记录" disabled={disabled} onPress={flow.moreRecords} />}
    </>
  );
}
