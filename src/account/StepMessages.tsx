import { StyleSheet, Text } from "react-native";
import { orlimSheetStyles as sheet } from "@/ui/orlimSheetControls";

/** What the last step has to say. It stands right above the buttons, where the user looks. */
export function StepMessages({ error, notice }: { error: string; notice: string }) {
  if (error !== "") {
    return (
      <Text accessibilityRole="alert" style={[sheet.error, styles.centred]}>
        {error}
      </Text>
    );
  }
  return notice === "" ? null : (
    <Text accessibilityLiveRegion="polite" style={[sheet.body, styles.centred]}>
      {notice}
    </Text>
  );
}

const styles = StyleSheet.create({ centred: { textAlign: "center" } });
