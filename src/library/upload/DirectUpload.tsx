import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { mobile } from "@/ui/palettes";
import { createDirectUpload } from "./directUploadFlow";
import type { DirectInputs } from "./directUploadSource";

/** Shows how a tool's file gets into the team's library. It starts by itself. */
export function DirectUpload(inputs: DirectInputs) {
  const flow = useDirectUpload(inputs);
  const { busy, error: startError } = useStore(flow.steps.state);
  const { uploading, progress, status, error: uploadError } = useStore(flow.uploads.store);
  const error = uploadError || startError;
  return (
    <View style={styles.page}>
      {busy && <ActivityIndicator size="large" color={mobile.primary} />}
      <Text accessibilityLiveRegion="polite" style={styles.status}>
        {status || flow.kind.preparing}
        {uploading && ` ${Math.round(progress * 100)}%`}
      </Text>
      {error !== "" && (
        <Text accessibilityRole="alert" style={styles.error}>
          {error}
        </Text>
      )}
      {!busy && (
        <Pressable accessibilityRole="button" style={styles.retry} onPress={flow.retry}>
          <Text style={styles.retryTitle}>{flow.kind.retry}</Text>
        </Pressable>
      )}
    </View>
  );
}

/** The flow lives as long as the view; the tool's callbacks are always those of its last rendering. */
function useDirectUpload(inputs: DirectInputs) {
  const latest = useRef(inputs);
  useEffect(() => {
    latest.current = inputs;
  });
  const [flow] = useState(() =>
    createDirectUpload({
      ...inputs,
      onSelect: (file, size) => latest.current.onSelect?.(file, size),
      onDirectReceiptSaved: (requestId) => latest.current.onDirectReceiptSaved?.(requestId),
      onDirectUploadComplete: () => latest.current.onDirectUploadComplete?.(),
      onPickerCancelled: () => latest.current.onPickerCancelled?.(),
    }),
  );
  // Before the first frame, so that no button shows while it has yet to start.
  useLayoutEffect(() => {
    flow.open();
    return flow.close;
  }, [flow]);
  return flow;
}

const styles = StyleSheet.create({
  page: { alignItems: "center", gap: 16, paddingHorizontal: 24, paddingVertical: 48 },
  status: { color: mobile.muted, fontSize: 14, lineHeight: 21, textAlign: "center" },
  error: { color: "#e0554e", fontSize: 14, lineHeight: 21, textAlign: "center" },
  retry: {
    minHeight: 44,
    paddingHorizontal: 28,
    justifyContent: "center",
    borderRadius: 22,
    backgroundColor: mobile.primary,
  },
  retryTitle: { color: "#ffffff", fontSize: 15 },
});
