import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { useLastKnown, useLocked } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Button } from "@/ui/Button";
import { Gradient } from "@/ui/Gradient";
import { OrlimCover } from "@/ui/OrlimCover";
import { Popup } from "@/ui/overlays/Popup";
import { usePageWidth } from "@/ui/pageWidth";
import { PosterError } from "./PosterError";
import type { PosterFlow } from "./posterFlow";
import type { PosterPage } from "./posterPage";
import { useIsUncovered } from "./useIsUncovered";

/** One example from near, and the way to a poster like it. */
export function ExamplePreview({ flow, page }: { flow: PosterFlow; page: PosterPage }) {
  const chosen = useStore(page.store, (state) => state.example);
  const example = useLastKnown(chosen);
  const isUncovered = useIsUncovered(flow);
  const isLocked = useLocked(flow);
  const windowHeight = useWindowSize().height;
  const width = usePageWidth() * 0.76;
  const height = Math.min(windowHeight * 0.67, (width * 4) / 3);
  const close = () => page.showExample();
  return (
    <Popup
      place="middle"
      visible={chosen !== undefined && isUncovered}
      closeLabel="关闭海报案例"
      onClose={close}
    >
      <View style={[styles.card, { width, height }]}>
        <OrlimCover url={example?.imageUrl} height={height} />
        <View style={styles.foot}>
          <View style={styles.fade}>
            <Gradient from={`${shade}00`} to={`${shade}d0`} direction="down" />
          </View>
          <View style={styles.words}>
            <Text numberOfLines={2} style={styles.prompt}>
              {example?.prompt}
            </Text>
            <PosterError flow={flow} page={page} />
            <BusyLine flow={flow} />
            <Button
              kind="main"
              title="创作同款"
              disabled={isLocked}
              onPress={() => page.generate(example)}
            />
          </View>
        </View>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="关闭案例预览"
          style={styles.close}
          onPress={close}
        >
          <Text style={styles.cross}>×</Text>
        </Pressable>
      </View>
    </Popup>
  );
}

/** Carries the words, whatever the picture shows. */
const shade = "#0b0c0d";

const styles = StyleSheet.create({
  card: { borderRadius: 18, overflow: "hidden" },
  foot: { position: "absolute", bottom: 0, width: "100%" },
  fade: { height: 56 },
  words: { gap: 8, paddingHorizontal: 14, paddingBottom: 14, backgroundColor: `${shade}d0` },
  prompt: { color: "#ffffffe0", fontSize: 12, lineHeight: 18 },
  close: {
    position: "absolute",
    top: 6,
    right: 6,
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
  },
  cross: {
    width: 28,
    height: 28,
    borderRadius: 14,
    overflow: "hidden",
    color: "#ffffff",
    fontSize: 19,
    lineHeight: 27,
    textAlign: "center",
    backgroundColor: "#00000080",
  },
});
