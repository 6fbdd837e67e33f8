import { View } from "react-native";
import { useStore } from "zustand";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import type { MuscleFlow } from "./muscleFlow";
import type { MusclePage } from "./musclePage";

/** What went wrong last, and the way on from a model that was withdrawn. */
export function MuscleError({ flow, page }: { flow: MuscleFlow; page: MusclePage }) {
  const ownError = useStore(page.store, ({ error }) => error);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isEditing = useStore(
    flow.store,
    ({ ready, quote, receipt }) => ready && !quote && !receipt,
  );
  const modelId = useStore(flow.store, ({ form }) => form.modelId);
  const isWithdrawn = useStore(
    flow.models,
    ({ list }) => list.length > 0 && list.every(({ id }) => id !== modelId),
  );
  const isWaiting = useWaiting(flow);
  return (
    <View>
      <Notice text={ownError || error} />
      {isEditing && isWithdrawn && (
        <Button
          kind="link"
          title="选择其他增肌模型"
          disabled={isWaiting}
          onPress={flow.showModels}
        />
      )}
    </View>
  );
}
