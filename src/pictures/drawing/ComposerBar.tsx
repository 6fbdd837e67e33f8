import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { useFormLock } from "@/paid/toolControls";
import { orlim } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import type { DrawingFlow } from "./drawingFlow";

/** The closed composer. */
export function ComposerBar({ flow }: { flow: DrawingFlow }) {
  const prompt = useStore(flow.store, ({ form }) => form.prompt);
  const isOpen = useStore(flow.view, ({ sheet }) => sheet === "composer");
  const { disabled, faded } = useFormLock(flow);
  return (
    <View style={styles.bar}>
      {!isOpen && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="展开图片描述"
          disabled={disabled}
          style={({ pressed }) => [styles.field, pressed && styles.pressed, faded && styles.faded]}
          onPress={() => flow.show("composer")}
        >
          <Text numberOfLines={1} style={[styles.text, prompt === "" && styles.placeholder]}>
            {prompt || "输入图片描述"}
          </Text>
          <UIIcon name="plus" size={20} color={orlim.secondary} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { height: 76, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
  field: {
    flex: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 18,
    borderRadius: 26,
    borderWidth: 1,
    borderColor: orlim.edge,
    backgroundColor: orlim.surface,
  },
  pressed: { backgroundColor: orlim.raised },
  faded: { opacity: 0.45 },
  text: { flex: 1, color: orlim.ink, fontSize: 15 },
  placeholder: { color: orlim.muted },
});
