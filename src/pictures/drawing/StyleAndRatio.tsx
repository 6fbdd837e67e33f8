import type { ReactNode } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View, type ViewStyle } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { orlim } from "@/ui/palettes";
import { Section } from "@/ui/Section";
import { orlimSheetStyles as sheet } from "@/ui/sheetStyles";
import { whileScrolling } from "@/ui/whileScrolling";
import type { DrawingFlow } from "./drawingFlow";
import { drawingProfile, drawingRatio, drawingStyle } from "./drawingProfile";

/** Examples name styles and ratios by ids of their own, so the choice is marked by name. */
export function StyleAndRatio({ flow }: { flow: DrawingFlow }) {
  const { styleId, proportionId, reference, referenceMode } = useStore(
    flow.store,
    ({ form }) => form,
  );
  const disabled = useLocked(flow);
  return (
    <View style={styles.column}>
      <ScrollView
        style={styles.scroller}
        contentContainerStyle={styles.content}
        {...whileScrolling(mediaViewport.notify)}
      >
        <Choices title="风格">
          {drawingProfile.styles.map(({ id, name, cover }) => (
            <Choice
              key={id}
              label={`绘图风格 ${name}`}
              isChosen={name === drawingStyle(styleId).name}
              disabled={disabled}
              style={styles.card}
              onPress={() => flow.edit({ styleId: id })}
            >
              <OrlimCover url={cover} height={94} />
              <Text numberOfLines={1} style={styles.name}>
                {name}
              </Text>
            </Choice>
          ))}
        </Choices>
        <Choices title="比例">
          {drawingProfile.ratios.map(({ id, name }) => (
            <Choice
              key={id}
              label={`绘图比例 ${name}`}
              isChosen={name === drawingRatio(proportionId).name}
              disabled={disabled}
              style={styles.ratio}
              onPress={() => flow.edit({ proportionId: id })}
            >
              <View style={styles.shapeBox}>
                <View style={[styles.shape, shapeOf(name)]} />
              </View>
              <Text style={styles.name}>{name}</Text>
            </Choice>
          ))}
        </Choices>
        {reference && (
          <Choices title="参考方式">
            {drawingProfile.referenceModes.map(({ id, title }) => (
              <Choice
                key={id}
                label={title}
                isChosen={id === referenceMode}
                disabled={disabled}
                style={styles.mode}
                onPress={() => flow.edit({ referenceMode: id })}
              >
                <Text style={styles.name}>{title}</Text>
                {id === referenceMode && <Text style={sheet.chosen}>✓</Text>}
              </Choice>
            ))}
          </Choices>
        )}
      </ScrollView>
      <Button kind="main" title="确定" onPress={() => flow.show("composer")} />
    </View>
  );
}

const Choices = ({ title, children }: { title: string; children: ReactNode }) => (
  <Section title={title}>
    <View style={styles.choices}>{children}</View>
  </Section>
);

interface ChoiceProps {
  label: string;
  isChosen: boolean;
  disabled: boolean;
  style: ViewStyle;
  onPress(): void;
  children: ReactNode;
}

const Choice = ({ label, isChosen, disabled, style, onPress, children }: ChoiceProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    aria-selected={isChosen}
    disabled={disabled}
    style={({ pressed }) => [
      styles.choice,
      style,
      isChosen && styles.chosen,
      pressed && styles.pressed,
    ]}
    onPress={onPress}
  >
    {children}
  </Pressable>
);

/** A small frame in the ratio, 20 points at its longer side. */
function shapeOf(ratio: string) {
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  const scale = 20 / Math.max(across, down);
  return { width: across * scale, height: down * scale };
}

const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, padding: 16 },
  scroller: { flexShrink: 1 },
  content: { gap: 24, paddingTop: 4 },
  choices: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  choice: { borderRadius: 12, borderWidth: 1.5, borderColor: "transparent", overflow: "hidden" },
  chosen: { borderColor: orlim.primary },
  pressed: { opacity: 0.7 },
  // Three to a row, whatever its width.
  card: {
    flexBasis: "30%",
    flexGrow: 1,
    maxWidth: "32%",
    padding: 2,
    backgroundColor: orlim.raised,
  },
  name: { paddingVertical: 6, color: orlim.secondary, fontSize: 12, textAlign: "center" },
  ratio: {
    flexBasis: "22%",
    flexGrow: 1,
    maxWidth: "23.4%",
    alignItems: "center",
    paddingTop: 12,
    backgroundColor: orlim.raised,
  },
  shapeBox: { width: 20, height: 20, alignItems: "center", justifyContent: "center" },
  shape: { borderRadius: 2, borderWidth: 1.5, borderColor: orlim.secondary },
  mode: {
    flexBasis: "30%",
    flexGrow: 1,
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    backgroundColor: orlim.raised,
  },
});
