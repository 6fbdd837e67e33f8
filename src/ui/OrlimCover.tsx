import { useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { measureInFrame, useWindowSize } from "@/platform/frame";
import { Picture } from "@/platform/Picture";
import { intersectsMediaViewport, mediaViewport } from "./mediaViewport";

interface OrlimCoverProps {
  url?: string;
  height?: number;
  /** Runs before the picture is tried again. If it fails, the cover stays as it is. */
  onRetry?(): Promise<unknown>;
}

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
  const box = useRef<View>(null);
  // Moves on with every new set of checks, so that late answers can be told apart.
  const checks = useRef(0);
  const window = useWindowSize();
  const [isNear, setNear] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    checks.current += 1;
    const current = checks.current;
    const view = box.current;
    if (isNear || !view) return;
    const check = async () => {
      const { x, y, width, height } = await measureInFrame(view);
      if (current !== checks.current) return;
      if (intersectsMediaViewport(x, y, width, height, window.width, window.height)) setNear(true);
    };
    check();
    return mediaViewport.subscribe(check);
  }, [isNear, window.width, window.height]);

  const retry = async () => {
    const current = checks.current;
    try {
      await onRetry?.();
    } catch {
      return;
    }
    if (current !== checks.current) return;
    setFailed(false);
    setAttempt(attempt + 1);
  };

  return (
    <View
      ref={box}
      collapsable={false}
      style={[styles.box, { height }]}
      onLayout={mediaViewport.notify}
    >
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
          <Text style={styles.failure}>图片暂时不可用</Text>
          <Text style={styles.again}>重试</Text>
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
