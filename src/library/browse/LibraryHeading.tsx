import { Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import { useStore } from "zustand";
import { mobile } from "@/ui/palettes";
import { UIIcon } from "@/ui/UIIcon";
import type { LibraryFlow } from "./libraryFlow";

interface LibraryHeadingProps {
  flow: LibraryFlow;
  disabled: boolean;
  /** The library is there to choose a file from. */
  isSelection: boolean;
  voiceSample: boolean;
}

export function LibraryHeading(props: LibraryHeadingProps) {
  const { flow, disabled, voiceSample } = props;
  const isTrash = useStore(flow.store, (state) => state.isTrash);
  const isMenuOpen = useStore(flow.store, (state) => state.isMenuOpen);
  const isSearchOpen = useStore(flow.store, (state) => state.isSearchOpen);
  const isFiltered = useStore(flow.store, (state) => state.activeSearch !== "");
  // A reading is over too soon to be worth a flicker.
  const isOff = useStore(flow.store, (state) => disabled && !state.loading);
  const title = isTrash ? "回收站" : "素材";
  return (
    <View style={styles.column}>
      <View style={styles.row}>
        <Text accessibilityRole="header" style={styles.title}>
          {voiceSample ? "声音素材" : title}
        </Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="查找素材"
          aria-expanded={isSearchOpen}
          aria-selected={isFiltered}
          disabled={disabled}
          style={[styles.textButton, isOff && styles.off]}
          onPress={flow.toggleSearch}
        >
          <Text style={[styles.find, isFiltered && styles.filtered]}>查找</Text>
        </Pressable>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="素材管理菜单"
          aria-expanded={isMenuOpen}
          disabled={disabled}
          style={[styles.textButton, styles.last, isOff && styles.off]}
          onPress={flow.toggleMenu}
        >
          <UIIcon name="more" size={22} color={mobile.body} />
        </Pressable>
      </View>
      {isMenuOpen && <Menu {...props} isTrash={isTrash} />}
      {isSearchOpen && <SearchBar flow={flow} disabled={disabled} isTrash={isTrash} />}
    </View>
  );
}

function Menu({
  flow,
  disabled,
  isSelection,
  isTrash,
}: LibraryHeadingProps & { isTrash: boolean }) {
  const canEdit = useStore(flow.store, ({ summary }) => summary?.canEdit === true);
  const createFolder = () => flow.openEdit({ action: "create" });
  return (
    <View style={styles.menu}>
      {!isSelection && !isTrash && canEdit && (
        <MenuEntry icon="folder" title="新建文件夹" disabled={disabled} onPress={createFolder} />
      )}
      {!isSelection && (
        <MenuEntry
          icon={isTrash ? "folder" : "trash"}
          title={isTrash ? "返回素材" : "回收站"}
          disabled={disabled}
          onPress={flow.toggleTrash}
        />
      )}
      <MenuEntry icon="clock" title="刷新列表" disabled={disabled} onPress={flow.refresh} />
    </View>
  );
}

interface MenuEntryProps {
  icon: string;
  title: string;
  disabled: boolean;
  onPress(): void;
}

function MenuEntry({ icon, title, disabled, onPress }: MenuEntryProps) {
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      style={styles.menuEntry}
      onPress={onPress}
    >
      <UIIcon name={icon} size={20} color={mobile.icon} />
      <Text style={styles.menuTitle}>{title}</Text>
    </Pressable>
  );
}

interface SearchBarProps {
  flow: LibraryFlow;
  disabled: boolean;
  isTrash: boolean;
}

function SearchBar({ flow, disabled, isTrash }: SearchBarProps) {
  const search = useStore(flow.store, (state) => state.search);
  return (
    <View style={styles.search}>
      <TextInput
        accessibilityLabel="搜索云素材"
        placeholder={isTrash ? "搜索回收站" : "搜索当前目录"}
        placeholderTextColor={mobile.muted}
        value={search}
        maxLength={160}
        editable={!disabled}
        returnKeyType="search"
        autoFocus
        style={styles.field}
        onChangeText={flow.setSearch}
        onSubmitEditing={flow.submitSearch}
      />
      <Pressable
        accessibilityRole="button"
        disabled={disabled}
        style={styles.searchButton}
        onPress={flow.submitSearch}
      >
        <Text style={styles.find}>搜索</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 10 },
  row: { flexDirection: "row", alignItems: "center" },
  title: { flex: 1, color: mobile.ink, fontSize: 22, fontWeight: "600" },
  textButton: { minWidth: 48, minHeight: 44, alignItems: "center", justifyContent: "center" },
  last: { alignItems: "flex-end" },
  off: { opacity: 0.45 },
  find: { color: mobile.primary, fontSize: 14, fontWeight: "500" },
  filtered: {
    overflow: "hidden",
    paddingVertical: 4,
    paddingHorizontal: 10,
    borderRadius: 14,
    color: "#ffffff",
    backgroundColor: mobile.primary,
  },
  menu: {
    paddingHorizontal: 14,
    borderRadius: mobile.groupRadius,
    backgroundColor: mobile.surface,
  },
  menuEntry: { minHeight: 48, flexDirection: "row", alignItems: "center", gap: 12 },
  menuTitle: { color: mobile.ink, fontSize: 15 },
  search: {
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: 14,
    borderRadius: mobile.groupRadius,
    backgroundColor: mobile.surface,
  },
  field: { flex: 1, minWidth: 0, minHeight: 46, color: mobile.ink, fontSize: 15 },
  searchButton: { minWidth: 60, minHeight: 46, alignItems: "center", justifyContent: "center" },
});
