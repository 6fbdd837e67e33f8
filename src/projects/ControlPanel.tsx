/*
 * Shows the changes of one kind that a flow keeps, and lets the user act on them. The flow's store
 * says which change is pending, which one is shown in a sheet and whether the stored one can't be
 * read; the panel itself only remembers whether the history is open. The history takes the place
 * of the form given as children, while the notices above it and the result sheet stay. Buttons are
 * disabled while the flow's steps are busy with something the user began.
 */
import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Text } from "@/ui/Text";
import { ControlResult } from "./ControlResult";
import type { ControlPages, ProjectChange } from "./controlPages";
import { ListFoot } from "./ListFoot";
import type { ControlOutcome, ProjectControl } from "./projectControl";
import { StepError } from "./StepError";
import { Unreadable } from "./Unreadable";

/**
 * Done is a Result that also carries its intent. That lets a row of the history be named, shown
 * again and restored, and still be passed to pages.outcome like any other result.
 */
interface ControlPanelProps<
  Intent extends ProjectChange,
  Result extends ControlOutcome,
  Done extends Result & { intent: Intent },
> {
  flow: Omit<ProjectControl<Intent, Result, Done>, "open">;
  pages: ControlPages<Intent, Result>;
  /** Reads the lists again, after something was done. */
  onDone(): unknown;
  /** What can be changed. */
  children: ReactNode;
}

/** Changes that the service makes by itself: the pending one, what else there is to change, and the earlier ones. */
export function ControlPanel<
  Intent extends ProjectChange,
  Result extends ControlOutcome,
  Done extends Result & { intent: Intent },
>(props: ControlPanelProps<Intent, Result, Done>) {
  const { flow, pages, onDone, children } = props;
  // about gives several lines on a change, of which the notice takes the first: project "Shop"
  // with the lines "A" and "B" reads "Shop · A".
  const { words, about } = pages;
  // The sheet with the result is there for as long as shown is set; what shown holds is spread
  // into its props.
  const { pending, unreadable, shown } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [isHistory, setHistory] = useState(false);
  // What run gives decides whether the history opens, so the form stays in place until the records
  // were loaded.
  const openHistory = async () => setHistory(await flow.steps.run(flow.history.load));

  // Goes on only if the flow agrees to leave. onDone is awaited before the history is read, so the
  // two readings don't overlap, and the history is read only where it is open.
  async function leave() {
    if (!(await flow.leave())) return;
    await onDone();
    if (isHistory) await flow.steps.run(flow.history.load);
  }

  return (
    <View style={{ gap: 16 }}>
      {unreadable !== "" && (
        <Unreadable
          text={unreadable}
          history={flow.history}
          steps={flow.steps}
          onSetAside={flow.setAside}
        />
      )}
      {pending && (
        <Notice
          kind="info"
          text={words.pending}
          note={[pending.projectName, ...about(pending).slice(0, 1)].join(" · ")}
          action={{ title: words.check, disabled: busy, onPress: flow.showPending }}
        />
      )}
      {(pending || unreadable !== "") && (
        <Button kind="link" title={words.reloadStored} disabled={busy} onPress={flow.readStored} />
      )}
      <StepError steps={flow.steps} />
      {isHistory ? (
        <History {...props} onBack={() => setHistory(false)} />
      ) : (
        <>
          {children}
          <Button kind="link" title={words.history} disabled={busy} onPress={openHistory} />
        </>
      )}
      {shown && <ControlResult flow={flow} pages={pages} {...shown} onLeave={leave} />}
    </View>
  );
}

/**
 * Lists the earlier changes in place of the form. Showing one leaves the pending change alone,
 * while restoring hands its intent back to the flow.
 */
function History<
  Intent extends ProjectChange,
  Result extends ControlOutcome,
  Done extends Result & { intent: Intent },
>({ flow, pages, onBack }: ControlPanelProps<Intent, Result, Done> & { onBack(): void }) {
  const { words, about, outcome } = pages;
  const rows = useStore(flow.history.store, (state) => state.rows);
  const { pending, unreadable } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  return (
    <>
      <Button title={words.leaveHistory} disabled={busy} onPress={onBack} />
      <Text kind="section">{words.history}</Text>
      {words.historyNote && <Text kind="note">{words.historyNote}</Text>}
      {rows.map((record) => {
        // The pending change may be among these rows too. It is told apart by its requestId and
        // gets no button to restore it, as it already holds that place.
        const { requestId, intent } = record;
        return (
          <Group key={requestId} style={{ gap: 8, padding: 16 }}>
            <Text kind="entry">{intent.projectName}</Text>
            <Text kind="note">{about(intent)[0]}</Text>
            <Text kind="small">{outcome(record)?.title}</Text>
            <Button
              title="查看结果"
              label={`${words.view} ${intent.projectName}`}
              disabled={busy}
              onPress={() => flow.show(intent)}
            />
            {requestId !== pending?.requestId && (
              <Button
                kind="link"
                title={unreadable ? words.keepAndRestore : words.restore}
                disabled={busy}
                onPress={() => flow.restore(intent)}
              />
            )}
          </Group>
        );
      })}
      <ListFoot
        list={flow.history}
        steps={flow.steps}
        words={words}
        onReload={() => flow.steps.run(flow.history.load)}
      />
    </>
  );
}
