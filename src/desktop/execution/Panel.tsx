import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy, type Steps } from "@/core/flow/steps";
import { StepError } from "@/projects/StepError";
import { ScrollPart } from "@/ui/Arrival";
import { Text } from "@/ui/Text";
import { radii, spaces, useTheme } from "@/ui/theme";

interface PanelProps {
  title: string;
  steps: Steps;
  /** It stands on a sheet that is about nothing else, so it needs no border. */
  flat?: boolean;
  children: ReactNode;
}

/** A part of a page that works by itself, and says itself what went wrong. */
export function Panel({ title, steps, flat = false, children }: PanelProps) {
  const { line, muted } = useTheme();
  const busy = useStore(steps.state, isUserBusy);
  return (
    <ScrollPart style={[styles.panel, !flat && [styles.card, { borderColor: line }]]}>
      <View style={styles.heading}>
        <Text kind="section">{title}</Text>
        {busy && <ActivityIndicator size="small" color={muted} />}
      </View>
      <StepError steps={steps} />
      {children}
    </ScrollPart>
  );
}

const styles = StyleSheet.create({
  panel: { gap: spaces.medium },
  card: { padding: spaces.large, borderWidth: 1, borderRadius: radii.card },
  heading: { flexDirection: "row", alignItems: "center", gap: spaces.small, minHeight: 24 },
});
