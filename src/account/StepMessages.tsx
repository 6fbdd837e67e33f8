import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";

interface StepMessagesProps {
  error: string;
  notice?: string;
}

/**
 * What the last step has to say. It stands right above the buttons, where the user looks, and its line
 * is kept free, so that they don't move under the finger.
 */
export const StepMessages = ({ error, notice = "" }: StepMessagesProps) => (
  <View style={styles.line}>
    {error !== "" && (
      <Text kind="small" tone="error" accessibilityRole="alert" style={styles.centred}>
        {error}
      </Text>
    )}
    {error === "" && notice !== "" && (
      <Text accessibilityLiveRegion="polite" style={styles.centred}>
        {notice}
      </Text>
    )}
  </View>
);

const styles = StyleSheet.create({
  line: { minHeight: 22, marginVertical: -8 },
  centred: { textAlign: "center" },
});
