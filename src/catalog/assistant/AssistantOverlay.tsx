import type { ReactNode } from "react";
import { Animated, Modal, Pressable, StyleSheet } from "react-native";
import { useSlide } from "@/ui/useSlide";

interface AssistantOverlayProps {
  visible: boolean;
  /** What the shade behind the content is called. */
  closeLabel: string;
  onClose(): void;
  /** Gets how far it has come in, from 0 to 1. */
  children(openness: Animated.Value): ReactNode;
}

/** Stands over the page, and over every overlay that is written before it. */
export function AssistantOverlay({
  visible,
  closeLabel,
  onClose,
  children,
}: AssistantOverlayProps) {
  const { isShown, openness } = useSlide(visible);
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={isShown}
      onRequestClose={onClose}
    >
      <Animated.View style={[styles.shade, { opacity: openness }]}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={closeLabel}
          style={StyleSheet.absoluteFill}
          onPress={onClose}
        />
      </Animated.View>
      {children(openness)}
    </Modal>
  );
}

const styles = StyleSheet.create({
  shade: { ...StyleSheet.absoluteFill, backgroundColor: "#00000080" },
});
