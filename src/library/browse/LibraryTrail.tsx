import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import type { LibraryFlow } from "./libraryFlow";

/** The way back up from a folder. */
export function LibraryTrail({ flow, disabled }: { flow: LibraryFlow; disabled: boolean }) {
  const trail = useStore(flow.store, (state) => state.search.trail);
  const isTrash = useStore(flow.store, (state) => state.search.isTrash);
  if (isTrash || trail.length < 2) return null;
  return (
    <View style={styles.trail}>
      {trail.map(({ id, name }, index) => (
        <Touch
          key={id}
          label={name}
          disabled={disabled}
          style={styles.folder}
          onPress={() => flow.openTrail(index + 1)}
        >
          {index > 0 && (
            <Text kind="small" tone="faint" style={styles.slash}>
              /
            </Text>
          )}
          <Text
            kind="small"
            tone={index === trail.length - 1 ? "ink" : "muted"}
            numberOfLines={1}
            style={styles.name}
          >
            {name}
          </Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  trail: { flexDirection: "row", flexWrap: "wrap", alignItems: "center" },
  folder: { maxWidth: "100%", minHeight: 36, flexDirection: "row", alignItems: "center" },
  slash: { marginHorizontal: 8 },
  name: { flexShrink: 1 },
});
