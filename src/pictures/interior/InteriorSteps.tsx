import { Fragment } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { useTheme } from "@/ui/theme";
import { useAndroidBack } from "@/ui/useAndroidBack";

const names = ["家装场景", "选择风格", "装修效果图"];

interface InteriorStepsProps {
  step: number;
  onStep(step: number): void;
}

/** Where the user is on the way to the picture, which comes up in the records. */
export function InteriorSteps({ step, onStep }: InteriorStepsProps) {
  // The header leaves the tool. Standing below it, this is asked first.
  useAndroidBack(() => {
    onStep(step - 1);
    return true;
  });
  const { line, primary, raised } = useTheme();
  return (
    <View style={styles.row}>
      {names.map((name, index) => {
        const isCurrent = index + 1 === step;
        const isWayBack = index === 0 && step > 1;
        return (
          <Fragment key={name}>
            {index > 0 && <View style={[styles.line, { backgroundColor: line }]} />}
            <Touch
              accessibilityRole={isWayBack ? "button" : "text"}
              aria-current={isCurrent ? "step" : undefined}
              disabled={!isWayBack}
              faded={false}
              style={styles.step}
              onPress={() => onStep(1)}
            >
              <View style={[styles.number, { backgroundColor: isCurrent ? primary : raised }]}>
                <Text kind="note" tone={isCurrent ? "onPrimary" : "muted"}>
                  {index + 1}
                </Text>
              </View>
              <Text kind="small" tone={isCurrent ? "ink" : "muted"}>
                {name}
              </Text>
            </Touch>
          </Fragment>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 8, paddingHorizontal: 16 },
  line: { flex: 1, height: 1 },
  step: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: 6 },
  number: {
    width: 20,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
  },
});
