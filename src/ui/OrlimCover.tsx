import { createContext, use, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { Approach } from "./Approach";
import { largestLetters } from "./theme";

interface OrlimCoverProps {
  url?: string;
  height?: number;
  /** Runs before the picture is tried again. If it fails, the cover stays as it is. */
  onRetry?(): Promise<unknown>;
}

/** Whether only what is near the window is drawn at all, so that no cover has to wait. */
export const IsDrawnNear = createContext(false);

/** A picture that loads once its place comes near the window. */
export function OrlimCover({ url, height = 210, onRetry }: OrlimCoverProps) {
  if (!url) return <View style={[styles.box, { height }]} />;
  return <LazyCover key={url} url={url} height={height} onRetry={onRetry} />;
}

interface LazyCoverProps extends OrlimCoverProps {
  url: string;
  height: number;
}

function LazyCover({ url, height, onRetry }: LazyCoverProps) {
  const [isNear, setNear] = useState(use(IsDrawnNear));
  const [hasFailed, setFailed] = useState(false);
  const [attempt, setAttempt] = useState(0);

  const retry = async () => {
    try {
      await onRetry?.();
    } catch {
      return;
    }
    setFailed(false);
    setAttempt(attempt + 1);
  };

  return (
    <View style={[styles.box, { height }]}>
      {!isNear && <Approach onNear={() => setNear(true)} />}
      {isNear && !hasFailed && (
        <Picture
          key={attempt}
          address={url}
          style={StyleSheet.absoluteFill}
          onError={() => setFailed(true)}
        />
      )}
      {hasFailed && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="重试加载封面"
          style={styles.retry}
          onPress={retry}
        >
          <Text maxFontSizeMultiplier={largestLetters} style={styles.failure}>
            图片暂时不可用
          </Text>
          <Text maxFontSizeMultiplier={largestLetters} style={styles.again}>
            重试
          </Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { width: "100%", borderRadius: 10, overflow: "hidden", backgroundColor: "#1c1e1e" },
  retry: { flex: 1, minHeight: 44, alignItems: "center", justifyContent: "center", gap: 4 },
  failure: { color: "#9a9f9e", fontSize: 10 },
  again: { color: "#e4e7e6", fontSize: 12 },
});
