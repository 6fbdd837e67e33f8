/*
 * Lays out the input area of the drawing tool: reference pictures, messages, the prompt, the
 * options and the button that asks for a quote. The parts share no props but the flow; each reads
 * the form from its store and writes through edit, show or getQuote. Being locked disables the
 * prompt and both buttons together.
 */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { orlim } from "@/ui/palettes";
import { BusyLine } from "@/ui/tool/BusyLine";
import { CostLinks } from "@/ui/tool/CostLinks";
import { PromptField } from "@/ui/tool/PromptField";
import { ToolError } from "@/ui/tool/ToolError";
import { useLocked } from "@/ui/tool/toolControls";
import { UIIcon } from "@/ui/UIIcon";
import type { DrawingFlow } from "./drawingFlow";
import { drawingRatio, drawingStyle } from "./drawingProfile";
import { ReferenceRow } from "./ReferenceRow";

interface ComposerProps {
  flow: DrawingFlow;
  accountId: string;
  teamId: number;
  onBilling(): void;
}

export function Composer({ flow, accountId, teamId, onBilling }: ComposerProps) {
  const error = useStore(flow.steps.state, (state) => state.error);
  return (
    <View style={styles.composer}>
      <ReferenceRow flow={flow} accountId={accountId} teamId={teamId} />
      <ToolError text={error} />
      <BusyLine flow={flow} />
      <Prompt flow={flow} />
      <View style={styles.row}>
        <OptionsButton flow={flow} />
        <GenerateButton flow={flow} />
      </View>
      <CostLinks
        rules={{ title: "使用 AIGC 算力 · 消耗规则", onPress: onBilling }}
        plans={{ title: "套餐权益 ›", onPress: onBilling }}
      />
    </View>
  );
}

interface PartProps {
  flow: DrawingFlow;
}

/**
 * The length limit comes from the chosen model. While the list doesn't contain that model, 10,000
 * characters apply. takesFocus holds only for an empty prompt, so reopening the composer with text
 * in it doesn't ask for focus.
 */
function Prompt({ flow }: PartProps) {
  const { prompt, modelId } = useStore(flow.store, ({ form }) => form);
  const model = useStore(flow.models, ({ list }) => list.find(({ id }) => id === modelId));
  return (
    <PromptField
      label="输入图片描述"
      placeholder="输入图片描述"
      value={prompt}
      maxLength={model?.maxPromptLength ?? 10_000}
      editable={!useLocked(flow)}
      takesFocus={prompt === ""}
      onChange={(text) => flow.edit({ prompt: text })}
    />
  );
}

/**
 * Shows the current style and proportion by name and leads to the sheet where they are changed.
 */
function OptionsButton({ flow }: PartProps) {
  const { styleId, proportionId } = useStore(flow.store, ({ form }) => form);
  const isLocked = useLocked(flow);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="绘图风格和比例"
      disabled={isLocked}
      style={({ pressed }) => [styles.options, pressed && styles.pressed]}
      onPress={() => flow.show("options")}
    >
      <UIIcon name="settings" size={16} color={orlim.secondary} />
      <Text style={styles.optionsText}>
        {drawingStyle(styleId).name}
        {"  "}
        {drawingRatio(proportionId).name}
      </Text>
    </Pressable>
  );
}

/**
 * Absent, not just disabled, while the prompt is blank; a prompt of spaces counts as blank because
 * of the trim. The selector returns a boolean, so typing further characters doesn't render the
 * button again.
 */
function GenerateButton({ flow }: PartProps) {
  const isBlank = useStore(flow.store, ({ form }) => form.prompt.trim() === "");
  const isLocked = useLocked(flow);
  // The return must stay below the hooks, since React needs the same hooks in the same order at
  // each render.
  if (isBlank) return null;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={isLocked}
      style={({ pressed }) => [
        styles.generate,
        pressed && styles.pressed,
        isLocked && styles.locked,
      ]}
      onPress={flow.getQuote}
    >
      <Text style={styles.generateText}>生成</Text>
    </Pressable>
  );
}

/**
 * The options button may shrink when the names are long, while the generate button keeps its
 * width. Both are pills, with a radius of 20 for a height of 40.
 */
const styles = StyleSheet.create({
  composer: { gap: 12, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8 },
  row: { minHeight: 40, flexDirection: "row", justifyContent: "space-between", gap: 12 },
  pressed: { opacity: 0.7 },
  options: {
    flexShrink: 1,
    height: 40,
    flexDirection: "row",
    alignItems: "center",
    gap: 7,
    paddingHorizontal: 14,
    borderRadius: 20,
    backgroundColor: orlim.raised,
  },
  optionsText: { color: orlim.secondary, fontSize: 13 },
  generate: {
    height: 40,
    paddingHorizontal: 26,
    justifyContent: "center",
    borderRadius: 20,
    backgroundColor: orlim.primary,
  },
  generateText: { color: orlim.onPrimary, fontSize: 15, fontWeight: "600" },
  locked: { opacity: 0.45 },
});
