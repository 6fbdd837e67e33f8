import type { ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import { BusySign } from "@/ui/BusySign";
import { Notice } from "@/ui/Notice";
import { VoiceSheet } from "@/ui/overlays/VoiceSheet";
import { dark, Themed } from "@/ui/theme";

interface ProjectSheetProps {
  title: string;
  backLabel: string;
  steps: Steps;
  /** There is something to wait for, beside the steps of the user. */
  isReading?: boolean;
  onClose(): void;
  children: ReactNode;
}

/** A dark page about projects that slides over another one. What went wrong stays in sight. */
export function ProjectSheet({ steps, isReading = false, children, ...sheet }: ProjectSheetProps) {
  const { error, busy, timed } = useStore(steps.state);
  return (
    <Themed value={dark}>
      <VoiceSheet visible isFilled {...sheet}>
        {error !== "" && (
          <View style={styles.error}>
            <Notice text={error} />
          </View>
        )}
        <View style={styles.page}>
          <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
            {children}
          </ScrollView>
          {busy && (!timed || isReading) && <BusySign />}
        </View>
      </VoiceSheet>
    </Themed>
  );
}

const styles = StyleSheet.create({
  error: { paddingHorizontal: 16, paddingBottom: 8 },
  page: { flex: 1 },
  content: { gap: 16, padding: 16, paddingBottom: 32 },
});
