import type { ReactNode } from "react";
import { useStore } from "zustand";
import type { PagedList } from "@/core/flow/pagedList";
import type { Steps } from "@/core/flow/steps";
import type { Readable } from "@/paid/toolControls";
import { OperationRecords } from "./OperationRecords";
import { OperationState } from "./OperationState";
import type { OperationWords } from "./operationWords";
import { ProjectSheet } from "./ProjectSheet";
import type { CapabilityPlace, CommandMode } from "./projectFields";
import type { OperationRecord } from "./recordList";
import { Unreadable } from "./Unreadable";

/** With what every such page is opened. */
export interface OperationPlace<Intent> extends CapabilityPlace {
  onClose(): void;
  /** Only looks at earlier operations, and may stop them. */
  reviewOnly?: boolean;
  /** The one earlier operation that is looked at. */
  initialIntent?: Intent;
}

interface OperationFlow<Row extends OperationRecord, Status extends string> {
  store: Readable<{
    pending?: Row["intent"];
    outcome?: { status: Status };
    unreadable: string;
  }>;
  steps: Steps;
  history: PagedList<Row>;
  open(): unknown;
  /** Reads the records alone, where opening does more. */
  readList?(): unknown;
  check(): unknown;
  control(mode: CommandMode): unknown;
  restore(intent: Row["intent"]): unknown;
  setAside(): Promise<boolean>;
}

export interface OperationPageProps<Row extends OperationRecord, Status extends string>
  extends OperationPlace<Row["intent"]> {
  flow: OperationFlow<Row, Status>;
  words: OperationWords<Row["intent"], Status>;
  /** Says what this is about. */
  intro?: ReactNode;
  /** What has come of the pending operation, above what can be done about it. */
  result?: ReactNode;
  /** What a new one is made from. */
  form: ReactNode;
  row(record: Row): { title: string; label: string; value?: string };
  /** The page of one earlier operation, where that doesn't take the place of the pending one. */
  review?(earlier: Omit<OperationPlace<Row["intent"]>, keyof CapabilityPlace>): ReactNode;
  /** Below the records. */
  foot?: ReactNode;
}

/** One kind of operation on projects: the pending one, what a new one is made from, and the earlier ones. */
export function OperationPage<Row extends OperationRecord, Status extends string>(
  props: OperationPageProps<Row, Status>,
) {
  const { flow, words, initialIntent, reviewOnly } = props;
  const { pending, outcome, unreadable } = useStore(flow.store);
  const isRead = useStore(flow.history.store, (state) => state.isRead);
  const { fills, title, backLabel, backToRecords } = words;
  const isFilled = fills !== undefined && pending !== undefined;
  const formTitle = (reviewOnly && fills?.reviewTitle) || title;
  return (
    <ProjectSheet
      title={isFilled ? fills.title : formTitle}
      backLabel={(initialIntent && backToRecords) ?? backLabel}
      steps={flow.steps}
      isReading={pending ? !outcome : !isRead}
      onClose={props.onClose}
    >
      <Unreadable
        text={unreadable}
        history={flow.history}
        steps={flow.steps}
        onSetAside={async () => (await flow.setAside()) && flow.open()}
        keep={
          initialIntent && !fills
            ? {
                title: `保留原记录并核对此${words.noun}`,
                onPress: () => flow.restore(initialIntent),
              }
            : undefined
        }
      />
      {!isFilled && props.intro}
      {pending && <OperationState {...props} />}
      {!isFilled && !reviewOnly && unreadable === "" && props.form}
      {!isFilled && (fills || !initialIntent) && <OperationRecords {...props} />}
      {props.foot}
    </ProjectSheet>
  );
}
