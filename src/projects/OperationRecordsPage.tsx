/*
 * Leads from a list of capabilities to the user's records of one kind, and from there to the sheet
 * of a single record. What differs between kinds comes in as a RecordsPage. One set of steps, made
 * by the outer component, serves both levels, so a running step disables the buttons of either and
 * its failure shows in the same place. The list is loaded before the view changes.
 */
import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import type { PagedList } from "@/core/flow/pagedList";
import { createSteps, isUserBusy } from "@/core/flow/steps";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import {
  capabilityNames,
  type ProjectCapability,
  projectCapabilities,
} from "./projectCapabilities";
import type { CapabilityPlace } from "./projectFields";
import type { OperationRecord } from "./recordList";
import { StepError } from "./StepError";

export interface RecordsPlace {
  accountId: string;
  teamId?: number;
}

interface CapabilityRowsProps {
  /** What a row is called, around the name of its capability. */
  label: [string, string];
  disabled?: boolean;
  onOpen(capabilityId: ProjectCapability): void;
}

/**
 * Draws a row for each capability. The label is put around its name: ["查看", "记录"] gives "查看", the
 * name, then "记录".
 */
export const CapabilityRows = ({ label: [before, after], ...rows }: CapabilityRowsProps) => (
  <Group>
    {projectCapabilities.map((id) => (
      <Row
        key={id}
        title={capabilityNames[id]}
        label={`${before}${capabilityNames[id]}${after}`}
        disabled={rows.disabled}
        onPress={() => rows.onOpen(id)}
      />
    ))}
  </Group>
);

/**
 * Accepts whole numbers from 1 upwards: 1 passes, while undefined, 0 and 1.5 don't. Number() is
 * there for the compiler, since isSafeInteger doesn't narrow the type.
 */
export const isTeam = (teamId: number | undefined): teamId is number =>
  Number.isSafeInteger(teamId) && Number(teamId) >= 1;

/**
 * The type of state is taken from the record, so a kind that leaves one of its states without a
 * name doesn't compile.
 */
export interface RecordsPage<Record extends OperationRecord & { state: string }> {
  /** What the records are of, in words. */
  kind: string;
  note: string;
  /**
   * Shown instead of the whole page when there is no usable team.
   */
  withoutTeam: string;
  /** What the states of records are called. */
  states: { [state in Record["state"]]: string };
  list(place: CapabilityPlace): PagedList<Record>;
  titleOf(record: Record): string;
  labelOf(record: Record): string;
  sheet(place: CapabilityPlace, record: Record, onClose: () => void): ReactNode;
}

/** The user's own operations of one kind, by what the projects are for. */
export function OperationRecordsPage<Record extends OperationRecord & { state: string }>({
  accountId,
  teamId,
  page,
}: RecordsPlace & { page: RecordsPage<Record> }) {
  // Made in the initializer, so that renders share the same steps; new ones each time would lose
  // the busy state and the error.
  const [steps] = useState(() => createSteps(`原${page.kind}记录待核对`));
  // Place and list are set together, so the records shown always belong to the capability named
  // above them.
  const [chosen, setChosen] = useState<{ place: CapabilityPlace; list: PagedList<Record> }>();
  const busy = useStore(steps.state, isUserBusy);
  // Comes after the hooks, which React needs to run in the same order on every render, with or
  // without a team.
  if (!isTeam(teamId)) return <Notice text={page.withoutTeam} />;

  // The team is passed in because the check of teamId above doesn't narrow its type inside a
  // function declaration.
  async function choose(capabilityId: ProjectCapability, team: number) {
    const place = { accountId, teamId: team, capabilityId };
    const list = page.list(place);
    // If loading fails, chosen stays unset: the user remains at the capabilities, with the error
    // above them, and can try again.
    if (await steps.run(list.load)) setChosen({ place, list });
  }

  return (
    <View style={{ gap: 16 }}>
      <Text kind="small">{page.note}</Text>
      <StepError steps={steps} />
      {chosen ? (
        <Records {...chosen} page={page} steps={steps} onBack={() => setChosen(undefined)} />
      ) : (
        <CapabilityRows
          label={["查看", `${page.kind}记录`]}
          disabled={busy}
          onOpen={(capabilityId) => choose(capabilityId, teamId)}
        />
      )}
      {busy && <BusySign />}
    </View>
  );
}

interface RecordsProps<Record extends OperationRecord & { state: string }> {
  place: CapabilityPlace;
  list: PagedList<Record>;
  page: RecordsPage<Record>;
  steps: ReturnType<typeof createSteps>;
  onBack(): void;
}

/**
 * Shows the rows of a list that choose has already loaded, so an empty one can be taken to mean
 * that there are no records.
 */
function Records<Record extends OperationRecord & { state: string }>(props: RecordsProps<Record>) {
  const { place, list, page, steps, onBack } = props;
  const { rows, hasMore } = useStore(list.store);
  const busy = useStore(steps.state, isUserBusy);
  // Holds the record as it was when pressed; reading the list again doesn't change what the open
  // sheet was given.
  const [opened, setOpened] = useState<Record>();
  const nameOf = (state: Record["state"]) => page.states[state];
  return (
    <>
      <Button title="返回入口列表" disabled={busy} onPress={onBack} />
      <Text kind="section">{capabilityNames[place.capabilityId]}</Text>
      {rows.length > 0 && (
        <Group>
          {rows.map((record) => (
            <Row
              key={record.intent.requestId}
              title={page.titleOf(record)}
              label={page.labelOf(record)}
              note={nameOf(record.state)}
              disabled={busy}
              onPress={() => setOpened(record)}
            />
          ))}
        </Group>
      )}
      {rows.length === 0 && (
        <Text kind="small" tone="muted">
          暂无本人在此入口的{page.kind}记录。
        </Text>
      )}
      {hasMore && (
        <Button
          title={`加载更多${page.kind}记录`}
          disabled={busy}
          onPress={() => steps.run(list.more)}
        />
      )}
      <Button
        kind="link"
        title={`重新读取原${page.kind}记录`}
        disabled={busy}
        onPress={() => steps.run(list.load)}
      />
      {opened &&
        page.sheet(place, opened, () => {
          // Closes the sheet first, then renews the list, because the record may have changed
          // while it was open.
          setOpened(undefined);
          steps.run(list.renew);
        })}
    </>
  );
}
