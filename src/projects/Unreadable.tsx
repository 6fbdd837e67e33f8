import { useStore } from "zustand";
import type { PagedList } from "@/core/flow/pagedList";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import { Notice } from "@/ui/Notice";

interface UnreadableProps<Row extends object> {
  /** What is wrong with the stored operation; empty while nothing is. */
  text: string;
  /** What the service has on record. One of them can take its place; without any the user begins anew. */
  history: PagedList<Row>;
  steps: Steps;
  onSetAside(): void;
  /** Puts the record that is looked at in its place. */
  keep?: { title: string; onPress(): void };
}

export function Unreadable<Row extends object>(props: UnreadableProps<Row>) {
  const { text, history, steps, onSetAside, keep } = props;
  const hasNone = useStore(history.store, ({ isRead, rows }) => isRead && rows.length === 0);
  const busy = useStore(steps.state, isUserBusy);
  const anew = hasNone ? { title: "另存原记录并重新开始", onPress: onSetAside } : undefined;
  const action = keep ?? anew;
  return <Notice text={text} action={action && { ...action, disabled: busy }} />;
}
