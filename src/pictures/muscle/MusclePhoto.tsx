import { StyleSheet } from "react-native";
import { useStore } from "zustand";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { useLocked } from "@/paid/toolControls";
import { useDesignScale } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { MuscleFlow } from "./muscleFlow";

/** The photo that is worked on. A tap always chooses another one. */
export function MusclePhoto({ flow }: { flow: MuscleFlow }) {
  const source = useStore(flow.store, ({ form }) => form.source);
  const isPicked = useStore(flow.photo.store, ({ picked }) => picked !== undefined);
  const { surface, muted } = useTheme();
  const unit = useDesignScale();
  return (
    <Touch
      label={isPicked || source ? "更换增肌照片" : "添加照片"}
      disabled={useLocked(flow)}
      faded={false}
      style={[styles.area, { height: 893 * unit, backgroundColor: surface }]}
      onPress={flow.photo.choose}
    >
      <ChosenPhoto
        flow={flow}
        file={source}
        label="增肌参考照片"
        fit="contain"
        gone={<Text>原照片无法读取，点按更换</Text>}
        empty={
          <>
            <UIIcon name="upload" size={34} color={muted} />
            <Text>添加照片</Text>
          </>
        }
      />
    </Touch>
  );
}

const styles = StyleSheet.create({
  area: { alignItems: "center", justifyContent: "center", gap: 10 },
});
