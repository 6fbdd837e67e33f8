/*
 * Shows a reference picture from a direct address or, failing that, by its file id through
 * CloudImagePreview. The address path tracks its own loading: a spinner shows until the picture
 * has loaded, and a failure replaces both with a retry layer.
 */
import { useState } from "react";
import { ActivityIndicator, StyleSheet } from "react-native";
import { CloudImagePreview } from "@/library/CloudImagePreview";
import { Picture } from "@/platform/Picture";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";

interface VideoReferencePreviewProps {
  accountId: string;
  teamId: number;
  fileId?: number;
  /** Wins over the file. */
  uri?: string;
  label: string;
}

/** A picture that a film is made from. It fills what it stands in; taps go through, but for a retry. */
export function VideoReferencePreview({ uri, fileId, ...props }: VideoReferencePreviewProps) {
  // The key remounts the attempt for a new address, so a failure or a finished load of the former
  // picture does not carry over.
  if (uri) return <PreviewAttempt key={uri} uri={uri} label={props.label} />;
  return fileId ? <CloudImagePreview {...props} fileId={fileId} showsWaiting /> : null;
}

function PreviewAttempt({ uri, label }: { uri: string; label: string }) {
  const [attempt, setAttempt] = useState(0);
  // Holds the number of the attempt that failed, and -1 matches none. If attempt 0 fails, retry
  // shows; a tap makes it 1, which differs from 0, so the picture mounts again without a reset.
  const [failedAt, setFailed] = useState(-1);
  const [isLoaded, setLoaded] = useState(false);
  const { primary } = useTheme();
  if (failedAt === attempt) {
    return (
      <Touch
        label={`重试预览${label}`}
        style={styles.retry}
        onPress={() => setAttempt(attempt + 1)}
      >
        <Text kind="small" tone="link">
          重试预览
        </Text>
      </Touch>
    );
  }
  return (
    <>
      {!isLoaded && <ActivityIndicator color={primary} style={StyleSheet.absoluteFill} />}
      <Picture
        key={attempt}
        address={uri}
        label={label}
        fit="contain"
        style={StyleSheet.absoluteFill}
        onLoad={() => setLoaded(true)}
        onError={() => setFailed(attempt)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  retry: { ...StyleSheet.absoluteFill, alignItems: "center", justifyContent: "center" },
});
