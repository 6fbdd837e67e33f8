import { useRef, useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Picture } from "@/platform/Picture";
import { BrandMark } from "../BrandMark";

interface ProfileAvatarImageProps {
  uri?: string;
  style?: StyleProp<ViewStyle>;
  /** Asked for when the picture can't be loaded, since its signed address may have run out. */
  onRefresh?(): void;
}

const refreshPause = 30_000;

export function ProfileAvatarImage({ uri, style, onRefresh }: ProfileAvatarImageProps) {
  const [failedUri, setFailedUri] = useState<string>();
  const refreshedAt = useRef(0);

  function fail() {
    setFailedUri(uri);
    if (!onRefresh || Date.now() - refreshedAt.current <= refreshPause) return;
    refreshedAt.current = Date.now();
    onRefresh();
  }

  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel="账号头像"
      style={[styles.frame, style]}
    >
      {uri === undefined || uri === failedUri ? (
        <BrandMark size="100%" />
      ) : (
        <Picture address={uri} style={styles.picture} onError={fail} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: "hidden" },
  picture: { width: "100%", height: "100%" },
});
