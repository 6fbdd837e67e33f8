import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Text } from "@/ui/Text";
import { EaseIn } from "./EaseIn";
import type { AssistantParts } from "./useAssistantPreferences";

interface NoticeLineProps extends AssistantParts {
  /** Another line speaks in its place. */
  isMuted?: boolean;
}

/** Has its room even when nothing is said, so that nothing moves when it speaks. */
export function NoticeLine({ page, settings, isMuted = false }: NoticeLineProps) {
  const notice = useStore(page.store, (state) => state.notice);
  const text = [notice.text, settings.error].filter(Boolean).join("\n");
  return (
    <View style={styles.line}>
      {text !== "" && !isMuted && (
        <EaseIn cue={notice} down={4}>
          <Text kind="note" tone="error" accessibilityRole="alert" style={styles.text}>
            {text}
          </Text>
        </EaseIn>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 26, justifyContent: "center", paddingHorizontal: 16 },
  text: { textAlign: "center" },
});
