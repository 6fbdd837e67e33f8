import type { ReactNode } from "react";
import { Pressable, ScrollView, Text, View, type ViewStyle } from "react-native";
import { useSheetStyles } from "../sheetStyles";
import { largestLetters, useTheme } from "../theme";
import { Sliding } from "./PageOverlay";

interface VoiceSheetProps {
  visible: boolean;
  title: string;
  onClose(): void;
  backLabel?: string;
  /** What is in it fills the page and scrolls by itself. */
  isFilled?: boolean;
  children?: ReactNode;
}

/** A full page that slides in over another one. */
export function VoiceSheet({ visible, title, onClose, backLabel, ...content }: VoiceSheetProps) {
  const { isFilled, children } = content;
  const styles = useSheetStyles();
  const { isDark, ink } = useTheme();
  return (
    <Sliding visible={visible} onBack={onClose}>
      <View style={styles.sheet}>
        <View style={styles.header}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={backLabel ?? (isDark ? "返回" : "返回声音克隆")}
            style={styles.back}
            onPress={onClose}
          >
            {isDark ? (
              <Text
                maxFontSizeMultiplier={largestLetters}
                style={{ color: ink, fontSize: 30, lineHeight: 36 }}
              >
                ‹
              </Text>
            ) : (
              <Text maxFontSizeMultiplier={largestLetters} style={styles.blue}>
                返回
              </Text>
            )}
          </Pressable>
          <Text
            maxFontSizeMultiplier={largestLetters}
            accessibilityRole="header"
            numberOfLines={1}
            style={styles.title}
          >
            {title}
          </Text>
          <View style={balance} />
        </View>
        {isFilled ? (
          children
        ) : (
          <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
            {children}
          </ScrollView>
        )}
      </View>
    </Sliding>
  );
}

/** As wide as the back control, so that the title stays in the middle. */
const balance: ViewStyle = { width: 38 };
