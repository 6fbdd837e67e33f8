import { StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { orlim } from "@/ui/palettes";
import type { AssistantPage } from "./assistantPage";
import { EaseIn } from "./EaseIn";
import type { PreferencesHolder } from "./useAssistantPreferences";

interface NoticeLineProps {
  page: AssistantPage;
  settings: PreferencesHolder;
  /** Another line speaks in its place. */
  isMuted?: boolean;
}

/** Has its room even when nothing is said, so that nothing moves when it speaks. */
export function NoticeLine({ page, settings, isMuted = false }: NoticeLineProps) {
  const notice = useStore(page.store, (state) => state.notice);
  const text = isMuted ? "" : notice.text || settings.error;
  return (
    <View style={styles.line}>
      {text !== "" && (
        <EaseIn cue={notice} down={4}>
          <Text accessibilityRole="alert" style={styles.text}>
            {text}
          </Text>
        </EaseIn>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 26, justifyContent: "center", paddingHorizontal: 16 },
  text: { color: orlim.error, fontSize: 12, lineHeight: 18, textAlign: "center" },
});
