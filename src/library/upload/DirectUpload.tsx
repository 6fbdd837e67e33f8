import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import { createDirectUpload } from "./directUploadFlow";
import type { DirectInputs } from "./directUploadSource";

/** Shows how a tool's file gets into the team's library. It starts by itself. */
export function DirectUpload(inputs: DirectInputs) {
  const { flow, isGone } = useDirectUpload(inputs);
  const { busy, error: startError } = useStore(flow.steps.state);
  const { uploading, progress, status, error: uploadError } = useStore(flow.uploads.store);
  const error = uploadError || startError;
  const { primary } = useTheme();
  return (
    <View style={styles.page}>
      {busy && <ActivityIndicator size="large" color={primary} />}
      {(busy || status !== "") && (
        <Text accessibilityLiveRegion="polite" style={styles.words}>
          {status || inputs.entry.preparing}
          {uploading && ` ${Math.round(progress * 100)}%`}
        </Text>
      )}
      {error !== "" && (
        <Text tone="error" accessibilityRole="alert" style={styles.words}>
          {error}
        </Text>
      )}
      {!busy && !isGone && <Button kind="main" title={inputs.entry.retry} onPress={flow.retry} />}
    </View>
  );
}

/**
 * The flow lives as long as the view; the tool's callbacks are always those of its last rendering. It can't be
 * tried again once the upload to continue is gone.
 */
function useDirectUpload(inputs: DirectInputs) {
  const latest = useRef(inputs);
  useEffect(() => {
    latest.current = inputs;
  });
  const [isGone, setGone] = useState(false);
  const [flow] = useState(() =>
    createDirectUpload({
      ...inputs,
      onSelect: (file, size) => latest.current.onSelect?.(file, size),
      onReceiptSaved: (requestId) => latest.current.onReceiptSaved?.(requestId),
      onReceiptGone() {
        setGone(true);
        latest.current.onReceiptGone?.();
      },
      onComplete: () => latest.current.onComplete?.(),
      onPickerCancelled: () => latest.current.onPickerCancelled?.(),
    }),
  );
  // Before the first frame, so that no button shows while it has yet to start.
  useLayoutEffect(() => {
    flow.open();
    return flow.close;
  }, [flow]);
  return { flow, isGone };
}

const styles = StyleSheet.create({
  page: { alignItems: "center", gap: 16, paddingHorizontal: 24, paddingVertical: 48 },
  words: { textAlign: "center" },
});
