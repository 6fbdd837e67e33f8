import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Picture } from "@/platform/Picture";
import { Button } from "@/ui/Button";
import { veils } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

interface CutoutPhotoProps {
  /** Where it can be seen; empty while that is not known. */
  url: string;
  /** The phone's own copy of one that was just chosen. It shows until the other is there. */
  copy?: string;
  isUnreadable: boolean;
  disabled: boolean;
  readAgain(): void;
  /** Nothing is seen there. */
  onLost(): void;
  onReplace(): void;
}

/** The photo that is cut out. A tap always chooses another one. */
export function CutoutPhoto({ url, copy, isUnreadable, disabled, ...props }: CutoutPhotoProps) {
  const { surface, muted } = useTheme();
  const isSeen = url !== "" || copy !== undefined;
  const replace = { disabled, onPress: props.onReplace };
  return (
    <View style={[styles.place, { backgroundColor: surface }]}>
      {isSeen && (
        <Touch {...replace} faded={false} label="更换抠图照片" style={StyleSheet.absoluteFill}>
          {copy && <Picture address={copy} fit="contain" style={StyleSheet.absoluteFill} />}
          {url !== "" && (
            <Picture
              address={url}
              label="抠图原图"
              fit="contain"
              style={styles.picture}
              onError={props.onLost}
            />
          )}
        </Touch>
      )}
      {!isSeen && isUnreadable && (
        <Button kind="link" title="重新读取照片" onPress={props.readAgain} />
      )}
      {!isSeen && !isUnreadable && <ActivityIndicator color={muted} />}
      <Touch {...replace} style={styles.replace}>
        <Text kind="small" tone="onPrimary">
          更换图片
        </Text>
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    flex: 1,
    minHeight: 320,
    justifyContent: "center",
    marginHorizontal: 12,
    borderRadius: radii.card,
    overflow: "hidden",
  },
  picture: { width: "100%", height: "100%" },
  replace: {
    position: "absolute",
    right: 12,
    bottom: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: radii.round,
    backgroundColor: veils.dark,
  },
});
