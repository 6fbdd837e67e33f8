import type { ReactNode } from "react";
import { KeyboardAvoidingView, Modal, Pressable, StyleSheet } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { sheetStyles } from "@/ui/sheetStyles";

interface LibrarySheetProps {
  /** The back button asks for it too. */
  onClose(): void;
  /** Lets a tap beside the panel close it, and names that. */
  shadeLabel?: string;
  children: ReactNode;
}

/** Stands over the library, so that it is in sight however far the list has been scrolled. */
export function LibrarySheet({ onClose, shadeLabel, children }: LibrarySheetProps) {
  return (
    <Modal transparent animationType="fade" onRequestClose={onClose}>
      <KeyboardAvoidingView behavior="padding" style={sheetStyles.shade}>
        {shadeLabel !== undefined && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={shadeLabel}
            style={StyleSheet.absoluteFill}
            onPress={onClose}
          />
        )}
        <SafeAreaView edges={["bottom"]} style={[sheetStyles.dialog, styles.panel]}>
          {children}
        </SafeAreaView>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({ panel: { maxHeight: "92%" } });
