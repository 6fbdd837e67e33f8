import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";
import type { CreationPage } from "./creationPage";

const names = ["带货信息", "选模特", "脚本确认"];

/** How far the user has come with the tool for any product. */
export function CreationSteps({ page }: { page: CreationPage }) {
  const current = useStore(page.page, ({ step }) => step);
  const { primary, raised } = useTheme();
  return (
    <View accessible accessibilityLabel={`带货视频第${current}步`} style={styles.bar}>
      {names.map((name, index) => {
        const step = index + 1;
        const isReached = step <= current;
        return (
          <View key={name} style={styles.step}>
            <View style={[styles.number, { backgroundColor: isReached ? primary : raised }]}>
              <Text kind="note" tone={isReached ? "onPrimary" : "muted"}>
                {step < current ? "✓" : step}
              </Text>
            </View>
            <Text kind="small" tone={step === current ? "ink" : "muted"}>
              {name}
            </Text>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: "row", justifyContent: "space-between" },
  step: { flexDirection: "row", alignItems: "center", gap: 6 },
  number: {
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 12,
  },
});
