/*
 * Gives the user a field for the film's description, and chips that fill it with ready texts. The
 * prompt lives only in the flow's store: typing, clearing and choosing a chip all go through
 * flow.edit, and the field shows what the store then holds. PromptBox and PromptStyles don't call
 * each other; they meet in that store, and both are disabled while the flow is locked.
 */
import type { ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { type Readable, type ToolFlow, useLocked } from "@/paid/toolControls";
import { Group } from "@/ui/Group";
import { HeaderButton } from "@/ui/HeaderButton";
import { PromptField } from "@/ui/PromptField";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";

interface PromptFlow extends ToolFlow {
  store: Readable<{ ready: boolean; receipt?: object; form: { prompt: string } }>;
  /**
   * Takes just the prompt, so callers here leave the rest of the form to the flow.
   */
  edit(change: { prompt: string }): unknown;
}

interface PromptBoxProps {
  flow: PromptFlow;
  label: string;
  placeholder: string;
  /**
   * The limit the field is given; the counter shows most instead where that is set.
   */
  maxLength: number;
  /** What the counter calls the longest; an example may be longer than what users write. */
  most?: number;
  isTall?: boolean;
  clearLabel?: string;
  /** Below the words. */
  children?: ReactNode;
}

/** Where the user says what happens in the film. */
export function PromptBox({ flow, maxLength, most = maxLength, isTall, ...props }: PromptBoxProps) {
  const { label, placeholder, clearLabel, children } = props;
  // Selecting only the prompt spares the box a render when other parts of the form change.
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const disabled = useLocked(flow);
  return (
    <Group style={styles.box}>
      <PromptField
        label={label}
        placeholder={placeholder}
        value={prompt}
        maxLength={maxLength}
        editable={!disabled}
        takesFocus={false}
        style={isTall && styles.tall}
        onChange={(text) => flow.edit({ prompt: text })}
      />
      {children}
      <View style={styles.foot}>
        <HeaderButton
          title="清空"
          label={clearLabel}
          disabled={disabled || prompt === ""}
          onPress={() => flow.edit({ prompt: "" })}
        />
        <Text kind="note">
          {prompt.length}/{most}
        </Text>
      </View>
    </Group>
  );
}

interface PromptStylesProps {
  flow: PromptFlow;
  /**
   * Titles are the React keys of the chips, so they must differ.
   */
  rows: { title: string; prompt: string }[];
  /** All can be seen at once. */
  isWrapped?: boolean;
}

/** Ready descriptions, each with a style of its own. */
export function PromptStyles({ flow, rows, isWrapped }: PromptStylesProps) {
  const disabled = useLocked(flow);
  // Replaces the whole prompt instead of adding to it. The guard is for the random chip: with no
  // rows the index is 0 and the row undefined, so nothing is edited.
  const apply = (row?: { prompt: string }) => row && flow.edit({ prompt: row.prompt });
  const chips = rows.map((row) => (
    <Chip key={row.title} title={row.title} disabled={disabled} onPress={() => apply(row)} />
  ));
  // Kept apart from the other chips so that in the one-line layout it stands outside the
  // ScrollView and remains in view while they scroll. With 5 rows, a random 0.5 gives
  // Math.floor(2.5), the row at index 2.
  const any = (
    <Chip
      title="随机"
      disabled={disabled}
      onPress={() => apply(rows[Math.floor(Math.random() * rows.length)])}
    />
  );
  if (isWrapped) {
    return (
      <View style={[styles.chips, styles.wrapped]}>
        {chips}
        {any}
      </View>
    );
  }
  return (
    <View style={styles.chips}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false}>
        <View style={styles.chips}>{chips}</View>
      </ScrollView>
      {any}
    </View>
  );
}

interface ChipProps {
  title: string;
  disabled: boolean;
  onPress(): void;
}

/**
 * Passes disabled and onPress straight on to Touch; only the title is used here.
 */
function Chip({ title, ...touch }: ChipProps) {
  const { raised } = useTheme();
  return (
    <Touch {...touch} style={[styles.chip, { backgroundColor: raised }]}>
      <Text kind="small">{title}</Text>
    </Touch>
  );
}

/**
 * A tall field starts at 105 and may grow to 210; the wrapped style is added to chips and changes
 * only the wrapping.
 */
const styles = StyleSheet.create({
  box: { gap: 10, padding: 14, paddingBottom: 4 },
  tall: { minHeight: 105, maxHeight: 210 },
  foot: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  chips: { flexDirection: "row", gap: 8 },
  wrapped: { flexWrap: "wrap" },
  chip: {
    minHeight: 36,
    justifyContent: "center",
    paddingHorizontal: 14,
    borderRadius: radii.round,
  },
});
