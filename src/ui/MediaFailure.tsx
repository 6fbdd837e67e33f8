import { StyleSheet, View } from "react-native";
import { Button } from "./Button";
import { Text } from "./Text";
import { dark, Themed } from "./theme";

interface MediaFailureProps {
  text: string;
  /** What the button is called that tries again. */
  retryLabel: string;
  onRetry(): void;
}

/** Covers a film or a picture that could not be loaded. */
export const MediaFailure = ({ text, retryLabel, onRetry }: MediaFailureProps) => (
  <Themed value={dark}>
    <View style={styles.cover}>
      <Text kind="small" accessibilityRole="alert">
        {text}
      </Text>
      <Button title="重试" label={retryLabel} onPress={onRetry} />
    </View>
  </Themed>
);

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    gap: 12,
    backgroundColor: "#000000b3",
  },
});
