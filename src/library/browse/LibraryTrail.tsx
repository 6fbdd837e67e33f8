import { Pressable, StyleSheet, Text, View } from "react-native";
import { useStore } from "zustand";
import { mobile } from "@/ui/palettes";
import type { LibraryFlow } from "./libraryFlow";

/** The way back up from a folder. */
export function LibraryTrail({ flow, disabled }: { flow: LibraryFlow; disabled: boolean }) {
  const trail = useStore(flow.store, (state) => state.trail);
  const isTrash = useStore(flow.store, (state) => state.isTrash);
  if (isTrash || trail.length < 2) return null;
  return (
    <View style={styles.trail}>
      {trail.map(({ id, name }, index) => (
        <Pressable
          key={id}
          accessibilityRole="button"
          accessibilityLabel={name}
          disabled={disabled}
          style={styles.place}
          onPress={() => flow.openTrail(index + 1)}
        >
          {index > 0 && <Text style={styles.slash}> / </Text>}
          <Text numberOfLines={1} style={[styles.name, index === trail.length - 1 && styles.here]}>
            {name}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  trail: { flexDirection: "row", flexWrap: "wrap", alignItems: "center" },
  place: { maxWidth: "100%", minHeight: 36, flexDirection: "row", alignItems: "center" },
  slash: { marginHorizontal: 6, color: mobile.faint, fontSize: 13 },
  name: { flexShrink: 1, color: mobile.muted, fontSize: 13 },
  here: { color: mobile.ink },
});
