import { Fragment, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { BackButton } from "@/ui/BackButton";
import { Text } from "@/ui/Text";
import { useTheme } from "@/ui/theme";

const steps = ["输入内容", "角色绘制", "分镜绘制"] as const;
type StoryStep = (typeof steps)[number];

interface StoryHeaderProps {
  current: StoryStep;
  backLabel: string;
  onBack(): void;
  /** A control at the right end. */
  children?: ReactNode;
}

/** The top of every page on the way from a story to its film. */
export const StoryHeader = ({ current, backLabel, onBack, children }: StoryHeaderProps) => (
  <View style={styles.header}>
    <BackButton label={backLabel} style={styles.back} onPress={onBack} />
    <View style={styles.steps}>
      {steps.map((step, index) => (
        <Fragment key={step}>
          {index > 0 && <Rule />}
          <Step title={step} isCurrent={step === current} />
        </Fragment>
      ))}
    </View>
    {children}
  </View>
);

function Rule() {
  const { faint } = useTheme();
  return <View style={[styles.rule, { backgroundColor: faint }]} />;
}

function Step({ title, isCurrent }: { title: string; isCurrent: boolean }) {
  const { link, faint } = useTheme();
  return (
    <View accessible accessibilityLabel={title} aria-selected={isCurrent} style={styles.step}>
      <View style={[styles.dot, { backgroundColor: isCurrent ? link : faint }]} />
      <Text
        kind="note"
        tone={isCurrent ? "ink" : "muted"}
        maxFontSizeMultiplier={1}
        style={isCurrent && styles.current}
      >
        {title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", height: 52, paddingHorizontal: 12 },
  back: { width: 32 },
  steps: { flex: 1, flexDirection: "row", alignItems: "center", gap: 6 },
  step: { flexDirection: "row", alignItems: "center", gap: 5 },
  dot: { width: 6, height: 6, borderRadius: 3 },
  current: { fontWeight: "600" },
  rule: { width: 10, height: StyleSheet.hairlineWidth },
});
