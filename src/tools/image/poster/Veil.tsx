import type { ReactNode } from "react";
import { KeyboardAvoidingView, Modal, Pressable, StyleSheet } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { mediaViewport } from "@/ui/mediaViewport";

interface VeilProps {
  visible: boolean;
  /** What the shade around the content is called. */
  closeLabel: string;
  onClose(): void;
  /** Where the content stands. */
  place: "middle" | "foot";
  children: ReactNode;
}

/** Dims the page for something that fades in over it. */
export const Veil = ({ visible, closeLabel, onClose, place, children }: VeilProps) => (
  <Modal
    transparent
    statusBarTranslucent
    navigationBarTranslucent
    visible={visible}
    animationType="fade"
    onShow={mediaViewport.notify}
    onRequestClose={onClose}
  >
    <KeyboardAvoidingView behavior="padding" style={[styles.shade, styles[place]]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={closeLabel}
        style={StyleSheet.absoluteFill}
        onPress={onClose}
      />
      <SafeAreaView edges={["bottom"]} style={place === "foot" && styles.margin}>
        {children}
      </SafeAreaView>
    </KeyboardAvoidingView>
  </Modal>
);

const styles = StyleSheet.create({
  shade: { flex: 1, alignItems: "center", backgroundColor: "#000000a6" },
  middle: { justifyContent: "center" },
  foot: { justifyContent: "flex-end" },
  margin: { paddingBottom: 8 },
});
