/*
 * Offers the styles, the ratios and, once there is a reference picture, the ways of using it. A
 * press writes to the form at once through flow.edit, and the marks are drawn from the form again.
 * The button at the end therefore saves nothing and just leads back to the composer. Choice is the
 * common tile, with a cover, a small frame or nothing above its name.
 */
import type { ReactNode } from "react";
import { ScrollView, StyleSheet, View, type ViewStyle } from "react-native";
import { useStore } from "zustand";
import { useLocked } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { mediaViewport } from "@/ui/mediaViewport";
import { OrlimCover } from "@/ui/OrlimCover";
import { Section } from "@/ui/Section";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { whileScrolling } from "@/ui/whileScrolling";
import type { DrawingPartProps } from "./drawingPage";
import { drawingProfile } from "./drawingProfile";
import { drawingRatio, drawingStyle } from "./drawingTool";

/** Examples name styles and ratios by ids of their own, so the choice is marked by name. */
export function StyleAndRatio({ flow, page }: DrawingPartProps) {
  // The id in the form may come from an example and match none of the listed ids. Both sides are
  // therefore turned into names before they are compared; the reference mode is compared by id.
  const { styleId, proportionId, reference, referenceMode } = useStore(
    flow.store,
    ({ form }) => form,
  );
  // Holds the choices but not the button at the end, so the way back to the composer stays open.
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
              name={name}
              label={`绘图风格 ${name}`}
              isChosen={name === drawingStyle(styleId).name}
              disabled={disabled}
              style={styles.card}
              onPress={() => flow.edit({ styleId: id })}
            >
              <OrlimCover url={cover} height={94} />
            </Choice>
          ))}
        </Choices>
        <Choices title="比例">
          {drawingProfile.ratios.map(({ id, name }) => (
            <Choice
              key={id}
              name={name}
              label={`绘图比例 ${name}`}
              isChosen={name === drawingRatio(proportionId).name}
              disabled={disabled}
              style={styles.ratio}
              onPress={() => flow.edit({ proportionId: id })}
            >
              <Shape ratio={name} />
            </Choice>
          ))}
        </Choices>
        {reference && (
          <Choices title="参考方式">
            {drawingProfile.referenceModes.map(({ id, title }) => (
              <Choice
                key={id}
                name={id === referenceMode ? `${title} ✓` : title}
                label={title}
                isChosen={id === referenceMode}
                disabled={disabled}
                style={styles.mode}
                onPress={() => flow.edit({ referenceMode: id })}
              />
            ))}
          </Choices>
        )}
      </ScrollView>
      <Button kind="main" title="确定" onPress={() => page.show("composer")} />
    </View>
  );
}

/**
 * One titled group, whose tiles wrap onto further rows.
 */
const Choices = ({ title, children }: { title: string; children: ReactNode }) => (
  <Section title={title}>
    <View style={styles.choices}>{children}</View>
  </Section>
);

interface ChoiceProps {
  /**
   * What is shown, which may carry a mark: the chosen reference mode has a tick after its title.
   */
  name: string;
  /**
   * What is read out, without the tick, as being chosen is told by aria-selected.
   */
  label: string;
  isChosen: boolean;
  disabled: boolean;
  /**
   * Sets the tile's share of the row; it comes last in the list of styles and so wins over the
   * common look.
   */
  style: ViewStyle;
  onPress(): void;
  /** Above the name. */
  children?: ReactNode;
}

/**
 * Label, disabled and onPress pass through to Touch untouched.
 */
function Choice({ name, isChosen, style, children, ...touch }: ChoiceProps) {
  const { raised, primary } = useTheme();
  // An unchosen tile keeps a border of the same width, only transparent, so nothing shifts when
  // the choice moves.
  const look = { backgroundColor: raised, borderColor: isChosen ? primary : "transparent" };
  return (
    <Touch {...touch} aria-selected={isChosen} style={[styles.choice, look, style]}>
      {children}
      <Text kind="note" tone="body" numberOfLines={1} style={styles.name}>
        {name}
      </Text>
    </Touch>
  );
}

/** A small frame in the ratio, 20 points at its longer side. */
function Shape({ ratio }: { ratio: string }) {
  const { body } = useTheme();
  // The ratio's name is itself the data, two numbers with a colon between them. The default of 1
  // stands in for a missing part, not for one that isn't a number.
  const [across = 1, down = 1] = ratio.split(":").map(Number);
  // For "3:4" the longer side is 4 and the scale 20 / 4 = 5, which makes a frame of 15 by 20. For
  // "16:9" it is 1.25, which makes 20 by 11.25.
  const scale = 20 / Math.max(across, down);
  const size = { width: across * scale, height: down * scale };
  return (
    <View style={styles.shapeBox}>
      <View style={[styles.shape, size, { borderColor: body }]} />
    </View>
  );
}

/**
 * Four ratios fit in a row: 4 times 22% is 88%, which leaves room for three gaps of 8 from a width
 * of 200 points, while a fifth would pass 100%. The greatest widths keep the tiles of a last,
 * unfilled row from growing across it. The box around the shape is 20 points each way, so the
 * names line up whatever the ratio.
 */
const styles = StyleSheet.create({
  column: { flexShrink: 1, gap: 12, padding: 16 },
  scroller: { flexShrink: 1 },
  content: { gap: 24, paddingTop: 4 },
  choices: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  choice: { borderRadius: radii.card, borderWidth: 1.5, overflow: "hidden" },
  // Three to a row, whatever its width.
  card: { flexBasis: "30%", flexGrow: 1, maxWidth: "32%", padding: 2 },
  name: { paddingVertical: 6, textAlign: "center" },
  ratio: {
    flexBasis: "22%",
    flexGrow: 1,
    maxWidth: "23.4%",
    alignItems: "center",
    paddingTop: 12,
  },
  shapeBox: { width: 20, height: 20, alignItems: "center", justifyContent: "center" },
  shape: { borderRadius: 2, borderWidth: 1.5 },
  mode: { flexBasis: "30%", flexGrow: 1, minHeight: 44, justifyContent: "center" },
});
