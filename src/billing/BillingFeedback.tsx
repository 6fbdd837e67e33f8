/*
 * Shows the error of the last step, the notice, and the ways on when the page's data could not be
 * read. It takes no space when there is nothing to tell.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button, ButtonRow } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import type { BillingFlow } from "./billingFlow";

/** How the last step went. It stays while the page scrolls. */
export function BillingFeedback({ flow }: { flow: BillingFlow }) {
  const { busy, error } = useStore(flow.steps.state);
  const { notice, isReady, isUnreadable, context } = useStore(flow.store);
  // A running step doesn't count as incomplete, so the button to read again stays away while
  // something is still being read.
  const isIncomplete = !busy && (!isReady || !context);
  const isEmpty = !error && !notice && !isIncomplete;
  // Without this the column's bottom padding would leave an empty strip.
  if (isEmpty) return null;
  return (
    <View style={styles.column}>
      <Notice text={error} />
      <Notice kind="info" text={notice} />
      {isIncomplete && (
        <ButtonRow>
          <Button title="重新读取" onPress={flow.readAgain} />
          {isUnreadable && <Button title="另存回执并继续" onPress={flow.setAside} />}
        </ButtonRow>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10, paddingHorizontal: 12, paddingBottom: 10 },
});
