/*
 * Shows the example held in the page's store on a card in a popup, with its prompt and a button
 * that asks the flow for a quote on it. Closing calls the page without an example, which empties
 * that place in the store and so hides the popup.
 */
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { BusyLine } from "@/paid/BusyLine";
import { ModelNotice } from "@/paid/ToolNotice";
import { useLastKnown, useLocked } from "@/paid/toolControls";
import { useWindowSize } from "@/platform/frame";
import { Button } from "@/ui/Button";
import { CloseMark } from "@/ui/CloseMark";
import { Gradient } from "@/ui/Gradient";
import { OrlimCover } from "@/ui/OrlimCover";
import { Popup } from "@/ui/overlays/Popup";
import { usePageWidth } from "@/ui/pageWidth";
import { Text } from "@/ui/Text";
import { radii, useTheme } from "@/ui/theme";
import { useUncovered } from "../useUncovered";
import type { PosterPartProps } from "./posterPage";
import { posterTool } from "./posterTool";

/** One example from near, and the way to a poster like it. */
export function ExamplePreview({ flow, page }: PosterPartProps) {
  const chosen = useStore(page.store, (state) => state.example);
  // The popup's visibility goes by chosen and its contents by example, which can be undefined;
  // hence the optional reads below.
  const example = useLastKnown(chosen);
  const isUncovered = useUncovered(flow);
  const isLocked = useLocked(flow);
  const windowHeight = useWindowSize().height;
  const width = usePageWidth() * 0.76;
  // The card is 3:4 unless that is taller than 67% of the window. On a page 400 wide the width is
  // 304 and the height about 405; in a window 500 high the cap makes it 335.
  const height = Math.min(windowHeight * 0.67, (width * 4) / 3);
  // The colour has to be written as six hex digits, as two more are added for opacity: 00 is clear
  // and d0 is about 82%. The fade ends at the same d0 that lies behind the words, so the two meet
  // without an edge.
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
        <CloseMark label="关闭案例预览" onPress={close} />
      </View>
    </Popup>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: radii.group, overflow: "hidden" },
  foot: { position: "absolute", bottom: 0, width: "100%" },
  fade: { height: 56 },
  words: { gap: 8, paddingHorizontal: 14, paddingBottom: 14 },
});
