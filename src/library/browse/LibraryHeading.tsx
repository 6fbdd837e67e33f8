import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { IconButton } from "@/ui/IconButton";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import type { LibraryFlow, Selection } from "./libraryFlow";

interface LibraryHeadingProps {
  flow: LibraryFlow;
  selection: Selection;
  disabled: boolean;
}

/** Stays while the list scrolls under it. */
export function LibraryHeading({ flow, selection, disabled }: LibraryHeadingProps) {
  const isTrash = useStore(flow.store, (state) => state.search.isTrash);
  const isSearchOpen = useStore(flow.store, (state) => state.isSearchOpen);
  const library = selection.voiceSample ? "声音素材" : "素材";
  return (
    <View style={styles.heading}>
      <View style={styles.row}>
        <Text kind="heading" style={styles.title}>
          {isTrash ? "回收站" : library}
        </Text>
        <Controls flow={flow} disabled={disabled} />
      </View>
      {isSearchOpen && <SearchBar flow={flow} isTrash={isTrash} />}
    </View>
  );
}

function Controls({ flow, disabled }: Pick<LibraryHeadingProps, "flow" | "disabled">) {
  const isSearchOpen = useStore(flow.store, (state) => state.isSearchOpen);
  const isMenuOpen = useStore(flow.store, ({ sheet }) => sheet === "menu");
  const isFiltered = useStore(flow.store, (state) => state.search.words !== "");
  const { primary } = useTheme();
  return (
    <View style={styles.controls}>
      <Touch
        label="查找素材"
        aria-expanded={isSearchOpen}
        aria-selected={isFiltered}
        disabled={disabled}
        style={[styles.find, isFiltered && { backgroundColor: primary }]}
        onPress={flow.toggleSearch}
      >
        <Text tone={isFiltered ? "onPrimary" : "link"}>查找</Text>
      </Touch>
      <IconButton
        icon="more"
        label="素材管理菜单"
        aria-expanded={isMenuOpen}
        disabled={disabled}
        onPress={() => flow.openSheet("menu")}
      />
    </View>
  );
}

function SearchBar({ flow, isTrash }: { flow: LibraryFlow; isTrash: boolean }) {
  const search = useStore(flow.store, (state) => state.typed);
  const { surface } = useTheme();
  return (
    <View style={styles.row}>
      <View style={styles.title}>
        <Field
          label="搜索云素材"
          placeholder={isTrash ? "搜索回收站" : "搜索当前目录"}
          value={search}
          maxLength={160}
          returnKeyType="search"
          autoFocus
          style={{ backgroundColor: surface }}
          onChangeText={flow.setSearch}
          onSubmitEditing={flow.submitSearch}
        />
      </View>
      <Button kind="link" title="搜索" onPress={flow.submitSearch} />
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { paddingHorizontal: 16, paddingBottom: 4 },
  row: { minHeight: 52, flexDirection: "row", alignItems: "center" },
  title: { flex: 1 },
  controls: { flexDirection: "row", alignItems: "center" },
  find: {
    minHeight: 32,
    paddingHorizontal: 8,
    justifyContent: "center",
    borderRadius: radii.round,
  },
});
