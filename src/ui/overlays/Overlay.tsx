import type { ReactNode } from "react";
import { Animated, Modal, Pressable, StyleSheet, View } from "react-native";
import { useTheme } from "../theme";
import { useSlide } from "./useSlide";

interface OverlayProps {
  visible: boolean;
  /** What the shade behind the content is called. */
  closeLabel: string;
  onClose(): void;
  /** The window is there, the content still on its way. */
  onShow?(): void;
  /** The content has come to its place. */
  onArrive?(): void;
  /** Gets how far it has come in, from 0 to 1. */
  children(openness: Animated.Value): ReactNode;
}

/** Dims the page under something, and every overlay that is written before it. */
export function Overlay({ visible, closeLabel, onClose, onShow, ...props }: OverlayProps) {
  const { shade } = useTheme();
  const { isShown, isMoving, openness } = useSlide(visible, props.onArrive);
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={isShown}
      onShow={onShow}
      onRequestClose={onClose}
    >
      <Animated.View
        style={[StyleSheet.absoluteFill, { backgroundColor: shade, opacity: openness }]}
      >
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={closeLabel}
          style={StyleSheet.absoluteFill}
          onPress={onClose}
        />
      </Animated.View>
      {props.children(openness)}
      {isMoving && <Cover />}
    </Modal>
  );
}

/** Until everything has come to its place, a second quick tap is still meant for the page below. */
const Cover = () => <View collapsable={false} style={StyleSheet.absoluteFill} />;
