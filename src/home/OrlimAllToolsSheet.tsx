/*
 * Shows MoreToolsScreen in a sheet that covers 87% of the window's height, with two links below
 * it. The sheet closes through the Overlay or through a drag on its handle, and both end in
 * onClose. Scrolling records the place in the list, and the next showing jumps back to it. All
 * props that the sheet doesn't use itself belong to the tools, checking among them.
 */
import { useEffect, useRef, useState } from "react";
import { Animated, ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useWindowSize } from "@/platform/frame";
import { BusySign } from "@/ui/BusySign";
import { Button } from "@/ui/Button";
import { mediaViewport } from "@/ui/mediaViewport";
import { Overlay } from "@/ui/overlays/Overlay";
import { riseFrom } from "@/ui/overlays/useSlide";
import { pageWide } from "@/ui/pageWidth";
import { radii, useTheme } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import { createHandleDrag } from "./handleDrag";
import { MoreToolsScreen, type MoreToolsScreenProps } from "./MoreToolsScreen";

interface OrlimAllToolsSheetProps extends MoreToolsScreenProps {
  visible: boolean;
  onClose(): void;
  onCloud(): void;
  onWorks(): void;
}

export function OrlimAllToolsSheet(props: OrlimAllToolsSheetProps) {
  const { visible, onClose, onCloud, onWorks, ...tools } = props;
  // One value sizes the sheet and goes to riseFrom, so the movement fits the sheet on a window of
  // any height.
  const height = useWindowSize().height * 0.87;
  const { bottom } = useSafeAreaInsets();
  const { page, faint } = useTheme();
  // Empty while no ScrollView is mounted, hence the optional call in onShow.
  const list = useRef<ScrollView>(null);
  // The place in the list outlives every closing of the sheet.
  const offset = useRef(0);
  const panHandlers = useHandleDrag(onClose);
  return (
    <Overlay
      visible={visible}
      closeLabel="返回首页"
      onClose={onClose}
      onShow={() => list.current?.scrollTo({ y: offset.current, animated: false })}
    >
      {(openness) => (
        <Animated.View
          accessibilityLabel="全部功能"
          style={[
            styles.sheet,
            { height, backgroundColor: page, transform: riseFrom(height, openness) },
          ]}
        >
          <View style={styles.handle} {...panHandlers}>
            <View style={[styles.bar, { backgroundColor: faint }]} />
          </View>
          <ScrollView
            ref={list}
            contentContainerStyle={{ paddingBottom: 28 + bottom }}
            {...whileScrolling(({ nativeEvent }) => {
              // Kept in a ref and not in state, so that scrolling doesn't render the whole sheet
              // again.
              offset.current = nativeEvent.contentOffset.y;
              mediaViewport.notify();
            })}
          >
            <MoreToolsScreen {...tools} />
            <View style={styles.links}>
              <Button kind="link" title="云空间素材 ›" onPress={onCloud} />
              <Button kind="link" title="我的作品 ›" onPress={onWorks} />
            </View>
          </ScrollView>
          {tools.checking && <BusySign />}
        </Animated.View>
      )}
    </Overlay>
  );
}

/** Made once; a drag closes the sheet as its newest rendering says. */
function useHandleDrag(onClose: () => void) {
  // The handlers are made on the first rendering and would otherwise hold on to the onClose of
  // that moment.
  const close = useRef(onClose);
  // Without a list of dependencies this runs after every rendering, so the ref follows each new
  // onClose.
  useEffect(() => {
    close.current = onClose;
  });
  // The function given to useState runs for the first rendering only, so a rendering in the middle
  // of a drag keeps the same responder and what it has counted. The inner arrow reads the ref at
  // the release, not now.
  const [drag] = useState(() => createHandleDrag(() => close.current()));
  return drag.panHandlers;
}

/**
 * The sheet clips its content, or the list would show in the rounded corners.
 */
const styles = StyleSheet.create({
  sheet: {
    position: "absolute",
    bottom: 0,
    ...pageWide,
    borderTopLeftRadius: radii.sheet,
    borderTopRightRadius: radii.sheet,
    overflow: "hidden",
  },
  // A mouse that selects text would take the drag away.
  handle: { height: 22, alignItems: "center", justifyContent: "center", userSelect: "none" },
  bar: { width: 30, height: 3, borderRadius: 2 },
  links: { flexDirection: "row", justifyContent: "center", marginTop: 12 },
});
