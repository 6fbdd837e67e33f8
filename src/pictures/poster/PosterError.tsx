/*
 * Shows an error text and, where it helps, a link to the list of models. The link depends on the
 * flow's own error, on the stage the order has reached and on there being models to choose from.
 */
import { Keyboard, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import type { PosterFlow } from "./posterFlow";
import type { PosterPage } from "./posterPage";

interface PosterErrorProps {
  flow: PosterFlow;
  page: PosterPage;
  /** At both sides, where the place has none. */
  margin?: number;
}

/** What went wrong last. Another model may help where the poster itself was refused. */
export function PosterError({ flow, page, margin = 0 }: PosterErrorProps) {
  const ownError = useStore(page.store, ({ error }) => error);
  const error = useStore(flow.steps.state, (state) => state.error);
  // Another model is a way out only while the form can still change: once it is loaded, and before
  // a quote or a receipt has fixed what is ordered.
  const isEditing = useStore(
    flow.store,
    ({ ready, receipt, quote }) => ready && !receipt && !quote,
  );
  const hasModels = useStore(flow.models, ({ list }) => list.length > 0);
  const isWaiting = useWaiting(flow);
  if (ownError === "" && error === "") return null;
  return (
    <View style={[styles.column, { marginHorizontal: margin }]}>
      <Notice text={ownError || error} />
      {error !== "" && isEditing && hasModels && (
        <Button
          kind="link"
          title="选择其他海报模型"
          disabled={isWaiting}
          onPress={() => {
            // The keyboard goes first, so that it doesn't stay up over the list of models.
            Keyboard.dismiss();
            flow.showModels();
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 2 } });
