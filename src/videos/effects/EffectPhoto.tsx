/*
 * Shows the photo in the flow's form, or an invitation to upload one, inside a single area that
 * can be tapped. The tap goes to the flow, whose store then brings the new photo back here.
 */
import { StyleSheet } from "react-native";
import { useStore } from "zustand";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { useLocked } from "@/paid/toolControls";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { EffectFlow } from "./effectFlow";
import { effectWords } from "./effectWords";

/** Who is to go through it. A tap always chooses another photo. */
export function EffectPhoto({ flow }: { flow: EffectFlow }) {
  // Selecting the photo alone spares a new render when another field of the form changes.
  const photo = useStore(flow.store, ({ form }) => form.photo);
  const { surface, line, link } = useTheme();
  const words = effectWords[flow.profileId];
  // While the flow is locked, the tap is off and the hint to tap for another photo goes too.
  const disabled = useLocked(flow);
  return (
    <Touch
      label="上传图片"
      disabled={disabled}
      faded={false}
      style={[styles.area, { backgroundColor: surface, borderColor: line }]}
      onPress={flow.choosePhoto}
    >
      <ChosenPhoto
        flow={flow}
        file={photo ?? undefined}
        label="已选照片"
        fit="contain"
        gone={<Text>原照片暂不可预览{!disabled && "，点按更换"}</Text>}
        empty={
          <>
            <UIIcon name="upload" size={34} color={link} />
            <Text kind="section">{words.photo}</Text>
            {words.photoNote && (
              <Text kind="note" style={styles.note}>
                {words.photoNote}
              </Text>
            )}
          </>
        }
      />
    </Touch>
  );
}

/**
 * The height is fixed, so the page below doesn't jump when a photo of another shape comes in.
 */
const styles = StyleSheet.create({
  area: {
    height: 330,
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    marginHorizontal: 12,
    borderRadius: radii.group,
    borderWidth: 1,
    overflow: "hidden",
  },
  note: { textAlign: "center" },
});
