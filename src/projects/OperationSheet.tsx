import type { ReactNode } from "react";
import { useStore } from "zustand";
import type { StoreApi } from "zustand/vanilla";
import type { PagedList } from "@/core/flow/pagedList";
import type { Steps } from "@/core/flow/steps";
import { ProjectSheet } from "./ProjectSheet";
import { Unreadable } from "./Unreadable";

interface Shown {
  pending?: unknown;
  outcome?: unknown;
  unreadable: string;
}

interface OperationSheetProps<Row extends object> {
  flow: {
    store: Pick<StoreApi<Shown>, "getState" | "getInitialState" | "subscribe">;
    steps: Steps;
    history: PagedList<Row>;
    setAside(): Promise<boolean>;
    open(): unknown;
  };
  title: string;
  backLabel: string;
  /** Where one earlier record is looked at: puts it in the place of what can't be read. */
  keep?: { title: string; onPress(): void };
  onClose(): void;
  children: ReactNode;
}

/** The page of one operation on projects: the pending one, or what a new one is made from. */
export function OperationSheet<Row extends object>(props: OperationSheetProps<Row>) {
  const { flow, keep, children, ...sheet } = props;
  const { pending, outcome, unreadable } = useStore(flow.store);
  const isRead = useStore(flow.history.store, (state) => state.isRead);
  return (
    <ProjectSheet {...sheet} steps={flow.steps} isReading={pending ? !outcome : !isRead}>
      <Unreadable
        text={unreadable}
        history={flow.history}
        steps={flow.steps}
        onSetAside={async () => (await flow.setAside()) && flow.open()}
        keep={keep}
      />
      {children}
    </ProjectSheet>
  );
}
