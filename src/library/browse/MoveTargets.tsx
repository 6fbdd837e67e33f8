import { FlatList, StyleSheet } from "react-native";
import { useStore } from "zustand";
import { Field } from "@/ui/Field";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import type { ManagementFlow } from "./managementFlow";

/** A team may have two thousand folders. */
export function MoveTargets({ flow, busy }: { flow: ManagementFlow; busy: boolean }) {
  const { targets, targetId, filter, ready } = useStore(flow.store);
  const wanted = filter.toLowerCase();
  return (
    <>
      <Field
        label="筛选目标文件夹"
        placeholder="查找目标文件夹"
        value={filter}
        editable={!busy}
        onChangeText={flow.setFilter}
      />
      <FlatList
        data={targets.filter(({ path }) => path.toLowerCase().includes(wanted))}
        keyExtractor={({ id }) => String(id)}
        extraData={targetId}
        keyboardShouldPersistTaps="handled"
        // As high as without the filter, or the sheet would jump at every letter.
        style={[styles.list, { height: Math.min(tallest, targets.length * lowest) }]}
        renderItem={({ item: { id, path } }) => (
          <Touch
            accessibilityRole="radio"
            aria-checked={id === targetId}
            label={path}
            disabled={busy}
            style={styles.target}
            onPress={() => flow.choose(id)}
          >
            <Text tone={id === targetId ? "link" : "body"}>
              {id === targetId ? "● " : "○ "}
              {path}
            </Text>
          </Touch>
        )}
      />
      {ready && targets.length === 0 && <Text kind="note">当前没有可移动到的其他文件夹。</Text>}
    </>
  );
}

const tallest = 260;
const lowest = 44;

const styles = StyleSheet.create({
  // Gives way when the keyboard leaves little room, so that the buttons below stay in sight.
  list: { flexGrow: 0, flexShrink: 1 },
  target: { minHeight: lowest, justifyContent: "center", paddingVertical: 10 },
});
