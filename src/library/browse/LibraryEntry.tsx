import { memo } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { desktop } from "@/ui/palettes";
import { Text } from "@/ui/Text";
import { Touch } from "@/ui/Touch";
import { radii, useTheme } from "@/ui/theme";
import { UIIcon } from "@/ui/UIIcon";
import { bytes } from "../bytes";
import type { CloudFile } from "../cloudRecords";
import type { LibraryFlow, Selection } from "./libraryFlow";
import type { FileAction } from "./managementFlow";

interface LibraryEntryProps {
  flow: LibraryFlow;
  selection: Selection;
  file: CloudFile;
  disabled: boolean;
}

/** One of perhaps thousands: it draws anew only when something about it has changed. */
export const LibraryEntry = memo(function LibraryEntry(props: LibraryEntryProps) {
  const { flow, selection, file, disabled } = props;
  const isManaged = useStore(flow.store, ({ managed }) => managed?.id === file.id);
  const canEdit = useStore(flow.store, ({ summary }) => summary?.canEdit === true);
  const { surface, line, faint } = useTheme();
  const { icon, tone } = markOf(file);
  const canManage = canEdit && !selection.onSelect;
  return (
    <View style={[styles.entry, { backgroundColor: surface }]}>
      <View style={[styles.body, { borderBottomColor: line }]}>
        <View style={styles.row}>
          <Touch
            label={file.name}
            disabled={disabled}
            style={styles.main}
            onPress={() => flow.view(file, selection)}
          >
            <View style={[styles.tile, { backgroundColor: tone.fill }]}>
              <UIIcon name={icon} size={22} color={tone.icon} />
            </View>
            <View style={styles.texts}>
              <Text kind="entry" numberOfLines={2}>
                {file.name}
              </Text>
              <Text kind="note">{detailOf(file, selection)}</Text>
            </View>
            {!canManage && <UIIcon name="arrow" size={16} color={faint} />}
          </Touch>
          {canManage && (
            <Touch
              label={`管理${file.name}`}
              aria-expanded={isManaged}
              disabled={disabled}
              style={styles.manage}
              onPress={() => flow.manage(file)}
            >
              <Text kind="small" tone="link">
                管理
              </Text>
            </Touch>
          )}
        </View>
        {isManaged && <Actions flow={flow} file={file} />}
      </View>
    </View>
  );
});

function Actions({ flow, file }: Pick<LibraryEntryProps, "flow" | "file">) {
  const { raised } = useTheme();
  return (
    <View style={styles.actions}>
      {actionsOf(file).map(({ action, title }) => (
        <Touch
          key={action}
          style={[styles.action, { backgroundColor: raised }]}
          onPress={() => flow.openEdit({ action, file })}
        >
          <Text kind="small" tone={isGrave(action) ? "error" : "body"}>
            {title}
          </Text>
        </Touch>
      ))}
    </View>
  );
}

function actionsOf({ status }: CloudFile): { action: FileAction; title: string }[] {
  if (status === "deleting") return [{ action: "delete", title: "核对删除" }];
  if (status === "trashed") {
    return [
      { action: "restore", title: "恢复" },
      { action: "delete", title: "永久删除" },
    ];
  }
  return [
    { action: "rename", title: "重命名" },
    { action: "move", title: "移动" },
    { action: "trash", title: "移入回收站" },
  ];
}

const isGrave = (action: FileAction) => action === "trash" || action === "delete";

function markOf({ kind, mime }: CloudFile) {
  if (kind === "folder") return { icon: "folder", tone: desktop.folder };
  if (mime.startsWith("video/")) return { icon: "video", tone: desktop.clip };
  if (mime.startsWith("audio/")) return { icon: "microphone", tone: desktop.batch };
  return { icon: "grid", tone: desktop.script };
}

function detailOf({ kind, size, status }: CloudFile, { onSelect }: Selection): string {
  if (status === "deleting") return "云端删除待确认";
  if (kind === "folder") return "文件夹";
  if (status === "trashed") return bytes(size);
  return `${bytes(size)} · ${onSelect ? "点击选择" : "点击预览"}`;
}

const styles = StyleSheet.create({
  entry: { marginHorizontal: 16, paddingHorizontal: 14 },
  body: { borderBottomWidth: StyleSheet.hairlineWidth },
  row: { flexDirection: "row", alignItems: "center" },
  main: {
    flex: 1,
    minWidth: 0,
    minHeight: 68,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingVertical: 11,
  },
  tile: {
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radii.control,
  },
  texts: { flex: 1, minWidth: 0, gap: 3 },
  manage: { minWidth: 48, minHeight: 48, alignItems: "flex-end", justifyContent: "center" },
  actions: { flexDirection: "row", gap: 8, paddingBottom: 12, paddingLeft: 56 },
  action: { minHeight: 40, paddingHorizontal: 12, justifyContent: "center", borderRadius: 8 },
});
