import { StyleSheet, Text, View } from "react-native";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";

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
      <Text accessibilityRole="alert" style={[sheet.error, styles.centred]}>
        {error}
      </Text>
    )}
    {error === "" && notice !== "" && (
      <Text accessibilityLiveRegion="polite" style={[sheet.body, styles.centred]}>
        {notice}
      </Text>
    )}
  </View>
);

const styles = StyleSheet.create({
  line: { minHeight: 22, marginVertical: -8 },
  centred: { textAlign: "center" },
});
