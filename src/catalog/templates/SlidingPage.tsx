/*
 * Slides a page up from below the window inside a transparent modal, and back down on closing.
 * useSlide turns isOpen into isShown, which governs the modal, and openness, which drives the
 * movement. The last open content is kept in state, so the page isn't empty while it leaves.
 */
import { type ReactNode, useState } from "react";
import { Animated, Modal, StyleSheet } from "react-native";
import { useWindowSize } from "@/platform/frame";
import { mediaViewport } from "@/ui/mediaViewport";
import { SafePage } from "@/ui/SafePage";
import { useSlide } from "@/ui/useSlide";
import { phoneWidth } from "../home/useDesignScale";
import { orlimStyles } from "./orlimStyles";

interface SlidingPageProps {
  isOpen: boolean;
  /**
   * Called on the system's back request; the page closes only once the parent sets isOpen to
   * false.
   */
  onBack(): void;
  children: ReactNode;
}

/** Slides over the whole window, and out again with the content that it had. */
export function SlidingPage({ isOpen, onBack, children }: SlidingPageProps) {
  const { height } = useWindowSize();
  const { isShown, openness } = useSlide(isOpen, mediaViewport.notify);
  const [last, setLast] = useState(children);
  // Setting state while rendering makes React render again at once with the same children, so the
  // comparison ends the loop.
  if (isOpen && children !== last) setLast(children);
  // With a height of 800, openness 0.25 puts the page 600 down.
  const rise = openness.interpolate({ inputRange: [0, 1], outputRange: [height, 0] });
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={isShown}
      onRequestClose={onBack}
    >
      <Animated.View style={[styles.page, { transform: [{ translateY: rise }] }]}>
        <SafePage>{isOpen ? children : last}</SafePage>
      </Animated.View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    width: "100%",
    maxWidth: phoneWidth,
    alignSelf: "center",
    backgroundColor: orlimStyles.bg,
  },
});
