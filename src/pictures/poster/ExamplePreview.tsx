import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLastKnown, useLocked } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Button } from "@/ui/Button";
import { Gradient } from "@/ui/Gradient";
import { OrlimCover } from "@/ui/OrlimCover";
import { Popup } from "@/ui/overlays/Popup";
import { usePageWidth } from "@/ui/pageWidth";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { useUncovered } from "../useUncovered";
import type { PosterPartProps } from "./posterPage";
import { posterTool } from "./posterTool";

/** One example from near, and the way to a poster like it. */
export function ExamplePreview({ flow, page }: PosterPartProps) {
  const chosen = useStore(page.store, (state) => state.example);
  const example = useLastKnown(chosen);
  const isUncovered = useUncovered(flow);
  const isLocked = useLocked(flow);
  const windowHeight = useWindowSize().height;
  const width = usePageWidth() * 0.76;
  const height = Math.min(windowHeight * 0.67, (width * 4) / 3);
  const { page: ground } = useTheme();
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
            <Gradient from={`${ground}00`} to={`${ground}d0`} direction="down" />
          </View>
          <View style={[styles.words, { backgroundColor: `${ground}d0` }]}>
            <Text kind="note" tone="ink" numberOfLines={2}>
              {example?.prompt}
            </Text>
            <ModelNotice flow={flow} noun={posterTool.noun} />
            <BusyLine flow={flow} />
            <Button
              kind="main"
              title="创作同款"
              disabled={isLocked}
              onPress={() => flow.getQuote(example)}
            />
          </View>
        </View>
        <Touch label="关闭案例预览" style={styles.close} onPress={close}>
          <Text tone="onPrimary" style={styles.cross}>
            ×
          </Text>
        </Touch>
      </View>
    </Popup>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: radii.group, overflow: "hidden" },
  foot: { position: "absolute", bottom: 0, width: "100%" },
  fade: { height: 56 },
  words: { gap: 8, paddingHorizontal: 14, paddingBottom: 14 },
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
    fontSize: 19,
    lineHeight: 27,
    textAlign: "center",
    backgroundColor: veils.dark,
  },
});
