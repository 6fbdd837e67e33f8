import { FlatList, Pressable, StyleSheet, Text, TextInput } from "react-native";
import { useStore } from "zustand";
import { desktop } from "@/ui/palettes";
import type { ManagementFlow } from "./managementFlow";

/** A team may have two thousand folders. */
export function MoveTargets({ flow, busy }: { flow: ManagementFlow; busy: boolean }) {
  const { targets, targetId, filter, ready } = useStore(flow.store);
  const wanted = filter.toLowerCase();
  return (
    <>
      <TextInput
        accessibilityLabel="筛选目标文件夹"
        value={filter}
        placeholder="查找目标文件夹"
        placeholderTextColor={desktop.muted}
        editable={!busy}
        style={styles.input}
        onChangeText={flow.setFilter}
      />
      <FlatList
        data={targets.filter(({ path }) => path.toLowerCase().includes(wanted))}
        keyExtractor={({ id }) => String(id)}
        extraData={targetId}
        keyboardShouldPersistTaps="handled"
        // As high as without the filter, or the sheet would jump at every letter.
        style={[styles.list, { minHeight: Math.min(tallest, targets.length * lowest) }]}
        renderItem={({ item: { id, path } }) => (
          <Pressable
            accessibilityRole="radio"
            aria-checked={id === targetId}
            accessibilityLabel={path}
            disabled={busy}
            style={styles.target}
            onPress={() => flow.choose(id)}
          >
            <Text style={[styles.path, id === targetId && styles.chosen]}>
              {id === targetId ? "● " : "○ "}
              {path}
            </Text>
          </Pressable>
        )}
      />
      {ready && targets.length === 0 && (
        <Text style={styles.note}>当前没有可移动到的其他文件夹。</Text>
      )}
    </>
  );
}

const tallest = 260;
const lowest = 44;

const styles = StyleSheet.create({
  input: {
    minHeight: 46,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: desktop.edge,
    borderRadius: desktop.controlRadius,
    color: desktop.ink,
    fontSize: 15,
  },
  list: { maxHeight: tallest, flexGrow: 0 },
  target: { minHeight: lowest, justifyContent: "center", paddingVertical: 10 },
  path: { color: desktop.secondary, fontSize: desktop.bodySize, lineHeight: 22 },
  chosen: { color: desktop.primary, fontWeight: "500" },
  note: { color: desktop.muted, fontSize: desktop.captionSize, lineHeight: 18 },
});
