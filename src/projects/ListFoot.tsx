import { useStore } from "zustand";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import type { Readable } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

interface ListFootProps {
  list: {
    store: Readable<{ rows: unknown[]; isRead: boolean; hasMore: boolean }>;
    more(): Promise<unknown>;
  };
  steps: Steps;
  words: { empty: string; more: string; reload: string };
  onReload(): void;
}

/** Ends a list that is read page by page: with more of it, or with the word that there is nothing. */
export function ListFoot({ list, steps, words, onReload }: ListFootProps) {
  const { rows, isRead, hasMore } = useStore(list.store);
  const busy = useStore(steps.state, isUserBusy);
  return (
    <>
      {isRead && rows.length === 0 && words.empty !== "" && (
        <Text kind="small" tone="muted">
          {words.empty}
        </Text>
      )}
      {hasMore && (
        <Button title={words.more} disabled={busy} onPress={() => steps.run(list.more)} />
      )}
      <Button kind="link" title={words.reload} disabled={busy} onPress={onReload} />
    </>
  );
}
