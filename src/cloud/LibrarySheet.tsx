import type { ReactNode } from "react";
import { KeyboardAvoidingView, Modal, StyleSheet } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { sheetStyles } from "@/ui/sheetControls";

interface LibrarySheetProps {
  /** The back button asks for it too. */
  onClose(): void;
  children: ReactNode;
}

/** Stands over the library, so that it is in sight however far the list has been scrolled. */
export function LibrarySheet({ onClose, children }: LibrarySheetProps) {
  return (
    <Modal transparent animationType="fade" onRequestClose={onClose}>
      <KeyboardAvoidingView behavior="padding" style={sheetStyles.shade}>
        <SafeAreaView edges={["bottom"]} style={[sheetStyles.dialog, styles.panel]}>
          {children}
        </SafeAreaView>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({ panel: { maxHeight: "92%" } });
