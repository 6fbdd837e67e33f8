import { StyleSheet, Text, View } from "react-native";
import { Button } from "./Button";
import { orlim } from "./palettes";

interface MediaFailureProps {
  text: string;
  /** What the button is called that tries again. */
  retryLabel: string;
  onRetry(): void;
}

/** Covers a film or a picture that could not be loaded. */
export const MediaFailure = ({ text, retryLabel, onRetry }: MediaFailureProps) => (
  <View style={styles.cover}>
    <Text accessibilityRole="alert" style={styles.text}>
      {text}
    </Text>
    <Button title="重试" label={retryLabel} onPress={onRetry} />
  </View>
);

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    gap: 12,
    backgroundColor: "#000000b3",
  },
  text: { color: orlim.secondary, fontSize: 13 },
});
