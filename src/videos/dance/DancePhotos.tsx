/*
 * Shows a row of slots for the photos that the chosen template takes, each of which opens the
 * flow's photo picker for its own index. The number of slots and the wording come from the form's
 * item, the files from `form.photos`, and all sizes from the page's width. While the flow is
 * locked the slots ignore taps but keep their full look.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ChosenPhoto } from "@/paid/ChosenPhoto";
import { useLocked } from "@/paid/toolControls";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import type { DanceFlow } from "./danceFlow";
import { itemOf } from "./danceForm";

/** Who is to dance: as many photos as the template takes. */
export function DancePhotos({ flow }: { flow: DanceFlow }) {
  const form = useStore(flow.store, (state) => state.form);
  const disabled = useLocked(flow);
  const { surface, raised, line, link } = useTheme();
  const width = usePageWidth();
  // Proportions of a page 390 wide: there a slot is 164 high in a row of 198. On a page 430 wide
  // it is about 181 high.
  const height = (width * 164) / 390;
  const { uploadNum, isStill } = itemOf(form);
  const gone = isStill ? "原图片暂不可读取" : "照片暂不可读取";
  return (
    <View style={[styles.area, { height: (width * 198) / 390 }]}>
      {flow.photos.slice(0, uploadNum).map((photo, slot) => {
        // Numbered from 1 only where there are several slots. It is the key as well, so it has to
        // differ from slot to slot.
        const label = uploadNum > 1 ? `上传图片${slot + 1}` : "上传图片";
        // At 0.32 of the width three slots take up 96% of the row, and the rest is spread evenly
        // around them.
        return (
          <View key={label} style={{ width: width * 0.32, height }}>
            {uploadNum === 1 && (
              <View style={[styles.behind, { backgroundColor: raised, borderColor: line }]} />
            )}
            <Touch
              label={label}
              disabled={disabled}
              faded={false}
              style={[styles.slot, { backgroundColor: surface, borderColor: line }]}
              onPress={() => flow.choosePhoto(slot)}
            >
              <ChosenPhoto
                flow={{ photo, accountId: flow.accountId }}
                file={form.photos[slot] ?? undefined}
                label={`照片${slot + 1}`}
                gone={
                  <Text kind="note" style={styles.gone}>
                    {gone}
                    {!disabled && "，\n点按更换"}
                  </Text>
                }
                empty={
                  <>
                    <UIIcon name="upload" size={28} color={link} />
                    <Text kind="small" tone="ink">
                      上传图片
                    </Text>
                  </>
                }
              />
            </Touch>
          </View>
        );
      })}
    </View>
  );
}

/**
 * `behind` is a tilted card that peeps out from under a single photo. It is rendered before the
 * slot, so the slot's own fill covers its middle.
 */
const styles = StyleSheet.create({
  area: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-evenly",
    paddingBottom: 10,
  },
  behind: {
    ...StyleSheet.absoluteFill,
    borderRadius: radii.card,
    borderWidth: 1,
    transform: [{ rotate: "-10deg" }],
  },
  slot: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    borderRadius: radii.card,
    borderWidth: 1,
    overflow: "hidden",
  },
  gone: { textAlign: "center" },
});
