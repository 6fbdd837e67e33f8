import { Pressable, StyleSheet, Text } from "react-native";
import { useStore } from "zustand";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { useLocked } from "@/paid/toolControls";
import { Picture } from "@/platform/Picture";
import { useDesignScale } from "@/ui/pageWidth";
import { orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import type { MuscleFlow } from "./muscleFlow";
import type { MusclePage } from "./musclePage";

/** The photo that is worked on. A tap chooses another one. */
export function MusclePhoto({ flow, page }: { flow: MuscleFlow; page: MusclePage }) {
  const source = useStore(flow.store, ({ form }) => form.source);
  const picked = useStore(page.store, (state) => state.picked);
  const unit = useDesignScale();
  const hasPhoto = picked !== undefined || source !== undefined;
  const label = "增肌参考照片";
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={hasPhoto ? "更换增肌照片" : "添加照片"}
      disabled={useLocked(flow)}
      style={({ pressed }) => [styles.area, { height: 893 * unit }, pressed && styles.pressed]}
      onPress={page.choosePhoto}
    >
      {picked && (
        <Picture address={picked.uri} label={label} fit="contain" style={StyleSheet.absoluteFill} />
      )}
      {!picked && source && (
        <CloudImagePreview
          showsWaiting
          accountId={flow.accountId}
          teamId={source.workspaceId}
          fileId={source.id}
          file={source}
          label={label}
        />
      )}
      {!hasPhoto && (
        <>
          <UIIcon name="upload" size={34} color={orlim.muted} />
          <Text style={styles.add}>添加照片</Text>
        </>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  area: { alignItems: "center", justifyContent: "center", gap: 10, backgroundColor: orlim.surface },
  pressed: { opacity: 0.8 },
  add: { color: orlim.secondary, fontSize: 14 },
});
