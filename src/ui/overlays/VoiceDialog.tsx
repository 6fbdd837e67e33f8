import type { ReactNode } from "react";
import { KeyboardAvoidingView, Modal, Pressable, Text, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { windowAnimation } from "@/platform/windowAnimation";
import { useSheetStyles } from "../sheetStyles";
import { largestLetters } from "../theme";

interface VoiceDialogProps {
  visible: boolean;
  title: string;
  onClose(): void;
  children?: ReactNode;
}

/** A panel at the foot of the dimmed page, left by its own button only. */
export function VoiceDialog({ visible, title, onClose, children }: VoiceDialogProps) {
  const styles = useSheetStyles();
  return (
    <Modal
      transparent
      visible={visible}
      animationType={windowAnimation("fade", visible)}
      onRequestClose={onClose}
    >
      <KeyboardAvoidingView behavior="padding" style={styles.shade}>
        <SafeAreaView edges={["bottom"]} style={styles.dialog}>
          <View style={styles.heading}>
            <Text
              maxFontSizeMultiplier={largestLetters}
              numberOfLines={2}
              style={[styles.sectionTitle, { flex: 1 }]}
            >
              {title}
            </Text>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="关闭音色操作"
              style={styles.textButton}
              onPress={onClose}
            >
              <Text maxFontSizeMultiplier={largestLetters} style={styles.muted}>
                取消
              </Text>
            </Pressable>
          </View>
          {children}
        </SafeAreaView>
      </KeyboardAvoidingView>
    </Modal>
  );
}
