/*
 * Shows its children in a modal that slides up over the window. The owner may drop the children at
 * the moment it sets isOpen to false, so the last ones seen while open are kept in state and drawn
 * during the slide out.
 */
import { type ReactNode, useState } from "react";
import { Animated, Modal, StyleSheet } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { mediaViewport } from "@/ui/mediaViewport";
import { riseFrom, useSlide } from "@/ui/overlays/useSlide";
import { pageWide } from "@/ui/pageWidth";
import { SafePage } from "@/ui/SafePage";
import { useTheme } from "@/ui/theme";

interface SlidingPageProps {
  isOpen: boolean;
  onBack(): void;
  children: ReactNode;
}

/** Slides over the whole window, and out again with the content that it had. */
export function SlidingPage({ isOpen, onBack, children }: SlidingPageProps) {
  const { height } = useWindowSize();
  const { page } = useTheme();
  // The modal's visibility follows isShown and not isOpen, so that it can outlast the closing.
  const { isShown, openness } = useSlide(isOpen, mediaViewport.notify);
  const [last, setLast] = useState(children);
  // Set while rendering, so React renders again at once; the comparison then holds and ends it.
  // Nothing is stored while closed, or the empty content would replace the kept one.
  if (isOpen && children !== last) setLast(children);
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={isShown}
      onRequestClose={onBack}
    >
      <Animated.View
        style={[styles.page, { backgroundColor: page, transform: riseFrom(height, openness) }]}
      >
        <SafePage>{isOpen ? children : last}</SafePage>
      </Animated.View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, ...pageWide },
});
